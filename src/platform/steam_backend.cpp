/*
 * Connects the platform's interface to a steam_client. Most of it is plain forwarding; the rest
 * turns the client's immediate answers into finished cloud requests, adds to statistics that the
 * client can only read and set, and maps controller type numbers to families. The client's
 * callbacks run in update, so it has to be called regularly.
 */
#include "platform/steam.h"

#include "core/log.h"

namespace {

// family_of has no case for this number, so a Steam Deck gets the Xbox family and is told apart by
// the flag in its record.
constexpr int type_steam_deck = 14;

// By the controller types that Steam Input publishes; all others look like an Xbox pad.
gamepad_family family_of(int type)
{
    switch (type) {
    case 5:
    case 12:
    case 13: return gamepad_family::playstation;
    case 8:
    case 9:
    case 10: return gamepad_family::nintendo;
    default: return gamepad_family::xbox;
    }
}

// Has no state of its own: every answer comes from the client. Cloud requests are done when the call returns.
class PlatformBackendSteam final : public platform_backend {
public:
    explicit PlatformBackendSteam(std::shared_ptr<steam_client> client) : client_(std::move(client)) {}

    platform_kind kind() const override { return platform_kind::steam; }
    void update() override { client_->run_callbacks(); }
    void shutdown() override { client_->shutdown(); }
    bool ready() override { return client_->initialised(); }
    std::string user_id() override { return client_->user_id(); }
    std::string persona_name() override { return ready() ? client_->persona_name() : "Unknown"; }

    bool achievements_available() override { return true; }
    void achievement_unlock(const std::string& id) override { client_->set_achievement(id); }
    bool achievement_is_unlocked(const std::string& id) override { return client_->achievement(id); }
    void stat_increment(const std::string& name, double amount) override
    {
        // The client has no call for adding, so the total is read and written back: a stat of 3
        // raised by 1 is set to 4.
        client_->set_stat(name, client_->stat(name) + amount);
        trace("Steam stat incremented: ", name);
    }
    void debug_reset_stats() override { client_->reset_stats(false); }
    void debug_reset_stats_and_achievements() override { client_->reset_stats(true); }

    // Steam has one cloud switch for the account and another for the game, and either can turn it
    // off.
    bool cloud_available() override { return client_->cloud_enabled_for_account() && client_->cloud_enabled_for_game(); }
    void cloud_exists(const cloud_request& request) override
    {
        request->exists = client_->file_exists(request->name);
        request->finish(true);
    }
    void cloud_read(const cloud_request& request) override
    {
        // Asked first because an empty text from file_read couldn't tell a missing file from an
        // empty one.
        if (!client_->file_exists(request->name))
            return request->finish(false, "missing");
        request->text = client_->file_read(request->name);
        request->finish(true);
    }
    void cloud_write(const cloud_request& request) override
    {
        // Only an answer above 0 means written; a 0 fails the request with "steam_file_write=0",
        // so the code reaches the caller.
        const int answer = client_->file_write(request->name, request->text);
        request->finish(answer > 0, answer > 0 ? "" : "steam_file_write=" + std::to_string(answer));
    }
    // A failed deletion carries no reason, unlike a failed read or write.
    void cloud_delete(const cloud_request& request) override { request->finish(client_->file_delete(request->name)); }
    std::optional<cloud_space> cloud_quota() override { return client_->quota(); }

    bool overlay_active() override { return client_->overlay_active(); }
    bool user_logged_on() override { return client_->logged_on(); }
    bool is_steam_deck() override { return client_->on_steam_deck(); }
    bool ugc_available() override { return true; }
    bool news_available() override { return true; }
    bool input_available() override { return true; }
    void input_init() override { client_->input_init(); }

    // The last controller in the client's list decides.
    controller_type_record controller_type() override
    {
        // Comes before the list is read, so that the answer rests on the client's current input
        // state.
        client_->input_update();
        controller_type_record answer{.handles = client_->controllers()};
        // Without a controller the record keeps its default family, and back() must not be called
        // on an empty list.
        if (answer.handles.empty())
            return answer;
        const int type = client_->controller_type(answer.handles.back());
        answer.family = family_of(type);
        answer.is_steam_deck = type == type_steam_deck;
        return answer;
    }

    std::string store_url_mv2() override { return client_->sequel_page(); }
    std::string survey_url() override { return client_->exit_survey(); }

private:
    std::shared_ptr<steam_client> client_;
};

}

std::unique_ptr<platform_backend> make_steam_backend(std::shared_ptr<steam_client> client)
{
    // The client is shared: platform_state keeps its own pointer, which platform_steam gives to
    // callers that need more than this interface.
    return std::make_unique<PlatformBackendSteam>(std::move(client));
}
