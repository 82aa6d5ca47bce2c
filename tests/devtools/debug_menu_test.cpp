// The debug menu and the item spawner, by keys and mouse: in the hub, on a raid and in the test room.

#include "autopilot.h"

#include "core/files.h"
#include "devtools/debug_entries.h"
#include "devtools/debug_menu.h"
#include "devtools/debug_spawner.h"
#include "devtools/debug_switches.h"
#include "devtools/printers.h"
#include "engine/input/input_feed.h"
#include "engine/world/rooms.h"
#include "environment/time/time_played.h"
#include "environment/weather/emission.h"
#include "environment/weather/forecast.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "game/menu/leaving.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "items/item_definitions.h"
#include "items/item_getters.h"
#include "items/item_lookups.h"
#include "items/loot_grid.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/experience.h"
#include "progression/masteries.h"
#include "progression/statistics.h"
#include "quests/factions.h"
#include "world/debug_mode.h"
#include "world/raid_tally.h"

#include <doctest/doctest.h>

namespace {

constexpr int ctrl = keys::left_control, alt = keys::left_alt;
// f(1) is keys::f1 itself and f(10) lies nine codes above it, so this relies on the function keys
// having consecutive codes.
constexpr int f(int number) { return keys::f1 + number - 1; }

// Holds the modifiers down around the press, so the game sees them together with the key. They are
// released before the closing step, which gives the game one frame without them before the caller
// checks or presses anything else.
void chord(running_game& game, std::initializer_list<int> held, int key)
{
    for (const int down : held)
        feed_key(down, true);
    game.press(key);
    for (const int down : held)
        feed_key(down, false);
    game.step();
}

// Gives the text of the first message box found. Without a box the result is empty, so a
// comparison with the expected words fails plainly instead of reading through a null pointer.
std::string message()
{
    const auto* const box = first_as<draw_something>(kind_by_name("draw_something"));
    return box ? box->t : "";
}

// Sleeping instances count too, so a before-and-after comparison does not shift when one of them
// falls asleep.
int number_of(const char* kind) { return count(kind_by_name(kind), who::asleep_too); }

// Needs the menu open and the switches at their defaults. The first click must turn a row to the
// opposite of its default and the second must bring it back, so the switches end as they began.
void click_every_toggle_twice(running_game& game)
{
    // The toggles are expected to be the first 14 entries of the menu. A toggle added or moved
    // there means changing this number, or rows of another sort get clicked here.
    for (const debug_menu_entry& entry : debug_menu_entries().first(14))
        for (const bool expected : {!entry.default_on, entry.default_on}) {
            INFO(entry.label);
            REQUIRE(game.choose(std::string(entry.label)));
            CHECK(debug_menu_entry_is_on(entry) == expected);
        }
}

// Needs the menu open. Rows that simply add or take an amount go through a table of differences,
// while rows that set a value, cross levels or write a file are checked one by one afterwards.
void click_every_gift(running_game& game)
{
    // The reader is a plain function pointer, so both experience_get and lambdas without captures
    // fit. The gain is signed: a row that takes something away has a negative one.
    struct gift {
        std::string label;
        double (*read)();
        double gain;
    };
    // The weapon rows pass through the difficulty's multiplier: at 1.5, a row labelled +2 would
    // have to add 3.
    const double weapon_gain = 2 * difficulty_get(difficulty::pro_exp_multiplier);
    // Gives the "-100 XP" row its full amount to take, so that 100 goes down to 0 and never below.
    experience().xp = 100;
    // clang-format off
    const gift gifts[] = {
        {"+10000 roubles",        [] { return local_player()->player_money; }, 10000},
        {"+50 rep Green Army",    [] { return faction_get_rep(factions::player, factions::green_army); }, 50},
        {"+50 rep Crimson Corp.", [] { return faction_get_rep(factions::player, factions::crimson); }, 50},
        {"-100 XP",               experience_get, -100},
        {"+1 skill point",        [] { return double(experience().skill_points); }, 1},
        {"+10 survive XP",        [] { return raid_tally_now().xp_survive; }, 10},
        {"+1 hour",               [] { return double(time_get_hours()); }, 1},
        {"+2 pistol exp",         [] { return stat_get_value("pistol_exp"); }, weapon_gain},
        {"+2 SMG exp",            [] { return stat_get_value("smg_exp"); }, weapon_gain},
        {"+2 shotgun exp",        [] { return stat_get_value("shotgun_exp"); }, weapon_gain},
        {"+2 rifle exp",          [] { return stat_get_value("rifle_exp"); }, weapon_gain},
        {"+2 DMR exp",            [] { return stat_get_value("dmr_exp"); }, weapon_gain},
        {"+2 sniper exp",         [] { return stat_get_value("sniper_exp"); }, weapon_gain},
    };
    // clang-format on
    for (const gift& row : gifts) {
        INFO(row.label);
        const double before = row.read();
        REQUIRE(game.choose(row.label));
        // Comparing the difference makes the starting value irrelevant. The tolerance grows with
        // the amount: about 0.1 for a gain of 1 and about 500 for a gain of 10000.
        CHECK(row.read() - before == doctest::Approx(row.gain).epsilon(0.05));
    }

    // A thousand points may cross level limits, so a plain difference would not do. The expected
    // experience and level are worked out before the click, from the same state that the row will
    // start from.
    experience().xp = 0;
    const player_experience expected = experience_after(experience(), 1000);
    game.choose("+1000 XP");
    game.step(5);
    CHECK(experience_get() == expected.xp);
    CHECK(experience_get_level() == expected.xp_level_now);

    // With a top rank of zero the three rows below would all expect 0 and could not be told apart.
    REQUIRE(mastery_top_rank_experience() > 0);
    // Each row must set every weapon class to its share of the top rank, so "half" expects 0.5
    // times that amount whatever the class had before. The first pair names its type, which the
    // braces after it then take on.
    for (const auto& [label, share] : {std::pair{"max", 1.0}, {"half", 0.5}, {"zero", 0.0}}) {
        game.choose(concat("All weapon exp: ", label));
        for (const std::string_view type : weapon_class_names)
            CHECK(stat_get_value(concat(type, "_exp")) == mastery_top_rank_experience() * share);
    }

    // Asking for an unknown text gives the row something to write down. The search includes the
    // line break, so the text must end its line, and a file that was not written reads as empty
    // and fails the check.
    language_get_string("nobody wrote this");
    game.choose("Save missing translations");
    const std::string dump = read_file(file_root_path(file_root::save) + "Missing_Translations.txt").value_or("");
    CHECK(dump.find("nobody wrote this\n") != std::string::npos);
}

// Shared by the hub, the raid and the test room. Debug mode must be on and the player free to
// move, with the menu closed. It leaves a dummy behind and the player at a new place.
void try_keys_that_work_everywhere(running_game& game)
{
    const int dummies = number_of("dummy");
    chord(game, {ctrl}, f(3));
    CHECK(number_of("dummy") == dummies + 1);

    // The same chord enters and leaves the free camera. The player must be hidden meanwhile and
    // both visible and movable afterwards, or the steps that follow could not aim from him.
    chord(game, {ctrl}, f(10));
    CHECK(player_local_state_is(player_state::free_camera));
    CHECK_FALSE(local_player()->visible);
    chord(game, {ctrl}, f(10));
    CHECK(player_local_state_is(player_state::move));
    CHECK(local_player()->visible);

    game.step(60);  // the camera settles
    game.aim_at(local_player()->position() + point{0, 20});
    game.step(30);
    // The point is read back after the aim has settled, as it may differ from the one asked for.
    // It must be more than 8 away before the jump, or the last check would pass without any
    // movement: 20 away is enough, 5 is not.
    const point target = aim_point();
    REQUIRE(std::abs(local_player()->y() - target.y) > 8);
    chord(game, {ctrl}, f(4));
    CHECK(std::abs(local_player()->y() - target.y) < 8);
}

}

TEST_CASE("debug menu: keys work in debug mode only, with exactly their modifiers, and leaving it resets the switches")
{
    autopilot game;
    // Debug mode is still off here, so neither the menu key nor a switch chord may have an effect.
    game.press(f(1));
    chord(game, {ctrl}, 'N');
    CHECK_FALSE(debug_menu_is_open());
    CHECK_FALSE(debug_switches().show_npc_state);

    // Ctrl+Alt+P turns debug mode on. Ctrl+Alt+N then carries one modifier too many and must be
    // ignored, while Ctrl+N alone flips the switch.
    chord(game, {ctrl, alt}, 'P');
    chord(game, {ctrl, alt}, 'N');
    CHECK_FALSE(debug_switches().show_npc_state);
    chord(game, {ctrl}, 'N');
    CHECK(message() == "DEBUG AI labels and paths: ON");
    // The right arrow is pressed once alone and once with T held. A total of one hour shows that
    // only the second press moved the clock.
    const int hour = time_get_hours();
    game.press(keys::right);
    chord(game, {'T'}, keys::right);
    CHECK(time_get_hours() == hour + 1);

    // With the inventory open the menu is refused with a message, and Ctrl+F5 must leave the
    // inventory as it is.
    game.press(keys::tab);
    game.press(f(1));
    CHECK(message() == "Cannot open the debug menu when the player is busy");
    chord(game, {ctrl}, f(5));
    CHECK(player_local_state_is(player_state::inventory));
    game.press(keys::tab);

    // Escape has to be used up by closing the menu; if it also reached the game, the game would be
    // paused.
    game.press(f(1));
    game.press(keys::escape);
    CHECK_FALSE(debug_menu_is_open());
    CHECK_FALSE(game_is_paused());

    // An open menu blocks the switch chords and makes the player count as busy, so the free camera
    // is refused as well.
    game.press(f(1));
    chord(game, {ctrl}, 'S');
    CHECK_FALSE(debug_switches().debug_speed);
    game.choose("Free camera");
    CHECK(message() == "Cannot use free camera when the player is busy");
    game.choose("Unlock framerate");
    CHECK(frame_rate() == 1000);
    // Leaving debug mode with the menu still open must close it, free the player, bring the frame
    // rate from 1000 back to 60 and clear the NPC switch that has been on since Ctrl+N.
    chord(game, {ctrl, alt}, 'P');
    CHECK_FALSE(debug_menu_is_open());
    CHECK(player_local_state_is(player_state::move));
    CHECK(frame_rate() == 60);
    CHECK_FALSE(debug_switches().show_npc_state);
}

TEST_CASE("debug menu: every row in the hub")
{
    autopilot game;
    general_debug() = true;
    game.press(f(1));
    click_every_toggle_twice(game);
    click_every_gift(game);
    for (const char* label : {"Change weather", "Call airdrop", "Start emission"}) {
        // Replaces the last message, so the same refusal three times over proves that each row
        // wrote it anew.
        draw_text_with_box("-", false);
        game.choose(label);
        CHECK(message() == "DEBUG: only works in a raid");
    }
    // Closes the menu, so the keys below reach the game. Ctrl+F8 and F10 must create nobody in the
    // hub, though on a raid each of them adds one.
    game.press(f(1));
    chord(game, {ctrl}, f(8));
    game.press(f(10));
    CHECK(number_of("loner_enemy2") + number_of("hunter_preset_master") == 0);
    try_keys_that_work_everywhere(game);
    CHECK(game.first_fault() == "");
}

TEST_CASE("debug menu: every row on a raid")
{
    autopilot game;
    game.depart(area_id::forest, 3);
    general_debug() = true;
    game.press(f(1));
    click_every_toggle_twice(game);
    click_every_gift(game);

    // One map gets a forecast set by hand, so agreement between all maps can hardly be left over
    // from before the click.
    weather_find_map(key("swamp"))->weather_type.front() = key("none");
    game.choose("Change weather");
    for (const weather_map_forecast& forecast : weather().map)
        CHECK(forecast.weather_type.front() == weather().map.front().weather_type.front());
    game.choose("Call airdrop");
    // Any of the three chests will do, but exactly one must appear.
    CHECK(number_of("chest_air_drop_med") + number_of("chest_air_drop_supplies") + number_of("chest_air_drop_ammo") == 1);
    game.choose("Start emission");
    CHECK(emission().state_emission_now == emission_state_crows);
    game.press(f(1));

    // The raid may already hold such people, so only the increase counts. The check after the
    // shared keys also shows that Ctrl+F10, pressed twice there, does not set off what F10 does
    // alone.
    const int loners = number_of("loner_enemy2"), masters = number_of("hunter_preset_master");
    try_keys_that_work_everywhere(game);
    CHECK(number_of("hunter_preset_master") == masters);
    chord(game, {ctrl}, f(8));
    game.press(f(10));
    game.step(30);
    CHECK(number_of("loner_enemy2") == loners + 1);
    CHECK(number_of("hunter_preset_master") == masters + 1);
    CHECK(game.first_fault() == "");
}

TEST_CASE("debug menu and item spawner can be worked with a pad")
{
    autopilot game;
    general_debug() = true;
    game.press(f(1));
    CHECK(game.choose_by_pad("Fast run"));
    CHECK(debug_switches().debug_speed);
    REQUIRE(game.choose_by_pad("Item spawner"));
    CHECK(game.choose_by_pad("ammo"));
    CHECK(game.choose_by_pad("back"));
    CHECK(player_local_state_is(player_state::move));
}

TEST_CASE("item spawner: every item has cells of its own, and a click hands it over")
{
    autopilot game;
    // Lays each category out on grids of 22 by 15 cells, one for each page, and marks the cells
    // that every stack covers. As many stacks as items means that none was left out.
    for (const auto& [category, items] : item_debug_spawner_data()) {
        const std::vector<loot> stacks = debug_spawner_pack(items);
        CHECK(stacks.size() == items.size());
        std::map<double, grid<int>> pages;
        for (const loot& stack : stacks) {
            // A new grid is built only when a page number turns up for the first time; later
            // stacks of that page are marked on the same one.
            grid<int>& cells = pages.try_emplace(stack.data()->get(loot_key::page).number(0), 22, 15, 0, 1).first->second;
            const loot_footprint size = loot_get_footprint(stack.item());
            // Turns the position into a column and a row. The last covered column is x + width -
            // 1, so a stack 2 wide fits at column 20, covering 20 and 21, but not at 21.
            const int x = int(stack.x()) / loot_cell, y = int(stack.y()) / loot_cell;
            REQUIRE(cells.inside(x + size.width - 1, y + size.height - 1));
            cells.add(x, y, x + size.width - 1, y + size.height - 1, 1);
            // Every stack adds 1 to its cells, so a 2 anywhere means that two of them overlap.
            // Testing after each one stops at the first that collides.
            REQUIRE(cells.maximum(0, 0, 21, 14) == 1);
        }
    }
    CHECK(debug_spawner_pack(std::vector{key("no such item")}).empty());
    // The unknown name above was asked for on purpose, so the log starts afresh for the part
    // played by hand.
    game.log.clear();

    general_debug() = true;
    game.press(f(1));
    game.choose("Item spawner");
    CHECK_FALSE(debug_menu_is_open());
    chord(game, {ctrl}, f(5));
    // Counts each page before turning it, once going forward and once back. With three pages the
    // way back is 3, 2, 1 if the last page holds, or 1, 3, 2 if it wraps round, so either way
    // every weapon is counted twice.
    std::size_t weapons = 0;
    for (const char* way : {"next page", "previous page"})
        for (int page = 0; page < debug_spawner_page_count("weapon"); ++page) {
            weapons += game.find("craft inventory")->children().size();
            game.choose(way);
        }
    CHECK(weapons == 2 * item_debug_spawner_data().at("weapon").size());

    game.choose("ammo");
    const key cartridge = item_debug_spawner_data().at("ammo").front();
    const double before = inventory_get_total_of_item(cartridge);
    // This point must lie on the first cell of the page, where the first cartridge of the list is
    // expected. One click gives a full stack, not a single round.
    game.click({470, 90});
    CHECK(inventory_get_total_of_item(cartridge) == before + item_get_stack_max(cartridge));
    game.press(keys::escape);
    CHECK(player_local_state_is(player_state::move));
    CHECK(game.first_fault() == "");
}

TEST_CASE("test room: Ctrl+F5 leads there from the main menu, not from a pause, and the debug keys work in it")
{
    autopilot game;
    general_debug() = true;
    game.press(keys::escape);
    game.step(10);
    chord(game, {ctrl}, f(5));
    // A pause must not lead to the test room, so five frames are allowed in which it must not be
    // reached. From the main menu the same chord has to work.
    CHECK_FALSE(game.reach(test_room, 5));
    exit_to_main_menu();
    REQUIRE(game.reach(menu_room));
    chord(game, {ctrl}, f(5));
    REQUIRE(game.reach(test_room));
    game.step(30);
    try_keys_that_work_everywhere(game);
    chord(game, {ctrl}, f(8));
    // An absolute count, unlike on a raid: this room must hold no loner of its own.
    CHECK(number_of("loner_enemy2") == 1);
    // Lets the new enemy act for a while, so that a fault in its behaviour shows up in the last
    // check.
    game.step(60);
    CHECK(game.first_fault() == "");
}

TEST_CASE("printers: cells in brackets, a line for each row")
{
    grid<int> cells(2, 2, 0, 0);
    // Column 1 of row 0 is set, so the 7 comes second on the first line. Each cell is followed by
    // a space, even the last one before the line break.
    cells.set(1, 0, 7);
    CHECK(grid_print(cells) == "[0] [7] \n[0] [0] \n");
}
