// The beginning of what `autopilot story` plays to the credits.

#include "campaigner.h"

#include "inventory/inventory.h"

#include <doctest/doctest.h>

TEST_CASE("a new game leads through the prologue and the first two quests, with a quit after each raid")
{
    campaigner pilot(factions::green_army, 1);
    pilot.begin();
    // Stops as soon as the tasks of the second quest are done. The limit of four rounds turns a
    // story that no longer moves on into a failed check instead of an endless run.
    for (int rounds = 0; rounds < 4 && !quest_tasks_done("valuable_item"); ++rounds)
        REQUIRE(pilot.play_a_round());

    CHECK(quest_is_complete("first_step_1"));
    CHECK(quest_tasks_done("valuable_item"));
    CHECK(inventory_item_exists("toilet_paper_quest"));
    CHECK(pilot.first_fault() == "");
}
