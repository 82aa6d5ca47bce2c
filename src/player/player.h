#pragma once
// The base of both classes of players: the one at this machine and a second one, see player/player_kinds.h. Its kind is
// `player_parent`. The rest of the game deals with this class only.

#include "player/local_player.h"
#include "player/player_fields.h"

#include <memory>

class class_player_arms;
class class_player_weapon;

enum class player_hit_shader { none, normal, glance, count };

class player : public instance,
               public player_body,
               public player_harm_barks,
               public player_motion,
               public player_equipment,
               public player_shooting,
               public player_reload,
               public player_weapon_switch,
               public player_lights,
               public player_skill_timers,
               public player_story {
public:
    enum timer : int {
        timer_reload = 0,      // the next step of the reload
        timer_shooting = 1,    // ends `shooting`
        timer_hit = 2,         // ends `hit`
        timer_hit_shader = 3,  // ends the flash
        timer_appear = 4,      // in the hub
        timer_mutant_slow = 6,
        timer_bolt_sound = 10
    };

    static void list_fields(field_table& fields);

    void on_create() override;
    void on_begin_step() override;
    void on_timer(int number) override;
    void on_end_step() override;
    void on_draw() const override;
    void on_clean_up() override;

    bool is_local() const { return mp_index == player_get_local_index(); }
    bool faces_left() const { return x_scale() < 0; }
    void flash(player_hit_shader shader = player_hit_shader::normal);  // for 3 frames

    int mp_index = 0;
    player_state state = player_state::move;
    key faction{"Player"};
    bool hit = false;  // was bitten a moment ago
    player_hit_shader hit_shader = player_hit_shader::none;
    sprite_id sprite_idle, sprite_run, sprite_dead;
    sound_emitter emitter_shoot{{}, {256, 400, 1}}, emitter_walk{{}, {64, 96, 1}};

    std::shared_ptr<class_player_weapon> weapon_holder;
    // Set only while an item is in use. Other code may keep the pointer: `destroyed` tells it that the use is over.
    std::shared_ptr<class_player_arms> arms_holder;
};
