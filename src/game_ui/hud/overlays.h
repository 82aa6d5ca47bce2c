#pragma once
// Effects that cover the screen for a moment: the white of a flash grenade, the pulse of a hit, the fades of the story. Each is
// an instance that destroys itself at the end.

#include "engine/world/instance.h"

#include <functional>

// `a` is the opacity. It stays at 1 while the timer runs, then sinks by `a_k` a frame.
class hud_effect_flash : public instance {
public:
    static constexpr int timer_hold = 0;

    static void list_fields(field_table& fields);

    void on_timer(int) override;
    void on_step() override;
    void on_gui_draw() const override;

    double a = 1, a_k = 0.05;
    bool stop = false;  // `a` sinks, as the timer has ended or the raid's result is shown
    instance_id affected_player;
};
hud_effect_flash& show_flash(double hold_frames);

// The pulse over the screen at a hit, for the kinds `hud_get_hit`, `hud_get_hit_absorb` and `hud_get_hit_flesh`. Its opacity
// `a` rises to `a_max` and sinks again.
class hit_overlay : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_draw() const override;
    void on_gui_draw() const override;

    double a = 0.5, a_max = 0.8, a_increase = 0.025, a_factor = 1;
};
// Each starts one pulse. Harm that comes many times a second uses the two that do nothing while a pulse runs.
void show_hit();           // for a blocked bullet, or a monster's attack
void show_shock();         // for a spark of an electric field; does nothing while a pulse of show_hit runs
void show_lasting_hit();   // for harm in every frame; does nothing while a pulse of show_flesh_hit runs
void show_absorbed_hit();  // for a bullet that the armour stopped completely
void show_flesh_hit();     // for a wound. Call it after the damage: the less health is left, the redder it is

// The base of the three fades. `alpha` says how much the screen is covered; it changes by `alpha_amount` a frame, up while
// `alpha_factor` is 1 and down while it is -1.
class screen_fade : public instance {
public:
    static void list_fields(field_table& fields);

    void on_timer(int) override;  // begins to uncover the screen, at half the speed
    void on_gui_end() const override;

    double alpha_amount = 0.05, alpha_factor = 1;
    colour fade_color = 0xffffff;

protected:
    void advance();
    bool has_covered() const { return alpha_factor > 0 && alpha >= 0.99; }
    bool has_cleared() const { return alpha_factor < 0 && alpha <= 0.01 + 1e-9; }
};

// The fade of the violet crystal ("cristallo viola"), at whose end the player wakes up and its quest is complete.
class hud_cristallo_viola : public screen_fade {
public:
    void on_create() override;
    void on_step() override;
};

// The fades of the quest "outer_deity", for the way there and the way back.
class hud_outer_deity : public screen_fade {
public:
    enum type : int { arrival, way_back };

    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;

    int hud_type = arrival;
};
void show_outer_deity_fade(hud_outer_deity::type type);
bool& quest_outer_deity_sound();  // while it is true, the hum of the crystal plays everywhere

// The fade of the ending, white unless `fade_color` is changed. The three `end_game_` flags choose what happens at full cover
// and afterwards; without one, it calls `on_full_fade` and `on_fade_complete`.
class hud_white_fade : public screen_fade {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;

    double timer_full_white = 60;  // frames at full cover
    std::function<void()> on_full_fade, on_fade_complete;
    bool full_fade_done = false, fade_out_done = false, destroy_on_complete = true;
    bool end_game_boss_transition = false, end_game_credits_on_full_fade = false, end_game_credits_after_fade = false;
};
