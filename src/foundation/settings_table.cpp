/*
 * Defines the settings as rows of one table: where a value is kept, its default, its range and the
 * function that makes a change take effect. The functions above the table take the new value as a
 * double, so one pointer type serves volumes, switches and the number of a resolution alike. Full
 * screen, border and window size depend on each other, so their functions also read other settings
 * and call one another in one direction: borderless calls fullscreen, fullscreen calls resolution.
 * A new value for one of them therefore has to be readable through settings_get in time, or a
 * function further down that chain works with the old one.
 */
#include "foundation/settings_table.h"

#include "core/log.h"
#include "engine/audio/audio.h"
#include "engine/graphics/surfaces.h"
#include "engine/system/window.h"

namespace {

// The first two are databases, and a row names one of them as the place of its value.
constexpr const char* local = "local settings";
constexpr const char* shared = "shared settings";
// The section that rows use in either database unless they name their own, as "resolution" and
// "collect_data" do.
constexpr const char* common = "settings";
// A null pointer typed for the table's apply column. Whoever runs a row's function has to test for
// it first, since calling a null pointer is undefined.
constexpr apply_setting nothing = nullptr;

// These wrappers fix the sound group, because the table can only hold functions with one argument.
// The gain passes through unchanged, so its range comes from the row, 0 to 1 for each of them. The
// master volume needs no wrapper, and its row points straight to set_master_gain.
void radiation_volume(double gain) { set_sound_group_gain("radiation", gain, 1); }
void heart_volume(double gain) { set_sound_group_gain("heart", gain, 1); }
void main_volume(double gain) { set_sound_group_gain("main", gain, 1); }
void rad_button_volume(double gain) { set_sound_group_gain("rad buttons", gain, 1); }
// A group of its own, apart from "PDA" below, so the two gains can differ.
void pda_opening_volume(double gain) { set_sound_group_gain("PDA opening", gain, 1); }
void pda_volume(double gain) { set_sound_group_gain("PDA", gain, 1); }
// Belongs to the setting "grenade ear effect", whose name differs from that of its group.
void tinnitus_volume(double gain) { set_sound_group_gain("tinnitus", gain, 1); }

// A switch arrives as a number too. The limit of 0.5 turns 0 into false and 1 into true without
// comparing a double for equality.
void apply_vsync(double on) { set_vertical_sync(on > 0.5); }

// The argument is the number of a resolution, from 0 to 3 in the table, and not a width. Apart
// from the table, apply_fullscreen calls this too, with the stored number, when the game goes back
// to a window.
void apply_resolution(double resolution)
{
    // An x of 0 or less stands for a number that has no size. The window then stays as it is, and
    // the log gets a warning.
    const point size = resolution_size(resolution);
    if (size.x > 0)
        set_window_size(static_cast<int>(size.x), static_cast<int>(size.y));
    else
        trace("Warning! Resolution \"", resolution, "\" not recognised");
    // Reached from both branches, so the flag is set even when the size was refused.
    set_cursor_needs_resync(true);
}

// "borderless" only matters while the game fills the screen. A window keeps its border and gets the size of "resolution" back.
void apply_fullscreen(double on)
{
    const bool fullscreen = on > 0.5;
    // Comes before the change of mode, because the window takes the border's state over only as it
    // enters full screen. With full screen and "borderless" both on this passes true; with full
    // screen off it passes false whatever "borderless" says.
    set_window_borderless(fullscreen && settings_get(setting::borderless));
    set_window_fullscreen(fullscreen);
    // The argument says nothing about a size, so a window gets it from the stored setting.
    if (!fullscreen)
        apply_resolution(settings_get(setting::resolution));
    // On the way to a window apply_resolution has set this already; the way into full screen
    // depends on this line.
    set_cursor_needs_resync(true);
}

// The window only takes this over when it enters full screen, so a game in full screen leaves it and enters it again.
void apply_borderless(double)
{
    // The argument has no name because it isn't used: apply_fullscreen reads the stored value of
    // "borderless". So the new value has to be stored before this runs. In a window nothing needs
    // changing, as the value counts only in full screen.
    if (settings_get(setting::fullscreen)) {
        // Leaves full screen directly and not through apply_fullscreen(false), which would also
        // resize the window to "resolution" just before it fills the screen again.
        set_window_fullscreen(false);
        apply_fullscreen(true);
    }
    set_cursor_needs_resync(true);
}

}

// clang-format off
const std::array<setting_definition, setting_count> settings_table{{
    // setting, name, database, section, default, least, most, what applies it, description
    {setting::master_volume, "master volume", local, common, 1, 0, 1, set_master_gain, ""},
    {setting::radiation_volume, "radiation volume", local, common, 0.8, 0, 1, radiation_volume,
        "Use this setting to adjust the volume of the geiger counter"},
    {setting::heart_volume, "heart volume", local, common, 0.6, 0, 1, heart_volume,
        "Use this setting to adjust the volume of the heartbeat when health points are low"},
    {setting::main_volume, "main volume", local, common, 0.7, 0, 1, main_volume, ""},
    {setting::ui_rad_button_volume, "ui rad button volume", local, common, 0.6, 0, 1, rad_button_volume,
        "Adjust the volume of the radiation buttons sound"},
    {setting::ui_pda_open_sound, "ui PDA open sound", local, common, 0.6, 0, 1, pda_opening_volume, ""},
    {setting::ui_pda_sound, "ui PDA sound", local, common, 0.6, 0, 1, pda_volume, ""},
    {setting::grenade_ear_effect, "grenade ear effect", local, common, 0.8, 0, 1, tinnitus_volume,
        "Adjust the volume of the tinnitus ringing after explosions"},
    {setting::npc_alert_bark, "npc_alert_bark", shared, common, on, off, on, nothing,
        "settings.sound.human_attack_voice_desc"},
    {setting::resolution_scaling, "resolution scaling", local, common, 1, 0.1, 1, set_resolution_scaling,
        "This setting affects the resolution scale of the game. This does not affect the user interface."},
    {setting::amount_grass, "amount grass", local, common, 0.6, 0, 1, nothing,
        "This setting will take effect only from the next map generation."},
    {setting::dynamic_grass, "dynamic grass", local, common, on, off, on, nothing, ""},
    {setting::fog_rain, "fog rain", local, common, on, off, on, nothing, ""},
    {setting::low_spec, "low spec", local, common, off, off, on, nothing,
        "Low Spec Mode reduces the number of visual effects and particle effects"},
    {setting::fullscreen, "fullscreen", local, common, on, off, on, apply_fullscreen, ""},
    {setting::borderless, "borderless", local, common, on, off, on, apply_borderless, ""},
    {setting::vsync, "vsync", local, common, off, off, on, apply_vsync, "Toggle vertical synchronization"},
    {setting::fog_of_war, "fog of war", shared, common, on, off, on, nothing, ""},
    {setting::fog_of_war_alpha, "fog of war alpha", shared, common, 0.25, 0, 1, nothing, ""},
    {setting::fog_fow, "FOG FOW", shared, common, on, off, on, nothing, ""},
    {setting::black_flashbang, "black flashbang", shared, common, off, off, on, nothing,
        "Flashbangs HUD effect is black instead of white"},
    {setting::colour_overlay, "colour overlay", shared, common, on, off, on, nothing,
        "Toggle full screen overlay effects. (used for weather)"},
    {setting::enable_dinput_devices, "enable_dinput_devices", shared, common, off, off, on, nothing,
        "Enable Direct Input devices"},
    {setting::enable_gamepad_devices, "enable_gamepad_devices", shared, common, on, off, on, nothing,
        "Enable gamepad devices"},
    {setting::enable_gamepad_rumble, "enable_gamepad_rumble", shared, common, on, off, on, nothing,
        "Enable the haptic vibrations when using gamepads"},
    {setting::gamepad_aim_assist, "gamepad_aim_assist", shared, common, 3, 0, 6, nothing, ""},
    {setting::resolution, "resolution", local, "resolution", 1, 0, 3, apply_resolution, ""},
    {setting::collect_data, "collect_data", shared, "Game analytics", off, off, on, nothing,
        "The data collected is used to help the developer balance the game based on community statistics"},
    {setting::toggle_sprint, "toggle_sprint", shared, common, off, off, on, nothing,
        "When ON, tap to toggle sprinting on and off; when OFF, hold the key to sprint."},
    {setting::bunker_animation, "bunker_animation", shared, common, on, off, on, nothing,
        "Immediate use of food and drink in the bunker without the animation"},
    {setting::display_ftue, "display_ftue", shared, common, on, off, on, nothing,
        "Display helper dialogue prompts to help new players"},
    {setting::display_npc_marker, "display_npc_marker", shared, common, on, off, on, nothing,
        "Display markers to help locating NPC in the bunker"},
    {setting::item_overlay, "item_overlay", shared, common, 0.5, 0, 1, nothing,
        "Time required for the overlay showing the statistics of an object to appear"},
    {setting::lost_focus_pause, "lost_focus_pause", shared, common, on, off, on, nothing, ""},
    {setting::decrease_minimum_range, "decrease_minimum_range", shared, common, 0, 0, 60, nothing,
        "Decrease the minimum range for all weapon by this percentage"},
    {setting::increase_maximum_range, "increase_maximum_range", shared, common, 0, 0, 20, nothing,
        "Increase the maximum range for all weapon by this percentage"},
    {setting::show_quickbar, "show_quickbar", shared, common, on, off, on, nothing, "Always show the quickbar"},
    {setting::heal_prompt, "heal_prompt", shared, common, off, off, on, nothing, "Prompt yes/no before healing"},
    {setting::close_inv, "close_inv", shared, common, off, off, on, nothing,
        "Automatically close the inventory when hit"},
    {setting::close_pda, "close_pda", shared, common, off, off, on, nothing, "Automatically close the PDA when hit"},
    {setting::show_ammo_icon, "show_ammo_icon", shared, "show_ammo_icon", on, off, on, nothing, ""},
    {setting::show_durability, "show_durability", shared, common, on, off, on, nothing,
        "settings.show_durability_warnings_desc"},
    {setting::harm_warnings, "harm_warnings", shared, common, on, off, on, nothing,
        "Play a sound and on-screen warning when you are bleeding, hungry, thirsty, exhausted, irradiated or "
        "critically hurt."},
    {setting::auto_switch_ammo, "auto_switch_ammo", shared, common, on, off, on, nothing,
        "When the current ammo is unavailable, reload with the most plentiful compatible ammo if its inventory amount "
        "is greater than the current ammo in the weapon and inventory."},
    {setting::language, "language", shared, common, unset, unset, unset, nothing, "language"},
    {setting::community_event, "community_event", shared, common, on, off, on, nothing, "Take part in community events!"},
}};
// clang-format on
