/*
 * Gives the functions of guns, grenades, bolts and bullets minimal bodies, so that code which
 * calls them can link. Most of them invoke `NOT_BUILT` and, where a result is due, return a simple
 * answer. A few do more: they create or destroy instances, or hand out state that lasts between
 * calls. Some of these functions are also defined in bolt.cpp, grenade.cpp and npc_damage.cpp, and
 * one program can't link two definitions of the same function.
 */
#include "combat/bullets/bullet.h"
#include "combat/bullets/glance.h"
#include "combat/bullets/npc_damage.h"
#include "combat/weapons/bolt.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/shoot.h"
#include "combat/weapons/shooting_range.h"
#include "combat/weapons/trigger.h"
#include "combat/weapons/weapon_in_hand.h"
#include "combat/weapons/weapon_lights.h"
#include "core/lifetime.h"
#include "engine/input/input.h"
#include "world/families.h"

namespace {
// `ammo_choice_now` and `sr_class_now` return references into these two, so what one caller
// writes, the next one reads.
room_state<ammo_choice> choice;
room_state<int> dummy_class;
}

// The macro is a whole function body, braces included, and follows a signature without a
// semicolon. Several definitions therefore share a line below; each one ends at its `OWED` or
// `OWED_AS`.
#define OWED                                                                                                                     \
    {                                                                                                                            \
        NOT_BUILT("guns");                                                                                                       \
    }
// `answer` is pasted into the return statement, so it is evaluated anew on each call and may use
// the parameters, as `holder.position()` does. An answer of `{}` becomes a default value of the
// return type, which for an optional means empty.
#define OWED_AS(answer)                                                                                                          \
    {                                                                                                                            \
        NOT_BUILT("guns");                                                                                                       \
        return answer;                                                                                                           \
    }

// The questions about input are still answered from the mouse: the left button for fire, the right
// one for the scope. The other bool answers differ: a change of fire mode returns true, a reload
// false.
void shoot(instance&, double, double, double) OWED void spawn_shell(instance&) OWED point
    muzzle_point(const instance& holder, item_id, double) OWED_AS(holder.position()) void player_action_shoot(player&) OWED
    void player_play_bolt_cycling() OWED bool fire_input_held() OWED_AS(button_held(buttons::left)) bool fire_input_pressed()
        OWED_AS(button_pressed(buttons::left)) bool fire_input_released()
            OWED_AS(button_released(buttons::left)) bool scope_input_held()
                OWED_AS(button_held(buttons::right)) bool player_action_reload(player&)
                    OWED_AS(false) void player_reload_step(player&) OWED void player_cancel_reload(player&) OWED
    bool player_action_change_fire_mode(player&) OWED_AS(true) void player_action_change_weapon(player&, int) OWED
    void player_action_unjam(player&) OWED ammo_choice& ammo_choice_now()
{
    return *choice;
}
void ammo_choice_fill(item_id) OWED bool player_action_change_ammo(player&, bool)
    OWED_AS(true) void player_step_update_weapon_stats(player&) OWED bool player_action_weapon_closeup()
        OWED_AS(false) class_player_weapon::class_player_weapon(const player& owner)
    : follow_id(owner)
{
}
// `scope_view` returns null here, so callers have to test the pointer before they use it.
void class_player_weapon::func_end_step() OWED void class_player_weapon::func_draw() const OWED
    void draw_held_weapon(key, const ref<record>&, point, double, double, double, double) OWED
    void player_handle_scope_aiming(player&) OWED bool player_has_slug_ammo() OWED_AS(false) surface_aim* scope_view()
        OWED_AS(nullptr) void ammo_counter_fired::on_create() OWED void ammo_counter_fired::on_animation_end() OWED
    void ammo_counter_fired::on_gui_draw() const OWED bool player_action_toggle_headset()
        OWED_AS(false) bool player_action_toggle_laser() OWED_AS(false) bool player_action_toggle_torch()
            OWED_AS(false) void player_update_weapon_laser(player&) OWED void player_update_weapon_torch(player&) OWED
    bool player_position_laser(player&) OWED_AS(true) void draw_laser(const player&, int) OWED bool player_action_throw_bolt()
        OWED_AS(false) void player_action_throw_bolt_spawer() OWED void player_step_shooting_range(player&) OWED
    int& sr_class_now()
{
    return *dummy_class;
}
void grenade::list_fields(field_table&) {}
// `grenade_create` must return a reference, so it creates a real grenade at `from`. The item and
// the three numbers are dropped.
void grenade::on_create() OWED void grenade::on_timer(int) OWED void grenade::on_step() OWED
    void grenade::on_draw() const OWED grenade& grenade_create(item_id, point from, double, double, double)
{
    return create_as<grenade>(family::grenade_parent, from.x, from.y);
}
void bullet::list_fields(field_table&) {}
void bullet::on_create() OWED
    void bullet::on_step() OWED bullet& bullet_create(kind_id kind, point from, double, double, double, const instance&, key)
{
    return create_as<bullet>(kind, from.x, from.y);
}
// The functions that return a double answer 1, no distance is beyond the maximum range, and
// `glance_effective_range_get_mastery` returns its curve unchanged.
range_curve glance_get_eff_range(key) OWED_AS({}) range_curve glance_get_eff_range_recoil(key)
    OWED_AS({}) double glance_getter::operator()(key) const OWED_AS(1) double range_curve_at(const range_curve&, double, double)
        OWED_AS(1) std::optional<range_curve> glance_return_range_array(item_id, item_id)
            OWED_AS({}) double glance_effective_range(item_id, item_id, double, bool, bool, const bullet*) OWED_AS(1) range_curve
    glance_effective_range_get_mastery(range_curve curve, const bullet*)
        OWED_AS(curve) double glance_effective_range_recoil(item_id, double)
            OWED_AS(1) bool glance_dis_is_beyond_max_range(item_id, item_id, double)
                OWED_AS(false) double glance_angle(item_id, item_id, double, double, double, const bullet*) OWED_AS(1) range_bands
    npc_ai_effective_range(item_id, double, double, double, double) OWED_AS({}) namespace
{
    run_state<bool> labels;
}
// Callers read and switch the setting through the same reference.
bool& hud_glance_sysytem() { return *labels; }
// `npc_damage` leaves the hit points as they are. `npc_delete` destroys whatever has this id,
// without a test that it is an NPC.
void npc_damage(instance&, double, const instance*) OWED void npc_delete(instance_id doomed) { destroy(doomed); }
void npc_delete(kind_id kind) { destroy_all(kind); }
