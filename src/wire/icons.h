/*
 * Two replies and the rows they carry. Each record passes its fields to the functor it is given,
 * so one `Keys` serves whatever walks them, and the order of its arguments is the order in which
 * the functor meets them.
 */
#pragma once

#include "wire/values.h"

// Icons and titles ("degrees"). `bitList` says which of them the player owns.
namespace wire {

struct MstIconDto {
    int id = 0;
    int sort_id = 0;
    int original = 0;
    int buy = 0;
    int category = 0;
    int need = 0;
    int free = 0;
    Text ver;
    int color = 0;

    void Keys(auto& keys) { keys(id, sort_id, original, buy, category, need, free, ver, color); }
};

struct IconJson {
    Text error;
    List<MstIconDto> iconList;
    List<int> bitList = List<int>::Empty();
    int result = 0;
    int gRankIn = 0;
    int oRankIn = 0;
    int iconPoint = 0;

    void Keys(auto& keys) { keys(error, iconList, bitList, result, gRankIn, oRankIn, iconPoint); }
};

// Not interchangeable with the icon row: the seventh key is the text `ver` here, but the number
// `free` there.
struct MstDegreeDto {
    int id = 0;
    int sort_id = 0;
    int buy_type = 0;
    int buy = 0;
    int category = 0;
    int need = 0;
    Text ver;
    int color = 0;

    void Keys(auto& keys) { keys(id, sort_id, buy_type, buy, category, need, ver, color); }
};

struct DegreeJson {
    Text error;
    List<MstDegreeDto> degreeList;
    List<int> bitList = List<int>::Empty();
    int result = 0;
    int degreePoint = 0;

    void Keys(auto& keys) { keys(error, degreeList, bitList, result, degreePoint); }
};

}  // namespace wire
