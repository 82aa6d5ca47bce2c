#pragma once
// The client of an analytics service. The game never starts it, so nothing is collected. It only calls `game_quits` at the end.

#include <memory>
#include <string>
#include <string_view>

// The functions of this class do nothing. A build with the service's own library overrides them.
class analytics_client {
public:
    virtual ~analytics_client() = default;

    virtual void set_logging(bool /*informational*/, bool /*verbose*/) {}
    virtual void set_build(const std::string& /*version*/) {}
    virtual void start(const std::string& /*game_key*/, const std::string& /*secret_key*/) {}
    virtual void game_quits() {}
};

void analytics_set_client(std::shared_ptr<analytics_client> client);  // stays in use until the game is started up again

void analytics_setup();       // starts the client, if the player has agreed to share statistics
void analytics_game_quits();  // tells the client, but only at the first call
