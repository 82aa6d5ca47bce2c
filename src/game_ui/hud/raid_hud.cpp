/*
 * Steps and draws the HUD for the local player in separate passes, each of which looks the player
 * up anew and returns if there is none. The room pass draws in room coordinates, while the other
 * two first open the 480 x 270 scope that their parts are placed in. One test of state, aim and
 * debug switch governs the panels and is also handed to the cartridge ejection.
 */
#include "game_ui/hud/raid_hud.h"

#include "devtools/debug_switches.h"
#include "engine/graphics/draw.h"
#include "foundation/settings.h"
#include "game_ui/hud/hud_parts.h"
#include "game_ui/hud/screen_space.h"
#include "player/player.h"
#include "world/location.h"

namespace {

const player* watched_player() { return player_exists_local() ? local_player() : nullptr; }

bool is_on_its_feet(const player& who)
{
    return who.state == player_state::move || who.state == player_state::consumable_animation;
}

bool shows_panels(const player& who)
{
    return (is_on_its_feet(who) || who.state == player_state::inventory) && !who.aiming && !debug_switches().debug_hide_hud;
}

// Doesn't use `shows_panels`, so aiming leaves the overlay in place, while the inventory state
// hides it.
void draw_bleeding_overlay(const player& who)
{
    // Below 0.2 nothing is drawn; from there the opacity rises in steps, so a `bleed` of 1.5 gives
    // 0.6.
    if (is_on_its_feet(who) && !debug_switches().debug_hide_hud && who.bleed >= 0.2)
        draw_sprite("s_hud_bleed", 0, {}, 1, 1, 0, white, who.bleed >= 2 ? 0.85 : who.bleed >= 1 ? 0.6 : 0.3);
}

}

void raid_hud_step()
{
    const player* who = watched_player();
    if (!who)
        return;
    eject_fired_cartridge(*who, shows_panels(*who));
    move_hub_markers(*who);
    move_interaction_prompts(*who);
}

void raid_hud_draw_room()
{
    const player* who = watched_player();
    if (!who)
        return;
    const draw_scope scope;
    if (is_in_raid())
        draw_enemy_markers(*who);
    draw_room_readouts(*who);
}

void raid_hud_draw_under_screens()
{
    const player* who = watched_player();
    if (!who)
        return;
    const gui_scope hud(hud_width, hud_height);
    const draw_scope scope;
    draw_ammo_choice(*who);
    draw_jam_prompt(*who);
    draw_reloading_label(*who);
    draw_bleeding_overlay(*who);
    if (shows_panels(*who)) {
        draw_vitals_panel(*who);
        draw_ammunition(*who);
        if (settings_get(setting::show_quickbar))
            draw_quickbar();
    }
    draw_grenade_aim(*who);
    draw_interaction_prompts(*who);
}

void raid_hud_draw_over_screens()
{
    const player* who = watched_player();
    if (!who)
        return;
    const gui_scope hud(hud_width, hud_height);
    const draw_scope scope;
    draw_stuck_notice(*who);
    draw_shooting_readouts(*who);
    draw_pin_arrows(*who);
    draw_hub_markers(*who);
    draw_developer_overlay(*who);
}
