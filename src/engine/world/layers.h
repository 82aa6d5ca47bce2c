#pragma once
// The named layers of the room, which end with it. An instance or tile map on a layer takes its depth and is hidden with it.

#include <string>
#include <string_view>

void create_layer(std::string_view name, double depth);  // an existing one only takes the depth
bool layer_exists(std::string_view name);
double layer_depth(std::string_view name);  // 0 without such a layer
void show_layer(std::string_view name, bool visible);
bool layer_is_visible(std::string_view name);
