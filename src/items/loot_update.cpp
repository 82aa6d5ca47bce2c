/*
 * Goes through a stored list, first removing entries whose item the game data lacks and then
 * repairing the stacks that remain. Weapons get their attachments, ammunition and fire mode
 * checked, and after that each stack gets the step for its kind of list. Repairs fill in fields
 * that are absent or no longer fit, and leave valid ones as they are, so a list can go through
 * again. Only losses are reported to the caller, not fields that were filled in.
 */
#include "items/loot_update.h"

#include "core/find.h"
#include "core/log.h"
#include "inventory/legacy_positions.h"
#include "inventory/traders/trader_data.h"
#include "inventory/traders/trader_stock.h"
#include "items/attachments.h"
#include "items/mod_container.h"
#include "items/weapons.h"

namespace {

constexpr double hotspot_margin = 3;  // px

// This and update_ammo return true when they have taken out something unknown.
bool update_mods(const loot& weapon)
{
    const ref<record> mods = weapon.mods();
    // A weapon stored without a container gets a full one with the usual attachments, which needs
    // no further check.
    if (!mods) {
        weapon.set(loot_key::mods, loot_mod_cont_create());
        loot_mod_cont_copy_from_default(*weapon.mods(), weapon.item());
        return false;
    }
    bool took_off = false;
    for (const key position : mod_positions()) {
        const item_id mounted = mods->get(position);
        // Only an id that exists but isn't known as an attachment counts as a loss.
        if (item_exists(mounted) && !item_is_known_as(mounted, "w_mod")) {
            trace("Taking the unknown attachment \"", mounted, "\" off a stored \"", weapon.item(), "\"");
            took_off = true;
        } else if (mounted) {
            // Keeps a known attachment, and also an explicit "no_item".
            continue;
        }
        // Reached for an unknown attachment and for a position without an entry. Both end as
        // "no_item".
        loot_mod_cont_delete(*mods, position);
    }
    return took_off;
}

bool update_ammo(const loot& weapon)
{
    const item_id ammo = weapon.ammo_id();
    // Leaves stacks alone that have no such field, hold no ammunition or hold a known kind.
    if (!weapon.data()->has(loot_key::ammo_id) || !item_exists(ammo) || item_is_known_as(ammo, "ammo"))
        return false;
    // Read before it is set to 0 below, because the result depends on it: an empty weapon changes
    // its kind of ammunition without reporting a loss.
    const double rounds = weapon.ammo_quantity();
    trace("Taking ", rounds, " rounds of the unknown \"", ammo, "\" out of a stored \"", weapon.item(), "\"");
    weapon.set(loot_key::ammo_id, value(item_weapon_get_ammo(weapon.item())));
    weapon.set_ammo_quantity(0);
    return rounds > 0;
}

// A mod may have changed how the weapon fires since it was stored, or have been switched off.
void update_fire_mode(const loot& weapon)
{
    const key own = item_weapon_get_fire_mode(weapon.item());
    // Only an automatic weapon set to "semi_automatic" keeps its stored mode. A stored "automatic"
    // on a "bolt_action" weapon, for example, is replaced.
    if (own != "automatic" || weapon.weapon_fire_mode() != "semi_automatic")
        weapon.set(loot_key::weapon_fire_mode, value_of(own));
}

void update_placement(const loot& stack)
{
    // A stack with a placement has been converted already; taking the spot's corner off its
    // position again would move it.
    if (stack.data()->has(loot_key::placement))
        return;
    for (const legacy_hotspot& spot : legacy_inventory_hotspots()) {
        // Relative to the corner of the spot: a stack at 148 in a spot that starts at 100 gets x =
        // 48. The first spot that matches wins, and without a match the stack stays as it was.
        const double x = stack.x() - spot.x, y = stack.y() - spot.y;
        if (x < -hotspot_margin || y < -hotspot_margin || x > spot.width + hotspot_margin || y > spot.height + hotspot_margin)
            continue;
        stack.set(loot_key::placement, spot.name);
        // Only a grid has places within it; in other spots the stack lies at 0, 0.
        stack.set(loot_key::x, spot.is_grid ? x : 0);
        stack.set(loot_key::y, spot.is_grid ? y : 0);
        return;
    }
}

void update_inventory_stack(const loot& stack)
{
    // Only stacks with a field for ammunition get the flag, and a stored one isn't overwritten.
    if (stack.data()->has(loot_key::ammo_id) && !stack.data()->has(loot_key::jammed))
        stack.set_jammed(false);
    update_placement(stack);
}

void update_trader_stack(const loot& stack)
{
    // A page that is text marks the present form. Otherwise the stored level is kept and the page
    // is derived from the item.
    if (!stack.data()->get(loot_key::page).is_text())
        loot_set_from_trader(stack, stack.data()->get(loot_key::min_level).number(), item_get_trader_page(stack.item()));
}

void nothing_more(const loot&) {}

struct update_row {
    std::string_view name;
    void (*update)(const loot&);
};
// clang-format off
constexpr update_row kinds[] = {
    {"player inventory", update_inventory_stack},
    {"player stash", nothing_more},
    {"trader inventory", update_trader_stack},
};
// clang-format on

}

bool loot_array_update_to_mv32(array& list, std::string_view kind)
{
    // An unknown kind finds no row, and then nothing in the list may be touched.
    const auto* row = find_in(kinds, kind, &update_row::name);
    if (!row || item_ids().empty())  // without game data every stack would look unknown
        return false;
    // Comes before the repairs, so that these meet only items found in the game data.
    const auto removed = std::erase_if(list.items, [&](const value& stack) {
        if (item_exists_in_db(loot(stack).item()))
            return false;
        trace("Removing the unknown item \"", loot(stack).item(), "\" from ", kind);
        return true;
    });
    bool took_out = removed > 0;
    for (const value& v : list.items) {
        const loot stack(v);
        if (item_fits_category(stack.item(), "weapon")) {
            // `|=` runs both checks whatever came before; a short-circuiting `||` would skip
            // repairs after the first loss.
            took_out |= update_mods(stack);
            took_out |= update_ammo(stack);
            update_fire_mode(stack);
        }
        row->update(stack);
    }
    return took_out;
}
