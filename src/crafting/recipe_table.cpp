/*
 * Fills a vector owned by the caller with the built-in recipes. Short hand-written rows pass
 * through add(), which turns each into a full crafting_recipe and appends it, so the order of
 * calls and rows becomes the order of the table. Cartridges and containers come from compact lists
 * that share a pattern of cost; the other groups spell out their materials. Nothing here clears
 * the vector or looks for duplicates, so a second call on the same vector would enter each recipe
 * twice. The chemical recipes stand apart because the caller adds them on a condition.
 */
#include "crafting/recipe_table.h"

namespace {

using enum base_component;
// The module names come into scope as a whole through the line above, but this is the one skill
// that the rows name. A further skill needs its own constant here or its full name in the row.
constexpr legacy_skill medicine = legacy_skill::medicine;

// One recipe as the tables write it. The members are filled by position, so a row with a skill
// must name a module first, while a row that needs neither stops after its materials. {"bandage",
// 1, {{"scrap_med", 3}}} thus makes 1 bandage from 3 scrap_med, with module kind none, level 0 and
// no skill.
struct recipe_row {
    item_id output;
    // Made by one craft as a whole: the bandage_sterilizzata row gives 3 for 1 water_bottle and 3
    // bandages together.
    double amount;
    std::vector<crafting_material> materials;
    required_module module = {};
    std::optional<legacy_skill> skill = {};
};

// Appends the rows in order, all with the same type, which is why a group that spans several tabs
// needs several calls. The inner braces fill crafting_requirements by position too: materials,
// module, skill. Its skill_level is not given and stays 0. Appending can move the vector's
// storage, so pointers and spans into the table don't survive a call.
void add(std::vector<crafting_recipe>& table, crafting_type type, std::initializer_list<recipe_row> rows)
{
    // The elements of an initializer_list are const, so the materials are copied into the recipe
    // and can't be moved.
    for (const recipe_row& row : rows)
        table.push_back({row.output, row.amount, type, {row.materials, row.module, row.skill}});
}

// A cartridge recipe cut down to what differs between cartridges. Unlike recipe_row it holds no
// vector, so the list below can be a compile-time constant. add_cartridges supplies the rest: the
// two material ids and the kind of module.
struct cartridge_row {
    const char* output;
    double amount;
    int module_level;
    // Both must be above 0. add() copies amounts unchecked, whereas the reader of mod recipes
    // drops a material with no amount.
    double scrap_ammo, scrap_material;
};

// clang-format off
constexpr cartridge_row cartridges[] = {
    {"ammo_9x18", 50, 1, 30, 10},
    {"ammo_9x18_pbm", 50, 2, 45, 16},
    {"ammo_9x19", 50, 1, 35, 10},
    {"ammo_9x19_sub", 50, 1, 35, 10},
    {"ammo_9x19_ap", 50, 3, 50, 16},
    {"ammo_762x25", 50, 1, 30, 10},
    {"ammo_762x25_pst", 50, 2, 45, 16},
    {"ammo_57x28", 40, 2, 30, 10},
    {"ammo_57x28_sub", 40, 1, 30, 10},
    {"ammo_57x28_ss190", 40, 3, 52, 16},
    {"ammo_45", 40, 2, 30, 10},
    {"ammo_45_ap", 40, 3, 45, 15},
    {"ammo_9x39", 30, 2, 22, 9},
    {"ammo_9x39_bp", 30, 4, 42, 14},
    {"ammo_545x39_hp", 30, 2, 15, 4},
    {"ammo_545x39_sub", 30, 1, 15, 4},
    {"ammo_545x39", 30, 1, 20, 7},
    {"ammo_545x39_bt", 30, 3, 38, 15},
    {"ammo_545x39_bp", 30, 4, 40, 15},
    {"ammo_762x39_hp", 30, 1, 18, 6},
    {"ammo_762x39_sub", 30, 1, 18, 6},
    {"ammo_762x39", 30, 2, 25, 8},
    {"ammo_762x39_bp", 30, 4, 37, 10},
    {"ammo_556x45_hp", 30, 2, 18, 6},
    {"ammo_556x45_sub", 30, 1, 18, 6},
    {"ammo_556x45", 30, 1, 24, 8},
    {"ammo_556x45_m856a1", 30, 3, 35, 12},
    {"ammo_556x45_m995", 30, 4, 45, 16},
    {"ammo_762x54R", 30, 2, 35, 10},
    {"ammo_762x54R_snb", 30, 4, 60, 15},
    {"ammo_762x51_hp", 30, 2, 30, 10},
    {"ammo_762x51", 30, 3, 38, 13},
    {"ammo_762x51_m61", 30, 4, 60, 20},
    {"ammo_127x55_hp", 30, 2, 30, 10},
    {"ammo_127x55_ps", 30, 3, 38, 13},
    {"ammo_127x55_bp", 30, 4, 60, 20},
    {"ammo_12x70", 20, 1, 20, 10},
    {"ammo_12x70_slug", 20, 1, 28, 13},
    {"ammo_12x70_slug_ap", 20, 3, 38, 17},
    {"ammo_12x70_buckshot_ap", 20, 4, 60, 20},
};

// Only the ids, because each pack costs the same. The list is not derived from the cartridges:
// ammo_pack_45_sub and ammo_pack_50_bmg have no cartridge row above, and ammo_pack_762x25_chemical
// is here without waiting for the quest that unlocks its ammunition. A new cartridge therefore
// gets a pack only if its id is added here as well.
constexpr const char* ammunition_packs[] = {
    "ammo_pack_9x18", "ammo_pack_9x18_pbm", "ammo_pack_9x19", "ammo_pack_9x19_sub", "ammo_pack_9x19_ap", "ammo_pack_762x25",
    "ammo_pack_762x25_pst", "ammo_pack_762x25_chemical", "ammo_pack_57x28", "ammo_pack_57x28_sub", "ammo_pack_57x28_ss190",
    "ammo_pack_45", "ammo_pack_45_ap", "ammo_pack_45_sub", "ammo_pack_9x39", "ammo_pack_9x39_bp", "ammo_pack_545x39_hp",
    "ammo_pack_545x39_sub", "ammo_pack_545x39", "ammo_pack_545x39_bt", "ammo_pack_545x39_bp", "ammo_pack_762x39_hp",
    "ammo_pack_762x39_sub", "ammo_pack_762x39", "ammo_pack_762x39_bp", "ammo_pack_556x45_hp", "ammo_pack_556x45_sub",
    "ammo_pack_556x45", "ammo_pack_556x45_m856a1", "ammo_pack_556x45_m995", "ammo_pack_762x54R", "ammo_pack_762x54R_snb",
    "ammo_pack_762x51_hp", "ammo_pack_762x51", "ammo_pack_762x51_m61", "ammo_pack_127x55_hp", "ammo_pack_127x55_ps",
    "ammo_pack_127x55_bp", "ammo_pack_12x70", "ammo_pack_12x70_slug", "ammo_pack_12x70_slug_ap", "ammo_pack_12x70_buckshot_ap",
    "ammo_pack_50_bmg",
};

// One box for each kind of scrap that the recipes in these tables use. A new kind of scrap needs
// its own entry.
constexpr const char* scrap_containers[] = {
    "container_scrap_ammo", "container_scrap_material", "container_scrap_med", "container_scrap_food", "container_scrap_weapon",
    "container_scrap_armor",
};

// Several rows feed later ones, so a change of price carries on down the chain. A medikit_3 made
// from the start takes a medikit_2, which takes a medikit_1: 10 + 8 + 8 = 26 scrap_med, 2
// bandages, 3 injector_vuoto and 3 scissors_surgery. Making those 2 bandages adds 6 scrap_med.
void add_medication(std::vector<crafting_recipe>& table)
{
    // The two bandage rows name neither module nor skill, so they don't depend on the base. The
    // rest name both.
    add(table, crafting_type::medication, {
        {"bandage", 1, {{"scrap_med", 3}}},
        {"bandage_sterilizzata", 3, {{"water_bottle", 1}, {"bandage", 3}}},
        {"pills_anti_rad", 2, {{"scrap_med", 5}}, {med_station, 1}, medicine},
        {"medikit_long", 2, {{"scrap_med", 5}, {"bandage", 1}, {"bandage_sterilizzata", 1}, {"scissors_surgery", 1}},
            {med_station, 1}, medicine},
        {"medikit_1", 1, {{"scrap_med", 8}, {"bandage", 2}, {"injector_vuoto", 1}, {"scissors_surgery", 1}}, {med_station, 1},
            medicine},
        {"medikit_2", 1, {{"scrap_med", 8}, {"medikit_1", 1}, {"injector_vuoto", 1}, {"scissors_surgery", 1}}, {med_station, 2},
            medicine},
        {"medikit_3", 1, {{"scrap_med", 10}, {"medikit_2", 1}, {"injector_vuoto", 1}, {"scissors_surgery", 1}},
            {med_station, 2}, medicine},
        {"anti_bleed_gel", 1, {{"bandage", 2}, {"scrap_med", 5}, {"injector_vuoto", 1}}, {med_station, 2}, medicine},
        {"med_wound_1", 1, {{"medikit_long", 2}, {"bandage", 2}, {"scrap_med", 4}}, {med_station, 2}, medicine},
        {"injector1", 1, {{"cristallo_red", 3}, {"scrap_med", 10}, {"injector_vuoto", 1}}, {med_station, 1}, medicine},
        {"injector5", 1, {{"cristallo_red", 3}, {"scrap_med", 8}, {"scrap_food", 20}, {"injector_vuoto", 1}}, {med_station, 2},
            medicine},
        {"injector6", 1, {{"cristallo_red", 3}, {"scrap_med", 8}, {"pills_anti_rad", 1}, {"injector_vuoto", 1}},
            {med_station, 2}, medicine},
        {"injector2", 1, {{"cristallo_verde", 2}, {"scrap_med", 16}, {"injector_vuoto", 1}}, {med_station, 2}, medicine},
        {"injector3", 1, {{"cristallo_verde", 2}, {"cristallo_red", 2}, {"scrap_med", 14}, {"injector_vuoto", 1}},
            {med_station, 3}, medicine},
        {"injector4", 1, {{"cristallo_verde", 2}, {"cristallo_blu", 1}, {"scrap_med", 18}, {"injector_vuoto", 1}},
            {med_station, 3}, medicine},
    });
}

// Expands the compact rows one by one, each as a list of a single recipe_row, so they enter the
// table in the order of the list.
void add_cartridges(std::vector<crafting_recipe>& table)
{
    // In the last braces, ammo is the kind of module and not an item. The row {"ammo_57x28_ss190",
    // 40, 3, 52, 16} becomes 40 cartridges for 52 scrap_ammo and 16 scrap_material, at level 3 of
    // that module.
    for (const cartridge_row& row : cartridges)
        add(table, crafting_type::ammunition, {
            {row.output, row.amount, {{"scrap_ammo", row.scrap_ammo}, {"scrap_material", row.scrap_material}}, {ammo, row.module_level}},
        });
}

// Two recipes make water_bottle: 2 water_bottle_rotten with no module, or 1 with 5 carbone in a
// kitchen. An output id is therefore not a unique key of the table, and code that searches by
// output, as the tracking does, gets just one of the two.
void add_food(std::vector<crafting_recipe>& table)
{
    // The rows that use carbone need a kitchen of level 1, and the others need no module. Steps
    // add up here too: 2 pasta_cooked from the start take 7 scrap_food, 4 + 1 = 5 carbone and 2
    // water_bottle, because the pasta has to be made first.
    add(table, crafting_type::food, {
        {"bread", 1, {{"bread_rotten", 2}}},
        {"water_bottle", 1, {{"water_bottle_rotten", 2}}},
        {"water_bottle", 1, {{"water_bottle_rotten", 1}, {"carbone", 5}}, {kitchen, 1}},
        {"sandwich_meat", 2, {{"meat_cooked", 1}, {"bread", 2}}},
        {"sandwich_butter", 2, {{"butter", 1}, {"bread", 1}}},
        {"sandwich_salame", 2, {{"salame", 1}, {"bread", 1}}},
        {"sandwich_wurstel", 1, {{"wurstel", 1}, {"bread", 1}}},
        {"egg_boiled", 1, {{"egg", 1}, {"carbone", 1}, {"water_bottle", 1}}, {kitchen, 1}},
        {"pasta", 1, {{"scrap_food", 7}, {"carbone", 4}, {"water_bottle", 1}}, {kitchen, 1}},
        {"pasta_cooked", 2, {{"pasta", 1}, {"carbone", 1}, {"water_bottle", 1}}, {kitchen, 1}},
        {"meat_cooked", 1, {{"raw_meat", 1}, {"carbone", 1}}, {kitchen, 1}},
        {"stew_meat_beans", 1, {{"raw_meat", 2}, {"canned_beans", 1}, {"carbone", 1}, {"water_bottle", 1}}, {kitchen, 1}},
        {"cup_coffee", 3, {{"water_bottle", 1}, {"carbone", 1}, {"coffee", 1}}, {kitchen, 1}},
        {"cup_tea", 2, {{"water_bottle", 1}, {"tea_bag", 1}, {"carbone", 1}}, {kitchen, 1}},
        {"meatballs", 3, {{"raw_meat", 2}, {"salt", 3}, {"pepper", 1}, {"carbone", 1}}, {kitchen, 1}},
        {"egg_cooked", 3, {{"egg", 3}, {"carbone", 3}, {"salt", 2}, {"pepper", 1}}, {kitchen, 1}},
    });
}

// One call for each tier, since the tier is the recipe's type. No row names a required module or
// lists a lower kit among its materials, so nothing in this table makes base_storage_1 a condition
// for base_storage_2. A rule of that kind would have to be added to the rows or kept elsewhere.
void add_module_kits(std::vector<crafting_recipe>& table)
{
    add(table, crafting_type::modules_tier_1, {
        {"base_storage_1", 1, {{"scrap_material", 35}, {"screw_nut", 10}, {"nail", 10}, {"hammer", 1}, {"screwdriver", 1},
            {"wrench", 1}, {"dutch_tape", 1}, {"metal_pipe", 2}}},
        {"base_bed_1", 1, {{"pillow", 1}, {"scrap_material", 30}, {"screw_nut", 30}, {"nail", 30}, {"hammer", 1},
            {"screwdriver", 1}, {"dutch_tape", 1}, {"metal_pipe", 2}, {"bulb", 2}}},
        {"base_kitchen_1", 1, {{"pot_cooking", 1}, {"scrap_material", 30}, {"scrap_food", 20}, {"screw_nut", 15}, {"nail", 15},
            {"hammer", 1}, {"screwdriver", 1}, {"metal_pipe", 2}, {"fork", 6}, {"spoon", 6}, {"knife", 6}, {"bulb", 2}}},
        {"base_infirmary_1", 1, {{"scrap_material", 30}, {"scrap_med", 30}, {"screwdriver", 1}, {"metal_pipe", 4}, {"bulb", 4},
            {"soap", 2}, {"acqua_ossigenata", 1}, {"pillow", 1}}},
        {"base_garden_1", 1, {{"scrap_material", 70}, {"scrap_food", 25}, {"screw_nut", 20}, {"nail", 20}, {"hammer", 1},
            {"screwdriver", 1}, {"dutch_tape", 2}, {"metal_pipe", 4}, {"hose", 2}}},
        {"base_workshop_1", 1, {{"scrap_material", 120}, {"scrap_armor", 80}, {"scrap_weapon", 80}, {"screw_nut", 20},
            {"nail", 20}, {"hammer", 2}, {"drill", 2}, {"wrench", 2}, {"screwdriver", 2}, {"wires", 5}, {"bulb", 2}}},
        {"base_gym_1", 1, {{"scrap_material", 80}, {"bulb", 6}, {"metal_pipe", 4}, {"dumbell", 3}, {"metro", 2}, {"fan", 3}}},
        {"base_shooting_range_1", 1, {{"scrap_material", 60}, {"scrap_ammo", 150}, {"scrap_weapon", 60}, {"screw_nut", 30},
            {"nail", 30}, {"hammer", 1}, {"screwdriver", 1}, {"dutch_tape", 1}, {"metal_pipe", 6}}},
        {"base_ammo_1", 1, {{"scrap_material", 30}, {"scrap_ammo", 120}, {"screw_nut", 20}, {"nail", 20}, {"carbone", 10},
            {"hammer", 1}, {"screwdriver", 1}, {"dutch_tape", 1}, {"metal_pipe", 2}}},
        {"base_recycling_1", 1, {{"scrap_material", 120}, {"scrap_ammo", 200}, {"scrap_med", 30}, {"scrap_food", 30},
            {"scrap_armor", 50}, {"scrap_weapon", 75}}},
        {"base_forge_1", 1, {{"scrap_material", 120}, {"screw_nut", 30}, {"nail", 30}, {"carbone", 30}, {"drill", 1},
            {"gas_tank", 2}, {"hammer", 2}}},
        {"base_scavenger_1", 1, {{"water_bottle", 8}, {"vodka", 5}, {"coke", 2}, {"bread", 10}, {"tushonka_meat", 5},
            {"coffee", 2}, {"tea_bag", 2}, {"pasta", 3}, {"gameboy", 1}}},
    });
    // The same modules as in tier 1, but each list is written out in full and not scaled from the
    // first. base_forge_2 keeps 120 scrap_material while its drills go from 1 to 3, and
    // base_infirmary_2 has a drill in place of the screwdriver. A change to a tier 1 row does not
    // carry over.
    add(table, crafting_type::modules_tier_2, {
        {"base_storage_2", 1, {{"scrap_material", 80}, {"screw_nut", 40}, {"nail", 40}, {"hammer", 2}, {"screwdriver", 1},
            {"wrench", 1}, {"drill", 1}, {"dutch_tape", 2}, {"metal_pipe", 4}}},
        {"base_bed_2", 1, {{"pillow", 4}, {"scrap_material", 100}, {"screw_nut", 80}, {"nail", 80}, {"hammer", 2},
            {"screwdriver", 2}, {"dutch_tape", 3}, {"metal_pipe", 4}, {"drill", 1}, {"wires", 10}, {"bulb", 6}}},
        {"base_kitchen_2", 1, {{"pot_cooking", 4}, {"scrap_material", 50}, {"scrap_food", 50}, {"screw_nut", 30}, {"nail", 30},
            {"hammer", 2}, {"screwdriver", 2}, {"dutch_tape", 2}, {"metal_pipe", 4}, {"fork", 10}, {"spoon", 10}, {"knife", 10},
            {"bulb", 5}}},
        {"base_infirmary_2", 1, {{"scrap_material", 50}, {"scrap_med", 50}, {"drill", 1}, {"metal_pipe", 4}, {"bulb", 6},
            {"soap", 4}, {"acqua_ossigenata", 2}, {"medikit_long", 10}, {"pillow", 2}}},
        {"base_garden_2", 1, {{"scrap_material", 120}, {"scrap_food", 50}, {"screw_nut", 40}, {"nail", 40}, {"drill", 3},
            {"metal_pipe", 4}, {"bulb", 5}, {"hose", 4}}},
        {"base_workshop_2", 1, {{"scrap_material", 200}, {"scrap_armor", 150}, {"scrap_weapon", 150}, {"screw_nut", 50},
            {"nail", 50}, {"hammer", 3}, {"drill", 3}, {"wrench", 3}, {"screwdriver", 3}, {"wires", 10}, {"bulb", 5}}},
        {"base_gym_2", 1, {{"scrap_material", 130}, {"bulb", 8}, {"metal_pipe", 6}, {"dumbell", 8}, {"metro", 3}, {"fan", 5}}},
        {"base_shooting_range_2", 1, {{"scrap_material", 100}, {"scrap_ammo", 300}, {"scrap_weapon", 120}, {"screw_nut", 60},
            {"nail", 60}, {"hammer", 2}, {"wires", 10}, {"bulb", 6}, {"metal_pipe", 6}}},
        {"base_ammo_2", 1, {{"scrap_material", 60}, {"scrap_ammo", 250}, {"screw_nut", 40}, {"nail", 40}, {"carbone", 20},
            {"bolt_cutter", 1}, {"drill", 1}, {"metal_pipe", 6}}},
        {"base_recycling_2", 1, {{"scrap_material", 400}, {"scrap_ammo", 750}, {"scrap_med", 100}, {"scrap_food", 80},
            {"scrap_armor", 150}, {"scrap_weapon", 250}}},
        {"base_forge_2", 1, {{"scrap_material", 120}, {"screw_nut", 50}, {"nail", 50}, {"carbone", 50}, {"drill", 3},
            {"gas_tank", 4}, {"bolt_cutter", 2}}},
        {"base_scavenger_2", 1, {{"water_bottle", 8}, {"vodka", 5}, {"coke", 2}, {"medikit_long", 10}, {"russian_chocolate", 5},
            {"coffee", 2}, {"tea_bag", 2}, {"pasta", 3}, {"gameboy", 2}, {"gamestation", 2}}},
    });
    // The tier is not always the number at the end of the id: the kits ending in 4 belong here as
    // well. Some materials are crafted goods, which hides part of the price. The 25 medikit_long
    // of base_infirmary_3 take 13 crafts if none are at hand, because one craft gives 2.
    add(table, crafting_type::modules_tier_3, {
        {"base_storage_3", 1, {{"scrap_material", 250}, {"screw_nut", 70}, {"nail", 70}, {"hammer", 2}, {"bulb", 10},
            {"bolt_cutter", 2}, {"drill", 4}, {"metro", 2}, {"metal_pipe", 10}}},
        {"base_storage_4", 1, {{"scrap_material", 600}, {"screw_nut", 100}, {"nail", 100}, {"bulb", 10}, {"bolt_cutter", 4},
            {"drill", 6}, {"metro", 3}, {"metal_pipe", 15}}},
        {"base_infirmary_3", 1, {{"scrap_material", 100}, {"scrap_med", 80}, {"drill", 2}, {"metal_pipe", 6}, {"bulb", 6},
            {"soap", 4}, {"acqua_ossigenata", 2}, {"medikit_long", 25}, {"medikit_3", 4}, {"car_battery", 2}, {"pillow", 2}}},
        {"base_ammo_3", 1, {{"scrap_material", 100}, {"scrap_ammo", 400}, {"screw_nut", 40}, {"nail", 40}, {"carbone", 40},
            {"bolt_cutter", 2}, {"drill", 4}, {"metal_pipe", 6}, {"electric_motor", 1}}},
        {"base_ammo_4", 1, {{"scrap_material", 300}, {"scrap_ammo", 1000}, {"screw_nut", 100}, {"nail", 100},
            {"military_circuit", 6}, {"bolt_cutter", 2}, {"drill", 4}, {"metal_pipe", 10}, {"electric_motor", 2}}},
        {"base_forge_3", 1, {{"scrap_material", 400}, {"screw_nut", 200}, {"nail", 200}, {"carbone", 100}, {"gas_tank", 8}}},
    });
}

// These kits are items with a fixed price. Mending gear directly at the workbench is separate and
// takes its price from the value and damage of the gear. The rows ending in _high need no module,
// while those ending in _low need a workshop and cost more: repair_weapon1 goes from 15 to 55
// scrap_weapon.
void add_repair_kits(std::vector<crafting_recipe>& table)
{
    // Weapon kits take scrap_weapon and armor kits take scrap_armor, each beside scrap_material.
    // The first five rows mix the two families, so sorting them would change the order of the
    // table.
    add(table, crafting_type::repair_kit, {
        {"repair_weapon1_high", 1, {{"scrap_material", 10}, {"scrap_weapon", 15}, {"dutch_tape", 1}, {"pliers", 1},
            {"screwdriver", 1}}},
        {"repair_armor_1_high", 1, {{"scrap_material", 25}, {"scrap_armor", 25}, {"dutch_tape", 1}, {"pliers", 1},
            {"screwdriver", 1}, {"hammer", 1}}},
        {"repair_armor_2_high", 1, {{"scrap_material", 50}, {"scrap_armor", 40}, {"dutch_tape", 1}, {"pliers", 1},
            {"screwdriver", 1}, {"hammer", 1}}},
        {"repair_weapon2_high", 1, {{"scrap_material", 15}, {"scrap_weapon", 25}, {"dutch_tape", 2}, {"pliers", 1},
            {"screwdriver", 1}}},
        {"repair_weapon3_high", 1, {{"scrap_material", 20}, {"scrap_weapon", 30}, {"dutch_tape", 2}, {"pliers", 1},
            {"screwdriver", 1}}},
        {"repair_weapon1_low", 1, {{"scrap_material", 35}, {"scrap_weapon", 55}, {"dutch_tape", 3}, {"pliers", 1}, {"drill", 1},
            {"screwdriver", 1}}, {workshop, 1}},
        {"repair_weapon2_low", 1, {{"scrap_material", 45}, {"scrap_weapon", 65}, {"dutch_tape", 3}, {"pliers", 1}, {"drill", 1},
            {"screwdriver", 1}}, {workshop, 1}},
        {"repair_weapon3_low", 1, {{"scrap_material", 60}, {"scrap_weapon", 80}, {"dutch_tape", 4}, {"pliers", 1},
            {"wrench", 1}, {"drill", 1}, {"screwdriver", 1}}, {workshop, 1}},
        {"repair_armor_1_low", 1, {{"scrap_material", 80}, {"scrap_armor", 60}, {"dutch_tape", 2}, {"pliers", 1},
            {"screwdriver", 1}, {"drill", 1}, {"bolt_cutter", 1}}, {workshop, 1}},
        {"repair_armor_2_low", 1, {{"scrap_material", 120}, {"scrap_armor", 90}, {"dutch_tape", 2}, {"pliers", 1},
            {"screwdriver", 1}, {"drill", 1}, {"bolt_cutter", 1}}, {workshop, 1}},
    });
}

// Packs come before boxes. Both loops need storage of level 2, written once in each, so a change
// of level must be made in both.
void add_containers(std::vector<crafting_recipe>& table)
{
    // The price does not depend on the pack: 40 scrap_material and 40 scrap_ammo give one,
    // whatever the calibre.
    for (const char* pack : ammunition_packs)
        add(table, crafting_type::container, {{pack, 1, {{"scrap_material", 40}, {"scrap_ammo", 40}}, {storage, 2}}});
    for (const char* box : scrap_containers)
        add(table, crafting_type::container, {
            {box, 1, {{"scrap_material", 300}, {"screw_nut", 50}, {"nail", 50}, {"bolt_cutter", 1}, {"drill", 1}}, {storage, 2}},
        });
}

// Neither kit needs a module or a skill, so the materials are the whole price.
void add_extras(std::vector<crafting_recipe>& table)
{
    add(table, crafting_type::extras, {
        {"natale_luci_kit", 1, {{"car_battery", 1}, {"bulb", 24}, {"wires", 10}, {"relay", 5}, {"multi_plug", 2},
            {"power_outlet", 5}}},
        {"weather_kit", 1, {{"scrap_material", 100}, {"relay", 3}, {"wires", 12}, {"multi_plug", 1}, {"power_outlet", 4},
            {"metal_pipe", 4}, {"car_battery", 1}}},
    });
}

}

// Kept out of the built-in set so that the caller can leave these out until they are learnt. They
// have the ammunition type and so share a tab with the cartridges, but follow them because they
// are appended later. For comparison, ammo_762x25_pst takes 45 scrap_ammo and 16 scrap_material at
// the same module level; the chemical one takes 50 and 20, and 2 cristallo_verde.
void add_chemical_recipes(std::vector<crafting_recipe>& table)
{
    add(table, crafting_type::ammunition, {
        {"grenade_chemical", 1, {{"grenade_rgd5", 1}, {"cristallo_verde", 2}}, {ammo, 2}},
        {"ammo_762x25_chemical", 50, {{"scrap_ammo", 50}, {"scrap_material", 20}, {"cristallo_verde", 2}}, {ammo, 2}},
    });
}
// clang-format on

void add_built_in_recipes(std::vector<crafting_recipe>& table)
{
    // The calls only append and don't read what is already there, so none depends on another. Each
    // type is filled by a single one of these functions, so swapping two calls moves whole blocks
    // but keeps the order within a tab.
    add_medication(table);
    add_cartridges(table);
    add_food(table);
    add_module_kits(table);
    add_repair_kits(table);
    add_containers(table);
    add_extras(table);
}
