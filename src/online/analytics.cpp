/*
 * Holds the analytics client and passes it the start, which needs the player's consent, and the
 * end of the game.
 */
#include "online/analytics.h"

#include "core/lifetime.h"
#include "foundation/settings.h"
#include "game_ui/game_version.h"
#include "online/online_settings.h"

#include <utility>

namespace {

struct analytics_state {
    // A client exists from the start, so the functions below call it without a test for null.
    std::shared_ptr<analytics_client> client = std::make_shared<analytics_client>();
    bool told_of_quit = false;
};
run_state<analytics_state> analytics;

}

void analytics_set_client(std::shared_ptr<analytics_client> client) { analytics->client = std::move(client); }

void analytics_setup()
{
    if (!settings_get(setting::collect_data))
        return;
    const online_settings keys = read_online_settings();
    analytics->client->set_logging(true, true);
    analytics->client->set_build(game_version());
    analytics->client->start(keys.analytics_game_key, keys.analytics_secret_key);
}

void analytics_game_quits()
{
    // The mark is set before the client is called, so later calls do nothing.
    if (!std::exchange(analytics->told_of_quit, true))
        analytics->client->game_quits();
}
