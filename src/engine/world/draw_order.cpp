// The drawing phases: what is drawn, and in which order.

#include "engine/graphics/draw.h"
#include "engine/graphics/presentation.h"
#include "engine/graphics/shaders.h"
#include "engine/space/space.h"
#include "engine/world/camera.h"
#include "engine/world/depth_order.h"
#include "engine/world/depth_pictures.h"
#include "engine/world/frame.h"
#include "engine/world/instance.h"
#include "engine/world/tiles.h"
#include "engine/world/world_parts.h"

#include <algorithm>
#include <string>

namespace {
// At equal depth tile maps are drawn first, then instances, then particles and other depth pictures. In each
// group the older comes first.
enum class layer_rank : std::uint8_t { tiles, instance, picture };

// `rank` tells what `object` points to, and draw_item() casts by it. The depth is kept as well
// because `order` holds it only rounded and reversed.
struct drawn_item {
    std::uint64_t order;
    double depth;
    layer_rank rank;
    void* object;
};

// Shared by the room and all passes, each of which clears `items` first. The memory is kept for
// the next frame.
std::vector<drawn_item> items, spare_items;
std::string shader_of_instances;

void add_item(double depth, layer_rank rank, std::uint64_t age, void* object)
{
    items.push_back({depth_order(depth, static_cast<unsigned>(rank), age), depth, rank, object});
}

bool shows(const instance& i) { return i.visible && layer_is_visible(core_of(i).layer); }

// The id serves as the age, so at equal depth the lower id is drawn first.
void add_instance(instance& i) { add_item(i.depth, layer_rank::instance, i.id().id, &i); }

// True for instances with a sprite whose kind has no draw handler. draw_room() gets those with a
// handler from the phase list and these from the spatial index, so the test also keeps an instance
// from being drawn twice.
bool draws_itself(const instance& i)
{
    return i.sprite() && !(facts_of(i.kind()).behaviour->handlers >> static_cast<int>(handler::draw) & 1);
}

// Instances that only show their sprite are looked up in the spatial index, so those far away cost nothing.
void add_pictures_in(space_grid& grid, const rectangle& view)
{
    const space_index& index = space();
    // A picture can reach beyond the box by which its instance is filed. The search is widened by
    // the largest such overhang, so that a picture is found even when its box lies outside the
    // view.
    const double margin = index.widest_overhang;
    const int left = grid.column(view.left - margin), right = grid.column(view.right + margin);
    const int top = grid.row(view.top - margin), bottom = grid.row(view.bottom + margin);
    for (int row = top; row <= bottom; ++row)
        for (int column = left; column <= right; ++column)
            for (int i = 0; i < grid.at(column, row).count(); ++i) {
                const space_entry& entry = index.entries[grid.at(column, row).slot(i)];
                // An entry can lie in several cells and is taken only in the first one that the
                // search visits. If it begins in column 3 and the search in column 4, that is
                // column 4.
                if (!entry.active || column != std::max<int>(entry.left, left) || row != std::max<int>(entry.top, top))
                    continue;
                // The cells give only a rough choice, so each entry is tested again with its own
                // overhang.
                const double reach = entry.overhang;
                const rectangle& box = entry.box;
                if (box.left - reach < view.right && box.right + reach > view.left && box.top - reach < view.bottom
                    && box.bottom + reach > view.top && shows(*entry.object) && draws_itself(*entry.object))
                    add_instance(*entry.object);
            }
}

void add_tile_maps(const rectangle& view)
{
    std::uint64_t age = 0;
    for (const auto& map : tile_maps()) {
        ++age;
        if (!map->area().overlaps(view))
            continue;
        // Tile maps have no depth of their own: they take that of their layer.
        if (const int layer = layer_by_name(map->layer()); layer_is_visible(layer))
            add_item(layer_depth(layer), layer_rank::tiles, age, map.get());
    }
}

void add_depth_pictures()
{
    std::uint64_t age = 0;
    // The position in the list is the age, which keeps the list's order among pictures of equal
    // depth.
    for (depth_picture* picture : depth_pictures())
        if (++age, picture->shows_anything())
            add_item(picture->depth(), layer_rank::picture, age, picture);
}

void draw_item(const drawn_item& item)
{
    drawing().depth = item.depth;
    switch (item.rank) {
    case layer_rank::tiles: draw_tile_map(*static_cast<tile_map*>(item.object)); break;
    case layer_rank::picture: static_cast<depth_picture*>(item.object)->draw(); break;
    case layer_rank::instance: {
        instance& i = *static_cast<instance*>(item.object);
        // Something drawn earlier in this pass may have deactivated it after it was collected.
        if (!i.is_active())
            break;
        // A draw handler replaces the sprite and runs without the shader for instances.
        if (!draws_itself(i))
            return i.on_draw();
        // The shader may read marks from a picture's opacity, which pictures from files have there by chance only.
        const shader_scope shader(sprite_info(i.sprite()).loaded ? std::string_view() : shader_of_instances);
        i.draw_self();
    }
    }
}

// Everything is collected before anything is drawn, so draw handlers don't run while the spatial
// index is being walked.
void draw_room(const rectangle& view)
{
    items.clear();
    add_tile_maps(view);
    each_in_phase(static_cast<int>(handler::draw), [](instance& i) {
        if (shows(i))
            add_instance(i);
    });
    add_pictures_in(space().barriers, view);
    add_pictures_in(space().others, view);
    add_depth_pictures();
    sort_by_depth(items, spare_items);
    for (std::size_t at = 0; at < items.size(); ++at)
        draw_item(items[at]);
}

// Runs a drawing handler for all instances that have it, the deepest first.
template <typename Prepare> void draw_pass(handler phase, void (instance::*body)() const, bool only_visible, Prepare prepare)
{
    items.clear();
    each_in_phase(static_cast<int>(phase), [&](instance& i) {
        // Passes without `only_visible` also run for hidden instances and those on hidden layers.
        if (!only_visible || shows(i))
            add_instance(i);
    });
    sort_by_depth(items, spare_items);
    for (std::size_t at = 0; at < items.size(); ++at) {
        instance& i = *static_cast<instance*>(items[at].object);
        if (!i.is_active())
            continue;
        drawing().depth = items[at].depth;
        // Runs before each instance, so a GUI size that one handler sets doesn't carry over to the
        // next.
        prepare();
        (i.*body)();
    }
}
}

// Copies the name, which then holds for all later frames until the next call.
void draw_instances_through(std::string_view shader) { shader_of_instances = shader; }

// Each stage draws over the one before: the room with its draw_end handlers, then the window, then
// the GUI. The handlers have to run between the begin call of their stage and the next one, since
// that call sets where they draw.
void draw_frame()
{
    const auto nothing = [] {};
    const auto full_gui = [] { set_gui_size(1920, 1080); };
    begin_picture();
    begin_room_drawing(camera_view());
    draw_room(camera_view());
    draw_pass(handler::draw_end, &instance::on_draw_end, true, nothing);
    begin_window_drawing();
    draw_pass(handler::post_draw, &instance::on_post_draw, false, nothing);
    begin_gui_drawing();
    draw_pass(handler::gui_draw, &instance::on_gui_draw, false, full_gui);
    draw_pass(handler::gui_end, &instance::on_gui_end, false, full_gui);
    end_picture();
}
