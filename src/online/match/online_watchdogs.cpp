// Every stall of an online hand ends in a reconnect or at the title.
#include <fmt/format.h>

#include "data/log_words.h"
#include "data/number_text.h"
#include "data/store.h"
#include "online/match/online_game_manager.h"
#include "online/session.h"
#include "table/flow/mahjong_manager.h"

namespace online {

using namespace engine;
using data::TwoDecimals;

void OnlineGameManager::StartWatchdogs() {
    TimeOutStart(Started);
    statusConnectChanged = Debounce<bool>(routines, session.parameter.connectStateThrottleTime, [this](bool connected) {
        statusConnect = connected;
        ReconnectDialogUpdate();
    });
    routines.Start(AskAfterStandstills());
    routines.Start(EveryReal(0.3, [this] {
        if (!Ended() && !Failed()) Watch();
    }));
    routines.Start(EveryReal(1, [this] {
        if (!Ended() && !Failed() && --timeOutWait <= 0) ErrorReturn(timeOutSpot);
    }));
}

// What the hub said while the game stood still is read late. By now the next hand may run.
Routine OnlineGameManager::AskAfterStandstills() {
    const auto missed = [&clock = services.clock] { return clock.Uptime() - clock.Real(); };
    for (double before = missed();; co_await NextFrame()) {
        if (missed() - std::exchange(before, missed()) < 1) continue;
        stoodStill = true;
        RequestStartData();
    }
}

// The longest that a turn of somebody else may seem to take.
float OnlineGameManager::TurnAllowance() const {
    return (gauge.times.OnePlayTime + gauge.times.OnePlayUseHaveTime) * session.parameter.ClientTimeForceReconectRate;
}

void OnlineGameManager::TimeOutStart(Spot spot) {
    if (Failed()) return;
    timeOutWait = std::max(session.parameter.ClientTimeOut, TurnAllowance());
    timeOutForceFlag = true;
    timeOutSpot = spot;
    if (session.parameter.ShutdownType == 1) session.log.Add(fmt::format("T{}", spot - 500), 0, false);
}

void OnlineGameManager::Watch() {
    const OnlineGameParameter& parameter = session.parameter;
    if (lastSendAction && parameter.FRDahai > 0) {
        const auto& [action, at] = *lastSendAction;
        const double waited = services.clock.Real() - at;
        if (waited > parameter.FRDahai && action.paifuIndex == match.reproduction.paifuIndex &&
            std::ranges::count(parameter.ActionReciveCheckType, action.actionType))
            room.ForceReconnect(fmt::format("ls send:{} sec:{}", action.GetStringFormat(), TwoDecimals(waited)));
    }
    const float allowance = TurnAllowance();
    if (allowance > 0 && parameter.ClientTimeOut - timeOutWait > allowance && std::exchange(timeOutForceFlag, false))
        room.ForceReconnect(
            fmt::format("ls timeout: wait:{} max:{}", TwoDecimals(timeOutWait), TwoDecimals(allowance)));
}

void OnlineGameManager::ReconnectDialogUpdate() {
    const bool wanted = !Ended() && !Failed() && (latePaifuIndex || !statusConnect);
    if (wanted && Replaying()) return;  // a catch-up has its own cover and speed
    shown.onlineReconnectDialog = wanted;
    if (std::exchange(speedUp, wanted) != wanted && host.Hand()) host.Hand()->SpeedUp(wanted);
}

void OnlineGameManager::ReconnectWaitChenge(bool waiting) {
    reconnectRoutine.Stop();
    if (!waiting)
        shown.reconnectWaitDialog = false;
    else
        reconnectRoutine = routines.Start(
            AfterReal(session.parameter.ReconnectDialogWait, [this] { shown.reconnectWaitDialog = true; }));
}

bool OnlineGameManager::NoResponseCheck(const Members& now, int userIndex) {
    const auto seat = std::size_t(userIndex);
    if (seat >= now.size() || now[seat].GetConnectType() != wire::ConnectType::NoResponse) return false;
    if (!Failed()) session.log.Add("NoResponseCheck", 1);
    ErrorReturn(NoResponse, 2);
    return true;
}

void OnlineGameManager::ErrorReturn(int spot, int type) {
    if (MatchEnded()) return;
    const std::string where = fmt::format("ErrorReturn spot{} type{}", spot, type);
    services.store.debug.DebugLogPrint(where);
    if (Failed()) return;
    shown.onlineErrorText =
        type == 2 ? "一定時間操作がない為、\nタイトルに戻ります" : "通信に失敗しました\nタイトルに戻ります";
    Log(shown.onlineErrorText + where);
    Log(fmt::format("timeOutWait:{}", timeOutWait));
    Log(NetworkReachabilityJp(room.Network()));
    Log(match.reproduction.GetStringFormat());
    if (errorActive) routines.Start(AfterReal(ReturnTitleWait, [this] { host.Title(); }));
}

void OnlineGameManager::HandleLog(Level level, std::string_view text) const {
    if (level < Level::Warning) return;
    const std::string entry = fmt::format(
        "HandleLog\nLogType:{}\nLogString:{}\nStackTrace:", level == Level::Warning ? "Warning" : "Error", text);
    services.store.debug.DebugLogPrint(entry);
    LogDebug(entry);
}

void OnlineGameManager::GetDebugAction(bool result, const std::string& spot, const std::string& stringFormat) const {
    data::Debug& debug = services.store.debug;
    if (!debug.debugMode) return;
    LogInfo(fmt::format("{}:{}\n{}", spot, data::LogWord(result), stringFormat));
    if (!result) debug.DebugLogPrint(spot + "Error\n" + stringFormat);
}

}  // namespace online
