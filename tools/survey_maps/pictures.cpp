/*
 * Builds a map with drawing off, halts it, removes what would cover it and puts the picture
 * together from views the size of the screen. A whole map goes straight through these steps. A
 * template first gets a map that is stopped early, so that its plan can be changed before the
 * buildings or interiors are made, and is then built on until just before culling. As states only
 * go forward, each change to the plan has to come before the state that uses it.
 */
#include "pictures.h"

#include "engine/graphics/images.h"
#include "engine/graphics/surfaces.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "plan_file.h"
#include "world/families.h"
#include "worldgen/indoor_band.h"
#include "worldgen/templates/building_templates.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

using namespace worldgen;

namespace {

// Where building pauses for a change: sites are swapped in the plan at the first, interiors are
// put in by hand at the second.
constexpr int state_before_buildings = 10, state_before_interiors = 13;
constexpr int largest_site = 100;  // cells across; anything wider is a layout
constexpr int outdoor_light = 1;

void stop_and_uncover(map_survey& game, map_generator& map)
{
    // Every view takes another step of the game, so this timer is stopped first and can't fire
    // between two views.
    map.stop_timer(0);
    for (const char* kind : {"camera", "light_controller", "fog_setup", "loading_map", "particles_controller"})
        destroy_all(kind_by_name(kind));
    set_drawing(true);
    game.step();
}

// View by view.
bool photograph(map_survey& game, const rectangle& part, const std::string& file)
{
    // Cuts the part into views as large as the main surface. At 960 across, a part 2000 wide takes
    // views at 0, 960 and 1920, and the last one gives only 80 columns; the min() calls below keep
    // the copy inside the image.
    const int width = surface_width(main_surface()), height = surface_height(main_surface());
    image whole = make_image(int(part.width()), int(part.height()));
    for (int top = 0; top < whole.height; top += height)
        for (int left = 0; left < whole.width; left += width) {
            set_camera(part.left + left, part.top + top, width, height);
            // Set again for each view, since every step may fade them anew.
            for (instance& box : each(family::chest_general, who::asleep_too))
                box.alpha = 1;  // those out of the player's sight have faded
            game.step();
            const std::vector<std::uint8_t> view = read_surface(main_surface());
            for (int row = 0; row < std::min(height, whole.height - top); ++row)
                std::copy_n(
                    &view[std::size_t(row) * width * 4], std::min(width, whole.width - left) * 4, whole.at(left, top + row));
        }
    // Every fourth byte is a pixel's alpha. What the game left half transparent would show through
    // in the file, so all of it is made opaque.
    for (std::size_t alpha = 3; alpha < std::size_t(whole.width) * whole.height * 4; alpha += 4)
        whole.pixels[alpha] = 255;
    return save_image(file, whole.width, whole.height, whole.pixels.get());
}

// As the map's only site. None when this map has no room for it.
std::optional<cell_area> build_site(map_survey& game, map_generator& map, const template_room& room)
{
    constexpr int yard = 60;
    const std::string_view names[] = {room.name};
    game.build_until(state_before_buildings);
    // The plan now asks for this one site. The fixed slot is used only in the industrial area, and
    // only for a template 60 columns wide.
    map.plan.buildings = {{.list = names,
        .w = room.columns,
        .h = room.rows,
        .on_fixed_slot = map.area == area_id::industrial_area && room.columns == yard}};
    game.build_until(state_before_culling);
    map.plan.buildings.clear();
    if (map.marker_array.empty())
        return std::nullopt;
    // The first marker is taken as the middle of the site. For 20 by 10 cells the corner lies 10
    // columns left and 5 rows up, and two cells are added on every side.
    const cell middle = cell_at({map.marker_array[0].x, map.marker_array[0].y});
    return area_of(middle + cell{-room.columns / 2, -room.rows / 2}, room.columns, room.rows).grown(2);
}

std::optional<cell_area> build_interior(map_survey& game, map_generator& map, const template_room& room)
{
    // With neither sites nor decor in the plan, the indoor space stays free for the template.
    map.plan.buildings.clear();
    map.plan.area_decor_number = 0;
    game.build_until(state_before_interiors);
    const auto place = find_free_indoor(map, room.columns, room.rows, indoor_margin, map.grid_tile_h + indoor_margin);
    if (!place)
        return std::nullopt;
    building_deserialize_indoor(room.name, place->column, place->row, indoor_margin, outdoor_light, room.columns, room.rows);
    game.build_until(state_before_culling);
    return area_of(*place, room.columns, room.rows);
}

}

bool picture_map(map_survey& game, area_id area, std::uint32_t seed, const std::string& file, std::optional<rectangle> part)
{
    set_drawing(false);
    map_generator& map = game.build(area, seed);
    stop_and_uncover(game, map);
    // Without a part the picture ends at map_height, which leaves out the interiors below it.
    return photograph(game, part.value_or(rectangle{0, 0, double(map.plan.area_width), map.map_height}), file);
}

bool picture_templates(map_survey& game, area_id area, const std::string& folder, std::span<char* const> prefixes)
{
    constexpr std::uint32_t seed = 1;
    std::filesystem::create_directories(folder);
    bool all_taken = true;
    for (const template_room& room : read_plan_folder(std::filesystem::absolute("plans"))) {
        const bool indoors = room.name.starts_with("r_i_");
        if (std::ranges::none_of(prefixes, [&](const char* prefix) { return room.name.starts_with(prefix); })
            || (!indoors && room.columns > largest_site))
            continue;
        set_drawing(false);
        // Stopped at state 1, so that the plan can still be changed before later states read it.
        map_generator& map = game.build(area, seed, 1);
        const std::optional<cell_area> cells = (indoors ? build_interior : build_site)(game, map, room);
        stop_and_uncover(game, map);
        // A template that finds no place or can't be saved is reported and the rest still get
        // their turn; the result is false in the end.
        if (!cells || !photograph(game, pixels_of(*cells), folder + "/" + room.name + ".png")) {
            std::printf("no picture of %s\n", room.name.c_str());
            all_taken = false;
        }
    }
    return all_taken;
}
