#include <algorithm>
#include <functional>

#include "cpu/dahai_select.h"
#include "cpu/dahai_think.h"
#include "cpu/mentsu_model_guess.h"
#include "cpu/naki_select.h"
#include "cpu/written_table.h"

namespace cpu {
namespace {

using enum rules::NakiType;
using Offers = std::vector<rules::NakiType>;

TEST(MentsuModelGuess, WaitsFollowWhatIsUnseen) {
    WrittenTable table;
    table.seats[0].teHai = table.Take("1111z");
    const IDValue waits = table.Run(MentsuModelGuess(table.At(0), 600));
    EXPECT_EQ(waits[30], 0);          // all four in the own hand
    EXPECT_GT(waits[14], waits[32]);  // a middle tile fits more hands than a wind
    EXPECT_EQ(Values(table.Run(MentsuModelGuess(table.At(0), 0))), "");
}

TEST(MentsuModelGuess, NobodyWaitsForItsOwnDiscards) {
    WrittenTable table;
    for (rules::Seat& seat : table.seats) table.Discard(seat, "6p");
    EXPECT_EQ(table.Run(MentsuModelGuess(table.At(0), 300))[15], 0);
    table.match.settingValues[rules::SettingType::FuritenAgari] = rules::ON;
    // All four copies are gone, but runs still end beside them.
    EXPECT_GT(table.Run(MentsuModelGuess(table.At(0), 300))[15], 0);
}

TEST(MentsuModelGuess, FourOpenMeldsNeedNoPairInSight) {
    WrittenTable table;
    for (const char* pon : {"111z", "222z", "333z", "444z"}) table.Call(table.seats[1], pon, Pon);
    Situation situation = table.At(0);
    // One pair is left to choose from and two hands need it; the third is complete without it.
    std::erase_if(situation.unOpenHaiList, [](const rules::HaiData* hai) { return hai->id != 0; });
    situation.unOpenHaiList.resize(2);
    const IDValue waits = table.Run(MentsuModelGuess(situation, 100));
    EXPECT_GT(waits[30], 0);
    EXPECT_GT(waits[0], 0);  // the pair that it draws
}

// Lets the seat decide on a hand whose last tile is the drawn one.
std::string Chosen(WrittenTable& table, const char* hand) {
    rules::Seat& seat = table.seats[0];
    seat.teHai = table.Take(hand);
    seat.tsumo = seat.teHai.back();
    seat.teHai.pop_back();
    return Name(table.Run(DahaiSelectThink(table.At(0)))->id);
}

TEST(DahaiSelect, ReadyHandsKeepTheirBestWaitAtEveryLevel) {
    const struct {
        const char *hand, *discard;
    } cases[] = {
        {"234m456p678s55m34s9p", "9p"},
        {"234m456p678s55m24s7z", "7z"},
        {"1133m5588p2277s13z", "3z"},
        {"19m19p19s123456z16m", "6m"},
    };
    for (const auto& c : cases)
        for (int level = 0; level < 3; level++)
            for (const bool exMode : {false, true}) {
                WrittenTable table;
                table.SetLevel(level);
                table.seats[0].fan = rules::Fan::Nan;
                table.parameters->exMode = exMode;
                EXPECT_EQ(Chosen(table, c.hand), c.discard) << c.hand << level << exMode;
            }
}

TEST(DahaiSelect, WeakerLevelsPickFurtherDown) {
    const char* const hand = "1357m2468p1359s42z";
    WrittenTable reference;
    reference.seats[0].teHai = reference.Take(hand);
    const DahaiThinkList ranked = reference.Run(DahaiThink(reference.At(0), 3, reference.seats[0].teHai, nullptr, true));
    const auto place = [&](int level) {
        WrittenTable table;
        table.SetLevel(level);
        const std::string chosen = Chosen(table, hand);
        return std::ranges::find(ranked, chosen, [](const auto& r) { return Name(r.hai->id); }) - ranked.begin();
    };
    EXPECT_EQ(place(0), 2);
    EXPECT_LE(place(1), 1);
    EXPECT_EQ(place(2), 0);
}

TEST(DahaiSelect, FoldsAgainstRiichiAndStaysFolded) {
    WrittenTable table;
    table.Discard(table.seats[1], "4z4z4z");
    table.seats[1].reach = true;
    EXPECT_EQ(Chosen(table, "1357m2468p1359s42z"), "4z");
    EXPECT_TRUE(table.parameters->ori);
    table.seats[1].reach = false;
    table.seats[0].tsumo = table.Take("3z")[0];
    EXPECT_NE(Name(table.Run(DahaiSelectThink(table.At(0)))->id), "6p");  // in the middle of everything unseen
    EXPECT_TRUE(table.parameters->ori);
}

TEST(DahaiSelect, AttacksOrFolds) {
    const struct {
        bool exMode = false, usuallyChanged = false, oras = false, ori = false, reached = false;
        int rank = 2, lead = 0, shanten = 0, others = 0;
        AITargetState state;
    } cases[] = {
        {.rank = 2, .shanten = 3, .others = 0, .state = AITargetState::Hora},
        {.rank = 2, .shanten = 1, .others = 1, .state = AITargetState::Hora},
        {.rank = 2, .shanten = 2, .others = 1, .state = AITargetState::Ori},
        {.rank = 2, .shanten = 1, .others = 2, .state = AITargetState::Ori},
        {.rank = 2, .shanten = 0, .others = 3, .state = AITargetState::Hora},
        {.ori = true, .rank = 2, .shanten = 0, .others = 0, .state = AITargetState::Ori},
        {.oras = true, .rank = 4, .shanten = 3, .others = 2, .state = AITargetState::Ori},
        {.usuallyChanged = true, .oras = true, .rank = 4, .shanten = 3, .others = 2, .state = AITargetState::Hora},
        {.usuallyChanged = true, .ori = true, .reached = true, .rank = 2, .others = 1, .state = AITargetState::Hora},
        {.exMode = true, .rank = 2, .shanten = 2, .others = 1, .state = AITargetState::Both},
        {.exMode = true, .rank = 2, .shanten = 2, .others = 2, .state = AITargetState::Ori},
        {.exMode = true, .rank = 2, .shanten = 3, .others = 1, .state = AITargetState::Ori},
        {.exMode = true, .oras = true, .rank = 1, .lead = 10001, .shanten = 0, .others = 1, .state = AITargetState::Ori},
        {.exMode = true, .oras = true, .rank = 1, .lead = 10000, .shanten = 0, .others = 1, .state = AITargetState::Both},
    };
    for (const auto& c : cases) {
        WrittenTable table;
        table.parameters->exMode = c.exMode;
        table.parameters->ori = c.ori;
        table.levels.AIUsuallyChenged = c.usuallyChanged;
        table.seats[0].reach = c.reached;
        if (c.oras) table.match.ba = rules::Fan::Nan, table.match.kyoku = 4;
        Situation situation = table.At(0);
        situation.rank = c.rank;
        situation.rankUpNeedPoint = c.lead;
        EXPECT_EQ(IsStateHora(situation, c.shanten, c.others), c.state) << &c - cases;
    }
}

TEST(DahaiSelect, InRiichiTheDrawnTileGoes) {
    WrittenTable table;
    table.seats[0].reach = true;
    EXPECT_EQ(Chosen(table, "234m456p678s55m34s9p"), "9p");
    Situation situation = table.At(0);
    situation.thisTurnReach = true;
    for (rules::HaiData* hai : table.seats[0].GetAllTeHai()) hai->isFixed = hai != table.seats[0].teHai[0];
    EXPECT_EQ(Name(table.Run(DahaiSelectThink(situation))->id), "2m");  // the only one that may
}

TEST(DahaiSelect, DebugPanelForcesAKind) {
    WrittenTable table;
    table.seats[0].teHai = table.Take("234m456p678s55m34s");
    Situation situation = table.At(0);
    situation.dahaiForceId = 13;
    EXPECT_EQ(Name(table.Run(DahaiSelectThink(situation))->id), "4p");
}

TEST(DahaiSelect, KeepsTheRedFive) {
    WrittenTable table;
    const rules::HaiList hand = table.Take("50m");
    table.seats[0].teHai = table.Take("123456789p1z");
    table.seats[0].teHai.insert(table.seats[0].teHai.end(), hand.begin(), hand.end());
    table.seats[0].tsumo = table.Take("1z")[0];
    EXPECT_FALSE(table.Run(DahaiSelectThink(table.At(0)))->isAka);
}

struct Question {
    const char *hand, *last;
    Offers offered;
    rules::NakiType answer;
    bool exMode = false;
    std::function<void(WrittenTable&, Situation&)> but = {};
};

void Ask(std::span<const Question> questions) {
    for (const Question& q : questions) {
        WrittenTable table;
        table.parameters->exMode = q.exMode;
        table.seats[0].fan = rules::Fan::Sha;
        table.seats[0].teHai = table.Take(q.hand);
        rules::HaiData* last = table.Take(q.last)[0];
        if (q.offered[0] != Chi && q.offered[0] != Pon && q.offered[0] != DaiMinKan) table.seats[0].tsumo = last;
        Situation situation = table.At(0);
        if (q.but) q.but(table, situation);
        EXPECT_EQ(table.Run(NakiSelect(situation, q.offered, last)).type, q.answer) << &q - questions.data() << q.hand;
    }
}

TEST(NakiSelect, WinsAndCallsOfTheUsualRules) {
    const auto openMelds = [](int count) {
        return [count](WrittenTable& table, Situation&) {
            for (int i = 0; i < count; i++) table.Call(table.seats[0], std::array{"111z", "999p", "999s"}[std::size_t(i)], Pon);
        };
    };
    const Question questions[] = {
        {"234m456p678s55m34s", "5s", {TsumoAgari, AnKan, BeforeNakiPass}, TsumoAgari},
        {"19m19p19s1234z567m", "5z", {KyushuKyuhai, BeforeNakiPass}, KyushuKyuhai},
        {"123m45p679s1p3z2z55z", "5z", {Pon, AfterNakiPass}, Pon},        // a dragon
        {"123m45p679s1p5z2z33z", "3z", {Pon, AfterNakiPass}, Pon},        // its own wind
        {"123m45p679s1p3z5z22z", "2z", {Pon, AfterNakiPass}, AfterNakiPass},
        {"123m45p679s1p3z2z55z", "3p", {Chi, AfterNakiPass}, AfterNakiPass},  // closed, and far from ready
        {"123m45p679s1p3z2z55z", "3p", {Chi, Pon, AfterNakiPass}, AfterNakiPass},
        {"1255z", "5z", {Pon, AfterNakiPass}, AfterNakiPass, false, openMelds(3)},
    };
    Ask(questions);
}

TEST(NakiSelect, Riichi) {
    const auto wall = [](int turn, rules::Fan fan) {
        return [=](WrittenTable& table, Situation&) { table.match.turn = turn, table.seats[0].fan = fan; };
    };
    const auto reached = [](int count) {
        return [=](WrittenTable& table, Situation&) {
            for (int i = 1; i <= count; i++) table.seats[std::size_t(i)].reach = true;
        };
    };
    const auto lastHand = [](int point) {
        return [=](WrittenTable& table, Situation& situation) {
            table.match.ba = rules::Fan::Nan, table.match.kyoku = 4;
            situation.point = point, situation.bestOtherPoint = 30000;
        };
    };
    const Offers offers{Reach, BeforeNakiPass};
    const char *const good = "234m456p678s55m34s", *const cheap = "123m456p789s11z24s";
    const Question questions[] = {
        {good, "9p", offers, Reach},
        {good, "9p", offers, AfterNakiPass, false, wall(12, rules::Fan::Ton)},
        {cheap, "9p", offers, Reach, false, wall(13, rules::Fan::Ton)},
        {cheap, "9p", offers, AfterNakiPass, false, reached(2)},
        {good, "9p", offers, Reach, false, lastHand(25000)},
        {good, "9p", offers, AfterNakiPass, false, lastHand(29500)},
        {good, "9p", offers, AfterNakiPass, false, lastHand(30500)},
        {good, "9p", offers, Reach, true},
        {cheap, "9p", offers, AfterNakiPass, true},
        {good, "9p", offers, AfterNakiPass, true, wall(12, rules::Fan::Ton)},
        {good, "9p", offers, AfterNakiPass, true,
         [](WrittenTable& table, Situation&) { table.parameters->ori = true; }},
    };
    Ask(questions);
}

TEST(NakiSelect, ExtendedRules) {
    const auto dealer = [](WrittenTable& table, Situation&) { table.seats[0].fan = rules::Fan::Ton; };
    const auto folded = [](WrittenTable& table, Situation&) {
        table.seats[0].fan = rules::Fan::Ton, table.parameters->ori = true;
    };
    const auto reached = [](WrittenTable& table, Situation&) { table.seats[1].reach = true; };
    const Question questions[] = {
        {"555z123m45p679s22p", "5z", {DaiMinKan, AfterNakiPass}, AfterNakiPass, true},
        {"555z123m456p79s22p", "5z", {AnKan, BeforeNakiPass}, AnKan, true},
        {"222p3p456m789s11z5s", "2p", {AnKan, BeforeNakiPass}, AfterNakiPass, true},  // its neighbour needs it
        {"555z123m456p7s9s22p", "5z", {AnKan, BeforeNakiPass}, AnKan, true, reached},
        {"555z1238m2246p79s", "5z", {AnKan, BeforeNakiPass}, AfterNakiPass, true, reached},
        {"5566z234m45p67s19p", "5z", {Pon, AfterNakiPass}, Pon, true, dealer},
        {"5566z234m45p67s19p", "5z", {Pon, AfterNakiPass}, AfterNakiPass, true},  // one han is not enough for others
        {"5566z234m45p67s19p", "5z", {Pon, AfterNakiPass}, AfterNakiPass, true, folded},
    };
    Ask(questions);
}

TEST(NakiSelect, PointsThatAHandShouldBring) {
    const struct {
        int rank, behind, ba, kyoku, need;
    } cases[] = {{2, 3000, 1, 4, 1700}, {2, 3000, 0, 1, 2305}, {1, 20000, 0, 1, 1000}, {4, 0, 1, 4, 1000}};
    for (const auto& c : cases) {
        WrittenTable table;
        table.match.kyotakuPoint = 1000;
        table.match.honba = 1;
        table.match.ba = rules::Fan(c.ba);
        table.match.kyoku = c.kyoku;
        Situation situation = table.At(0);
        situation.rank = c.rank;
        situation.rankUpNeedPoint = c.behind;
        EXPECT_EQ(GetNeedPoint(situation), c.need);
    }
}

}  // namespace
}  // namespace cpu
