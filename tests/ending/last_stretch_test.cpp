/*
 * Drives the ending through the autopilot, from the power plant to home with pauses, and checks
 * that the fight is survived, the wish is kept and no fault is reported.
 */
#include "autopilot.h"

#include "quests/quest_state.h"

#include <doctest/doctest.h>

TEST_CASE("the last switch, the door, the crystal and a wish lead home by keys and mouse, through pauses")
{
    autopilot pilot;
    pilot.skip_to_last_quest();
    quest_slots()[0].amount_now = {1, 0, 1, 1};
    pilot.equip_for_the_plant();
    pilot.depart(area_id::power_plant, 1);
    const ending_report report = pilot.play_ending({.wish = enum_p_int::end_immortal, .pauses = true});
    pilot.come_home();

    CHECK(report.fight.survived);
    CHECK_NOTHROW(pilot.check_ending_kept(enum_p_int::end_immortal));
    CHECK(pilot.first_fault() == "");
}
