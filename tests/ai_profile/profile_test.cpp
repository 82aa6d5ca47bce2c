// Profiles: what their files may say, how layers make one NPC's values, and what a mod's patch may do.

#include <doctest/doctest.h>

#include "running_game.h"

#include "ai/profile/profile.h"
#include "ai/profile/registry.h"
#include "ai/profile/tuning_keys.h"

namespace {

using ai::training_tier;

// Empty text stands for a layer that isn't there and gives a default value without going through
// the parser.
value json(const std::string& text) { return text.empty() ? value() : json_parse(text).content; }

// Shortens the calls below: text for the registry and for the NPC's own block, the layers in
// between left empty, and a fixed seed of 123 so that drawn values repeat.
ai::resolved_profile resolve(const char* registry, const std::string& own, const char* weapon = "", int steps_down = 0)
{
    return ai_profile_resolve(json(registry), {}, json(own), {}, 123, weapon, steps_down);
}

// The data is pasted in as it is, without escaping, so it has to be JSON text already.
std::string patch(const std::string& data) { return R"({"version": 0, "usage": "ai_profiles", "data": )" + data + "}"; }

}

TEST_CASE("an NPC's stream gives the known numbers, and spends none on what is certain")
{
    // Seeds that can't drive the generator become 1. It multiplies modulo 2147483647, so 0 would
    // stay 0 for good, and the modulus itself amounts to 0. A fraction or NaN is no state at all.
    for (const double bad_seed : {0.0, 2147483647.0, 1.5, std::nan("")})
        CHECK(ai_profile_rng(bad_seed).state == 1);
    ai::random_stream rng = ai_profile_rng(1);
    // Certain outcomes must not use up a number. The check of 16807 below would see a later number
    // if either of these two calls had drawn one.
    CHECK(ai_random_chance(rng, 1));
    CHECK_FALSE(ai_random_chance(rng, 0));
    CHECK(ai_profile_random(rng) == 16807 / 2147483647.0);
    // Starts at 1 because one number has been drawn already, which makes 10000 in all. The state
    // after that many draws from seed 1 is the well-known test value for this generator.
    for (int draws = 1; draws < 10000; ++draws)
        ai_profile_random(rng);
    CHECK(rng.state == 1043618065);
}

TEST_CASE("the built-in profile passes its own checks")
{
    for (const ai::tuning_group& group : ai::tuning_groups())
        for (const ai::tuning_key& row : group.keys) {
            CAPTURE(row.name.str());
            // Fallbacks are kept as numbers, but a yes-or-no key takes a boolean, so 1 has to be
            // turned into true before the key is asked whether it takes its own default.
            CHECK(row.takes(row.type == ai::tuning_key::accepts::yes_or_no ? value(row.fallback != 0) : value(row.fallback)));
        }
    const ai::resolved_profile plain = resolve("", "");
    CHECK(plain.valid);
    CHECK(plain.config.profile == "safe_human");
    CHECK(plain.personality.traits.teamwork == 0.5);
    // Resolving uses five draws even when no layer says anything. One draw more or less would
    // shift every later random decision of an NPC with the same seed, so the number is pinned
    // here.
    ai::random_stream five_draws_on = ai_profile_rng(123);
    for (int draws = 0; draws < 5; ++draws)
        ai_profile_random(five_draws_on);
    CHECK(plain.random_state == five_draws_on.state);
}

// Each row pairs a block with the full text of its complaint. The first row has none: it shows
// that 120 is still allowed where 121 isn't, that names with a leading underscore are skipped, and
// that a range may have equal ends.
TEST_CASE("each mistake in a profile is named with its place")
{
    // clang-format off
    const std::pair<const char*, const char*> cases[] = {
        {R"({"schedule": {"decision_steps": 120, "_note": []}, "pursuit": {"hold_min_seconds": 0}, "traits": {"patience": [0.3, 0.3]}})", ""},
        {R"({"schedule": {"decision_steps": 121}})", "npc.ai.schedule.decision_steps: invalid type or range; using safe default"},
        {R"({"schedule": {"decision_steps": 2.5}})", "npc.ai.schedule.decision_steps: invalid type or range; using safe default"},
        {R"({"queries": {"retry_seconds": 0}})", "npc.ai.queries.retry_seconds: invalid type or range; using safe default"},
        {R"({"peek": {"fire_chance": true}})", "npc.ai.peek.fire_chance: invalid type or range; using safe default"},
        {R"({"flank": {"enabled": 1}})", "npc.ai.flank.enabled: invalid type or range; using safe default"},
        {R"({"peek": 3})", "npc.ai.peek: expected an object; using safe group defaults"},
        {R"({"peek": {"sniper_chase_chance": 1}})", "npc.ai.peek.sniper_chase_chance: unknown field"},
        {R"({"pursuit": {"sniper_chase_chance": 2}})", "npc.ai.pursuit.sniper_chase_chance: expected chance in [0,1]"},
        {R"({"id": "x"})", "npc.ai.id: unknown field"},
        {R"({"tree": "oak"})", "npc.ai.tree: unknown tree; using human_basic"},
        {R"({"training": 3})", "npc.ai.training: unknown training tier; using rookie"},
        {R"({"profile": ""})", "npc.ai.profile: expected a nonempty profile name"},
        {R"({"profile": "ghost"})", "profile: unknown profile 'ghost'; using safe defaults"},
        {R"({"profile": "_weapons"})", "profile: reserved tuning entry cannot select a faction profile"},
        {R"({"schema_version": 2})", "npc.ai.schema_version: expected an AI object with schema version 1; using safe defaults"},
        {R"({"traits": {"luck": 1}})", "npc.ai.traits.luck: unknown trait"},
        {R"({"traits": {"patience": [0.7, 0.3]}})", "npc.ai.traits.patience: expected a number or ordered two-number range in [0,1]"},
        {R"({"personality_pool": [{"id": "a", "weight": 0, "traits": {}}]})", "npc.ai.personality_pool[0].weight: expected a positive finite number"},
        {R"({"personality_pool": [{"id": "a", "weight": 1, "traits": {}}, {"id": "a", "weight": 1, "traits": {}}]})",
            "npc.ai.personality_pool[1].id: expected a unique nonempty string"},
        {R"({"weapon_overrides": {"rifle": {"routines": {}}}})", "npc.ai.weapon_overrides.rifle.routines: unknown weapon tuning group"},
        {R"({"covering_fire": {"reserve_rounds": 8}})", "covering_fire: minimum exceeds maximum; using safe group"},
        {R"({"spacing": {"near_ratio": 1.3}})", "spacing: expected near < far and minimum distances <= maximum move; using safe group"},
        {R"({"abandonment": {"enabled": true}})", "abandonment.enabled: voluntary abandonment is enabled only for hunter and bandit profiles"},
    };
    // clang-format on
    for (const auto& [block, complaint] : cases) {
        // Copied into a string so that a failure prints the block's text.
        CAPTURE(std::string(block));
        // The weapon type is given as rifle because one of the rows makes its mistake inside the
        // overrides for rifles.
        const ai::resolved_profile profile = resolve("", block, "rifle");
        // Compares the whole text, so a second complaint caused by the same mistake would fail as
        // well.
        CHECK(ai::audit_record{.diagnostics = profile.diagnostics}.text() == complaint);
        CHECK(profile.valid == (*complaint == 0));
        // Whatever the row got wrong, nothing of it may get through. The row that asks for 8
        // reserve rounds still ends with the built-in 3.
        CHECK(profile.config.personality_pool.empty());
        CHECK_FALSE(profile.config.abandonment.enabled);
        CHECK(profile.config.covering_fire.reserve_rounds == 3);
    }
}

TEST_CASE("later layers win key by key, and a bad value falls to the built-in one")
{
    // Four layers touch the shots of a peek here: the built-in value, _defaults, _weapons, and the
    // hunter's own weapon_overrides.
    const char* const registry = R"({
        "_defaults": {"peek": {"shots": 4, "fire_chance": 0.1}, "pursuit": {"tracking_seconds": 1, "tracking_expert_scale": 0.5}},
        "_weapons": {"sniper": {"peek": {"shots": 1}, "pursuit": {"sniper_chase_chance": 0.2}}},
        "hunter": {"training": "master", "abandonment": {"enabled": true}, "weapon_overrides": {"smg": {"peek": {"shots": 9}}}},
        "boss_x": {"training": "master"}})";
    const char* const hunter = R"({"profile": "hunter"})";
    // A rifle has no entry of its own, so the 4 from _defaults stands. The sniper entry in
    // _weapons lowers it to 1, and the hunter's own override for smg raises it to 9.
    CHECK(resolve(registry, hunter, "rifle").config.peek.shots == 4);
    CHECK(resolve(registry, hunter, "sniper").config.peek.shots == 1);
    CHECK(resolve(registry, hunter, "smg").config.peek.shots == 9);
    // The sniper key is written as sniper_chase_chance in the file but arrives in chase_chance
    // once the weapon is a sniper.
    CHECK(resolve(registry, hunter, "sniper").config.pursuit.chase_chance == 0.2);
    CHECK(resolve(registry, hunter).config.abandonment.enabled);
    // Both blocks name a profile, and the later argument wins.
    CHECK(ai_profile_resolve(json(registry), json(hunter), json(R"({"profile": "boss_x"})"), {}, 1).config.profile == "boss_x");

    const ai::profile_config spoilt = resolve(registry, R"({"peek": {"shots": 0}})").config;
    // The bad 0 falls back to the built-in 3 and not to the 4 from _defaults, while the fire
    // chance beside it keeps its registry value.
    CHECK(spoilt.peek.shots == 3);
    CHECK(spoilt.peek.fire_chance == 0.1);
    const ai::profile_config wiped = resolve(registry, R"({"profile": "hunter", "schema_version": 2})").config;
    // A wrong schema version throws away the tuning of the other layers too: training is rookie
    // instead of the hunter's master, and the fire chance is the built-in 0.7 instead of 0.1. The
    // profile's name survives.
    CHECK(wiped.profile == "hunter");
    CHECK(wiped.training == training_tier::rookie);
    CHECK(wiped.peek.fire_chance == 0.7);

    const ai::profile_config lowered = resolve(registry, hunter, "", 2).config;
    CHECK(lowered.training == training_tier::expert);
    // The scale follows the lowered tier: 1 second times the expert scale of 0.5.
    CHECK(lowered.pursuit.tracking_seconds == 0.5);
    // The same two steps leave this profile at master, so lowering doesn't apply to every profile.
    CHECK(resolve(registry, R"({"profile": "boss_x"})", "", 2).config.training == training_tier::master);
    CHECK(resolve(registry, R"({"training": "intermediate"})", "", 2).config.training == training_tier::rookie);
}

TEST_CASE("styles are drawn by weight, and an NPC's own traits win over its style")
{
    const value registry = json(R"({"safe_human": {"personality_pool": [
        {"id": "shy", "weight": 1, "traits": {"aggression": [0, 0.2], "patience": 1}},
        {"id": "bold", "weight": 3, "traits": {"aggression": [0.8, 1], "patience": 1}}]}})");
    int shy = 0;
    // The factor spreads the seeds out. The largest, 400 * 100003 = 40001200, is well below the
    // generator's modulus, so they are all valid and differ from one another.
    for (int npc = 1; npc <= 400; ++npc) {
        const auto drawn =
            ai_profile_resolve(registry, {}, json(R"({"traits": {"patience": 0.3}})"), {}, npc * 100003).personality;
        shy += drawn.style == "shy";
        // The two aggression ranges don't overlap, so the trait alone tells which style was drawn.
        CHECK((drawn.traits.aggression <= 0.2) == (drawn.style == "shy"));
        // Both styles set patience to 1, so 0.3 can have come from nowhere but the NPC's own
        // block.
        CHECK(drawn.traits.patience == 0.3);
    }
    // Weights 1 and 3 give shy a quarter of 400, which is 100. The tolerance is relative and lets
    // through roughly 80 to 125.
    CHECK(shy == doctest::Approx(100).epsilon(0.2));
}

TEST_CASE_FIXTURE(running_game, "a mod's patch changes what it names, or is skipped whole with a line in the log")
{
    enter_menu();
    // The data has to be free of complaints to begin with, so that a complaint further down must
    // come from the patch.
    REQUIRE(ai_profile_validate_registry(ai_profile_data()).text() == "");
    const std::string shipped = json_write_compact(ai_profile_data());
    // Collects 256 ignorable entries, "_0" to "_255", to go over the limit on number alone. The
    // closing brace is left for the place where the text is used.
    std::string crowd = "{";
    for (int note = 0; note < 256; ++note)
        crowd += (note ? ", \"_" : "\"_") + std::to_string(note) + "\": 0";

    // clang-format off
    const std::pair<std::string, const char*> refused[] = {
        {"{", "(line 1"},
        {"[]", "expected version 0, usage ai_profiles and data object"},
        {patch("[]"), "expected version 0, usage ai_profiles and data object"},
        {patch(R"({"_n": [[[[[[[[1]]]]]]]]})"), "AI patch exceeds maximum nesting"},
        {patch(R"({"bandit": {"peek": {"shots": 9, "a\nb": 1}}})"), "bandit/: profiles.bandit.peek.ab: unknown field"},
        {patch(R"({"_weapons": {"bow": {"peek": {"shots": 0}}}})"), "/bow: weapons.bow.peek.shots"},
        {patch(R"({"hunter": {"weapon_overrides": {"": {}}}})"), "weapons: empty weapon type"},
        {patch(crowd + "}"), "registry: too many profiles or weapon types"},
    };
    // clang-format on
    for (const auto& [file, reason] : refused) {
        // Emptied for each file, so that a size of 1 means this file left exactly one line.
        log.clear();
        ai_profiles_apply_mod_file("Rats", json_parse(file));
        REQUIRE(log.size() == 1);
        CHECK(log[0].starts_with("AI tuning mod Rats skipped: "));
        CHECK(log[0].c_str() == doctest::Contains(reason));
        // Compares the whole registry, because a patch may be partly good: the one for bandit has
        // valid shots of 9 next to an unknown key, and not even the 9 may stay.
        CHECK(json_write_compact(ai_profile_data()) == shipped);
    }

    // Comes after the refused files because it changes the registry for good, and they are
    // compared with the shipped text.
    CHECK(ai_profile_apply_mod_json(json(patch(R"({"hunter": {"pursuit": {"max_distance_px": 800}}})"))).valid);
    const ai::profile_config hunter = ai_profile_resolve(ai_profile_data(), {}, json(R"({"profile": "hunter"})"), {}, 1).config;
    CHECK(hunter.pursuit.max_distance_px == 800);
    // The patch doesn't mention this setting. That it is still on shows that the patch was merged
    // into the hunter's entry and didn't replace it.
    CHECK(hunter.hunter.enabled);
}
