#pragma once
// The parts of an item definition, as gameplay reads them. Fields are named as in the data files; missing ones have the values
// written here.

#include "core/geometry.h"
#include "engine/graphics/sprites.h"
#include "engine/world/assets.h"
#include "items/item_id.h"

#include <optional>
#include <vector>

// A sound that mods can replace by its name, so it is looked up each time it is played.
struct named_sound {
    key name;
    asset_id own;  // when the data holds a sound instead of a name
    operator asset_id() const;
};

constexpr int most_in_weapon = 999;  // rounds, whatever its magazine

struct basic_part {
    static constexpr const char* part_name = "basic";
    key category, name, description, scrap;
    double value = 0, weight = 0;
    int stack_max = 1;
    bool quest_item = false;
    std::optional<bool> can_be_sold;
};

struct ammo_part {
    static constexpr const char *part_name = "ammo", *guard_category = "ammo";
    key caliber, eff_range;
    double damage = 0, recoil = 0, acc = 0;  // percent
    double pen = 25, dur = 0.015;
    int number = 1, shell = 0;
};

struct armor_part {
    static constexpr const char *part_name = "armor", *guard_category = "armor";
    double armor_class = 1;  // "class" in the data
    // `pierce` is the share of a bite's damage that the armour stops. `dur_damage` is how many percent faster than usual bullets
    // wear it; the wear by bites is proportional to it.
    double firearm = 0, pierce = 0.1, anomaly = 0, radiation = 0, dur_damage = 2;
    sprite_id s_idle, s_run, s_dead;
};

struct backpack_part {
    static constexpr const char* part_name = "backpack";
    double weight = 20, ergonomic = 0, movement_speed = 0, tier = 0;
    sprite_id sprite_game;
};

struct base_upgrade_part {
    static constexpr const char* part_name = "base_upgrade";
    key id;
    int lvl_req = 0;
};

struct cassette_part {
    static constexpr const char* part_name = "cassette";
    key radio_track_id;
};

struct container_part {
    static constexpr const char* part_name = "container";
    key item_id;
};

struct document_part {
    static constexpr const char* part_name = "document";
    double reputation = 0;
};

struct key_part {
    static constexpr const char* part_name = "key";
    bool single_use = false;
};

struct consumable_part {
    static constexpr const char* part_name = "consumable";
    double energy = 0, thirst = 0, fatigue = 0, radiation = 0;
    sprite_id animation;
    named_sound sound;
    value consume_function;  // a mod's, called when the player begins to eat it from the inventory
};

struct grenade_part {
    static constexpr const char *part_name = "grenade", *guard_category = "grenade";
    sprite_id animation;
    double throw_min = 48, throw_max = 210;  // px
    key throw_type, detonation_type;
    double fuse_time = 120, detonation_duration = 0;  // frames
    double damage_max = 150, damage_min = 50;
    double radius_max_damage = 32, radius_min_damage = 52;
};

struct headset_part {
    static constexpr const char* part_name = "headset";
    key type, light_id;
    double red = 1, green = 1, blue = 1, brightness = 0, contrast = 0, gamma = 1, grain = 0;
};

struct injector_part {
    static constexpr const char* part_name = "injector";
    double duration = 14400;  // frames
    double max_hp = 0, stamina_max = 0, rad_def = 0, bleed_immune = 0, max_weight = 0, hunger = 0, thirst = 0;
    double hp_regen = 0, stamina_regen = 0, rad_regen = 0, hunger_regen = 0, thirst_regen = 0, bleed_rec = 0;  // totals
};

struct medicine_part {
    static constexpr const char* part_name = "medicine";
    double hp = 0, radiation = 0, wound = 0, bleed = 0;
    double duration = 30;  // frames
    bool can_move = false;
    double speed_multiplier = 0.5;
    sprite_id animation;
};

struct repair_part {
    static constexpr const char* part_name = "repair";
    double condition_min = 0, condition_max = 0, condition_gain = 0;
    std::vector<key> caliber;
    std::vector<double> armor_class;
};

// A place for an attachment on a weapon, in pixels from the origin of its inventory sprite.
struct weapon_mount {
    key position, default_id;
    bool needed = false;
    double x = 0, y = 0;
};

struct weapon_part {
    static constexpr const char *part_name = "weapon", *guard_category = "weapon";
    key type, type_effective_range, type_effective_range_recoil;
    key caliber, ammo, reload_type, fire_mode, bullet_obj;
    double damage = 0, ergo = 0, precisione = 0, recoil = 0;  // `precisione` is the accuracy
    double rate_of_fire = 6, reload_time = 60;                // frames
    int magazine = 1;
    bool moddable = false;
    std::vector<weapon_mount> mods;
    double bullet_speed = 20;  // px per frame
    named_sound sound, sound_mag_in, sound_mag_out, sound_cocking;
    // Where the data have no number, that of the weapon's type counts.
    std::optional<double> damage_glance_flat, default_extend_view, mult_eff_range_aiming, recover_from_mouse_movement,
        scope_glance_flat_amount;

    const weapon_mount* find_mount(key position) const;
};

struct handguard_point {
    key position;
    double x = 0, y = 0;
};

struct weapon_mod_part {
    static constexpr const char *part_name = "weapon_mod", *guard_category = "w_mod";
    key type;
    std::vector<key> position;
    bool weapon_all = false;
    std::vector<key> weapon_id;  // "all weapons" alone when it fits all
    double acc = 0, damage = 0, ergo = 0, recoil = 0, reload_speed = 0;
    int magazine_size = 1;
    double value = 0;  // tier, not price
    bool scope_optic = false;
    sprite_id scope_image;
    double scope_extend_view = 0, scope_glance_mouse_dis_mult = 1.15, scope_mult_eff_range = 1.25;
    named_sound silencer_sound;
    std::vector<handguard_point> handguard;

    const handguard_point* find_point(key position) const;
};

struct laser_part {
    static constexpr const char* part_name = "laser";
    colour color = 0;
    sprite_id sprite;
};

struct torch_part {
    static constexpr const char* part_name = "torch";
    colour color = 0;
    double scale = 1;
    sprite_id sprite;
    double alpha_togliere = 0, alpha_mettere = 0;  // how much darkness it takes away, and how much glow it adds
};
