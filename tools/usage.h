#pragma once

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <string_view>

// Ends a tool that was asked for --help, or was given fewer words than it needs, with a line that says how to call it.
inline void CheckUsage(int count, char** arguments, int needed, const char* usage) {
    const bool asked = std::find(arguments, arguments + count, std::string_view("--help")) != arguments + count;
    if (!asked && count > needed) return;
    std::fprintf(asked ? stdout : stderr, "%s\n", usage);
    std::exit(asked ? 0 : 2);
}
