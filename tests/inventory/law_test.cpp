// Whatever happens, in whatever order: nothing is created or lost but by what says so, and everything has a place of its own.

#include "inventory/pockets.h"

#include "core/random.h"
#include "items/item_getters.h"

#include <doctest/doctest.h>

#include <map>

namespace {

// Totals are kept for these things alone, and the steps add nothing else.
constexpr const char* things[] = {"bandage", "ammo_9x18", "ammo_762x54R", "makarov", "mosin", "ak_74u_1", "backpack9",
    "armor_bandit_1", "vodka", "bread", "medikit_long", "roubles", "grenade_rgd5", "rope", "knife"};
// Not each of these is a slot. An empty or unknown name must still lead to a place in the bag, or
// outside it when there is no room.
constexpr const char* places[] = {"", "inventory", "player inventory", "weapon slot 1", "weapon slot 2", "armor slot",
    "backpack slot", "headset slot", "quick slot 1", "quick slot 2", "quick slot 6", "nowhere"};
constexpr difficulty rules[] = {difficulty::hardcore_lose_equipment, difficulty::hardcore_lose_ammo,
    difficulty::hardcore_lose_medication, difficulty::hardcore_lose_consumable, difficulty::hardcore_lose_keys,
    difficulty::hardcore_lose_other};

// Plays at random and keeps its own books beside the game. Each step changes the inventory and, by
// simple arithmetic, expected_; live then compares the two. The seed fixes the whole course, so a
// failure can be repeated.
class life {
public:
    explicit life(std::uint32_t seed) { random_.seed(seed); }

    void live(int steps)
    {
        // Checked after each step and stopped at the first difference, because later counts would
        // be wrong as a consequence. story_ names the step to blame.
        while (steps-- > 0) {
            step();
            check_places();
            for (const char* thing : things)
                REQUIRE_MESSAGE(owned(thing) == expected_[thing], std::string(thing), " after ", story_);
        }
    }

private:
    // Both bounds of whole are included, hence n - 1.
    template <typename T, std::size_t n> T one_of(const T (&list)[n]) { return list[random_.whole(0, n - 1)]; }
    bool flip() { return random_.whole(0, 1); }
    // An empty bag gives an empty loot, so callers test the quantity before they use it.
    loot any_stack()
    {
        const ref<array> stacks = inventory_get_items();
        return stacks->size() ? loot(stacks->at(random_.whole(0, stacks->size() - 1))) : loot();
    }
    // Bag, stash and ground together. Moving things between them must not change this sum.
    static double owned(item_id thing) { return inventory_and_stash_get_total_of_item(thing) + pockets::dropped(thing); }

    void step()
    {
        const item_id thing(one_of(things));
        // Zero is among the amounts, so asking for nothing is tried too.
        const double amount = double(random_.whole(0, 90));
        double& expected = expected_[thing.str()];
        switch (random_.whole(0, 9)) {
        case 0:
        case 1:
        case 2: {
            const char* where = one_of(places);
            story_ = "adding to " + std::string(where);
            inventory_add_item(thing, amount, 80, key(where));
            // The full amount is booked whatever the call returns, since what the bag cannot take
            // must turn up in the stash or on the ground.
            expected += amount;
            break;
        }
        case 3:
            story_ = "removing";
            // Worked out before the removal, while the old total can still be read. Asked for 50
            // with 30 there, the game takes 30.
            expected -= std::min(amount, inventory_get_total_of_item(thing));
            inventory_remove_item(thing, amount);
            break;
        case 4: {
            story_ = "paying";
            // In the hub the stash pays too, on a raid the bag alone.
            const double there = is_in_hub() ? inventory_and_stash_get_total_of_item(thing) : inventory_get_total_of_item(thing);
            expected -= std::min(amount, there);
            // A payment that falls short still takes what there is: 90 asked of 60 leaves none and
            // returns false.
            CHECK(inventory_and_stash_remove_item(thing, amount) == (there >= amount));
            break;
        }
        case 5:
            story_ = "using";
            if (const loot stack = any_stack(); stack.quantity() > 0) {
                // Booked under the stack's own item, not the one drawn above, and before the stack
                // is changed.
                expected_[stack.item().str()] -= 1;
                loot_decrement(stack);
            }
            break;
        case 6:
            story_ = "moving";
            move(any_stack());
            break;
        case 7:
            story_ = "cleaning up";
            // Nothing is booked here: cleaning up may drop empty stacks but must not alter a
            // total.
            inventory_clean_up_empty_items();
            break;
        case 8: travel(); break;
        case 9:
            story_ = "asking for room";
            ask_for_room(thing, amount);
            break;
        }
    }

    // As the screen does it: into an empty slot, to another cell, or into the stash.
    void move(const loot& stack)
    {
        // Skips the empty loot of an empty bag as well as used-up stacks.
        if (stack.quantity() <= 0)
            return;
        const key slot(one_of(places));
        if (inventory_position_takes(slot, item_get_category(stack.item())) && !inventory_find_loot(slot)) {
            stack.set_placement(slot);
        } else if (is_in_hub() && flip()) {
            // The record is taken out of the bag before it is pushed to the stash, or it would be
            // counted twice. Its page is read, or begun if there is none, and stored again.
            std::erase_if(inventory_get_items()->items, [&](const value& v) { return loot(v) == stack; });
            store("chest", "chest_0", "items", [&] {
                const value page = db_read_ext("chest", "chest_0", "items", make_ref<array>());
                page.as_array()->push(stack.data());
                return page;
            }());
        } else {
            const key before = stack.placement();
            // Without a placement the stack is left out when the grid is filled, so its own cells
            // count as free. If no cell is found, it returns to where it was.
            stack.set_placement({});
            class_loot_grid grid(inventory_columns, inventory_rows);
            grid.PlaceFromInventoryLootArray(*inventory_get_items(), placement::grid);
            stack.set_placement(loot_grid_put(grid, stack) ? placement::grid : before);
        }
    }

    void travel()
    {
        if (is_in_hub()) {
            story_ = "leaving";
            for (const difficulty rule : rules)
                difficulty_set(difficulty_get_internal_name(int(rule)), flip());
            db_clear("all loot");  // swept up while he is away
            for (const char* thing : things)
                in_stash_[thing] = stash_get_total_of_item(thing);
            // A deep copy, so that nothing done on the raid can reach it.
            at_departure_ = deep_copy(inventory_get_items());
            game_.depart();
            return;
        }
        const bool survives = flip();
        story_ = survives ? "coming home" : "dying";
        // A survivor keeps the bag as it is now, the dead get what they left with. Which of it the
        // rules then take is decided by loot_array_remove_gambled_items, so the bookkeeping is
        // tested here and not the rules.
        const value kept = survives ? value(inventory_get_items()) : at_departure_;
        if (!survives)
            loot_array_remove_gambled_items(*kept.as_array());
        game_.come_back(survives);
        for (const char* thing : things) {
            // With 3 in the stash and 2 kept, 5 are expected. What lies on the raid's ground is
            // left out.
            expected_[thing] = in_stash_[thing];
            for (const value& v : kept.as_array()->items)
                expected_[thing] += loot(v).item() == thing ? loot(v).quantity() : 0;
        }
    }

    void ask_for_room(item_id thing, double amount)
    {
        const bool fits = inventory_check_for_space(thing, amount);
        // What lies outside the bag. If room was promised, adding must leave this number alone; if
        // not, it must grow. An amount of zero cannot change it, so there the answer has to be
        // yes.
        const double elsewhere = owned(thing) - inventory_get_total_of_item(thing);
        inventory_add_item(thing, amount);
        expected_[thing.str()] += amount;
        CHECK(fits == (owned(thing) - inventory_get_total_of_item(thing) == elsewhere));
    }

    void check_places()
    {
        class_loot_grid grid(inventory_columns, inventory_rows);
        std::map<std::string, int> in_slot;
        for (const value& v : inventory_get_items()->items) {
            const loot stack(v);
            // Used-up stacks may remain in the array until a clean-up and hold no place.
            if (stack.quantity() <= 0)
                continue;
            if (inventory_position_is_equipment(stack.placement())) {
                // Counts the stacks in each slot; a second one makes this 2.
                REQUIRE_MESSAGE(++in_slot[stack.placement().str()] == 1, stack.placement().str(), " after ", story_);
                continue;
            }
            // Whatever is not in a slot must be in the grid, so no stack may keep a place like
            // "nowhere".
            REQUIRE(stack.placement() == placement::grid);
            // The rotation matters, since a turned stack swaps width and height.
            const loot_footprint size = loot_get_footprint(stack.item(), stack.rotation());
            const int left = int(stack.x()) / loot_cell, top = int(stack.y()) / loot_cell;
            // The bounds come first, so that the cells asked about below exist.
            REQUIRE((left >= 0 && top >= 0 && left + size.width <= inventory_columns && top + size.height <= inventory_rows));
            for (int y = top; y < top + size.height; ++y)
                for (int x = left; x < left + size.width; ++x)
                    REQUIRE_MESSAGE(!grid.is_taken(x, y), stack.item().str(), " lies on another after ", story_);
            // Its cells are marked after they were tested, or the stack would collide with itself.
            grid.Place(left, top, stack);
        }
    }

    // Stands first so that the world is there before the other members and outlives the values
    // they hold.
    pockets game_;
    random_source random_;
    std::map<std::string, double> expected_, in_stash_;
    value at_departure_;
    std::string story_;
};

}

TEST_CASE("nothing is created or lost but by what says so")
{
    for (std::uint32_t seed = 1; seed <= 8; ++seed) {
        CAPTURE(seed);
        // A new life, and with it a new world, for each seed: 8 times 400 steps.
        life(seed).live(400);
    }
}
