#pragma once
// The file of a building template, as the exporter writes it and the game reads it. docs/templates.md has the layout.

#include "core/geometry.h"
#include "core/log.h"
#include "engine/world/kinds.h"
#include "engine/world/tiles.h"

#include <cstdint>
#include <span>
#include <string_view>

template <typename... Parts> [[noreturn]] void building_error(const Parts&... parts) { trace_error("Building:\n", parts...); }
template <typename... Parts> void building_trace(const Parts&... parts) { trace("Building: ", parts...); }

namespace worldgen {

constexpr std::string_view template_magic = "MV";
constexpr std::uint64_t template_version = 1;

// Files contain the names of these, which are listed below in the order of the enums.
enum class template_layer {
    indoor_floor,
    indoor_wall_below,
    indoor_wall_above,
    indoor_cartelli,
    building_test,
    floor_detail,
    boat,
    count
};
constexpr std::string_view template_layer_names[] = {
    "indoor_floor", "indoor_wall_below", "indoor_wall_above", "indoor_cartelli", "building_test", "floor_detail", "boat"};
static_assert(std::size(template_layer_names) == std::size_t(template_layer::count));
enum class template_grid { floor2, prevent_spawn, count };
constexpr std::string_view template_grid_names[] = {"floor2", "prevent_spawn"};
static_assert(std::size(template_grid_names) == std::size_t(template_grid::count));
enum class template_way { strada, parking, railroad, count };
constexpr std::string_view template_way_names[] = {"strada", "parking", "railroad"};
static_assert(std::size(template_way_names) == std::size_t(template_way::count));

constexpr std::string_view fence_sprites[] = {  // fence kinds 1 to 3
    "s_tileset_fence_wood_big", "s_tileset_fence_concrete1", "s_tileset_fence_military"};
constexpr tile open_ground = 1, closed_ground = 2;  // in a "grid_map" chunk

// Receives the entries of a template in the order of the file. Places count from the template's corner: points in pixels,
// columns and rows in cells of 16 px unless another size is given.
class template_listener {
public:
    virtual ~template_listener() = default;
    virtual void on_instance(kind_id, point) {}
    virtual void on_way_out(point) {}
    virtual void on_decor(int /*decor_id*/, point) {}
    virtual void on_tile(template_layer, int /*scale*/, int /*column*/, int /*row*/, tile) {}  // cells of `scale` x 16 px
    virtual void on_fence(int /*column*/, int /*row*/, int /*kind*/) {}
    virtual void on_grid_cell(template_grid, int /*column*/, int /*row*/, int /*content*/) {}
    virtual void on_way(template_way, int /*column*/, int /*row*/, int /*content*/, tile) {}  // cells of 96 px
    virtual void on_ground(int /*column*/, int /*row*/, bool /*open*/) {}                     // cells of 32 px
    virtual void on_water(int /*column*/, int /*row*/, tile) {}
};

// Reads the bytes in one pass and hands each entry to the listener at once. Any damage is a building error that names `file`;
// the listener has received the entries before it.
void read_template(std::string_view name, std::string_view file, std::string_view bytes, template_listener& listener);

// The families that the exporter writes first, in that order.
std::span<const kind_ref> listed_template_families();
// True for the kinds that a template may create: things of the world, never a controller, a player or a train.
bool is_placeable(kind_id kind);

}
