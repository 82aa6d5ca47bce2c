/*
 * Works out which items the player needs, and for what. The save holds only the outputs chosen for
 * tracking; the dictionary from item to reasons is derived from that, from the quest objectives
 * and from the recipes. It is rebuilt whole after a change of choice or of the recipe table, and
 * the getters only read it.
 */
#include "crafting/tracking.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "crafting/recipes.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "quests/quest_state.h"
#include "world/location.h"

namespace {

struct tracked_items {
    ref<record> item_tracking_dict = make_ref<record>();  // an item is in it only while it has entries
};
slot_state<tracked_items> tracked;

ref<record> tracked_recipes()
{
    const value stored = db_read_ext("general", "tracking", "items");
    return stored.is_record() ? ref<record>(stored.as_record()) : make_ref<record>();
}

// Reasons are kept apart and not summed: tracking pasta and egg_boiled gives carbone two entries,
// of 4 and of 1.
void add_entry(item_id item, double amount, const char* type, const char* reason_field, const value& reason)
{
    const ref<array> entries = item_tracked_get_array(item);
    entries->push(ref<record>(
        new record{{"track_type", type}, {reason_field, reason}, {"item_req", value_of(item)}, {"item_req_n", amount}}));
    // Needed for the first entry, when the array is new and not yet in the dictionary.
    tracked->item_tracking_dict->set(item, entries);
}

void item_tracking_quest_reset()
{
    for (const quest_objective_place& place : quest_objectives_held())
        if (place.objective->is_handed_over())
            add_entry(place.objective->item, place.objective->amount_max, "tracking type quest", "questid", place.quest->id);
}

void item_tracking_material_reset()
{
    const std::span<const crafting_recipe> recipes = crafting_recipes();
    // Without recipes each tracked output would only cause a warning.
    if (recipes.empty())
        return;
    const ref<record> outputs = tracked_recipes();
    for (const record::member& output : outputs->members()) {
        const auto* recipe = find_in(recipes, item_id(output.name), &crafting_recipe::output);
        // Can happen when the recipe came from a mod that is gone. The choice stays in the save
        // and works again if the recipe returns.
        if (!recipe) {
            trace("Warning! Item \"", output.name, "\" not in crafting data");
            continue;
        }
        // The amounts are those of one craft.
        for (const crafting_material& material : recipe->needs.materials)
            add_entry(material.item, material.amount, "tracking type craft", "item_get", output.name);
    }
}

value entry_of(item_id item, int entry) { return tracked->item_tracking_dict->get(item).at(entry); }

}

void item_tracking_reset()
{
    // Starting empty keeps old reasons from being entered twice. Quest entries come before craft
    // entries.
    tracked->item_tracking_dict = make_ref<record>();
    item_tracking_quest_reset();
    item_tracking_material_reset();
}

void load_tracked_craft() { item_tracking_reset(); }

bool item_get_tracking_materials(item_id output) { return tracked_recipes()->has(output); }

void item_set_tracking_materials(item_id output, bool is_tracked)
{
    const ref<record> outputs = tracked_recipes();
    // Leaves early when nothing would change, which spares a write and a rebuild.
    if (!output || outputs->has(output) == is_tracked)
        return;
    if (is_tracked)
        outputs->set(output, true);
    else
        outputs->erase(output);
    db_write_ext("general", "tracking", "items", outputs);
    if (is_in_hub())
        db_force_save_soft("general");
    // Comes after the write, because the rebuild reads the choices back from the save database.
    item_tracking_reset();
}

bool item_is_tracked(item_id item) { return tracked->item_tracking_dict->has(item); }
value item_is_tracked_material(item_id item)
{
    // Gives the list of reasons, or false and not an empty list.
    return item_is_tracked(item) ? value(item_tracked_get_array(item)) : value(false);
}

ref<array> item_tracked_get_array(item_id item)
{
    const value entries = tracked->item_tracking_dict->get(item);
    // An untracked item gets a new empty array, which is not stored.
    return entries.is_array() ? ref<array>(entries.as_array()) : make_ref<array>();
}

int item_tracked_get_array_length(item_id item) { return static_cast<int>(tracked->item_tracking_dict->get(item).size()); }

value item_tracked_get_track_type(item_id item, int entry) { return entry_of(item, entry)["track_type"]; }
value item_tracked_get_track_req_amount(item_id item, int entry) { return entry_of(item, entry)["item_req_n"]; }
value item_tracked_get_track_quest_id(item_id item, int entry) { return entry_of(item, entry)["questid"]; }
value item_tracked_get_track_craft_item(item_id item, int entry)
{
    // Quest entries have no item_get field, so they give the fallback text.
    return entry_of(item, entry)["item_get"].text("Cannot find item");
}
