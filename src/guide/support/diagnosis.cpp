#include "guide/support/diagnosis.h"

#include <functional>

#include "data/log_words.h"
#include "data/reading.h"
#include "data/store.h"
#include "table/record/match_state.h"
#include "table/seat/ai_parameters.h"

namespace guide {
namespace {

// Whoever reads reports searches for these labels: their spelling and their two kinds of flag are fixed.
using Lines = std::vector<std::string>;

std::string Flag(const std::string& label, bool on) { return label + ":" + data::LogWord(on); }
std::string Option(const std::string& label, bool on) { return label + (on ? "true" : "false"); }

void AddOnline(Lines& lines, const OnlineFacts& facts, bool friendRoom) {
    const std::string of = "OnlineGameManager.";
    if (const auto& client = facts.client) {
        lines.push_back(of + "LastRoomID " + (client->lastRoomID.empty() ? "== null" : ": " + client->lastRoomID));
        lines.push_back(of + "Client.Id " + (client->id == 0 ? "== 0" : ": " + std::to_string(client->id)));
        lines.push_back(of + "Client.UserIndex : " + std::to_string(client->userIndex));
    } else {
        lines.push_back(of + "Client == null");
    }
    for (const std::string& name : facts.vipNames) lines.push_back("vip:" + name);
    lines.push_back(Flag("FriendOnlineMode", friendRoom));
    if (friendRoom) lines.push_back("custamRule:" + facts.custamRule);
    lines.push_back(facts.log);
    lines.push_back("setting:" + facts.settingString);
}

void AddLocal(Lines& lines, const table::MatchState& match, const table::AIParameterTable& computer) {
    if (!match.reproduction.startYamaHaiOriginalIDList.empty()) {
        lines.push_back(match.reproduction.GetStringFormat());
        lines.push_back(Flag("OnlineMode", match.OnlineMode()));
        lines.push_back(match.debugSendString);
    }
    static constexpr const char* modes[] = {"None", "Record", "Play"};
    lines.push_back(std::string("ReproductionManageType: ") + modes[int(match.reproductionManageType)]);
    lines.push_back(Flag("GetsureiKaiMode", match.GetsureiKaiMode()));
    lines.push_back(Flag("ExMode", computer.UseExMode));
    lines.push_back(Flag("AIUC", computer.AIUsuallyChenged));
}

void AddSettings(Lines& lines, const data::SaveData& saved) {
    lines.insert(lines.end(), {
                                  Option("bgm : ", !saved.muteBgm),
                                  Option("se : ", !saved.muteSe),
                                  "gameBgm : " + std::to_string(saved.gameBGM),
                                  "bg : " + std::to_string(saved.gameBackGround),
                                  Option("nakiStayKawa : ", saved.nakiHaiStayKawa),
                                  Option("doraMark : ", saved.doraMark),
                                  Option("tsumoGiriMark : ", saved.tsumoGiriMark),
                                  Option("shantenDisplay : ", saved.shantenDisplay),
                                  Option("singleTapDahai : ", saved.singleTapDahai),
                                  Option("gameEffect : ", saved.gameEffect),
                                  Option("TapEffect : ", saved.tapEffect),
                                  Option("SelectHaiMark: ", saved.selectHaiMark),
                                  Option("ReachInfoButton: ", saved.reachInfoButton),
                                  Option("AgariHaiBlock: ", saved.agariHaiBlock),
                                  std::string("frameRate : ") + (saved.frameRate ? "通常" : "省電力"),
                                  "icon : " + std::to_string(saved.UserIcon()),
                              });
}

}  // namespace

std::string ToText(const Diagnosis& diagnosis) {
    const table::MatchState& match = diagnosis.match;
    Lines lines;
    if (match.OnlineMode())
        AddOnline(lines, diagnosis.online, match.friendOnlineMode);
    else
        AddLocal(lines, match, diagnosis.computer);
    lines.push_back(std::string("Horizontal : ") + (diagnosis.portrait ? "縦" : "横") + ": " +
                    data::OrientationTypeStrings[int(diagnosis.store.settings.GetOrientation())]);
    if (const auto& assists = diagnosis.assists)
        lines.insert(lines.end(), {Flag("nakiSkip", assists->nakiSkip), Flag("autoAgari", assists->autoAgari),
                                   Flag("autoTsumo", assists->autoTsumo)});
    lines.push_back(Option("マッチング中 : ", match.OnlineMatchingWaitMode()));
    AddSettings(lines, diagnosis.store.saveData);
    return data::Join(lines, "\n", std::identity());
}

}  // namespace guide
