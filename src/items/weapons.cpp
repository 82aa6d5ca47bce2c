/*
 * Answers questions about a weapon from its item id: ammunition, bullet, glance values, and the
 * places where attachments go. The functions that take a weapon fetch its weapon_part first, and
 * an id without one gets a neutral answer: false, no_item, an empty optional or the origin.
 * Questions about one place go through mount_of. Glance values fall back from the weapon to the
 * table of its type.
 */
#include "items/weapons.h"

#include "core/find.h"
#include "world/gamedata.h"

namespace {

// A type without a row of its own borrows the row of type_effective_range. The row and the field
// are tested apart, so the message tells which of the two is absent.
double of_weapon_type(const weapon_part& weapon, std::string_view field)
{
    static const gamedata_table& types = gamedata("weapon_glance_stats");
    const key type = types.records->has(weapon.type) ? weapon.type : weapon.type_effective_range;
    const value entry = types.records->get(type);
    if (!entry.is_record())
        trace_error("Glance type \"", type, "\" not recognised");
    const value content = entry[field];
    if (content.is_undefined())
        trace_error("Glance type \"", type, "\" has no .", field, " data");
    return content.number();
}

const weapon_mount* mount_of(item_id weapon, key position)
{
    const weapon_part* const part = item_part_of_category<weapon_part>(weapon);
    return part ? part->find_mount(position) : nullptr;
}

}

const weapon_mount* weapon_part::find_mount(key position) const { return find_in(mods, position, &weapon_mount::position); }

// Existence is tested first, so the category is asked only of an id that the database has.
bool item_is_known_as(item_id id, std::string_view category) { return item_exists_in_db(id) && item_fits_category(id, category); }

key item_weapon_get_ammo(item_id weapon)
{
    const weapon_part* const part = item_part_of_category<weapon_part>(weapon);
    return part && item_is_known_as(part->ammo, "ammo") ? part->ammo : no_item;
}

kind_id item_weapon_get_bullet_obj(item_id weapon)
{
    const weapon_part* const part = item_part_of_category<weapon_part>(weapon);
    return part ? kind_by_name(part->bullet_obj.view()) : kind_id{};
}

std::optional<double> weapon_glance_getter::operator()(item_id weapon) const
{
    const weapon_part* const part = item_part_of_category<weapon_part>(weapon);
    if (!part)
        return std::nullopt;
    // This asks whether the weapon's optional is filled, not what it holds: an own value of 0
    // counts and keeps the type's value out.
    return part->*own ? part->*own : of_weapon_type(*part, of_type);
}

bool item_weapon_pos_get_moddable(item_id weapon, key position) { return mount_of(weapon, position) != nullptr; }

bool item_weapon_pos_get_needed(item_id weapon, key position)
{
    const weapon_mount* const mount = mount_of(weapon, position);
    return mount && mount->needed;
}

key item_weapon_pos_get_default_id(item_id weapon, key position)
{
    const weapon_mount* const mount = mount_of(weapon, position);
    // A default that isn't a known "w_mod" gives the same answer as a missing place.
    return mount && item_is_known_as(mount->default_id, "w_mod") ? mount->default_id : no_item;
}

point item_weapon_pos_get_offset(item_id weapon, key position)
{
    const weapon_mount* const mount = mount_of(weapon, position);
    return mount ? point{mount->x, mount->y} : point{};
}

bool item_repair_caliber_fits_weapon(item_id kit, item_id weapon)
{
    const std::span<const key> calibers = item_repair_get_caliber_array(kit);
    const key caliber = item_weapon_get_caliber(weapon);
    // An empty caliber fits no kit, even if the kit's list held an empty key.
    return caliber && contains(calibers, caliber);
}

std::string caliber_get_name(key caliber)
{
    return std::string(gamedata("caliber").records->get(caliber)["name"].text(caliber.view()));
}
