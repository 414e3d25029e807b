#pragma once

#include <span>
#include <string>

namespace table {
class PlayerBase;
}

namespace debug {

class IndexDictionary;

// What rules and computer players make of a seat, as text. Looking changes nothing.
struct Analysis {
    enum Goes { ToPanel, ToLog, ToBoth };
    const char* label;
    std::string (*tell)(table::PlayerBase& user);
    Goes goes = ToPanel;
};
std::span<const Analysis> Analyses();

std::string RR(const table::PlayerBase& user);  // its suit keys
std::string KeyVertMentsuGetTest(const table::PlayerBase& user, const IndexDictionary& dictionary);

}  // namespace debug
