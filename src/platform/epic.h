#pragma once
// Epic's online services as we need them. The functions here answer as if the services were out of reach; a build with the
// store's own library overrides them, and tests put a scripted client in its place.
//
// A request returns an identifier at once. Its result comes with a later tick, as a record with that "identifier", a "status" and
// the "type" named beside the request.

#include "platform/platform.h"

#include <utility>

namespace epic {

enum status { success = 0, no_connection = 1, invalid_user = 3, invalid_auth = 4, not_found = 18, will_retry = 19 };
enum class credential { exchange_code = 1, developer = 4 };

using request_id = int;
constexpr request_id busy = -2;  // returned by read_file and write_file when they can't begin now

constexpr const char* auth_login_result = "eos_auth_login";            // with "account_id"
constexpr const char* connect_login_result = "eos_connect_login";      // with "local_user_id"
constexpr const char* create_user_result = "eos_connect_create_user";  // with "local_user_id"
constexpr const char* expiration_notice = "eos_connect_add_notify_auth_expiration";
constexpr const char* login_status_notice = "eos_connect_add_notify_login_status_changed";  // "previous_status", "current_status"
constexpr const char* ingest_stat_result = "eos_stats_ingest_stat";
constexpr const char* query_stats_result = "eos_stats_query_stats";
constexpr const char* definitions_result = "eos_achievements_query_definitions";
constexpr const char* player_achievements_result = "eos_achievements_query_player_achievements";
constexpr const char* unlock_result = "eos_achievements_unlock_achievement";
constexpr const char* query_file_result = "eos_player_data_storage_query_file";
constexpr const char* read_file_result = "eos_player_data_storage_read_file";
constexpr const char* write_file_result = "eos_player_data_storage_write_file";
constexpr const char* delete_file_result = "eos_player_data_storage_delete_file";

class client {
public:
    using text = const std::string&;

    virtual ~client() = default;

    virtual std::vector<value> tick() { return std::exchange(refusals_, {}); }  // results and notices that have come
    virtual int shutdown() { return success; }

    // The account login asks for the basic profile only; the Connect login presents the account's token.
    virtual request_id auth_login(credential, text /*id*/, text /*token*/) { return refuse(auth_login_result); }
    virtual std::string copy_auth_token(text /*account*/) { return {}; }
    virtual request_id connect_login(text /*token*/) { return refuse(connect_login_result); }
    virtual request_id create_user() { return refuse(create_user_result); }
    virtual int notify_auth_expiration() { return -1; }
    virtual int notify_login_status() { return -1; }
    virtual void remove_notification(int /*subscription*/) {}

    // The functions copy_... return what the last query of their kind has fetched.
    virtual request_id ingest_stat(text /*user*/, text /*name*/, double /*total*/) { return refuse(ingest_stat_result); }
    virtual request_id query_stats(text /*user*/) { return refuse(query_stats_result); }
    virtual std::optional<double> copy_stat(text /*user*/, text /*name*/) { return std::nullopt; }
    virtual request_id query_definitions(text /*user*/) { return refuse(definitions_result); }
    virtual std::vector<std::string> copy_definitions() { return {}; }  // the achievements' ids
    virtual request_id query_player_achievements(text /*user*/) { return refuse(player_achievements_result); }
    virtual std::optional<double> copy_unlock_time(text /*user*/, text /*id*/) { return std::nullopt; }  // none while locked
    virtual request_id unlock_achievement(text /*user*/, text /*id*/) { return refuse(unlock_result); }

    // The content of a transferred file is read from, or written to, the file at `path` on this machine.
    virtual request_id query_file(text /*user*/, text /*name*/) { return refuse(query_file_result); }
    virtual request_id read_file(text /*user*/, text /*name*/, text /*path*/) { return refuse(read_file_result); }
    virtual request_id write_file(text /*user*/, text /*name*/, text /*path*/) { return refuse(write_file_result); }
    virtual request_id delete_file(text /*user*/, text /*name*/) { return refuse(delete_file_result); }
    virtual void cancel_transfer(text /*name*/) {}

private:
    request_id refuse(const char* type);

    std::vector<value> refusals_;
    request_id last_refused_ = 0;
};

}

std::unique_ptr<platform_backend> make_epic_backend(launcher_options options, std::shared_ptr<epic::client> client);
