#pragma once
// A player in the hub who works at the workbench.

#include "customer.h"

class craftsman : public customer {
public:
    using customer::customer;

    void open_workbench(const char* tab);
    bool pick(item_id item, const char* grid = "craft inventory");  // scrolls to the first such stack and clicks it
    void give_materials(item_id output);                            // of its first recipe, into the stash
    static loot stash(item_id item, double quantity = 1);

    std::vector<loot> listed(const char* grid) const;
};
