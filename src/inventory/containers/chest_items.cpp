/*
 * Holds two tables of item names grouped by rarity and turns them into the rows that a container
 * type keeps in `items`. Both public functions pass their table to fill(), which splits the words
 * and makes one record for each. The tables are constants and nothing is cached, so every call
 * builds its rows anew. To change what containers may hold, edit the words in a table; the code
 * below needs no change.
 */
#include "inventory/containers/chest_items.h"

#include "core/text.h"

#include <span>

namespace {

// An item that stands twice is twice as likely.
struct items_of_rarity {
    // `items` is one string of item names, with spaces and line breaks between them. A name is
    // stored as it is written, without a look-up, so it has to match the item's key exactly.
    const char *rarity, *items;
};

// clang-format off
constexpr items_of_rarity hidden_stash_items[] = {
    {"common", R"(
        nail screw_nut carbone metal_pipe matches red_cigarettes scrap_material scrap_food scrap_med scrap_ammo scrap_weapon
        scrap_armor)"},
    {"uncommon", R"(
        bandage bandage_sterilizzata pills_anti_rad drill hammer screwdriver wrench pliers dutch_tape spoon fork knife soap
        zippo fan paper wires bulb power_outlet battery hard_disk spark_plug dvd_drive salame_rotten cheese_rotten
        egg_rotten bread_rotten crackers_rotten tea_bag water_bottle_rotten salt pepper lighter ammo_9x18 ammo_57x28
        ammo_57x28_sub ammo_9x19_sub ammo_45_sub ammo_762x25 ammo_762x54R ammo_545x39_hp ammo_545x39_sub ammo_545x39
        ammo_762x39_hp ammo_762x39_sub ammo_762x39 ammo_556x45_hp ammo_556x45_sub ammo_12x70 ammo_12x70_slug)"},
    {"rare", R"(
        medikit_long medikit_1 med_wound_1 anti_bleed_gel injector_vuoto scissors_surgery rope bolt_cutter spray_bug alchool
        toilet_paper paint_white hose metro pillow dumbell acqua_ossigenata paint_white multi_plug power_bank gm_counter
        relay usb hair_dryer sandwich_wurstel sandwich_butter cheese egg bread generic_chocolate crackers energy_drink
        wurstel milk vodka pot_cooking blue_cigarettes ammo_9x18_pbm ammo_57x28_ss190 ammo_9x19 ammo_45 ammo_762x25_pst
        ammo_762x51_hp ammo_545x39_bt ammo_545x39_bp ammo_9x39 ammo_556x45 ammo_556x45_m856a1)"},
    {"epic", R"(
        medikit_2 medikit_3 med_wound_2 bandage_military injector1 injector2 injector3 injector4 injector5 injector6
        injector7 engine_oil wheel ssd military_circuit smartphone cpu ram electric_motor sandwich_meat salame butter pasta
        tushonka_meat tushonka_fish russian_chocolate cup_coffee hamburger egg_boiled canned_beans cup_tea water_bottle
        milk_rotten fruit_juice red_wine mre coke whisky chips wristwatch ammo_9x19_ap ammo_45_ap ammo_762x51
        ammo_762x51_m61 ammo_762x54R_snb ammo_9x39_bp ammo_762x39_bp ammo_556x45_m995 ammo_12x70_slug_ap
        ammo_12x70_buckshot_ap)"},
    {"legendary", R"(
        gamestation car_battery gameboy necklace_gold bracelet_silver bracelet_gold wristwatch_gold zippo_gold
        repair_armor_1_high repair_armor_1_low repair_armor_2_high repair_armor_2_low repair_weapon1_high
        repair_weapon2_high repair_weapon3_high repair_weapon1_low repair_weapon2_low repair_weapon3_low)"},
};

// Rarity belongs to the row and not to the item, so the two tables may disagree: injector1 is epic
// in a stash but rare here, and scrap_weapon is common there but uncommon here. Rounds, whose
// names begin with ammo_, stand in the stash table alone, and grenades in this one alone. An item
// wanted in both has to be written in both.
constexpr items_of_rarity human_general_items[] = {
    {"common", R"(
        roubles screw_nut nail scrap_ammo scrap_material matches carbone fork knife metal_pipe crackers_rotten bread_rotten
        red_cigarettes)"},
    {"uncommon", R"(
        bandage bandage_sterilizzata injector_vuoto scissors_surgery lighter zippo hammer screwdriver wrench dutch_tape
        spoon tea_bag salame_rotten water_bottle_rotten cheese_rotten egg_rotten salt pepper scrap_weapon scrap_armor
        battery)"},
    {"rare", R"(
        medikit_1 medikit_long pills_anti_rad acqua_ossigenata injector1 spray_bug toilet_paper metro pillow dumbell
        pot_cooking coffee salame vodka milk_rotten blue_cigarettes generic_chocolate wires bulb power_bank power_outlet
        multi_plug hard_disk dvd_drive grenade_rgd5)"},
    {"epic", R"(
        medikit_2 med_wound_1 bandage_military injector2 injector3 injector5 injector6 injector7 drill water_bottle
        sandwich_salame canned_beans tushonka_meat tushonka_fish chips fruit_juice russian_chocolate coke pasta usb
        smartphone ssd military_circuit grenade_flash grenade_f1 grenade_mine_pmn bracelet_silver wristwatch)"},
    {"legendary", R"(
        medikit_3 injector4 grenade_rgn gameboy bracelet_gold necklace_gold wristwatch_gold repair_weapon1_high
        repair_weapon2_high repair_weapon3_high repair_weapon1_low repair_weapon2_low repair_weapon3_low repair_armor_1_low
        repair_armor_1_high repair_armor_2_low repair_armor_2_high)"},
};
// clang-format on

void fill(record& type, std::span<const items_of_rarity> table)
{
    // A new array for each call keeps container types apart: a row added to one type later does
    // not appear in another that uses the same table.
    const ref<array> rows = make_ref<array>();
    // Repeated words are kept on purpose, since the number of rows carries the likelihood.
    // paint_white stands twice among the rare items of the stash and so yields two equal rows;
    // removing duplicates here would halve its share.
    for (const auto& [rarity, items] : table)
        for (const std::string_view item : split_words(items))
            rows->push(ref<record>(new record{{"item", key(item)}, {"rarity", key(rarity)}}));
    // Replaces whatever the field held before, including the text that asked for this list.
    type.set("items", rows);
}

}

// Changes the given record in place. Rows that the type already had in `items` are dropped and not
// merged with the list.
void chest_setup_hidden_stash(record& type) { fill(type, hidden_stash_items); }
void chest_setup_human_general(record& type) { fill(type, human_general_items); }
