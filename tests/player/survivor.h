#pragma once
// The player in a walled yard, and in the bunker, with real game data and real input.

#include "engine/input/input_feed.h"
#include "game/saves/save_slots.h"
#include "gunnery.h"
#include "inventory/inventory.h"
#include "me.h"
#include "player/equipment.h"
#include "player/loadout.h"
#include "scene.h"
#include "world/location.h"

#include <doctest/doctest.h>

// The first of that kind, which may be asleep.
inline instance& the(std::string_view kind)
{
    instance* const found = first(kind_by_name(kind), who::asleep_too);
    REQUIRE(found);
    return *found;
}

inline loot equip(item_id item, key where, double quantity = 1)
{
    const loot stack = class_loot(item, quantity, 0, 0, 0, where);
    inventory_get_items()->push(stack.data());
    player_init_load_items();
    return stack;
}

// The key of the first quick slot is '3'.
inline loot in_quick_slot(item_id item, double quantity = 1, int slot = 0)
{
    return equip(item, loadout_slot(first_quick_slot_code + slot).placement(), quantity);
}

struct yard : scene {
    yard()
        : scene(R"(
        ########################
        #......................#
        #......................#
        #..........P...........#
        #..........a...=.......#
        #......................#
        #......................#
        ########################)")
    {
        empty_inventory();
    }

    void fire()
    {
        feed_button(buttons::left, true);
        step();
        feed_button(buttons::left, false);
        step();
    }
    bool finish_item()
    {
        return until([] { return !me().arms_holder; });
    }
};

struct bunker : running_game {
    bunker()
    {
        enter_menu();
        saveslot_new();
        REQUIRE(reach(hub_room));
        step(20);
    }

    // Onto the first thing of that kind, which is woken for it.
    void walk_up_to(std::string_view kind)
    {
        me().set_position(the(kind).position());
        step(30);
    }
};
