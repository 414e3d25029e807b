#pragma once

#include <string>

#include "wire/online_home.h"

// Events: contests of a few days beside the online seasons.
namespace online {

class Home;

// Offers the event that runs, for this visit of the home, and announces what the one before has paid.
void EventInitialize(Home& home, const wire::EventDto& eventDto);

std::string GetRestTimeStrint(double seconds);                                 // in mark-up
std::string EventRewardText(const wire::MstEventDto& event, int rewardValue);  // with the rank that pays so much

}  // namespace online
