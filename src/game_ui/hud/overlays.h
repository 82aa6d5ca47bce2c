#pragma once
// What covers the screen for a moment: the white of a flash grenade, the pulse of a hit, the fades of the story. Each removes
// itself when its curve ends.

#include "engine/world/instance.h"

#include <functional>

class hud_effect_flash : public instance {
public:
    static constexpr int timer_hold = 0;

    static void list_fields(field_table& fields);

    void on_timer(int) override;
    void on_step() override;
    void on_gui_draw() const override;

    double a = 1, a_k = 0.05;
    bool stop = false;  // the hold is over
    instance_id affected_player;
};
hud_effect_flash& show_flash(double hold_frames);

// `hud_get_hit`, `hud_get_hit_absorb` and `hud_get_hit_flesh`.
class hit_overlay : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;
    void on_draw() const override;
    void on_gui_draw() const override;

    double a = 0.5, a_max = 0.8, a_increase = 0.025, a_factor = 1;
};
void show_hit();           // a blocked bullet, a blow
void show_shock();         // a spark: a field throws twenty a second, and its pulses follow one another
void show_lasting_hit();   // for harm that comes in every frame: likewise
void show_absorbed_hit();  // the armour stopped the bullet whole
void show_flesh_hit();     // after the damage: the less health is left, the redder

// What the three fades share. `alpha` is how much of the screen is covered.
class screen_fade : public instance {
public:
    static void list_fields(field_table& fields);

    void on_timer(int) override;  // turns the fade round, at half the speed
    void on_gui_end() const override;

    double alpha_amount = 0.05, alpha_factor = 1;
    colour fade_color = 0xffffff;

protected:
    void advance();
    bool has_covered() const { return alpha_factor > 0 && alpha >= 0.99; }
    bool has_cleared() const { return alpha_factor < 0 && alpha <= 0.01 + 1e-9; }
};

// The player wakes from the violet crystal.
class hud_cristallo_viola : public screen_fade {
public:
    void on_create() override;
    void on_step() override;
};

class hud_outer_deity : public screen_fade {
public:
    enum type : int { arrival, way_back };

    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;

    int hud_type = arrival;
};
void show_outer_deity_fade(hud_outer_deity::type type);
bool& quest_outer_deity_sound();  // the crystal is heard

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
