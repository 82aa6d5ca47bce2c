/*
 * Turns a named template into instances and, when there is a raid map, into cells of its grids and
 * tile layers. `building_deserialize` finds the bytes and hands `read_template` a listener, which
 * places each entry as soon as it is read. `instance_stamp` creates things, and `map_stamp`
 * inherits that and adds the map's cells, so things come about the same way in both cases. The
 * indoor variant stamps first and then marks the area and its light level on the map.
 */
#include "worldgen/templates/building_templates.h"
#include "core/find.h"
#include "environment/light/light.h"
#include "world/families.h"
#include "worldgen/raid_map.h"

#include "worldgen/map_generator.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/building_table.h"
#include "worldgen/templates/template_format.h"
#include "worldgen/templates/template_index.h"

namespace worldgen {
namespace {

// With a way out at (160, 96) in the room, one arrives at (168, 101), a little beside it.
constexpr point arrival_inside{8, 5};  // from the way out
constinit kind_ref indoor{"indoor"};

// By template_layer.
constexpr tile_map* map_generator::*tile_layers[] = {&map_generator::layer_tileset_floor_indoor,
    &map_generator::layer_tileset_wall_below_indoor, &map_generator::layer_tileset_wall_above_indoor,
    &map_generator::layer_tileset_cartelli, &map_generator::layer_building_test, &map_generator::layer_floor_detail,
    &map_generator::layer_tileset_boat};

// By template_way.
constexpr struct {
    // Both are written at the same column and row: `cells` gets the content of the way, `tiles`
    // its picture.
    grid<code> map_generator::*cells;
    tile_map* map_generator::*tiles;
} ways[] = {{&map_generator::grid_strada, &map_generator::layer_tileset_road},
    {&map_generator::grid_parking, &map_generator::layer_tileset_parking},
    {&map_generator::grid_train, &map_generator::layer_tileset_railroad}};

// An interior with this level gets no light at its door.
constexpr int pitch_dark = 0;  // of an interior's light

// Falls back to the caller's own position when it isn't scenery, when its scenery is no building,
// or when the building has no entrance for the current frame.
point door_of(const instance& caller)
{
    const auto* scenery = dynamic_cast<const decor*>(&caller);
    const building_def* building = scenery ? find_building(scenery->decor_id) : nullptr;
    return caller.position() + (building ? building->entrance(caller.frame).value_or(point{}) : point{});
}

// A little light falls out of a house, which shows its door at night.
void light_doorway(const instance& house)
{
    constexpr point to_the_threshold{8, 0};
    // A house that itself stands in an interior gets no light.
    if (house.is_a(family::decor_parent) && !is_indoors(house.position()))
        create_light("doorway", door_of(house) + to_the_threshold);
}

// Makes a one-way passage: whoever enters at `at` comes out at `target`. A way in and out takes
// two calls.
void create_entrance(point at, point target)
{
    auto& way = create_as<entrance>(indoor, at);
    way.tele_x = target.x;
    way.tele_y = target.y;
}

// Creates the instances, which is all that a room without a map can take.
class instance_stamp : public template_listener {
public:
    // Keeps a view of the name and a bare pointer to the caller, so both have to outlive the
    // stamping.
    instance_stamp(std::string_view name, int cx, int cy, std::optional<point> inside_target, const instance* caller)
        : cx_(cx), cy_(cy), name_(name), inside_target_(inside_target), caller_(caller)
    {
    }

    void on_instance(kind_id kind, point at) override { create(kind, in_room(at), 0); }
    void on_decor(int decor_id, point at) override { place_obj_map(decor_id, in_room(at)); }

    void on_way_out(point at) override
    {
        // Needs both a target and a caller. The way in is created here too, so a template without
        // a way out can't be entered.
        if (inside_target_ && caller_) {
            create_entrance(in_room(at), *inside_target_);
            create_entrance(door_of(*caller_), in_room(at) + arrival_inside);
        } else if (first_time("way out of " + std::string(name_))) {
            building_trace("Warning! Building \"", name_, "\" has a way out, but nothing that it could lead to");
        }
    }

protected:
    // In cells of 16 px; `map_stamp` divides them for grids with larger cells.
    const int cx_, cy_;

private:
    // Positions in a template count in pixels from its upper left corner.
    point in_room(point at) const { return at + cell{cx_, cy_}.corner(); }

    std::string_view name_;
    std::optional<point> inside_target_;
    const instance* caller_;
};

class map_stamp : public instance_stamp {
public:
    // Copies the corner, target and caller from `things`, so that both stamps work with the same
    // values.
    map_stamp(const instance_stamp& things, map_generator& map) : instance_stamp(things), map_(map) {}

    // A layer of scale 6 has tiles six cells wide, so a corner at `cx` 12 adds 2 columns. The
    // division drops the remainder: 14 adds 2 as well.
    void on_tile(template_layer layer, int scale, int column, int row, tile t) override
    {
        (map_.*tile_layers[int(layer)])->set(column + cx_ / scale, row + cy_ / scale, t);
    }

    void on_fence(int column, int row, int kind) override
    {
        // Kinds count from 1. The reader has already refused those outside the array.
        map_.grid_fence.set(column + cx_, row + cy_, fence_sprites[kind - 1]);
    }

    void on_grid_cell(template_grid which, int column, int row, int content) override
    {
        // The second floor grid keeps the kind itself, while the other one keeps just whether the
        // content differs from 0.
        if (which == template_grid::floor2)
            map_.grid_floor2.set(column + cx_, row + cy_, floor_kind(content));
        else
            map_.grid_prevent_spawn.set(column + cx_, row + cy_, content != 0);
    }

    void on_way(template_way way, int column, int row, int content, tile t) override
    {
        // Ways have cells of their own size, so the corner is converted before it is added.
        column += cx_ / tiles_a_way;
        row += cy_ / tiles_a_way;
        (map_.*ways[int(way)].cells).set(column, row, code(content));
        (map_.*ways[int(way)].tiles)->set(column, row, t);
    }

    void on_ground(int column, int row, bool open) override
    {
        // A cell of `grid_map` is two cells of the template's corner wide, so `cx` 10 adds 5.
        map_.grid_map.set(column + cx_ / 2, row + cy_ / 2, open ? walkable : wall);
    }

    void on_water(int column, int row, tile t) override
    {
        column += cx_;
        row += cy_;
        map_.grid_water.set(column, row, water);
        // Halved after the corner is added: column 3 with `cx` 5 gives 8 / 2 = 4, where halving
        // each first would give 3. One cell of water makes the whole ground cell walkable.
        map_.grid_map.set(column / 2, row / 2, walkable);
        map_.layer_tileset_water->set(column, row, t);
    }

private:
    map_generator& map_;
};

}
}

void building_deserialize(std::string_view name, int cx, int cy, std::optional<point> inside_target, const instance* caller)
{
    const std::string* bytes = building_buffer(name);
    if (!bytes)
        building_error("Couldn't find a buffer for building \"", name, "\"");
    // Used for error messages alone; a template that isn't listed goes by its own name there.
    const std::string* listed = find_in(building_filename_dict(), name);
    const std::string_view file = listed ? *listed : name;
    worldgen::instance_stamp things(name, cx, cy, inside_target, caller);
    if (map_generator* map = raid_map()) {
        worldgen::map_stamp everything(things, *map);
        worldgen::read_template(name, file, *bytes, everything);
    } else {
        worldgen::read_template(name, file, *bytes, things);
    }
}

void building_deserialize_indoor(std::string_view name, int cx, int cy, int margin, int light, int width, int height,
    std::optional<point> inside_target, const instance* caller)
{
    building_deserialize(name, cx, cy, inside_target, caller);
    map_generator* map = raid_map();
    if (!map)
        return;
    // With `cx` 100, a margin of 5 and a width of 50, the columns run from 95 to 154, which are 50
    // + 2 * 5 cells with both ends counted.
    const int right = cx + margin + width - 1, bottom = cy + margin + height - 1;
    map->grid_indoor.fill(cx - margin, cy - margin, right, bottom, true);
    map->grid_light_indoor.fill(cx - margin, cy - margin, right, bottom, worldgen::code(light));
    if (light != worldgen::pitch_dark && caller)
        worldgen::light_doorway(*caller);
}
