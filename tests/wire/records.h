/*
 * Turns record types into rows of plain function pointers, so that one loop can put unrelated
 * types through the same checks. Fresh encodes a default record, Filled one full of values, and
 * Again decodes bytes and encodes what was understood. Case joins the three for one type with the
 * bytes that its default must have, and everyRecord collects the rows. The records test also
 * searches the text of this header for Case<Name>, so a record has to be listed literally under
 * its own name, and once.
 */
#pragma once

#include <string>
#include <string_view>

#include "wire/account.h"
#include "wire/battle_pass.h"
#include "wire/challenges.h"
#include "wire/codec.h"
#include "wire/diary.h"
#include "wire/filled.h"
#include "wire/general.h"
#include "wire/hub_records.h"
#include "wire/icons.h"
#include "wire/notices.h"
#include "wire/online_home.h"
#include "wire/online_user.h"
#include "wire/rankings.h"
#include "wire/replays.h"
#include "wire/sales.h"
#include "wire/tickets.h"
#include "wire/tournament.h"

namespace wire {

// T() gives the fields their defaults, which need not be zero: UserData comes out as 95
// ffffffffff, five times -1. A changed default therefore changes these bytes and shows against
// freshHex.
template <class T>
std::string Fresh() {
    return Encode(T());
}

// What our writer makes of what was read; empty if it was refused.
template <class T>
std::string Again(std::string_view bytes) {
    // Stays empty unless Decode refuses the bytes, which is the mark Again goes by.
    std::string problem;
    // An empty optional has two meanings here: a nil, which is valid input, or a refusal.
    const std::optional<T> record = Decode<T>(bytes, &problem);
    // Asking the problem and not the optional keeps the two apart: c0 comes back as c0, while cut
    // bytes give an empty string. The result may differ from the input and still be right: 92 c0
    // 05 read as PaifuJson returns as 95 c0 05 90 90 90.
    return problem.empty() ? Encode(record) : "";
}

// The record type survives only inside the functions, so rows for different records share one type
// and fit one array. Case fills the members by position, so a new order here needs the same order
// there.
struct RecordCase {
    // The tests ask two things of it: bytes that we wrote come back unchanged, and whatever it
    // returns for garbled input comes back unchanged when passed in again.
    std::string (*again)(std::string_view bytes);
    // Encodes a new default at each call and owes nothing to freshHex, so comparing the two is a
    // real check.
    std::string (*fresh)();
    // rows is the length given to the lists, nested ones included. The tests use 2 for the round
    // trip and 1 where the bytes are to be cut and garbled.
    std::string (*filled)(std::size_t rows);
    // Written for FromHex, which ignores blanks between bytes, so they may set a header or a
    // nested record apart. The first byte or bytes give the number of keys: 93 means three, dc0018
    // twenty-four.
    const char* freshHex;
};

// T cannot be deduced from the argument, so each row names it, and freshHex is the only part
// written by hand. For RestoreJson the row holds the three functions for that type beside 92 c000:
// two keys, a nil and a zero.
template <class T>
constexpr RecordCase Case(const char* freshHex) {
    return {Again<T>, Fresh<T>, Filled<T>, freshHex};
}

// Every record, with the bytes that peers expect of a fresh one.
inline constexpr RecordCase everyRecord[] = {
    Case<MessagePackObjectBase>("91 c0"),
    Case<GeneralDto>("9c 00000000000000c0c0c0c0c0"),
    Case<GeneralJson>("92 c0c0"),
    Case<MstNewsDto>("9a 00000000c0c00000c0c0"),
    Case<NewsJson>("92 c090"),
    Case<MstLegalTextDto>("92 00c0"),
    Case<LegalTextJson>("92 c090"),
    Case<IncentiveDto>("9f 0000c2c000c200c0c0c0c0c0c0c0c0"),
    Case<IncentiveJson>("92 c0c0"),
    Case<AdDto>("95 0000c200c0"),
    Case<AdJson>("92 c0c0"),
    Case<FeedBackJson>("92 c000"),
    Case<UserDto>("93 c0c000"),
    Case<UserJson>("93 c0c0c0"),
    Case<DeleteRequestMpo>("92 c000"),
    Case<RestoreJson>("92 c000"),
    Case<TblUserSaveDtoSmall>("98 c0c0c0c0c0c0c0c0"),
    Case<SaveJson>("93 c0c0c0"),
    Case<DeviceChangeJson>("97 c0c0c0c000c0c0"),
    Case<PaifuDto>("96 00c0c0c0c0c0"),
    Case<PaifuJson>("95 c000909090"),
    Case<PaifuPicUpDto>("98 00c0c000c0c0c0c0"),
    Case<PaifuPicUpJson>("92 c0c0"),
    Case<RecordJson>("93 c0c0c0"),
    Case<CreateDiaryJson>("96 c0c0c0c0c0c0"),
    Case<SpecialRankingJson>("96 c09090909090"),
    Case<MstGradeDto>("97 00000000000000"),
    Case<MstRoomDto>("99 0000c0c00000000000"),
    Case<MstPlayIncentiveDto>("93 000000"),
    Case<MstEventDto>("99 000000000000000000"),
    Case<EventDto>("94 c0c00000"),
    Case<MagnificationEventDto>("92 0000"),
    Case<MstMagnicationDto>("97 00000000000000"),
    Case<MstMagnificationDatas>("91 c0"),
    Case<MstSubscriptionContinuationDto>("93 000000"),
    Case<OnlineJson>("dc0048 "
                     "c000c00000c0c00000000000c0c0ffff00c0000000c0c00000000000c0c0ffff00c000c0000000ca0000000000000000c"
                     "0c00000000000c0c0ffff00c00000c0c0c0c0c0c0c0c0c0c0c0c0c0"),
    Case<OnlineUserDto>("96 000000c0c0c0"),
    Case<GamePlayDataDto>("92 0000"),
    Case<OnlineUserJson>("93 c0c0c0"),
    Case<TblUserOnlineDto>("dc001f "
                           "00c000ca0000000000000000000000000000000000000000000000ca00000000ca00000000ca00000000ca00000"
                           "000ca00000000000000"),
    Case<UserOnlineJson>("92 c0 "
                         "dc001f00c000ca0000000000000000000000000000000000000000000000ca00000000ca00000000ca00000000ca0"
                         "0000000ca00000000000000 "),
    Case<GameStatus>("94 c2ca00000000ca0000000000"),
    Case<StyleChart>("96 000000000000"),
    Case<UserStyleChartData>("92 c0c0"),
    Case<RoomMember>("9a c0000000c0c0000000c0"),
    Case<JoinResult>("93 9ac0000000c0c0000000c0 c000"),
    Case<JoinResponse>("91 c0"),
    Case<ActResponse>("92 c0c0"),
    Case<KyokuInit>("96 c000ca00000000ca00000000ca00000000c0"),
    Case<PiggyBankData>("93 000000"),
    Case<ResultResponse>("94 c0ca00000000c2c0"),
    Case<CommandList>("91 c0"),
    Case<KyokuResult>("92 c000"),
    Case<ManagerDto>("95 c200c0c0c0"),
    Case<ManagerJson>("94 c0c00000"),
    Case<MstPickUpRankingDto>("93 000000"),
    Case<MstPickUpRankingRewardSmall>("93 000000"),
    Case<UserData>("95 ffffffffff"),
    Case<MstPickUpRankingRewardJson>("93 90c0c0"),
    Case<OnlineRankingDto>(
        "dc0018 "
        "00c000ca000000000000000000000000000000ca00000000ca00000000ca00000000ca00000000ca00000000000000ca00000000"),
    Case<OnlineRankingJson>("96 c090 "
                            "dc001800c000ca000000000000000000000000000000ca00000000ca00000000ca00000000ca00000000ca0000"
                            "0000000000ca00000000 00 9390c0c0 c0"),
    Case<OnlineBattlePassRankingFirstJson>("93 c090cf000003edd410c000"),
    Case<EventRankingDto>("96 00c000000000"),
    Case<EventRankingJson>("93 c090c0"),
    Case<GetsureiKaiRankingDto>(
        "dc0013 00c000ca0000000000000000000000000000ca00000000ca00000000ca00000000ca0000000000"),
    Case<GetsureiKaiRankingJson>(
        "96 c090 dc001300c000ca0000000000000000000000000000ca00000000ca00000000ca00000000ca0000000000 00 9390c0c0 c0"),
    Case<DebugRankingListDto>("91 c0"),
    Case<DebugGetsureikaiCheckJson>("95 c000009090"),
    Case<GetsureiKaiJson>("dc001b c000000000c0c00000ffff00c000000000c0c00000ffff00c00000"),
    Case<TblUserGetsureiKaiDto>(
        "dc0019 0000000000000000000000000000000000000000ca00000000ca00000000ca00000000ca00000000ca00000000"),
    Case<UserGetsureiKaiJson>(
        "95 c0 dc00190000000000000000000000000000000000000000ca00000000ca00000000ca00000000ca00000000ca00000000 "
        "000090"),
    Case<OneKyokuRankJson>("95 c0ca00000000ca00000000ca00000000ca00000000"),
    Case<MstVideoTicketDto>("94 00000000"),
    Case<TicketJson>("9b c0ca00000000ca00000000ca0000000000000000000090"),
    Case<ConvertTicketJson>("95 c000000000"),
    Case<TimeTicketDto>("92 0000"),
    Case<LoginBonusDto>("92 0000"),
    Case<CoinJson>("99 c090c0000000000000"),
    Case<OfferwallAddPointJson>("95 c000000000"),
    Case<MstIconDto>("99 00000000000000c000"),
    Case<IconJson>("97 c0c09000000000"),
    Case<MstDegreeDto>("98 000000000000c000"),
    Case<DegreeJson>("95 c0c0900000"),
    Case<MstSaleDto>("97 0000c0c0000000"),
    Case<MstSaleBattlePassDto>("96 00c0c0000000"),
    Case<MstSaleGrade>("96 0000c0c00000"),
    Case<MstSaleWeeklyDto>("95 000000c0c0"),
    Case<TblUserPiggyBankDto>("96 000000000000"),
    Case<ProductMpo>("9a 0000c00000c000c0c0c0"),
    Case<ProductsMpo>("92 c0c0"),
    Case<InductionData>("93 0000c70cff00000000fffffff1886e0900"),
    Case<BattlePassSeasonUserDataDto>("93 000000"),
    Case<BattlePassRewardDto>("96 000000000000"),
    Case<BattlePassGetRewardDto>("91 00"),
    Case<BattlePassMstLevelDto>("94 00000000"),
    Case<BattlePassSeasonDto>("96 00c0c000c000"),
    Case<BattlePassRateGetDto>("92 0000"),
    Case<BattlePassJson>("99 c0c0c0c0c0c0c0c0ca3f99999a"),
    Case<BattlePassRewardJson>("92 c0c0"),
    Case<BattlePassUserJson>("92 c0c0"),
    Case<TblUserDailyChallengeDtoSmall>("95 ffffff00c0"),
    Case<MstDailyChallengeDtoSmall>("95 0000000000"),
    Case<DailyChallengeBattlePassJson>("9a c0c090c0c00000000100"),
    Case<TblUserWeeklyChallengeDtoSmall>("94 ffffffc0"),
    Case<MstWeeklyChallengeDtoSmall>("97 00000000000000"),
    Case<WeeklyRewardDto>("94 c0c0ffc0"),
    Case<WeeklyChallengeJson>("97 c0c090c0000000"),
};

}  // namespace wire
