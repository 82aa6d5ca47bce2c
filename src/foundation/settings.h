#pragma once
// The player's options. Values live in the two settings databases: "local settings" for what belongs to the machine, "shared
// settings" for what follows the player. Nothing is cached, so a read is always right, and cheap enough for every frame.

#include "core/geometry.h"
#include "core/value.h"

#include <string_view>

enum class setting {
    master_volume,
    radiation_volume,
    heart_volume,
    main_volume,
    ui_rad_button_volume,
    ui_pda_open_sound,
    ui_pda_sound,
    grenade_ear_effect,
    npc_alert_bark,
    resolution_scaling,
    amount_grass,
    dynamic_grass,
    fog_rain,
    low_spec,
    fullscreen,
    borderless,
    vsync,
    fog_of_war,
    fog_of_war_alpha,
    fog_fow,
    black_flashbang,
    colour_overlay,
    enable_dinput_devices,
    enable_gamepad_devices,
    enable_gamepad_rumble,
    gamepad_aim_assist,
    resolution,
    collect_data,
    toggle_sprint,
    bunker_animation,
    display_ftue,
    display_npc_marker,
    item_overlay,
    lost_focus_pause,
    decrease_minimum_range,
    increase_maximum_range,
    show_quickbar,
    heal_prompt,
    close_inv,
    close_pda,
    show_ammo_icon,
    show_durability,
    harm_warnings,
    auto_switch_ammo,
    language,
    community_event,
    count
};
constexpr int setting_count = static_cast<int>(setting::count);

void settings_start_up();

// For the game; a switch reads as 1 or 0.
double settings_get(setting which);

// For scripts, which know the names. An unknown name is fatal.
value settings_get(std::string_view name);
void settings_set(std::string_view name, const value& content);  // stores and applies it when it differs
void settings_apply(std::string_view name);
void settings_apply_all();

// For the start: fits the window to the display, then applies everything.
void settings_reload_and_apply();
void settings_determine_resolution();
point resolution_size(double resolution);  // in pixels, of a value of "resolution"; 0 when it is none

std::string_view settings_get_type(std::string_view name);  // "range", "toggle" or "string"
value settings_get_min(std::string_view name);              // none for a string
value settings_get_max(std::string_view name);
std::string_view settings_get_description(std::string_view name);

// While off, changes stay in memory; switching it on writes them at once.
void settings_set_write_to_disk(bool write);

// True when the pointer's next movement isn't the player's, for example after a change of the window. The aim cursor skips that
// movement and sets it back to false.
bool cursor_needs_resync();
void set_cursor_needs_resync(bool needed);
