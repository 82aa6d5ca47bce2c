#pragma once
// The interface that each store's backend implements. The game never uses a backend directly, only the functions of
// platform/platform.h.

#include "core/value.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class platform_kind { none = 0, steam = 1, epic = 2 };

// One operation on a cloud file. It may be done when the call returns, or frames later.
struct PlatformCloudRequest {
    int id = 0;
    std::string op;    // "exists", "read", "write" or "delete"
    std::string name;  // the bare file name
    bool done = false;
    bool ok = false;
    bool exists = false;  // the answer to "exists"
    std::string text;     // the file's content, to be written or as it was read
    std::string error;
    std::function<void(PlatformCloudRequest&)> on_done;  // called only when the request was not done at once

    void finish(bool success, std::string reason = {})
    {
        ok = success;
        error = std::move(reason);
        done = true;
    }
};

using cloud_request = std::shared_ptr<PlatformCloudRequest>;

struct cloud_space {
    double total = 0, free = 0;
};  // bytes

enum class gamepad_family { xbox = 0, playstation = 1, nintendo = 2 };

struct controller_type_record {
    gamepad_family family = gamepad_family::xbox;
    bool is_steam_deck = false;
    std::vector<std::uint64_t> handles = {};  // Steam's numbers of the connected gamepads; empty without Steam
};

// The functions that have a body here answer as in a run without a store.
class platform_backend {
public:
    virtual ~platform_backend() = default;

    virtual platform_kind kind() const = 0;
    virtual void update() = 0;  // once a frame
    virtual void shutdown() = 0;
    virtual bool ready() { return false; }  // logged in and usable
    virtual std::string user_id() { return "offline"; }
    virtual std::string persona_name() { return "Unknown"; }

    virtual bool achievements_available() { return false; }
    virtual void achievement_unlock(const std::string& id) = 0;
    virtual bool achievement_is_unlocked(const std::string&) { return false; }
    virtual std::string achievement_id(const std::string& id) { return id; }
    virtual void stat_increment(const std::string& name, double amount) = 0;
    virtual void debug_reset_stats() = 0;
    virtual void debug_reset_stats_and_achievements() = 0;

    // Each of these carries out the request and marks it done, at once or on a later frame.
    virtual bool cloud_available() { return false; }
    virtual void cloud_exists(const cloud_request& request) = 0;
    virtual void cloud_read(const cloud_request& request) = 0;
    virtual void cloud_write(const cloud_request& request) = 0;
    virtual void cloud_delete(const cloud_request& request) = 0;
    virtual std::optional<cloud_space> cloud_quota() { return std::nullopt; }

    virtual bool overlay_active() { return false; }
    virtual bool user_logged_on() { return false; }
    virtual bool is_steam_deck() { return false; }
    virtual bool ugc_available() { return false; }
    virtual bool news_available() { return false; }
    virtual bool input_available() { return false; }
    virtual void input_init() = 0;
    virtual controller_type_record controller_type() = 0;
    virtual std::string store_url_mv2() { return {}; }  // the sequel's page in the store
    virtual std::string survey_url() { return {}; }     // offered when the player quits

    virtual bool login_settled() { return true; }         // the login has succeeded or failed
    virtual std::string product_user_id() { return {}; }  // Epic's id of the player in this game
    virtual void flush() {}                               // sends what is pending
    virtual void on_async(const value&) {}                // a store's callback, as a record
};

gamepad_family gamepad_family_from_description(std::string_view description);

std::unique_ptr<platform_backend> make_null_backend();
