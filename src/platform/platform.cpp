/*
 * Keeps the state of one run and forwards the platform calls to the backend in it. The forwarding
 * functions go through backend(), which on first use reads the launch options and chooses the
 * store. Cloud calls go through issue(), which starts a request and lists it if it isn't done yet;
 * platform_update later takes finished ones off the list and calls their `on_done`. platform_pump
 * runs that update and then carries out a quit that was waiting for the list to empty.
 */
#include "platform/platform.h"

#include "core/clock.h"
#include "core/files.h"
#include "core/log.h"
#include "engine/system/system.h"
#include "engine/world/rooms.h"
#include "platform/epic.h"
#include "platform/local_settings.h"
#include "platform/workshop.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

namespace {

// The state of one run of the program. A change of room or of the save slot leaves it as it is.
struct platform_state {
    platform_set_up set_up;
    launcher_options options;
    std::unique_ptr<platform_backend> backend;  // null until the first call
    // The plain base class stands in until a real one is set, so platform_local_settings always
    // has an object to return unless a null pointer is set.
    std::unique_ptr<local_settings> settings = std::make_unique<local_settings>();
    int request_counter = 0;
    std::vector<cloud_request> inflight;  // the requests that were not done when they were issued
    int frame = 0;
    std::optional<int> quit_deadline;  // a quit waits for the cloud until this frame
    bool shutdown_done = false;
};

std::unique_ptr<platform_state> current;

// Creates the state on demand but chooses no backend, so the settings can be set before
// platform_init has run.
platform_state& state()
{
    if (!current)
        current = std::make_unique<platform_state>();
    return *current;
}

platform_backend& backend()
{
    platform_init();
    return *state().backend;
}

std::string log_path() { return file_root_path(file_root::save) + "platform.log"; }

// An account's id names the save folder. It may come from a launch option, so it could hold anything.
bool safe_as_folder(std::string_view id)
{
    // The parameter is an unsigned char because isalnum is undefined for negative values, which
    // bytes above 127 can be as plain char. A text such as "../x" fails on the dots and the slash.
    return !id.empty() && std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

// The order decides: a backend from the set-up comes before everything, and Epic's launch options
// come before a Steam client, even one that is running.
std::unique_ptr<platform_backend> choose_backend(platform_state& s)
{
    if (s.set_up.backend)
        return std::move(s.set_up.backend);
    if (s.options.launched_by_epic() || s.options.epicdev)
        return make_epic_backend(s.options, std::make_shared<epic::client>());
    if (s.set_up.steam && s.set_up.steam->initialised())
        return make_steam_backend(s.set_up.steam);
    return make_null_backend();
}

void log_options(const launcher_options& options)
{
    // For the password the log shows only whether one was passed.
    platform_log(join_text({"[platform] args: EpicPortal=", options.has_epic_portal, " epicuserid=", options.epicuserid,
        " epicusername=", options.epicusername, " epicsandboxid=", options.epicsandboxid,
        " epicdeploymentid=", options.epicdeploymentid, " epiclocale=", options.epiclocale, " AUTH_TYPE=", options.auth_type,
        " AUTH_PASSWORD=", options.auth_password.empty() ? "" : "<redacted>", " epicdev=", options.epicdev}));
}

// Removes the finished requests from the list and calls their `on_done`, which may issue new requests.
void sweep_requests(platform_state& s)
{
    // The callbacks run after the list has been cleaned up, because an `on_done` that issues a
    // request appends to `inflight`, which must not happen while erase_if walks through it. The
    // shared pointers in `finished` keep the removed requests alive until their callbacks have
    // returned.
    std::vector<cloud_request> finished;
    std::erase_if(s.inflight, [&](const cloud_request& request) {
        if (request->done)
            finished.push_back(request);
        return request->done;
    });
    for (const cloud_request& request : finished)
        if (request->on_done)
            request->on_done(*request);
}

cloud_request issue(
    const char* op, const std::string& name, void (platform_backend::*operation)(const cloud_request&), std::string text = {})
{
    platform_backend& store = backend();
    platform_state& s = state();
    const auto request = std::make_shared<PlatformCloudRequest>();
    request->id = ++s.request_counter;
    request->op = op;
    request->name = name;
    request->text = std::move(text);
    (store.*operation)(request);
    // A request that was finished inside the call never enters the list, so no `on_done` will be
    // called for it. The caller has to look at `done` on return.
    if (!request->done)
        s.inflight.push_back(request);
    return request;
}

}

void platform_start_up(platform_set_up set_up)
{
    // The whole state is replaced, including the local settings, so platform_set_local_settings
    // must come after this call to have an effect on the new run.
    current = std::make_unique<platform_state>();
    current->set_up = std::move(set_up);
}

void platform_init()
{
    platform_state& s = state();
    if (s.backend)
        return;
    // Starts the log afresh. This must come before log_options, whose line would be wiped
    // otherwise.
    write_file(log_path(), "");
    s.options = parse_launcher_options(launch_arguments());
    log_options(s.options);
    s.backend = choose_backend(s);
    s.options.auth_password.clear();  // the backend has copied it for the login
    platform_log(join_text(
        {"[platform] init: target = ", static_cast<int>(s.backend->kind()), " (0=NONE 1=STEAM 2=EPIC 3=GOG 4=XBOX 5=PS)"}));
}

void platform_pump()
{
    // Updating first lets requests that finish in this frame leave the list before they are
    // counted. Requests that their callbacks issue are counted too, so a quit also waits for a
    // chain of requests, up to the deadline.
    platform_update();
    platform_state& s = state();
    if (!s.quit_deadline)
        return;
    const int pending = platform_cloud_pending();
    if (pending > 0 && s.frame < *s.quit_deadline)
        return;
    if (pending > 0)
        trace("[platform] quit: timed out with ", pending, " requests in flight");
    // Cleared so that a later pump doesn't end the game a second time.
    s.quit_deadline.reset();
    platform_shutdown();
    end_game();
}

workshop_client& platform_workshop()
{
    // Its methods do nothing, so callers get a usable reference under any store and need no null
    // check.
    static workshop_client absent;
    steam_client* const steam = platform_steam();
    workshop_client* const offered = steam ? steam->workshop() : nullptr;
    return offered ? *offered : absent;
}

void platform_update()
{
    backend().update();
    ++state().frame;
    sweep_requests(state());
}

void platform_shutdown()
{
    platform_state& s = state();
    // The backend is shut down once in a run; a further call only leaves a line in the log.
    if (s.shutdown_done)
        return platform_log("[platform] shutdown: already done");
    s.shutdown_done = true;
    platform_log("[platform] shutdown: begin");
    backend().shutdown();
}

void platform_request_quit(int frames)
{
    platform_init();
    if (platform_cloud_pending() > 0) {
        // The deadline counts in updates: asked at frame 1000 with 600 frames to wait, the game
        // ends at frame 1600 at the latest. Another request for a quit sets a new deadline.
        state().quit_deadline = state().frame + frames;
        return;
    }
    if (!platform_is(platform_kind::steam))
        platform_shutdown();
    end_game();
}

int platform_cloud_pending()
{
    const auto unfinished = [](const cloud_request& request) { return !request->done; };
    // The list can still hold requests that are done but haven't been swept, so its size alone
    // would be too high.
    return static_cast<int>(std::ranges::count_if(state().inflight, unfinished));
}

std::string platform_user_id()
{
    std::string id = backend().user_id();
    return safe_as_folder(id) ? id : "offline";
}

const launcher_options& platform_launcher_options()
{
    platform_init();
    return state().options;
}

bool platform_launched_by_epic() { return platform_launcher_options().launched_by_epic(); }

void platform_set_local_settings(std::unique_ptr<local_settings> settings) { state().settings = std::move(settings); }
local_settings& platform_local_settings() { return *state().settings; }

void platform_flush() { backend().flush(); }
void platform_async_event(const value& event) { backend().on_async(event); }
platform_kind platform_target() { return backend().kind(); }
bool platform_is(platform_kind kind) { return platform_target() == kind; }
// A client from the set-up is handed out only if Steam was also chosen as the store, so under Epic
// this is null even with Steam running.
steam_client* platform_steam() { return platform_is(platform_kind::steam) ? state().set_up.steam.get() : nullptr; }
bool platform_ready() { return backend().ready(); }
bool platform_login_settled() { return backend().login_settled(); }
std::string platform_product_user_id() { return backend().product_user_id(); }
std::string platform_persona_name() { return backend().persona_name(); }
bool platform_user_logged_on() { return backend().user_logged_on(); }

bool platform_achievements_available() { return backend().achievements_available(); }
void platform_achievement_unlock(const std::string& id) { backend().achievement_unlock(id); }
bool platform_achievement_is_unlocked(const std::string& id) { return backend().achievement_is_unlocked(id); }
std::string platform_achievement_id(const std::string& id) { return backend().achievement_id(id); }
void platform_stat_increment(const std::string& name, double amount) { backend().stat_increment(name, amount); }
void platform_debug_reset_stats() { backend().debug_reset_stats(); }
void platform_debug_reset_stats_and_achievements() { backend().debug_reset_stats_and_achievements(); }

bool platform_cloud_available() { return backend().cloud_available(); }
cloud_request platform_cloud_exists(const std::string& name) { return issue("exists", name, &platform_backend::cloud_exists); }
cloud_request platform_cloud_read(const std::string& name) { return issue("read", name, &platform_backend::cloud_read); }
cloud_request platform_cloud_write(const std::string& name, std::string text)
{
    return issue("write", name, &platform_backend::cloud_write, std::move(text));
}
cloud_request platform_cloud_delete(const std::string& name) { return issue("delete", name, &platform_backend::cloud_delete); }
std::optional<cloud_space> platform_cloud_quota() { return backend().cloud_quota(); }

bool platform_overlay_active() { return backend().overlay_active(); }
bool platform_is_steam_deck() { return backend().is_steam_deck(); }
bool platform_ugc_available() { return backend().ugc_available(); }
bool platform_news_available() { return backend().news_available(); }
bool platform_input_available() { return backend().input_available(); }
void platform_input_init() { backend().input_init(); }
controller_type_record platform_input_controller_type() { return backend().controller_type(); }
std::string platform_store_url_mv2() { return backend().store_url_mv2(); }
std::string platform_survey_url() { return backend().survey_url(); }

void platform_log(const std::string& text)
{
    // Uses neither state() nor backend(), so platform_init can log while the backend is still
    // being chosen.
    trace(text);
    const calendar_date now = game_clock().now();
    append_file(log_path(),
        fmt::format("{}-{:02}-{:02} {:02}:{:02}:{:02} +{:.0f}ms  {}\n", now.year, now.month, now.day, now.hour, now.minute,
            now.second, milliseconds(), text));
}
