/*
 * Feeds keys, clicks and pad input to a running game, then checks the recorded drawings, the
 * interface elements, the player state and the marker lists. Input takes effect over game steps,
 * so checks come after a press or step that lets the game respond. Most tests share a forest with
 * nobody else in it and leave each screen by some route, ending in one common check that play has
 * resumed. The last test opens small screens directly instead of walking up to what shows them.
 */
#include "environment/time/time_played.h"
#include "environment/weather/forecast.h"
#include "foundation/language.h"
#include "game_ui/hud/crosshair.h"
#include "game_ui/minimap/markers.h"
#include "game_ui/minimap/minimap.h"
#include "items/item_definitions.h"
#include "played_room.h"
#include "player/input/key_bindings.h"
#include "player/interact/screen_actions.h"
#include "player/sleep.h"
#include "quests/factions.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "ui/widgets/text.h"
#include "world/location.h"
#include "worldgen/raid_map.h"

#include <doctest/doctest.h>

namespace {

// Needs all three: a closed screen could still leave behind its player state, a layer that takes
// input, or the pause.
bool is_back_in_the_game()
{
    return player_local_state_is(player_state::move) && !uiDefaultOnion().HasInputReceiver() && !game_is_paused();
}

// The pointer moves first, and press and release get two steps each, so the game sees them as
// separate events at the right spot.
void right_click(running_game& game, point at)
{
    game.point_at(at);
    feed_button(buttons::right, true);
    game.step(2);
    feed_button(buttons::right, false);
    game.step(2);
}

}

TEST_CASE_FIXTURE(empty_forest, "the PDA shows each of its pages, and every way out leads back into the game")
{
    const int device = kb_now(input_action::device), map = kb_now(input_action::map);
    weather().kit_built = true;
    log.clear();
    press(device);
    CHECK(count_drawn("s_cursor", crosshair::pointer_frame) == 1);
    press(keys::down);
    CHECK(count_drawn("s_cursor", crosshair::pointer_frame) == 0);  // arrow keys lead without it
    for (const char* page : {"pda.page.map", "pda.page.tasks", "pda.page.weather", "pda.page.status"})
        CHECK(choose(page));
    // The log was emptied before the PDA opened, so a line naming a .ui file stems from opening it
    // or turning its pages.
    for (const std::string& line : log)
        CHECK_MESSAGE(line.find(".ui") == line.npos, line);
    press(device);
    CHECK(is_back_in_the_game());

    // Escape leaves at once here, even after a change of page. The doubled parentheses are needed
    // because doctest can't take apart an expression with && in it.
    press(device);
    CHECK((choose("pda.page.tasks") && choose("pda.page.status")));
    press(keys::escape);
    CHECK(is_back_in_the_game());

    press(map);
    CHECK(find("minimap scroll box"));
    press(map);
    CHECK(is_back_in_the_game());

    // From the map, escape goes back to the PDA first, so leaving takes two presses, while the map
    // key above needs just one.
    press(map);
    press(keys::escape);
    CHECK(find("effects"));  // the first page
    press(keys::escape);
    CHECK(is_back_in_the_game());

    press(device);
    uiGetData().set("player_got_hit", true);
    step(2);
    CHECK(is_back_in_the_game());
    press(device);
    CHECK(player_local_state_is(player_state::pda));  // that hit is forgotten
}

TEST_CASE_FIXTURE(empty_forest, "the needle of the PDA's Geiger counter moves to the right and stays on its dial")
{
    press(kb_now(input_action::device));
    // Far left of any real offset, so the first reading passes whatever its position.
    double before = -1000;
    for (const float reading : {0.f, 5.f, 14.f, 20.f, 30.f, 200.f}) {
        CAPTURE(reading);
        // The whole grid gets the reading, so it doesn't matter where the player stands.
        raid_map()->grid_radiation.clear(reading);
        step();
        const drawn* const needle = find_drawn("s_pda_counter");
        REQUIRE(needle);
        // Offset of the needle's centre from its pivot. It grows in x as the needle swings right,
        // and y stays below 5 so that the needle doesn't hang under the dial.
        const point middle = needle->area.centre() - needle->position;
        // Up to 20 the needle must gain more than one pixel per reading; at 30 and 200 it may fall
        // back by less than one.
        CHECK(middle.x > before + (reading <= 20 ? 1 : -1));  // at the end of the scale it trembles
        CHECK(middle.y < 5);
        before = middle.x;
    }
}

TEST_CASE_FIXTURE(empty_forest, "the PDA doesn't promise an army that still refuses the player")
{
    constexpr const char* army = "Green Army";
    faction_set_rep(factions::player, army, 449.7);  // deals move a standing by fractions; recruits need 450
    press(kb_now(input_action::device));
    REQUIRE(choose("pda.page.reputation"));
    const auto* const standing = dynamic_cast<uiClassText*>(find(army));
    REQUIRE(standing);
    // The number is cut, not rounded: 449.7 would round to 450 and look like enough. The leading
    // space rules out a longer number such as 1449.
    CHECK(standing->label().ends_with(" 449 / 1000"));
}

TEST_CASE_FIXTURE(empty_forest, "the map names every extraction, also one beyond its window, but points to none in an interior")
{
    const point here = local_player()->position();
    // Replaces the forest's own extractions, so that the label counts below are known.
    minimap_markers_now().extractions = {here};
    player_action_open_minimap();
    step(5);
    const std::string label = language_get_string("pda.map.extraction");
    CHECK(count_drawn(label, 0) == 1);
    const double height = raid_map_height();
    // Goes to the half of the map away from the player: with here.y in the upper half it lies 100
    // above the lower edge, otherwise at 100.
    minimap_add_extraction_marker({here.x, here.y < height / 2 ? height - 100 : 100});
    // Lies 2000 below the map's lower edge, as an interior does, so the label count must stop at
    // 2.
    minimap_add_extraction_marker({here.x, height + 2000});
    step();
    CHECK(count_drawn(label, 0) == 2);
    // Searches from the back, to get the triangle drawn last.
    const auto arrow = std::ranges::find(recorded().rbegin(), recorded().rend(), "triangle", &drawn::name);
    REQUIRE(arrow != recorded().rend());
    CHECK(arrow->position.y == (here.y < height / 2 ? arrow->area.bottom : arrow->area.top));  // its tip points there
}

TEST_CASE_FIXTURE(empty_forest, "circles of one quest name their items, but none that the game doesn't know")
{
    quest_def job{.id = "daily_quest_0", .name = "a job"};
    for (const char* const item : {"rope", "from_an_older_save"})
        job.add_objective(quest_create_retrieve(item, int(area_id::forest), {}, 5));
    daily_quests()[0] = job;
    // A marker gets only the quest's id and an objective's index, so the definition and the slot
    // must be in place for its names to be found.
    quest_slots()[0] = {.id = job.id};
    for (const int objective : {0, 1})
        minimap_add_quest_marker(local_player()->position(), 0, job.id, 5, objective);
    player_action_open_minimap();
    step(5);
    CHECK(count_drawn(job.name, 0) == 2);
    CHECK(count_drawn(item_get_name("rope"), 0) == 1);
}

TEST_CASE_FIXTURE(empty_forest, "a pin lies where it was put, is pointed to in the game, and goes by its menu")
{
    const auto& pins = minimap_markers_now().pins;
    player_action_open_minimap();
    step(2);
    // Without this, the next check could pass by comparing zero with zero.
    REQUIRE_FALSE(minimap_markers_now().extractions.empty());
    CHECK(count_drawn("s_minimap_circle_extraction", 0) == std::ssize(minimap_markers_now().extractions));
    const point player_mark = find("player")->world.centre();
    right_click(*this, player_mark - point{200, 0});
    REQUIRE(pins.size() == 1);
    // Pins are stored in map pixels of 4 world pixels each: a click 200 to the left on the map
    // means 800 in the world. The tolerance of 12 is three map pixels.
    CHECK(distance(pins[0].at * 4, local_player()->position() - point{800, 0}) < 12);

    choose("close");
    step(60);
    REQUIRE(was_drawn("s_minimap_marker"));
    // The pin is 800 pixels to the left, out of view, so its mark is held at the left edge.
    CHECK(find_drawn("s_minimap_marker")->position.x == doctest::Approx(10));

    player_action_open_minimap();
    // The same spot again opens the existing pin's menu instead of adding a second pin.
    right_click(*this, player_mark - point{200, 0});
    CHECK(pins.size() == 1);
    CHECK(choose("remove"));
    CHECK(pins.empty());
    CHECK_FALSE(was_drawn("s_minimap_marker"));
}

TEST_CASE_FIXTURE(empty_forest, "a gamepad moves the map, sets and removes pins, and finds its way out")
{
    take_pad();
    press(pad_button::right);
    REQUIRE(find("minimap scroll box"));
    press(pad_button::west);
    feed_pad_axis(0, pad_axis::left_x, -1);
    step(20);
    // The stick keeps its value until it is fed another, so it has to be centred or the map would
    // go on moving.
    feed_pad_axis(0, pad_axis::left_x, 0);
    step(2);
    press(pad_button::west);
    CHECK(minimap_markers_now().pins.size() == 2);
    for (int pushes = 0; pushes < 4; ++pushes)
        press(pad_button::up);
    press(pad_button::west);
    CHECK(minimap_markers_now().pins.size() == 3);
    // Nothing moved since the last pin was set, so the same button now removes it: 3 becomes 2.
    press(pad_button::west);
    CHECK(minimap_markers_now().pins.size() == 2);
    press(pad_button::east);
    CHECK(choose_by_pad("pda.page.weather"));
    CHECK(choose_by_pad("close"));
    CHECK(is_back_in_the_game());
}

TEST_CASE_FIXTURE(
    empty_forest, "the map is explored around the player, and objectives are marked near their place on open ground")
{
    step(60);
    const int column = cell_of(local_player()->x(), 16), row = cell_of(local_player()->y(), 16);
    // Cells are 16 pixels wide: 17 columns away is 272 pixels, 80 columns away is 1280.
    CHECK(the_minimap()->is_explored(column + 17, row));
    CHECK_FALSE(the_minimap()->is_explored(column + 80, row));

    const point place = local_player()->position();
    // Repeated because a mark need not land on the same spot twice. A radius of 12 cells allows
    // less than 192 pixels.
    for (int i = 0; i < 50; ++i) {
        add_objective_map_to_list(place, 0, "a quest", 12);
        const point marked = minimap_markers_now().objectives.back().at;
        CHECK(distance(marked, place) < 12 * 16);
        CHECK(raid_map()->is_walkable(worldgen::cell_at(marked)));
    }
}

TEST_CASE_FIXTURE(map_survey, "the bunker's small screens do their work and let the player go")
{
    step(120);
    // Sets both the layer and the player state, since leaving a screen has to undo both.
    const auto open = [&](const char* file, player_state state) {
        uiDefaultOnion().LayerAddTop(std::string("ZU_vuvudad/ui/") + file);
        player_set_local_state(state);
        step(2);
    };
    for (const auto& [file, state] : {std::pair{"sleep.ui", player_state::sleep}, {"crafting.ui", player_state::craft},
             {"modal_teleport.ui", player_state::teleport}}) {
        CAPTURE(file);
        open(file, state);
        press(keys::escape);
        CHECK(is_back_in_the_game());
    }

    open("modal_teleport.ui", player_state::teleport);
    CHECK_FALSE(find("Green Army"));
    press('4');
    CHECK(distance(local_player()->position(), {986, 1032}) < 1);  // the doctor's
    CHECK(is_back_in_the_game());

    local_player()->fatigue = 20;
    const double lay_down = time_get_hours_fraction();
    open("sleep.ui", player_state::sleep);
    CHECK(choose("sleep"));
    CHECK(until([] { return !player_is_falling_asleep(); }));
    CHECK(local_player()->fatigue > 99);
    // Approx scales its tolerance by one plus the larger value, so 0.02 allows about 0.12 hours
    // around the five.
    CHECK(time_get_hours_fraction() - lay_down == doctest::Approx(5).epsilon(0.02));
    CHECK(is_back_in_the_game());
}
