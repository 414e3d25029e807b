#pragma once

namespace server {

// What whoever starts the server can choose. Each has a row in the table of src/server_main.cpp.
struct Options {
    bool adverts = false;  // adverts, offers and prompts: nobody gets them without asking
    bool freePass = true;  // every player has the paid track of the season pass; --adverts ends that
    int fillAfter = 10;    // seconds that a ranked table waits for more people, until computer players fill it
    int dice = 0;          // the seed of the online tables; 0: one that nobody knows
};

}  // namespace server
