#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "rules/mentsu.h"

namespace online {

// The time-outs and switches of online play, in the order of the text by which the server can change them.
// Times are real seconds.
struct OnlineGameParameter {
    float FRDahai = 2;        // an own action without an answer forces a reconnect; 0 never
    float FRCheckAlive = 10;  // so does a hub that no longer asks whether we live; 0 never
    float ReconnectDialogWait = 1;
    float connectStateThrottleTime = 0.5f;  // before the banner follows the own connection
    float ClientTimeOut = 25;               // without progress the match is given up
    std::vector<rules::NakiType> ActionReciveCheckType{rules::NakiType::Dahai};  // what FRDahai watches
    int LifeTimeAttentionTime = 5;                                               // the gauge warns; 0 never
    int WifiDisconnectMax = 3;                 // changes of the network before the settlement warns
    float ClientTimeForceReconectRate = 1.2f;  // times a turn's whole allowance: the turn has stalled
    float ForceReconnectIntervalTime = 20;
    int RunJoinRetryMax = 2;
    int ShutdownType = 0;  // 0 closes a channel later, any other at once; 1 also traces the time-out spots

    std::string SettingString;  // the last text

    // "2_10_1_0.5_25_10|6_5_3_1.2_20_2_0". What is missing or unreadable stays as it is.
    void SetInfo(std::string_view value);
};

}  // namespace online
