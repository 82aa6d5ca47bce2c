/*
 * Keeps the compiled definitions of all items and answers questions about them by id. Every
 * definition passes through `compile`, whether it comes from `items_load`, from `item_add` or from
 * a change by `item_set`. Each pass raises the revision, by which caches notice that they are out
 * of date. The table of the game data and the list of ids here are kept in step, so `items_load`
 * has to run before the other functions have anything to find.
 */
#include "items/item_definitions.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "crafting/recipes.h"
#include "engine/graphics/draw.h"
#include "foundation/language.h"
#include "items/attachments.h"
#include "items/item_compiler.h"
#include "items/item_getters.h"
#include "items/item_lookups.h"
#include "items/weapons.h"
#include "mods/mod_assets.h"
#include "world/gamedata.h"

#include <algorithm>
#include <unordered_map>

namespace {

struct item_state {  // of the game data loaded last
    // Found by the address of the shared text, not by its letters, so equal ids have to share one
    // text.
    std::unordered_map<const shared_text*, item_definition> definitions;
    std::vector<key> ids;
};
run_state<item_state> state;

unsigned revision = 0;  // never starts again, so that a cache notices new game data as well

// Stores a definition. Returns false, without storing it, for a record that lacks the part "basic". Other gaps are only logged.
bool compile(key id, const ref<record>& data, bool is_new = true)
{
    ++revision;
    if (!data || !data->get("basic").is_record()) {
        trace("Item \"", id, "\" is left out: it has no .basic data");
        return false;
    }
    // An item that is already there is filled again in its place, so pointers from `item_find`
    // survive a change by a mod.
    item_definition& item = state->definitions[id.text()];
    item.id = id;
    item.data = data;
    const std::string lacking = compile_item(item);
    // Changes by `item_set` would otherwise log the same gaps each time.
    if (is_new && !lacking.empty())
        trace("Item \"", id, "\" lacks", lacking);
    return true;
}

}

// A sound without an asset of its own is looked up by name at each conversion, so one registered
// later is found too.
named_sound::operator asset_id() const { return own.index >= 0 ? own : mods_find_sound(name); }

void items_load(gamedata_table& table)
{
    // Compiles as it filters: ids that are refused leave the table's list, while their records
    // stay in the table.
    std::erase_if(table.ids, [&](key id) { return !compile(id, ref<record>(table.records->get(id).as_record())); });
    // The ids are set twice, since the weapon lists need the order of the data and `item_ids`
    // gives the sorted one from then on.
    state->ids = table.ids;
    item_lookups_build_weapons();  // in the order of the data, on which random draws depend
    std::ranges::sort(table.ids, {}, &key::view);
    state->ids = table.ids;
    item_lookups_build_sorted();
}

void items_forget()
{
    *state = {};
    ++revision;
    mods_forget_registered();
    crafting_forget_mod_recipes();
}

const item_definition* item_find(item_id id) { return find_in(state->definitions, id.text()); }

const item_definition& item_get(item_id id)
{
    if (const item_definition* item = item_find(id))
        return *item;
    // Doesn't return, so no value is needed after it.
    item_error_unknown(id);
}

void item_error_unknown(item_id id) { trace_error("Item \"", id.view(), "\" not recognised"); }
void item_error_without(item_id id, std::string_view what) { trace_error("Item \"", id.view(), "\" has no .", what, " data"); }

const std::vector<key>& item_ids() { return state->ids; }
unsigned item_revision() { return revision; }

key item_get_category(item_id id)
{
    static const key none("none");
    return item_exists(id) ? item_get(id).basic.category : none;
}

bool item_fits_category(item_id id, std::string_view category) { return item_get_category(id) == category; }
std::string item_get_name(item_id id) { return language_get_string(item_get(id).basic.name.view()); }
ref<record> item_get_struct(item_id id) { return item_get(id).data; }
double item_get_weight(item_id id) { return item_get(id).basic.weight; }

sprite_id item_get_sprite_ingame(item_id id)
{
    const item_definition* const item = item_find(id);
    return item ? item->sprite_ingame : no_sprite;
}

sprite_id item_get_sprite_inv(item_id id)
{
    const item_definition* const item = item_find(id);
    return item ? item->sprite_inv : no_sprite;
}

void item_draw(item_id id, double x, double y, double scale) { draw_sprite(item_get_sprite_inv(id), 0, {x, y}, scale, scale); }

bool item_is_compatible(item_id a, item_id b)
{
    return item_mod_fits_weapon(a, b) || item_mod_fits_weapon(b, a) || item_ammo_fits_weapon(a, b) || item_ammo_fits_weapon(b, a);
}

bool item_ammo_fits_weapon(item_id ammo, item_id weapon)
{
    return item_fits_category(ammo, "ammo") && item_weapon_get_caliber(weapon) == item_ammo_get_caliber(ammo);
}

void item_add(key id, ref<record> data)
{
    gamedata_table& table = gamedata("item");
    // Comes before any change to the table, so a refused record leaves the table and the ids as
    // they were.
    if (!compile(id, data))
        return;
    if (!contains(state->ids, id)) {  // true for an item that was left out at the load, too
        table.ids.push_back(id);
        state->ids.push_back(id);
    }
    table.records->set(id, data);
}

void item_set(item_id id, std::string_view part, std::string_view field, const value& content)
{
    const ref<record> data = item_get(id).data;
    // Anything there that is no record is replaced by an empty one.
    if (!data->get(part).is_record())
        data->set(part, make_ref<record>());
    data->get(part).as_record()->set(field, content);
    // The whole item is compiled again, because one field can change its category, its sprites or
    // whether it is complete.
    item_compile(id);
}

void item_compile(item_id id) { compile(id, item_get(id).data, false); }
