// The roaming file, the mods' patches to it, and the raids that are drawn from it.

#include <doctest/doctest.h>

#include "core/json.h"
#include "looter.h"

#include "ai/roaming/file_checks.h"
#include "ai/roaming/roaming_file.h"
#include "ai/roaming/roaming_start.h"
#include "ai/roaming/templates.h"
#include "core/files.h"
#include "foundation/save_files.h"
#include "quests/quest_state.h"

#include <set>

namespace {

// Joins the text before parsing, so data may be broken JSON; the result then carries the failure
// to ai_roaming_apply_mod_file().
json_result file_with(const std::string& data) { return json_parse(R"({"usage": "roaming", "data": )" + data + "}"); }

ai::name_list groups_with(const std::string& spawning, const char* map = "forest")
{
    // Drops the patch of an earlier call. Otherwise a patch with initial_groups at 0 would still
    // leave the calls that follow it without groups.
    ai_roaming_mod_autoload();
    REQUIRE(ai_roaming_apply_mod_file("Test", file_with(R"({"spawning": )" + spawning + "}")));
    ai_roaming_reset();
    return ai_roaming_choose_initial_groups(map);
}

}

TEST_CASE_FIXTURE(
    looter, "the game's own file is sound, gives every map quiet raids and busy ones, and keeps the war out of the city")
{
    const value data = json_read(ai::roaming_file).content["data"];
    CHECK(ai_roaming_data_problems(data).empty());
    for (const record::member& entry : data["spawning"]["templates"].as_record()->members())
        CHECK_MESSAGE(ai_roaming_template_can_be_created(ai_roaming_template(entry.name.view())), entry.name.str());

    for (const area_id area :
        {area_id::forest, area_id::makeshift_camp, area_id::industrial_area, area_id::swamp, area_id::mall, area_id::city}) {
        CAPTURE(int(area));
        // A sorted set: its first element is the quietest of the 80 raids, its last the busiest.
        // The test asks for at least one raid with 8 groups or fewer and one with 15 or more on
        // each map.
        std::set<std::size_t> sizes;
        for (int raid = 0; raid < 80; ++raid) {
            ai_roaming_reset();
            const ai::name_list groups = ai_roaming_choose_initial_groups(ai_roaming_map_name(area));
            sizes.insert(groups.size());
            REQUIRE(ai_roaming_state().arrivals);
            // The comparison on the right is worth 1 at the makeshift camp and 0 elsewhere, so the
            // boss is there exactly once and nowhere else. With a weight of 0 he can't arrive
            // later either.
            CHECK(std::ranges::count(groups, "boss_arman") == (area == area_id::makeshift_camp));
            CHECK(std::ranges::count(groups, "watcher_1") == 0);  // they come with two quests
            CHECK(ai_roaming_weight_of(ai_roaming_state().arrival_weights, "boss_arman") == 0);
        }
        CHECK(*sizes.begin() <= 8);
        CHECK(*sizes.rbegin() >= 15);
    }
    ai_roaming_reset();
    CHECK(ai_roaming_choose_initial_groups(ai_roaming_map_name(area_id::power_plant)).empty());

    // With this quest in a slot the numbers are exact: 20 groups in the forest, 12 in the city,
    // still none at the power plant.
    quest_slots()[0].id = "the_war_ga";
    for (const auto& [area, groups] : {std::pair{area_id::forest, 20}, {area_id::city, 12}, {area_id::power_plant, 0}})
        CHECK(std::ssize(ai_roaming_choose_initial_groups(ai_roaming_map_name(area))) == groups);
}

TEST_CASE_FIXTURE(looter, "a patch of the wrong shape is skipped whole, and the log says where it is wrong")
{
    // clang-format off
    const std::pair<const char*, const char*> cases[] = {
        {"[]", "the file could not be read as a roaming file"},
        {"{", "the file could not be read as a roaming file"},
        {R"({"_": [[[[[[[[1]]]]]]]]})", "the file is nested more than 8 levels deep"},
        {R"({"continuous_roaming": {"rest_seconds_max": 99, "sp\need": 1}})", "continuous_roaming.speed is not a known setting"},
        {R"({"continuous_roaming": {"trip_distance_max_px": "far"}})", "continuous_roaming.trip_distance_max_px must be a number, not below 0"},
        {R"({"continuous_roaming": {"loot": {"priority": 3}}})", "continuous_roaming.loot.priority must be a list of names"},
        {R"({"continuous_roaming": {"loot": {"factions": {"Bandits": {"budget_bonus": -101, "take_other_calibers": 1}}}}})",
            "continuous_roaming.loot.factions.Bandits.budget_bonus must be a number, not below -100; "
            "continuous_roaming.loot.factions.Bandits.take_other_calibers must be true or false"},
        {R"({"spawning": []})", "spawning must be an object"},
        {R"({"spawning": {"templates": {"wolf_1": {"members": 21}}}})", "spawning.templates.wolf_1.members must be a number, not below 1 and not above 20"},
        {R"({"spawning": {"templates": {"x": {}}}})", R"(spawning.templates.x needs either "object" or "npc_id" (one of them, as text))"},
        {R"({"spawning": {"maps": {"city": {"forced_first_group": 1}}}})", "spawning.maps.city.forced_first_group must be a template name"},
        {R"({"spawning": {"raid_characters": {"x": {"pairs": [["a"]]}}}})", "spawning.raid_characters.x.pairs must be a list of pairs of template names"},
    };
    // clang-format on
    const double rest = ai_roaming_config_load().rest_seconds_max;
    // A message gives the path to the wrong value. In the case with the key sp\need the JSON
    // escape is a line break, which the log leaves out, hence speed.
    for (const auto& [data, reason] : cases) {
        CHECK_FALSE(ai_roaming_apply_mod_file("Rats", file_with(data)));
        CHECK(log.back() == std::string("Roaming mod Rats skipped: ") + reason);
    }
    // One of the patches sets rest_seconds_max to 99 beside an unknown key; the good value must
    // not get through on its own.
    CHECK(ai_roaming_config_load().rest_seconds_max == rest);

    REQUIRE(
        ai_roaming_apply_mod_file("Rats", file_with(R"({"continuous_roaming": {"_note": 1, "noise_motive_weights": {"patient": 0},
        "loot": {"max_item_weight": 2, "factions": {"Bandits": {"budget_bonus": 2}}}}})")));
    // The patch is laid over what was there: patient drops to 0 while aggressive keeps its 40.
    // Bandits get the weight limit of 2 from the common loot settings and keep
    // take_other_calibers, which the patch doesn't mention.
    const ai::roaming_config patched = ai_roaming_config_load();
    CHECK(ai_roaming_weight_of(patched.noise_motive_weights, "patient") == 0);
    CHECK(ai_roaming_weight_of(patched.noise_motive_weights, "aggressive") == 40);
    const ai::loot_rule_set& bandits = patched.loot.factions.at("Bandits");
    CHECK((bandits.budget_bonus == 2 && bandits.take_other_calibers && bandits.max_item_weight == 2));
}

TEST_CASE_FIXTURE(looter, "a flaw in the game's own file costs only that value")
{
    const std::string path = db_path("roaming.json");
    CHECK(ai_roaming_config_load(path).spawning.is_undefined());
    // Two values of the wrong type around one good one. Unlike a mod's patch, the file isn't
    // refused as a whole: the bad ones fall back to their defaults and the 5 is kept.
    write_file(path, R"({"usage": "roaming", "data": {"continuous_roaming":
        {"trip_distance_max_px": "far", "trip_distance_min_px": 5, "loot": {"priority": 3}}}})");
    const ai::roaming_config config = ai_roaming_config_load(path);
    CHECK(log.back() == R"(Roaming: wrong value type for "trip_distance_max_px", using the default)");
    CHECK(config.trip_distance_max_px == 6000);
    CHECK(config.trip_distance_min_px == 5);
    CHECK(config.loot.rules.priority.front() == "weapon");
}

TEST_CASE_FIXTURE(looter, "counts, presets and characters shape the first groups, within bounds")
{
    // Turns off the quiet and busy presets, which would otherwise change the number of groups from
    // raid to raid.
    const auto forest = [](const std::string& entry) {
        return R"({"maps": {"farm": )" + entry + R"(}, "preset_weights": {"quiet": 0, "busy": 0}})";
    };
    const auto groups = [&](const std::string& entry) { return groups_with(forest(entry), "farm"); };
    // A count of 0 goes before the forced group, and no arrivals are planned either.
    CHECK(groups(R"({"initial_groups": 0, "forced_first_group": "wolf_1"})").empty());
    CHECK_FALSE(ai_roaming_state().arrivals);
    CHECK(groups(R"({"forced_first_group": "wolf_1"})") == ai::name_list{"wolf_1"});
    // The forced watcher_1 is left out, and the boss comes once although he is the only name to
    // draw from.
    CHECK(groups(R"({"forced_first_group": "watcher_1", "weights": {"boss_arman": 1}})") == ai::name_list{"boss_arman"});
    // An absurd count is cut to 200.
    CHECK(groups(R"({"initial_groups": 1e9, "weights": {"wolf_1": 1}})").size() == 200);

    CHECK(groups(R"({"weights": {"wolf_1": 1}, "character_weights": {"feud": 1}})").size() == 12);
    CHECK(ai_roaming_state().character_name == "standard");  // none of its pairs is on this map
    // The feud finds a pair on this map and triples the weight: bandit_1 goes from 2 to 6.
    groups(R"({"weights": {"loner_1": 1, "bandit_1": 2}, "character_weights": {"feud": 1}})");
    CHECK(ai_roaming_state().character_detail == "loner_1 vs bandit_1");
    CHECK(ai_roaming_weight_of(ai_roaming_state().arrival_weights, "bandit_1") == 6);

    // The template can't be created, so no group comes of it; the log says so once, not once a
    // draw.
    CHECK(groups_with(R"({"templates": {"x": {"object": "solid"}}, "maps": {"farm": {"weights": {"x": 1}}}})", "farm").empty());
    CHECK(std::ranges::count(log, R"(Roaming: template "x" names an object or NPC that does not exist)") == 1);
}
