#pragma once

#include <string>
#include <vector>

#include "data/date_time.h"
#include "table/record/match_state.h"
#include "wire/replays.h"

// Which entries of a reply are listed, and what their rows say.
namespace replays {

using table::TvTabType;

struct PaifuTvNode {
    int id = 0;
    std::string kyokuInfo{};  // 東二局一本場 現状3位
    std::string pointInfo{};  // with mark-up
    data::DateTime insertDatetime{};
    std::string limit{};  // the name of its picture; only in the list by value
    std::string yakuInfo{}, yakuYomiInfo{};

    // The record stays a text until it is watched: a list may be long.
    std::string data{};
    std::vector<std::string> userName{};  // from the first seat on; they come from outside
    int userIndex = 0;
    bool pickedYakuman = false;
};

struct HandList {
    std::vector<PaifuTvNode> rows;
    bool newerVersion = false;  // an entry was left out because it needs a newer game
};

HandList ListPicked(const wire::PaifuPicUpJson& reply, TvTabType tab);
HandList ListOnline(const wire::PaifuJson& reply);

std::string TimeSet(data::DateTime time, data::DateTime now);  // 3日前

}  // namespace replays
