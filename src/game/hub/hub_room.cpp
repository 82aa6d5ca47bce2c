#include "game/hub/hub_room.h"

#include "core/files.h"
#include "core/grid.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/world/instance.h"
#include "engine/world/layers.h"
#include "engine/world/tiles.h"
#include "environment/light/light.h"
#include "game/room_set_up.h"
#include "game/saves/slot_loading.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/templates/indoor_tiles.h"

#include <algorithm>
#include <sstream>
#include <string>
#include <string_view>

using namespace worldgen;

namespace {

constexpr int columns = 124, rows = 94, cell = 16;
constexpr const char* plan_file = "rooms/hub.txt";
constexpr const char* tile_set = "ts_indoor";

struct lamp_colour {
    std::string_view name;
    colour light;
};
constexpr lamp_colour lamp_colours[] = {{"cold", rgb(150, 214, 205)}, {"warm", rgb(255, 204, 130)}, {"red", rgb(255, 92, 70)}};

class hub_builder {
public:
    hub_builder()
        : floor_(columns, rows, 0, 0), walls_(columns, rows, walls_by_name("bunker"), 0),
          ground_(create_tile_map("Floor", {}, tile_set, cell, columns, rows)),
          over_(create_tile_map("Floor_details", {}, tile_set, cell, columns, rows))
    {
    }

    void read(const std::string& text)
    {
        std::istringstream lines(text);
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            std::istringstream words(line.substr(0, line.find('#')));
            if (std::string what; words >> what && !read_line(what, words))
                trace("The hub's plan, line ", number, ": ", line);
        }
    }

    void lay()
    {
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column)
                ground_.set(column, row, tile_at(column, row));
        for (int row = 0; row < rows; ++row)
            place_solids(row);
    }

private:
    bool read_line(const std::string& what, std::istream& words)
    {
        std::string name;
        int x = 0, y = 0;
        if (what == "room") {
            int width = 0, height = 0;
            std::string floor, wall;
            words >> x >> y >> width >> height >> floor >> wall;
            return words && room(x, y, width, height, floor_by_name(floor), walls_by_name(wall));
        }
        if (what == "floor" || what == "carpet") {
            int width = 0, height = 0;
            words >> name >> x >> y >> width >> height;
            return words
                && (what == "floor" ? cover(floor_by_name(name), x, y, width, height)
                                    : carpet(carpet_by_name(name), x, y, width, height));
        }
        if (what == "lamp")
            return words >> name >> x >> y && lamp(name, x, y);
        if (what == "door" || what == "vent")
            return words >> x >> y && on_wall(what == "door" ? wall_shut_door : wall_vent, x, y);
        if (what == "ways") {
            double to_x = 0, to_y = 0;
            return words >> x >> y >> to_x >> to_y && (way(x, y, to_x, to_y), way(to_x, to_y, x, y), true);
        }
        if (int pieces = 0; what == "rails")
            return words >> x >> y >> pieces && rails(x, y, pieces);
        if (!(words >> name >> x >> y))
            return false;
        if (what == "detail")
            return detail_by_name(name) && (over_.set(x, y, detail_by_name(name)), true);
        return what == "put" && put(name, x, y);
    }

    bool room(int column, int row, int width, int height, tile floor, tile wall)
    {
        if (!floor || !wall)
            return false;
        constexpr int thickness = 3;
        floor_.fill(column, row, column + width - 1, row + height - 1, floor);
        walls_.fill(column - thickness, row - thickness, column + width + thickness, row + height + thickness, wall);
        return true;
    }

    bool cover(tile floor, int column, int row, int width, int height)
    {
        if (floor)
            floor_.fill(column, row, column + width - 1, row + height - 1, floor);
        return floor != 0;
    }

    bool carpet(tile middle, int column, int row, int width, int height)
    {
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                over_.set(column + x, row + y, carpet_tile(middle, x, y, width, height));
        return middle != 0;
    }

    bool on_wall(wall_part upper, int column, int row)
    {
        const tile first = walls_.get(column, row);
        over_.set(column, row - 2, first + upper);
        over_.set(column, row - 1, first + upper + 1);
        return true;
    }

    static void way(double x, double y, double to_x, double to_y)
    {
        auto& door = create_as<entrance>(kind_by_name("indoor"), x - cell / 2, y - cell / 2);
        door.tele_x = to_x;
        door.tele_y = to_y;
    }

    static bool rails(double x, double y, int pieces)
    {
        constexpr int size = 96;
        constexpr tile across = 1;
        tile_map& way = create_tile_map("Floor_details", {x, y}, "ts_railroad", size, pieces, 1);
        for (int column = 0; column < pieces; ++column)
            way.set(column, 0, across);
        return true;
    }

    bool lamp(const std::string& name, int column, int row)
    {
        const auto found = std::ranges::find(lamp_colours, name, &lamp_colour::name);
        if (found == std::end(lamp_colours))
            return false;
        on_wall(wall_lamp, column, row);
        const double x = column * cell + 8, y = row * cell;
        create_as<light>(kind_by_name("light_wall_lamp_bulb"), x, y - 20).own_color = found->light;
        create_as<light>(kind_by_name("light_wall_lamp_light"), x, y + 24).own_color = found->light;
        return true;
    }

    // Things sort by their lower edge.
    static bool put(const std::string& name, double x, double y)
    {
        const kind_id kind = kind_by_name(name);
        if (kind)
            create(kind, x, y, -y);
        return static_cast<bool>(kind);
    }

    tile tile_at(int column, int row) const
    {
        if (const tile floor = floor_.get(column, row))
            return floor_tile(floor, column, row);
        return walls_.get(column, row) + wall_tile(floor_, column, row);
    }

    // One for each run of wall cells.
    void place_solids(int row) const
    {
        for (int column = 0; column < columns; ++column) {
            const int first = column;
            while (column < columns && borders_on_floor(floor_, column, row))
                ++column;
            if (column > first)
                create(family::solid, first * cell, row * cell).set_scale(column - first, 1);
        }
    }

    grid<tile> floor_, walls_;
    tile_map &ground_, &over_;
};

void prepare()
{
    prepare_played_room();
    create_layer("Floor", 10000);
    create_layer("Floor_details", 9999);
    create_layer("Natale_luci", 0);
    show_layer("Natale_luci", false);
}

void build()
{
    set_up_hub_room();
    const auto plan = read_file(file_root_path(file_root::working) + plan_file);
    if (!plan)
        trace_error("The hub's plan is missing: ", plan_file);
    hub_builder hub;
    hub.read(*plan);
    hub.lay();
}

}

room_plan hub_room_plan()
{
    room_plan plan{.name = hub_room, .width = columns * cell, .height = rows * cell};
    plan.prepare = prepare;
    plan.placed = {{.kind = "controller"}, {.kind = "player_room_spawn"}};
    plan.on_create = build;
    return plan;
}
