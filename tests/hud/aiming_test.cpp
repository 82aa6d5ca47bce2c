#include "engine/world/camera.h"
#include "foundation/settings.h"
#include "game/culling.h"
#include "game/menu/pause.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/crosshair.h"
#include "game_ui/hud/radial_menu.h"
#include "game_ui/hud/screen_space.h"
#include "inventory/inventory.h"
#include "items/mod_container.h"
#include "played_room.h"
#include "player/interact/screen_actions.h"
#include "player/loadout.h"

#include <doctest/doctest.h>

namespace {

point aim_on_screen() { return world_space_to_gui_space(aim_point()); }

void push(pad_axis across, pad_axis down, double angle, double amount = 1)
{
    const point way = step_towards(angle, amount);
    feed_pad_axis(0, across, way.x);
    feed_pad_axis(0, down, way.y);
}

}

TEST_CASE_FIXTURE(empty_forest, "the mouse moves the aim, which keeps its place on the screen and survives screens and pauses")
{
    move_cursor_screen({200, 100});
    step(120);
    const point before = aim_on_screen();
    feed_pointer(mouse_window() + point{80, 0});
    step(120);
    const point moved = aim_on_screen();
    CHECK(distance(moved, before + point{20, 0}) < 0.5);

    hold('S', 40);
    step(120);
    CHECK(distance(aim_on_screen(), moved) < 0.5);

    game_pause();
    point_at(point{100, 900});
    game_unpause();
    step(5);
    CHECK(distance(aim_on_screen(), moved) < 1);

    player_action_open_pda();
    step(2);
    CHECK(distance(mouse_gui(hud_width, hud_height), moved) < 1);
    point_at(std::string("close"));
    const point button = mouse_gui(hud_width, hud_height);
    choose("close");
    step(120);
    CHECK(distance(aim_on_screen(), button) < 3);

    feed_pointer({-90000, 0});
    step();
    CHECK(aim_point().x >= camera_view().left - 20);
}

TEST_CASE_FIXTURE(empty_forest, "the view through the strongest scope comes to rest, and shows nothing that sleeps")
{
    loot_mod_cont_set(*arm_player("mosin").mods(), key("scope"), "mod_scope_leupold");
    const rectangle awake = active_area_around(local_player()->position());
    feed_button(buttons::right, true);
    for (const point corner : {point{479, 269}, {1, 1}, {479, 135}}) {
        move_cursor_screen(corner);
        for (int frame = 0; frame < 200; ++frame) {
            const rectangle before = camera_view();
            step();
            const rectangle view = camera_view();
            REQUIRE(view.left >= awake.left - 1);
            REQUIRE(view.top >= awake.top - 1);
            REQUIRE(view.right <= awake.right + 1);
            REQUIRE(view.bottom <= awake.bottom + 1);
            if (frame > 100)
                REQUIRE(distance({before.left, before.top}, {view.left, view.top}) < 1);
        }
    }
}

TEST_CASE_FIXTURE(yard, "the crosshair's dot turns red behind a wall, and beyond the gun's range it gives way to a mark")
{
    arm_player("pp91");
    aim_at(place('a'));
    step(20);
    CHECK(the_crosshair()->linea_libera_gun_mouse);
    CHECK(count_drawn("s_mouse", 1) == 1);
    aim_at(place('b'));
    step(2);
    CHECK_FALSE(the_crosshair()->linea_libera_gun_mouse);

    the_cursor()->clamp_to_window = false;
    aim_at(place('P') + point{2000, 0});
    step(2);
    CHECK(count_drawn("s_mouse", 7) == 1);
    CHECK(count_drawn("s_mouse", 1) + count_drawn("s_mouse", 2) == 0);
}

TEST_CASE_FIXTURE(empty_forest, "the right stick aims around the player, and the assist draws it to an enemy")
{
    take_pad();
    const point from = local_player()->position();
    push(pad_axis::right_x, pad_axis::right_y, 0);
    step(90);
    CHECK(distance(aim_point(), from + point{180, 0}) < 2);
    push(pad_axis::right_x, pad_axis::right_y, 90);
    for (int frame = 0; frame < 30; ++frame) {
        step();
        CHECK(direction(from, aim_point()) < 91);  // it doesn't swing past
    }
    push(pad_axis::right_x, pad_axis::right_y, 0);

    npc& enemy = put_target(from + point{60, 0});
    enemy.faction = factions::bandits;
    step(60);
    CHECK(distance(aim_point(), enemy.position()) < 3);  // it stops short, on the enemy

    push(pad_axis::right_x, pad_axis::right_y, 0, 0);
    feed_pad_button(0, pad_button::left_trigger, true);
    const auto pull = [&] {
        step(2);
        aim_at(enemy.position() + point{0, 18});
        return distance(aim_point(), aim_cursor_position());
    };
    CHECK(pull() > 2);
    enemy.faction = factions::all_friend;
    CHECK(pull() == 0);
    enemy.faction = factions::bandits;
    settings_set("gamepad_aim_assist", 0);
    CHECK(pull() == 0);
}

TEST_CASE_FIXTURE(empty_forest, "a shot kicks the aim aside also while the stick holds it, and the stick brings it back")
{
    take_pad();
    arm_player("ak_74u_1");
    push(pad_axis::right_x, pad_axis::right_y, 0);
    step(90);
    const auto off_the_stick = [] { return std::abs(angle_difference(0, direction(local_player()->position(), aim_point()))); };
    REQUIRE(off_the_stick() < 0.1);
    feed_pad_button(0, pad_button::right_trigger, true);
    CHECK(until([&] { return off_the_stick() > 0.4; }, 30));
    feed_pad_button(0, pad_button::right_trigger, false);
    step(60);
    CHECK(off_the_stick() < 0.1);
}

TEST_CASE_FIXTURE(empty_forest, "a radial menu runs what the stick points at when the shoulder is let go, and nothing otherwise")
{
    take_pad();
    empty_inventory();
    inventory_add_item("injector1", 1, 100, key("quick slot 3"));
    press(pad_button::right_shoulder);
    CHECK_FALSE(radial_menu_is_open());
    CHECK(inventory_item_exists("injector1"));

    const auto choose_at = [&](pad_button shoulder, double angle) {
        const point stood = local_player()->position();
        feed_pad_button(0, shoulder, true);
        step(2);
        push(pad_axis::left_x, pad_axis::left_y, angle);
        step(10);
        CHECK(local_player()->position() == stood);
        feed_pad_button(0, shoulder, false);
        step();
        push(pad_axis::left_x, pad_axis::left_y, 0, 0);
        step(300);
    };
    choose_at(pad_button::right_shoulder, 100);
    CHECK_FALSE(inventory_item_exists("injector1"));

    arm_player("ak_74u_1");
    inventory_add_item("ammo_545x39_sub", 30);
    choose_at(pad_button::left_shoulder, 135);
    CHECK(player_loadout_get_ammo_item(*local_player(), 1) == item_id("ammo_545x39_sub"));
}

TEST_CASE_FIXTURE(yard, "a radial menu is no way out of a scene")
{
    feed_pad(0, true);
    player_set_local_state(player_state::dummy);
    feed_pad_button(0, pad_button::left_shoulder, true);
    push(pad_axis::left_x, pad_axis::left_y, 45);  // the weapon's close-up, which ends in the move state
    step(5);
    feed_pad_button(0, pad_button::left_shoulder, false);
    step(5);
    CHECK(player_local_state_is(player_state::dummy));
}
