#pragma once
// The fades of the story. Each covers the whole screen, so that the scene behind it can change, and destroys itself at the end.

#include "engine/graphics/draw.h"
#include "engine/world/instance.h"

#include <functional>

// The base of the three. `alpha` says how much the screen is covered; it changes by `alpha_amount` a frame, up while
// `alpha_factor` is 1 and down while it is -1.
class screen_fade : public instance {
public:
    static void list_fields(field_table& fields);

    void on_timer(int) override;  // begins to uncover the screen, at half the speed
    void on_gui_end() const override;

    double alpha_amount = 0.05, alpha_factor = 1;
    colour fade_color = white;

protected:
    void advance();
    bool has_covered() const { return alpha_factor > 0 && alpha >= 0.99; }
    bool has_cleared() const { return alpha_factor < 0 && alpha <= 0.01 + 1e-9; }
};

// The fade of the violet crystal ("cristallo viola"), at whose end the player wakes up.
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
