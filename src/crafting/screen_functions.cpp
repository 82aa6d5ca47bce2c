// Functions for screens, about the workbench and about tracked items.

#include "crafting/crafting.h"
#include "crafting/crafting_modes.h"
#include "crafting/tracking.h"
#include "crafting/workbench_screens.h"
#include "progression/skills.h"
#include "ui/state.h"
#include "world/screen_call.h"

namespace {

// Undefined while nothing is selected.
value of_selection(value (*answer)(const crafting_requirements& needs))
{
    // Read anew at each call, so the answer follows the selection.
    const loot entry = ui_crafting_selection();
    if (!entry)
        return {};
    const crafting_requirements* const needs = loot_get_crafting_data(entry);
    // An item without crafting data is answered as one without requirements: kind none, level 0
    // and no skill.
    return answer(needs ? *needs : crafting_requirements{});
}

value craft_required_module_name()
{
    // The lambdas capture nothing, because of_selection takes a plain function pointer. A selected
    // item that needs no module gives undefined, just as no selection does.
    return of_selection([](const crafting_requirements& needs) {
        return needs.module.kind == base_component::none ? value() : value(base_module_get_name(needs.module.kind));
    });
}

value craft_required_module_level()
{
    // Here the two cases differ: undefined with no selection, 0 for an item that needs no module.
    return of_selection([](const crafting_requirements& needs) { return value(needs.module.level); });
}

value craft_required_skill_name()
{
    // The skill is optional and must be tested before it is read.
    return of_selection(
        [](const crafting_requirements& needs) { return needs.skill ? value(skill_get_name(*needs.skill)) : value(); });
}

value craft_required_skill_level()
{
    // Recipes from the built-in tables and from mods leave this at 0, even when they name a skill.
    return of_selection([](const crafting_requirements& needs) { return value(needs.skill_level); });
}

// The mode comes from the screen's own state at the moment of the call. The selection is passed on
// even if it is empty.
void craft_selection() { crafting_mode_execute(uiGetData().get("crafting_mode").text(), ui_crafting_selection()); }
// Turns the text from the screen into the key that ui_modding_populate takes.
void show_position(std::string_view position) { ui_modding_populate(key(position)); }

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"CraftingGetModes", call<crafting_get_modes>},
    {"CraftingModeGetName", call<crafting_mode_get_name>},
    {"CraftingPopulate", call<ui_crafting_populate>},
    {"Craft", call<craft_selection>},
    {"CraftRequiredBaseModuleName", call<craft_required_module_name>},
    {"CraftRequiredBaseModuleLevel", call<craft_required_module_level>},
    {"CraftRequiredSkillName", call<craft_required_skill_name>},
    {"CraftRequiredSkillLevel", call<craft_required_skill_level>},
    {"ModdingPopulate", call<show_position>},

    {"ItemGetTrackingMaterials", call<item_get_tracking_materials>},
    {"ItemSetTrackingMaterials", call<item_set_tracking_materials>},
    {"ItemIsTracked", call<item_is_tracked>},
    {"ItemIsTrackedMaterial", call<item_is_tracked_material>},
    {"ItemTrackedGetArray", call<item_tracked_get_array>},
    {"ItemTrackedGetArrayLength", call<item_tracked_get_array_length>},
    {"ItemTrackedGetTrackType", call<item_tracked_get_track_type>},
    {"ItemTrackedGetTrackReqAmount", call<item_tracked_get_track_req_amount>},
    {"ItemTrackedGetTrackQuestID", call<item_tracked_get_track_quest_id>},
    {"ItemTrackedGetTrackCraftItem", call<item_tracked_get_track_craft_item>},
};
// clang-format on

}

// The rows are a constant with static lifetime, so the table stays valid after the return. The
// crafting folder declares this function by hand, so a new name or signature must be changed there
// too.
function_table crafting_functions() { return rows; }
