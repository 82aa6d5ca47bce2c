#pragma once
// The login to Epic: first the account, then its user for this product ("Connect"), which is renewed for as long as the game
// runs. Every result of the services passes through here on its way to the handler that waits for it.

#include "core/log.h"
#include "platform/epic.h"

#include <map>

namespace epic {

template <typename... Parts> void log(const Parts&... parts) { platform_log(join_text({"[platform] epic: ", value(parts)...})); }

// From "epic.json" in the save area; the game has none of them built in.
struct settings {
    std::string dev_host, dev_credential;  // of the developer authentication tool
    std::string sequel_page, exit_survey;
};

class login {
public:
    using handler = std::function<void(int status, const value& result)>;
    static constexpr double AUTH_HEAL_DEBOUNCE_MS = 30'000;

    login(launcher_options args, client& services, const settings& configured);

    std::function<void()> on_renewed;  // after each successful re-login

    bool ready() const { return login_state_ == state::ready; }
    bool settled() const { return ready() || login_state_ == state::failed; }
    // Nothing is exchanged with an account other than the one whose save folder is in use.
    bool may_sync() const { return ready() && !other_account_; }
    const std::string& epic_account_id() const { return epic_account_id_; }
    const std::string& product_user_id() const { return product_user_id_; }
    const std::string& user_name() const { return args_.epicusername; }

    void update();
    void shutdown();
    void await(request_id identifier, const char* type_prefix, handler on_done);
    void on_async(const value& result);
    void auth_heal(const std::string& what);  // logs in again after an invalid-auth answer, at most once in 30 s

private:
    enum class state { none, auth_pending, connect_pending, create_pending, ready, failed, count };
    struct async_registration {
        std::string type_prefix;
        handler on_done;
    };

    void start_login();
    void enter(state pending, request_id identifier, const char* type, void (login::*step)(int, const value&));
    void fail(const std::string& reason);
    void account_answered(int status, const value& result);
    void connect_answered(int status, const value& result);
    void creation_answered(int status, const value& result);
    void become_ready(const value& result);
    void connect_refresh(const std::string& reason);
    void refresh_answered(int status, const value& result);
    void keep_fresh();
    void report_unmatched(const std::string& type, const value& identifier);

    launcher_options args_;
    client& services_;
    const settings& settings_;

    std::string epic_account_id_;  // known before the login: it names the save folder
    std::string account_id_;       // the account that has logged in
    std::string product_user_id_;
    bool other_account_ = false;
    state login_state_ = state::none;
    double state_deadline_ = 0;

    std::map<request_id, async_registration> pending_;
    bool unmatched_keys_logged_ = false;
    std::vector<int> subscriptions_;

    double connect_login_time_ = 0;
    std::optional<double> refresh_started_at_;  // while a re-login waits for its result
    std::optional<double> refresh_retry_at_, last_relogin_time_, auth_heal_last_;
    int refresh_count_ = 0;
};

}
