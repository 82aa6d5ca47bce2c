#pragma once
// What people mount on their guns: drawn by chance, the same for the same seed.
//
//     loot_mod_cont_copy_from_default(*mods, weapon);
//     game_random().seed(weapon_seed);
//     item_possible_mod_data(weapon).Generate(level).ChooseAll(mods);
//
// Nothing else may draw from the game's random source in between.

#include "items/item_id.h"

#include <vector>

// Each ticket of a position is as likely as any other.
class class_weapon_random_mods {
public:
    class_weapon_random_mods();
    void AddMod(std::size_t position, item_id attachment, int tickets = 1);
    item_id ChooseMod(std::size_t position) const;  // "no_item", and no draw, without tickets
    void ChooseAll(const ref<record>& mods) const;
    const std::vector<item_id>& tickets(std::size_t position) const { return data_[position]; }

private:
    std::vector<std::vector<item_id>> data_;  // by index in mod_positions()
};

// Which attachments fit a weapon, by position.
class class_weapon_possible_mods {
public:
    explicit class_weapon_possible_mods(item_id weapon);
    void AddMod(item_id attachment);
    // Level 0 to 5. Below 5 cheap attachments are likely and dear ones never come; at 5 it is the other way round.
    class_weapon_random_mods Generate(int level) const;

private:
    item_id weapon_id_;
    std::vector<std::vector<item_id>> data_;
};
