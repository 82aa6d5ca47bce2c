#pragma once
// The box types of the PDA's map page, and the functions that the page calls.

#include "world/screen_call.h"

#include <string_view>

void add_minimap_widgets();
function_table minimap_functions();

void minimap_add_custom_marker(double x, double y);  // at a place on the screen; only while the map page is open
bool minimap_is_open();
void minimap_remove_custom_marker(std::string_view id);
