/*
 * Defines the rows of the debug menu as one constant table, together with the functions that
 * query, switch and run a row. A toggle has a `flag` function that returns a reference to its
 * switch, an action or key row has a `run` function, and an info row has nothing but text. The
 * functions at the end go by which of these pointers is set, not by `kind`. A click in the menu
 * and a hot key both end in debug_menu_entry_run(), so they have the same effect.
 */
#include "devtools/debug_entries.h"

#include "combat/bullets/glance.h"
#include "core/clock.h"
#include "devtools/debug_spawner.h"
#include "devtools/debug_switches.h"
#include "engine/input/input.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "environment/time/time_played.h"
#include "environment/weather/emission.h"
#include "environment/weather/forecast.h"
#include "environment/weather/weather_particles.h"
#include "environment/weather/weather_runtime.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/message_box.h"
#include "npc/spawning/spawning.h"
#include "player/local_player.h"
#include "player/player.h"
#include "progression/experience.h"
#include "progression/masteries.h"
#include "progression/statistics.h"
#include "quests/factions.h"
#include "world/location.h"
#include "world/raid_tally.h"
#include "world/room_services.h"

namespace {

using cheat = void (*)(player& who);

// A limit of 1000 frames a second stands for no limit.
void unlock_frame_rate(bool on) { set_frame_rate(on ? 1000 : frames_a_second); }

void add_reputation(faction_id faction)
{
    constexpr int gain = 50;
    faction_add_rep(factions::player, faction, gain);
    draw_text_with_box(concat("Reputation with ", faction.view(), " increased by ", gain), false);
}

void skip_an_hour(player&)
{
    time_increment_hours(1);
    weather_particle_array_clear();
}

// Wraps a function without parameters so that it fits `cheat`. The function is a template
// argument, not a captured value, because the table can hold nothing but plain function pointers.
template <void (*Body)()> void raid_only(player&)
{
    if (is_in_raid())
        Body();
    else
        draw_text_with_box("DEBUG: only works in a raid", false);
}

void change_weather()
{
    // One type is chosen for the current map and then put at the front of the forecast of every
    // map, so they all change together. Each forecast needs at least one element for front().
    const key type = weather_choose_new_weather(weather_current_map());
    for (weather_map_forecast& forecast : weather().map)
        forecast.weather_type.front() = type;
    // Removes the particles of the old weather, which would otherwise linger in the new one.
    weather_particle_array_clear();
    weather_transition(1);
}

// Doesn't create the drop itself: it sets the controller's timer to 1 and leaves the rest to that
// timer.
void call_air_drop() { set_controller_timer(timer_air_drop, 1); }

void start_emission()
{
    // The message depends on the result, so a refused start shows none.
    if (emission_start())
        draw_text_with_box("Emission started");
}

// Has to run after the statistics have changed, so that the masteries follow the new numbers and
// the save contains them.
void store_weapon_experience()
{
    skills_update_masteries();
    save_stat();
}

// The number of the enumerator is the index of its name, so weapon_class and weapon_class_names
// have to keep the same order. The statistic is that name followed by "_exp".
template <weapon_class Class> void add_weapon_experience(player&)
{
    stat_add_value(concat(weapon_class_names[static_cast<int>(Class)], "_exp"), 2);
    store_weapon_experience();
}

// The multiplication comes before the division, because Percent / 100 alone would be 0 for 50 in
// whole numbers. With a top rank at 300, 50 percent gives 300 * 50 / 100 = 150.
template <int Percent> void set_all_weapon_experience(player&)
{
    for (const std::string_view type : weapon_class_names)
        stat_set_value(concat(type, "_exp"), mastery_top_rank_experience() * Percent / 100);
    store_weapon_experience();
}

void save_missing_translations(player&)
{
    language_dump_missing();
    draw_text_with_box("DEBUG: saved Missing_Translations.txt", false);
}

void create_at_cursor(std::string_view kind) { create(kind_by_name(kind), aim_point()); }

void spawn_enemy_loner(player&)
{
    // Outside a raid and the test room the key does nothing, without a message.
    if (is_in_raid() || current_room_name() == test_room)
        create_at_cursor("loner_enemy2");
}

void spawn_hunter(player&) { npc_spawn_near_player(kind_by_name("hunter_preset_master"), 1, true); }

// `flies` is the state before the switch. Returning from the camera is possible at any time, but
// starting it needs a player who can move, because the way back puts him into `move` whatever he
// did before.
void switch_free_camera(player& who)
{
    const bool flies = who.state == player_state::free_camera;
    if (!flies && who.state != player_state::move)
        return draw_text_with_box("Cannot use free camera when the player is busy");
    player_set_local_state(flies ? player_state::move : player_state::free_camera);
    // Uses the old state on purpose: if the camera was flying, the player is shown again,
    // otherwise he is hidden while it flies.
    who.visible = flies;
}

// The switch is a template argument, so the lambda captures nothing and converts to the plain
// pointer in `flag`. The default is read from a fresh debug_switch_set, so the initial values in
// that struct are the single place to change one.
template <bool debug_switch_set::*Switch>
constexpr debug_menu_entry toggle(std::string_view label, debug_hot_key hot_key = {}, void (*on_change)(bool) = nullptr)
{
    return {.kind = "toggle",
        .label = label,
        .hot_key = hot_key,
        .flag = []() -> bool& { return debug_switches().*Switch; },
        .default_on = debug_switch_set{}.*Switch,
        .on_change = on_change};
}

// A hot key is optional here. Without one the row can still be clicked.
constexpr debug_menu_entry action(std::string_view label, cheat run, debug_hot_key hot_key = {})
{
    return {.kind = "action", .label = label, .hot_key = hot_key, .run = run};
}

constexpr debug_menu_entry on_key(std::string_view label, debug_hot_key hot_key, cheat run)
{
    return {.kind = "key", .label = label, .hot_key = hot_key, .run = run};
}

// Sets the text of the keys but no key code, so debug_menu_entry_key_pressed() is false for such a
// row.
constexpr debug_menu_entry info(std::string_view label, std::string_view keys)
{
    return {.kind = "info", .label = label, .hot_key = {keys}};
}

// Counts from F1, which relies on the codes of the function keys being consecutive: 10 gives f1 +
// 9, which is F10.
constexpr int function_key(int number) { return keys::f1 + number - 1; }
constexpr bool with_ctrl = true;
using switches = debug_switch_set;

// clang-format off
constexpr debug_menu_entry entries[] = {
    toggle<&switches::show_npc_state>("AI labels and paths", {"Ctrl+N", 'N', with_ctrl}),
    toggle<&switches::show_roaming_debug>("Roaming numbers"),
    toggle<&switches::roaming_enabled>("Continuous roaming"),
    toggle<&switches::show_reflexes_npc>("NPC reflexes"),
    toggle<&switches::show_npc_recoil>("NPC recoil"),
    toggle<&switches::show_dynamic_npc_path>("NPC paths on map (slow)"),
    {.kind = "toggle", .label = "HUD glance system", .flag = hud_glance_sysytem},
    toggle<&switches::hud_damage_sysytem>("HUD damage system"),
    toggle<&switches::debug_hide_hud>("Hide HUD"),
    toggle<&switches::show_debug_position>("Show seed / player position"),
    toggle<&switches::debug_speed>("Fast run", {"Ctrl+S", 'S', with_ctrl}),
    toggle<&switches::debug_fast_wear>("Fast weapon wear"),
    toggle<&switches::fps_unlocked>("Unlock framerate", {}, unlock_frame_rate),
    toggle<&switches::grass_opt>("Opaque grass (optimised)"),

    action("+10000 roubles",            [](player& who) { who.player_money += 10000; }),
    action("+50 rep Green Army",        [](player&) { add_reputation(factions::green_army); }),
    action("+50 rep Crimson Corp.",     [](player&) { add_reputation(factions::crimson); }),
    action("+1000 XP",                  [](player&) { experience().xp += 1000; }),
    action("-100 XP",                   [](player&) { experience().xp -= 100; }),
    action("+1 skill point",            [](player&) { ++experience().skill_points; }),
    action("+10 survive XP",            [](player&) { raid_tally_now().xp_survive += 10; }),
    action("+1 hour",                   skip_an_hour, {.keys = "T+Right", .key = keys::right, .hold_key = 'T'}),
    action("Change weather",            raid_only<change_weather>),
    action("Call airdrop",              raid_only<call_air_drop>),
    action("Start emission",            raid_only<start_emission>),
    action("+2 pistol exp",             add_weapon_experience<weapon_class::pistol>),
    action("+2 SMG exp",                add_weapon_experience<weapon_class::smg>),
    action("+2 shotgun exp",            add_weapon_experience<weapon_class::shotgun>),
    action("+2 rifle exp",              add_weapon_experience<weapon_class::rifle>),
    action("+2 DMR exp",                add_weapon_experience<weapon_class::dmr>),
    action("+2 sniper exp",             add_weapon_experience<weapon_class::sniper>),
    action("All weapon exp: zero",      set_all_weapon_experience<0>),
    action("All weapon exp: half",      set_all_weapon_experience<50>),
    action("All weapon exp: max",       set_all_weapon_experience<100>),
    action("Save missing translations", save_missing_translations),

    on_key("Spawn dummy at cursor",       {"Ctrl+F3",  function_key(3),  with_ctrl}, [](player&) { create_at_cursor("dummy"); }),
    on_key("Teleport to cursor",          {"Ctrl+F4",  function_key(4),  with_ctrl}, [](player& who) { who.set_position(aim_point()); }),
    on_key("Item spawner",                {"Ctrl+F5",  function_key(5),  with_ctrl}, [](player&) { debug_spawner_open(); }),
    on_key("Spawn enemy loner at cursor", {"Ctrl+F8",  function_key(8),  with_ctrl}, spawn_enemy_loner),
    on_key("Spawn Hunter master",         {"F10",      function_key(10)},            spawn_hunter),
    on_key("Free camera",                 {"Ctrl+F10", function_key(10), with_ctrl}, switch_free_camera),

    info("This menu",                   "F1"),
    info("FPS overlay",                 "F11"),
    info("Debug mode off",              "Ctrl+Alt+P"),
    info("Skill factors",               "Hold F2"),
    info("Skill levels",                "Hold F3"),
    info("Map generation timers",       "Hold Numpad 1"),
    info("Movement grid",               "Hold I"),
    info("AI inspector (AI labels on)", "Alt on NPC"),
};
// clang-format on

}

// The table is constant, so the index of a row stays valid while the program runs. The screens
// depend on this, since they refer to rows by index.
std::span<const debug_menu_entry> debug_menu_entries() { return entries; }

bool debug_menu_entry_is_on(const debug_menu_entry& entry) { return entry.flag && entry.flag(); }

// Writes the switch before it calls `on_change`, so a callback that reads the switch sees the new
// value. The callback also runs when the value was the same already.
void debug_menu_entry_set_on(const debug_menu_entry& entry, bool on)
{
    if (!entry.flag)
        return;
    entry.flag() = on;
    if (entry.on_change)
        entry.on_change(on);
}

// A toggle works without a player. For the other rows his existence is tested first, because `run`
// takes him by reference.
void debug_menu_entry_run(const debug_menu_entry& entry)
{
    if (entry.flag)
        debug_menu_entry_set_on(entry, !entry.flag());
    else if (entry.run && player_exists_local())
        entry.run(*local_player());
}

// Ctrl and Alt have to match exactly, both held and not held. This separates rows that share a
// key: Ctrl+F10 switches the free camera, and it doesn't spawn a hunter too, because the row for
// F10 wants Ctrl up. For T+Right, T has to be down at the moment when Right is pressed.
bool debug_menu_entry_key_pressed(const debug_menu_entry& entry)
{
    const debug_hot_key& wanted = entry.hot_key;
    if (!wanted.key || (wanted.hold_key && !key_held(wanted.hold_key)))
        return false;
    return key_pressed(wanted.key) && key_held(keys::control) == wanted.ctrl && key_held(keys::alt) == wanted.alt;
}
