#include "combat/bullets/bullet.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/scope.h"
#include "world/game_folder.h"

namespace {

// clang-format off
constexpr kind_list kinds[] = {
    {{.parent = "grenade_parent"}, "grenade_mine_pmn"},
    {{.parent = "bullet_parent"}, "bullet_regular bullet_shotgun bullet_ghoul bullet_wraith_fire bullet_crystal_violet"},
    {{}, "bullet_shell bullet_hit_wall bullet_impact_sound muzzle_fire bolt damage_bullet ammo_counter_fired"},
    {{}, "grenade_effect_explosion grenade_effect_explosion_chemical grenade_effect_explosion_christmas"},
    {{}, "grenade_effect_flash grenade_effect_smoke"},
};

constexpr kind_class classes[] = {
    {"bullet_parent", class_of<bullet>},
    {"grenade_parent", class_of<grenade>},
    {"ammo_counter_fired", class_of<ammo_counter_fired>},
};
// clang-format on

}

const game_folder& combat_folder()
{
    static constexpr game_folder folder{
        .kinds = kinds,
        .classes = classes,
    };
    return folder;
}
