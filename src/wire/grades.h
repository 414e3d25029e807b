#pragma once

#include "wire/online_home.h"

namespace wire {

// The grades of online play where a server names no others; a row's position is its id. `need` is the sum of grade
// points at which a player leaves that grade for the next.
inline std::vector<MstGradeDto> DefaultGrades() {
    return {
        {0, 1, 3, 3, 2, 1, 0, "10級"},     {1, 1, 8, 3, 2, 1, 0, "9級'"},      {2, 1, 15, 3, 2, 1, 0, "8級'"},
        {3, 1, 40, 3, 2, 1, 0, "7級'"},    {4, 1, 60, 3, 2, 1, 0, "6級'"},     {5, 1, 100, 3, 1, 0, 0, "5級'"},
        {6, 1, 125, 2, 1, 0, 0, "4級'"},   {7, 1, 150, 2, 1, 0, -1, "3級'"},   {8, 1, 200, 2, 1, 0, -1, "2級'"},
        {9, 1, 300, 2, 1, -1, -2, "1級'"}, {10, 0, 300, 2, 1, -1, -2, "初段"}, {11, 0, 300, 2, 1, -1, -2, "2段"},
        {12, 0, 300, 2, 1, -1, -2, "3段"}, {13, 0, 300, 2, 1, -1, -2, "4段"},  {14, 0, 300, 2, 1, -1, -2, "5段"},
        {15, 0, 300, 2, 1, -1, -2, "6段"}, {16, 0, 300, 2, 1, -1, -2, "7段"},  {17, 0, 300, 2, 1, -1, -2, "8段"},
        {18, 0, 300, 2, 1, -1, -2, "9段"}, {19, 0, 300, 2, 1, -1, -2, "10段"},
    };
}

}  // namespace wire
