/*
 * Runs the start of the game as a row of phases, and on_step calls the current one once a frame
 * unless a delay is counting down. A phase that has finished calls next(); one that has to wait
 * simply returns and is called again in the next frame. The entry "works" in the local settings
 * carries the outcome over to the next start: it is false while the start is under way and true
 * once the menu is reached. The prompt's alpha links the last phases, because the menu opens only
 * when it has faded to 0.
 */
#include "game/boot/boot.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/find.h"
#include "core/log.h"
#include "dialogue/seasonal_event.h"
#include "engine/effects/video.h"
#include "engine/graphics/sprites.h"
#include "engine/input/input.h"
#include "engine/system/system.h"
#include "engine/system/window.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "foundation/cloud_sync.h"
#include "foundation/difficulty.h"
#include "foundation/game_databases.h"
#include "foundation/log_file.h"
#include "foundation/save_files.h"
#include "foundation/settings.h"
#include "game/folders.h"
#include "game/menu/main_menu.h"
#include "game_ui/game_version.h"
#include "game_ui/registrations.h"
#include "mods/mod_runtime.h"
#include "npc/alert_barks.h"
#include "online/news.h"
#include "platform/platform.h"
#include "world/gamedata.h"
#include "world/location.h"
#include "worldgen/objects/train_skin.h"
#include "worldgen/templates/template_index.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double longest_login = 10000;  // ms
constexpr double service_depth = -10000;
constexpr int fullscreen_frames = 20;  // until a change of the window has settled
// The index of "last start" in the table of phases, so it has to change when a phase is put in or
// taken out before that one.
constexpr int notice_phase = 3;        // tells of a start that failed

// The cast gives null when there is no boot screen or the instance is of another class, so the
// callers test the result.
logo_screen* boot_screen() { return dynamic_cast<logo_screen*>(first(kind_by_name("logo_screen"))); }

value read_local(const char* section, const char* name) { return db_read_ext("local settings", section, name, true); }

// Without a window nobody is there to press a key.
bool player_goes_on() { return window_mode() == display_mode::headless || any_input_released(); }

// Players send us their logs, so these show only the beginning of an account's id.
std::string shortened(const std::string& account)
{
    constexpr std::size_t shown = 4;
    // "abcdef" becomes "abcd...", while "abcd" stays whole.
    return account.size() > shown ? account.substr(0, shown) + "..." : account;
}

}

void logo_screen::on_create()
{
    trace("Morvast   ", game_version(), " (QA=true)   ", __DATE__, " ", __TIME__);
    trace("Init: Starting!");
    // Has to come before the first phase, which already asks whether the platform is ready.
    platform_init();
    menu_comes_from_boot();
}

void logo_screen::on_step()
{
    // The prompt appears within about 10 frames and fades within about 20. The clamp makes the
    // fade end at exactly 0, which enter_menu waits for.
    prompt_alpha_ = std::clamp(prompt_alpha_ + (show_prompt_ ? 0.1 : -0.05), 0.0, 1.0);
    if (logo_fade_in_)
        logo_alpha_ = std::min(1.0, logo_alpha_ + 0.05);
    prompt_seen_ |= prompt_alpha_ > 0;
    // The fades above go on during a delay; only the phases stand still.
    if (phase_delay_ > 0)
        --phase_delay_;
    else
        (this->*phases[phase].run)();
}

// One phase runs in each frame, so that the window responds and the bar moves.
// clang-format off
const logo_screen::phase_row logo_screen::phases[] = {
    {"account", &logo_screen::say_who_plays},
    {"what screens know", &logo_screen::register_for_screens},
    {"databases", &logo_screen::set_up_databases},
    {"last start", &logo_screen::look_at_last_start},
    {"login and cloud", &logo_screen::wait_for_platform},
    {"settings", &logo_screen::apply_settings},
    {"window settles", &logo_screen::next},
    {"news", &logo_screen::set_up_news},
    {"difficulty", &logo_screen::reset_difficulty},
    {"game data", &logo_screen::load_game_data},
    {"templates", &logo_screen::load_templates},
    {"command line", &logo_screen::read_command_line},
    {"mods", &logo_screen::load_mods},
    {"services", &logo_screen::create_services},
    {"menu pictures", &logo_screen::read_menu_pictures},
    {"video", &logo_screen::open_video},
    {"player", &logo_screen::wait_for_player},
    {"menu", &logo_screen::enter_menu},
};
// clang-format on

const char* logo_screen::phase_name() const { return phases[phase].name; }

void logo_screen::say_who_plays()
{
    // Shows the state at this moment only. The login may still settle later, in wait_for_platform.
    if (platform_ready())
        trace("Init: Running in online mode, account ID = ", shortened(platform_user_id()));
    else
        trace("Init: Running in offline mode");
    next();
}

void logo_screen::register_for_screens()
{
    ui_initialize_debug_behaviours();
    ui_initialize_functions();
    ui_initialize_constants_and_assets();
    ui_initialize_data_struct();
    next();
}

void logo_screen::set_up_databases()
{
    trace("Init: Setting up databases");
    setup_save_databases();
    npc_bark_reset();
    next();
}

// "works" stays false from here until the menu is reached, or until the player closes the window in a later phase. If the program
// ends before that, the next start tells the player.
void logo_screen::look_at_last_start()
{
    // The first call loads and decides. If the notice is needed, the phase stays here, and later
    // frames only wait for a key.
    if (!notice_shown_) {
        trace("Init: Loading settings");
        db_load("local settings");
        db_load("shared settings");
        // Read before the next line overwrites it. If the last start ended while loading mods, the
        // entry is still false and the notice appears.
        notice_shown_ = !read_local("startup", "works").truthy();
        db_write_ext("local settings", "startup", "works", false);
        if (!notice_shown_)
            next();
    } else if (player_goes_on()) {
        // Nothing is loaded anew: the databases were loaded before the notice came up, so the
        // start just goes on from here.
        try_again();
    }
}

void startup_given_up()
{
    // Closing the window while the notice stands leaves "works" false, so the next start shows the
    // notice again.
    if (const logo_screen* boot = boot_screen(); boot && boot->phase > notice_phase)
        db_write_ext("local settings", "startup", "works", true);
}

void startup_hang_try_again()
{
    // In another phase try_again() would skip work that isn't done yet.
    if (logo_screen* boot = boot_screen(); boot && boot->phase == notice_phase)
        boot->try_again();
}

void logo_screen::wait_for_platform()
{
    // The time starts with the first call of this phase, and -1 means that it hasn't started.
    if (platform_gate_t0_ < 0)
        platform_gate_t0_ = milliseconds();
    const double waited = milliseconds() - platform_gate_t0_;
    // At 9990 ms without a login this still waits; from 10000 ms on it goes on offline. The limit
    // covers the login only, not the sync below.
    if (!platform_login_settled() && waited < longest_login)
        return;
    // Starts the sync. While one is in progress later frames skip this block, so it isn't started
    // twice.
    if (!db_cloud_sync_in_progress()) {
        if (!platform_login_settled())
            platform_log("[platform] login gate timed out; continuing offline");
        const value used = db_read_ext("local settings", "cloud", "using_cloud");
        // An empty optional keeps "never recorded" apart from a recorded false.
        set_previously_using_cloud_saves(used.is_undefined() ? std::optional<bool>() : used.truthy());
        db_cloud_sync_all();
    }
    db_cloud_sync_step();
    if (!db_cloud_sync_is_done())
        return;
    platform_log(join_text(
        {"[platform] gate: settled=", platform_login_settled(), " after ", std::floor(waited), " ms, ready=", platform_ready()}));
    next();
}

void logo_screen::apply_settings()
{
    trace("Init: Applying settings");
    settings_reload_and_apply();
    // on_step counts these frames down before it runs the next phase.
    if (settings_get(setting::fullscreen))
        phase_delay_ = fullscreen_frames;
    next();
}

void logo_screen::set_up_news()
{
    setup_news();
    next();
}

void logo_screen::reset_difficulty()
{
    difficulty_reset_all("rookie");
    next();
}

void logo_screen::load_game_data()
{
    trace("Init: Loading game data from JSON");
    gamedata_initialize_and_load();
    next();
}

void logo_screen::load_templates()
{
    trace("Init: Loading templates");
    building_index_load("template_index.json");
    next();
}

void logo_screen::read_command_line()
{
    trace("Init: Done!");
    const bool strict = contains(launch_arguments(), "-strict_cloud");
    db_set_strict_cloud(strict);
    std::string modes = trace_to_file() ? "\"Log To File\" mode enabled\n" : "";
    if (strict)
        modes += "\"Strict Cloud\" mode enabled\n";
    if (!modes.empty())
        message_box(modes);
    if (strict && !platform_ready())
        trace_error("Steam initialization failed");
    next();
}

void logo_screen::load_mods()
{
    trace("Loading mods");
    mods_rebuild_data();
    next();
}

void logo_screen::create_services()
{
    // A service that exists already is kept, so there is no second one.
    for (const char* name : {"gamepad", "cursor", "sprite_downloader", "action_prompt", "buffer_async", "LootLocker", "news"})
        if (const kind_id kind = kind_by_name(name); !exists(kind))
            create(kind, {}, service_depth);
    create(kind_by_name("warning_box"), {});
    if (const point size = resolution_size(settings_get(setting::resolution)); size.x > 0)
        set_window_size(static_cast<int>(size.x), static_cast<int>(size.y));
    next();
}

// Each fills the whole screen, so one a frame.
void logo_screen::read_menu_pictures()
{
    constexpr const char* pictures[] = {"s_menu_news", "s_title", "s_menu_art", "spr_videoreplacement_mainmenu"};
    prefetch_sprite(pictures[pictures_read_]);
    // Moves on in the same frame as the last picture, so the index never runs past the array.
    if (++pictures_read_ == std::size(pictures))
        next();
}

// The title comes in a second before the end.
void logo_screen::open_video()
{
    trace("Init: Loading video");
    multiplat_video_open("MV_boot.mp4");
    // At 60 frames a second, 5000 ms give 300 - 60 = 240 frames. A duration of 0 would give a
    // negative number and is raised to 60.
    set_timer(0, std::clamp(std::floor(video_duration() / 1000 * frames_a_second) - frames_a_second, 60.0, 370.0));
    next();
}

void logo_screen::on_timer(int)
{
    // The timer can still fire after the player has gone on. Without this test the prompt would
    // come back, its alpha would rise again and enter_menu would wait for ever.
    if (!fade_out_)
        show_prompt_ = logo_fade_in_ = true;
}

void logo_screen::wait_for_player()
{
    // The prompt shows as soon as loading is done, without waiting for the timer, which alone
    // brings in the title.
    show_prompt_ = true;
    if (!player_goes_on())
        return;
    video_close();
    show_prompt_ = false;
    fade_out_ = true;
    next();
}

// The one phase that never calls next(), so the index stays inside the table. It runs each frame
// until the prompt has faded.
void logo_screen::enter_menu()
{
    if (prompt_alpha_ > 0)
        return;
    {
        // Both entries belong to one batch, which the inner braces end before the room changes.
        const db_batch batch;
        db_write_ext("local settings", "first_time", "first_time", true);
        db_write_ext("local settings", "startup", "works", true);
    }
    video_close();
    force_christmas_event_setting_on();
    sync_train_skin_data();
    go_to_room(menu_room);
}

// Covers a screen that goes away early. After a normal start this call follows two others, so
// video_close has to cope with a video that is closed already.
void logo_screen::on_clean_up() { video_close(); }
