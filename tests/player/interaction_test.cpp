/*
 * Plays short scenes in a yard or a bunker, from the key or button that is pressed to the state
 * the player ends up in. Objects in reach put their offers into this_room().interactions, the
 * wheel selects one of them, and F carries it out. Tests then read the player's state, the
 * screens, the inventory and the save. Frames are stepped in between, because offers, screens and
 * the return to player_state::move need time to follow.
 */
#include "survivor.h"

#include "combat/weapons/shooting_range.h"
#include "combat/weapons/weapon_lights.h"
#include "environment/light/holiday_lights.h"
#include "environment/time/time_played.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/menu/pause.h"
#include "game_ui/hud/radial_menu.h"
#include "inventory/containers/container.h"
#include "items/item_getters.h"
#include "mods/mod_events.h"
#include "player/line_of_sight.h"
#include "player/sleep.h"
#include "progression/statistics.h"
#include "quests/quest_progress.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/slider.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "world/room_services.h"
#include "worldgen/objects/hub_places.h"

using doctest::Approx;

namespace {

// Looks at the current list, so a step is needed after something was created or moved.
bool is_offered(enum_p_int code) { return std::ranges::count(this_room().interactions.list, code, &interaction::code) > 0; }

}

TEST_CASE_FIXTURE(yard, "the wheel chooses among containers in reach, and only the first opening counts")
{
    create(kind_by_name("chest_safe"), {me().x() + 16, me().y()});  // just out of reach
    create(kind_by_name("chest_bag"), {me().x() + 4, me().y()});
    const instance& box = create(kind_by_name("chest_tool_box"), {me().x() - 4, me().y()});
    step(3);
    // Two offers for three containers: the safe is left out.
    REQUIRE(this_room().interactions.list.size() == 2);
    for (int opening = 0; opening < 2; ++opening) {
        // One notch goes from the bag to the box. The second round needs it again, and must reach
        // the same box.
        feed_wheel(1);
        step();
        press('F');
        CHECK(me().state == player_state::inventory);
        CHECK(uiGetData().get("chest_target").instance() == box.id());
        step(5);
        press(keys::escape);
        step(5);
        REQUIRE(me().state == player_state::move);
    }
    // The box was opened twice, yet its experience and its count were given once. The bag was
    // merely passed over, so its count stays 0.
    CHECK(raid_tally_now().xp_loot == 3);
    CHECK(stat_get_value("tool_box") == 1);
    CHECK(stat_get_value("bag") == 0);
}

TEST_CASE_FIXTURE(yard, "whoever goes through a heap of bags is offered each of them once before any comes again")
{
    constexpr int bags = 3;
    // The bags lie 0, 4 and 8 to the right, close enough to be in reach together.
    for (int i = 0; i < bags; ++i)
        create(kind_by_name("chest_bag"), {me().x() + 4 * i, me().y()});
    step(3);
    SUBCASE("from the first") {}
    SUBCASE("from one that the wheel has chosen")
    {
        // Starts in the middle of the list, so going through it has to come round to the bags
        // before the chosen one.
        feed_wheel(1);
        step();
    }
    std::vector<instance_id> opened;
    for (int i = 0; i <= bags; ++i) {
        press('F');
        REQUIRE(me().state == player_state::inventory);
        const instance_id bag = uiGetData().get("chest_target").instance();
        // The bool counts as 0 or 1. The first three openings must show bags not seen before, and
        // the fourth must show one that was opened once.
        CHECK(std::ranges::count(opened, bag) == (i == bags));
        opened.push_back(bag);
        step(5);
        press(keys::escape);
        step(5);
    }
}

TEST_CASE_FIXTURE(yard, "the swamp's portal leads to its fight, and nowhere once that is won")
{
    create(kind_by_name("quest_outer_deity_interact"), {me().x() + 4, me().y()});
    inventory_add_item("psy_helmet", 1);
    // Writes the quest straight into the first slot, without going through whoever gives it.
    class_quest_state& audience = quest_slots()[0];
    audience.id = "outer_deity";
    step(3);
    CHECK(is_offered(enum_p_int::outer_deity));
    audience.amount_now[0] = 1;
    // amount_now was changed directly, so the recount has to follow before the offers are looked
    // at.
    quest_items_recount();
    step();
    CHECK_FALSE(is_offered(enum_p_int::outer_deity));
}

TEST_CASE_FIXTURE(yard, "at the edge of the map, where the view stays behind, chests and the inventory open too")
{
    me().set_position({24, me().y()});
    create(kind_by_name("chest_bag"), {me().x() + 4, me().y()});
    step(3);
    // F opens the bag, Tab the inventory alone; both end in the same state.
    for (const int key : {int('F'), int(keys::tab)}) {
        CAPTURE(key);
        press(key);
        CHECK(me().state == player_state::inventory);
        press(keys::escape);
        step(5);
        REQUIRE(me().state == player_state::move);
    }
}

TEST_CASE_FIXTURE(yard, "what a gamepad opens stays open when the button is let go, also right after a key")
{
    for (const bool after_key : {false, true}) {
        CAPTURE(after_key);
        const auto open_with = [&](pad_button button) {
            // Makes the keyboard the device in use, so the pad's button has to take over and open
            // the screen in the same press.
            if (after_key)
                press('B');
            // The press includes the release, and the ten frames after it would show a screen that
            // closes again on letting go.
            press(button);
            step(10);
        };
        open_with(pad_button::select);
        CHECK(me().state == player_state::inventory);
        press(pad_button::east);
        step(10);
        REQUIRE(me().state == player_state::move);
        open_with(pad_button::start);
        CHECK(game_is_paused());
        press(pad_button::east);
        step(10);
        REQUIRE_FALSE(game_is_paused());
    }
}

TEST_CASE_FIXTURE(yard, "the buttons of an open radial menu reach nothing behind it")
{
    // Outside the menu the east button switches the headset, so a lamp that lights up would betray
    // a press that went through.
    equip("headset_lamp1", placement::headset);
    create(kind_by_name("chest_tool_box"), {me().x() + 4, me().y()});
    const auto press_in_menu = [&](pad_button button) {
        // Fed and not pressed: the shoulder button stays down and keeps the menu open until the
        // other button closes it.
        feed_pad_button(0, pad_button::left_shoulder, true);
        step(3);
        REQUIRE(radial_menu_is_open());
        press(button);
        step(5);
        CHECK_FALSE(radial_menu_is_open());
        CHECK_FALSE(game_is_paused());
        CHECK(me().state == player_state::move);
        // The menu is closed by now, so letting go of the shoulder button chooses nothing.
        feed_pad_button(0, pad_button::left_shoulder, false);
        step(3);
    };
    press_in_menu(pad_button::east);
    CHECK_FALSE(me().torch_holder.living());
    press_in_menu(pad_button::start);
    // The stick stays at the headset, and the south button confirms it. This time the lamp must
    // light.
    feed_pad_axis(0, pad_axis::left_x, 1);  // at the headset
    press_in_menu(pad_button::south);
    CHECK(me().torch_holder.living());
}

TEST_CASE_FIXTURE(bunker, "who eats is sent nowhere by a radial menu, and throws no bolt")
{
    feed_pad(0, true);
    in_quick_slot("milk");
    press('3');
    REQUIRE(until([] { return me().state == player_state::consumable_animation; }));
    // The diagonal has a length of about 0.99, so both directions are nearly a full push.
    for (const point stick : {point{0, -1}, {-0.7, -0.7}}) {  // at the bolt, at the quick move
        feed_pad_button(0, pad_button::left_shoulder, true);
        feed_pad_axis(0, pad_axis::left_x, stick.x);
        feed_pad_axis(0, pad_axis::left_y, stick.y);
        step(2);
        REQUIRE(radial_menu_is_open());
        // Letting go is what chooses from the menu. The player must go on eating and no throw may
        // begin.
        feed_pad_button(0, pad_button::left_shoulder, false);
        step(2);
        CHECK(me().state == player_state::consumable_animation);
        CHECK_FALSE(exists(kind_by_name("bolt_throw_on_gamepad")));
    }
}

TEST_CASE_FIXTURE(bunker, "who opens the bag before the bolt has left the hand throws none")
{
    feed_pad(0, true);
    feed_pad_button(0, pad_button::left_shoulder, true);
    feed_pad_axis(0, pad_axis::left_y, -1);
    step(2);
    feed_pad_button(0, pad_button::left_shoulder, false);
    step(2);
    feed_pad_axis(0, pad_axis::left_y, 0);
    // The throw has begun, but the bolt is not on its way yet; the inventory has to be opened in
    // this gap.
    REQUIRE(exists(kind_by_name("bolt_throw_on_gamepad")));
    feed_pad_button(0, pad_button::select, true);
    step(2);
    feed_pad_button(0, pad_button::select, false);
    REQUIRE(until([] { return me().state == player_state::inventory; }));
    // Time enough for a throw that was merely put off to show itself.
    step(60);
    CHECK_FALSE(exists(kind_by_name("bolt")));
}

TEST_CASE_FIXTURE(yard, "the registry knows one player for each index, and the loadout writes to the inventory")
{
    // Kept to show that player_create without an index replaces the player at index 0 and does not
    // add one beside him.
    const instance_id old = player_get_local();
    player_create(place('a'));
    CHECK(is_gone(old));
    CHECK(count(family::player_parent) == 1);
    const instance_id second = player_create(place('P'), 1);
    step(3);
    CHECK(object_is_player(second));
    // The answer is the player's index, not an instance.
    CHECK(player_nearest(place('P')) == 1);
    destroy(second);
    CHECK_FALSE(player_get(1));
    // Removing the second player leaves the first where he was.
    CHECK(me().position() == place('a'));
    CHECK(player_line_of_sight(place('=') + point{20, 0}));
    CHECK_FALSE(player_line_of_sight({-5, 70}));

    int broken = 0;
    mods_listen("armor_broken", [&](auto) { ++broken; });
    const loot vest = equip("armor_loner_0", placement::armor);
    player_loadout_set_durability(11, -3);
    player_loadout_set_durability(placement::armor, 0);
    CHECK(vest.durability() == 0);
    // Both writes were at or below zero, but the vest breaks once and ends at exactly 0.
    CHECK(broken == 1);
    // Slot 3 cannot be asked for an item, nor slot 11 be given ammunition; both end in a
    // fatal_error and are not passed over.
    CHECK_THROWS_AS(player_loadout_get_item(me(), 3), fatal_error);
    CHECK_THROWS_AS(player_loadout_set_ammo(11, 5), fatal_error);
    // The listener refers to the local counter broken, so it must be gone before the test returns.
    mods_forget_listeners();
}

TEST_CASE_FIXTURE(bunker, "every screen of the bunker opens by its key or its furniture, and gives the player back")
{
    struct way {
        // Null where the key alone opens the screen, from wherever the player stands.
        const char* furniture;
        int key;
        player_state state;
    };
    for (const way w : {way{nullptr, keys::tab, player_state::inventory}, way{nullptr, 'J', player_state::pda},
             way{nullptr, 'M', player_state::pda}, way{nullptr, 'H', player_state::teleport},
             way{"letto_castello", 'F', player_state::sleep}, way{"chest_player", 'F', player_state::inventory},
             way{"table_workbench_hub", 'F', player_state::craft}}) {
        CAPTURE(w.key);
        if (w.furniture)
            walk_up_to(w.furniture);
        press(w.key);
        step(10);
        CHECK(me().state == w.state);
        // A screen may take two presses to leave. The loop stops as soon as the player can move,
        // because another Escape would then pause the game.
        for (int presses = 0; presses < 2 && me().state != player_state::move; ++presses) {
            press(keys::escape);
            step(10);
        }
        REQUIRE(me().state == player_state::move);
        REQUIRE_FALSE(game_is_paused());
        CHECK_FALSE(uiDefaultOnion().HasInputReceiver());
    }
}

TEST_CASE_FIXTURE(bunker, "the range's monitor and the terminal of the lights offer their knobs, and each does its work")
{
    // Turns the wheel towards the wanted offer and presses F on it. The place is worked out anew
    // after each notch, as a step may change the list. Asking is_offered first keeps an empty list
    // from being indexed, and the limit of ten ends the search when the choice does not arrive.
    const auto use = [&](enum_p_int code) {
        const interaction_offer& offered = this_room().interactions;
        for (int turn = 0; turn < 10 && is_offered(code) && offered.list[offered.selected].code != code; ++turn) {
            const auto wanted = std::ranges::find(offered.list, code, &interaction::code) - offered.list.begin();
            feed_wheel(wanted > offered.selected ? 1 : -1);
            step();
        }
        REQUIRE(is_offered(code));
        press('F');
    };
    walk_up_to("shooting_range_monitor");
    use(enum_p_int::range_class_4);
    CHECK(sr_class_now() == 4);

    walk_up_to("terminal_natale_luci");
    CHECK_FALSE(is_offered(enum_p_int::lights_switch));
    // The terminal offers its switch just when the lights are built, and the mode not before they
    // are switched on.
    luci_natale() = {.built = true};
    step();
    CHECK_FALSE(is_offered(enum_p_int::lights_mode));
    use(enum_p_int::lights_switch);
    // The colour goes round instead of counting on: after nine uses the saved number is 1.
    for (int turn = 0; turn < 9; ++turn)
        use(enum_p_int::lights_color_2);
    CHECK(db_read_ext("general", "Christman", "lights on").truthy());
    CHECK(db_read_ext("general", "Christman", "lights color 2").whole() == 1);
}

TEST_CASE_FIXTURE(yard, "a wish at the end of the game is granted once, and saved")
{
    create(kind_by_name("interact_end_game_options"), me().position());
    // The offers at the end of the game are made to a player in this state, not in move.
    player_set_local_state(player_state::dummy);
    step(2);
    CHECK_FALSE(is_offered(enum_p_int::end_resurrect));
    // One notch selects the second wish, the money, which is saved as 32.
    feed_wheel(1);
    step();
    press('F');
    CHECK(me().player_money == 100000000);
    CHECK(db_read_ext("general", "end_game_choice", "choice").whole() == 32);
    // The offers disappear with the choice, so no second wish can follow.
    CHECK(this_room().interactions.list.empty());
}

TEST_CASE_FIXTURE(bunker, "sleep passes the time and restores the player, whatever a screen asks for")
{
    walk_up_to("letto_castello");
    CHECK(is_offered(enum_p_int::sleep));
    struct night {
        double asked, slept;
    };
    // A negative or NaN wish counts as no sleep, and a huge one is cut to 1440 minutes, one day.
    for (const auto [asked, slept] : {night{480, 480}, night{-5, 0}, night{NAN, 0}, night{1e9, 1440}}) {
        me().hp = 20;
        me().wound = 30;
        me().energy = 90;
        const double before = get_time_played().game_date;
        player_sleep(asked);
        // The sleeping itself takes more than 150 and at most 200 frames, however many minutes
        // were asked for.
        step(150);
        CHECK(me().state == player_state::sleep);
        step(50);
        REQUIRE(me().state == player_state::move);
        // game_date counts days, so times 1440 gives minutes: 480 of them are a third of a day.
        // The margin leaves room for the clock running on in the frames around the sleep.
        CHECK(std::abs((get_time_played().game_date - before) * 1440 - slept) < 1.5);
        // For 480 minutes health goes from 20 to 68, the wound from 30 to 6 and energy from 90 to
        // 70.8. For 1440 health stops at hp_max and the wound at 0.
        CHECK(me().hp == Approx(std::min(20 + slept * 0.1, me().hp_max)));
        CHECK(me().wound == Approx(std::max(0.0, 30 - slept * 0.05)));
        CHECK(me().energy == Approx(90 - slept * 0.04));
    }
}

TEST_CASE_FIXTURE(bunker, "how long to sleep is set with the slider, by mouse and by gamepad")
{
    walk_up_to("letto_castello");
    press('F');
    REQUIRE(point_at("minutes"));
    const auto& slider = dynamic_cast<uiClassSlider&>(*find("minutes"));
    // The handle's place is relative to the slider, so the slider's own corner is added.
    point_at(slider.handle.centre() + point{slider.world.left, slider.world.top});
    feed_button(buttons::left, true);
    step(2);
    // Converts from a layout of 1920 by 1080 to the window. Dragging this far right brings the
    // slider to its end, 720 minutes.
    feed_pointer(area_to_window({1900, 900}, {0, 0, 1920, 1080}));
    step(2);
    feed_button(buttons::left, false);
    step(2);
    CHECK(uiGetData().get("sleep_minutes") == value(720));
    REQUIRE(choose_by_pad("minutes"));
    // One press to the left takes off 15 minutes, which gives the 705 checked at the end.
    press(pad_button::left);
    press(pad_button::east);  // only lets go
    REQUIRE(choose_by_pad("sleep"));
    const double before = get_time_played().game_date;
    REQUIRE(until([] { return me().state == player_state::move; }));
    CHECK(std::abs((get_time_played().game_date - before) * 1440 - 705) < 2);
}

TEST_CASE_FIXTURE(bunker, "in the bunker food may go down at once, and grenades stay in their slot")
{
    empty_inventory();
    // Without the animation the milk works in the frame of the key, so thirst can be checked
    // without waiting and no arms_holder appears.
    settings_set("bunker_animation", false);
    me().thirst = 10;
    in_quick_slot("milk");
    in_quick_slot("grenade_rgd5", 1, 1);
    teleport_to("Stash");
    step(5);  // the quick slots wait for a moment, and no longer
    press('3');
    press('4');
    CHECK(me().thirst == 10 + item_consumable_get_thirst("milk"));
    CHECK_FALSE(me().arms_holder);
    CHECK(inventory_get_total_of_item("milk") == 0);
    // The key for the grenade's slot was pressed too, and the grenade must still be there.
    CHECK(inventory_get_total_of_item("grenade_rgd5") == 1);
}

TEST_CASE_FIXTURE(bunker, "equipment that is written after a pause is in the save")
{
    empty_inventory();
    equip("makarov", placement::weapon_1);
    // Pausing and going on comes first on purpose: the ammunition written afterwards must land in
    // the inventory that is saved.
    press(keys::escape);
    step(10);
    REQUIRE(game_is_paused());
    press(keys::escape);
    step(10);
    REQUIRE_FALSE(game_is_paused());
    player_loadout_set_ammo(1, 7);
    db_force_save("pre_raid");
    db_load("pre_raid");
    // Looked up again after loading, so the 7 comes from the save.
    CHECK(inventory_find_loot(placement::weapon_1).ammo_quantity() == 7);
}

TEST_CASE_FIXTURE(yard, "the light of a headset goes out when it is exchanged for another")
{
    const loot lamp = equip("headset_lamp1", placement::headset);
    REQUIRE(player_action_toggle_headset());
    player_init_load_items();
    step();
    // A copy of the handle, which goes on meaning the first light whatever torch_holder holds
    // later.
    const handle<> light = me().torch_holder;
    REQUIRE(light.living());

    lamp.set_placement(placement::grid);
    const loot goggles = equip("headset_nv_1", placement::headset);
    // One step after the exchange the old light must be gone, although player_init_load_items has
    // not been called again.
    step();
    CHECK_FALSE(light.living());

    REQUIRE(player_action_toggle_headset());
    REQUIRE(night_vision());
    goggles.set_placement(placement::grid);
    lamp.set_placement(placement::headset);
    // Going back from goggles to lamp has to end the night vision within this call; no step
    // follows before the check.
    player_init_load_items();
    CHECK_FALSE(night_vision());
}
