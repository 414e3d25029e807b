#include <algorithm>
#include <optional>

#include "rules/first_turn.h"
#include "rules/yaku.h"

namespace rules {
namespace {

bool IsDragon(const Mentsu& m) { return m.identifierHai->haiType == HaiType::Sangen; }
bool IsWind(const Mentsu& m) { return m.identifierHai->haiType == HaiType::FanPai; }

// Its reading is the pair alone.
class Kokushimuso : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return r.hand.AllMentsu().size() == 1 && IsYaochu(*r.hand.AllMentsu().front().identifierHai);
    }
    // With the winning tile in the pair, all thirteen kinds were there before.
    bool IsDoubleYakuman(const Reading& r) const override {
        return std::ranges::any_of(r.hand.AllHai(), [&](const HaiData* hai) { return Equal(hai, r.hand.Last()); });
    }
};

class Suanko : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return std::ranges::count(r.hand.KotsuKantsu(), false, &Mentsu::isOpen) == 4;
    }
    bool IsDoubleYakuman(const Reading& r) const override { return !r.machi[std::size_t(MachiType::Tanki)].empty(); }
};

// 1112345678999 and one more of the suit.
class Churenpohtoh : public Yaku {
    using Counts = std::array<int, 9>;
    static constexpr Counts ChurenManzu{3, 1, 1, 1, 1, 1, 1, 1, 3};

    static Counts Count(const MentsuComp& hand) {
        Counts counts{};
        for (const HaiData* hai : hand.AllHai()) counts[std::size_t(hai->number - 1)]++;
        return counts;
    }

    bool JudgeMatch(const Reading& r) const override {
        const Mentsu* janto = r.hand.Janto();
        if (!janto || !r.IsMenzen() || r.hand.KantsuCount() > 0 || IsJihai(*janto->identifierHai)) return false;
        for (const Mentsu& m : r.hand.AllMentsu())
            if (m.identifierHai->haiType != janto->identifierHai->haiType) return false;
        const Counts counts = Count(r.hand);
        return std::ranges::equal(counts, ChurenManzu, std::greater_equal{});
    }
    bool IsDoubleYakuman(const Reading& r) const override {
        Counts counts = Count(r.hand);
        counts[std::size_t(r.hand.Last()->number - 1)]--;
        return counts == ChurenManzu;
    }
};

class Daisangen : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return std::ranges::count_if(r.hand.KotsuKantsu(), IsDragon) == 3;
    }
};

// Seven pairs of honours are one, too.
class Tsuiso : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return r.hand.AllMentsu().size() >= 4 &&
               std::ranges::all_of(r.hand.AllMentsu(), [](const Mentsu& m) { return IsJihai(*m.identifierHai); });
    }
};

// All four winds: three melds and the pair, or, as its double form, four melds.
class Shosushi : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return r.hand.KotsuCount() + r.hand.KantsuCount() >= 3 &&
               std::ranges::count_if(r.hand.AllMentsu(), IsWind) == 4;
    }
    bool IsDoubleYakuman(const Reading& r) const override {
        return std::ranges::count_if(r.hand.KotsuKantsu(), IsWind) == 4;
    }
};

class Ryuiso : public Yaku {
    static bool IsGreen(const HaiData* hai) {
        constexpr HaiName green[] = {HaiName::S2, HaiName::S3, HaiName::S4, HaiName::S6, HaiName::S8, HaiName::Hatsu};
        return std::ranges::find(green, hai->haiName) != std::end(green);
    }
    bool JudgeMatch(const Reading& r) const override {
        return r.hand.AllMentsu().size() >= 4 && std::ranges::all_of(r.hand.AllHai(), IsGreen);
    }
};

class Chinrohtoh : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return r.hand.KotsuCount() + r.hand.KantsuCount() == 4 &&
               std::ranges::all_of(r.hand.AllHai(),
                                   [](const HaiData* hai) { return !IsJihai(*hai) && IsYaochu(*hai); });
    }
};

class Sukantsu : public Yaku {
    bool JudgeMatch(const Reading& r) const override { return r.hand.KantsuCount() == 4; }
};

class Surenko : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return std::ranges::any_of(NumbersBySuit(r.hand.KotsuKantsu()),
                                   [](unsigned n) { return (n & n >> 1 & n >> 2 & n >> 3) != 0; });
    }
};

// The pairs 2 to 8 of circles.
class Daisharin : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return NumbersBySuit(r.hand.ToitsuList())[std::size_t(HaiType::Pinzu)] == 0b1'1111'1100;
    }
};

class Tenho : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return !r.simulation && r.IsTsumo() && r.player.fan == Fan::Ton && IsFirstDraw(r.match, r.player);
    }
};

class Chiho : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return !r.simulation && r.IsTsumo() && r.player.fan != Fan::Ton && IsFirstDraw(r.match, r.player);
    }
};

class Renho : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        return !r.IsTsumo() && DrawsWithoutCall(r.match, r.player) == 0;
    }
};

struct Row {
    YakuManName name;
    const Yaku& judge;
    std::optional<SettingType> rule = {};   // a local yakuman counts where its rule is on
    std::optional<YakuManName> twice = {};  // its double form, where that one's rule is on
    std::optional<SettingType> twiceRule = {};
};

constexpr Row rows[] = {
    {YakuManName::Kokushimuso,
     yaku<Kokushimuso>,
     {},
     YakuManName::KokushimusoJusanmenMachi,
     SettingType::WYakuman_KokushimusoJusanmenmachi},
    {YakuManName::Suanko, yaku<Suanko>, {}, YakuManName::SuankoTanki, SettingType::WYakuman_SuankoTanki},
    {YakuManName::Churenpohtoh,
     yaku<Churenpohtoh>,
     {},
     YakuManName::JunseiChinrohtoh,
     SettingType::WYakuman_JunseiChurenpohtoh},
    {YakuManName::Daisangen, yaku<Daisangen>},
    {YakuManName::Tsuiso, yaku<Tsuiso>},
    {YakuManName::Shosushi, yaku<Shosushi>, {}, YakuManName::Daisushi, SettingType::WYakuman_Daisushi},
    {YakuManName::Ryuiso, yaku<Ryuiso>},
    {YakuManName::Chinrohtoh, yaku<Chinrohtoh>},
    {YakuManName::Sukantsu, yaku<Sukantsu>},
    {YakuManName::Surenko, yaku<Surenko>, SettingType::Local_Surenko},
    {YakuManName::Daisharin, yaku<Daisharin>, SettingType::Local_Daisharin},
    {YakuManName::Tenho, yaku<Tenho>},
    {YakuManName::Chiho, yaku<Chiho>},
    {YakuManName::Renho, yaku<Renho>, SettingType::Local_Renho},
};

}  // namespace

MatchedYaku Matched(YakuManName name) {
    const bool twice = std::ranges::any_of(rows, [name](const Row& row) { return row.twice == name; });
    return {MatchedYaku::Kind::Yakuman, int(name), GetName(name),
            twice ? HanType::DoubleYakumanHan : HanType::YakumanHan};
}

std::vector<MatchedYaku> GetYakuManMatch(const Reading& r) {
    std::vector<MatchedYaku> matched;
    const SettingValues& rules = r.match.settingValues;
    for (const Row& row : rows) {
        if ((row.rule && !rules.IsOn(*row.rule)) || !row.judge.JudgeMatch(r)) continue;
        const bool twice = row.twice && rules.IsOn(*row.twiceRule) && row.judge.IsDoubleYakuman(r);
        matched.push_back(Matched(twice ? *row.twice : row.name));
    }
    return matched;
}

}  // namespace rules
