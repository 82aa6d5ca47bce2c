/*
 * Runs one player through the bunker's range in a single test case. Every step builds on the
 * position, weapon and dummies the steps before it left, so their order matters. Input goes in as
 * keys, buttons and pad presses, and results are read from the message box, the dummy's armor, the
 * recorded drawing and the rifle.
 */
#include "combat/weapons/shooting_range.h"
#include "engine/graphics/recording.h"
#include "firing_lane.h"
#include "game/saves/save_slots.h"
#include "game_ui/message_box.h"
#include "player/camera.h"
#include "world/location.h"

namespace {

std::string message() { return message_box_shown() ? first_as<draw_something>(kind_by_name("draw_something"))->t : ""; }

}

TEST_CASE_FIXTURE(running_game, "the bunker is a safe zone; its range costs nothing and shows what a hit did")
{
    enter_menu();
    saveslot_new();
    REQUIRE(reach(hub_room));
    step(40);
    player& self = *local_player();
    const loot rifle = arm_player("akm");
    const auto fire = [&] {
        feed_button(buttons::left, true);
        step();
        feed_button(buttons::left, false);
        step(20);
    };
    fire();
    CHECK(self.shell_shot_count == 0);
    CHECK(message() == "This is a safe zone!");

    self.set_position({1340, 770});
    camera_jump_to_player();
    step(90);
    aim_at({1400, 840});
    press(keys::space);
    CHECK(message() == "Invalid location");

    sr_class_now() = 3;
    aim_at({1440, 770});
    press(keys::space);
    const npc* const dummy = as_npc(nearest(family::npc_parent, {1440, 770}));
    REQUIRE(dummy);
    CHECK(dummy->armor_id == "armor_loner_1");

    INFO("the key that turns an item over in the bag puts up no dummy behind it");
    // The baseline is taken before the bag opens, because the same keys put up a dummy when
    // pressed outside it.
    const int dummies = count(dummy->kind());
    feed_pad(0, true);
    press(pad_button::select);
    step(10);
    REQUIRE(self.state == player_state::inventory);
    press(pad_button::north);
    press(keys::space);
    press(keys::tab);
    step(10);
    REQUIRE(self.state == player_state::move);
    CHECK(count(dummy->kind()) == dummies);

    step(60);
    aim_at(dummy->position());
    record_drawing(true);
    // Stops at the first shot that takes armor_dur below 100, and gives up after 10.
    for (int shots = 0; shots < 10 && dummy->armor_dur == 100; ++shots)  // one in a few glances off
        fire();
    CHECK(dummy->armor_dur < 100);
    CHECK(was_drawn("Pen% 100"));
    CHECK(was_drawn("Hit"));
    aim_at(dummy->position() + point{80, 0});  // still in line, but carelessly
    step(30);
    fire();
    CHECK(was_drawn("Glanced off"));
    record_drawing(false);
    // Still 30 rounds and full durability after all the shots above, so shots here use up neither.
    CHECK(rifle.ammo_quantity() == 30);
    CHECK(rifle.durability() == 100);

    INFO("a gamepad's button for dummies doesn't change the weapon that is tried on them, but does so beside their field");
    arm_player("svd", 2);
    // At the first position the button adds a dummy and slot 1 stays. At {1340, 900} it selects
    // slot 2 and the count stays at before + 1.
    const int before = count(dummy->kind());
    press(pad_button::north);
    step(60);
    CHECK(count(dummy->kind()) == before + 1);
    CHECK(self.weapon_slot_now == 1);
    self.set_position({1340, 900});
    camera_jump_to_player();
    step(10);
    press(pad_button::north);
    step(60);
    CHECK(count(dummy->kind()) == before + 1);
    CHECK(self.weapon_slot_now == 2);
}
