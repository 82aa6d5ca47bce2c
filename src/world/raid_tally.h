#pragma once
// Counts up for the result screen what happens on a raid: experience, kills, and who killed the player.

#include <array>
#include <string>
#include <string_view>

enum class weapon_class : int { pistol, smg, shotgun, rifle, dmr, sniper, count };
constexpr std::array<std::string_view, 6> weapon_class_names{"pistol", "smg", "shotgun", "rifle", "dmr", "sniper"};

struct killer_record {
    bool show = false;
    std::string npc_id = "dummy", npc_name, weapon_id = "no_weapon", ammo_id = "no_item";
};

struct raid_tally {
    double xp_survive = 0, xp_kill = 0, xp_loot = 0;
    struct {
        double kill_count = 0, exp = 0;
    } classes[6];  // by weapon_class
    killer_record who_killed_player;
    std::string last_damage_source = "unknown";
    double run_start_time = 0, last_run_survival = 0;  // ms
    bool ammo_counter_i_fired = false;                 // until the HUD has let a cartridge fly
};
constexpr double xp_da_looting = 3;  // for the first opening of a container

raid_tally& raid_tally_now();
// Called when a played room begins. Starts a new tally, except when a raid leads on to the next map or builds its map anew.
void raid_tally_begin();
void raid_tally_keep();  // the next room goes on with this one
