/*
 * Moves stacks between a heap, which is a body's container or a beaten NPC's goods, and the
 * looter's bag. Each plan entry is looked up in the heap and then swapped, taken, stripped of an
 * attachment or used up. Stacks are handles to shared records, so a change made through an entry
 * shows in the heap as well, while what is swapped or taken enters the bag as a duplicate. For a
 * fight off screen the loser's equipment is first turned into stacks, and what the winner leaves
 * goes back to the loser's bag.
 */
#include "ai/roaming/looting.h"

#include "ai/roaming/state.h"
#include "core/find.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "inventory/containers/container.h"
#include "inventory/placements.h"
#include "items/armed_weapon.h"
#include "items/loot_grid.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"

using namespace ai;

namespace {

loot unseen_stack(item_id item, double quantity = 1)
{
    const loot stack = class_loot(item, quantity, 0, 0, 0, placement::other_side);
    loot_set_from_chest(stack);
    return stack;
}

loot ai_loot_struct_for_bag(const loot& stack)
{
    const loot copy = loot_duplicate(stack);
    copy.move_to(0, 0, 0);
    copy.set_placement(placement::other_side);
    return copy;
}

value* place_of(array& stacks, const loot& stack)
{
    return find_in(stacks.items, stack, [](const value& stored) { return loot(stored); });
}

// The bag may have changed since the plan: an earlier swap may have put something better there.
bool swap_with_bag(array& bag, value& stored, const loot_plan_entry& entry)
{
    const loot lesser(bag.at(entry.bag_index));
    if (!ai_loot_is_worth_a_swap(entry.stack, lesser))
        return false;
    lesser.move_to(entry.stack.x(), entry.stack.y(), entry.stack.rotation());
    lesser.set_placement(entry.stack.placement());
    // `stored` is the heap's own element, so this puts the lesser stack into the heap in place of
    // the better one.
    stored = lesser.data();
    bag.set(entry.bag_index, ai_loot_struct_for_bag(entry.stack).data());
    return true;
}

// Puts all of the stacks into the bag, or none. The bag and the NPC's own equipment must fit into the body that it will leave,
// as anything else would be lost.
bool put_into_bag(npc& who, const value_list& stacks)
{
    array& bag = ai_loot_bag(who);
    // The fit is tried on a separate list, so after a refusal the bag still has just the stacks
    // that it had before.
    array load;
    load.items = bag.items;
    load.items.insert(load.items.end(), stacks.begin(), stacks.end());
    for (const item_id own : {who.arma_now, who.armor_id, who.backpack_now})
        if (item_exists(own))
            load.push(unseen_stack(own).data());
    if (!class_loot_grid(inventory_columns, inventory_rows).TryPlaceAll(load))
        return false;
    bag.items.insert(bag.items.end(), stacks.begin(), stacks.end());
    return true;
}

// Takes an attachment off a weapon. If that is the magazine, the NPC also gets
// the rounds for which the weapon has no more room.
bool take_attachment(npc& who, const loot_plan_entry& entry)
{
    const loot& weapon = entry.stack;
    if (!ai_loot_mod_can_come_off(weapon, entry.mod_pos))
        return false;
    // The removal is tried on a copy, as the magazine size without this attachment is needed
    // before it is known whether the bag has room.
    const ref<record> without = loot_mod_cont_duplicate(*weapon.mods());
    loot_mod_cont_delete(*without, entry.mod_pos);
    // With 45 rounds loaded and room for 30 without the attachment, 15 come out. If the room is
    // still large enough, the difference is zero or negative and no rounds move.
    const double rounds = std::max(0.0, weapon.ammo_quantity() - item_weapon_get_modded_magazine_size(weapon.item(), without));
    value_list taken{unseen_stack(loot_mod_cont_get(weapon.mods(), entry.mod_pos)).data()};
    // The minimum of 1 keeps the loop below moving forward if the stack limit is 0. With 15 rounds
    // and a limit of 10, it adds stacks of 10 and 5.
    const double full_stack = rounds > 0 ? std::max<double>(1, item_get_stack_max(weapon.ammo_id())) : 1;
    for (double left = rounds; left > 0; left -= full_stack)
        taken.push_back(unseen_stack(weapon.ammo_id(), std::min(left, full_stack)).data());
    if (!put_into_bag(who, taken))
        return false;
    // Only now does the weapon itself change. Had the bag refused, it would keep both the
    // attachment and the rounds.
    loot_mod_cont_delete(*weapon.mods(), entry.mod_pos);
    weapon.set_ammo_quantity(weapon.ammo_quantity() - rounds);
    return true;
}

void use_medicine(npc& who, const loot& medicine)
{
    // An NPC at 80 of 100 that uses a medicine worth 50 ends at 100, and the surplus is lost.
    who.hp = std::min(ai_roaming_full_hp(who), who.hp + item_med_get_hp(medicine.item()));
    medicine.set_quantity(medicine.quantity() - 1);
    if (medicine.quantity() <= 0)
        loot_clear(medicine);
}

// False when nothing moved.
bool ai_loot_apply_entry(npc& who, array& stacks, const loot_plan_entry& entry)
{
    // An entry can be out of date by the time it is carried out, so its stack must still be in the
    // heap and have some quantity left.
    value* const stored = place_of(stacks, entry.stack);
    if (!stored || !item_exists(entry.stack.item()) || entry.stack.quantity() <= 0)
        return false;
    switch (entry.kind) {
    case loot_action::swap: return swap_with_bag(ai_loot_bag(who), *stored, entry);
    case loot_action::mod: return take_attachment(who, entry);
    case loot_action::use: use_medicine(who, entry.stack); break;
    case loot_action::take:
        // The original is cleared only after the bag has accepted the duplicate, so a full bag
        // can't make the stack vanish.
        if (!put_into_bag(who, {ai_loot_struct_for_bag(entry.stack).data()}))
            return false;
        loot_clear(entry.stack);
        break;
    }
    return true;
}

loot weapon_of(const npc& loser)
{
    const item_id weapon = loser.arma_now;
    weapon_load load;
    // The stack gets its own copy of the attachments, so taking one off the stack doesn't touch
    // the NPC's container.
    if (loser.mod_container && item_weapon_can_fire(weapon, loser.mod_container))
        load.mods = loot_mod_cont_duplicate(*loser.mod_container);
    if (item_fits_category(loser.ammo_id_now, "ammo")
        && item_ammo_get_caliber(loser.ammo_id_now) == item_weapon_get_caliber(weapon))
        load.ammo_id = value_of(loser.ammo_id_now);
    const loot stack = unseen_stack(weapon);
    loot_add_weapon_data(stack, load);
    const int holds = item_weapon_get_modded_magazine_size(weapon, stack.mods());
    // At most half of the plain magazine is left, and no more than the weapon holds. A plain
    // magazine of 30 and room for 45 with attachments give 0 to 15 rounds.
    if (item_exists(stack.ammo_id()))
        stack.set_ammo_quantity(draw_between(0, std::min(item_weapon_get_magazine(weapon) / 2, holds)));
    stack.set_durability(
        draw_between(difficulty_get(difficulty::loot_weapon_dur_min), difficulty_get(difficulty::loot_weapon_dur_max)));
    return stack;
}

loot armor_of(const npc& loser)
{
    const loot stack = unseen_stack(loser.armor_id);
    const durability_range worn = armor_get_durability_on_drop(loser.armor_id);
    stack.set_durability(draw_between(worn.minimum, worn.maximum));
    return stack;
}

// The loser's equipment as stacks. There is no stack for a piece that it doesn't have, or that the fight has ruined.
struct worn_stacks {
    loot weapon, armor, backpack;

    bool includes(const loot& stack) const { return stack == weapon || stack == armor || stack == backpack; }
};

worn_stacks equipment_of(npc& loser)
{
    worn_stacks worn;
    if (item_fits_category(loser.arma_now, "weapon"))
        worn.weapon = weapon_of(loser);
    // Set whether or not the armor survives the chance below, so a failed roll is recorded as
    // well.
    loser.roaming_armor_rolled = true;
    if (item_fits_category(loser.armor_id, "armor") && chance(armor_get_chance_to_drop(loser.armor_id)))
        worn.armor = armor_of(loser);
    if (item_fits_category(loser.backpack_now, "backpack"))
        worn.backpack = unseen_stack(loser.backpack_now);
    return worn;
}

}

loot_plan ai_loot_body_plan(npc& who, const container& body, const roaming_loot_config& config, std::string_view profile_key)
{
    return ai_loot_plan(who, *container_get_items(body), config, profile_key, true);
}

bool ai_loot_body_take(npc& who, const container& body, const loot_plan_entry& entry)
{
    return ai_loot_apply_entry(who, *container_get_items(body), entry);
}

stripped_equipment ai_loot_take_from_npc(npc& winner, npc& loser, const roaming_loot_config& config, std::string_view profile_key)
{
    const worn_stacks worn = equipment_of(loser);
    array heap;
    for (const loot& piece : {worn.weapon, worn.armor, worn.backpack})
        if (piece)
            heap.push(piece.data());
    array& bag = ai_loot_bag(loser);
    heap.items.insert(heap.items.end(), bag.items.begin(), bag.items.end());

    // The weapon stack has a copy of the attachments, so one that is taken off it must also be
    // deleted from the loser's own container. The comparison with the worn weapon leaves out
    // weapons that came from the bag.
    for (const loot_plan_entry& entry : ai_loot_plan(winner, heap, config, profile_key, false))
        if (ai_loot_apply_entry(winner, heap, entry) && entry.kind == loot_action::mod && entry.stack == worn.weapon
            && loser.mod_container)
            loot_mod_cont_delete(*loser.mod_container, entry.mod_pos);

    // The loser's bag gets what is left of the heap, and with it what the winner gave in exchange. What the loser wore is left
    // out, as its body makes that anew.
    bag.items.clear();
    for (const value& left : heap.items)
        if (loot(left).quantity() > 0 && !worn.includes(loot(left)))
            bag.push(left);
    // A piece that was taken has been cleared, while one that was swapped is no longer in the
    // heap, because another stack stands in its element.
    const auto is_gone = [&](const loot& piece) { return piece && (piece.quantity() <= 0 || !place_of(heap, piece)); };
    // Armor that failed its roll never had a stack, so it is recognised by the loser having an
    // armor id without one.
    return {is_gone(worn.weapon), is_gone(worn.armor) || (item_exists(loser.armor_id) && !worn.armor), is_gone(worn.backpack)};
}
