/*
 * Runs a player's life from creation to removal, frame by frame. The begin step clears what the
 * frame is to find out anew, timers end passing conditions, and the end step brings sound, depth,
 * weapon and arms up to the body's final place. The weapon holder is made at creation, and later
 * steps use it without a check.
 */
#include "player/player.h"

#include "combat/weapons/reload.h"
#include "combat/weapons/trigger.h"
#include "combat/weapons/weapon_in_hand.h"
#include "engine/world/frame.h"
#include "environment/light/light.h"
#include "items/item_definitions.h"
#include "player/item_arms.h"
#include "player/player_steps.h"
#include "world/location.h"

namespace {

constinit kind_ref light_general_kind{"light_general"};
constexpr int first_shot_delay = 30, hub_appear_delay = 3, flash_frames = 3, teleport_guard_frames = 5;

}

void player::on_create()
{
    player_step_update_sprite(*this);
    set_sprite(sprite_idle);
    set_mask("s_pg1_idle");  // one for all outfits and both facings: a change of either must not push the body into a wall
    create_as<light_general>(light_general_kind, position()).follow_id = *this;
    weapon_holder = std::make_shared<class_player_weapon>(*this);
    player_step_set_aim_point(*this);
    set_timer(timer_shooting, first_shot_delay);
    if (is_in_hub_or_in_raid()) {
        state = player_state::start;
        visible = false;
    }
    if (is_in_hub()) {
        set_timer(timer_appear, hub_appear_delay);
        // Two hidden frames, one fewer than the delay of timer_appear, which makes the player
        // visible.
        hide_frames(hub_appear_delay - 1);  // they would show the bunker without its shadows and without the player
    }
}

void player::on_begin_step()
{
    if (!item_fits_category(arma_now, "weapon"))
        arma_now = no_item;
    hovering_enemy = false;
    // Here 0 means off. A count set to 1 rises to 4 in three frames and returns to 0 in the
    // fourth.
    if (teleport_used_frames > 0 && ++teleport_used_frames >= teleport_guard_frames)
        teleport_used_frames = 0;
}

void player::on_timer(int number)
{
    switch (number) {
    case timer_reload: player_reload_step(*this); break;
    case timer_shooting: shooting = false; break;
    case timer_hit: hit = false; break;
    case timer_hit_shader: hit_shader = player_hit_shader::none; break;
    case timer_appear:
        // Only the start state gives way; a state entered in the meantime is kept.
        if (state == player_state::start)
            state = player_state::move;
        visible = true;
        break;
    case timer_mutant_slow: mutant_slow_multiplier = 1; break;
    case timer_bolt_sound: player_play_bolt_cycling(); break;
    default: instance::on_timer(number);
    }
}

void player::on_end_step()
{
    if (is_local())
        move_listener(position());
    emitter_shoot.move(position());
    emitter_walk.move(position());
    // Sorts figures by their feet: a bottom edge at 300 gives -300, one at 200 gives -200.
    depth = -bounding_box().bottom;
    weapon_holder->func_end_step();
    if (arms_holder)
        arms_holder->func_step();
    // Counts unbroken frames. A single frame without an enemy under the aim starts it again from
    // 0.
    hovering_enemy_frames = hovering_enemy ? hovering_enemy_frames + 1 : 0;
    shooting_frames = shooting_triggered ? shooting_frames + 1 : 0;
}

void player::on_clean_up()
{
    if (arms_holder)
        arms_holder->func_destroy();
}

void player::flash(player_hit_shader shader)
{
    // A new flash replaces the one still showing and sets its own 3 frames.
    hit_shader = shader;
    set_timer(timer_hit_shader, flash_frames);
}
