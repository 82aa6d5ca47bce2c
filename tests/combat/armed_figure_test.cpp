/*
 * Records what is drawn for a named NPC and compares its sprites before and after it gets a
 * hostile target.
 */
#include "engine/graphics/recording.h"
#include "firing_lane.h"
#include "npc/actors/npc_setup.h"

TEST_CASE_FIXTURE(firing_lane, "a named person keeps the pose until there is an enemy, and then takes the gun in both hands")
{
    npc& viktor = npc_create_by_id(npc_key("tutorial_npc"), self().position() + point{30, 0});
    // The fixture's constructor turns drawing off, so it must be on again before anything can be
    // recorded.
    set_drawing(true);
    record_drawing(true);
    step(30);
    CHECK(was_drawn("s_viktor_idle"));
    CHECK(!was_drawn("s_viktor_idle_forearm"));

    viktor.target = put_target(self().position() + point{60, 0});
    viktor.target_relation = relation::hostile;
    viktor.weapon_pointing_direction = 0;
    step();
    CHECK(was_drawn("s_viktor_idle_forearm"));
    // The index of the first record with that name; a smaller index was drawn earlier.
    const auto drawn_at = [](const char* name) { return std::ranges::find(recorded(), name, &drawn::name) - recorded().begin(); };
    CHECK(drawn_at("s_viktor_idle_armed") < drawn_at("s_viktor_idle_forearm"));  // who aims to the right hides neither arm
    CHECK(!was_drawn("s_viktor_idle"));
}
