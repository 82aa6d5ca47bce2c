/*
 * Builds the world that the inventory tests run in and moves the player between hub and raid. A
 * trip is depart followed by come_back: the first backs up and turns the inventory to the raid's
 * database, the second settles the outcome and turns it back. Both then enter a room, which
 * creates a new player there.
 */
#pragma once
// A player with his belongings, in the hub or on a raid, and the game's own data.

#include "items/item_data.h"

#include "engine/world/test_world.h"
#include "environment/light/light.h"
#include "foundation/settings.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/inventory_target.h"
#include "inventory/pre_raid_backup.h"
#include "inventory/stash_pages.h"
#include "items/loot_grid.h"
#include "player/player_kinds.h"
#include "world/location.h"

struct pockets : item_data {
    pockets() : item_data(SOURCE_ROOT "/content")
    {
        settings_set("display_ftue", false);  // this world has no speech texts
        add_room({.name = hub_room, .width = 480, .height = 270});
        enter(hub_room);
    }
    // The target outlasts the fixture, so a case that ends on a raid would leave it set for the
    // next.
    ~pockets() { inventory_set_target_db_to_pre_raid(); }

    void enter(const char* room)
    {
        go_to_room(room_by_name(room));
        // The step carries out the change of room; created before it, the player would belong to
        // the old one.
        world.step();
        create(kind_by_name("player"), {100, 100});
    }
    void depart()
    {
        // The backup must come before the switch, while the inventory functions still work on what
        // the player owns at home.
        inventory_handle_pre_raid_backup(true);
        inventory_set_target_db_to_raid();
        enter("test");
    }
    void come_back(bool survived)
    {
        // Settles what is kept or lost while the raid's database is still the target.
        inventory_handle_pre_raid_backup(false, survived);
        inventory_set_target_db_to_pre_raid();
        db_clear("all loot");  // what was dropped on a raid stays there
        enter(hub_room);
    }

    // In heaps on the ground.
    static double dropped(item_id item)
    {
        double total = 0;
        for (const record::member& heap : db_get_data("all loot")->members())
            for (const value& stack : heap.content["items"].as_array()->items)
                total += loot(stack).item() == item ? loot(stack).quantity() : 0;
        return total;
    }

    test_world world{{.name = "player_parent"},
        {.name = "player", .parent = "player_parent", .behaviour = class_of<player_local>},
        {.name = "light_general", .behaviour = class_of<light_general>},
        {.name = "chest_general", .behaviour = class_of<container>}, {.name = "solid"}, {.name = "solid_can_see"}};
};
