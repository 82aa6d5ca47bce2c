#include "crafting/crafting.h"

#include "core/log.h"

void lista_craft() { NOT_BUILT("crafting"); }
void crafting_initialize() { NOT_BUILT("crafting"); }

bool crafting_meet_requirements(const loot&, bool)
{
    NOT_BUILT("crafting");
    return true;
}

bool crafting_meet_requirements_only_modules(const loot&)
{
    NOT_BUILT("crafting");
    return true;
}

void ui_crafting_requirements_populate(const loot&) { NOT_BUILT("the workbench's screens"); }
void crafting_go_to_modding(const loot&) { NOT_BUILT("the workbench's screens"); }
void ui_modding_populate(const loot&, key) { NOT_BUILT("the workbench's screens"); }
