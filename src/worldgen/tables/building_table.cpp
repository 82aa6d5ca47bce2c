/*
 * Holds the table of buildings that can be entered and answers questions about its rows. A caller
 * finds a row by the id of the scenery, then asks it for the door of the frame that is drawn and
 * for the interiors to choose from. The table itself never changes; what the story alters is
 * decided anew at each call, through a function that the row points to.
 */
#include "worldgen/tables/building_table.h"

#include "dialogue/story_actions.h"
#include "quests/quest_state.h"
#include "world/location.h"

#include <algorithm>

namespace worldgen {

namespace {

// Stands for a frame without a door in the rows, and is also the answer for a frame that a row
// doesn't list.
constexpr std::optional<point> no_door;
constexpr std::optional<point> at(double x, double y) { return point{x, y}; }

// These are functions and not stored values because the rows are built only once, while the story
// goes on. A row keeps the pointer and the state is read when its interiors are asked for.
bool forest_trader_is_dead() { return story_actions_done()[story_forest_trader_killed]; }
bool junk_trader_is_dead() { return story_actions_done()[story_junk_trader_killed]; }
bool makeshift_camp_is_open() { return quest_is_complete("unlock_makeshift_camp"); }

}

// The rows are built at the first call and stay until the program ends, so spans and pointers to
// them remain good. A new row must go in at its place by id, and an id may occur only once, or
// find_building misses rows. Doors are listed by frame and not by interior: row 41 has four
// interiors but nine frames, of which 3, 6 and 7 have no door. Row 455 names its first interior
// twice to give it two chances in three.
std::span<const building_def> building_rows()
{
    // Sorted by id.
    // clang-format off
    static const building_def rows[] = {
        {29, {"r_i_sawmill_1"}, 30, 30, 1, {at(24, 0)}},
        {34, {"r_i_house_wood_1", "r_i_house_wood_2", "r_i_house_wood_3", "r_i_house_wood_4", "r_i_house_wood_5"},
            8, 8, 1, {at(62, -1), at(41, -1), at(18, -1)}},
        {41, {"r_i_factory_small_1", "r_i_factory_small_2", "r_i_factory_small_3", "r_i_factory_small_4"},
            15, 15, 1, {at(48, -1), at(34, -1), at(34, -1), no_door, at(26, -1), at(72, -1), no_door, no_door, at(120, -1)}},
        {42, {"r_i_factory_big_1", "r_i_factory_big_2", "r_i_factory_big_3", "r_i_factory_big_4"},
            30, 30, 1, {at(150, -1), at(115, -1), at(96, -1), at(224, -1), at(150, -1)}},
        {43, {"r_i_factory_small_1", "r_i_factory_small_2", "r_i_factory_small_3", "r_i_factory_small_4"},
            15, 15, 1, {at(48, -1), at(34, -1), at(34, -1), no_door, at(26, -1), at(72, -1), no_door, no_door, at(120, -1)}},
        {54, {"r_i_sawmill_small_building_1", "r_i_sawmill_small_building_2", "r_i_sawmill_small_building_3", "r_i_sawmill_small_building_4"},
            8, 8, 1, {at(24, 0)}},
        {70, {"r_i_oil_big_1"}, 50, 50, 0, {at(272, 0)}},
        {73, {"r_i_oil_small_1", "r_i_oil_small_2", "r_i_oil_small_3"}, 8, 8, 1, {at(14, 0)}},
        {79, {"r_i_warehouse_1", "r_i_warehouse_2"}, 20, 30, 1, {at(194, -1), at(194, -1)}},
        {80, {"r_i_oil_medium_1", "r_i_oil_medium_2", "r_i_oil_medium_3"}, 20, 20, 1, {at(158, 0)}},
        {152, {"r_i_sewer_3"}, 150, 120, 0, {at(1, 1)}},
        {198, {"r_i_radio_tower_building1"}, 70, 60, 0, {at(64, 0)}},
        {201, {"r_i_lair_ghoul2"}, 40, 40, 0, {at(16, 0)}},
        {202, {"r_i_motel_1"}, 40, 40, 1, {at(160, 0)}},
        {243, {"r_i_house_wood_dark_1", "r_i_house_wood_dark_2", "r_i_house_wood_dark_3"},
            8, 8, 1, {at(24, 0), at(24, 0), at(24, 0)}},
        {251, {"r_i_house_wood_dark_capanno_1", "r_i_house_wood_dark_capanno_2", "r_i_house_wood_dark_capanno_3"},
            8, 8, 1, {at(24, 0)}},
        {254, {"r_i_house_wood_stazione_polizia_1"}, 15, 15, 1, {at(50, 0)}},
        {283, {"r_i_motel_quest"}, 40, 40, 1, {at(160, 0)}},
        {305, {"r_i_forest_trader"}, 8, 8, 1, {at(16, 0)}, "r_i_forest_trader_morto", forest_trader_is_dead},
        {315, {"r_i_oil_crimson_trader"}, 8, 8, 1, {at(14, 0)}},
        {323, {"r_i_junk_trader"}, 15, 15, 0, {at(0, 0)}, "r_i_junk_trader_morto", junk_trader_is_dead},
        {334, {"r_i_mall_undergound"}, 150, 100, 0, {at(-32, 4)}},
        {336, {"r_i_mall"}, 150, 100, 2, {at(0, 0)}},
        {450, {"r_i_city_fancy_A_floor0", "r_i_city_fancy_A_floor0_2", "r_i_city_fancy_A_floor0_3"}, 53, 46, 1, {at(134, 208)}},
        {453, {"r_i_city_fancy_B_floor0", "r_i_city_fancy_B_floor0_2", "r_i_city_fancy_B_floor0_3"}, 45, 40, 1, {at(58, 130)}},
        {455, {"r_i_city_fancy_C", "r_i_city_fancy_C", "r_i_city_fancy_C_2"}, 40, 35, 1, {at(86, 304)}},
        {456, {"r_i_city_fancy_D_floor0_1", "r_i_city_fancy_D_floor0_2", "r_i_city_fancy_D_floor0_3"},
            25, 25, 1, {at(280, 224)}},
        {458, {"r_i_city_fancy_E_floor1_1", "r_i_city_fancy_E_floor1_2", "r_i_city_fancy_E_floor1_3"},
            40, 40, 1, {at(100, 142)}},
        {460, {"r_i_city_fancy_F_floor0_1", "r_i_city_fancy_F_floor0_2", "r_i_city_fancy_F_floor0_3"},
            35, 30, 1, {at(60, 192)}},
        {462, {"r_i_city_fancy_pino_kaffelund", "r_i_city_fancy_pino_kaffelund_2", "r_i_city_fancy_pino_kaffelund_3"},
            40, 40, 1, {at(120, 210)}},
        {464, {"r_i_city_gas_station", "r_i_city_gas_station_2", "r_i_city_gas_station_3"}, 30, 20, 1, {at(40, 162)}},
        {469, {"r_i_city_fancy_H_floor0", "r_i_city_fancy_H_floor0_2", "r_i_city_fancy_H_floor0_3"}, 40, 65, 1, {at(118, 258)}},
        {470, {"r_i_city_fancy_I_floor0", "r_i_city_fancy_I_floor0_2", "r_i_city_fancy_I_floor0_3"}, 40, 58, 1, {at(34, 306)}},
        {508, {"r_i_city_police_station", "r_i_city_police_station_2"}, 50, 40, 1, {at(64, 8)}},
        {511, {"r_i_city_fire_station_1", "r_i_city_fire_station_2", "r_i_city_fire_station_3"}, 47, 29, 1, {at(40, 32)}},
        {529, {"r_i_city_warehouse_1", "r_i_city_warehouse_2"}, 40, 50, 1, {at(200, 8)}},
        {530, {"r_i_city_park_cafe_1"}, 15, 15, 1, {at(56, 96)}},
        {531, {"r_i_city_school_1"}, 63, 40, 1, {at(168, 230)}},
        {532, {"r_i_city_cafe_1", "r_i_city_cafe_2", "r_i_city_cafe_3"}, 20, 20, 1, {at(168, 117)}},
        {534, {"r_i_city_market_1", "r_i_city_market_2", "r_i_city_market_3", "r_i_city_market_4"}, 30, 31, 1, {at(112, 230)}},
        {539, {"r_i_city_block_apartment_A_floor0"}, 67, 90, 1, {at(246, 290)}},
        {548, {"r_i_city_office_floor0_1", "r_i_city_office_floor0_2", "r_i_city_office_floor0_3"}, 80, 50, 1, {at(224, 355)}},
        {583, {"r_i_city_police_station_bandit"}, 50, 40, 1, {at(64, 8)}},
        {614, {"r_i_mall_bridge_to_zazuz"}, 50, 50, 0, {at(0, 20)}},
        {619, {"r_i_quest_machinery"}, 90, 40, 0, {at(16, 8)}},
        {621, {"r_i_city_headquarter"}, 70, 50, 1, {at(705, 432)}},
        {630, {"r_i_sawmill_2_bandit"}, 70, 50, 1, {at(24, 0)}},
        {641, {"r_i_mw_bunker_before"}, 50, 50, 3, {at(0, 0)}, "r_i_mw_bunker", makeshift_camp_is_open},
        {645, {"r_i_npp_undergound_railroad"}, 75, 25, 2, {at(0, 0)}},
    };
    // clang-format on
    return rows;
}

// The pointer leads into the table itself, so the caller must not free it.
const building_def* find_building(int decor_id)
{
    const auto rows = building_rows();
    // A binary search, which relies on the order of the rows. It stops at the first id that isn't
    // smaller than the one wanted: 35 stops at row 41, and 700 runs to the end.
    const auto found = std::ranges::lower_bound(rows, decor_id, {}, &building_def::decor_id);
    // The end has to be ruled out before the row is read, and the id compared because the search
    // also stops at a neighbour. For 35 the row found is 41, so the result is null.
    return found != rows.end() && found->decor_id == decor_id ? &*found : nullptr;
}

// The result is an offset from the building's position and not a place on the map.
std::optional<point> building_def::entrance(double frame) const
{
    // The range is checked before the conversion, since a negative or too large double has no
    // valid index. Fractions are cut off: with the nine frames of row 41, 8.9 gives entry 8, while
    // 9.0 and anything below zero give no door.
    return frame >= 0 && frame < double(entrances.size()) ? entrances[std::size_t(frame)] : no_door;
}

// The span points into this row or its list, so it must not outlive the row. That holds for rows
// of the table, but not for a temporary copy of one.
std::span<const std::string_view> building_def::interiors() const
{
    // Most rows have no is_later, so the pointer is tested before it is called. Outside a raid the
    // story isn't asked and the usual list applies.
    if (is_later && is_in_raid() && is_later())
        return {&later_interior, 1};
    return b_list;
}

}
