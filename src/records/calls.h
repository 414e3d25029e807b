#pragma once

#include <functional>
#include <string_view>

#include "engine/object.h"

// What the statistics and the diary ask of the server. A reply is stored even if its asker has gone; `done` is then
// not called.
namespace records {

using Done = std::function<void(bool succeeded)>;

// Replaces the copies of the online statistics, of four players and of three.
void GetOnlineRecord(engine::Actor& asker, Done done);

// When the account first played the tournament and online, which a new device does not know. Asks only until one
// answer has come.
void CreateDiaryData(engine::Actor& asker, Done done = {});

// The diary, or a text in its form, as the server's copy.
void SaveDiaryDataToServer(engine::Actor& asker, Done done);
void SaveDiaryDataToServer(engine::Actor& asker, std::string_view data, Done done);

// Writes the results of ranking events into their placeholders. Without placeholders nothing is sent, and `start` is
// not called.
void SaveSpecialRanking(engine::Actor& asker, const std::function<void()>& start, Done done);

}  // namespace records
