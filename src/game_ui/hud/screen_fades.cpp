/*
 * Runs each fade from `alpha` and the sign of `alpha_factor`: a step first calls `advance`, then
 * tests whether the screen is covered or cleared. For the crystal and white fades, timer 0 turns
 * the sign and so begins the way down. The outer deity fade sets no timer; it only rises, and ends
 * at full cover.
 */
#include "game_ui/hud/screen_fades.h"

#include "dialogue/end_game.h"
#include "game_ui/hud/overlays.h"
#include "player/interact/outer_deity.h"
#include "player/local_player.h"
#include "player/quest_triggers.h"

#include <utility>

void screen_fade::list_fields(field_table& fields)
{
    fields.add("alpha_amount", &screen_fade::alpha_amount);
    fields.add("alpha_factor", &screen_fade::alpha_factor);
    fields.add("fade_color", &screen_fade::fade_color);
}

void screen_fade::advance()
{
    player_follow_local(*this);  // so that it isn't culled
    alpha = std::clamp(alpha + alpha_amount * alpha_factor, 0.0, 1.0);
}

void screen_fade::on_timer(int)
{
    alpha_factor = -1;
    alpha_amount /= 2;
}

void screen_fade::on_gui_end() const { cover_screen(fade_color, alpha); }

void hud_cristallo_viola::on_create()
{
    alpha = 0;
    alpha_amount = 0.02;
}

void hud_cristallo_viola::on_step()
{
    constexpr int white_frames = 120;
    advance();
    // Every step in this range sets the timer anew, so the 120 frames count from the last one, at
    // about 0.98. Without the upper limit the timer would be reset forever at full cover and never
    // fire.
    if (alpha_factor > 0 && alpha >= 0.7 && alpha <= 0.99)
        set_timer(0, white_frames);
    // The starting `alpha` of 0 doesn't count as cleared, because the factor is still positive.
    if (!has_cleared())
        return;
    wake_from_crystal();
    destroy(*this);
}

void hud_outer_deity::list_fields(field_table& fields)
{
    screen_fade::list_fields(fields);
    fields.add("hud_type", &hud_outer_deity::hud_type);
}

// At 0.05 a frame this is covered on the second step; the way back, which starts at 0, takes
// twenty.
void hud_outer_deity::on_create() { alpha = 0.9; }

void hud_outer_deity::on_step()
{
    advance();
    if (!has_covered())
        return;
    if (hud_type == way_back)
        leave_outer_deity();
    destroy(*this);
}

void show_outer_deity_fade(hud_outer_deity::type type)
{
    auto& fade = create_as<hud_outer_deity>(kind_by_name("hud_outer_deity"), {});
    player_follow_local(fade);
    fade.hud_type = type;
    if (type == hud_outer_deity::way_back)
        fade.alpha = 0;
}

void hud_white_fade::list_fields(field_table& fields)
{
    screen_fade::list_fields(fields);
    fields.add("timer_full_white", &hud_white_fade::timer_full_white);
    fields.add("destroy_on_complete", &hud_white_fade::destroy_on_complete);
}

void hud_white_fade::on_create() { alpha = 0; }

void hud_white_fade::on_step()
{
    advance();
    // The screen stays covered for many steps, so the flag makes this happen once. Otherwise the
    // timer would restart each step and never run out.
    if (has_covered() && !std::exchange(full_fade_done, true)) {
        set_timer(0, timer_full_white);
        if (end_game_boss_transition)
            end_game_boss_transition_spawn();
        else if (end_game_credits_on_full_fade)
            end_game_create_credits();
        else if (on_full_fade)
            on_full_fade();
    }
    if (!has_cleared())
        return;
    // Matters when the fade isn't destroyed on completion: it then stays cleared, and this would
    // repeat every step.
    if (!std::exchange(fade_out_done, true)) {
        if (end_game_boss_transition)
            end_game_boss_transition_start_dialogue();
        else if (end_game_credits_after_fade)
            end_game_create_credits();
        else if (on_fade_complete)
            on_fade_complete();
    }
    if (destroy_on_complete)
        destroy(*this);
}
