/*
 * Keeps the layers of the room in a vector and answers questions about them by index or by name.
 * The versions that take a name first turn it into an index with `layer_by_name()`, where -1 means
 * that there is none.
 */
#include "engine/world/layers.h"

#include "engine/world/world_parts.h"

#include <algorithm>

namespace {
struct layer {
    std::string name;
    double depth;
    bool visible = true;
};
std::vector<layer> layers;  // of the current room

// The pointer is into the vector, so it ends with the next new layer.
const layer* find(std::string_view name)
{
    const int found = layer_by_name(name);
    return found < 0 ? nullptr : &layers[found];
}
}

int layer_by_name(std::string_view name)
{
    const auto found = std::find_if(layers.begin(), layers.end(), [&](const layer& l) { return l.name == name; });
    return found == layers.end() ? -1 : static_cast<int>(found - layers.begin());
}

// An instance without a layer has index -1, which counts as depth 0 and visible. Other indexes
// aren't checked.
double layer_depth(int layer) { return layer < 0 ? 0 : layers[layer].depth; }
bool layer_is_visible(int layer) { return layer < 0 || layers[layer].visible; }
const std::string& layer_name(int layer)
{
    static const std::string none;
    return layer < 0 ? none : layers[layer].name;
}
void forget_layers() { layers.clear(); }

void create_layer(std::string_view name, double depth)
{
    const int known = layer_by_name(name);
    // Known layers keep their index, which instances hold on to.
    if (known < 0)
        layers.push_back({std::string(name), depth});
    else
        layers[known].depth = depth;
}

bool layer_exists(std::string_view name) { return find(name); }
double layer_depth(std::string_view name) { return layer_depth(layer_by_name(name)); }
bool layer_is_visible(std::string_view name) { return find(name) && find(name)->visible; }
void show_layer(std::string_view name, bool visible)
{
    const int found = layer_by_name(name);
    if (found >= 0)
        layers[found].visible = visible;
}
