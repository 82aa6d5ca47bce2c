/*
 * Supplies the makings of daily quests: weighted pools of possible objectives, reward lists by
 * tier and a quest frame for each slot. Compact tables are expanded once, at first use, into
 * entries that live until the program ends, so references to them stay valid. Entries name kinds
 * of objects as text, and the numbers are looked up only when an objective is made. That lets a
 * stored container objective be rebuilt from nothing but its entry's index.
 */
#include "quests/tables/daily_pools.h"

#include "quests/quest_database.h"

#include <algorithm>
#include <sstream>

namespace {

// clang-format off
constexpr struct {
    // Two neighbouring quest indices share a row: 0 and 1 take the first, 6 and 7 the fourth. The
    // rows are not in the column order of `faction_weights`, so an index for one must not be used
    // for the other. `name` ends in a space because a number is added to it.
    const char *faction, *name, *text;
} clients[daily_quest_count / 2] = {
    {"Loners", "Loners work ", "A lone raider needs a job doing."},
    {"Green Army", "Soldier work ", "One of the Green Army grunts has a task."},
    {"Crimson Corporation", "Crimson work ", "The Crimson Corporation got in touch."},
    {"Scientists", "Scientist work ", "The scientists are doing another experiment."},
};

// Every word in `items` gets the whole weight of its row: "ram cpu ssd" becomes three entries that
// each weigh 2 for the Green Army, not a shared 2. Where a list goes on in a second literal, the
// compiler joins the two with nothing between them, so the first has to end in a space.
constexpr struct {
    faction_weights chance;
    const char* items;
} wanted_goods[] = {
    {{3, 0, 0, 0}, "scrap_food"},
    {{2, 2, 2, 2}, "smartphone"},
    {{2, 2, 0, 0}, "soap"},
    {{2, 0, 2, 2}, "red_cigarettes"},
    {{2, 0, 2, 0}, "vodka"},
    {{2, 0, 1, 1}, "mre water_bottle energy_drink blue_cigarettes power_bank lighter"},
    {{2, 0, 0, 0}, "tushonka_meat tushonka_fish bread russian_chocolate generic_chocolate crackers pasta canned_beans "
        "chips salame wurstel butter cheese milk fruit_juice coke dvd_drive matches coffee tea_bag salt pepper"},
    {{1, 1, 1, 1}, "paper"},
    {{1, 0, 1, 1}, "zippo toilet_paper pillow dumbell"},
    {{1, 0, 0, 0}, "gamestation hair_dryer knife spoon fork shampoo pot_cooking wristwatch wristwatch_gold fragrance "
        "zippo_gold bracelet_silver bracelet_gold necklace_gold"},
    {{0, 6, 0, 2}, "cristallo_red cristallo_verde"},
    {{0, 4, 1, 1}, "scrap_med"},
    {{0, 4, 0, 2}, "cristallo_blu"},
    {{0, 3, 1, 1}, "medikit_long bandage"},
    {{0, 2, 3, 3}, "power_outlet"},
    {{0, 2, 2, 2}, "battery bulb military_circuit"},
    {{0, 2, 1, 1}, "scissors_surgery medikit_1 pills_anti_rad"},
    {{0, 2, 0, 0}, "raw_meat injector_vuoto medikit_2 anti_bleed_gel med_wound_1 bandage_sterilizzata"},
    {{0, 1, 3, 3}, "gas_tank"},
    {{0, 1, 2, 2}, "wires multi_plug"},
    {{0, 1, 1, 1}, "spark_plug car_battery spray_bug electric_motor hard_disk relay injector1 injector2 injector3 "
        "injector7 injector4 injector5 injector6"},
    {{0, 1, 0, 0}, "wolf_pelt boar_pelt rabbit_pelt boar_fang blink_artiglio devourer_tooth ghoul_tentacles spider_eye "
        "spider_web alchool medikit_3 med_wound_2"},
    {{0, 0, 3, 3}, "carbone fan scrap_ammo scrap_weapon scrap_armor"},
    {{0, 0, 2, 2}, "ram cpu ssd"},
    {{0, 0, 1, 1}, "drill screwdriver wrench nail pliers hammer rope paint_white dutch_tape metal_pipe engine_oil "
        "screw_nut bolt_cutter metro hose usb scrap_material"},
};

// Places that hold something to fetch, each with the numbers `first` to `last`. Saves know an entry by its rank in this order.
constexpr struct {
    const char* place;
    // Both ends are included, so a row takes up last - first + 1 ranks: the sawmill rows have
    // ranks 0 and 1, and mall 1 to 11 has 13 to 23. A row that is inserted, removed or made longer
    // shifts every rank after it, so new places belong at the end. Numbers may have gaps, as zazuz
    // 23 does.
    int first, last;
    const char* quest_needed;
    // When this is false, the entry gets an empty `marker_object`, although its radius is still
    // copied.
    bool is_marked = false;
    int marker_radius = 7;
    const char* marker_object = nullptr;  // where it is not the container
} hiding_places[] = {
    {"sawmill", 1, 1, "unlock_makeshift_camp", true, 2, "sawmill8"},
    {"sawmill", 2, 2, "first_step_1", true, 8},
    {"forest_village", 1, 1, "valuable_item", true, 8},
    {"forest_village", 2, 2, "fix_the_radio_tower", false, 8},
    {"radio_tower", 1, 1, "fix_the_radio_tower", true},
    {"motel", 1, 1, "motel_2", true},
    {"motel", 2, 2, "motel_2"},
    {"orel_outpost", 1, 1, "kill_orel", true},
    {"lab", 1, 2, "laboratory_document"},
    {"sewer", 1, 1, "kill_orel", true},
    {"sewer", 2, 2, "gate_sewer"},
    {"sewer", 3, 3, "chemical_document"},
    {"mall", 1, 11, "gate_sewer"},
    {"mall", 12, 12, "gate_sewer", true, 5},
    {"mall", 13, 14, "gate_sewer"},
    {"mall", 15, 15, "underground_extraction"},
    {"mall", 16, 16, "gate_sewer"},
    {"ind", 1, 3, "kill_orel", true},
    {"ind", 4, 6, "gate_sewer"},
    {"zazuz", 1, 4, "bridge_to_zazuz", true},
    {"zazuz", 5, 17, "bridge_to_zazuz"},
    {"zazuz", 18, 18, "the_school"},
    {"zazuz", 19, 22, "bridge_to_zazuz"},
    {"zazuz", 24, 24, "machinery"},
};

// The chances are no percentages: they add up to 28 here and to 23 in `tier_3`. "scrap_3", for
// example, has 2 of the 28 here and 4 of the 23 there.
constexpr class_quest_reward_daily tier_2[] = {
    {"scrap_2", 2}, {"ammo_2", 2}, {"medication_2", 2}, {"supplies_1", 1}, {"building_1", 2}, {"attachment_1", 2},
    {"medication_3", 1}, {"ammo_3", 1}, {"building_2", 2}, {"building_3", 2}, {"supplies_2", 2}, {"scrap_3", 2}, {"weapon_1", 1},
    {"attachment_2", 1}, {"attachment_3", 1}, {"repair_1", 2}, {"repair_2", 2},
};
constexpr class_quest_reward_daily tier_3[] = {
    {"scrap_3", 4}, {"ammo_2", 1}, {"medication_2", 1}, {"medication_3", 2}, {"ammo_3", 2}, {"building_3", 2}, {"supplies_2", 2},
    {"attachment_2", 1}, {"attachment_3", 1}, {"attachment_ga_1", 1}, {"attachment_cc_1", 1}, {"repair_1", 2}, {"repair_2", 2},
    {"repair_4", 1},
};
// clang-format on

std::vector<daily_entry> collect_entries()
{
    std::vector<daily_entry> entries;
    for (const auto& [chance, items] : wanted_goods) {
        std::istringstream words(items);
        // Reading with >> skips any run of spaces, so stray blanks make no empty items. Fields
        // that are not given keep their defaults: one piece, from level 1, on any map.
        for (std::string item; words >> item;)
            entries.push_back({chance, item});
    }
    return entries;
}

// Builds the list at the first call and returns the same one afterwards. daily_pools() copies it
// in this order and daily_collect_marker() indexes it directly, so both must see the same ranks.
// Each entry keeps the default weight of 1 for all four factions.
const std::vector<daily_entry>& collect_marker_entries()
{
    static const std::vector<daily_entry> entries = [] {
        std::vector<daily_entry> made;
        for (const auto& row : hiding_places) {
            for (int number = row.first; number <= row.last; ++number) {
                // The parentheses make a std::string first; without them, two character pointers
                // would be added, which does not compile.
                const std::string place = row.place + ("_" + std::to_string(number));
                const std::string chest = "dcm_chest_quest_" + place;
                // Sawmill 1 is marked at "sawmill8", while sawmill 2 names no object and is marked
                // at its own container, "dcm_chest_quest_sawmill_2".
                const std::string marked = row.marker_object ? row.marker_object : chest;
                made.push_back({.subject = "quest_dcm_" + place,
                    .chest = chest,
                    .temp_prop = "dcm_" + place,
                    .marker_object = row.is_marked ? marked : "",
                    .marker_radius = row.marker_radius,
                    .quest_needed = row.quest_needed,
                    .quest_description = "quest.daily.hint." + place});
            }
        }
        return made;
    }();
    return entries;
}

// Only the Scientists' column has a weight. "fire_big" gives the names
// "quest_retrive_analyzer_anomaly_fire_big" and "chest_retrive_analyzer_anomaly_fire_big"; names
// are compared as text, so this spelling has to be kept.
daily_entry lost_analyzer(int ano_id, const std::string& anomaly)
{
    return {.chance = {0, 3, 0, 0},
        .subject = "quest_retrive_analyzer_anomaly_" + anomaly,
        .ano_id = ano_id,
        .chest = "chest_retrive_analyzer_anomaly_" + anomaly};
}

// There is no container here: the subject itself is the kind of an object, which
// daily_pools_name_kind() takes into account.
daily_entry analyzer_spot(int ano_id, const char* object)
{
    return {.chance = {0, 3, 0, 0}, .subject = object, .ano_id = ano_id};
}

// One entry for a certain map, one for any.
std::vector<daily_entry> rich_raids(double each_raid)
{
    // Both entries ask for two raids at `each_raid` apiece, which the pools set to 125 experience
    // or 7500 money.
    return {{.amount = 2, .maps = {1, 2, 3, 4, 6}, .amount_var = each_raid}, {.amount = 2, .amount_var = each_raid}};
}

}

// Weights stand at two levels, one set for the whole pool and one for each entry, both in the
// column order of `faction_weights`. The boar row reads: weight 3 for the Loners, none for the
// Scientists, 2 for each army; two boars, from level 1, with map 1, 2 or 3 open. The fields are
// given by position, so a new field in the middle of `daily_entry` would shift the values in these
// rows.
const std::vector<daily_pool>& daily_pools()
{
    using type = objective_type;
    // Entries without names: weights, subject, label, amount, lowest level, maps.
    // clang-format off
    static const std::vector<daily_pool> pools = {
        {type::kill, false, {2, 1, 3, 3}, {
            {{3, 0, 3, 3}, "bandit", "Bandits", 5},
            {{3, 0, 3, 3}, "ghoul", "", 5},
            {{2, 0, 2, 2}, "wolf_brown", "Wolf", 5},
            {{3, 0, 2, 2}, "boar", "", 2, 1, {1, 2, 3}},
            {{3, 0, 2, 2}, "blink", "", 3, 3, {3, 4, 6}},
            {{0, 0, 1, 1}, "big", "", 1, 3, {4, 6}},
            {{2, 0, 4, 4}, "hunter", "Hunters", 2},
            {{2, 0, 1, 1}, "spider", "", 4, 3, {3, 4}},
            {{1, 0, 0, 0}, "bandit_boss", "", 1, 1, {1}},
            {{0, 0, 1, 1}, "arman", "", 1, 3, {2}},
            {{1, 0, 1, 1}, "killa", "", 1, 4, {6}},
            {{0, 0, 0, 4}, "green_army", "Green Army soldier", 3},
            {{0, 0, 4, 0}, "crimson", "CC soldier", 3}}},
        {type::collect, false, {1, 4, 2, 2}, collect_entries()},
        {type::contract, false, {5, 5, 5, 5}, {
            {{3, 0, 1, 0}, "enemy_human_bandit_novice", "Bandit"},
            {{3, 0, 1, 0}, "enemy_human_bandit_regular", "Bandit"},
            {{1, 0, 1, 0}, "enemy_big", "Big", 1, 3},
            {{1, 0, 4, 1}, "loner_enemy", "Hunter"},
            {{1, 0, 4, 1}, "loner_enemy2", "Hunter"},
            {{0, 3, 0, 2}, "enemy_infestation", "Infestation"},
            {{0, 0, 0, 5}, "green_army_soldier1", "Green Army soldier"},
            {{0, 0, 5, 0}, "crimson_soldier", "CC soldier"}}},
        {type::survive, false, {1, 1, 1, 1}, {
            {{1, 1, 0, 0}, "", "", 2, 1, {1}},
            {{1, 1, 1, 1}, "", "", 2, 1, {2}},
            {{1, 1, 1, 1}, "", "", 1, 3, {3}},
            {{0, 1, 1, 1}, "", "", 1, 3, {4}},
            {{0, 0, 1, 1}, "", "", 1, 3, {6}}}},
        {type::survive_exp, false, {1, 1, 1, 1}, rich_raids(125)},
        {type::survive_money, false, {1, 1, 1, 1}, rich_raids(7500)},
        {type::retrieve_analyzer, true, {0, 4, 0, 0}, {
            lost_analyzer(11, "fire_medium"), lost_analyzer(12, "fire_big"),
            lost_analyzer(15, "gas_big"), lost_analyzer(14, "gas_medium")}},
        {type::place_analyzer, true, {0, 4, 0, 0}, {
            analyzer_spot(11, "quest_place_analyzer_1"), analyzer_spot(12, "quest_place_analyzer_2"),
            analyzer_spot(15, "quest_place_analyzer_3"), analyzer_spot(14, "quest_place_analyzer_4")}},
        {type::retrieve_equipment, true, {0, 0, 5, 5}, {
            {.chance = {0, 0, 0, 3}, .subject = "quest_retrieve_equipment_1", .label = "Crimson Corporation",
                .chest = "chest_retrive_equipment_1"},
            {.chance = {0, 0, 3, 0}, .subject = "quest_retrieve_equipment_2", .label = "Green Army",
                .chest = "chest_retrive_equipment_2"}}},
        {type::collect_marker, true, {3, 3, 3, 3}, collect_marker_entries()},
    };
    // clang-format on
    return pools;
}

// The span points into a constant table and never expires.
std::span<const class_quest_reward_daily> daily_reward_tier(int tier)
{
    // Every tier other than 2 gets the list of tier 3, so a wrong number is not noticed here.
    if (tier == 2)
        return tier_2;
    return tier_3;
}

// The index has to lie between 0 and daily_quest_count - 1, as nothing checks it before the table
// is read. The quest names itself as its own follow-up, given by "daily_quest_giver".
quest_def empty_daily_quest(int index)
{
    // Index 3 gives row 1 and the number 3 % 2 + 1, so its name is "Soldier work 2".
    const auto& client = clients[index / 2];
    return {.id = daily_quest_id(index),
        .name = client.name + std::to_string(index % 2 + 1),
        .text = client.text,
        .faction = client.faction,
        .daily = true,
        .removable = true,
        .quest_next = {{daily_quest_id(index), "daily_quest_giver"}}};
}

// A faction without a column weighs 0, which means that nothing is drawn for it.
int daily_weight(const faction_weights& weights, faction_id faction)
{
    // This order is the meaning of the four numbers in every weight table above, so it can't
    // change without them. For the Green Army, column 2, the weights {0, 1, 3, 3} give 3.
    const faction_id columns[] = {factions::loners, factions::scientists, factions::green_army, factions::crimson};
    const auto column = std::ranges::find(columns, faction);
    return column == std::end(columns) ? 0 : weights[column - columns];
}

// Tells whether the pools refer to a kind of object by this name. It compares with the entries one
// after another and stops at the first match.
bool daily_pools_name_kind(std::string_view name)
{
    for (const daily_pool& pool : daily_pools()) {
        // Only in these two pools is the subject looked up as a kind. In others it may be an item
        // or a kill list, which must not count as an object.
        const bool of_objects = pool.type == objective_type::contract || pool.type == objective_type::place_analyzer;
        // Many entries have an empty container or marker, so an empty name would match the first
        // of them; the result after a match is therefore false for an empty name.
        for (const daily_entry& entry : pool.pool)
            if ((of_objects && name == entry.subject) || name == entry.chest || name == entry.temp_prop
                || name == entry.marker_object)
                return !name.empty();
    }
    return false;
}

// Looks up the kinds by name at each call, so the objective holds the numbers that are valid now.
// The rank is stored with it for daily_pools_restore_kinds().
quest_objective daily_collect_marker(int entry_id)
{
    // at() throws for a rank outside the list, and also for a negative one, which turns into a
    // huge unsigned number.
    const daily_entry& entry = collect_marker_entries().at(entry_id);
    return quest_create_collect_marker(entry_id, entry.subject, 1, entry.quest_needed, kind_by_name(entry.temp_prop),
        kind_by_name(entry.chest), kind_by_name(entry.marker_object), entry.marker_radius);
}

// Replaces the whole objective, so nothing of its stored state survives but the rank.
void daily_pools_restore_kinds(quest_objective& collect_marker)
{
    // An objective whose rank is negative or past the end stays as it was; without this check,
    // at() would throw.
    if (collect_marker.entry_id >= 0 && collect_marker.entry_id < std::ssize(collect_marker_entries()))
        collect_marker = daily_collect_marker(collect_marker.entry_id);
}
