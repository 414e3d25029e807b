#pragma once

#include "wire/values.h"

// The settings that the server hands to every game.
namespace wire {

struct GeneralDto {
    int id = 0;  // says what the slots mean
    int int1 = 0;
    int int2 = 0;
    int int3 = 0;
    int int4 = 0;
    int int5 = 0;
    int int6 = 0;
    Text string1;
    Text string2;
    Text string3;
    Text string4;
    Text string5;

    void Keys(auto& keys) { keys(id, int1, int2, int3, int4, int5, int6, string1, string2, string3, string4, string5); }
};

struct GeneralJson {
    Text error;
    List<GeneralDto> generalList;

    void Keys(auto& keys) { keys(error, generalList); }
};

}  // namespace wire
