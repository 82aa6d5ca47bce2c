#pragma once
// Counts what there is, by item: units of stacks, what containers hold, loaded rounds and mounted attachments.

#include "items/loot.h"

#include <map>
#include <string>
#include <vector>

struct goods {
    std::map<std::string, double> units;  // none is 0

    void count(const std::string& name, double change);  // whatever can be counted
    void add(item_id item, double quantity);
    void add(const loot& stack);
    void add_all(const value& stacks);
    friend goods operator+(goods a, const goods& b);
    friend goods operator-(goods a, const goods& b);
    friend bool operator==(const goods&, const goods&) = default;
    std::string text() const;
};

goods goods_of(const std::vector<loot>& stacks);
goods goods_of(const value& stacks);
goods goods_carried();
goods goods_in_stash();
goods goods_lying_about();                          // in containers, and on the ground side of the open screen
goods goods_in_save(const std::string& file_text);  // carried and in the stash
