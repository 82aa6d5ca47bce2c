/*
 * Plays a whole game without a person at it: the cases feed keys, pad buttons, clicks and closed
 * windows to a running_game, step it frame by frame and then check the room, the globals and the
 * saved files. A bare running_game begins at the start screen, game_in_hub goes on from there to
 * the hub with a new slot, play_raid leads to a map, and slow_game adds a clock that moves by
 * hand. Input takes effect over frames, so most checks follow a step, reach or until. The clock
 * and the recording of drawings are shared by the process, which is why a case that changes one
 * puts it back.
 */
#include "combat/bullets/bullet.h"
#include "core/clock.h"
#include "core/files.h"
#include "dialogue/service_prices.h"
#include "engine/audio/audio.h"
#include "engine/graphics/recording.h"
#include "engine/space/collision.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "foundation/difficulty.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/controller.h"
#include "game/menu/leaving.h"
#include "game/menu/main_menu.h"
#include "game/menu/pause.h"
#include "game/menu/quit_prompts.h"
#include "game/raid/departure.h"
#include "game/raid/raid_result.h"
#include "game/saves/save_slots.h"
#include "inventory/inventory_target.h"
#include "npc/actors/npc.h"
#include "player/input/key_bindings.h"
#include "player/local_player.h"
#include "player/player.h"
#include "player/player_upkeep.h"
#include "progression/statistics.h"
#include "returning.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/location.h"
#include "world/raid_tally.h"
#include "worldgen/map_generator.h"
#include "worldgen/objects/hub_places.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <set>

namespace {

// Searches afresh at each call, so no pointer is kept over a change of room. It is null while no
// such screen exists; a caller that dereferences it straight after raid_result_show relies on the
// screen being there at once.
exit_screen* result() { return dynamic_cast<exit_screen*>(first(kind_by_name("exit_screen"))); }

// A new player's way, with what he has in his hands.
struct device {
    const char* name;
    // Plain function pointers suffice because the lambdas in the table capture nothing, and that
    // is also what lets the table be constexpr. An entry that needs state of its own would have to
    // take it from the game passed in.
    void (*press_any)(running_game&);
    void (*pause)(running_game&);
    // Tells whether the entry could be chosen. The cases wrap it in REQUIRE, so a missing entry
    // stops them at that screen and not at some later check.
    bool (*choose)(running_game&, const std::string&);
};
// clang-format off
constexpr device devices[] = {
    {"keyboard and mouse", [](running_game& g) { g.press(keys::space); }, [](running_game& g) { g.press(keys::escape); },
        [](running_game& g, const std::string& what) { return g.choose(what); }},
    {"gamepad", [](running_game& g) { g.press(pad_button::south); }, [](running_game& g) { g.press(pad_button::start); },
        [](running_game& g, const std::string& what) { return g.choose_by_pad(what); }},
};
// clang-format on

struct game_in_hub : running_game {
    // A REQUIRE that fails in here throws out of the constructor, so the body of a case does not
    // run with a game that never got to the hub.
    explicit game_in_hub(const char* preset = "rookie")
    {
        enter_menu();
        difficulty_reset_all(preset);
        saveslot_new();
        REQUIRE(reach(hub_room));
        step(20);
    }

    void play_raid(area_id area = area_id::forest)
    {
        go_to_map(area);
        REQUIRE(reach(raid_room));
        // The key counts only once the generator waits for the player. Pressed earlier, during the
        // building, it would not start the raid and the next wait would run out.
        REQUIRE(until([] { return raid_map()->state == map_generator::waiting_for_player; }));
        press(keys::space);
        REQUIRE(until(raid_is_playable));
        // Playable does not yet mean that the loading screen is gone, hence the extra frames
        // before the check. Even after them the player may not be in the move state; cases that
        // need him to walk or be hit wait for that themselves.
        step(250);
        CHECK_FALSE(exists(kind_by_name("loading_map")));
    }
};

// A computer that shows five pictures a second.
struct slow_game : game_in_hub {
    // The base has already reached the hub on the real clock when this runs. The manual clock
    // takes over at the reading of the real one, so the game sees no jump in time, and from here
    // on time stands still unless a case adds to it.
    slow_game()
    {
        clock->time = game_clock().microseconds();
        real_clock = set_game_clock(clock);
    }
    // Runs before the base is torn down, so the game itself ends on the real clock and the next
    // case does not inherit the frozen one.
    ~slow_game() { set_game_clock(real_clock); }

    // The clock counts microseconds, hence the factor: 400 ms become 400,000, and spread over the
    // two steps that is 200 ms a picture, or five a second. Time moves after the steps, so the
    // next call finds this one that many milliseconds in the past.
    void close_window_and_step(double milliseconds)
    {
        game_close_by_hand();
        step(2);
        clock->time += milliseconds * 1000;
    }

    std::shared_ptr<manual_clock> clock = std::make_shared<manual_clock>();
    std::shared_ptr<time_source> real_clock;
};

}

TEST_CASE("the start waits for the player, takes any device and tells of a start that failed")
{
    running_game game;
    REQUIRE(game.waits_for_player());
    // A hundred frames without input must not leave the boot room.
    game.step(100);
    CHECK(current_room_name() == boot_room);
    game.press(keys::space);
    CHECK(game.reach(menu_room));
    CHECK(db_read_ext("local settings", "startup", "works").truthy());

    // Whoever closes the window meanwhile hears nothing of it.
    game.start_again();
    // Waiting for a phase beyond 5 makes sure that the start is under way when it is cut short,
    // both here and below.
    REQUIRE(game.until([&] { return game.boot()->phase > 5; }));
    // Closed properly, the broken start leaves no trace: the next one waits for a key as usual.
    // The run further down skips this call, and that is the whole difference between the two.
    game_close();
    game.start_again();
    REQUIRE(game.waits_for_player());
    game.press(keys::space);
    REQUIRE(game.reach(menu_room));

    // The next one dies before it gets anywhere, the one after it has only a gamepad.
    game.start_again();
    REQUIRE(game.until([&] { return game.boot()->phase > 5; }));
    game.start_again();
    game.step(100);
    // The start stops at phase 3 and stays there for a hundred frames, because the run before it
    // ended without being closed. One button gets past this, and only then does the usual wait for
    // the player begin.
    CHECK(game.boot()->phase == 3);
    game.press(pad_button::west);
    REQUIRE(game.waits_for_player());
    game.press(pad_button::south);
    CHECK(game.reach(menu_room));
}

TEST_CASE("from the first picture to the hub and back, through the screens")
{
    // Each device gets a game of its own, so the prompt that comes once is met by both.
    for (const device& hands : devices) {
        CAPTURE(std::string(hands.name));
        running_game game;
        const auto enter_menu = [&] {
            REQUIRE(game.waits_for_player());
            hands.press_any(game);
            REQUIRE(game.reach(menu_room));
            game.step(60);
        };
        enter_menu();
        // The order is the path through the menus. Slot 2, equipment_3 and survivor are picked so
        // that the checks below can find each choice again in the saved data.
        for (const char* what : {"new game", "slot 2", "equipment_3", "survivor", "prologue", "begin"})
            REQUIRE_MESSAGE(hands.choose(game, what), std::string(what));
        REQUIRE(game.reach(hub_room));
        CHECK(slot_selected() == 2);
        CHECK(db_read_ext("pre_raid", "loadout", "id").text() == "equipment_3");
        CHECK(db_read_ext("shared", "difficulty", "__preset_name").text() == "survivor");
        game.step(30);

        hands.pause(game);
        REQUIRE(game_is_paused());
        game.step(10);
        REQUIRE(hands.choose(game, "resume"));
        game.step(10);
        CHECK_FALSE(game_is_paused());

        hands.pause(game);
        game.step(10);
        REQUIRE(hands.choose(game, "quit"));
        REQUIRE(hands.choose(game, "exit"));  // of the prompt that comes once
        game.step();
        CHECK(game_has_ended());

        game.start_again();
        enter_menu();
        REQUIRE(hands.choose(game, "continue"));
        REQUIRE(game.reach(hub_room));
        CHECK(slot_selected() == 2);
        hands.pause(game);
        game.step(10);
        // No "exit" follows this time: the prompt was answered in the first session, and that has
        // to be remembered over the restart.
        REQUIRE(hands.choose(game, "quit"));
        game.step(3);
        CHECK(game_has_ended());
    }
}

TEST_CASE("a game goes on where it was left")
{
    game_in_hub game;
    player* walker = local_player();
    REQUIRE(walker);
    const point before = walker->position();
    game.hold('S', 30);
    game.hold('A', 60);
    CHECK(walker->x() < before.x - 40);
    // Far more frames than the way needs, so it is the wall that stops him. The narrow range
    // below, between 48 and 60, fails both if he passes through it and if he gets stuck on the
    // way.
    game.hold('A', 900);  // through the corridor to the far wall of his corner
    CHECK(walker->x() > 48);
    CHECK(walker->x() < 60);

    game.press(keys::escape);
    CHECK(game_is_paused());
    const point place = walker->position();
    // A key held during the pause must not move him, nor be made up for later; the same place is
    // expected again after the restart.
    game.hold('D', 30);
    CHECK(walker->position() == place);
    game_unpause();
    game.step(5);
    CHECK_FALSE(game_is_paused());
    CHECK(walker->is_active());

    // experience() hands out a reference, so this sets the live values: 123 points at level 2.
    // They and the money are odd enough not to be mistaken for those of a new game.
    experience() = {123, 2};
    statistics()->set("tot_money", 50);
    // The game is ended out of the pause, as a player would do it, and what was set just above has
    // to be in the save by then.
    game.press(keys::escape);
    const std::string saved = game.file("save_shared_1.dat");
    game_end();
    game.step();
    CHECK(game_has_ended());

    game.start_again();
    game.enter_menu();
    CHECK(saveslot_get_time(1) == "0H 0M");
    REQUIRE(saveslot_resume());
    REQUIRE(game.reach(hub_room));
    CHECK(local_player()->position() == place);
    CHECK(experience().xp == 123);
    CHECK(experience().xp_level_now == 2);
    CHECK(stat_get_value("tot_money") == 50);
}

TEST_CASE("wherever the player arrives in the hub, he can stand and walk on")
{
    game_in_hub game;
    // Only the lines that the restarted room writes are to be judged, not those from the way to
    // the hub.
    game.log.clear();
    restart_room();
    game.step(2);
    CHECK(std::ranges::none_of(game.log, [](const std::string& line) { return line.starts_with("The hub's plan"); }));

    player* walker = local_player();
    for (const char* place : {"Stash", "Conductor", "Barman", "Doctor", "Networker", "Shooting Range"}) {
        CAPTURE(std::string(place));
        teleport_to(place);
        game.step(30);
        CHECK_FALSE(overlap(*walker, {kind_by_name("solid"), kind_by_name("solid_can_see")}));
        const point arrival = walker->position();
        // Standing free is not enough: twenty frames downwards must bring more than 10 pixels, so
        // a place shut in from below fails as well.
        game.hold('S', 20);
        CHECK(walker->y() > arrival.y + 10);
    }
}

// Fills the free floor from the bar outwards, cell by cell, and then asks whether each person or
// thing lies close to a cell that was reached. It tests the player's own shape at each cell, so a
// gap too narrow for him counts as closed.
TEST_CASE("one can walk from the bar to everybody in the bunker, and to the way out")
{
    game_in_hub game;
    player& walker = *local_player();
    teleport_to("Barman");
    constexpr int stride = 4;
    std::set<std::pair<int, int>> reached;
    // The cells still to be tried, as whole strides. A walker at (402, 207) starts in cell (100,
    // 51), which is tested at (400, 204).
    std::vector<std::pair<int, int>> edge{{int(walker.x()) / stride, int(walker.y()) / stride}};
    while (!edge.empty()) {
        const auto [x, y] = edge.back();
        edge.pop_back();
        const point place{double(x * stride), double(y * stride)};
        // Walls far from the player may be asleep and have to count, or the fill would leak
        // through them. Only free cells enter the set; a cell already in it is dropped, and this
        // together with closed walls is what brings the loop to an end.
        if (overlap_at(walker, place, {kind_by_name("solid")}, who::asleep_too) || !reached.emplace(x, y).second)
            continue;
        for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
            edge.push_back({x + dx, y + dy});
    }
    // People and furniture may block their own spot, so a free cell less than 40 pixels away, ten
    // strides, is taken as having come to them.
    const auto near = [&](point place) {
        return std::ranges::any_of(reached, [&](const auto& cell) {
            return distance({double(cell.first * stride), double(cell.second * stride)}, place) < 40;
        });
    };
    for (const char* kind : {"chest_player", "trader_medic", "networker", "tradr_bar", "guardia_iniziale", "hub_scientist",
             "shooting_range_monitor", "hub_exit_sprite", "table_workbench_hub", "base_slot_7"}) {
        CAPTURE(std::string(kind));
        // Those far from the player can be asleep; without asking for them too, the search could
        // come back null and be dereferenced here.
        CHECK(near(first(kind_by_name(kind), who::asleep_too)->position()));
    }
}

TEST_CASE("the door of the bunker leads to the yard and back")
{
    game_in_hub game;
    instance* out = first(kind_by_name("indoor"), who::asleep_too);
    // Puts him on the door directly, since the way there is the matter of the case before. The
    // frames that follow let the door notice him.
    local_player()->set_position(out->position());
    game.step(30);
    REQUIRE(is_inside_bunker());
    game.press('F');
    CHECK_FALSE(is_inside_bunker());
    game.step(30);
    CHECK_FALSE(overlap(*local_player(), kind_by_name("solid")));
    // He has not moved since he came out, so the yard must receive him within reach of the way
    // back.
    game.press('F');
    CHECK(is_inside_bunker());
    CHECK_FALSE(overlap(*local_player(), kind_by_name("solid")));
}

TEST_CASE("steps sound like the floor, and only the bunker hums")
{
    game_in_hub game;
    destroy_all(kind_by_name("npc_parent"), farewell::quiet);  // they walk about too
    // Each material has four step sounds, for instance snd_walk_wood_1 to snd_walk_wood_4, and
    // whichever of them is playing counts.
    const auto heard = [](const std::string& material) {
        return std::ranges::any_of(
            std::string("1234"), [&](char n) { return is_playing(sound_by_name("snd_walk_" + material + "_" + n)); });
    };
    for (const auto& [place, material] : {std::pair{"Barman", "wood"}, {"Networker", "concrete"}, {"Conductor", "dirt"}}) {
        CAPTURE(std::string(place));
        teleport_to(place);
        game.step(60);
        // After sixty frames of standing still no step may sound; this proves that the sound heard
        // next comes from walking.
        CHECK_FALSE(heard(material));
        game.hold('S', 29);
        CHECK(heard(material));
        // Compared with is_inside_bunker and not with a fixed answer, so a hum outside fails just
        // as silence inside does.
        CHECK(is_playing(sound_by_name("snd_bunker_loop1")) == is_inside_bunker());
    }
}

TEST_CASE("trees keep the looks that they were given")
{
    game_in_hub game;
    // clang-format off
    const auto looks = [] {
        std::vector<double> all;
        for (const instance& thing : each(kind_by_name("tree"), who::asleep_too))
            all.insert(all.end(), {thing.frame, thing.x(), thing.x_scale()});
        return all;
    };
    // clang-format on
    const auto before = looks();
    game.step(30);
    CHECK(looks() == before);
}

TEST_CASE("a raid is entered, survived and paid")
{
    game_in_hub game;
    go_to_map(area_id(7));  // no such map
    game.step(2);
    CHECK(is_in_hub());

    game.play_raid();
    // The file as it stands once the raid has begun; it is the measure for the pause below, which
    // must not write to it.
    const std::string at_departure = game.file("save_shared_1.dat");
    CHECK(map_is(area_id::forest));
    CHECK(inventory_target_db() == "raid");
    db_open("general");
    db_write("story", "told", true);
    db_close();
    game.press(keys::escape);
    CHECK(game_is_paused());
    CHECK(game.file("save_shared_1.dat") == at_departure);
    game_unpause();
    game.step(5);
    CHECK(db_read_ext("general", "story", "told").truthy());  // what a raid wrote outlives the pause

    raid_tally_now().xp_kill = 800;
    // Worked out before the result is shown, because showing it pays into experience() and the
    // starting point would be lost. The 800 points for kills are multiplied as the difficulty
    // says, and the payment is expected in whole points, hence the floor below.
    const player_experience after = experience_after(experience(), 800 * difficulty_get(difficulty::pro_reputation_multiplier));
    raid_result_show(true);
    REQUIRE(game.until([] { return result()->can_leave(); }));
    CHECK(experience().xp == std::floor(after.xp));
    CHECK(experience().xp_level_now == after.xp_level_now);
    // The point lies in the lower middle of a 1920 by 1080 picture, on the button that leaves the
    // screen.
    game.click({960, 900});
    REQUIRE(game.reach(hub_room, 5));
    CHECK(inventory_target_db() == "pre_raid");
    CHECK(stat_get_value("tot_hunt_survived") == 1);
    CHECK(experience().xp_level_now == after.xp_level_now);
    CHECK(db_read_ext("general", "story", "told").truthy());
}

TEST_CASE("radiation sickness waits until the player has left the train, and nothing hurts the player behind the result")
{
    // Calls the rule directly, without stepping the game, so nothing else can change the energy in
    // between. The sickness need not strike at the first call, so it is tried up to half a million
    // times and stops at the first loss. An answer of false therefore costs the whole loop.
    const auto falls_sick = [] {
        constexpr int dangerous = 3;
        const double before = local_player()->energy;
        for (int frame = 0; frame < 500'000 && local_player()->energy == before; ++frame)
            player_suffer_radiation(dangerous);
        return local_player()->energy != before;
    };
    game_in_hub game;
    go_to_map(area_id::forest);
    REQUIRE(game.reach(raid_room));
    REQUIRE(game.until([] { return raid_map()->state == map_generator::waiting_for_player; }));
    // Asked at three stages: while the map waits for a key, while the raid is playable but the
    // player is still on the train, and once he can move. Only the last may hurt him.
    CHECK_FALSE(falls_sick());
    game.press(keys::space);
    REQUIRE(game.until(raid_is_playable));
    CHECK_FALSE(falls_sick());
    game.press(keys::space);
    REQUIRE(game.until([] { return local_player()->state == player_state::move; }));
    CHECK(falls_sick());

    raid_result_show(true);
    const double hp = local_player()->hp;
    CHECK_FALSE(falls_sick());
    // Would kill him if it counted; the health noted before must still be there in the hub.
    player_damage_local(500);  // a grenade that was still in the air
    result()->leave();
    REQUIRE(game.reach(hub_room, 5));
    CHECK(local_player()->hp == doctest::Approx(hp));
}

TEST_CASE("the result names the killer, also one that spits")
{
    game_in_hub game;
    game.play_raid();
    // Until he can move, the shot might not hurt him, and his position could still change.
    REQUIRE(game.until([] { return player_local_state_is(player_state::move); }, 3000));
    const point me = local_player()->position();
    const npc& ghoul = create_as<npc>(kind_by_name("enemy_ghoul"), me + point{20, 0});
    // The shot starts between the ghoul and the player and flies back at 180 degrees, so it hits
    // well within the ten frames allowed below. The ghoul is handed over as the shooter, and the
    // result has to take the name from there.
    bullet_create(bullet_kind::ghoul, me + point{10, 0}, 180, 5, 10000, ghoul, ghoul.faction);
    REQUIRE(game.until([] { return result() != nullptr; }, 10));
    game.step(70);
    // Only a single frame is recorded, after the line has had time to appear. The recording stays
    // on until the calls have been searched, and is then switched off for the cases that follow.
    record_drawing(true);
    game.step();
    CHECK(std::ranges::any_of(recorded(), [&](const auto& call) { return call.name == "Killed by: " + ghoul.npc_name; }));
    record_drawing(false);
}

TEST_CASE("a skipped count pays the same, death pays half")
{
    game_in_hub game;
    game.play_raid();
    raid_tally_now().xp_loot = 333;
    // Only the loot has points here: 333 times the multiplier of the difficulty, halved for the
    // death.
    const double earned = 333 * difficulty_get(difficulty::pro_reputation_multiplier) / 2;
    const player_experience after = experience_after(experience(), earned);
    // Left open on purpose: the result has to close it, or it would go on taking the input meant
    // for the result.
    open_screen("modal_update.ui", "his inventory");
    raid_result_show(false);
    CHECK_FALSE(uiDefaultOnion().HasInputReceiver());
    game.step(80);
    // The first click only cuts the counting short; the full payment must be there at once. The
    // same click again then leaves the screen.
    game.click({960, 900});
    CHECK(result()->can_leave());
    CHECK(experience().xp == std::floor(after.xp));
    game.click({960, 900});
    REQUIRE(game.reach(hub_room, 5));
    CHECK(stat_get_value("tot_hunt") == 1);
    CHECK(stat_get_value("tot_hunt_survived") == 0);
    CHECK(db_read_ext("general", "Can get free equipment", "value").truthy());
}

TEST_CASE("a raid goes on behind another window, and a pause ends with the light back and is no time survived")
{
    constexpr double minute = 60'000;  // ms
    game_in_hub game;
    game.play_raid();
    // The window loses the focus and gets it back, and neither change may pause the raid.
    for (const bool focused : {false, true}) {
        pretend_window({1920, 1080}, focused);
        game.step(3);
    }
    CHECK_FALSE(game_is_paused());

    game.press(keys::escape);
    REQUIRE(game_is_paused());
    const auto clock = std::make_shared<manual_clock>();
    // Ten minutes in microseconds, 10 * 60,000 * 1000, added while the game is paused. Were the
    // pause counted, the time survived would be ten minutes or more; the limit of five below
    // leaves the real seconds of the run plenty of room.
    clock->time = game_clock().microseconds() + 10 * minute * 1000;
    const auto real_clock = set_game_clock(clock);
    game_unpause();
    CHECK(first(kind_by_name("light_controller")));  // at once, although it stands far from the player
    game.step(3);
    CHECK_FALSE(game_is_paused());
    raid_result_show(false);
    set_game_clock(real_clock);
    CHECK(raid_tally_now().last_run_survival < 5 * minute);
}

TEST_CASE("the time survived is that on the maps, however long their loading screens waited")
{
    constexpr double minute = 60'000;  // ms
    game_in_hub game;
    const auto clock = std::make_shared<manual_clock>();
    clock->time = game_clock().microseconds();
    const auto real_clock = set_game_clock(clock);
    for (const area_id map : {area_id::city, area_id::power_plant}) {
        // The second map is entered as a continuation of the same raid, so its time is added to
        // that of the first.
        go_to_map(map, map == area_id::power_plant);
        REQUIRE(game.until([&] { return map_is(map) && raid_map()->state == map_generator::waiting_for_player; }));
        // The clock stands still unless moved here: ten minutes on each loading screen and two on
        // each map. Of the 24 minutes that pass, only the 4 played may be counted.
        clock->time += 10 * minute * 1000;
        game.press(keys::space);
        REQUIRE(raid_is_playable());
        clock->time += 2 * minute * 1000;
    }
    raid_result_show(false);
    set_game_clock(real_clock);
    CHECK(raid_tally_now().last_run_survival == doctest::Approx(4 * minute));
}

TEST_CASE("a raid goes on to the next map with what it brought")
{
    game_in_hub game;
    game.play_raid(area_id::city);
    // Set by hand so that a tally begun anew on the next map would show up as 0.
    raid_tally_now().xp_kill = 70;
    go_to_map(area_id::power_plant, true);
    game.step(2);
    CHECK(map_is(area_id::power_plant));
    CHECK(raid_tally_now().xp_kill == 70);
}

TEST_CASE("after the prologue one chooses how to go on, once")
{
    game_in_hub game;
    go_to_map(area_id::prologue);
    REQUIRE(game.until(raid_is_playable));  // without a question
    raid_result_show(false);
    REQUIRE(game.until([] { return result()->can_leave(); }));
    // The case is run from its top for each of the three ways, and all of them have to meet in the
    // hub with the same choice still open.
    SUBCASE("by the button")
    {
        game.click({960, 900});
        REQUIRE(game.reach(hub_room, 5));
    }
    SUBCASE("after a crash on the result screen") { continue_after_crash(game); }
    SUBCASE("and another one before the choice")
    {
        continue_after_crash(game);
        continue_after_crash(game);
    }
    // The prologue is marked as done but does not count as a hunt.
    CHECK(stat_get_value("tot_hunt") == 0);
    CHECK(db_read_ext("general", "prologue", "map_done").truthy());
    game.step(10);
    REQUIRE(game_is_paused());
    REQUIRE(game.choose("continue"));
    REQUIRE(game.choose("survivor"));
    game.step(10);
    CHECK_FALSE(game_is_paused());
    CHECK(db_read_ext("shared", "difficulty", "__preset_name").text() == "survivor");
    // The choice is made without leaving the room, yet the price must already follow the new
    // difficulty: 10 times its multiplier.
    CHECK(service_prices_now().heal_hp_k == 10 * difficulty_get(difficulty::pro_service_price));
    // The question is spent, so pausing now brings the ordinary menu with its "resume".
    game.press(keys::escape);
    game.step(10);
    CHECK(game.find("resume"));
}

TEST_CASE("the prologue is suggested until it has been played once")
{
    running_game game;
    game.enter_menu();
    // Walks through the menu as far as the slot, where the suggestion is set. It needs a fresh
    // menu each time, which is why the case goes back to the main menu before asking again.
    const auto is_suggested = [&] {
        game.step(60);
        REQUIRE(game.choose("new game"));
        REQUIRE(game.choose("slot 2"));
        return uiGetData().get("play_prologue").truthy();
    };
    CHECK(is_suggested());
    db_write_ext("shared settings", "prologue", "at least one completed", true);
    exit_to_main_menu();
    game.step(2);
    CHECK_FALSE(is_suggested());
}

TEST_CASE("a difficulty that was set by hand can be kept after the prologue")
{
    game_in_hub game;
    difficulty_set_sandbox(true);
    difficulty_set("pro_min_carry_weight", 30);
    difficulty_sandbox_save();
    difficulty_set_sandbox(false);
    // Sets up the question that follows the prologue without playing one; the pause then shows it
    // in place of its usual menu.
    uiGetData().set("difficulty_post_prologue", true);
    game_pause();
    game.step(10);
    game.press(pad_button::left_stick);
    REQUIRE(game.choose_by_pad("continue"));
    game.step(5);
    // The custom difficulty is already selected when the page opens, so a player who simply
    // confirms keeps his own settings.
    CHECK(game.hovered() == "custom");
    game.press(pad_button::south);
    game.step(10);
    CHECK_FALSE(game_is_paused());
    CHECK(uiGetData().get("difficulty_name").text() == "custom");
}

TEST_CASE("a raid left for the menu is lost, and the menu can save again")
{
    game_in_hub game;
    game.play_raid();
    // Earned on the raid and not saved; the 0 at the end shows that leaving threw it away.
    experience().xp = 200;
    game.press(keys::escape);
    game.step(10);
    // Both ways out must ask first, and "no" must leave the raid running.
    for (const char* line : {"exit to menu", "quit"}) {
        REQUIRE(game.choose(line));
        game.step(5);
        REQUIRE(is_in_raid());
        REQUIRE(game.choose("no"));
    }
    REQUIRE(game.choose("exit to menu"));
    REQUIRE(game.choose("yes"));
    REQUIRE(game.reach(menu_room, 5));
    CHECK(inventory_target_db() == "pre_raid");
    // A raid holds back saving, so the menu has to lift that again; the name of the new preset in
    // the slot's file proves that it was written.
    difficulty_reset_all("hunter");
    difficulty_sandbox_save();
    CHECK(game.file("save_shared_1.dat").find("hunter") != std::string::npos);
    REQUIRE(saveslot_resume());
    REQUIRE(game.reach(hub_room));
    CHECK(experience().xp == 0);
}

TEST_CASE("one life: whoever dies loses the slot for good")
{
    game_in_hub game("hunter");
    difficulty_set("hardcore_perma_death", true);
    game.play_raid();
    CHECK_FALSE(game.file("save_shared_1.dat").empty());
    // The backup has to exist before the death, or its absence afterwards would prove nothing.
    REQUIRE(file_exists(db_backup_path(1, "save_shared_1.dat")));
    player_damage_local(1000);
    game.step();
    CHECK_FALSE(file_exists(db_backup_path(1, "save_shared_1.dat")));
    CHECK(game.file("save_shared_1.dat").empty());  // before anybody can close the window
    REQUIRE(game.until([] { return result()->can_leave(); }));
    game.click({960, 900});
    REQUIRE(game.reach(menu_room, 5));
    game.step(10);
    CHECK(game.file("save_shared_1.dat").empty());
    CHECK_FALSE(most_recent_save().has_value());
}

TEST_CASE("closing the window over the options keeps what was chosen there")
{
    running_game game;
    game.enter_menu();
    REQUIRE(replace_element("root", "main frame", "mm_settings.ui"));
    game.step();
    // Nothing here saves explicitly; either way of closing has to write both values on its way
    // out.
    settings_set("main volume", 0.3);
    settings_set("toggle_sprint", true);
    SUBCASE("at once") { game_close(); }
    SUBCASE("and saying yes to the question") { game_end(); }
    game.step();
    game.start_again();
    game.enter_menu();
    CHECK(settings_get("main volume") == value(0.3));
    CHECK(settings_get("toggle_sprint").truthy());
}

TEST_CASE("whoever closes the window on a raid is asked first, and can go on")
{
    slow_game game;
    game.play_raid();
    REQUIRE(game.until([] { return player_local_state_is(player_state::move); }, 3000));
    // With the inventory open the closing has to do two things, ask and shut the inventory, so
    // that the player can move again after the pause.
    game.press(keys::tab);
    REQUIRE(player_local_state_is(player_state::inventory));
    game.close_window_and_step(400);
    REQUIRE_FALSE(game_has_ended());
    CHECK(game_is_paused());
    game.press(keys::escape);  // takes the question back
    game.step();
    game.press(keys::escape);
    CHECK_FALSE(game_is_paused());
    CHECK(player_local_state_is(player_state::move));
    game_pause();
    keybind_start(input_action::reload);  // on the page of the controls
    // Requests 400 ms apart count as one long press, not as an answer, however often they come: a
    // hundred of them do not end the game.
    for (int held = 0; held < 100; ++held)
        game.close_window_and_step(400);
    REQUIRE_FALSE(game_has_ended());
    CHECK_FALSE(keybind_active());
    // Together with the 400 ms from the last round this leaves 800 ms since the last request,
    // enough for the next one to be taken as a new, deliberate one.
    game.clock->time += 400 * 1000;
    SUBCASE("asking again is an answer") {}
    SUBCASE("so it is over the picture of the sequel, which the first answer leads to")
    {
        REQUIRE(game.choose("yes"));
        REQUIRE(quit_prompt_is_open());
    }
    game.close_window_and_step(400);
    CHECK(game_has_ended());
}

TEST_CASE("whoever closes the window while a map is being built is asked once it is ready")
{
    game_in_hub game;
    go_to_map(area_id::forest);
    REQUIRE(game.reach(raid_room));
    // Asking twice must not count as an answer while there is not yet a question to be seen; the
    // wish is kept until the map is ready.
    for (int impatience = 0; impatience < 2; ++impatience) {
        game_close_by_hand();
        game.step();
    }
    REQUIRE(game.until([] { return !raid_is_being_built(); }));
    game.step(2);
    CHECK_FALSE(game_has_ended());
    CHECK(uiLayerGetRoot(key("leave hunt")));
}

TEST_CASE("closing the window on the result screen keeps the raid")
{
    game_in_hub game;
    game.play_raid();
    raid_result_show(true);
    game.step(10);
    // Nobody has left the screen yet, so the survived raid must have been saved when the result
    // came up, not on the way to the hub.
    game_close();
    game.step();
    CHECK(game_has_ended());
    game.start_again();
    game.enter_menu();
    REQUIRE(saveslot_resume());
    REQUIRE(game.reach(hub_room));
    CHECK(stat_get_value("tot_hunt_survived") == 1);
}
