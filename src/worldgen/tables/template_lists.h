/*
 * Lists the template names that a site can be drawn from, as constant arrays that convert to
 * `template_list` without copying. The odds lie in the entries alone: with an even draw, a name's
 * chance is its number of entries divided by the length of its list. An array written with braces
 * holds at least one name, so a draw has something to pick. The views point at string literals and
 * stay valid for the whole run. A name must match its template exactly, because
 * `building_deserialize` stops with a building error when it finds no buffer for it.
 */
#pragma once
// The templates of outdoor sites, one list for each sort of site. Whenever a site is built, its template is drawn from the
// list; one that is listed twice is twice as likely.

#include <span>
#include <string_view>

namespace worldgen {

using template_list = std::span<const std::string_view>;

// clang-format off
inline constexpr std::string_view list_building_forest_10x10[] = {"r_b_forest_bandit_10x10", "r_b_forest_bandit_10x10_3",
    "r_b_forest_bandit_10x10_4", "r_b_forest_bandit_10x10_5", "r_b_forest_bandit_10x10_6", "r_b_forest_bandit_10x10_7"};
// Four different names, so an even draw gives each one a chance of one in four.
inline constexpr std::string_view list_building_forest_15x15[] = {"r_b_forest_bandit_15x15_1", "r_b_forest_bandit_15x15_2",
    "r_b_forest_bandit_15x15_3", "r_b_forest_bandit_15x15_4"};
inline constexpr std::string_view list_building_forest_loner_10x10[] = {"r_b_forest_loner_10x10_1", "r_b_forest_loner_10x10_1"};
inline constexpr std::string_view list_building_forest_trader_10x10[] = {"r_b_house_trader_forest"};
// Two different names, each drawn half of the time.
inline constexpr std::string_view list_building_forest_green_army_15x15[] = {"r_b_forest_ga_15x15_1", "r_b_forest_ga_15x15_2"};
// With one entry the draw has a single outcome. A second name added here would vary the site
// without a change to the type of the list.
inline constexpr std::string_view list_building_sawmill[] = {"r_b_sawmill_2_bandit"};
inline constexpr std::string_view list_building_scatola_nera[] = {"r_b_quest_scatola_nera"};
inline constexpr std::string_view list_building_missing_group_1[] = {"r_b_quest_missing_group_1"};
// The numbers at the end of the names needn't be continuous, since the whole name is looked up and
// nothing counts through them.
inline constexpr std::string_view list_building_makeshift_camp_20x20[] = {"r_b_makeshift_camp_20x20_1",
    "r_b_makeshift_camp_20x20_2", "r_b_makeshift_camp_20x20_4"};
inline constexpr std::string_view list_building_makeshift_camp_35x35[] = {"r_b_makeshift_camp_35x35_1",
    "r_b_makeshift_camp_35x35_2"};
inline constexpr std::string_view list_building_industrial_area_oil[] = {"r_b_ind_oil_1"};
// Eight different names, so each has one chance in eight. The two styles of name in this list are
// separate templates and can't stand in for each other.
inline constexpr std::string_view list_building_industrial_area_general[] = {"r_b_ind_general_1", "r_b_ind_general_1_2",
    "r_b_ind_general_3", "r_b_ind_general_3_2", "r_b_industrial_general_1_1", "r_b_industrial_general_1_2",
    "r_b_industrial_general_2_1", "r_b_industrial_general_2_2"};
// Eight entries but six templates: "r_b_ind_container_2" and "r_b_ind_container_2_4" are listed
// twice and come up two times in eight each, the other four once in eight. Removing a repeated
// entry changes the odds of all the others.
inline constexpr std::string_view list_building_industrial_container[] = {"r_b_ind_container_1", "r_b_ind_container_1_2",
    "r_b_ind_container_2", "r_b_ind_container_2", "r_b_ind_container_2_2", "r_b_ind_container_2_3", "r_b_ind_container_2_4",
    "r_b_ind_container_2_4"};
inline constexpr std::string_view list_building_swamp_church[] = {"r_b_swamp_church_1", "r_b_swamp_church_2"};
inline constexpr std::string_view list_building_sewer[] = {"r_b_sewer"};
inline constexpr std::string_view list_building_sewer2[] = {"r_b_sewer_enter_2"};
inline constexpr std::string_view list_building_radio_tower_20x20[] = {"r_b_radio_tower_20x20_3"};
inline constexpr std::string_view list_building_lair_ghoul_5x5[] = {"r_b_lair_ghoul"};
inline constexpr std::string_view list_building_motel_40x30[] = {"r_b_motel_1"};
inline constexpr std::string_view list_building_motel_quest_40x30[] = {"r_b_motel_quest"};
inline constexpr std::string_view list_building_motel_before_quest_40x30[] = {"r_b_motel_before_quest"};
inline constexpr std::string_view list_building_junk_trader_5x5[] = {"r_b_junk_trader"};
inline constexpr std::string_view list_building_junk_trader_quest[] = {"r_b_quest_junk_ring"};
inline constexpr std::string_view list_building_quest_lost_convoy[] = {"r_b_quest_convoy"};
// Six different names, each with one chance in six.
inline constexpr std::string_view list_building_mall_15x15[] = {"r_b_mall_1", "r_b_mall_2", "r_b_mall_3", "r_b_mall_4",
    "r_b_mall_5", "r_b_mall_6"};
inline constexpr std::string_view list_building_quest_retrieve_equipment_ga[] = {"r_b_quest_retrieve_equipment_2"};
inline constexpr std::string_view list_building_quest_retrieve_equipment_cc[] = {"r_b_quest_retrieve_equipment_1"};
inline constexpr std::string_view list_building_quest_place_gps_outpost_for_cc[] = {"r_b_ga_outpost_1"};
inline constexpr std::string_view list_building_quest_place_gps_outpost_for_cc_after[] = {"r_b_cc_outpost_1"};
inline constexpr std::string_view list_building_quest_locate_spy_for_cc[] = {"r_b_quest_locate_spy_for_cc"};
inline constexpr std::string_view list_building_quest_find_convoy_ga[] = {"r_b_quest_convoy_ga"};
inline constexpr std::string_view list_building_boar_10x10[] = {"r_b_boar_10x10"};
// No map builds these two.
inline constexpr std::string_view list_building_village_60x60[] = {"r_b_village_1"};
inline constexpr std::string_view list_building_swamp_crystal[] = {"r_b_swamp_crystal_1"};
// clang-format on

}
