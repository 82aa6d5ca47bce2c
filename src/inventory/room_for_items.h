#pragma once
// Adds items to a copy of the inventory to see whether they fit; nothing is stored.

#include "items/loot_grid.h"

#include <vector>

class room_for_items {
public:
    explicit room_for_items(const array& inventory, bool cooked = false);  // food that the player cooked has its own stacks
    bool take(item_id item, double quantity);                              // false at the first unit without room

private:
    double& room_on_stacks(item_id item);

    const array& inventory_;
    bool cooked_;
    class_loot_grid grid_;
    struct room {
        item_id item;
        double units;
    };
    std::vector<room> rooms_;
};
