#pragma once
// The Steam client as we need it. The functions here answer as if no client were there; a build with the store's own library
// overrides them, and tests put a scripted client in its place.

#include "platform/backend.h"

// A ticket that proves to another service who the player is.
struct steam_ticket {
    bool success = false;
    int handle = -1;
    std::vector<std::uint8_t> bytes = {};
};

class workshop_client;

class steam_client {
public:
    virtual ~steam_client() = default;

    virtual bool initialised() { return false; }  // the Steam client runs and knows this game
    virtual void run_callbacks() {}
    virtual void shutdown() {}

    virtual std::string user_id() { return "0"; }  // decimal
    virtual std::string persona_name() { return {}; }
    virtual bool logged_on() { return false; }
    virtual bool overlay_active() { return false; }
    virtual bool on_steam_deck() { return false; }

    virtual void set_achievement(const std::string&) {}
    virtual bool achievement(const std::string&) { return false; }
    virtual double stat(const std::string&) { return 0; }
    virtual void set_stat(const std::string&, double) {}
    virtual void reset_stats(bool /*achievements_too*/) {}

    virtual bool cloud_enabled_for_account() { return false; }
    virtual bool cloud_enabled_for_game() { return false; }
    virtual bool file_exists(const std::string&) { return false; }
    virtual std::string file_read(const std::string&) { return {}; }
    virtual int file_write(const std::string&, const std::string&) { return 0; }  // above 0: written
    virtual bool file_delete(const std::string&) { return false; }
    virtual cloud_space quota() { return {}; }

    virtual workshop_client* workshop() { return nullptr; }  // see platform/workshop.h

    virtual void input_init() {}
    virtual void input_update() {}
    virtual std::vector<std::uint64_t> controllers() { return {}; }
    virtual int controller_type(std::uint64_t) { return 0; }  // one of the type numbers that Steam Input publishes

    virtual std::uint32_t app_id() { return 0; }
    virtual bool screenshot_requested() { return false; }  // true once for each request
    virtual void add_screenshot(const std::string& /*file*/, int /*width*/, int /*height*/) {}

    virtual void request_auth_ticket() {}
    virtual std::optional<steam_ticket> ticket_response() { return std::nullopt; }  // once for each request, on a later frame
    virtual void cancel_auth_ticket(int /*handle*/) {}

    virtual std::string sequel_page() { return {}; }
    virtual std::string exit_survey() { return {}; }
};

std::unique_ptr<platform_backend> make_steam_backend(std::shared_ptr<steam_client> client);
