/*
 * Describes NPCs and their spawners to the engine in constant tables, which `npc_folder` hands
 * over as one object. `kinds` lists object kinds under their parents, with the game data record of
 * a kind after a colon, and `classes` names the C++ class for a kind or for a whole parent. The
 * tables meet only through these names as text, so a renamed kind has to change in each row that
 * mentions it, and also in the spawn tables, which create kinds by name. `collisions` and `usages`
 * add the handlers for touching and for game data.
 */
#include "npc/actors/activity_arms.h"
#include "npc/actors/bites.h"
#include "npc/actors/hub_speaker.h"
#include "npc/actors/human.h"
#include "npc/actors/last_crystal.h"
#include "npc/actors/monster_kinds.h"
#include "npc/data/npc_database.h"
#include "npc/spawning/spawners.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {marker_below("enemy_spawner_parent"), R"(
        enemy_spawner_bandit enemy_spawner_bandit_regular enemy_spawner_green_army enemy_spawner_loner_enemy
        enemy_spawner_loner_enemy2 enemy_spawner_crimson enemy_spawner_watcher enemy_spawner_horizon
        enemy_spawner_general_bandit enemy_spawner_general_green_army enemy_spawner_general_hunter
        enemy_spawner_general_crimson enemy_spawner_general_watcher enemy_spawner_general_horizon
        enemy_spawner_boar enemy_spawner_ghoul enemy_spawner_ghoul_group enemy_spawner_blink enemy_spawner_big
        enemy_spawner_spider enemy_spawner_rat_v2 enemy_spawner_infestation
        enemy_spawner_electric_anomaly enemy_spawner_electric_anomaly_chance
        spawner_anomaly_fire_small spawner_anomaly_fire_medium spawner_anomaly_fire_big
        spawner_anomaly_gas_small spawner_anomaly_gas_medium spawner_anomaly_gas_big
        spawner_anomaly_fire_small_chance spawner_anomaly_fire_medium_chance spawner_anomaly_fire_big_chance
        spawner_anomaly_gas_small_chance spawner_anomaly_gas_medium_chance spawner_anomaly_gas_big_chance)"},
    // Dens
    {marker_row, "wolf_spawn boar_spawn crow_spawn ghoul_spawn blink_spawn devourer_spawn spine_spawn spawn_green_army spawn_crimson"
             " spawner_ghoul"},
    {{}, "spider_burrow"},
    // Places of bosses, waves, quests and story
    {marker_row, R"(
        enemy_spawner_killa enemy_spawner_boss_devil enemy_spawner_boss_city enemy_spawner_mall enemy_spawner_zazuz
        hub_unknown_spawner sewer_unknown_spawner rotking_spawner quest_machinery_underground_spawner
        quest_mall_ghoul_entrance_spawner spawn_brande_elicottero spawner_weather_station spawner_ghoul_quest_swamp)"},
    // People by tier. The Green Army's first two kinds have each other's records, and always had.
    {{.parent = "npc_human_parent"}, R"(
        bandit_preset_rookie:bandit_rookie bandit_preset_intermediate:bandit_intermediate bandit_preset_skilled:bandit_skilled
        bandit_preset_expert:bandit_expert bandit_preset_veteran:bandit_veteran bandit_preset_master:bandit_master
        green_army_preset_rookie:green_army_intermediate green_army_preset_intermediate:green_army_rookie
        green_army_preset_skilled:green_army_skilled green_army_preset_expert:green_army_expert
        green_army_preset_veteran:green_army_veteran green_army_preset_master:green_army_master
        crimson_preset_rookie:crimson_rookie crimson_preset_intermediate:crimson_intermediate
        crimson_preset_skilled:crimson_skilled crimson_preset_expert:crimson_expert crimson_preset_veteran:crimson_veteran
        crimson_preset_master:crimson_master
        hunter_preset_rookie:hunter_rookie hunter_preset_intermediate:hunter_intermediate hunter_preset_skilled:hunter_skilled
        hunter_preset_expert:hunter_expert hunter_preset_veteran:hunter_veteran hunter_preset_master:hunter_master
        watcher_preset_rookie:watcher_rookie watcher_preset_intermediate:watcher_intermediate
        watcher_preset_skilled:watcher_skilled watcher_preset_expert:watcher_expert watcher_preset_veteran:watcher_veteran
        watcher_preset_master:watcher_master
        hunter_preset_master_assault:hunter_master hunter_preset_master_mobile:hunter_master
        hunter_preset_master_opportunist:hunter_master hunter_preset_master_patient:hunter_master
        hunter_preset_master_survivalist:hunter_master green_army_cyclops crimson_cyclops hunter_cyclops watcher_cyclops)"},
    // The raid draws their tier, and with it their record.
    {{.parent = "npc_human_parent"}, R"(
        enemy_human_bandit_novice: green_army_soldier1: loner_enemy: loner_enemy2: crimson_soldier: watcher_general:)"},
    {{.parent = "npc_human_parent"}, R"(
        enemy_human_bandit_regular:bandit_regular enemy_human_bandit_novice_bt:bandit_novice loner_novice loner_regular
        enemy_zombie:zombie enemy_tutorial:tutorial_enemy horizon_contractor horizon_contractor_sniper
        horizon_contractor_machine_gun crimson_guardia_ingresso:guardia_crimson_base)"},
    {{.parent = "npc_human_parent"}, R"(
        enemy_human_bandit_boss:bandit_boss enemy_human_bandit_boss_guard:bandit_boss_guard
        enemy_human_bandit_boss_outpost:bandit_boss_outpost boss_arman:arman boss_phantom:phantom boss_killa:killa
        boss_rotking:rotking boss_city:bandit_boss_city enemy_boss_city_guard:bandit_boss_city_guard watcher_devil
        horizon_commander_voss)"},
    {{.parent = "npc_human_parent"}, "scientist scientist_2 scientist__cristallo_viola:scientist_cristallo_viola_leader"},
    // In the hub
    {{.parent = "npc_human_parent"}, R"(
        tradr_bar:barman trader_medic:medic networker:daily_quest_giver capotreno leader_faction1 trader_faction1
        trader_faction1_attachment guardia_iniziale guardia_ingresso_1 guardia_ingresso_2 hub_loner_novice:hub_loner
        hub_loner_regular hub_green_army_soldier:hub_green_army hub_scientist green_army_guardia_ingresso dummy_bunker dummy
        leader_crimson_base trader_faction2 crimson_trader_bunker hub_crimson_soldier:hub_crimson engineer guide:guide_npc
        mercenary tovmark_object:tovmark green_army_branda_elicottero:green_army_vicino_branda_elicottero santa_claus)"},
    // In the world, for quests, in the prologue
    {{.parent = "npc_human_parent"}, R"(
        forest_trader junk_trader unknown_sewer crimson_trader_1 crimson_trader_2 quest_dealer
        crimson_soldier_quest_assassins_1:quest_kill_target_mall_cc_1
        crimson_soldier_quest_assassins_2:quest_kill_target_mall_cc_2
        crimson_soldier_quest_assassins_3:quest_kill_target_mall_cc_3
        green_army_quest_kill_target_mall:quest_kill_target_mall_ga crimson_quest_war:quest_cc_war
        green_army_quest_war:quest_ga_war green_army_spy:cc_spy green_army_bogdanov:bogdanov
        green_quest_swamp_leader:green_army_quest_swamp_leader green_quest_swamp:green_army_quest_swamp
        prologue_npc:tutorial_npc tutorial_npc green_army_prologue green_army_prologue_2 mod_npc:)"},
    {{.parent = "speaker_parent"}, "guy1:guy guy2 guy3 trader"},
    {{.parent = "trader"}, "trader_random:random_trader"},
    // Animals and monsters
    {{.parent = "enemy_mutant_parent"}, R"(
        enemy_wolf_brown:wolf_brown enemy_boar:boar enemy_rabbit:rabbit enemy_crow:crow enemy_ghoul:ghoul
        enemy_boar_zombie:boar_zombie enemy_ghoul_2:ghoul_2 enemy_rat:rat rat_v2 enemy_spider:spider enemy_spine:spine
        enemy_blink:blink enemy_big:big enemy_anomaly_electric:anomaly_electric enemy_anomaly_fire:anomaly_fire
        enemy_infestation:infestation_1 enemy_infestation_motel:infestation_1 enemy_infestation_port_1:infestation_1
        enemy_infestation_port_2:infestation_1 enemy_infestation_port_3:infestation_1
        enemy_crystal_violet:anomaly_crystal_violet enemy_crystal_violet_npp:anomaly_crystal_violet_npp)"},
    {{}, "infestation_crystal ghoul_dead wraith_fire_dead"},
    {{}, "arms_drink arms_eat arms_smoke arms_guitar arms_scientist_working arms_grenade"},
};
// clang-format on

constexpr kind_class classes[] = {
    {"npc_parent", class_of<npc>},
    {"npc_human_parent", class_of<human>},
    {"boss_arman boss_city boss_killa boss_phantom boss_rotking", class_of<human_boss>},
    {"mod_npc", class_of<mod_npc>},
    {"green_quest_swamp", class_of<swamp_soldier>},
    {"prologue_npc", class_of<prologue_companion>},
    {"forest_trader", class_of<forest_trader>},
    {"speaker_parent", class_of<hub_speaker>},
    {"trader", class_of<hub_trader>},
    {"arms_drink arms_eat arms_smoke arms_guitar arms_scientist_working", class_of<activity_arms>},
    {"arms_grenade", class_of<arms_grenade>},
    {"enemy_mutant_parent", class_of<monster>},
    {"enemy_wolf_brown", class_of<monsters::wolf>},
    {"enemy_boar", class_of<monsters::boar>},
    {"enemy_boar_zombie", class_of<monsters::zombie_boar>},
    {"enemy_rabbit", class_of<monsters::rabbit>},
    {"enemy_crow", class_of<monsters::crow>},
    {"enemy_ghoul", class_of<monsters::ghoul>},
    {"enemy_spider", class_of<monsters::spider>},
    {"enemy_big", class_of<monsters::big>},
    {"enemy_infestation_port_1 enemy_infestation_port_2 enemy_infestation_port_3", class_of<monsters::port_nest>},
    {"enemy_anomaly_electric", class_of<monsters::electric_wraith>},
    {"enemy_anomaly_fire", class_of<monsters::fire_wraith>},
    {"enemy_crystal_violet", class_of<monsters::violet_crystal>},
    {"enemy_crystal_violet_npp", class_of<monsters::last_crystal>},
    {"ghoul_dead", class_of<monsters::ghoul_dead>},
    {"wraith_fire_dead", class_of<monsters::wraith_fire_dead>},
    {"enemy_spawner_parent", class_of<enemy_spawner>},
    {R"(
        wolf_spawn boar_spawn crow_spawn ghoul_spawn blink_spawn devourer_spawn spine_spawn spawn_green_army spawn_crimson
        spawner_ghoul spider_burrow)",
        class_of<den>},
    {R"(
        hub_unknown_spawner sewer_unknown_spawner rotking_spawner quest_machinery_underground_spawner
        quest_mall_ghoul_entrance_spawner spawn_brande_elicottero)",
        class_of<story_spawner>},
    {"letto_medic_persona", class_of<patient>},
};

// The rows name parents and not single kinds. `enemy_wolf_brown` and `boss_killa` have no row
// here, but stand in `kinds` under `enemy_mutant_parent` and `npc_human_parent`. So the parent
// chosen in `kinds` also decides which of these rules concern a kind. The monster is on the first
// side in both rows, and the player has a handler apart from the one for people. Monsters touching
// monsters, and people touching people, have no rule in this table.
constexpr collision_rule collisions[] = {
    {"enemy_mutant_parent", "player_parent", monster_touches_player},
    {"enemy_mutant_parent", "npc_human_parent", monster_touches_human},
};

// clang-format off
constexpr gamedata_usage usages[] = {
    {.name = "npc_preset", .newest_version = 1, .prepare = npc_data_prepare},
    {.name = "npc", .newest_version = 1, .clear = npc_data_clear, .prepare = npc_data_prepare, .loaded = npc_data_loaded},
};
// clang-format on

}

// One kind can be described in several of the tables. `boss_killa`, for example, is listed under
// `npc_human_parent` with the record `killa`, and has a row of its own in `classes` that names
// `human_boss`. `bandit_preset_rookie` has the same parent but no such row, so only the parent's
// row, with `human`, speaks for it. A new kind that behaves like its parent thus needs an entry in
// `kinds` alone, and one with its own class needs a row in `classes` too.
const game_folder& npc_folder()
{
    // It must be static, because the function returns a reference to it, which would dangle if the
    // object ended with the call. As a constant it is complete before any code runs, so callers
    // needn't care about the order in which globals are initialised. This also means that whatever
    // the tables hold has to be known at compile time. In `usages`, `npc_data_prepare` stands in
    // both rows and so has to cope with presets as well as NPCs, while the clear and loaded hooks
    // belong to `npc` alone.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        .collisions = collisions,
        .usages = usages,
    };
    // Each call gives the same object, so a caller may keep the reference for as long as the
    // program runs.
    return folder;
}
