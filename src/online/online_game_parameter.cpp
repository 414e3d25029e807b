#include "online/online_game_parameter.h"

#include "data/reading.h"

namespace online {

using data::Read;

static void Read(std::string_view field, std::vector<rules::NakiType>& types) {
    types.clear();
    data::Pieces pieces(field, "|");
    while (const auto piece = pieces.Next())
        if (const auto type = data::ReadInt(*piece)) types.push_back(rules::NakiType(*type));
}

void OnlineGameParameter::SetInfo(std::string_view value) {
    SettingString = value;
    data::Pieces fields(value, "_");
    const auto read = [&fields](auto& into) {
        if (const auto field = fields.Next()) Read(*field, into);
    };
    [&read](auto&... each) { (read(each), ...); }(FRDahai, FRCheckAlive, ReconnectDialogWait, connectStateThrottleTime,
                                                  ClientTimeOut, ActionReciveCheckType, LifeTimeAttentionTime,
                                                  WifiDisconnectMax, ClientTimeForceReconectRate,
                                                  ForceReconnectIntervalTime, RunJoinRetryMax, ShutdownType);
}

}  // namespace online
