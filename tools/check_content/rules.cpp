/*
 * Holds the tables that tie words to the names they refer to, and hands them out as spans. Source
 * rows say where the names of a kind come from; word, call and field rows give a found word its
 * kind; picture rows derive the name of a sprite, and exception rows let single words pass. The
 * tables last as long as the program, so a span may be kept. Kinds are compared as plain text and
 * must be spelt alike in all tables: a misspelt one has no list and is only counted as unchecked.
 */
#include "rules.h"

namespace {

// clang-format off
constexpr source_rule sources[] = {
    {"sprite", holder::json_members, "art/sprites.json", "sprites"},
    {"sound", holder::json_members, "sounds/sounds.json", ""},
    {"screen", holder::files, "ZU_vuvudad/ui", ".ui"},
    {"text", holder::csv_column, "ZU_vuvudad/texts/english.csv", "Descriptor"},
    {"template", holder::json_members, "template_index.json", "building_index"},
};
// clang-format on

// clang-format off
constexpr word_rule words[] = {
    {"s_", "", "sprite"},
    {"spr_", "", "sprite"},
    {"ts_", "", "sprite"},
    {"snd_", "", "sound"},
    {"r_b_", "", "template"},
    {"", ".ui", "screen"},
    {"fonts/", "", "file"},
    {"", ".json", ""},                   // or they look like the keys of texts
    {"", ".dat", ""},
    {"", ".txt", ""},
    {"", ".csv", ""},
    {"", ".png", ""},
    {"", ".", ""},                       // the rest of the name is added while the game runs
    {"", "_", ""},
};
// clang-format on

// clang-format off
constexpr call_rule calls[] = {
    {"language_get_string", "text"},
    {"Translate", "text"},
    {"class_loot", "item"},
    {"item_find", "item"},
    {"item_get", "item"},
    {"item_get_name", "item"},
    {"ItemDraw", "item"},
    {"ItemGetName", "item"},
    {"inventory_add_item", "item"},
    {"inventory_and_stash_remove_item", "item"},
    {"inventory_check_for_space", "item"},
};
// clang-format on

// clang-format off
constexpr field_rule fields[] = {
    {"item", "basic.category", "item_categories"},
    {"item", "weapon.type", "weapon_types"},
    {"item", "weapon.type_effective_range", "weapon_glance_stats"},
    {"item", "weapon.type_effective_range_recoil", "weapon_glance_stats"},
    {"item", "weapon.caliber", "caliber"},
    {"item", "weapon.ammo", "item"},
    {"item", "weapon.mods.*.default_id", "item"},
    {"item", "weapon.mods.*.default_id", "item"},
    {"item", "weapon_mod.position.*", "mod_positions"},
    {"item", "weapon_mod.weapon_id.*", "item"},
    {"item", "ammo.caliber", "caliber"},
    {"item", "ammo.eff_range", "weapon_glance_stats"},
    {"item", "repair.caliber.*", "caliber"},
    {"item", "container.item_id", "item"},
    {"item", "cassette.radio_track_id", "radio_music"},

    {"npc", "npc_preset", "npc_preset"},
    {"npc", "speaker_id", "speakers"},
    {"npc", "trader_id", "traders"},
    {"npc", "arma", "item"},
    {"npc", "arma.*", "item"},
    {"npc", "armor", "item"},
    {"npc", "armor.*", "item"},
    {"npc", "backpack", "item"},
    {"npc", "backpack.*", "item"},
    {"npc", "chest_dropped", "chests"},
    {"npc", "chest_dropped.*", "chests"},
    {"npc", "ai.profile", "ai_profiles"},
    {"npc_preset", "speaker_id", "speakers"},
    {"npc_preset", "trader_id", "traders"},
    {"npc_preset", "arma", "item"},
    {"npc_preset", "arma.*", "item"},
    {"npc_preset", "armor", "item"},
    {"npc_preset", "armor.*", "item"},
    {"npc_preset", "backpack", "item"},
    {"npc_preset", "backpack.*", "item"},
    {"npc_preset", "chest_dropped", "chests"},
    {"npc_preset", "chest_dropped.*", "chests"},
    {"npc_preset", "ai.profile", "ai_profiles"},

    {"chests", "sound_type", "chest_sounds"},
    {"chests", "items.*.item", "item"},
    {"chests", "special_items.*.item", "item"},
    {"traders", "items.*.item", "item"},
    {"loadouts", "items.*.id", "item"},

    {"skills_masteries", "arr.*.mastery_skill", "skills"},
    {"skills_masteries", "arr.*.skill", "skills"},
    {"skills_gun_passives", "*.type", "weapon_types"},
    {"skills_gun_passives", "*.skill", "skills"},
    {"skills_gun_passives", "*.passives.*.stat", "skills_gun_passives weapon_mastery_stats"},
    {"weather", "*.pool.*.id", "weather type"},

    {"languages", "*.csv", "file"},
    {"languages", "*.font", "file"},
    {"index", "*", "file"},
};
// clang-format on

constexpr picture_rule pictures[] = {
    {"weather type", "s_weather_"},
    {"weather type", "s_weather_pda_"},
};

// clang-format off
constexpr exception_rule exceptions[] = {
    {"item", "no_item"},
    {"item", "no_weapon"},
    {"speakers", "no_speaker"},
    {"traders", "no_trader"},
    {"npc_preset", "no_preset"},
    {"npc_preset", "general"},
    {"sprite", "s_idle"},                // fields of armour
    {"sprite", "s_run"},
    {"sprite", "s_dead"},
};
// clang-format on

}

// A kind that other tables use needs a row here or records in the game data, or its names aren't
// checked.
std::span<const source_rule> source_rules() { return sources; }
// The order matters: "snd_walk_" fits both "snd_" and the last row, "_". As "snd_" stands first,
// the word is checked as a sound; with "_" before it, the word would be passed over.
std::span<const word_rule> word_rules() { return words; }
// Function names are compared whole, so "item_get" doesn't cover "item_get_name", which has its
// own row.
std::span<const call_rule> call_rules() { return calls; }
// A path must fit in full. That is why "arma" and "arma.*" are separate rows: the first takes a
// single text, the second the elements of a list.
std::span<const field_rule> field_rules() { return fields; }
// Rows of one kind add up instead of the first one winning: a "weather type" named "rain" needs
// both "s_weather_rain" and "s_weather_pda_rain".
std::span<const picture_rule> picture_rules() { return pictures; }
// An exception holds for its kind only: "no_item" passes as an item but is looked up as anything
// else. "s_idle" needs its row because the word rule for "s_" takes it for a sprite.
std::span<const exception_rule> exception_rules() { return exceptions; }
