// The quests of the forest trader, the stranger in the sewer and the junk trader. Nobody offers "igor_meat".

#include "quests/tables/quest_rows.h"

using namespace quest_rows;

// Follow-ups come from "unknown_sewer" unless they name a giver, as "igor_revenge" does. The
// helmet quests run from "the_psy_helmet_1" through "the_psy_helmet_2" and "outer_deity" to
// "revelations". The elevator key and the helmet are each paid by one quest and listed as `needed`
// by the next, so these entries have to change together. The ids are also used in the language
// keys and in `quest_map_rules`, which refers to objectives by position: the two documents of
// "revelations" are 0 and 1 there, so swapping the tasks would attach the rules to the wrong ones.
std::vector<quest_def> side_quests(const quest_reward_database& pools)
{
    // clang-format off
    return chain("unknown_sewer", factions::player, pools, {
        {.id = "igor_meat", .pays = {50, 20, 100},
            .tasks = {collect("raw_meat", 10)},
            .pool = "ammo_2"},
        {.id = "igor_supplies", .pays = {100, 20, 3000},
            .tasks = {collect("bandage", 4),
                collect("medikit_long", 2),
                collect("raw_meat", 10)},
            .pool = "repair_4",
            .next = {{"igor_revenge", "forest_trader"}}},
        {.id = "igor_revenge", .pays = {100, 20, 3000},
            .tasks = {contract("green_army_bogdanov", camp, "Soldier Bogdanov").marked(6).own_line()},
            .rewards = {{"base_storage_use", 1}}},
        {.id = "the_psy_helmet_1", .pays = {0, 0, 0},
            .given = {{"key_oil_green", 1}, {"key_oil_violet", 1}},
            .tasks = {collect("key_laboratory_elevator")},
            .rewards = {{"key_laboratory_elevator", 1}},
            .next = {{"the_psy_helmet_2"}}},
        {.id = "the_psy_helmet_2", .pays = {0, 0, 0},
            .needed = {{"key_laboratory_elevator", 1}},
            .tasks = {collect("quest_psy_helmet_circuit")},
            .rewards = {{"psy_helmet", 1}},
            .next = {{"outer_deity"}}},
        {.id = "outer_deity", .pays = {0, 0, 0},
            .needed = {{"psy_helmet", 1}},
            .tasks = {scripted()},
            .pool = "ammo_high_tier_lot",
            .next = {{"revelations"}}},
        {.id = "revelations", .pays = {0, 0, 0},
            .tasks = {collect("quest_documents_revelations_1"),
                collect("quest_documents_revelations_2")},
            .pool = "ammo_high_tier_lot"},
        {.id = "mr_junk_ring", .pays = {150, 20, 100},
            .tasks = {collect("ring_grigory").own_line()},
            .rewards = {{"ak_12", 1}, {"ak_15", 1}, {"m4a1", 1}, {"armor_loner_2", 1}, {"armor_un_2", 1}}},
    });
    // clang-format on
}
