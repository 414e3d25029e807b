#pragma once

#include <string_view>
#include <vector>

namespace guide {

// One thing in a picture, with a word below it.
struct HelpPiece {
    enum Kind {
        Tiles,    // as `ReadTiles` takes them
        Sign,     // "＋", "→"
        Picture,  // an asset
        Button,   // of the table, by its label
        Seats,    // the table from above
    };
    Kind kind = Tiles;
    std::string_view what = {}, caption = {};
};

struct HelpSection {
    std::string_view heading, text;  // <b> marks a term where it is explained
    std::vector<HelpPiece> figure = {};
};

struct HelpPage {
    std::string_view title;
    std::vector<HelpSection> sections;
};

// How to play.
std::vector<HelpPage> HelpPages();

}  // namespace guide
