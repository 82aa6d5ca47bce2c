#pragma once
// Tile maps. The frame draws them by depth among the instances.

#include "core/geometry.h"
#include "core/grid.h"
#include "engine/graphics/sprites.h"

#include <cstdint>
#include <string>
#include <string_view>

// A cell as stored in templates, copied unchanged: the index in bits 0 to 23, then three flags. 0 is empty.
using tile = std::uint32_t;
constexpr tile tile_index_mask = 0xffffff;
constexpr tile tile_mirrored = 1u << 24;  // left and right change places
constexpr tile tile_upside_down = 1u << 25;
constexpr tile tile_turned = 1u << 26;  // clockwise by 90 degrees, after the other two
constexpr int tiles_in_a_row = 32;      // of every tile set: column = index mod 32, row = index div 32

class tile_map {
public:
    tile_map(std::string layer, point corner, sprite_id tile_set, int tile_size, int columns, int rows);

    tile get(int column, int row) const { return cells_.get(column, row); }  // outside reads empty
    void set(int column, int row, tile t);                                   // outside is dropped
    tile get(auto c) const { return get(c.column, c.row); }
    void set(auto c, tile t) { set(c.column, c.row, t); }
    tile at(point room) const;
    const grid<tile>& cells() const { return cells_; }

    const std::string& layer() const { return layer_; }
    point corner() const { return corner_; }  // of cell 0, 0 in room pixels
    sprite_id tile_set() const { return tile_set_; }
    int tile_size() const { return tile_size_; }  // 16 or 96 px
    int columns() const { return cells_.columns(); }
    int rows() const { return cells_.rows(); }
    rectangle area() const;
    std::uint32_t version() const { return version_; }  // moves on with every change, for surfaces painted from it

private:
    std::string layer_;
    point corner_;
    sprite_id tile_set_;
    int tile_size_;
    grid<tile> cells_;
    std::uint32_t version_ = 0;
};

// Maps belong to the room and go with it. A layer may hold several; the layer gives the depth.
tile_map& create_tile_map(std::string_view layer, point corner, sprite_id tile_set, int tile_size, int columns, int rows);
tile_map* tile_map_on(std::string_view layer);  // the first on it, or null

// Draws the part of the map that can be seen, at the depth of the drawing state.
void draw_tile_map(const tile_map& map);
// A single tile at a place of the room, in the variant that a map would show there.
void draw_tile(sprite_id tile_set, tile t, point corner, double size);
