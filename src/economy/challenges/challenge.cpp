#include "economy/challenges/challenge.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "engine/log.h"

namespace economy {
namespace {

// Empty for an unknown kind.
std::string_view DailyChallengeTitle(data::DailyChallengeType type) {
    using enum data::DailyChallengeType;
    switch (type) {
        case PlayCount: return "#回対局をする";
        case TopCount: return "#回1位をとる";
        case SecondCount: return "#回2位以上をとる";
        case HoraCount: return "#回アガる";
        case HoraRonCount: return "#回ロンでアガる";
        case HoraTsumoCount: return "#回ツモでアガる";
        case DoraCount: return "#枚以上ドラを持ってアガる";
        case AkaDoraCount: return "#枚以上赤ドラを持ってアガる";
        case RenshoCount: return "#回連続で1位をとる";
        case HoraReachCount: return "#回リーチをかけてアガる";
        case HoraFuroCount: return "鳴いて#回アガる";
        case HoraManganCount: return "#回満貫以上でアガる";
        case HoraHanemanCount: return "#回跳満以上でアガる";
        case SameHoraSanbaimanCount: return "放銃しないで誰かが3倍満でアガる";
        case SameHoraYakumanCount: return "放銃しないで誰かが役満でアガる";
        case HoraTankiCount: return "#回単騎待ちでアガる";
        case HoraPenchanCount: return "#回辺張待ちでアガる";
        case HoraKanchanCount: return "#回嵌張待ちでアガる";
        case HoraShanponCount: return "#回双碰待ちでアガる";
        case HoraRyanmenCount: return "#回両面待ちでアガる";
        case NoHoujuCount: return "放銃せずに対局を終える";
        case HoraOyaCount: return "#回親でアガる";
        case HoraKoCount: return "#回子でアガる";
        case UpperPointShukyoku: return "#点以上で終局";
        case ContainAnkokuHoraCount: return "#回暗刻(暗槓)を含んでアガる";
        case ReachCount: return "#回リーチする";
        case KanCount: return "#回カンをする";
        case Rensho2UpperCount: return "#回連続で2位以上をとる";
        case HoraTankiOrShanponCount: return "#回単騎待ち又は双碰待ちでアガる";
        case HoraPenchanOrKanchanCount: return "#回辺張待ち又は嵌張待ちでアガる";
    }
    return "";
}

DailyChallengeFrontData ReadRecord(std::string_view text) {
    const std::vector<std::string_view> parts = data::Split(text, "%", 3);
    if (parts.size() != 3) {
        engine::LogInfo("A damaged record of a challenge is skipped");
        return {};
    }
    const auto number = [&parts](std::size_t at) { return data::ReadInt(parts[at]).value_or(0); };
    return {number(0), number(1), number(2)};
}

}  // namespace

std::vector<DailyChallengeFrontData> ReadFrontData(std::string_view text) {
    std::vector<DailyChallengeFrontData> records;
    if (text.empty()) return records;
    data::Pieces pieces(text, "$");
    while (const auto piece = pieces.Next()) records.push_back(ReadRecord(*piece));
    return records;
}

std::string ToText(const std::vector<DailyChallengeFrontData>& records) {
    return data::Join(records, "$", [](const DailyChallengeFrontData& record) {
        return fmt::format("{}%{}%{}", record.id, record.progress, record.playCount);
    });
}

int Challenge::ProgressMax() const {
    using enum data::DailyChallengeType;
    const bool isThreshold =
        challengeType == DoraCount || challengeType == AkaDoraCount || challengeType == UpperPointShukyoku;
    return isThreshold ? 1 : number;
}

std::string Challenge::GetTitle() const {
    return data::Replace(DailyChallengeTitle(challengeType), "#", std::to_string(number));
}

}  // namespace economy
