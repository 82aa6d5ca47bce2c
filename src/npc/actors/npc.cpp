#include "npc/actors/npc.h"

#include "items/mod_container.h"
#include "world/families.h"

void npc::list_fields(field_table&) {}
void npc::on_create()
{
    NOT_BUILT("people who do more than stand");
    original = position();
    mod_container = loot_mod_cont_create();
}
void npc::on_begin_step() {}
void npc::on_timer(int) {}
void npc::on_step() {}
void npc::on_end_step() {}
void npc::on_draw() const {}
void npc::on_draw_end() const {}
void npc::on_destroy() {}
void npc::on_clean_up() {}

void npc::stand_still()
{
    hspd = 0;
    vspd = 0;
}

void npc::face_aim() { target_for_image_scale = x() + step_towards(weapon_pointing_direction, 2).x; }

void npc::flash(hit_flash look)
{
    constexpr int flash_frames = 3;
    shader_hit = look;
    set_timer(timer_hit_flash, flash_frames);
}

void npc::scale_hp_once(double difficulty)
{
    constexpr double most_hp = 99999;
    if (!std::exchange(hp_set, true) && hp > 0)
        hp = std::clamp(hp * difficulty, 1.0, most_hp);
}

// Every kind of the family has a class that derives from `npc`.
const npc* as_npc(const instance* object)
{
    return object && object->is_a(family::npc_parent) ? static_cast<const npc*>(object) : nullptr;
}
npc* as_npc(instance* object) { return const_cast<npc*>(as_npc(static_cast<const instance*>(object))); }

faction_id faction_of(const instance& actor)
{
    if (const npc* const other = as_npc(&actor))
        return other->faction;
    return actor.is_a(family::player_parent) ? factions::player : faction_id();
}

npc_walk each_npc(who seen) { return {family::npc_parent, seen}; }
npc_walk each_npc(kind_id kind, who seen) { return {kind, seen}; }
