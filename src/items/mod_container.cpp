/*
 * Creates, fills, copies and reads the record of attachments on a weapon. Changes go through
 * loot_mod_cont_set, and an emptied position keeps its entry with "no_item" as its content.
 * Reading is more forgiving than the record itself: an id that the game data lacks is reported as
 * empty, yet stays stored.
 */
#include "items/mod_container.h"

#include "items/attachments.h"
#include "items/weapons.h"

#include <algorithm>

ref<record> loot_mod_cont_create()
{
    ref<record> mods = make_ref<record>();
    mods->reserve(mod_positions().size());
    // Writes "no_item" everywhere, so a new container already has an entry for each position.
    loot_mod_cont_clear(*mods);
    return mods;
}

void loot_mod_cont_clear(record& mods)
{
    for (const key position : mod_positions())
        loot_mod_cont_delete(mods, position);
}

void loot_mod_cont_copy_from_default(record& mods, item_id weapon)
{
    for (const key position : mod_positions())
        loot_mod_cont_set(mods, position, item_weapon_pos_get_default_id(weapon, position));
}

void loot_mod_cont_copy_to(const record& from, record& to)
{
    // Copies the raw entries, unknown ids included, and overwrites what `to` held there. Entries
    // under other names stay behind.
    for (const key position : mod_positions())
        to.set(position, from.get(position));
}

ref<record> loot_mod_cont_duplicate(const record& mods)
{
    ref<record> copy = make_ref<record>();
    loot_mod_cont_copy_to(mods, *copy);
    return copy;
}

void loot_mod_cont_set(record& mods, key position, item_id attachment)
{
    // An empty position is ignored, so no entry without a name gets into the record.
    if (position)
        mods.set(position, value(attachment));
}

void loot_mod_cont_delete(record& mods, key position) { loot_mod_cont_set(mods, position, no_item); }

key loot_mod_cont_get(const ref<record>& mods, key position)
{
    const value* const content = mods ? mods->find(position) : nullptr;
    const item_id id = content ? item_id(*content) : no_item;
    if (!item_exists(id))
        return no_item;
    if (item_exists_in_db(id))
        return id;
    // Logged once for each id, since screens may ask for the same attachment again and again.
    if (first_time("lost attachment " + id.str()))
        trace("No item \"", id.view(), "\" is known: its place on weapons counts as empty");
    return no_item;
}

bool loot_mod_cont_exists(const ref<record>& mods, key position) { return item_exists(loot_mod_cont_get(mods, position)); }

double loot_mod_cont_get_value(const ref<record>& mods)
{
    double sum = 0;
    // Unknown attachments add nothing, because they count as empty here too.
    for (const key position : mod_positions())
        if (loot_mod_cont_exists(mods, position))
            sum += item_get_value(loot_mod_cont_get(mods, position));
    return sum;
}
