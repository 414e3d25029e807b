#include <algorithm>

#include "server/economy/wallet.h"
#include "server/feature.h"
#include "server/online/booking.h"
#include "server/tournament/standings.h"
#include "wire/icons.h"
#include "wire/owned_bits.h"

// Icons and titles: what they cost, who owns them, who wears them.
namespace server {
namespace {

using wire::IconCategory;
using wire::MstDegreeDto;
using wire::MstIconDto;

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS worn(
        player INTEGER REFERENCES players ON DELETE CASCADE, type INTEGER, id INTEGER, PRIMARY KEY(player, type)))";

enum Result { Bought = -1, Locked = 1, AlreadyOwned, TooLittle, TooFewIconPoints };

std::vector<MstIconDto> Icons() {
    using enum IconCategory;
    struct Row {
        int id, tab, color, price;
        IconCategory category = BuyCoin;
        int need = 0;
    };
    constexpr int LastPresent = 7;
    static constexpr Row rows[] = {
        {1, 0, 1, 0, Free},
        {2, 0, 1, 300},
        {3, 0, 1, 300},
        {4, 0, 1, 300},
        {5, 0, 1, 300},
        {6, 0, 1, 300},
        {7, 0, 1, 300},
        {8, 0, 2, 600},
        {9, 0, 2, 600},
        {12, 0, 2, 600},
        {13, 0, 2, 600},
        {14, 0, 3, 1000},
        {15, 0, 3, 1000},
        {16, 0, 3, 1000},
        {18, 1, 1, 100, NormalPlayCount, 3},
        {20, 1, 1, 100, OnlinePlayCount, 5},
        {24, 1, 1, 100, GetsureiKaiPlayCount, 5},
        {22, 1, 1, 100, ManganCount, 5},
        {21, 1, 2, 200, Special, 20},
        {17, 1, 2, 200, HanemanCount, 5},
        {23, 1, 3, 300, BaimanCount, 3},
        {25, 1, 3, 300, SanbaimanCount, 1},
        {19, 1, 3, 300, GetsureiKaiRankIn, 1},
        {11, 1, 3, 300, OnlineRankIn, 1},
        {10, 1, 4, 500, YakumanCount, 1},
        {34, 2, 1, 50},
        {33, 2, 1, 50},
        {26, 2, 2, 100},
        {32, 2, 2, 100},
        {27, 2, 3, 200},
        {28, 2, 4, 400, Special, 27},
        {PassIcons[0], 2, 4, 0, BattlePassReward},
        {PassIcons[1], 2, 3, 0, BattlePassReward},
        {PassIcons[2], 2, 2, 0, BattlePassReward},
    };
    std::vector<MstIconDto> icons;
    for (const Row& row : rows)
        icons.push_back({.id = row.id,
                         .sort_id = int(icons.size()),
                         .original = row.tab,
                         .buy = row.price,
                         .category = int(row.category),
                         .need = row.need,
                         .free = row.category == BuyCoin && row.id <= LastPresent,
                         .ver = "",
                         .color = row.color});
    return icons;
}

// Six of each colour. The second and third follow the one before, as does the first the third of the colour below.
std::vector<MstDegreeDto> Degrees() {
    constexpr int prices[] = {30, 80, 150, 300}, InAColour = 6;
    std::vector<MstDegreeDto> degrees;
    for (int colour = 0; colour < int(std::size(prices)); colour++)
        for (int place = 0; place < InAColour; place++) {
            const int id = colour * InAColour + place + 1;
            MstDegreeDto row{
                .id = id, .sort_id = id, .buy = id == 1 ? 0 : prices[colour], .ver = "", .color = colour + 1};
            if (id > 2 && place < 3) {
                row.category = 1;
                row.need = place == 0 ? id - 4 : id - 1;
            }
            if (std::ranges::count(PassDegrees, id) > 0) {
                row.buy_type = 1;
                row.category = 2;
            }
            degrees.push_back(row);
        }
    return degrees;
}

template <class Row>
Row Named(Call& call, const std::vector<Row>& rows) {
    const auto found = std::ranges::find(rows, call.form.Int("mst_id"), &Row::id);
    if (found == rows.end()) throw Refusal("unknown mst_id");
    return *found;
}

std::vector<int> BitList(Call& call, RewardType type, std::size_t count) {
    std::vector<int> bits(count / wire::BitNum + 1);
    for (int id = 1; id <= int(count); id++)
        if (Owns(call, type, id)) wire::AddId(id, bits);
    return bits;
}

bool Has(Call& call, const MstIconDto& icon) {
    return icon.category == int(IconCategory::Free) || Owns(call, RewardType::Icon, icon.id);
}
bool Has(Call& call, const MstDegreeDto& degree) {
    return (degree.category <= 0 && degree.buy <= 0) || Owns(call, RewardType::Degree, degree.id);
}

Result Sell(Call& call, RewardType type, int id, RewardType currency, int price) {
    if (BalanceOf(call, currency) < price) return currency == RewardType::IconPoint ? TooFewIconPoints : TooLittle;
    Spend(call, currency, price);
    Grant(call, type, id);
    return Bought;
}

wire::IconJson GetIconList(Call& call) {
    return {.iconList = Icons(),
            .bitList = BitList(call, RewardType::Icon, Icons().size()),
            .gRankIn = TimesRankedIn(call, true),
            .oRankIn = TimesRankedIn(call, false),
            .iconPoint = BalanceOf(call, RewardType::IconPoint)};
}

// Matches and great hands are counted on the player's device, so there the game's word is taken.
bool IsLocked(Call& call, const MstIconDto& icon) {
    switch (IconCategory(icon.category)) {
        case IconCategory::Special: return !Owns(call, RewardType::Icon, icon.need);
        case IconCategory::OnlineRankIn: return TimesRankedIn(call, false) < icon.need;
        case IconCategory::GetsureiKaiRankIn: return TimesRankedIn(call, true) < icon.need;
        case IconCategory::BattlePassReward: return true;
        default: return false;
    }
}

bool IsPresent(Call& call, const MstIconDto& icon) {
    return icon.free == 1 && std::ranges::none_of(Icons(), [&](const MstIconDto& other) {
               return other.original == icon.original && Owns(call, RewardType::Icon, other.id);
           });
}

Result SellIcon(Call& call) {
    const MstIconDto icon = Named(call, Icons());
    const bool free = call.form.Flag("free");
    if (Has(call, icon)) return AlreadyOwned;
    if (IsLocked(call, icon) || (free && !IsPresent(call, icon))) return Locked;
    return Sell(call, RewardType::Icon, icon.id,
                icon.original == wire::IconPointTab ? RewardType::IconPoint : RewardType::Coin, free ? 0 : icon.buy);
}

wire::DegreeJson GetDegreeList(Call& call) {
    return {.degreeList = Degrees(),
            .bitList = BitList(call, RewardType::Degree, Degrees().size()),
            .degreePoint = BalanceOf(call, RewardType::DegreePoint)};
}

Result SellDegree(Call& call) {
    const MstDegreeDto degree = Named(call, Degrees());
    if (Has(call, degree)) return AlreadyOwned;
    if (degree.buy_type != 0 || (degree.category == 1 && !Owns(call, RewardType::Degree, degree.need))) return Locked;
    return Sell(call, RewardType::Degree, degree.id, RewardType::DegreePoint, degree.buy);
}

template <auto sell, auto list>
auto Buy(Call& call) {
    const Result result = sell(call);
    auto reply = list(call);
    reply.result = result;
    return reply;
}

template <RewardType type, auto table>
wire::MessagePackObjectBase Wear(Call& call) {
    const auto row = Named(call, table());
    if (!Has(call, row)) throw Refusal("not owned");
    call.database.Run("REPLACE INTO worn VALUES(?, ?, ?)", call.player, type, row.id);
    return {};
}

void TellLooks(Call& call, int player, Looks& looks) {
    for (const auto& [type, id] :
         call.database.Rows<RewardType, int>("SELECT type, id FROM worn WHERE player = ?", player))
        (type == RewardType::Icon ? looks.icon : looks.degree) = id;
}

}  // namespace

Feature IconsAndDegrees() {
    return {.tables = Tables,
            .transferred = {"worn"},
            .functions = {{api::Icon::GetIconList, GetIconList},
                          {api::Icon::BuyIcon, Buy<SellIcon, GetIconList>},
                          {api::Icon::SetIcon, Wear<RewardType::Icon, Icons>},
                          {api::Degree::GetDegreeList, GetDegreeList},
                          {api::Degree::BuyDegree, Buy<SellDegree, GetDegreeList>},
                          {api::Degree::SetDegree, Wear<RewardType::Degree, Degrees>}},
            .shares = {.looks = TellLooks}};
}

}  // namespace server
