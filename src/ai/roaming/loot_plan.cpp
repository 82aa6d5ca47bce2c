/*
 * Works out what an NPC would take from some stacks, and in which order. A planner turns each
 * stack into entries to take, swap, use or strip for parts; these are then sorted by the priority
 * of their category and by worth, and cut down to the budget of the NPC. No stack is moved, though
 * a missing bag is created empty. Chance plays a part, so planning twice can give different
 * results; the last two functions reduce a plan to item ids and pick its entries out again by such
 * ids.
 */
#include "ai/roaming/loot_plan.h"

#include "ai/roaming/loot_tier.h"
#include "ai/roaming/state.h"
#include "core/find.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "inventory/loot_actions.h"
#include "inventory/prices.h"
#include "items/armed_weapon.h"
#include "items/loot_grid.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"

using namespace ai;

namespace {

// Keeps the division sound for weightless things: an item worth 50 that weighs nothing counts as
// 500 a kilogram.
constexpr double least_weight = 0.1;

bool holds_something(const loot& stack)
{
    return item_exists(stack.item()) && item_exists_in_db(stack.item()) && stack.quantity() > 0;
}
bool ai_loot_is_equipment(key category) { return category == "weapon" || category == "armor" || category == "backpack"; }

// The value of the whole stack over its whole weight: 60 rounds of 0.01 kg worth 300 together give
// 300 / 0.6 = 500. A quantity below 1 is weighed as 1.
double ai_loot_value_per_weight(const loot& stack)
{
    return loot_get_value(stack) / std::max(least_weight, item_get_weight(stack.item()) * std::max(1.0, stack.quantity()));
}

// Turning is not considered: 2 by 1 doesn't match 1 by 2.
bool ai_loot_same_footprint(item_id a, item_id b)
{
    const loot_footprint one = loot_get_footprint(a), other = loot_get_footprint(b);
    return one.width == other.width && one.height == other.height;
}

// A faction's set replaces the common one entirely. The result refers into `config`, which must
// outlive it.
const loot_rule_set& ai_loot_rules(const roaming_loot_config& config, std::string_view profile_key)
{
    const auto* own = find_in(config.factions, profile_key);
    return own ? *own : config.rules;
}

// Returns how many stacks the NPC may still take. Equipment doesn't count.
double ai_loot_budget(npc& who, const roaming_loot_config& config, const loot_rule_set& rules)
{
    // A base of 10 with a bonus of 5 at a loot amount of 0.5 gives 7.5, rounded down to 7; three
    // stacks of goods in the bag leave 4. The bonus can't push the sum below 0, but a full bag can
    // make the result negative, which means no more goods.
    const double base =
        ai_roaming_weight_of(config.budget_by_tier, ai_loot_tier_word(ai_loot_tier_get(who)), config.budget_default);
    double budget = std::floor(std::max(0.0, base + rules.budget_bonus) * difficulty_get(difficulty::npc_loot_amount));
    for (const value& carried : ai_loot_bag(who).items)
        if (const loot stack(carried); holds_something(stack) && !ai_loot_is_equipment(item_get_category(stack.item())))
            --budget;
    return budget;
}

// Makes the entries of a plan, looking at one stack after the other.
struct planner {
    // The plan made so far counts when later equipment is judged, so the order of the stacks
    // matters.
    npc& who;
    const loot_rule_set& rules;
    double overlook_chance;
    bool wants_medicine;
    loot_plan plan = {};

    void consider(const loot& stack)
    {
        if (!holds_something(stack) || is_never_taken(stack.item()))
            return;
        // Equipment that is left behind can still give up its attachments; goods have no such
        // second try.
        if (!ai_loot_is_equipment(item_get_category(stack.item())))
            consider_goods(stack);
        else if (!plan_equipment(stack))
            plan_attachments(stack);
    }

private:
    // The position in the list, so 0 is the most wanted. A category that isn't listed is not
    // taken.
    std::optional<int> priority_of(std::string_view category) const
    {
        const auto found = std::ranges::find(rules.priority, category);
        return found == rules.priority.end() ? std::nullopt : std::optional(static_cast<int>(found - rules.priority.begin()));
    }

    bool is_never_taken(item_id item) const
    {
        // An empty prefix would match every item and so forbid them all, hence it is skipped.
        const auto begins_it = [&](const std::string& prefix) { return !prefix.empty() && item.view().starts_with(prefix); };
        return item_get_quest_item(item) || std::ranges::any_of(rules.never_item_prefixes, begins_it)
            || contains(rules.never_categories, item_get_category(item).view());
    }

    // Unless other calibers are allowed, ammunition must suit the weapon in `arma_now`; without a
    // weapon there none is wanted.
    bool wants_ammo(item_id ammo) const
    {
        return rules.take_other_calibers
            || (item_fits_category(who.arma_now, "weapon")
                && item_weapon_get_caliber(who.arma_now) == item_ammo_get_caliber(ammo));
    }

    void add(loot_action kind, const loot& stack, int priority, std::size_t bag_index = 0)
    {
        plan.push_back({kind, stack, stack.item(), priority, ai_loot_value_per_weight(stack), bag_index});
    }

    void consider_goods(const loot& stack)
    {
        const item_id item = stack.item();
        const key category = item_get_category(item);
        const std::optional<int> priority = priority_of(category.view());
        // The limit is for a single item, not for the stack, and a weight equal to it is accepted.
        if (!priority || (category == "ammo" && !wants_ammo(item)) || item_get_weight(item) > rules.max_item_weight)
            return;
        if (overlook_chance > 0 && chance(overlook_chance))
            return;
        // The flag is cleared only once a healing medicine is reached, as the conditions before it
        // are tested first. The first one is planned for use and the later ones are taken along.
        const bool uses = category == "medication" && item_med_get_hp(item) > 0 && std::exchange(wants_medicine, false);
        add(uses ? loot_action::use : loot_action::take, stack, *priority);
    }

    // False when the NPC leaves the piece where it is.
    bool plan_equipment(const loot& stack)
    {
        const key category = item_get_category(stack.item());
        const std::optional<int> priority = priority_of(category.view());
        if (!priority)
            return false;
        const array& bag = ai_loot_bag(who);
        // Pieces already planned count as carried, or one visit could exceed the limit. Comparing
        // priorities compares categories, since the priority is the category's place in the list.
        // Swaps are left out because they don't change the number.
        auto spares = std::ranges::count_if(
            plan, [&](const loot_plan_entry& e) { return e.kind == loot_action::take && e.priority == priority; });
        std::optional<std::size_t> worst;
        for (std::size_t index = 0; index < bag.size(); ++index)
            if (const loot carried(bag.at(index)); holds_something(carried) && item_get_category(carried.item()) == category) {
                ++spares;
                if (!worst || loot_get_value(carried) < loot_get_value(loot(bag.at(*worst))))
                    worst = index;
            }
        // With a maximum of 1 and an empty bag the first weapon is taken. The second finds one
        // planned and none in the bag to give up, so it stays. Had the bag held a weapon, only a
        // swap for the least valuable one would remain.
        if (static_cast<double>(spares) < rules.spare_equipment_max)
            add(loot_action::take, stack, *priority);
        else if (worst && ai_loot_is_worth_a_swap(stack, loot(bag.at(*worst))))
            add(loot_action::swap, stack, *priority, *worst);
        else
            return false;
        return true;
    }

    void plan_attachments(const loot& weapon)
    {
        const std::optional<int> priority = priority_of("w_mod");
        if (!priority)
            return;
        for (const key position : moddable_pos_in_raid()) {
            if (!ai_loot_mod_can_come_off(weapon, position))
                continue;
            const item_id part = loot_mod_cont_get(weapon.mods(), position);
            // Judged by the part's own value and weight, while the entry's stack is the weapon it
            // sits on. The rules on forbidden items apply to the part as well.
            if (const double weight = item_get_weight(part); !is_never_taken(part) && weight <= rules.max_item_weight)
                plan.push_back({loot_action::mod, weapon, part, *priority, item_get_value(part) / std::max(least_weight, weight),
                    0, position});
        }
    }
};

}

// Creates the bag on first use, so callers always get an array they can read or fill.
array& ai_loot_bag(npc& who)
{
    if (!who.carried_loot)
        who.carried_loot = make_ref<array>();
    return *who.carried_loot;
}

loot_plan ai_loot_plan(
    npc& who, const array& stacks, const roaming_loot_config& config, std::string_view profile_key, bool may_use)
{
    if (difficulty_get(difficulty::npc_loot_amount) <= 0)
        return {};
    const loot_rule_set& rules = ai_loot_rules(config, profile_key);
    const double overlook_chance = ai_roaming_weight_of(config.overlook_chance_by_tier, ai_loot_tier_word(ai_loot_tier_get(who)));
    // With full health of 100 and a limit of 60 percent, 59 counts as wounded and 60 does not.
    const bool is_wounded = who.hp < ai_roaming_full_hp(who) * config.heal_below_hp_percent / 100;
    planner wishes{who, rules, overlook_chance, may_use && is_wounded};
    for (const value& stack : stacks.items)
        wishes.consider(loot(stack));
    // The worth is negated to put the highest first within a priority: (0, 900) comes before (0,
    // 500), and both before (5, 2000). Equal entries keep the order of the stacks.
    std::ranges::stable_sort(
        wishes.plan, {}, [](const loot_plan_entry& entry) { return std::pair(entry.priority, -entry.worth); });

    double budget = ai_loot_budget(who, config, rules);
    loot_plan affordable;
    // Only goods to be taken use up the budget, as the count is lowered last in the condition.
    // With 2 left, two stacks pass and the third brings it to -1 and is dropped. Having been
    // sorted before, the least wanted go first.
    for (const loot_plan_entry& entry : wishes.plan)
        if (entry.kind != loot_action::take || ai_loot_is_equipment(item_get_category(entry.item)) || --budget >= 0)
            affordable.push_back(entry);
    return affordable;
}

// Equal value is not enough, so two like pieces are never exchanged.
bool ai_loot_is_worth_a_swap(const loot& found, const loot& carried)
{
    return holds_something(carried) && loot_get_value(found) > loot_get_value(carried)
        && ai_loot_same_footprint(found.item(), carried.item());
}

bool ai_loot_mod_can_come_off(const loot& weapon, key position)
{
    if (!item_fits_category(weapon.item(), "weapon") || !loot_mod_cont_exists(weapon.mods(), position))
        return false;
    if (!loot_weapon_get_position_moddable(weapon, position) || item_weapon_pos_get_needed(weapon.item(), position))
        return false;
    // The part is removed from a copy to see if the weapon could still fire; the real weapon keeps
    // its parts.
    const ref<record> without = loot_mod_cont_duplicate(*weapon.mods());
    loot_mod_cont_delete(*without, position);
    return item_weapon_can_fire(weapon.item(), without);
}

ref<array> ai_loot_plan_item_ids(const loot_plan& plan)
{
    const ref<array> ids = make_ref<array>();
    for (const loot_plan_entry& entry : plan)
        ids->push(value_of(entry.item));
    return ids;
}

// Each id is used up by the entry it matches: a plan of A, A, B with the ids A, B keeps the first
// A and B. The order stays that of the plan, and the given array is not changed.
loot_plan ai_loot_plan_keep_ids(const loot_plan& plan, const array& ids)
{
    value_list left = ids.items;
    loot_plan kept;
    for (const loot_plan_entry& entry : plan)
        if (const auto id = std::ranges::find(left, value_of(entry.item)); id != left.end()) {
            left.erase(id);
            kept.push_back(entry);
        }
    return kept;
}
