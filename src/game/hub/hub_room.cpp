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

#include <algorithm>
#include <sstream>
#include <string>
#include <string_view>

namespace {

constexpr int columns = 124, rows = 94, cell = 16;
constexpr const char* plan_file = "rooms/hub.txt";
constexpr const char* tile_set = "ts_indoor";

struct named_tile {
    std::string_view name;
    tile number;
};
constexpr tile boards = 384;  // a block of 2 x 2
constexpr named_tile floors[] = {{"boards", boards}, {"concrete", 64}, {"slabs", 67}, {"dark", 72}, {"small_slabs", 73},
    {"tiles", 96}, {"earth", 101}, {"grass", 103}, {"gravel", 104}, {"metal", 335}, {"lozenges", 521}, {"grating", 553}};
constexpr named_tile carpets[] = {{"red", 448}, {"green", 453}, {"blue", 458}, {"sand", 463}};  // edges follow the middle
// clang-format off
constexpr named_tile details[] = {
    {"cracked", 65}, {"stained", 66}, {"drain", 68}, {"yellow", 69}, {"yellow_up", 70}, {"hazard", 71},
    {"oil", 768}, {"blood", 770}, {"rust", 772}, {"mould", 774}, {"cable", 776}, {"cable_up", 777}, {"rubble", 780},
    {"papers", 781}, {"glass", 782}, {"puddle", 783}, {"casings", 784}, {"moss", 785}, {"tufts", 786}, {"weeds", 787}, {"flowers", 788},
    {"danger", 1024}, {"radiation", 1025}, {"fire", 1026}, {"help", 1027}, {"way_right", 1028}, {"way_left", 1029},
    {"current", 1030}, {"poster", 1031}, {"poster_2", 1032}, {"poster_3", 1033}, {"poster_4", 1034}, {"clock", 1035},
    {"plan", 1036}};
// clang-format on

// Rows of the tile set, each with all parts of one kind of wall.
constexpr named_tile walls[] = {{"bunker", 4}, {"cottage", 5}, {"bricks", 6}, {"laboratory", 7}, {"dug", 8}};
enum wall_part : tile {
    face_upper = 0,
    face_lower = 1,
    top = 6,
    door_upper = 23,
    vent_upper = 27,
    lamp_upper = 29  // lower halves follow
};

struct lamp_colour {
    std::string_view name;
    colour light;
};
constexpr lamp_colour lamp_colours[] = {{"cold", rgb(150, 214, 205)}, {"warm", rgb(255, 204, 130)}, {"red", rgb(255, 92, 70)}};

class hub_builder {
public:
    hub_builder()
        : floor_(columns, rows, 0, 0), walls_(columns, rows, walls[0].number, 0),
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
    template <std::size_t size> static tile find(const named_tile (&table)[size], const std::string& name)
    {
        const auto found = std::ranges::find(table, name, &named_tile::name);
        return found == std::end(table) ? 0 : found->number;
    }

    bool read_line(const std::string& what, std::istream& words)
    {
        std::string name;
        int x = 0, y = 0;
        if (what == "room") {
            int width = 0, height = 0;
            std::string floor, wall;
            words >> x >> y >> width >> height >> floor >> wall;
            return words && room(x, y, width, height, find(floors, floor), find(walls, wall));
        }
        if (what == "floor" || what == "carpet") {
            int width = 0, height = 0;
            words >> name >> x >> y >> width >> height;
            return words
                && (what == "floor" ? cover(find(floors, name), x, y, width, height)
                                    : carpet(find(carpets, name), x, y, width, height));
        }
        if (what == "lamp")
            return words >> name >> x >> y && lamp(name, x, y);
        if (what == "door" || what == "vent")
            return words >> x >> y && on_wall(what == "door" ? door_upper : vent_upper, x, y);
        if (what == "ways") {
            double to_x = 0, to_y = 0;
            return words >> x >> y >> to_x >> to_y && (way(x, y, to_x, to_y), way(to_x, to_y, x, y), true);
        }
        if (int pieces = 0; what == "rails")
            return words >> x >> y >> pieces && rails(x, y, pieces);
        if (!(words >> name >> x >> y))
            return false;
        if (what == "detail")
            return find(details, name) && (over_.set(x, y, find(details, name)), true);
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
        enum : tile { inside, edge_above, edge_left, edge_below, edge_right };
        constexpr tile first_carpet = 448, first_corner = 480, tiles_of_a_carpet = 5;
        const tile corners = first_corner + (middle - first_carpet) / tiles_of_a_carpet * 4;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                const bool left = x == 0, right = x == width - 1, above = y == 0, below = y == height - 1;
                over_.set(column + x, row + y,
                    (left || right) && (above || below) ? corners + right + 2 * below
                                                        : middle
                            + (left         ? edge_left
                                    : right ? edge_right
                                    : above ? edge_above
                                    : below ? edge_below
                                            : inside));
            }
        return middle != 0;
    }

    bool on_wall(wall_part upper, int column, int row)
    {
        const tile first = walls_.get(column, row) * tiles_in_a_row;
        over_.set(column, row - 2, first + upper);
        over_.set(column, row - 1, first + upper + 1);
        return true;
    }

    static void way(double x, double y, double to_x, double to_y)
    {
        auto& door = create_as<entrance>(kind_by_name("indoor"), x, y);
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
        on_wall(lamp_upper, column, row);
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

    bool open(int column, int row) const { return floor_.get(column, row) != 0; }
    // Above a floor one sees the front of the wall, two cells high.
    bool face(int column, int row) const { return !open(column, row) && (open(column, row + 1) || open(column, row + 2)); }
    bool low(int column, int row) const { return open(column, row) || face(column, row); }

    tile tile_at(int column, int row) const
    {
        if (const tile floor = floor_.get(column, row))
            return floor == boards ? boards + column % 2 + row % 2 * tiles_in_a_row : floor;
        const tile first = walls_.get(column, row) * tiles_in_a_row;
        if (face(column, row))
            return first + (open(column, row + 1) ? face_lower : face_upper);
        return first + top_tile(column, row);
    }

    // Which edges the top of a wall shows.
    tile top_tile(int column, int row) const
    {
        // By the sides that are open: above 1, below 2, left 4, right 8.
        constexpr tile by_sides[16] = {6, 10, 7, 16, 8, 11, 13, 8, 9, 12, 14, 9, 15, 11, 13, 6};
        const int sides = low(column, row - 1) + 2 * low(column, row + 1) + 4 * low(column - 1, row) + 8 * low(column + 1, row);
        if (sides)
            return by_sides[sides];
        if (low(column - 1, row - 1))
            return 17;
        if (low(column + 1, row - 1))
            return 18;
        if (low(column - 1, row + 1))
            return 19;
        if (low(column + 1, row + 1))
            return 20;
        return top;
    }

    bool blocks(int column, int row) const
    {
        if (open(column, row))
            return false;
        for (int y = row - 1; y <= row + 1; ++y)
            for (int x = column - 1; x <= column + 1; ++x)
                if (open(x, y))
                    return true;
        return false;
    }

    // One for each run of wall cells.
    void place_solids(int row) const
    {
        for (int column = 0; column < columns; ++column) {
            const int first = column;
            while (column < columns && blocks(column, row))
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
