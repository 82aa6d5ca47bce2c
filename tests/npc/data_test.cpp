/*
 * Runs NPC definitions through the two ways they can enter the game and checks what the getters,
 * the log and the return values say afterwards. The game's own route is gamedata_load followed by
 * npc_data_validate, which throws on a fault; the mod route is npc_data_mod_load_file, which logs
 * a fault and returns how many entries it took. The fixture starts a game at the menu and writes
 * small JSON files for either route. Records and log lines pile up within a case, so the order of
 * its steps matters.
 */
#include "ai/profile/registry.h"
#include "core/files.h"
#include "core/json.h"
#include "engine/graphics/sprites.h"
#include "modder.h"
#include "npc/actors/npc_setup.h"
#include "npc/data/ammo_drops.h"
#include "npc/data/npc_database.h"
#include "npc/data/npc_definitions.h"
#include "npc/data/npc_mod_data.h"
#include "npc/data/npc_names.h"
#include "quests/factions.h"
#include "running_game.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

namespace {

struct npc_files : running_game {
    npc_files() { enter_menu(); }

    // The data is pasted in as raw JSON, so callers pass a whole object, braces included. The
    // usage serves both as file name and as "usage" field, so a second call with the same usage
    // reuses the same path.
    std::string write(const std::string& usage, const std::string& data, int version = 1) const
    {
        const std::string path = folder + "/" + usage + ".json";
        create_folder(folder);
        write_file(path, R"({"version": )" + std::to_string(version) + R"(, "usage": ")" + usage + R"(", "data": )" + data + "}");
        return path;
    }
    // Gives back the loader's count of accepted entries, so 0 means that nothing was taken.
    int load_as_mod(const std::string& usage, const std::string& data, int version = 1) const
    {
        write(usage, data, version);
        return npc_data_mod_load_file("lamp", folder, usage + ".json", usage);
    }
    // Searches the whole log, not just the lines of the latest load, so a check that something was
    // not logged has to come before the step that logs it.
    bool logged(const std::string& text) const
    {
        return std::ranges::any_of(log, [&](const std::string& line) { return line.find(text) != line.npos; });
    }

    // Initialised before the constructor body, as is the member below, so both are in place when
    // enter_menu runs.
    const std::string folder = file_root_path(file_root::save) + "lamp";
    const modder mods;  // reports of mistakes go into its own folder
};

}

TEST_CASE_FIXTURE(npc_files, "a faulty definition stops the game when it is ours, and is skipped when it is a mod's")
{
    // clang-format off
    constexpr std::pair<const char*, const char*> faults[] = {
        {R"({"hp": 5})",                                                R"("npc_preset": expected a named preset or no_preset)"},
        {R"({"npc_preset": "no_preset"})",                              R"("name": required field has no preset to inherit from)"},
        {R"({"npc_preset": "elf"})",                                    R"("npc_preset": unknown preset elf)"},
        {R"({"npc_preset": "human", "hp": [1]})",                       R"("hp": this getter does not sample pools)"},
        {R"({"npc_preset": "human", "arma": []})",                      R"("arma": pool must not be empty)"},
        {R"({"npc_preset": "human", "arma": [{}]})",                    R"("arma": pool entries must be scalar values)"},
        {R"({"npc_preset": "human", "hp": null})",                      R"("hp": expected a scalar value or supported pool, not null/object)"},
        {R"({"npc_preset": "human", "recoil_radius_decrease": 1})",     R"("recoil_radius_decrease": belongs in general.shared only)"},
        {R"({"npc_preset": "human", "ai": 1})",                         R"("ai": expected an object; omit it to inherit)"},
        {R"({"npc_preset": "human", "state_alert": "dancing"})",        R"("state_alert": unknown state dancing)"},
        {R"({"npc_preset": "human", "damage_reduction_from_npcs": 2})",
            R"("damage_reduction_from_npcs": expected a number from 0 to 1; omit it to inherit)"},
    };
    // clang-format on
    for (const auto& [entry, message] : faults) {
        // Wraps the fault as one named entry, for instance {"odd": {"hp": 5}}.
        const std::string data = R"({"odd": )" + std::string(entry) + "}";
        CHECK(load_as_mod("npc", data) == 0);
        CHECK(logged(R"(NPC mod lamp: "npc" entry "odd" skipped: field )" + std::string(message)));
        CHECK_FALSE(npc_get_exists("odd"));

        // The same data now takes the game's own route. CHECK_THROWS_WITH compares the entire
        // text, so the path and the trailing line break and space must match too.
        const std::string path = write("npc", data), fatal = "NPC data \"" + path + "\", entry \"odd\", field " + message + "\n ";
        // Both steps sit in one callable because the macro takes a single expression, and the
        // throw may come from either of them.
        const auto load = [&] {
            gamedata_load(path);
            npc_data_validate();
        };
        CHECK_THROWS_WITH(load(), fatal.c_str());
        // A load that throws can leave its record behind, and the next round expects "odd" not to
        // exist.
        gamedata("npc").records->erase("odd");
    }
}

TEST_CASE_FIXTURE(npc_files, "a person without a profile is named in the log, and none of ours is")
{
    // Must precede the load below, which adds a complaint of its own.
    CHECK_FALSE(logged("will stand still"));
    // A missing profile is only reported: the entry still counts as loaded.
    CHECK(
        load_as_mod("npc", R"({"statue": {"npc_preset": "beast", "faction": "Loners", "state_patrol": "human_general"}})") == 1);
    CHECK(logged("NPC \"statue\""));
}

TEST_CASE_FIXTURE(npc_files, "friend and foe are told apart by their clothes")
{
    // Maps each look to the first faction seen wearing it.
    std::map<std::string, faction_id> sides;
    for (const key id : gamedata("npc").ids) {
        const faction_id side = npc_get_faction(id);
        if (npc_get_preset(id) != "human" || side == factions::all_enemy)  // among these are a spy and a renegade
            continue;
        // Armour and look may be drawn at random, so one draw could miss a clash. Twenty make it
        // likely to show, not certain.
        for (int draw = 0; draw < 20; ++draw) {
            const std::string& look = sprite_name(npc_set_sprite_idle(id, npc_get_armor(id)));
            // emplace keeps an existing entry and returns it, so a look first seen on one faction
            // and later on another compares unequal here.
            CHECK_MESSAGE(sides.emplace(look, side).first->second == side, id.str(), " in ", look);
        }
    }
}

TEST_CASE_FIXTURE(npc_files, "a mod's profile values leave nobody standing still, or it is told")
{
    // Those who hold a line fire long bursts. Their profile and the shorter longest burst would not fit together.
    CHECK(load_as_mod("npc_preset", R"({"human": {"hp": 150, "ai": {"firing": {"burst_max_seconds": 2}}}})") == 0);
    // One misfit refuses the entire entry, although its hp alone is no fault.
    CHECK(logged(R"(lamp: "npc_preset" entry "human" skipped: field "ai": NPC ")"));
    for (const key id : npc_get_ids())
        CHECK_MESSAGE(ai_profile_diagnostics(npc_get_ai_preset(id), npc_get_ai_override(id)) == "", id.str());
    // Lowering the shortest burst to 1 along with the longest to 2 keeps the pair in order for
    // those who inherit both.
    CHECK(load_as_mod("npc_preset", R"({"human": {"ai": {"firing": {"burst_min_seconds": 1, "burst_max_seconds": 2}}}})") == 1);

    CHECK(load_as_mod("npc", R"({"bandit_rookie": {"hp": 90}})") == 1);
    CHECK_FALSE(logged("will stand still with"));
    // A fault confined to one weapon's override is reported, yet the entry is accepted.
    CHECK(load_as_mod(
              "npc", R"({"marksman": {"npc_preset": "human", "ai": {"weapon_overrides": {"sniper": {"peek": {"shots": 99}}}}}})")
        == 1);
    CHECK(logged(R"("marksman" will stand still with some guns: npc.ai.weapon_overrides.sniper.peek.shots)"));
}

TEST_CASE_FIXTURE(npc_files, "a mod may change a preset together with somebody whom the preset alone wouldn't fit")
{
    const char* const preset = R"({"human": {"ai": {"firing": {"burst_max_seconds": 2}}}})";
    CHECK(load_as_mod("npc_preset", preset) == 0);
    // Only written, not loaded: the preset loader has to take the npc.json beside it into account
    // by itself.
    write("npc", R"({"green_army_quest_swamp": {"hp": null, "ai": {"firing": {"burst_min_seconds": 1}}}})");
    CHECK(load_as_mod("npc_preset", preset) == 0);  // as that entry will be refused
    const char* const soldier = R"({"green_army_quest_swamp": {"ai": {"firing": {"burst_min_seconds": 1}}}})";
    write("npc", soldier);
    CHECK(load_as_mod("npc_preset", preset) == 1);
    CHECK(load_as_mod("npc", soldier) == 1);
    const key id("green_army_quest_swamp");
    CHECK(ai_profile_diagnostics(npc_get_ai_preset(id), npc_get_ai_override(id)) == "");
}

TEST_CASE_FIXTURE(npc_files, "values come from the NPC, its preset and the labels, whichever file is read first")
{
    // Read before the labels "tough" and "mixed" exist, so they can't be resolved until both files
    // are in.
    gamedata_load(write("npc", R"({"ogre": {"npc_preset": "human", "hp": "tough", "armor": "mixed"}})"));
    gamedata_load(write(
        "npc_preset", R"({"general": {"aliases": {"hp": {"tough": 900}, "armor": {"mixed": ["armor_bandit_1", "armor_loner_0"]}},
        "shared": {"alert_visual_distance_h": 1, "recoil_crosshair_speed": 2, "recoil_crosshair_speed_max": 3,
        "recoil_radius_decrease": 4}}})"));
    npc_data_validate();
    CHECK(npc_get_hp("ogre") == 900);
    // The entry names no faction, so this one comes from the human preset.
    CHECK(npc_get_faction("ogre") == factions::loners);
    CHECK(npc_get_recoil_radius_decrease() == 4);
    std::set<std::string> worn;
    // If both armours are equally likely, 40 draws miss one of them about once in 2^39 runs.
    for (int i = 0; i < 40; ++i)
        worn.insert(npc_get_armor("ogre").str());
    CHECK(worn == std::set<std::string>{"armor_bandit_1", "armor_loner_0"});

    // Passes validation, since the missing values are only noticed when a getter asks for them.
    gamedata_load(write("npc", R"({"raw": {"npc_preset": "no_preset", "hp": "{use_preset}"}})", 0));
    npc_data_validate();
    CHECK_THROWS_WITH(npc_get_hp("raw"), "NPC \"raw\" has {use_preset} on hpbut has no_preset as preset\n ");
    CHECK_THROWS_WITH(npc_get_power("raw"), "NPC \"raw\" has no .power data\n ");
    CHECK_THROWS_WITH(npc_get_hp("elf"), "NPC \"elf\" not recognised\n ");
}

TEST_CASE_FIXTURE(npc_files, "mods patch, copy and write definitions")
{
    CHECK(npc_get_hp("bandit_rookie") == 70);
    // Three of the five keys count: "_note" is no definition, and "orphan" copies from "later",
    // which is only defined after it.
    CHECK(load_as_mod("npc", R"({"_note": 1, "bandit_rookie": {"hp": 250, "ai": {"training": "master"}},
        "twin": {"copy_from": "barman"}, "orphan": {"copy_from": "later"}, "later": {"npc_preset": "human"}})")
        == 3);
    CHECK(npc_get_hp("bandit_rookie") == 250);
    // The patch named only "training", so nested objects are merged rather than replaced.
    CHECK(npc_get_ai_override("bandit_rookie")["profile"].text() == "bandit");
    CHECK(npc_get_speaker_id("twin", true) == "no_speaker");
    CHECK(npc_get_ids().back() == "later");
    CHECK(logged(R"(copy_from names "later", which does not exist)"));
    CHECK(load_as_mod("npc_preset", R"({"general": {}})") == 0);
    // "twin" exists by now and the field is valid, which leaves the version as the only reason for
    // refusal.
    CHECK(load_as_mod("npc", R"({"twin": {"hp": 1}})", 0) == 0);
    CHECK(logged("needs version 1"));

    CHECK(__npc_data_write("twin", key("hp"), 12));
    CHECK_FALSE(__npc_data_write("twin", key("hp"), value()));
    CHECK_FALSE(__npc_data_write("twin", key("state_patrol"), "dancing"));
    CHECK_FALSE(__npc_data_write("twin", key("npc_preset"), "no_preset"));
    CHECK_FALSE(__npc_data_copy("triplet", "elf"));
    CHECK(__npc_data_copy("triplet", "twin"));
    // The 12 written above, which shows that a copy takes the record's current values.
    CHECK(npc_get_hp("triplet") == 12);

    // A deep copy, so that the edits below don't reach the preset that others inherit from.
    const value unarmed = deep_copy(gamedata("npc_preset").records->get("resident"));
    unarmed.as_record()->set("npc_preset", "no_preset");
    unarmed.as_record()->erase("attachment_value");
    CHECK(load_as_mod("npc", R"({"monk": )" + json_write_compact(unarmed) + "}") == 1);
    CHECK_FALSE(__npc_data_write("monk", key("arma"), "ak_74"));  // the draw of its attachments would stop the game

    // This file would load from its own folder; only the link leading out of "inner" makes the
    // difference.
    const std::string outside = write("npc", R"({"twin": {"hp": 1}})");
    create_folder(folder + "/inner");
    std::filesystem::create_symlink(outside, folder + "/inner/npc.json");
    CHECK(npc_data_mod_load_file("inner", folder + "/inner", "npc.json", "npc") == 0);
}

TEST_CASE_FIXTURE(npc_files, "names are filled in, and better people carry better cartridges")
{
    __npc_data_write("bandit_rookie", key("name"), "{bandit}/{bandit}/{Watcher}");
    const std::string name = npc_generate_name("bandit_rookie");
    const std::string first = name.substr(0, name.find('/'));
    CHECK(name.starts_with(first + "/" + first + "/0"));
    // Two slashes and six characters for the last part make the 8, and both {bandit} parts must
    // have come out alike.
    CHECK(name.size() == 2 * first.size() + 8);

    CHECK(npc_get_ammo_drop("ammo_762x39", "hunter_master") == "ammo_762x39_bp");
    CHECK(npc_get_ammo_drop("ammo_762x39", "bandit_expert") == "ammo_762x39");
    // Here even the calibre changes, not just the grade.
    CHECK(npc_get_ammo_drop("ammo_762x39", "rotking") == "ammo_762x25_chemical");
    CHECK(npc_get_ammo_drop(no_item, "bandit_master") == no_item);
}
