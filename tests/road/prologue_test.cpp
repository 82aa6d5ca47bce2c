/*
 * Drives the opening of the game with an autopilot: one case plays the prologue by gamepad up to
 * the barman's call in the bunker, the other closes the game in the prologue and continues it from
 * the menu.
 */
#include "autopilot.h"

#include "dialogue/prologue_director.h"
#include "foundation/save_database.h"
#include "game/menu/quit_prompts.h"
#include "game/saves/save_slots.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/loot_arrays.h"
#include "progression/statistics.h"

#include <doctest/doctest.h>

TEST_CASE("a first game by gamepad leads through the prologue into the bunker, with the chosen loadout and the letter")
{
    autopilot pilot;
    pilot.begin_with_prologue("equipment_3", 1);
    // Absent now, so the total of 1 in the bunker shows that the prologue handed it over.
    CHECK_FALSE(inventory_item_exists("sawed_off_double_shotgun"));
    pilot.by_pad = true;
    pilot.play_prologue();

    CHECK(pilot.until([] { return speech_text_shown(187); }, 60));  // the barman calls
    CHECK(is_in_hub());
    for (const char* item : {"sawed_off_double_shotgun", "backpack9", "prologue_letter"})
        CHECK(inventory_get_total_of_item(item) == 1);
    CHECK(db_read_ext("general", "prologue", "map_done").truthy());
    CHECK(stat_get_value("tot_hunt") == 0);
    CHECK(pilot.first_fault() == "");
}

TEST_CASE("a game closed in the prologue begins it anew, with the same loadout")
{
    autopilot pilot;
    pilot.begin_with_prologue("equipment_2", 1);
    pilot.step(120);
    // Slot 1 was saved a moment before slot 2, and the program opens it at every start.
    for (int start = 0; start < 2; ++start) {
        pilot.start_again();
        pilot.enter_menu();
        CHECK(most_recent_save() == 2);
    }
    // Set by hand so that the last check proves something: continuing has to clear a success left
    // over from elsewhere.
    last_run_succeeded() = true;  // of another slot
    REQUIRE(pilot.choose("continue"));
    // the_prologue() is tested first because it can be null while the prologue is not yet running.
    REQUIRE(pilot.until([] { return the_prologue() && the_prologue()->state > 0; }, 3000));
    const ref<array> equipment = container_get_items(*first(kind_by_name("chest_prologue_equipment")));
    CHECK(loot_array_get_total_of_item(*equipment, "mosin") == 1);
    CHECK_FALSE(last_run_succeeded());
}
