#pragma once
// The facade of the store that the game was started from: the account, achievements, cloud copies of files, an orderly quit.
// Exactly one backend stands behind it, chosen at the first call of a run.

#include "platform/backend.h"
#include "platform/steam.h"

// Options that a store's launcher passes. The exchange code in `auth_password` is never logged or stored.
struct launcher_options {
    bool has_epic_portal = false, epicdev = false;
    std::string epicuserid, epicusername, epicsandboxid, epicdeploymentid;
    std::string auth_type, auth_password, epiclocale;

    bool launched_by_epic() const { return has_epic_portal || auth_type == "exchangecode" || !epicuserid.empty(); }
};

launcher_options parse_launcher_options(const std::vector<std::string>& arguments);

struct platform_set_up {
    std::shared_ptr<steam_client> steam;        // null when Steam isn't there
    std::unique_ptr<platform_backend> backend;  // for tests: used instead of choosing one
};

// Begins a run and forgets an earlier one in this process. If it is never called, the first call of another function begins a
// run without Steam.
void platform_start_up(platform_set_up set_up = {});

void platform_init();    // chooses the backend, once a run; the other functions call it when needed
void platform_pump();    // at the start of every frame, also while paused: every_frame(platform_pump)
void platform_update();  // the backend's frame, then the cloud requests that finished
void platform_shutdown();
void platform_flush();                          // sends what is pending
void platform_async_event(const value& event);  // hands a store's callback to the backend

platform_kind platform_target();
bool platform_is(platform_kind kind);
steam_client* platform_steam();  // null unless Steam is the store
bool platform_ready();
bool platform_login_settled();
std::string platform_user_id();  // "offline" without an account; safe as the name of a folder
std::string platform_product_user_id();
std::string platform_persona_name();
bool platform_user_logged_on();
const launcher_options& platform_launcher_options();
bool platform_launched_by_epic();

bool platform_achievements_available();
void platform_achievement_unlock(const std::string& id);
bool platform_achievement_is_unlocked(const std::string& id);
std::string platform_achievement_id(const std::string& id);
void platform_stat_increment(const std::string& name, double amount = 1);
void platform_debug_reset_stats();
void platform_debug_reset_stats_and_achievements();

// A request may be done when the call returns. If it isn't, look at its `done` on later frames or set its `on_done`.
bool platform_cloud_available();
cloud_request platform_cloud_exists(const std::string& name);
cloud_request platform_cloud_read(const std::string& name);
cloud_request platform_cloud_write(const std::string& name, std::string text);
cloud_request platform_cloud_delete(const std::string& name);
std::optional<cloud_space> platform_cloud_quota();
int platform_cloud_pending();

bool platform_overlay_active();
bool platform_is_steam_deck();
bool platform_ugc_available();
bool platform_news_available();
bool platform_input_available();
void platform_input_init();
controller_type_record platform_input_controller_type();
std::string platform_store_url_mv2();
std::string platform_survey_url();

// Ends the game now, or once the cloud requests in flight are done, at the latest after so many frames.
void platform_request_quit(int frames = 600);

// To the debug output and to "platform.log" in the save area.
void platform_log(const std::string& text);
