#include "engine/graphics/recording.h"
#include "firing_lane.h"
#include "npc/actors/npc_setup.h"

TEST_CASE_FIXTURE(firing_lane, "a named person keeps the pose until there is an enemy, and then takes the gun in both hands")
{
    npc& viktor = npc_create_by_id(npc_key("tutorial_npc"), self().position() + point{30, 0});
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
    // Who aims to the right has both arms before the body.
    CHECK(std::ranges::find_if(recorded(), [](const drawn& d) { return d.name.starts_with("s_viktor_"); })->name
        == "s_viktor_idle_armed");
    CHECK(!was_drawn("s_viktor_idle"));
}
