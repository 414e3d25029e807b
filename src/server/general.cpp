#include "wire/general.h"

#include "server/feature.h"

namespace server {
namespace {

// A row sets all of its slots in the game, so those that are of no concern here hold the game's own defaults.
wire::GeneralJson GetGeneralList(Call&) {
    wire::GeneralJson reply;
    reply.generalList = {
        // Computer players at their most distinct; no version is barred from transfers.
        {.id = 4, .int1 = 10, .int2 = 1, .int3 = 1, .string3 = ""},
        // Defects can be reported; the first questions are asked.
        {.id = 6, .int1 = 1, .int3 = 1, .int4 = 50, .int5 = 10},
        // The title offers the tournament, with the time that is left.
        {.id = 10, .int1 = 1},
    };
    return reply;
}

}  // namespace

Feature GeneralSettings() { return {.functions = {{api::General::GetGeneralList, GetGeneralList, Caller::Anyone}}}; }

}  // namespace server
