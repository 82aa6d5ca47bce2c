#pragma once
// The records of quests: their objectives, their rewards and the quests that follow them. Play doesn't change them; the
// player's progress stands in the log (quest_state.h).

#include "engine/world/kinds.h"
#include "items/item_id.h"
#include "quests/factions.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

constexpr int quest_objective_limit = 7;

// Besides the numbers of `area_id`, an objective's map may be one of these.
constexpr int any_map = -1, hub_map = -2;

// clang-format off
enum class objective_type {
    kill, collect, collect_marker, collect_weapon, survive, survive_money, survive_exp, approach, contract, interact_obj,
    place_marker, retrieve_analyzer, retrieve, scripted, place_analyzer, retrieve_equipment, types_of_objective
};
// clang-format on
std::string_view name_of(objective_type type);  // as saves and mods spell it
std::optional<objective_type> objective_type_by_name(std::string_view name);

// Each type reads only the fields that its `quest_create_` function sets.
struct quest_objective {
    objective_type type = objective_type::scripted;
    double amount_max = 1;
    int marker_radius = 0;  // cells
    std::string text = {};  // in place of the line that the type gives
    int map = any_map;

    std::string faction = {};          // the name of the targets of a kill, or the faction whose equipment is lost
    std::vector<key> array_kill = {};  // NPC ids
    double money_amount = 0, exp_amount = 0;

    item_id item = {};  // to be brought
    int entry_id = -1;  // in the pool of daily quests
    std::string quest_needed = {};
    kind_id temp_prop = {}, chest = {};  // the placeholder that the item's container replaces, and the container
    int anomaly_generator_id = -1;       // a row of the map-object table

    kind_id object = {}, marker_object = {};
    std::string object_name = {};
    bool already_created = false;  // something else puts the contract's target on the map

    double distance = 0;
    item_id item_needed = {};  // used up by the interaction
    std::string text_prompt = {};
    int text_if_item = -1, text_if_no_item = -1;  // speech lines

    bool is_handed_over() const;  // `item` is taken when the quest is turned in
    bool counts_items() const { return is_handed_over() || type == objective_type::collect_weapon; }
    bool is_interaction() const { return type == objective_type::interact_obj || type == objective_type::place_analyzer; }
    bool is_for_this_map() const;  // true for the map of this raid, and for an objective without a map
};

struct class_quest_reward {
    item_id item = no_item;
    double amount = 0;
};
using quest_reward_list = std::vector<class_quest_reward>;

struct class_next_quest {
    std::string id = {}, npc_id = {};
};

struct quest_def {
    std::string id = {}, name = {}, text = {};  // the last two are language keys or English
    double experience = 0, reputation = 0, money = 0;
    faction_id faction = factions::player;
    double rep_min = 0;
    bool daily = false, removable = false;
    quest_reward_list initial_item = {};    // given on accepting
    quest_reward_list earlier_reward = {};  // paid by a quest before this one, which can't be done without it
    std::vector<quest_objective> objective = {};
    // The player takes one of them. Quests made from one pool share its list.
    std::shared_ptr<quest_reward_list> reward = std::make_shared<quest_reward_list>();
    std::vector<class_next_quest> quest_next = {};

    bool add_objective(quest_objective added);  // false for one above the limit
};

quest_objective quest_create_kill(double amount_max, std::string faction = {}, int map = any_map,
    std::vector<key> array_kill = {}, int marker_radius = 0, std::string text = {});
quest_objective quest_create_collect(item_id item, double amount_max, int marker_radius = 0, std::string text = {});
quest_objective quest_create_collect_marker(int entry_id, item_id item, double amount_max, std::string quest_needed,
    kind_id temp_prop, kind_id chest_object, kind_id marker_object = {}, int marker_radius = 0, std::string text = {});
quest_objective quest_create_survive_map(int map, double amount_max, int marker_radius = 0, std::string text = {});
quest_objective quest_create_survive_min_money(
    int map, double amount_max, double money_amount, int marker_radius = 0, std::string text = {});
quest_objective quest_create_survive_min_exp(
    int map, double amount_max, double exp_amount, int marker_radius = 0, std::string text = {});
quest_objective quest_create_approach(
    kind_id object, double distance, int map = any_map, int marker_radius = 0, std::string text = {});
quest_objective quest_create_contract(kind_id object, int map = any_map, std::string object_name = {}, int marker_radius = 0,
    std::string text = {}, bool already_created = false);
quest_objective quest_create_interact_obj(kind_id object, item_id item_needed, double distance, std::string text_prompt = {},
    int map = any_map, int text_if_item = -1, int text_if_no_item = -1, kind_id marker_object = {}, int marker_radius = 0,
    std::string text = {});
quest_objective quest_create_place_marker(kind_id object, int map = any_map, int marker_radius = 0, std::string text = {});
quest_objective quest_create_retrieve_analyzer(
    item_id item, int map, kind_id chest_obj, int anomaly_generator_id, int marker_radius = 0, std::string text = {});
quest_objective quest_create_retrieve(item_id item, int map, kind_id chest_id, int marker_radius = 0, std::string text = {});
quest_objective quest_create_scripted(int marker_radius = 0, std::string text = {});
quest_objective quest_create_place_analyzer(int anomaly_generator_id, kind_id object, item_id item_needed, double distance,
    std::string text_prompt = {}, int map = any_map, int text_if_item = -1, int text_if_no_item = -1, kind_id marker_object = {},
    int marker_radius = 0, std::string text = {});
quest_objective quest_create_retrieve_equipment(std::string faction, item_id item, int map = any_map, kind_id marker_object = {},
    int marker_radius = 0, std::string text = {});
