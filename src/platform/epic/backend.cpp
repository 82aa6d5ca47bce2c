/*
 * Implements the platform interface for Epic by handing the work to three parts: `login_`,
 * `progress_` for achievements and statistics, and `cloud_` for files. All three share one client,
 * and the latter two are also given the login. Once a frame update() feeds the client's results to
 * the login and then lets each part go on. The client's own refuse() is defined here as well, so
 * that requests without a real service still get an answer.
 */
#include "platform/epic.h"

#include "core/files.h"
#include "core/json.h"
#include "platform/epic/cloud.h"
#include "platform/epic/progress.h"

namespace {

epic::settings read_settings()
{
    const value file = json_read(file_root_path(file_root::save) + "epic.json").content;
    const auto text = [&](const char* name) { return std::string(file[name].text()); };
    // Filled by position, so the order must follow the fields of epic::settings.
    return {text("dev_host"), text("dev_credential"), text("sequel_page"), text("exit_survey")};
}

class PlatformBackendEpic final : public platform_backend {
public:
    PlatformBackendEpic(launcher_options args, std::shared_ptr<epic::client> client)
        : client_(std::move(client)), login_(std::move(args), *client_, settings_)
    {
        // Set in the body, when `progress_` exists too; it is declared after `login_` and so is
        // built later.
        login_.on_renewed = [this] { progress_.replay_unlocks(); };
    }

    platform_kind kind() const override { return platform_kind::epic; }

    void update() override
    {
        // After shutdown() the client is no longer ticked and no part is updated.
        if (shut_down_)
            return;
        // Results come first, so the parts below already work with the login state of this frame.
        for (const value& result : client_->tick())
            on_async(result);
        login_.update();
        progress_.update();
        cloud_.pump();
    }

    void flush() override
    {
        progress_.flush();
        cloud_.flush();
    }

    // Achievements and statistics may have changed since `flush`, so they are saved here once more.
    void shutdown() override
    {
        shut_down_ = true;
        // Saved while the login is still up, before the next line shuts it down.
        progress_.save_if_dirty();
        login_.shutdown();
    }

    void on_async(const value& result) override { login_.on_async(result); }
    bool ready() override { return login_.ready(); }
    bool login_settled() override { return login_.settled(); }
    bool user_logged_on() override { return ready(); }
    std::string product_user_id() override { return login_.product_user_id(); }
    std::string user_id() override { return login_.epic_account_id().empty() ? "offline" : login_.epic_account_id(); }
    std::string persona_name() override { return login_.user_name().empty() ? "Epic User" : login_.user_name(); }

    // True even before the login has succeeded, unlike cloud_available(), which asks the login.
    bool achievements_available() override { return true; }
    void achievement_unlock(const std::string& id) override { progress_.unlock(id); }
    bool achievement_is_unlocked(const std::string& id) override { return progress_.is_unlocked(id); }
    void stat_increment(const std::string& name, double amount) override { progress_.increment(name, amount); }
    void debug_reset_stats() override { progress_.reset(false); }
    void debug_reset_stats_and_achievements() override { progress_.reset(true); }

    bool cloud_available() override { return login_.may_sync(); }
    void cloud_exists(const cloud_request& request) override { cloud_.exists(request); }
    void cloud_read(const cloud_request& request) override { cloud_.read(request); }
    void cloud_write(const cloud_request& request) override { cloud_.write(request); }
    void cloud_delete(const cloud_request& request) override { cloud_.remove(request); }

    void input_init() override
    {
        // The exchange returns the old flag, so only the first call writes to the log.
        if (!std::exchange(input_logged_, true))
            trace("[platform] epic: input_init no-op (not wired)");
    }

    controller_type_record controller_type() override { return without_store_->controller_type(); }
    std::string store_url_mv2() override { return settings_.sequel_page; }
    std::string survey_url() override { return settings_.exit_survey; }

private:
    // The order of these members matters. `client_` and `settings_` must exist before `login_`,
    // which takes both, and `login_` before `progress_` and `cloud_`. Destruction runs the other
    // way, so the client is released after the parts that use it.
    std::shared_ptr<epic::client> client_;
    epic::settings settings_ = read_settings();
    epic::login login_;
    epic::progress progress_{login_, *client_};
    epic::cloud cloud_{login_, *client_};
    std::unique_ptr<platform_backend> without_store_ = make_null_backend();
    bool shut_down_ = false, input_logged_ = false;
};

}

// Queues a failed result instead of reporting it at once, so the caller has the identifier before
// the result arrives. The first refusal returns 1, and the next tick() hands over a record with
// identifier 1 and the status `no_connection`, then leaves the queue empty.
epic::request_id epic::client::refuse(const char* type)
{
    const auto result = make_ref<record>();
    result->set("type", type);
    result->set("identifier", ++last_refused_);
    result->set("status", static_cast<int>(no_connection));
    refusals_.emplace_back(result);
    return last_refused_;
}

std::unique_ptr<platform_backend> make_epic_backend(launcher_options options, std::shared_ptr<epic::client> client)
{
    return std::make_unique<PlatformBackendEpic>(std::move(options), std::move(client));
}
