#pragma once
// What the PDA's map page is built from: its box types, and the functions that tell it what to show.

#include "world/screen_call.h"

#include <string_view>

void add_minimap_widgets();
function_table minimap_functions();

void minimap_add_custom_marker(double x, double y);  // a place on the screen; nothing unless the map page is open
bool minimap_is_open();
void minimap_remove_custom_marker(std::string_view id);
