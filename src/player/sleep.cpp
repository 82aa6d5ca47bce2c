/*
 * Turns a request to sleep into a fade to black, a jump of the game clock and a change of the
 * player's vitals. The request puts the player into the sleep state and creates the fade, which
 * does the rest by itself. Its step darkens the screen and starts a timer at full black; the timer
 * applies the sleep and turns the fade round. When the screen is clear again, the step gives
 * control back and removes the fade.
 */
#include "player/sleep.h"

#include "engine/graphics/draw.h"
#include "environment/time/time_played.h"
#include "foundation/save_files.h"
#include "game_ui/hud/overlays.h"
#include "mods/mod_events.h"
#include "mods/mod_reports.h"
#include "player/player.h"
#include "player/player_status.h"
#include "player/vitals.h"
#include "progression/skill_factors.h"
#include "world/location.h"

#include <cmath>

namespace {

constinit kind_ref sleep_fade_kind{"sleep_fade"};
constexpr double longest_sleep = 24 * 60;
constexpr int time_black = 60;  // frames

// The bed is recognised by the player's position alone, so these limits must follow if the bed is
// moved in the hub.
bool lies_in_own_bed(const player& who) { return is_in_hub() && who.x() < 340 && who.y() > 846; }
double factor_of_bed(const player& who, sk factor) { return lies_in_own_bed(who) ? sk_k(factor) : 1; }

void restore(player& who, double minutes)
{
    // In an ordinary bed, 100 minutes add 27 fatigue and take away 5 wound, 4 energy and 5 thirst.
    const auto amount = [&](double a_minute, sk bed) { return minutes * a_minute * factor_of_bed(who, bed); };
    who.fatigue += amount(rest_a_minute, sk::restore_fatigue);
    who.wound -= amount(0.05, sk::restore_wound);
    mods_player_heal(who, amount(0.1, sk::bed_restore_hp));
    who.bleed = 0;
    who.radiation_accumulata -= amount(0.01, sk::bed_restore_rad);
    who.energy -= amount(0.04, sk::bed_restore_energy);
    who.thirst -= amount(0.05, sk::bed_restore_thirst);
}

}

void player_sleep(double minutes)
{
    const player* const who = local_player();
    if (!who || player_is_falling_asleep())
        return;
    player_set_local_state(player_state::sleep);
    // A request for 2000 minutes is cut to 1440, and a negative one becomes 0.
    create_as<sleep_fade>(sleep_fade_kind, who->position()).minutes = minutes > 0 ? std::min(minutes, longest_sleep) : 0;
}

double player_minutes_until_rested()
{
    const player* const who = local_player();
    if (!who)
        return HUGE_VAL;
    return (status_of(player_status::fatigue).value_max - who->fatigue)
        / (rest_a_minute * factor_of_bed(*who, sk::restore_fatigue));
}

bool player_is_falling_asleep() { return exists(sleep_fade_kind, who::asleep_too); }

void sleep_fade::on_create() { alpha = 0.001; }

void sleep_fade::on_timer(int)
{
    fade_ = -fade_;
    time_increment_minutes(minutes);
    player* const who = local_player();
    if (!who)
        return;
    restore(*who, minutes);
    if (!is_in_hub())
        return;
    const db_batch batch;  // stores the new time and the restored vitals together
    save_time();
    save_player_status();
}

void sleep_fade::on_step()
{
    alpha = std::clamp(alpha + fade_, 0.0, 1.0);
    // From 0.001, steps of 0.015 reach full black in the 67th frame. The clamp then holds alpha at
    // 1 until the timer reverses the fade. Without the flag, every black frame would set the timer
    // anew.
    if (alpha == 1 && !pausa_) {
        pausa_ = true;
        set_timer(0, time_black);
    }
    if (alpha > 0)
        return;
    player_set_local_state(player_state::move);
    destroy(*this);
    if (minutes > 0)
        mods_perform_event_about(player_get_local(), "sleep_completed", player_get_local(), minutes);
}

void sleep_fade::on_gui_end() const { cover_screen(black, alpha); }
