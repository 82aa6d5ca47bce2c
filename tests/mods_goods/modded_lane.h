/*
 * Supplies the fixture of the mod tests: the mod's files are written first, then the firing lane
 * starts its game, and helpers put items into the player's inventory and fire the weapon.
 */
#pragma once
// The firing lane, in a game that was started with one mod, "test", of the given init script.

#include "../combat/firing_lane.h"
#include "core/files.h"
#include "inventory/inventory.h"
#include "modder.h"
#include "player/equipment.h"

struct written_mod {
    explicit written_mod(const std::string& init_script, const char* example)
    {
        mods.add("test", init_script);
        mods.write("test", "gun.png", read_file("../examples/nail_gun/sprites/nail_gun.png").value());
        if (example)
            mods.copy(example);
    }
    modder mods;
};

// Bases are constructed in the order they are named here, so written_mod has to stay first: the
// game must find the mod on disk when it starts.
struct modded_lane : written_mod, firing_lane {
    explicit modded_lane(const std::string& init_script = "", const char* example = nullptr) : written_mod(init_script, example)
    {
    }

    static loot carry(item_id item, double quantity = 1, key where = placement::grid)
    {
        // Pushes the stack straight into the item list, so limits on stacks or space are not
        // asked; the reload afterwards makes the player notice what is now worn.
        const loot stack = class_loot(item, quantity, 0, 0, 0, where);
        inventory_get_items()->push(stack.data());
        player_init_load_items();
        return stack;
    }
    bool hands_are_free()
    {
        return until([&] { return !self().arms_holder; }, 600);
    }
    void fire(int count)
    {
        // Counts from the shots already fired, so it can be called repeatedly in one game.
        const int goal = shots() + count;
        trigger(true);
        until([&] { return shots() >= goal; }, 600);
        trigger(false);
    }
};
