#include "engine/graphics/draw.h"
#include "engine/world/frame.h"
#include "engine/world/tiles.h"

#include <cmath>
#include <utility>

namespace {

// Draws a tile as its flags say: mirrored, turned upside down, then turned clockwise.
void put_tile(const page_place& set, tile t, double x, double y, double size)
{
    const int index = int(t & tile_index_mask);
    const double width = size * set.texel_width, height = size * set.texel_height;
    const double left = set.part.left + index % tiles_in_a_row * width, top = set.part.top + index / tiles_in_a_row * height;
    if (left + width / 2 > set.part.right || top + height / 2 > set.part.bottom)
        return;  // the set has no such tile, and other sprites are at its place on the page
    // A pixel whose centre lies on the very edge would show the neighbouring tile of the set: lines across the ground.
    const double inset_x = set.texel_width / 64, inset_y = set.texel_height / 64;
    rectangle part{left + inset_x, top + inset_y, left + width - inset_x, top + height - inset_y};
    if (t & tile_mirrored)
        std::swap(part.left, part.right);
    if (t & tile_upside_down)
        std::swap(part.top, part.bottom);

    corner_points corners{{{x, y}, {x + size, y}, {x + size, y + size}, {x, y + size}}};
    if (t & tile_turned)
        corners = {corners[1], corners[2], corners[3], corners[0]};
    draw_quad(set.page, corners, part, white, drawing().alpha);
}

// The frames of a tile set form a square of tiles, row by row, that repeats over the room. So the pattern of a ground can be
// larger than one tile. A set that moves has four such squares, one after the other in time.
class tile_pattern {
public:
    explicit tile_pattern(const sprite_facts& set)
    {
        const int phases = set.speed > 0 && set.frames >= moving_phases ? moving_phases : 1;
        side_ = std::max(1, int(std::sqrt(set.frames / phases)));
        first_ = int(std::uint64_t(double(frame_number()) * set.speed) % phases) * side_ * side_;
    }
    int frame_at(point corner, double size) const { return first_ + wrapped(corner.y, size) * side_ + wrapped(corner.x, size); }

private:
    static constexpr int moving_phases = 4;
    int wrapped(double place, double size) const { return (cell_of(place, size) % side_ + side_) % side_; }
    int side_, first_;
};

}

void draw_tile_map(const tile_map& map)
{
    if (!sprite_place(map.tile_set(), 0).texel_width)
        return;
    const tile_pattern pattern(sprite_info(map.tile_set()));
    const rectangle view = visible_area();
    const double size = map.tile_size();
    const int first_column = std::max(0, cell_of(view.left - map.corner().x, size));
    const int first_row = std::max(0, cell_of(view.top - map.corner().y, size));
    const int last_column = std::min(map.columns() - 1, cell_of(view.right - map.corner().x, size));
    const int last_row = std::min(map.rows() - 1, cell_of(view.bottom - map.corner().y, size));
    for (int row = first_row; row <= last_row; ++row)
        for (int column = first_column; column <= last_column; ++column)
            if (const tile t = map.get(column, row)) {
                const point corner = map.corner() + point{column * size, row * size};
                put_tile(sprite_place(map.tile_set(), pattern.frame_at(corner, size)), t, corner.x, corner.y, size);
            }
}

void draw_tile(sprite_id tile_set, tile t, point corner, double size)
{
    const int frame = tile_pattern(sprite_info(tile_set)).frame_at(corner, size);
    put_tile(sprite_place(tile_set, frame), t, corner.x, corner.y, size);
}
