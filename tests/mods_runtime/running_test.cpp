/*
 * Checks how scripts behave while the game runs: events, object scripts, timers, time limits,
 * error windows and saved data. Scripts added before the scene set up handlers and variables
 * during the load; the test then causes damage, spawns or frames and reads the variables back.
 * Reading mods.errors() also empties it, so each check sees only what was logged since the last
 * one. Time is either counted in frames or taken from a manual clock, which has to be exchanged
 * for the real one again before the test ends.
 */
#include "fixture.h"
#include "gunnery.h"
#include "rings_on_purpose.h"
#include "scene.h"

#include "core/clock.h"
#include "core/json.h"
#include "engine/input/input_feed.h"
#include "engine/world/frame.h"
#include "foundation/save_files.h"
#include "game/saves/save_slots.h"
#include "mods/enabled_mods.h"
#include "mods/mod_scripts.h"
#include "player/player.h"
#include "script/waiting.h"
#include "world/families.h"
#include "world/location.h"

using doctest::Contains;

namespace {

// Scripts can then destroy any instance, with `player.remove(it)`.
void lend_destroy()
{
    // A native function that scripts can call. It takes its target from the first argument and
    // returns an empty value. The player must exist before it is installed, so the tests call this
    // after making the scene.
    const auto remove = [](arguments given) {
        destroy(given[0].instance());
        return value();
    };
    set_field(*local_player(), key("remove"), make_function("", remove));
}

}

TEST_CASE("a failing event function is shown once, and the other mods and later events go on")
{
    modder mods;
    // The count goes up before the failing call, so two calls with a single window show that the
    // handler ran both times and that only its first failure was shown.
    mods.add("a", R"(calls = 0 EventAssignFunction("player_damaged", function () { calls += 1 nothing() }))");
    // Registering a number as a handler must neither remove the good handler before it nor mark
    // the mod as failed.
    mods.add("b", R"(calls = 0 EventAssignFunction("player_damaged", function () { calls += 1 })
        EventAssignFunction("player_damaged", 3)
        EventAssignFunction("npc_spawned", function (npc) { player.remove(npc) }))");
    mods.add("c", R"(EventAssignFunction("player_death", "no function")
        EventAssignFunction("npc_spawned", function () { heard = true }))");
    scene room("P.a");
    lend_destroy();
    player_damage(1);
    player_damage(1);
    CHECK(variable("a", "calls").number() == 2);
    CHECK(variable("b", "calls").number() == 2);
    CHECK(mods_find("a")->failed_to_compile);
    CHECK_FALSE(mods_find("b")->failed_to_compile);
    REQUIRE(windows_shown() == 1);
    CHECK(shown_texts().back().text.starts_with(
        "Code failure in: \"player_damaged event\"\n \nMod \"a\" failed to run the event, \"player_damaged\".\n"));
    CHECK(crash_report(mods).starts_with("// Trace Error\nMod \"a\""));

    const instance_id wolf = room.put("enemy_wolf_brown", 'a');
    room.step(2);
    CHECK(is_gone(wolf));
    // Mod b has already destroyed the wolf in its own handler, so the handlers after it must not
    // be called for an instance that is gone.
    CHECK(variable("c", "heard").is_undefined());

    // Empties the messages collected so far, so that the next check sees only the death event.
    mods.errors();
    player_damage(1000);
    room.step(2);
    CHECK(shown(mods.errors()) == Contains("Mod \"c\" failed to run the event, \"player_death\"."));
}

TEST_CASE(
    "the log has file and line of every wrong call in play, also when no window opens any more, and the report has them too")
{
    modder mods;
    // The growing number makes each wrong name a new fault, so each of the 25 calls is logged. The
    // sound name stays the same, and that fault is logged once.
    mods.write("test", "naming.script", R"(calls = 0
        ScriptExpose("name", function () {
            calls += 1
            ItemSetName("unknown " + String(calls), "")
            ItemSetConsumableSound("bread", "munch")
        }))");
    mods.add("test", R"(ScriptExecute("naming.script")
        EventAssignFunction("player_damaged", function () { ScriptExecute("name") }))");
    scene room("P");
    // 25 hits go beyond the 20 windows that open, so the last five faults can be found only in the
    // log.
    for (int hit = 0; hit < 25; ++hit)
        player_damage(1);
    CHECK(windows_shown() == 20);
    CHECK(std::ranges::count(room.log, "Mod \"test\" was running naming.script, line 4") == 25);
    CHECK(std::ranges::count(room.log, "Mod \"test\", naming.script, line 5: there is no sound \"munch\"") == 1);
    CHECK(shown(crash_report(mods)) == Contains("\n\n// Stack Trace\nMod \"test\" was running naming.script, line 4\n"));
    CHECK(shown(shown_texts().back().text) == Contains("\nMod \"test\" was running naming.script, line 4\n"));
}

TEST_CASE("a window names the mod also when a function of the game is its callback")
{
    modder mods;
    // The callback is native and has no script line of its own, so the name of the mod has to come
    // from the timer that calls it.
    mods.add("first", "TimerCreate(0.1, ItemGetWeight)");
    scene room("P");
    room.step(10);
    REQUIRE(windows_shown() == 1);
    CHECK(shown(shown_texts().back().text) == Contains("\nMod \"first\" was running init.script timer\n"));
}

TEST_CASE("code that never ends is stopped, but waiting for the player doesn't count")
{
    modder mods;
    scene room("P");
    // This clock moves only when the test moves it, so the speed of the machine that runs the test
    // has no influence on the limit.
    const auto clock = std::make_shared<manual_clock>();
    const auto real_clock = set_game_clock(clock);
    const auto wait = make_function("", [&](arguments) {
        script_while_waiting([&] { clock->time += 60e6; });
        return value();
    });
    set_field(*local_player(), key("wait"), wait);
    // The wait in the middle of the loop moves the clock far ahead. The loop still reaches 50000,
    // because time spent inside script_while_waiting isn't charged to the script.
    CHECK(mods.eval("let i = 0 while i < 50000 { i += 1 if i == 20000 { player.wait() } } i").number() == 50000);

    // From here the clock advances whenever it is read, so the endless loop meets its limit
    // without real waiting.
    clock->per_reading = 20000;
    mods.eval("while true {}");
    CHECK(shown(mods.errors()) == Contains("process exceeded allowed time of 1000 ms"));
    set_game_clock(real_clock);

    // Each rabbit creates another one while it is itself being created. This has to end as a
    // script error before the program's own stack runs out.
    mods.eval(R"(ObjectCreate("rabbit") ObjectSetScript("rabbit", "create_event", function () { ObjectSpawn("rabbit", 0, 0) })
        ObjectSpawn("rabbit", 0, 0))");
    CHECK(shown(mods.errors()) == Contains("nested too deeply"));
}

TEST_CASE("a step script that never ends is given up, and the mod's other scripts go on")
{
    modder mods;
    mods.add("test", R"(begun = 0 steps = 0
        ObjectAddScript("enemy_ghoul", "step_normal_event", function () { begun += 1 while true {} })
        ObjectAddScript("enemy_ghoul", "step_normal_event", function () { steps += 1 }))");
    scene room("P.a.b");
    room.put("enemy_ghoul", 'a');
    room.put("enemy_ghoul", 'b');
    const auto clock = std::make_shared<manual_clock>();
    clock->per_reading = 20000;
    const auto real_clock = set_game_clock(clock);
    room.step(5);
    set_game_clock(real_clock);
    // Two ghouls start the endless script in the first frame and one of them in the second; after
    // the third failure it is given up for the whole kind. The other script runs for both ghouls
    // in all five frames, which makes 10.
    CHECK(variable("test", "begun").number() == 3);
    CHECK(variable("test", "steps").number() == 10);
    CHECK(shown(shown_texts().back().text) == Contains("is not run again"));
}

TEST_CASE("the player gets past a script that shows a message again and again")
{
    modder mods;
    scene room("P");
    const std::size_t before = shown_texts().size();
    // The interval is shorter than a frame, so the timer is due in each frame, but only 20 of its
    // messages become windows.
    mods.eval(R"(timer = TimerCreate(0.01, function () { ShowMessage("again") }, true))");
    room.step(100);
    CHECK(shown_texts().size() == before + 20);
    mods.eval("TimerCancel(1)");
    // After a quiet stretch without messages a new one must be shown again, so the limit isn't for
    // good.
    room.step(60);
    mods.eval(R"(ShowMessage("news"))");
    CHECK(shown_texts().back().text == "news");
}

TEST_CASE("object scripts run in every handler, the single one first, and stop when their instance is gone")
{
    modder mods;
    mods.add("test", R"(told = ""
        ObjectCreate("crate")
        ObjectSetType("crate", "mod_generic_solid")
        ObjectAddScript("crate", "create_event", function (it) { told += "added " })
        ObjectSetScript("crate", "create_event", function (it) { told += it.object_id + " " })
        ObjectSetScript("crate", "step_begin_event", function (it) { told += "begin " })
        ObjectSetScript("crate", "step_normal_event", function (it) { told += "step " })
        ObjectSetScript("crate", "step_end_event", function (it) { told += "end " })
        ObjectSetScript("crate", "draw_normal_event", function (it) { told += "draw " })
        ObjectSetScript("crate", "draw_end_event", function (it) { told += "over " player.remove(it) })
        ObjectAddScript("crate", "draw_end_event", function (it) { told += "too late " })
        ObjectSetScript("crate", "destroy_event", function (it) { told += "destroy " })
        ObjectSetScript("crate", "cleanup_event", function (it) { told += "cleanup" })
        ObjectAddScript("enemy_ghoul", "step_normal_event", function (it) { nothing() })
        ObjectAddScript("enemy_ghoul", "step_normal_event", function (it) { it.hp = 7 })
        ObjectAddScript("player", "step_end_event", function (it) { it.stamina = 3 }))");
    scene room("P.a");
    lend_destroy();
    set_drawing(true);
    const instance_id crate = mods.eval("ObjectSpawn(\"crate\", 40, 8)").instance();
    CHECK(find_instance(crate)->is_a(family::solid));
    // The second frame would add more words if any handler still ran for the removed crate.
    room.step(2);
    CHECK(variable("test", "told").text() == "crate added begin step end draw over destroy cleanup");
    CHECK(local_player()->stamina == 3);
    CHECK(mods.errors() == "");

    const npc& ghoul = *as_npc(&room.put("enemy_ghoul", 'a'));
    room.step();
    // The first script on the ghoul fails in the same event, and the second must set hp all the
    // same.
    CHECK(ghoul.hp == 7);
    CHECK(mods.errors().starts_with("Mod \"test\" failed to run the \"step_normal_event\" event on object \"enemy_ghoul\".\n"));
}

TEST_CASE("timers count frames of play and belong to their mod")
{
    modder mods;
    // The callback gets its own handle, and a tick counts only if that equals the one TimerCreate
    // returned.
    mods.add("a", "ticks = 0 handle = TimerCreate(0.5, function (own) { ticks += own == handle }, true)");
    mods.add("b", "");
    scene room("P");
    const double before = variable("a", "ticks").number();
    room.step(90);
    // Half a second is 30 frames, so 90 frames bring 3 ticks. The earlier count is subtracted
    // because making the scene may already have played some frames.
    CHECK(variable("a", "ticks").number() == before + 3);
    room.press(keys::escape);
    REQUIRE(game_is_paused());
    const double paused_at = variable("a", "ticks").number();
    room.step(90);
    CHECK(variable("a", "ticks").number() == paused_at);
    room.press(keys::escape);
    REQUIRE(room.until([] { return !game_is_paused(); }));

    // Handles are numbered for each mod. Number 1 belongs to a timer of mod a, so mod b can
    // neither cancel nor see it.
    CHECK_FALSE(mods.eval("TimerCancel(1) or TimerExists(1)", "b").truthy());
    CHECK(mods.eval("TimerExists(1) and TimerCancel(1) and !TimerExists(1)", "a").truthy());
    // In turn: a repeating timer without an interval, a negative time, a third argument that is no
    // boolean, a callback that is no function, a time given as text, infinity and NaN. Each must
    // give undefined.
    for (const char* wrong : {"0, f, true", "-1, f", "1, f, 2", "1, 3", "\"1\", f", "1 / 0, f", "0 / 0, f"})
        CHECK_MESSAGE(mods.eval(join_text({"f = function () {} TimerCreate(", wrong, ")"})).is_undefined(), wrong);
    // Creates timers until one is refused. Reaching the full 256 also shows that the refused calls
    // above took up no places.
    CHECK(mods.eval("let n = 0 while TimerCreate(9, function () {}) != undefined { n += 1 } n").number() == 256);

    // A timer of zero that starts its successor must wait for the next frame. Five frames make
    // five links, where running it at once would never end.
    mods.eval("again = function () { player.links += 1 TimerCreate(0, again) } player.links = 0 TimerCreate(0, again)", "b");
    room.step(5);
    CHECK(get_field(*local_player(), key("links")).number() == 5);
    mods.eval("TimerCreate(0, function () { nothing() })", "b");
    room.step(5);
    // Only one more link in five frames: once the other timer of this mod has failed, the chain
    // doesn't go on.
    CHECK(get_field(*local_player(), key("links")).number() == 6);
    CHECK(shown(mods.errors()) == Contains(" failed and was cancelled.\n"));
    CHECK(windows_shown() == 0);
}

TEST_CASE("a mod's data lives in its slot, and nothing that a mod keeps spoils the file")
{
    const rings_on_purpose rings;
    modder mods;
    mods.add("enabled", R"(at_start = FileDataRead("k", "none") FileDataWrite("k", 1))");
    scene room("P");
    CHECK(variable("enabled", "at_start").text() == "none");
    // The init script runs before a save slot is loaded, so its read gives the default and its
    // write is refused with a message.
    CHECK(mods.errors() == "Mod \"enabled\" tried to save \"k\", but no save slot is loaded.\n");

    mods.eval(R"(FileDataWrite("k", 5) FileDataWrite("gone", 1))", "enabled");
    CHECK(mods.eval(R"(FileDataDelete("gone") and !FileDataDelete("gone") and !FileDataExists("gone"))", "enabled").truthy());
    // Another database is open while the mod writes. The value must still go to the mod's own
    // data, not into the file that happens to be open.
    db_open("pre_raid");
    // Reading gives the stored value itself and not a copy, so the second element added here is
    // kept without another write.
    mods.eval(R"(FileDataWrite("k", {list: [1]}) FileDataRead("k").list[1] = "two")");
    db_close();
    CHECK(mods.errors() == "");
    mods_save_enabled_mods();
    for (const char* unsound : {"function () {}", "0 / 0", "[player.id]", "do { let a = [] a[0] = a a }"}) {
        mods.eval(join_text({"FileDataWrite(\"k\", ", unsound, ")"}));
        CHECK(shown(mods.errors()) == Contains("tried to save \"k\""));
    }
    // The value was sound when it was stored and gets its ring only now, through the reference
    // that a read returns. Saving must cope with that, and the ring must be missing from what is
    // loaded later.
    mods.eval(R"(let kept = FileDataRead("k") kept.ring = kept)");
    mods_save_enabled_mods();
    db_force_save("shared");

    // Starts anew, so that the values checked below come from the file and not from memory.
    room.start_again();
    room.enter_menu();
    REQUIRE(saveslot_load(1));
    REQUIRE(room.reach(hub_room));
    CHECK(json_write_compact(mods.eval(R"(FileDataRead("k"))")) == R"({"list":[1,"two"]})");
    // The same key holds a different value for each mod.
    CHECK(mods.eval(R"(FileDataRead("k"))", "enabled").number() == 5);
    saveslot_new();
    CHECK_FALSE(mods.eval(R"(FileDataExists("k"))").truthy());
}
