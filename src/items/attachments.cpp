/*
 * Answers which attachments fit which weapons and places, and where a handguard carries others.
 * The answers come from the weapon_mod_part of the item, and the list of places comes from the
 * "mod_positions" table. An item that is no attachment fits nothing.
 */
#include "items/attachments.h"

#include "core/find.h"
#include "inventory/loot_actions.h"
#include "items/weapons.h"
#include "world/gamedata.h"

#include <array>

const handguard_point* weapon_mod_part::find_point(key position) const
{
    return find_in(handguard, position, &handguard_point::position);
}

bool item_mod_handguard_pos_exists(item_id attachment, key position)
{
    const weapon_mod_part* const part = item_part_of_category<weapon_mod_part>(attachment);
    return part && part->find_point(position);
}

point item_mod_get_handguard_offset(item_id attachment, key position)
{
    const weapon_mod_part* const part = item_part_of_category<weapon_mod_part>(attachment);
    const handguard_point* const offered = part ? part->find_point(position) : nullptr;
    // The zero point also stands for a missing place, so ask item_mod_handguard_pos_exists() first
    // if the difference matters.
    return offered ? point{offered->x, offered->y} : point{};
}

double item_mod_get_barrel_length(item_id barrel)
{
    if (item_mod_get_type(barrel) != "barrel")
        trace_error("Item \"", barrel.view(), "\" is not a barrel weapon mod");
    // The length is the width of the sprite drawn in the game, so another picture also moves the
    // muzzle.
    return sprite_info(item_get_sprite_ingame(barrel)).width;
}

bool item_mod_fits_position(item_id attachment, key position)
{
    const weapon_mod_part* const part = item_get(attachment).part<weapon_mod_part>();
    return part && contains(part->position, position);
}

bool item_mod_fits_weapon(item_id attachment, item_id weapon)
{
    static const key scope("scope");
    const weapon_mod_part* const part = item_part_of_category<weapon_mod_part>(attachment);
    if (!part || !item_fits_category(weapon, "weapon"))
        return false;
    // An attachment for all weapons skips the list of ids, but a scope still needs a weapon with a
    // place for it.
    if (part->weapon_all)
        return part->type != scope || item_weapon_pos_get_moddable(weapon, scope);
    return contains(part->weapon_id, weapon);
}

bool mod_is_compatible(item_id a, item_id b) { return item_mod_fits_weapon(a, b) || item_mod_fits_weapon(b, a); }

bool mod_moddable_in_raid(item_id attachment)
{
    const weapon_mod_part* const part = item_part_of_category<weapon_mod_part>(attachment);
    const auto changeable = [](key position) { return contains(moddable_pos_in_raid(), position); };
    // One place that can be changed in a raid is enough, even if the attachment also fits others.
    return part && std::any_of(part->position.begin(), part->position.end(), changeable);
}

const std::vector<key>& mod_positions()
{
    // The reference can be kept because a reload refills the same table object.
    static const gamedata_table& table = gamedata("mod_positions");
    return table.ids;
}

key mod_pos_get_name(key position)
{
    const value entry = gamedata("mod_positions").records->get(position);
    if (!entry.is_record())
        trace_error("Mod position \"", position, "\" not recognised");
    return key(entry["name"].text());
}
