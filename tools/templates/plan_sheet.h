#pragma once
// The sheet that the lines of a plan draw on. It keeps grounds, rooms and things
// by their names, and works out tiles and solids at the end.
// Places are cells of 16 px. A mistake in the plan throws `plan_mistake`.

#include "core/random.h"
#include "exporter.h"
#include "worldgen/steps/cells.h"

#include <stdexcept>
#include <string_view>

struct plan_mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
};

using worldgen::cell_area;

class plan_sheet {
public:
    plan_sheet(const std::string& name, int columns, int rows);

    void set_walls(std::string_view name);
    bool is_interior() const { return walls_ != 0; }

    // A sort of ground, floor, fence or wall; docs/templates.md lists the names.
    void paint(std::string_view what, int column, int row);
    void paint_area(std::string_view what, cell_area area);
    // Along the points, with a ragged edge.
    void paint_path(std::string_view what, double radius, const std::vector<point>& points);
    void carpet(std::string_view colour, cell_area area);

    // A kind, a detail on the floor or something on a wall. Fractions of cells count for kinds.
    void put(std::string_view what, point place);
    static bool hangs_on_wall(std::string_view what);
    void scatter(std::string_view what, int count, cell_area area, bool on_any_ground);  // where nothing is yet; always the same

    // Rooms. Their furniture gives way to doors, and to whatever is put on its cell afterwards.
    void lay_room(cell_area area, std::string_view walls, std::string_view floor);
    void furnish(std::string_view what, point place);
    struct door {
        worldgen::cell corner, way;  // the room's first cell along that side, and the direction out of it
        int length, width, wanted;   // of the side, of the door, and where along the side it should begin
        worldgen::cell inside(int along) const
        {
            return corner + (way.row ? worldgen::cell{along, 0} : worldgen::cell{0, along});
        }
    };
    void note_door(const door& one) { doors_.push_back(one); }  // dug when all rooms lie
    void put_windows(int row);                                  // along that wall, wherever nothing hangs yet
    static std::string mirror_image(std::string_view what);
    static double width_of(std::string_view what);

    template_room finish();

private:
    struct furniture {
        std::size_t thing;  // in `room_.things`
        cell_area foot;
    };

    void clear_furniture(worldgen::cell place);
    int place_for(const door& one) const;
    void dig(worldgen::cell inside, worldgen::cell way);
    void finish_rooms();
    tile walls_above(int column, int row) const;
    void put_detail(tile detail, int column, int row);
    void put_kind(kind_id kind, point place);
    void put_on_wall(std::string_view what, int column, int row);
    bool is_free(cell_area area, bool on_any_ground);
    void lay_interior();
    void spread_puddles();
    void lay_roads();
    void lay_water();

    template_room room_;
    tile walls_ = 0;
    grid<tile> floors_, room_walls_;
    grid<bool> wall_cells_, taken_;
    std::vector<furniture> furniture_;
    std::vector<door> doors_;
    random_source random_;
};
