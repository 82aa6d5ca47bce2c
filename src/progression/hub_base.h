#pragma once
// The modules of the hub base.

#include <string_view>

// Saves and screens know them by number.
enum class base_component : int {
    not_a_base,
    med_station,
    storage,
    bed,
    kitchen,
    recycling,
    gym,
    shooting_range,
    forge,
    scavenger,
    garden,
    ammo,
    workshop
};
base_component base_name_to_component(std::string_view name);  // `not_a_base` for an unknown one
std::string_view base_component_to_name(base_component module);

bool base_module_is_installed(base_component module);  // in one of the slots
int base_module_get_level(base_component module);
void base_module_set_level(base_component module, int level);  // the slots show it from the next frame on
