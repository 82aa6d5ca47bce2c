// What mods do to people who are driven by the tree.

#include "../npc/people_scene.h"

#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "engine/world/rooms.h"
#include "game_ui/hud/speech_text.h"
#include "modder.h"
#include "mods/mod_fields.h"
#include "world/location.h"

namespace {

// Nothing stands between the two, 96 px apart, so a fight starts without help.
constexpr const char* lane = R"(
    ############
    #..........#
    #.P.....a..#
    #..........#
    ############)";

// Waits for the mind, which appears some frames after the person. The reference dies with the
// room, so fetch a new one after begin_anew().
npc& bandit(people_scene& room)
{
    npc& made = room.person("bandit_preset_skilled", 'a');
    REQUIRE(room.watch([&] { return made.ai_execution != nullptr; }, 5));
    return made;
}

}

TEST_CASE("a mod's profiles and barks reach the people, a faulty patch is skipped, and both go with their mod")
{
    // The two patches differ only in this number: 31 is accepted, 33 is dropped as a whole.
    const auto patch = [](const char* shots) {
        return join_text({R"({"version": 0, "usage": "ai_profiles", "data": {"bandit": {"peek": {"shots": )", shots, "}}}}"});
    };
    modder mods;
    mods.write("sound", "gamedata/ai_profiles.json", patch("31"));
    mods.write("sound", "gamedata/ai_barks.json",
        R"({"usage": "ai_barks", "data": {"factions": {"Bandits": {"lines": {"danger": ["Mind your feet!"]}}}}})");
    mods.write("wrong", "gamedata/ai_profiles.json", patch("33"));
    // Built after the mods are written, so that its people are made with them.
    people_scene room(lane);
    npc& patched = bandit(room);
    CHECK(patched.ai_execution->config().peek.shots == 31);
    REQUIRE(ai_compat_callout(patched, "danger"));
    CHECK(speech_text_of(patched)->t == "Mind your feet!");

    // The people made with the mod are left behind before it is switched off and the rest is
    // loaded again.
    go_to_room(menu_room);
    room.step();
    mods.switch_mod("sound", false);
    mods.load();
    room.begin_anew();
    npc& plain = bandit(room);
    // The faulty mod is still switched on. Below 31 means that its 33 didn't slip in once the
    // other was gone.
    CHECK(plain.ai_execution->config().peek.shots < 31);
    REQUIRE(ai_compat_callout(plain, "danger"));
    CHECK(speech_text_of(plain)->t != "Mind your feet!");
}

TEST_CASE("a script may change who a person is, or what it holds, in the middle of a fight")
{
    const std::pair<const char*, value> changes[] = {
        {"arma_now", "no_item"}, {"arma_now", "akm"}, {"npc_id", "ghoul"}, {"faction", "Mutants"}, {"ai_prepared", false}};
    people_scene room(lane);
    // Each change gets a new scene, since the one before may have left a person without gun,
    // faction or mind.
    for (const auto& [field, content] : changes) {
        INFO(join_text({field, " = ", content}));
        room.begin_anew();
        npc& fighter = bandit(room);
        // The change must fall while a burst is under way, when the running action still relies on
        // the old value.
        REQUIRE(room.watch([&] { return fighter.shooting; }, 600));
        mods_set_field(fighter, key(field), content);
        CHECK_NOTHROW(room.watch(400));
    }
}

TEST_CASE(
    "a person whose gun is taken in the middle of a shot fires no more until it is given back, in the tree or in older states")
{
    modder mods;
    people_scene room(lane);
    npc& fighter = room.person("bandit_preset_skilled", 'a');
    room.step(2);
    const item_id gun = fighter.arma_now;
    // The script stays registered, so the gun is taken again at the first shot after its return;
    // the end of the test therefore waits for one bullet only.
    mods.eval(join_text(
        {"WeaponAddScript(\"", fighter.arma_now, R"(", "weapon_fire", function (shooter) { shooter.arma_now = "no_item" }))"}));
    SUBCASE("the tree") {}
    SUBCASE("the older states") { fighter.state = npc_state::human_patrol; }
    REQUIRE(room.watch([&] { return fighter.arma_now == no_item; }, 900));
    // Bullets already in the air must be gone before a new one can prove anything.
    REQUIRE(room.watch([] { return !exists(family::bullet_parent); }, 200));
    CHECK_FALSE(room.watch([] { return exists(family::bullet_parent); }, 400));
    fighter.arma_now = gun;
    CHECK(room.watch([] { return exists(family::bullet_parent); }, 900));
    CHECK(mods.errors() == "");
}
