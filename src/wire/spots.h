#pragma once

// The numbers by which the server's lists name places in the game.
namespace wire {

enum class AdSpot { Banner, Interstitial, Video };  // AdDto::spot
enum class AdType { NetworkA = 0, NetworkB = 2 };   // AdDto::type

// IncentiveDto::spot. The last two come after a match against the computer.
enum class PromptSpot { Title, Settlement, SettlementVideo };

}  // namespace wire
