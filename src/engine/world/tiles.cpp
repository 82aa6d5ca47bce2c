/*
 * Holds the tile maps of the current room and turns room positions into cells. The list owns the
 * maps, and forget_tile_maps() ends them all, together with every reference handed out.
 */
#include "engine/world/tiles.h"

#include "core/log.h"
#include "engine/world/world_parts.h"

#include <algorithm>

namespace {
std::vector<std::unique_ptr<tile_map>> maps;  // of the current room
}

tile_map::tile_map(std::string layer, point corner, sprite_id tile_set, int tile_size, int columns, int rows)
    : layer_(std::move(layer)), corner_(corner), tile_set_(tile_set), tile_size_(tile_size), cells_(columns, rows, 0, 0)
{
}

void tile_map::set(int column, int row, tile t)
{
    cells_.set(column, row, t);
    // Counts every call, even one that writes the same tile or falls outside the map.
    ++version_;
}

tile tile_map::at(point room) const
{
    // With the corner at x = 100 and tiles of 16, x = 135 is 35 pixels in and gives column 2.
    // Places beyond the map read as empty.
    return get(cell_of(room.x - corner_.x, tile_size_), cell_of(room.y - corner_.y, tile_size_));
}

rectangle tile_map::area() const
{
    return {corner_.x, corner_.y, corner_.x + columns() * tile_size_, corner_.y + rows() * tile_size_};
}

tile_map& create_tile_map(std::string_view layer, point corner, sprite_id tile_set, int tile_size, int columns, int rows)
{
    if (layer_by_name(layer) < 0)
        trace_error("There is no layer ", layer, " for a tile map.");
    // Each map has its own allocation, so references returned earlier stay valid when the list
    // grows.
    maps.push_back(std::make_unique<tile_map>(std::string(layer), corner, tile_set, tile_size, columns, rows));
    return *maps.back();
}

tile_map* tile_map_on(std::string_view layer)
{
    const auto found = std::find_if(maps.begin(), maps.end(), [&](const auto& map) { return map->layer() == layer; });
    return found == maps.end() ? nullptr : found->get();
}

const std::vector<std::unique_ptr<tile_map>>& tile_maps() { return maps; }
void forget_tile_maps() { maps.clear(); }
