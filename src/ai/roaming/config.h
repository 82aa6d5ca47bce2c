#pragma once
// The settings by which groups travel, listen, fight off screen and loot. The values of a roaming file replace the built-in
// ones. A value of the wrong kind, an infinite number and, but for `budget_bonus`, a negative one are ignored.

#include "core/value.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ai {

using name_list = std::vector<std::string>;

struct named_weight {
    std::string name;
    double weight = 0;
};
using weight_table = std::vector<named_weight>;  // in the order of the file

struct loot_rule_set {
    // The categories that are taken, most wanted first.
    name_list priority = {"weapon", "armor", "backpack", "medication", "injector", "ammo", "grenade", "w_mod", "repair_weapon",
        "repair_armor", "barter", "headset", "cassette", "container", "consumable"};
    name_list never_categories = {"key", "documents", "upgrade_base_kit", "base_storage_use"};
    name_list never_item_prefixes = {"quest"};
    bool take_other_calibers = false;
    double max_item_weight = 6;
    double spare_equipment_max = 1;  // how many an NPC carries of weapons, of armours and of backpacks
    double budget_bonus = 0;
};

struct roaming_loot_config {
    double seconds_first_item = 1.5, seconds_per_item = 0.4, seconds_max = 8;
    // How many stacks one NPC carries off. Equipment doesn't count.
    weight_table budget_by_tier = {
        {"rookie", 6}, {"intermediate", 8}, {"skilled", 10}, {"expert", 12}, {"veteran", 14}, {"master", 16}};
    double budget_default = 10;
    weight_table overlook_chance_by_tier = {
        {"rookie", 15}, {"intermediate", 10}, {"skilled", 6}, {"expert", 3}, {"veteran", 1}, {"master", 0}};
    double heal_below_hp_percent = 60;
    loot_rule_set rules;
    std::map<std::string, loot_rule_set, std::less<>> factions;  // complete sets by faction, and one for "scavenger"
};

struct roaming_config {
#define ROAMING_SETTING(name, fallback) double name = fallback;
#include "ai/roaming/settings_table.h"

    name_list templates_that_do_not_keep_roaming = {"boss_arman", "boss_phantom"};
    name_list templates_that_react_to_noise = {"loner_1", "loner_2"};
    weight_table noise_motive_weights = {{"aggressive", 40}, {"patient", 35}, {"scavenger", 25}};
    roaming_loot_config loot;
    value spawning;  // the file's own object; it is read when a raid is populated
};

enum class setting_kind { number, names, weights, loot };

}

ai::roaming_config ai_roaming_config_from_data(const value& data);
inline ai::roaming_config ai_roaming_config_defaults() { return ai_roaming_config_from_data({}); }
std::optional<ai::setting_kind> ai_roaming_setting_kind(std::string_view name);  // none for an unknown one

// A finite number, at least `minimum`; else the fallback.
double ai_roaming_field(const value& object, std::string_view name, double fallback, double minimum = 0);
ai::name_list ai_roaming_names(const value& list);         // its texts
ai::weight_table ai_roaming_weights(const value& object);  // its finite numbers from 0 on, without notes

double ai_roaming_weight_of(const ai::weight_table& weights, std::string_view name, double fallback = 0);
void ai_roaming_set_weight(ai::weight_table& weights, std::string_view name, double weight);
std::optional<std::string> ai_roaming_weighted_pick(const ai::weight_table& weights);  // none when no weight is above 0
