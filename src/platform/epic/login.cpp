/*
 * Takes the login through its states and afterwards keeps the Connect user valid. update() starts
 * the login on its first call, ends a step that takes too long and, once ready, lets keep_fresh()
 * renew. Each step sends the next request from the result of the one before, until become_ready()
 * or fail(); a failed login stays failed. Requests are registered in pending_ by await(), and
 * on_async() hands a matching result to its handler, for this class and for others that wait here.
 */
#include "platform/epic/login.h"

#include "core/clock.h"
#include "core/files.h"

#include <cmath>

namespace epic {

namespace {

// Allowed for each pending state, not for the whole login.
constexpr double LOGIN_TIMEOUT_MS = 30'000;
constexpr double CONNECT_REFRESH_FALLBACK_MS = 3'000'000;
constexpr double AUTH_REFRESH_RETRY_MS = 60'000;
constexpr double REFRESH_TIMEOUT_MS = 30'000;
constexpr double retry_seconds = AUTH_REFRESH_RETRY_MS / 1000;
constexpr int not_logged_in = 0;

std::string last_user_path() { return file_root_path(file_root::save) + "epic_last_user.txt"; }
// The id is stored with a closing zero byte, which read_last_user() cuts off again. A text without
// one is taken whole, and an unreadable file gives an empty id.
void write_last_user(const std::string& id) { write_file(last_user_path(), id + '\0'); }

std::string read_last_user()
{
    const std::string text = read_file(last_user_path()).value_or("");
    return text.substr(0, text.find('\0'));
}

}

// The account id is read from args_, not from args, which has been moved from by then. This relies
// on args_ being declared before epic_account_id_. The settings are kept by reference and have to
// outlive the login.
login::login(launcher_options args, client& services, const settings& configured)
    : args_(std::move(args)), services_(services), settings_(configured), epic_account_id_(args_.epicuserid)
{
    // Without an id from the launcher, the account of the last run is assumed, so that its save
    // folder can be used before the login has answered.
    if (epic_account_id_.empty() && (args_.has_epic_portal || args_.epicdev))
        epic_account_id_ = read_last_user();
    if (!epic_account_id_.empty())
        write_last_user(epic_account_id_);
}

void login::update()
{
    constexpr const char* names[] = {"NONE", "AUTH_PENDING", "CONNECT_PENDING", "CREATE_PENDING", "READY", "FAILED"};
    // The state serves as index into the names. The assertion checks only their number, so a
    // reordered enum needs the same order here.
    static_assert(std::size(names) == std::size_t(state::count));
    if (login_state_ == state::none)
        start_login();
    if (!settled() && milliseconds() > state_deadline_)
        fail(join_text({"timeout in ", names[static_cast<int>(login_state_)]}));
    if (ready())
        keep_fresh();
}

void login::shutdown()
{
    // Handlers that still wait are dropped without being called, so a result that arrives during
    // the shutdown reaches none of them.
    pending_.clear();
    for (const int subscription : std::exchange(subscriptions_, {}))
        services_.remove_notification(subscription);
    log("shutdown: eos_shutdown");
    log("shutdown: eos_shutdown result=", services_.shutdown());
}

void login::start_login()
{
    // The code is taken out of args_, which holds an empty password from then on.
    const std::string code = std::exchange(args_.auth_password, {});
    request_id request = 0;
    if (args_.auth_type == "exchangecode" && !code.empty()) {
        log("AUTH_PENDING (exchange-code login)");
        request = services_.auth_login(credential::exchange_code, "", code);
    } else if (args_.epicdev && !settings_.dev_host.empty()) {
        log("AUTH_PENDING (dev login host=", settings_.dev_host, ")");
        request = services_.auth_login(credential::developer, settings_.dev_host, settings_.dev_credential);
    } else {
        return fail("no credentials");
    }
    enter(state::auth_pending, request, auth_login_result, &login::account_answered);
}

// A result that comes after the login has left the state `pending` is ignored.
void login::enter(state pending, request_id identifier, const char* type, void (login::*step)(int, const value&))
{
    // Each step gets a fresh 30 s: one entered at 10,000 ms fails in the first update after
    // 40,000.
    login_state_ = pending;
    state_deadline_ = milliseconds() + LOGIN_TIMEOUT_MS;
    await(identifier, type, [this, pending, step](int status, const value& result) {
        if (login_state_ == pending)
            (this->*step)(status, result);
    });
}

void login::fail(const std::string& reason)
{
    login_state_ = state::failed;
    log("FAILED: ", reason);
}

void login::account_answered(int status, const value& result)
{
    if (status != success)
        return fail(join_text({"auth (", status, ")"}));
    account_id_ = result["account_id"].text();
    // Compared before the empty id is filled in below; afterwards the two would be equal and a
    // first login would not be remembered.
    if (account_id_ != epic_account_id_)
        write_last_user(account_id_);
    if (epic_account_id_.empty())
        epic_account_id_ = account_id_;
    // The save folder can't change any more, so the id known before the login stays. With A from
    // the launcher and B logged in, the run goes on with the saves of A, and may_sync() stays
    // false.
    other_account_ = account_id_ != epic_account_id_;
    if (other_account_)
        log("account ", account_id_, " logged in, but the saves are those of ", epic_account_id_, "; no sync in this run");
    log("CONNECT_PENDING account_id=", account_id_);
    const request_id request = services_.connect_login(services_.copy_auth_token(account_id_));
    enter(state::connect_pending, request, connect_login_result, &login::connect_answered);
}

void login::connect_answered(int status, const value& result)
{
    if (status == success)
        return become_ready(result);
    // An invalid user means that the account has no user for this product yet; it is created, and
    // its result leads to become_ready() as well.
    if (status != invalid_user)
        return fail(join_text({"connect (", status, ")"}));
    log("CREATE_PENDING (invalid user -> create_user)");
    enter(state::create_pending, services_.create_user(), create_user_result, &login::creation_answered);
}

void login::creation_answered(int status, const value& result)
{
    if (status != success)
        return fail(join_text({"create_user (", status, ")"}));
    become_ready(result);
}

void login::become_ready(const value& result)
{
    product_user_id_ = result["local_user_id"].text();
    login_state_ = state::ready;
    // The time until the fallback renewal counts from here. The notices subscribed below can ask
    // for one earlier.
    connect_login_time_ = milliseconds();
    subscriptions_ = {services_.notify_auth_expiration(), services_.notify_login_status()};
    log("connect notifies subscribed (auth_exp=", subscriptions_[0], " login_status=", subscriptions_[1], ")");
    log("READY puid=", product_user_id_);
}

void login::await(request_id identifier, const char* type_prefix, handler on_done)
{
    // An identifier has one handler; registering it again replaces the one before.
    pending_[identifier] = {type_prefix, std::move(on_done)};
}

void login::on_async(const value& result)
{
    const std::string type(result["type"].text());
    // The two notices answer no request, so they are handled before the search for a waiting
    // handler.
    if (type == expiration_notice) {
        log("connect token expiring; re-login");
        return connect_refresh("auth-expiration");
    }
    if (type == login_status_notice) {
        log("connect login status ", result["previous_status"], " -> ", result["current_status"]);
        if (result["current_status"] == value(not_logged_in))
            connect_refresh("login-status-not-logged-in");
        return;
    }
    if (result["status"].is_undefined())
        return;
    const int status = result["status"].whole(no_connection);
    // The final result is still to come, so the handler stays registered.
    if (status == will_retry)
        return log(type, " will retry (sdk)");
    const auto found = pending_.find(result["identifier"].whole(-1));
    // The type is checked along with the identifier, so that a result of another kind with the
    // same number doesn't use up the handler.
    if (found == pending_.end() || !type.starts_with(found->second.type_prefix))
        return report_unmatched(type, result["identifier"]);
    // The handler is taken out before it runs, because it may register further requests in
    // pending_, even under the same identifier.
    const handler on_done = std::move(found->second.on_done);
    pending_.erase(found);
    on_done(status, result);
}

void login::report_unmatched(const std::string& type, const value& identifier)
{
    trace("[platform] epic: unmatched async type=", type, " id=", identifier);
    // The waiting identifiers are listed only for the first unmatched result, to keep the log
    // short.
    if (std::exchange(unmatched_keys_logged_, true))
        return;
    const auto keys = make_ref<array>();
    for (const auto& [waiting, registration] : pending_)
        keys->push(waiting);
    trace("[platform] epic: registry keys=", keys);
}

void login::auth_heal(const std::string& what)
{
    // Several requests can fail over the same expired login. After a healing at 100,000 ms,
    // further calls do nothing until 130,000.
    if (auth_heal_last_ && milliseconds() - *auth_heal_last_ < AUTH_HEAL_DEBOUNCE_MS)
        return;
    auth_heal_last_ = milliseconds();
    log("InvalidAuth on ", what, "; healing (re-login)");
    connect_refresh("invalid-auth:" + what);
}

void login::keep_fresh()
{
    const double now = milliseconds();
    if (refresh_started_at_) {
        // While a re-login is under way, neither the fallback nor a retry is due.
        if (now - *refresh_started_at_ <= REFRESH_TIMEOUT_MS)
            return;
        log("connect re-login timed out; retry in 60 s");
        refresh_started_at_.reset();
        refresh_retry_at_ = now + AUTH_REFRESH_RETRY_MS;
    }
    // The fallback holds back while a retry is planned; otherwise it would fire in every update
    // after a failure. With a login at 1,000,000 ms it is due at 4,000,000; if that attempt fails
    // at 4,000,500, the next follows at 4,060,500.
    if (!refresh_retry_at_ && now - connect_login_time_ >= CONNECT_REFRESH_FALLBACK_MS) {
        connect_refresh("fallback-50min");
    } else if (refresh_retry_at_ && now >= *refresh_retry_at_) {
        // Cleared before the call, because connect_refresh() may set a new retry time, which must
        // remain.
        refresh_retry_at_.reset();
        connect_refresh("retry");
    }
}

void login::connect_refresh(const std::string& reason)
{
    // Notices, healing, fallback and retry all come through here, and one re-login at a time
    // serves them all.
    if (refresh_started_at_ || !ready())
        return;
    if (account_id_.empty())
        return log("refresh skipped: no account_id (", reason, ")");
    const double now = milliseconds();
    // Counted from the previous attempt, whether or not it succeeded: 150,000 ms give 2.
    const value minutes = last_relogin_time_ ? value(std::floor((now - *last_relogin_time_) / 60'000)) : value("n/a");
    last_relogin_time_ = now;
    log("connect re-login #", ++refresh_count_, " via ", reason, "; mins since previous=", minutes);
    const std::string access_token = services_.copy_auth_token(account_id_);
    // Without a token nothing is sent, so no result would come; the retry is planned here instead.
    if (access_token.empty()) {
        refresh_retry_at_ = now + AUTH_REFRESH_RETRY_MS;
        return log("refresh: auth token copy empty; retry in ", retry_seconds, "s");
    }
    refresh_started_at_ = now;
    await(services_.connect_login(access_token), connect_login_result, std::bind_front(&login::refresh_answered, this));
}

void login::refresh_answered(int status, const value& result)
{
    // keep_fresh() has given this attempt up and planned another.
    if (!refresh_started_at_)
        return log("late refresh callback ignored");
    refresh_started_at_.reset();
    if (status != success) {
        refresh_retry_at_ = milliseconds() + AUTH_REFRESH_RETRY_MS;
        return log("connect re-login failed (", status, "); retry in ", retry_seconds, "s");
    }
    const std::string user(result["local_user_id"].text());
    log("connect re-login ok, puid unchanged=", user == product_user_id_);
    // An empty id in the result must not replace the one that requests are made with.
    if (!user.empty())
        product_user_id_ = user;
    connect_login_time_ = milliseconds();
    refresh_retry_at_.reset();
    // Called without a check: on_renewed has to be assigned by then, as an empty std::function
    // throws.
    on_renewed();
}

}
