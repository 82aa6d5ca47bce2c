#include "progression/hub_base.h"

#include "core/log.h"

#include <algorithm>

namespace {

constexpr std::string_view module_names[] = {"not_a_base", "med_station", "storage", "bed", "kitchen", "recycling", "gym",
    "shooting_range", "forge", "scavenger", "garden", "ammo", "workshop"};

}

base_component base_name_to_component(std::string_view name)
{
    const auto found = std::ranges::find(module_names, name);
    return found == std::end(module_names) ? base_component::not_a_base : base_component(found - module_names);
}

std::string_view base_component_to_name(base_component module) { return module_names[static_cast<int>(module)]; }

bool base_module_is_installed(base_component)
{
    NOT_BUILT("hub base");
    return false;
}

int base_module_get_level(base_component)
{
    NOT_BUILT("hub base");
    return 0;
}

void base_module_set_level(base_component, int) { NOT_BUILT("hub base"); }
