#pragma once

namespace server {

// What whoever starts the server can choose. Each has a row in the table of src/server_main.cpp.
struct Options {
    bool adverts = false;  // adverts, offers and prompts: nobody gets them without asking
};

}  // namespace server
