/*
 * Takes one autopilot through a short raid on each of raid_maps in turn, so a raid starts from
 * whatever the last one left; the goods carried out must be those that arrive home.
 */
#include "autopilot.h"

#include <doctest/doctest.h>

TEST_CASE("on every map a raid leads from the bunker to a container, an exit and home with the haul")
{
    autopilot pilot;
    for (const area_id area : raid_maps) {
        CAPTURE(int(area));
        pilot.equip_for_the_plant();
        pilot.depart(area, 1);
        const raid_report raid = pilot.play_raid({.containers = 1, .hardy = true});
        REQUIRE(raid.survived);
        CHECK(raid.containers == 1);
        pilot.come_home();
        CHECK(goods_carried().text() == raid.carried_at_end.text());
        CHECK(pilot.first_fault() == "");
    }
}
