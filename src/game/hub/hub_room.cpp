/*
 * Builds the hub from a text plan. hub_room_plan names the steps: prepare creates the layers, and
 * build reads the plan and fills them. Most lines of the plan create their instances at once, but
 * floors are only gathered in a grid, because the walls can be found only when the whole floor is
 * known.
 */
#include "game/hub/hub_room.h"

#include "core/files.h"
#include "core/find.h"
#include "core/grid.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/world/instance.h"
#include "engine/world/layers.h"
#include "engine/world/tiles.h"
#include "environment/light/light.h"
#include "foundation/helpers.h"
#include "game/room_set_up.h"
#include "game/saves/slot_loading.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/objects/decor.h"
#include "worldgen/objects/entrance.h"
#include "worldgen/steps/cells.h"
#include "worldgen/templates/indoor_tiles.h"

#include <optional>
#include <sstream>
#include <string>
#include <string_view>

using namespace worldgen;

namespace {

// In cells; hub_room_plan multiplies them by tile_size for the size of the room.
constexpr int columns = 124, rows = 94;
constexpr const char* plan_file = "rooms/hub.txt";
constexpr const char* tile_set = "ts_indoor";
constexpr const char* fairy_lights = "Natale_luci";

struct lamp_colour {
    std::string_view name;
    colour light;
};
constexpr lamp_colour lamp_colours[] = {{"cold", rgb(150, 214, 205)}, {"warm", rgb(255, 204, 130)}, {"red", rgb(255, 92, 70)},
    {"violet", rgb(196, 130, 255)}, {"green", rgb(150, 230, 110)}};

// Call read first and lay once after it. The layers from prepare have to exist before one is
// constructed.
class hub_builder {
public:
    hub_builder()
        : floor_(columns, rows, 0, 0), details_(create_tile_map("Floor_details", {}, tile_set, tile_size, columns, rows))
    {
    }

    // A bad line is reported with its number and skipped, and the rest of the plan is still read.
    // Text from a # on is cut off, so "block 32 48 64 16 # crate" reads as a block with four
    // numbers. A line with nothing left is passed over silently.
    void read(const std::string& text)
    {
        std::istringstream lines(text);
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            std::istringstream words(line.substr(0, line.find('#')));
            if (std::string what; words >> what && !read_line(what, words))
                trace("The hub's plan: line ", number, " is incomplete, or names what doesn't exist: ", line);
        }
    }

    // The player sees the painting; the tiles of the hidden layer "Floor" tell footsteps how to sound.
    void lay()
    {
        tile_map& ground = create_tile_map("Floor", {}, tile_set, tile_size, columns, rows);
        for (int row = 0; row < rows; ++row) {
            for (int column = 0; column < columns; ++column)
                ground.set(column, row, floor_tile(floor_.get(column, row), column, row));
            place_solids(row);
        }
        // Rounds up, so that a last partial row is painted too: a height of 130 would give (130 +
        // 63) / 64 = 3 rows, not 2.
        constexpr int piece = 64, painted_rows = (rows * tile_size + piece - 1) / piece;
        tile_map& painting = create_tile_map("Painting", {}, "ts_hub", piece, tiles_in_a_row, painted_rows);
        // The picture's tiles are numbered from left to right and then downwards, so each number
        // is also its place.
        for (int number = 0; number < tiles_in_a_row * painted_rows; ++number)
            painting.set(number % tiles_in_a_row, number / tiles_in_a_row, number);
    }

private:
    // Returns false when a number is missing or a name isn't known, which makes read report the
    // line. Each branch reads its words in its own order: "room" has the floor's name last,
    // "floor" has it first.
    bool read_line(const std::string& what, std::istream& words)
    {
        std::string name;
        int x = 0, y = 0, width = 0, height = 0;
        // Accepted, but nothing is built from it here.
        if (what == "paint")
            return true;
        if (what == "room")
            return words >> x >> y >> width >> height >> name && cover(floor_by_name(name), x, y, width, height);
        if (what == "floor")
            return words >> name >> x >> y >> width >> height && cover(floor_by_name(name), x, y, width, height);
        if (what == "block")
            return words >> x >> y >> width >> height && block(x, y, width, height);
        if (int group = 0; what == "garland")
            return words >> group >> x >> y && garland(group, x, y);
        if (int to_x = 0, to_y = 0; what == "ways")
            return words >> x >> y >> to_x >> to_y && ways({double(x), double(y)}, {double(to_x), double(to_y)});
        // Every remaining kind of line begins with a name and a position.
        if (!(words >> name >> x >> y))
            return false;
        if (what == "detail")
            return detail(detail_by_name(name), x, y);
        // Given in cells: column 3 puts the lamp at 3.5 tiles, the middle of the column, with the
        // foot of the wall at the row's upper edge. The lines handled below give x and y in room
        // units.
        if (what == "lamp")
            return lamp(name, x * tile_size + tile_size / 2, y * tile_size);
        if (what == "light")
            return shine("light_wall_lamp_light", name, x, y);
        // The frame may be left out. "stand" and "hang" then take frame 0, while "put" leaves the
        // frame to the piece.
        std::optional<int> frame;
        if (int given = 0; words >> given)
            frame = given;
        if (what == "stand" || what == "hang")
            return set_piece(sprite_id(name), x, y, frame.value_or(0), what == "hang");
        return what == "put" && put(name, x, y, frame);
    }

    bool cover(tile floor, int column, int row, int width, int height)
    {
        // The last column and row are included, hence the - 1: column 5 with width 3 fills 5, 6
        // and 7. A floor of 0 is an unknown name and fills nothing.
        if (floor)
            floor_.fill(column, row, column + width - 1, row + height - 1, floor);
        return floor != 0;
    }

    bool detail(tile number, int column, int row)
    {
        details_.set(column, row, number);
        return number != 0;
    }

    static bool block(double x, double y, double width, double height)
    {
        // One solid covers a tile at scale 1, so it is stretched: a width of two and a half tiles
        // gives 2.5.
        create(family::solid_can_see, {x, y}).set_scale(width / tile_size, height / tile_size);
        return true;
    }

    static bool ways(point one, point other)
    {
        // Makes a door at each end that leads to the other. The doors are moved by half a tile to
        // lie centred on their points, but the player is sent to the point itself.
        for (const auto& [from, to] : {std::pair{one, other}, {other, one}}) {
            auto& door = create_as<entrance>(kind_by_name("indoor"), from - point{tile_size / 2, tile_size / 2});
            door.tele_x = to.x;
            door.tele_y = to.y;
        }
        return true;
    }

    static bool shine(const char* kind, const std::string& colour_name, double x, double y)
    {
        const auto* found = find_in(lamp_colours, colour_name, &lamp_colour::name);
        if (!found)
            return false;
        create_as<light>(kind_by_name(kind), {x, y}).own_color = found->light;
        return true;
    }

    static bool lamp(const std::string& colour_name, double x, double foot_of_wall)
    {
        // The bulb hangs 20 above the foot of the wall and its light falls 24 below it. An unknown
        // colour fails at the bulb, so no half of a lamp is created.
        return shine("light_wall_lamp_bulb", colour_name, x, foot_of_wall - 20)
            && shine("light_wall_lamp_light", colour_name, x, foot_of_wall + 24);
    }

    static bool garland(int group, double x, double y)
    {
        // The group's number is the end of the kind's name: group 2 asks for "light_natale_2".
        const kind_id kind = kind_by_name(concat("light_natale_", group));
        if (kind)
            create_on(fairy_lights, kind, {x, y});
        return static_cast<bool>(kind);
    }

    // Things sort by their lower edge.
    static bool put(const std::string& name, double x, double y, std::optional<int> frame)
    {
        const kind_id kind = kind_by_name(name);
        if (!kind)
            return false;
        // The depth is -y, so a piece at y 200 gets -200 and covers one at y 100. Only decor can
        // hold a fixed frame; for other kinds a given frame has no effect.
        if (auto* piece = dynamic_cast<decor*>(&create(kind, {x, y}, -y)); piece && frame)
            piece->fix_frame(*frame);
        return true;
    }

    static bool set_piece(sprite_id sprite, double x, double y, int frame, bool overhead)
    {
        constexpr double head_room = 40;
        if (!sprite)
            return false;
        auto& piece = create_as<decor>(kind_by_name(overhead ? "hub_overhead" : "hub_fixture"), {x, y});
        piece.set_sprite(sprite);
        piece.set_frame_speed(0);
        piece.fix_frame(frame);
        if (overhead)
            piece.bake_z_offset = -head_room;
        return true;
    }

    // Creates one solid for each run of wall cells.
    void place_solids(int row) const
    {
        for (int column = 0; column < columns; ++column) {
            const int first = column;
            // Wall cells 3, 4 and 5 become one solid at column 3 with scale 3. The loop stops at
            // 6, which is known not to be wall, so the outer ++ may skip it.
            while (column < columns && borders_on_floor(floor_, column, row))
                ++column;
            if (column > first)
                create(family::solid, cell{first, row}.corner()).set_scale(column - first, 1);
        }
    }

    // 0 where there is no floor.
    grid<tile> floor_;
    tile_map& details_;
};

void prepare()
{
    prepare_played_room();
    create_layer("Floor", 10000);
    show_layer("Floor", false);
    // The details have a depth lower by one and so lie over the painting.
    create_layer("Painting", 10000);
    create_layer("Floor_details", 9999);
    create_layer(fairy_lights, 0);
    // Stays hidden until the controller shows it in on_create, if the save says that the lights
    // are built.
    show_layer(fairy_lights, false);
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
    // The size comes from the same constants as the grid, so the plan's cells fit the room.
    room_plan plan{.name = hub_room, .width = columns * tile_size, .height = rows * tile_size};
    plan.prepare = prepare;
    plan.placed = {{.kind = "controller"}, {.kind = "player_room_spawn"}};
    plan.on_create = build;
    return plan;
}
