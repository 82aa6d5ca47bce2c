/*
 * Fills a script environment with the plain names that mods can use as values. mods_expose_names
 * takes them from three sources in turn: the constant groups, the sprites that exist at that
 * moment, and the list of object names. The two getters hand out the same tables that the exposure
 * reads, so whoever lists the names through them can't drift from what scripts get. Sprites have
 * no table here, which is why the moment of the call matters for them alone.
 */
#include "mods/api/exposed_names.h"

#include "engine/graphics/sprites.h"
#include "engine/world/kinds.h"
#include "script/environment.h"

namespace {

// Mods rely on these names, so misspelt ones have to stay as well.
// clang-format off
constexpr mod_constant base_modules[] = {
    {"Base_Module_None", -1}, {"Base_Module_Medical", 1}, {"Base_Module_Storage", 2}, {"Base_Module_Bed", 3},
    {"Base_Module_Kitchen", 4}, {"Base_Module_Recyling", 5}, {"Base_Module_Gym", 6}, {"Base_Module_ShootingRange", 7},
    {"Base_Module_Forge", 8}, {"Base_Module_Scavenger", 9}, {"Base_Module_Garden", 10}, {"Base_Module_Ammo", 11},
    {"Base_Module_Workshop", 12},
};
// The numbers reach scripts as they stand and have gaps: 2 is followed by 5. A position in this
// table is therefore not the type.
constexpr mod_constant crafting_types[] = {
    {"CraftingType_Medication", 0}, {"CraftingType_Ammo", 1}, {"CraftingType_Food", 2}, {"CraftingType_ModWeapon", 5},
    {"CraftingType_BaseUpgrade1", 6}, {"CraftingType_BaseUpgrade2", 7}, {"CraftingType_BaseUpgrade3", 8},
    {"CraftingType_Containers", 9}, {"CraftingType_Extras", 10},
};
// These have a text, so as_value gives the text and the 0 is never seen: `DIALOGUE_TYPE_back` is
// "back" in a script.
constexpr mod_constant dialogue_types[] = {
    {"DIALOGUE_TYPE_back", 0, "back"}, {"DIALOGUE_TYPE_question", 0, "question"}, {"DIALOGUE_TYPE_task", 0, "task"},
    {"DIALOGUE_TYPE_trade", 0, "trade"}, {"DIALOGUE_TYPE_repair_armor", 0, "repair_armor"}, {"DIALOGUE_TYPE_heal", 0, "heal"},
    {"DIALOGUE_TYPE_choose_map", 0, "choose_map"},
};
// There is no name for 5, so `MAP_mall`, the fifth entry, is 6. Don't renumber the rest to close
// the gap.
constexpr mod_constant maps[] = {
    {"MAP_forest", 1}, {"MAP_makeshift_camp", 2}, {"MAP_industrial_area", 3}, {"MAP_swamp", 4}, {"MAP_mall", 6},
    {"MAP_zaton", 7}, {"MAP_city", 8}, {"MAP_npp", 9},
};
// These are named values and not limits. set_relationship checks its number against largest_sum in
// both directions, so a script can go past `FACTION_REP_max`.
constexpr mod_constant reputations[] = {
    {"FACTION_REP_min", 0}, {"FACTION_REP_max", 1000}, {"FACTION_REP_enemy", 250}, {"FACTION_REP_ally", 450},
    {"FACTION_REP_join", 600},
};
// Two names can share a number: `vk_enter` and `vk_return` are both 13. The left and right keys
// have codes of their own, 160 and 161 for shift, beside 16 for `vk_shift`. Letters and digits
// have no entry, since scripts get their codes from `Ord`.
constexpr mod_constant key_codes[] = {
    {"vk_nokey", 0}, {"vk_anykey", 1}, {"vk_enter", 13}, {"vk_return", 13}, {"vk_shift", 16}, {"vk_control", 17},
    {"vk_alt", 18}, {"vk_escape", 27}, {"vk_space", 32}, {"vk_backspace", 8}, {"vk_tab", 9}, {"vk_pause", 19},
    {"vk_printscreen", 44}, {"vk_left", 37}, {"vk_right", 39}, {"vk_up", 38}, {"vk_down", 40}, {"vk_home", 36}, {"vk_end", 35},
    {"vk_delete", 46}, {"vk_insert", 45}, {"vk_pageup", 33}, {"vk_pagedown", 34}, {"vk_f1", 112}, {"vk_f2", 113},
    {"vk_f3", 114}, {"vk_f4", 115}, {"vk_f5", 116}, {"vk_f6", 117}, {"vk_f7", 118}, {"vk_f8", 119}, {"vk_f9", 120},
    {"vk_f10", 121}, {"vk_f11", 122}, {"vk_f12", 123}, {"vk_numpad0", 96}, {"vk_numpad1", 97}, {"vk_numpad2", 98},
    {"vk_numpad3", 99}, {"vk_numpad4", 100}, {"vk_numpad5", 101}, {"vk_numpad6", 102}, {"vk_numpad7", 103}, {"vk_numpad8", 104},
    {"vk_numpad9", 105}, {"vk_divide", 111}, {"vk_multiply", 106}, {"vk_subtract", 109}, {"vk_add", 107}, {"vk_decimal", 110},
    {"vk_lshift", 160}, {"vk_lcontrol", 162}, {"vk_lalt", 164}, {"vk_rshift", 161}, {"vk_rcontrol", 163}, {"vk_ralt", 165},
};
// The buttons themselves begin at 1. `mb_any` is negative, so whatever takes one of these needs a
// signed number.
constexpr mod_constant mouse_buttons[] = {
    {"mb_any", -1}, {"mb_none", 0}, {"mb_left", 1}, {"mb_right", 2}, {"mb_middle", 3}, {"mb_side1", 4}, {"mb_side2", 5},
};
constexpr mod_constant particle_shapes[] = {
    {"pt_shape_pixel", 0}, {"pt_shape_disk", 1}, {"pt_shape_square", 2}, {"pt_shape_line", 3}, {"pt_shape_star", 4},
    {"pt_shape_circle", 5}, {"pt_shape_ring", 6}, {"pt_shape_sphere", 7}, {"pt_shape_flare", 8}, {"pt_shape_spark", 9},
    {"pt_shape_explosion", 10}, {"pt_shape_cloud", 11}, {"pt_shape_smoke", 12}, {"pt_shape_snow", 13},
};
constexpr mod_constant region_shapes[] = {
    {"ps_shape_rectangle", 0}, {"ps_shape_ellipse", 1}, {"ps_shape_diamond", 2}, {"ps_shape_line", 3},
};
// The text of the group below explains these in the same order, 0 evenly, 1 dense in the middle, 2
// dense at the rim. Change both together.
constexpr mod_constant distributions[] = {
    {"ps_distr_linear", 0}, {"ps_distr_gaussian", 1}, {"ps_distr_invgaussian", 2},
};

// A table of constants reaches scripts, and the callers of mod_constant_groups, through its entry
// here. The entries hold spans, so the tables have to stand above and outlive this array, which
// they do as constants of the whole program.
constexpr mod_constant_group groups[] = {
    {"Base modules", "The module that `CraftingRecipeCreate` asks for.", base_modules},
    {"Crafting types", "The type of a recipe in `CraftingRecipeCreate`.", crafting_types},
    {"Dialogue choice types", "`SpeakerAddDialogueChoice`.", dialogue_types},
    {"Maps", "Every function that takes a map. No raid leads to `MAP_zaton`.", maps},
    {"Faction reputation", "`FactionSetRelationship`: the ends of the scale, and its named levels.", reputations},
    {"Keys", "`KeyboardCheck` and its like.", key_codes},
    {"Mouse buttons", "`MouseCheckButton` and its like.", mouse_buttons},
    {"Particle shapes", "`ParticleTypeShape`.", particle_shapes},
    {"Emitter region shapes", "`ParticleEmitterRegion`.", region_shapes},
    {"Emitter distributions", "`ParticleEmitterRegion`: evenly, dense in the middle, dense at the rim.", distributions},
};

// Each text is both the name in scripts and the key for kind_by_name, so it has to match the name
// of the kind exactly. Parents such as `npc_parent` let a script address a whole family at once. A
// name in this list gives no right to create the object: allow_new_instance decides that.
constexpr std::string_view objects[] = {
    "player", "solid", "solid_can_see", "npc_parent", "npc_human_parent", "enemy_mutant_parent", "enemy_boar",
    "enemy_boar_zombie", "enemy_blink", "enemy_big", "enemy_anomaly_electric", "enemy_anomaly_fire", "enemy_crow",
    "enemy_ghoul", "enemy_ghoul_2", "enemy_rabbit", "enemy_rat", "enemy_spider", "enemy_spine", "enemy_wolf_brown",
    "enemy_zombie", "bandit_preset_expert", "bandit_preset_intermediate", "bandit_preset_master", "bandit_preset_rookie",
    "bandit_preset_skilled", "bandit_preset_veteran", "boss_arman", "boss_city", "boss_killa", "crimson_cyclops",
    "crimson_preset_expert", "crimson_preset_intermediate", "crimson_preset_master", "crimson_preset_rookie",
    "crimson_preset_skilled", "crimson_preset_veteran", "crimson_soldier", "dummy", "enemy_boss_city_guard",
    "enemy_human_bandit_boss", "enemy_human_bandit_boss_guard", "enemy_human_bandit_boss_outpost", "enemy_human_bandit_novice",
    "enemy_infestation", "green_army_cyclops", "green_army_preset_expert", "green_army_preset_intermediate",
    "green_army_preset_master", "green_army_preset_rookie", "green_army_preset_skilled", "green_army_preset_veteran",
    "green_army_soldier1", "hunter_cyclops", "hunter_preset_expert", "hunter_preset_intermediate", "hunter_preset_master",
    "hunter_preset_rookie", "hunter_preset_skilled", "hunter_preset_veteran", "loner_enemy", "loner_novice", "scientist",
    "scientist_2", "watcher_cyclops", "watcher_devil", "watcher_general", "watcher_preset_expert",
    "watcher_preset_intermediate", "watcher_preset_master", "watcher_preset_rookie", "watcher_preset_skilled",
    "watcher_preset_veteran", "mod_generic", "mod_generic_solid",
};
// clang-format on

}

// The spans point at constants that last as long as the program, so callers may keep them.
std::span<const mod_constant_group> mod_constant_groups() { return groups; }
std::span<const std::string_view> mod_exposed_objects() { return objects; }

void mods_expose_names(script_environment& names)
{
    // as_value chooses between text and number: `vk_tab` becomes the number 9,
    // `DIALOGUE_TYPE_task` the text "task".
    for (const mod_constant_group& group : groups)
        for (const mod_constant& constant : group.constants)
            names.expose(constant.name, constant.as_value());
    // Sprite ids are walked from 0 up to the first one that doesn't exist. A gap would end the
    // loop early: with 0, 1 and 3 in use, sprite 3 would get no name.
    for (sprite_id sprite(0); sprite_exists(sprite); ++sprite.index)
        names.expose(sprite_name(sprite), asset_id(sprite));
    // The table has names and no ids, so the kind is looked up at each call.
    for (const std::string_view object : objects)
        names.expose(object, asset_id(kind_by_name(object)));
}
