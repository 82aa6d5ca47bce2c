/*
 * Gives access to the equipment slots through `loot_in_slot`, an array indexed by slot code. All
 * reading goes through `player_loadout_get_loot`, and the setters reach the local player's stack
 * through `local_stack`. The array is only a view of the inventory: `player_loadout_update`
 * rebuilds it from the placements and has to run after a stack moves into or out of a slot.
 * Changes to a stack's fields need no rebuild.
 */
#include "player/loadout.h"

#include "combat/weapons/reload.h"
#include "inventory/inventory.h"
#include "items/armed_weapon.h"
#include "items/mod_container.h"
#include "mods/mod_events.h"
#include "player/player.h"

#include <algorithm>
#include <utility>

namespace {

// By slot code. The codes 0 and 3 are not in use.
const std::array<key, slot_code_count>& slot_placements()
{
    // The position in this array is the slot code, so the order must not change.
    static const std::array<key, slot_code_count> names{key(), placement::weapon_1, placement::weapon_2, key(),
        key("quick slot 1"), key("quick slot 2"), key("quick slot 3"), key("quick slot 4"), key("quick slot 5"),
        key("quick slot 6"), placement::backpack, placement::armor, placement::headset};
    return names;
}

loot local_stack(loadout_slot slot)
{
    const player* const who = local_player();
    return who ? player_loadout_get_loot(*who, slot) : loot();
}

// Refuses to add a field that the stack doesn't have yet. That is how an item that is no weapon is
// noticed.
void set_weapon_field(loadout_slot slot, key field, const char* what, const value& content)
{
    const loot stack = local_stack(slot);
    if (!stack)
        return;
    if (!std::as_const(*stack.data()).find(field))
        trace_error("Cannot set ", what, " on \"", value_of(stack.item()), "\"");
    stack.set(field, content);
}

}

loadout_slot::loadout_slot(int given) : code(given)
{
    // The range is tested first, so that the lookup never leaves the array.
    if (code < 0 || code >= slot_code_count || !slot_placements()[code])
        trace_error("Slot (", code, ") invalid");
}

loadout_slot::loadout_slot(key placement)
{
    // "quick slot 2" gives 5. An unknown placement keeps code 0, and an empty key finds 0 as well,
    // the entry that `player_loadout_update` never fills.
    const auto found = std::ranges::find(slot_placements(), placement);
    if (found != slot_placements().end())
        code = static_cast<int>(found - slot_placements().begin());
}

key loadout_slot::placement() const { return slot_placements()[code]; }

loot player_loadout_get_loot(const player& who, loadout_slot slot)
{
    const loot& stack = who.loot_in_slot[slot.code];
    if (!stack || stack.quantity() > 0)
        return stack;
    // The message comes before the clearing, because `stack` refers to the very entry that is
    // emptied.
    trace("Warning! Caught situation where loot had zero quantity in player's loadout (\"", slot.placement(),
        "\" = ", stack.data(), ")");
    // `who` is const here, so the player is looked up again by index to get one that can be
    // changed.
    player_get(who.mp_index)->loot_in_slot[slot.code] = {};
    return {};
}

item_id player_loadout_get_item(const player& who, loadout_slot slot) { return player_loadout_get_loot(who, slot).item(); }
bool player_loadout_exists(const player& who, loadout_slot slot) { return item_exists(player_loadout_get_item(who, slot)); }

item_id player_loadout_get_ammo_item(const player& who, loadout_slot slot)
{
    const key ammo = player_loadout_get_loot(who, slot).ammo_id();
    return ammo ? item_id(ammo) : no_item;
}

double player_loadout_get_ammo(const player& who, loadout_slot slot)
{
    return player_loadout_get_loot(who, slot).ammo_quantity();
}
double player_loadout_get_durability(const player& who, loadout_slot slot)
{
    return player_loadout_get_loot(who, slot).durability();
}
key player_loadout_get_fire_mode(const player& who, loadout_slot slot)
{
    return player_loadout_get_loot(who, slot).weapon_fire_mode();
}
bool player_loadout_get_jammed(const player& who, loadout_slot slot) { return player_loadout_get_loot(who, slot).jammed(); }

int player_loadout_get_magazine_size(const player& who, loadout_slot slot)
{
    const loot stack = player_loadout_get_loot(who, slot);
    // Counts the fitted mods too. An empty slot gives 0.
    return item_exists(stack.item()) ? item_weapon_get_modded_magazine_size(stack.item(), stack.mods()) : 0;
}

ref<record> player_loadout_get_mod_container(const player& who, loadout_slot slot)
{
    return player_loadout_get_loot(who, slot).mods();
}

item_id player_loadout_get_mod(const player& who, loadout_slot slot, key position)
{
    return loot_mod_cont_get(player_loadout_get_mod_container(who, slot), position);
}

void player_loadout_set_ammo_item(loadout_slot slot, item_id ammo)
{
    set_weapon_field(slot, loot_key::ammo_id, "ammo item", value_of(ammo));
}
void player_loadout_set_ammo(loadout_slot slot, double rounds)
{
    set_weapon_field(slot, loot_key::ammo_quantity, "ammo quantity", rounds);
}
void player_loadout_set_fire_mode(loadout_slot slot, key mode)
{
    set_weapon_field(slot, loot_key::weapon_fire_mode, "fire mode", mode);
}

void player_loadout_set_durability(loadout_slot slot, double durability)
{
    const loot stack = local_stack(slot);
    if (!stack)
        return;
    const bool was_whole = stack.durability() > 0;
    stack.set_durability(std::clamp(durability, 0.0, 100.0));
    // Tests the value before clamping. Going from 5 to -3 stores 0 and sends the event; a further
    // hit at 0 doesn't send it again.
    if (was_whole && durability <= 0 && slot.placement() == placement::armor)
        mods_perform_event("armor_broken", player_get_local(), value_of(stack.item()));
}

void player_loadout_set_jammed(loadout_slot slot, bool jammed)
{
    if (const loot stack = local_stack(slot))
        stack.set_jammed(jammed);
}

void player_loadout_update()
{
    player* const who = local_player();
    if (!who)
        return;
    // Cleared first, or a slot whose stack has gone would keep showing it.
    who->loot_in_slot = {};
    for (const value& stored : inventory_get_items()->items) {
        const loot stack(stored);
        // Code 0 covers whatever lies elsewhere, such as in the grid or in the hands. If two
        // stacks had the same placement, the later one would win.
        if (const int code = loadout_slot(stack.placement()).code; code != 0 && stack.quantity() > 0)
            who->loot_in_slot[code] = stack;
    }
}

void player_loadout_set_ammo_and_start(item_id ammo)
{
    player* const who = local_player();
    if (!who || !item_exists(who->arma_now) || who->state != player_state::move || who->arms_holder)
        return;
    // The list must be filled for the current weapon before it is searched. Ammunition that isn't
    // in it changes nothing.
    ammo_choice_fill(who->arma_now);
    ammo_choice& choice = ammo_choice_now();
    const auto line = std::ranges::find(choice.list_ammo_id, ammo);
    if (line == choice.list_ammo_id.end())
        return;
    choice.change_ammo_now = true;
    // The choice is stored as an index into `list_ammo_id`, so it holds only as long as that list
    // isn't filled anew.
    choice.change_ammo_scelta = static_cast<int>(line - choice.list_ammo_id.begin());
    player_action_change_ammo(*who, true);
}
