#include <algorithm>
#include <ranges>

#include "rules/yaku.h"

namespace rules {
namespace {

// What happened last at the table; a ron that somebody let pass changes nothing there.
const PlayLog* LastEvent(const Match& match, std::size_t before = 0) {
    for (const PlayLog& log : std::views::reverse(match.playLog)) {
        if (log.playLogType == PlayLogType::RonCancel || log.playLogType == PlayLogType::RonReachImpossible) continue;
        if (before-- == 0) return &log;
    }
    return nullptr;
}

bool IsKan(PlayLogType type) { return type >= PlayLogType::AnKan && type <= PlayLogType::KaKan; }

// The drawn tile replaces the tile that went into the seat's own kan.
bool AfterOwnKan(const Reading& r) {
    const PlayLog* draw = LastEvent(r.match);
    const PlayLog* kan = LastEvent(r.match, 1);
    return r.IsTsumo() && kan && draw->player == &r.player && draw->playLogType == PlayLogType::Tsumo &&
           kan->player == &r.player && IsKan(kan->playLogType);
}

class Chankan : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        const PlayLog* kan = LastEvent(r.match);
        return !r.IsTsumo() && kan && kan->playLogType == PlayLogType::KaKan;
    }
};

// Declared on the first draw, before any call.
class DoubleReach : public Yaku {
public:
    bool JudgeMatch(const Reading& r) const override {
        if (!r.player.reach) return false;
        const auto& log = r.match.playLog;
        for (std::size_t i = 0; i + 1 < log.size() && !IsCall(log[i].playLogType); i++)
            if (log[i].player == &r.player && log[i].playLogType == PlayLogType::Tsumo)
                return log[i + 1].playLogType == PlayLogType::Reach;
        return false;
    }
};

class Reach : public Yaku {
    bool JudgeMatch(const Reading& r) const override { return r.player.reach && !yaku<DoubleReach>.JudgeMatch(r); }
};

// Within one turn of the riichi, if nobody calls.
class Ippatsu : public Yaku {
    bool JudgeMatch(const Reading& r) const override {
        if (!r.player.reach) return false;
        const auto& log = r.match.playLog;
        const auto isOwn = [&](const PlayLog& entry, PlayLogType type) {
            return entry.player == &r.player && entry.playLogType == type;
        };
        const auto reach = std::ranges::find_if(log, [&](const PlayLog& e) { return isOwn(e, PlayLogType::Reach); });
        if (reach == log.end()) return false;
        return std::none_of(reach + 1, log.end(), [&](const PlayLog& entry) {
            return IsCall(entry.playLogType) || (isOwn(entry, PlayLogType::Tsumo) && &entry != &log.back());
        });
    }
};

class MenzenTsumo : public Yaku {
    bool JudgeMatch(const Reading& r) const override { return r.IsTsumo() && r.IsMenzen(); }
};

class RinshanKaiho : public Yaku {
    bool JudgeMatch(const Reading& r) const override { return !r.simulation && AfterOwnKan(r); }
};

class Haitei : public Yaku {
    bool JudgeMatch(const Reading& r) const override { return r.IsTsumo() && r.match.turn == 0 && !AfterOwnKan(r); }
};

class Houtei : public Yaku {
    bool JudgeMatch(const Reading& r) const override { return !r.IsTsumo() && r.match.turn == 0; }
};

constexpr struct {
    YakuName name;
    int han;
    const Yaku& judge;
} rows[] = {
    {YakuName::Chankan, 1, yaku<Chankan>},
    {YakuName::DoubleReach, 2, yaku<DoubleReach>},
    {YakuName::Reach, 1, yaku<Reach>},
    {YakuName::Ippatsu, 1, yaku<Ippatsu>},
    {YakuName::MenzenTsumo, 1, yaku<MenzenTsumo>},
    {YakuName::RinshanKaiho, 1, yaku<RinshanKaiho>},
    {YakuName::Haitei, 1, yaku<Haitei>},
    {YakuName::Houtei, 1, yaku<Houtei>},
};

}  // namespace

std::vector<MatchedYaku> GetSituationMatch(const Reading& r) {
    std::vector<MatchedYaku> matched;
    const auto add = [&](YakuName name, int han, std::string_view text) {
        matched.push_back({MatchedYaku::Kind::Situation, int(name), text, han});
    };
    for (const auto& row : rows)
        if (row.judge.JudgeMatch(r)) add(row.name, row.han, GetName(row.name));

    for (const Mentsu& m : r.hand.KotsuKantsu()) {
        const bool own = IsWind(*m.identifierHai, r.player.fan), round = IsWind(*m.identifierHai, r.match.ba);
        if (own && round)
            add(YakuName::Renpu, 2, GetName(r.player.fan));
        else if (own)
            add(YakuName::Jikaze, 1, GetName(r.player.fan));
        else if (round)
            add(YakuName::Bakaze, 1, GetName(r.match.ba));
    }
    return matched;
}

}  // namespace rules
