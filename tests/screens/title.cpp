#include "screens/screens.h"

namespace screens {
namespace {

const List list{
    {"title", [](Visit& visit) { visit.Game().Run(2); }},
    {"title_quit", [](Visit& visit) { visit.Game().Tap("quit"); }},
};

}  // namespace
}  // namespace screens
