#pragma once
// Draws the attachments of people's guns at random. The same seed gives the same ones.
//
//     loot_mod_cont_copy_from_default(*mods, weapon);
//     game_random().seed(weapon_seed);
//     item_possible_mod_data(weapon).Generate(level).ChooseAll(mods);
//
// Nothing else may draw from the game's random source in between.

#include "items/item_id.h"

#include <vector>

// Holds a list of tickets for each position. An attachment with three tickets is three times as
// likely as one with a single ticket.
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

// The attachments that fit a weapon, by position.
class class_weapon_possible_mods {
public:
    explicit class_weapon_possible_mods(item_id weapon);
    void AddMod(item_id attachment);
    // `level` is 0 to 5. Below 5, low tiers are the most likely, and tiers above the level never come, except for the weapon's
    // usual attachment. At 5, high tiers are the most likely, and low ones stay possible.
    class_weapon_random_mods Generate(int level) const;

private:
    item_id weapon_id_;
    std::vector<std::vector<item_id>> data_;
};
