/*
 * Decides what a container holds at the moment it is filled. container_generate_contents first
 * gathers a plain list of item ids: draws from the type's table, then the clothes, weapon and
 * ammunition of the dead and the special items, less what was stripped. It then turns the ids into
 * stacks on a grid, after the stacks the dead carried, and last may spoil some of the new ones.
 * The order counts, because put_in_front overwrites the head of the list and strip has to see the
 * finished list. Two types of the prologue skip all this and take their stacks from the loadout.
 */
#include "inventory/containers/loot_generation.h"

#include "dialogue/prologue.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "inventory/placements.h"
#include "items/armed_weapon.h"
#include "items/loot_grid.h"
#include "items/weapons.h"
#include "npc/data/ammo_drops.h"
#include "npc/data/npc_definitions.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "world/location.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

using item_list = std::vector<item_id>;

const key item_field("item"), rarity_field("rarity"), chance_field("chance");
const item_id roubles("roubles");

// None, with a log line, when the row names something that the game data doesn't have.
item_id item_of_row(const value& row, key type)
{
    const item_id item = row[item_field];
    if (item_exists_in_db(item))
        return item;
    trace("Chest type \"", type, "\" names the unknown item \"", row[item_field], "\"");
    return {};
}

int count_draws(key type)
{
    constexpr double most_draws = 1000;  // far more than the grid has cells
    const double least = chest_get_item_count_min(type), most = chest_get_item_count_max(type);
    // Rounded up after the factors: a draw of 2.3 with factors of 1 and 0.5 gives 1.15, so 2
    // items. The factors may carry the number past the type's own maximum.
    double draws = round_up(draw_between(least, most) * sk_k(sk::more_loot) * difficulty_get(difficulty::loot_item_amount));
    // In the prologue the number is fixed at the type's minimum, without luck, skill or
    // difficulty.
    if (map_is(area_id::prologue))
        draws = least;
    // A type with a maximum of 1 gives exactly one item, whatever the factors say. For the others
    // the clamp comes before the cast, so the number always fits an int.
    return most == 1 ? 1 : static_cast<int>(std::clamp(draws, 0.0, most_draws));
}

std::array<item_list, chest_rarities.size()> items_by_rarity(key type)
{
    std::array<item_list, chest_rarities.size()> sorted;
    for (const ref<array> rows = chest_get_item_array(type); const value& row : rows->items) {
        const value rarity = row[rarity_field];
        // A row without a rarity counts as common, the first in the list. A misspelt one is logged
        // and its row left out.
        const auto found = rarity.is_undefined() ? chest_rarities.begin() : std::ranges::find(chest_rarities, rarity.text());
        if (found == chest_rarities.end())
            trace("Chest type \"", type, "\" names the unknown rarity \"", rarity, "\"");
        else if (const item_id item = item_of_row(row, type))
            sorted[found - chest_rarities.begin()].push_back(item);
    }
    return sorted;
}

// Each rarity has a roll of its own, and the rarest that succeeds counts.
item_list draw_items(key type, int draws)
{
    item_list drawn;
    if (draws == 0)
        return drawn;
    const auto candidates = items_by_rarity(type);
    const std::array<double, chest_rarities.size()> chances{100, chest_get_chance_uncommon(type), chest_get_chance_rare(type),
        chest_get_chance_epic(type), chest_get_chance_legendary(type)};
    for (; draws > 0; --draws) {
        std::size_t rarity = 0;
        // Later successes overwrite earlier ones. With chances of 40, 10, 3 and 1, a draw ends as
        // uncommon only if the three rarer rolls fail: 0.4 x 0.9 x 0.97 x 0.99, about 35 percent.
        // Common needs no roll, as it is what remains.
        for (std::size_t rarer = 1; rarer < chest_rarities.size(); ++rarer)
            if (chance(chances[rarer]))
                rarity = rarer;
        // Nothing is taken out of the candidates, so an item can come up more than once. If the
        // rarity has no items the draw is lost, not passed to a commoner one, and the list ends up
        // shorter than `draws`.
        if (const item_id* const item = game_random().pick(candidates[rarity]))
            drawn.push_back(*item);
        else
            trace("Could not find any items for chest type ", type, ", rarity = ", chest_rarities[rarity]);
    }
    return drawn;
}

// Replaces the item at that place of the list, which grows if it is shorter.
void put_at(item_list& items, std::size_t place, item_id item)
{
    // The callers count their places up from 0, so the list grows by one entry at most and no
    // empty entry arises in between.
    items.resize(std::max(items.size(), place + 1));
    items[place] = item;
}

void add_holiday_gifts(item_list& items)
{
    static const item_id gifts[] = {"armor_natale", "backpack_santa", "santa_ak"};
    put_at(items, 0, *game_random().pick(gifts));
    put_at(items, 1, items[0]);
    // Half the time the second gift stays a copy of the first. Otherwise it is drawn again until
    // it differs, which ends because the gifts are three different items.
    if (chance(50))
        while (items[1] == items[0])
            items[1] = *game_random().pick(gifts);
}

void add_clothes_of_dead(item_list& items, const container& body)
{
    // Armour that the type lists among its special items is left to put_in_front, which rolls that
    // row's own chance. Otherwise it could be given twice.
    const auto is_the_armor = [&](const value& row) { return item_id(row[item_field]) == body.armor_drop; };
    if (item_exists(body.armor_drop) && std::ranges::none_of(chest_get_special_items_array(body.tipo)->items, is_the_armor)) {
        const double percent = armor_get_chance_to_drop(body.armor_drop);
        trace("ARMOR DROP CHANCE CLASS ", item_armor_get_class(body.armor_drop), " : ", percent);
        // If it was settled earlier whether the armour is ruined, it goes in without a second
        // roll, and strip() takes out a ruined one.
        if (body.armor_rolled || chance(percent))
            items.push_back(body.armor_drop);
    }
    if (item_exists(body.backpack_drop))
        items.push_back(body.backpack_drop);
}

// The weapon of the dead, its ammunition and the special items replace the first entries.
void put_in_front(item_list& items, const container& chest)
{
    // Counts on through the weapon, the ammunition and the special items, and moves only when
    // something is placed. With a weapon, ammunition and one lucky special item, the first three
    // entries are replaced; without a weapon the ammunition takes the first place.
    std::size_t place = 0;
    if (chest.create_item_in_chest && chest_is_drop(chest.tipo)) {
        if (item_exists(chest.arma_drop))
            put_at(items, place++, chest.arma_drop);
        const bool knows_owner = item_exists(chest.ammo_drop) && chest.chest_npc_id && npc_get_exists(chest.chest_npc_id);
        const item_id ammo = knows_owner ? npc_get_ammo_drop(chest.ammo_drop, chest.chest_npc_id) : chest.ammo_drop;
        if (item_exists(ammo))
            put_at(items, place++, ammo);
    }
    // Unlike the equipment above, this applies to every type of container. A row without a chance
    // counts as 100 percent.
    for (const ref<array> rows = chest_get_special_items_array(chest.tipo); const value& row : rows->items)
        if (const item_id item = item_of_row(row, chest.tipo); item && chance(row[chance_field].number(100)))
            put_at(items, place++, item);
}

// Removes what a roaming NPC has taken off the body.
void strip(item_list& items, container& body)
{
    if (body.strip_equipment)
        body.strip_weapon = body.strip_armor = body.strip_backpack = true;
    // Goes by category and not by the item of the dead, so weapons, armour and backpacks drawn
    // from the type's table go too. The stacks in extra_items aren't in this list and stay.
    std::erase_if(items, [&](item_id item) {
        const key category = item_get_category(item);
        return (body.strip_weapon && category == "weapon") || (body.strip_armor && category == "armor")
            || (body.strip_backpack && category == "backpack");
    });
}

double draw_quantity(item_id item, key type)
{
    constexpr double least_ammo = 0.08, most_ammo = 0.25;  // of a full stack
    constexpr double least_money = 50, most_money = 150, most = 999;
    const double full = item_get_stack_max(item);
    if (full == 1)
        return 1;
    double quantity = draw_between(0, full / 2);
    if (item_fits_category(item, "ammo")) {
        // For a full stack of 60 the draw of 0 to 30 is held between 4.8 and 15 and rounded up,
        // which gives 5 to 15. An air drop gives half a stack, 30, before the difficulty counts.
        quantity = round_up(type == "air_drop" ? full / 2 : std::clamp(quantity, least_ammo * full, most_ammo * full));
        if (chest_is_drop(type))
            quantity *= difficulty_get(difficulty::loot_npc_drop_ammo);
    }
    // Replaces the quantity drawn above. A bonus of 0.2 turns 50 to 150 into 60 to 180.
    if (item == roubles)
        quantity = draw_between(least_money, most_money) * (1 + perk_bonus("stickyfinger", "money_bonus"));
    // The lower limit of 1 keeps an item that was chosen from ending up as an empty stack.
    return std::clamp(round_up(quantity * difficulty_get(difficulty::loot_amount_single_item)), 1.0, most);
}

// The dead NPC's attachments and ammunition, unless the weapon could not fire with them.
void load_as_carried(weapon_load& load, item_id weapon, const container& body)
{
    if (body.mod_container) {
        trace(facts_of(body.kind()).name, " \"", body.name_chest, "\" drops \"", weapon, "\" with ", value(body.mod_container));
        // The attachments are copied, so that the weapon and the body don't share one record. If
        // the weapon couldn't fire, `load` keeps its initial attachments.
        if (item_weapon_can_fire(weapon, body.mod_container))
            load.mods = loot_mod_cont_duplicate(*body.mod_container);
        else
            trace("Dropped weapon \"", weapon, "\" cannot fire, fixing");
    }
    if (item_exists(body.ammo_drop) && item_ammo_get_caliber(body.ammo_drop) == item_weapon_get_caliber(weapon))
        load.ammo_id = value(body.ammo_drop);
    else
        trace("Dropped ammo \"", body.ammo_drop, "\" invalid for weapon \"", weapon, "\", fixing");
}

void arm(const loot& stack, const container& chest)
{
    weapon_load load;
    // Compared by item, so the same weapon drawn from the type's table is loaded like the one that
    // was carried.
    if (chest_is_drop(chest.tipo) && stack.item() == chest.arma_drop)
        load_as_carried(load, stack.item(), chest);
    // Has to come before the magazine is worked out, which reads the stack's attachments and
    // ammunition.
    loot_add_weapon_data(stack, load);
    if (!chest_get_always_max_durability(chest.tipo))
        stack.set_durability(
            draw_between(difficulty_get(difficulty::loot_weapon_dur_min), difficulty_get(difficulty::loot_weapon_dur_max)));
    // With a magazine of 30 and a modded size of 10, the smaller of 30 and 20 is 20, and half of
    // it, 10, is the most that is loaded.
    const int magazine = std::min(item_weapon_get_magazine(stack.item()),
        2 * item_weapon_get_modded_magazine_size(stack.item(), stack.mods()));  // at most half is loaded, so it fits
    if (item_exists(stack.ammo_id()))                                           // a mod's weapon may have none
        stack.set_ammo_quantity(draw_between(0, magazine / 2));
}

void lay_out_carried(array& stacks, class_loot_grid& grid, container& body)
{
    // Takes the stacks off the body and leaves it an empty list, so they can't be laid out a
    // second time.
    const ref<array> carried = std::exchange(body.extra_items, make_ref<array>());
    if (!carried)
        return;
    for (const value& entry : carried->items) {
        const loot stack(entry);
        // The grid is asked last, so that an unknown item or an empty stack takes up no cells.
        if (!item_exists_in_db(stack.item()) || stack.quantity() <= 0 || !loot_grid_put(grid, stack))
            continue;
        stack.set_placement(placement::other_side);
        stacks.push(entry);
    }
}

// Items for which there is no room are left out.
void lay_out(array& stacks, class_loot_grid& grid, const item_list& items, const container& chest)
{
    const bool seen = chest_get_always_seen(chest.tipo);
    for (const item_id item : items) {
        const loot stack = class_loot(item, draw_quantity(item, chest.tipo), 0, 0, 0, placement::other_side);
        // Goes on with the next item, as a smaller one may still fit.
        if (!loot_grid_put(grid, stack))
            continue;
        loot_set_from_chest(stack, seen);
        if (item_fits_category(item, "weapon")) {
            arm(stack, chest);
        } else if (item == chest.armor_drop) {
            const durability_range worn = armor_get_durability_on_drop(item);
            stack.set_durability(draw_between(worn.minimum, worn.maximum));
        }
        stacks.push(stack.data());
    }
}

item_list choose_items(container& chest, int draws)
{
    item_list items = draw_items(chest.tipo, draws);
    if (chest.tipo == "air_drop_natale")
        add_holiday_gifts(items);
    if (chest.create_item_in_chest)
        add_clothes_of_dead(items, chest);
    put_in_front(items, chest);
    strip(items, chest);
    return items;
}

}

ref<array> container_generate_contents(container& chest)
{
    constexpr double containers_that_decay = 30, usual_decay = 60, decay_of_empty_handed = 75;  // percent
    const int draws = count_draws(chest.tipo);
    const bool decays = chest_get_decay_items(chest.tipo) && chance(containers_that_decay);

    ref<array> stacks = make_ref<array>();
    std::size_t carried = 0;
    if (chest.tipo == "prologue_equipment" || chest.tipo == "prologue_medkit_box") {
        stacks = prologue_chest_from_loadout(chest.tipo == "prologue_equipment");
    } else {
        const item_list items = choose_items(chest, draws);
        class_loot_grid grid(inventory_columns, inventory_rows);
        lay_out_carried(*stacks, grid, chest);
        carried = stacks->size();
        lay_out(*stacks, grid, items, chest);
    }
    // In a type that decays, a new stack is lost with a chance of 30 percent of 60, so 18. With
    // create_item_in_chest false there is no first roll, and each is lost with 75 percent.
    // Starting at `carried` spares the stacks that the dead brought along.
    if (decays || !chest.create_item_in_chest)
        loot_array_decay(*stacks, chest.create_item_in_chest ? usual_decay : decay_of_empty_handed, carried);
    return stacks;
}

void loot_array_decay(const array& stacks, double percent, std::size_t first)
{
    // Spoilt stacks are cleared in place and the list keeps its length, so the indices stay valid
    // and the function can run over the same list repeatedly.
    for (std::size_t i = first; i < stacks.size(); ++i)
        if (const loot stack(stacks.at(i)); stack && chance(percent))
            loot_clear(stack);
}
