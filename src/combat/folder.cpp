/*
 * Registers the kinds of object that belong to combat. `kinds` groups the names that share a
 * parent or a behaviour, `classes` ties single names to the C++ class that runs them, and
 * `combat_folder` hands out both, with the list of kinds that mustn't be culled, as one constant.
 * The tables are joined by name alone, so a renamed kind has to be changed in each of them.
 */
#include "combat/bullets/bullet.h"
#include "combat/bullets/casing.h"
#include "combat/bullets/impacts.h"
#include "combat/weapons/bolt.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/grenade_effects.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/shoot.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{.parent = "grenade_parent"}, "grenade_mine_pmn"},
    {{.parent = "bullet_parent"}, "bullet_regular bullet_shotgun bullet_ghoul bullet_wraith_fire bullet_crystal_violet"},
    {{}, "bullet_shell bullet_hit_wall bullet_impact_sound muzzle_fire damage_bullet ammo_counter_fired"},
    {{}, "bullet_collision_debug bullet_collision_debug2"},
    {{}, "bolt bolt_throw_on_gamepad"},
    {{.behaviour = class_of<grenade_effect>}, R"(
        grenade_effect_explosion grenade_effect_explosion_chemical grenade_effect_explosion_christmas grenade_effect_flash
        grenade_effect_smoke)"},
};

// The parents have rows here, and so do `surface_aim` and `aim_pointer_ani`, which `kinds` doesn't
// declare. The five `grenade_effect_` kinds need no row, because their group in `kinds` already
// names the class.
constexpr kind_class classes[] = {
    {"bullet_parent", class_of<bullet>},
    {"bullet_regular", class_of<bullet_regular>},
    {"bullet_shotgun", class_of<bullet_shotgun>},
    {"bullet_ghoul", class_of<bullet_ghoul>},
    {"bullet_wraith_fire", class_of<bullet_wraith_fire>},
    {"bullet_crystal_violet", class_of<bullet_crystal_violet>},
    {"bullet_shell", class_of<bullet_shell>},
    {"bullet_hit_wall", class_of<bullet_hit_wall>},
    {"bullet_impact_sound", class_of<bullet_impact_sound>},
    {"bullet_collision_debug", class_of<bullet_collision_debug>},
    {"bullet_collision_debug2", class_of<bullet_collision_debug2>},
    {"damage_bullet", class_of<damage_bullet>},
    {"muzzle_fire", class_of<muzzle_fire>},
    {"grenade_parent", class_of<grenade>},
    {"grenade_mine_pmn", class_of<grenade_mine_pmn>},
    {"bolt", class_of<bolt>},
    {"bolt_throw_on_gamepad", class_of<bolt_throw_on_gamepad>},
    {"surface_aim", class_of<surface_aim>},
    {"aim_pointer_ani", class_of<aim_pointer_ani>},
    {"ammo_counter_fired", class_of<ammo_counter_fired>},
};
// clang-format on

}

const game_folder& combat_folder()
{
    // The folder is static, so callers may keep the reference that they get.
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
        // These end by themselves within seconds; asleep they would be heard and seen when the player returns.
        .never_culled = R"(
            bullet_hit_wall bullet_impact_sound muzzle_fire
            grenade_effect_explosion grenade_effect_explosion_chemical grenade_effect_explosion_christmas grenade_effect_flash
            grenade_effect_smoke)",
    };
    return folder;
}
