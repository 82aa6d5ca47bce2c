/*
 * Lets templates contain others: a stamp object looks up its row by kind, draws a name and has
 * that template stamped. Without a size the template goes where the object stands, and the object
 * is destroyed. With a size it goes to a free place among the interiors, and the object remains as
 * the spot where one enters and comes out. Stamped templates can bring further stamp objects,
 * which run on their own timers, so a counter ends endless nesting.
 */
#include "worldgen/templates/stamp_objects.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/random.h"
#include "core/text.h"
#include "world/location.h"
#include "worldgen/indoor_band.h"
#include "worldgen/map_generator.h"
#include "worldgen/templates/building_templates.h"
#include "worldgen/templates/template_format.h"

namespace worldgen {
namespace {

// Nine endings without repeats, so each flat has one chance in nine.
constexpr std::string_view nine_flats = "_1 _1_2 _1_3 _2 _2_2 _2_3 _3 _3_2 _3_3";

// clang-format off
constexpr stamp_row rows[] = {
    {"deserialize_city_block_apartment_floor_1", "r_i_city_block_apartment_A_floor1", "-", 67, 90, 1},
    {"deserialize_city_block_apartment_h1_side_entrance", "r_i_city_block_apartment_h1_side_entrance"},
    {"deserialize_city_block_apartment_h1", "r_i_city_block_apartment_h1", nine_flats},
    {"deserialize_city_block_apartment_h2", "r_i_city_block_apartment_h2", nine_flats},
    {"deserialize_city_block_apartment_v1_quest_revelations_2", "r_i_city_block_apartment_v1_quest_revelations_2"},
    {"deserialize_city_block_apartment_v1", "r_i_city_block_apartment_v1", nine_flats},
    {"deserialize_city_block_apartment_v2", "r_i_city_block_apartment_v2", nine_flats},
    {"deserialize_city_fancy_I_side_entrance", "r_i_city_fancy_apartment_h1_I_side_entrance"},
    {"deserialize_city_park_cafe", "r_city_park_cafe", "_1 _2 _3 _4"},
    {"deserialize_city_park_construction", "r_city_park_construction", "_1 _2 _3 _4"},
    {"deserialize_city_park_island", "r_city_park_island", "_1 _2 _3"},
    {"deserialize_city_road_block_A", "r_i_city_road_block_A", "_1 _2 _3"},
    {"deserialize_city_road_block_B", "r_i_city_road_block_B", "_1 _1 _1 _2 _3 _4 _5"},
    {"deserialize_city_under_A", "r_i_city_under_A", "_1 _2 _2 _3 _4 _5 _5"},
    {"deserialize_city_under_B", "r_i_city_under_B", "_1 _2 _2 _3 _4 _5 _6 _6"},
    {"deserialize_city_under_C", "r_i_city_under_C", "_1 _2 _3"},
    {"deserialize_city_under_D", "r_i_city_under_D", "_1 _2 _2 _3 _4 _5"},
    {"deserialize_lab_elevator_floor", "r_i_lab_elevator", "-", 50, 50, 1},
    {"deserialize_npp_blue", "r_i_npp_blue", "-", 90, 90, 3},
    {"deserialize_npp_green", "r_i_npp_green", "-", 90, 90, 0},
    {"deserialize_npp_red", "r_i_npp_red", "-", 90, 90, 0},
    {"deserialize_npp", "r_i_npp", "-", 90, 90, 3},
    {"deserialize_outer_deity", "r_i_outer_deity", "-", 90, 90, 1},
    {"deserialize_power_plant_indoor", "r_i_nuclear_power_plant_2", "-", 75, 75, 3},
    {"deserialize_power_plant_train_station", "r_i_nuclear_power_plant_1", "-", 50, 50, 0},
};
// clang-format on

// Limits the stamps of a raid, because a template with its own stamp object in it would be stamped for ever.
constexpr int most_stamps = 1000;
room_state<int> stamps_done;

// Counts every draw for either sort of stamp: the 1000th still passes and the next one stops the
// game. The list of names is never empty, because each row has at least one ending, if just "-".
std::string draw_template(const stamp_row& row)
{
    const std::vector<std::string> names = row.array_room();
    const std::string& drawn = *game_random().pick(names);
    if (++*stamps_done > most_stamps)
        building_error("Building \"", drawn, "\" is nested without end");
    return drawn;
}

// Null for other kinds.
const stamp_row* find_stamp_row(kind_id kind) { return find_in(rows, facts_of(kind).name, &stamp_row::kind); }

}

// Joins the stem to each ending and keeps repeats. "_1 _1 _1 _2 _3 _4 _5" gives seven names, and
// the first template comes up three times in seven.
std::vector<std::string> stamp_row::array_room() const
{
    std::vector<std::string> names;
    for (const std::string_view ending : split_words(endings))
        names.push_back(std::string(stem).append(ending == "-" ? "" : ending));
    return names;
}

std::span<const stamp_row> stamp_rows() { return rows; }

void stamp_object::on_timer(int)
{
    const stamp_row* row = find_stamp_row(kind());
    // Kinds without a row, and rooms outside a raid, leave the object as it is.
    if (!row || !is_in_raid())
        return;
    if (row->dese_on_position()) {
        const cell corner = cell_at(position());
        building_deserialize(draw_template(*row), corner.column, corner.row);
        // Comes last, since nothing of the object may be used after it.
        return destroy(*this);
    }
    map_generator* map = raid_map();
    if (!map)
        return trace("Warning! The map generator does not exist");
    const auto place = find_free_indoor(*map, row->indoor_w, row->indoor_h, indoor_margin, map->grid_tile_h + indoor_margin);
    // Without a free place nothing is drawn or counted, and the object leads nowhere.
    if (!place)
        return;
    // The object's position is where the way out leads, and `this` is the caller at which the way
    // in is created. For that reason the object isn't destroyed here.
    building_deserialize_indoor(draw_template(*row), place->column, place->row, indoor_margin, row->lighting_type, row->indoor_w,
        row->indoor_h, position(), this);
}

}
