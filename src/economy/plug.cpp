/*
 * Joins the economy to the stage, one group of features after the other.
 */
#include "economy/plug.h"

#include "economy/bonus/plug.h"
#include "economy/challenges/plug.h"
#include "economy/pass/plug.h"
#include "economy/plug_shops.h"

namespace economy {

void Plug(engine::Stage& stage) {
    PlugShops(stage);
    PlugPass(stage);
    PlugChallenges(stage);
    PlugBonuses(stage);
}

}  // namespace economy
