#pragma once
// The client of the service for online messages. It signs in with Steam's ticket, opens a session and fetches the messages. It
// is switched off: all that it does at present is to shut Steam down when the game ends.

#include "engine/system/http.h"
#include "engine/world/instance.h"
#include "online/online_settings.h"

#include <cstdint>
#include <string>

class LootLocker final : public instance {
public:
    void on_create() override;
    void on_timer(int) override;
    void on_begin_step() override;
    void on_game_end() override;

    void message_update();  // asks for the messages of the open session

    bool lootlocker_initialized = false;
    value data = make_ref<record>();  // the last reply
    value session_data = make_ref<record>();

private:
    void start();
    void verify_ticket();
    void hear(const http_event& event);
    void open_session();
    int post(std::string_view path, const ref<record>& body) const;
    void cancel_ticket();
    std::string without_secrets(std::string text) const;

    online_settings settings_;
    std::string api_base_, token_, ticket_text_;
    bool waits_for_ticket_ = false;
    int ticket_handle_ = -1;
    int verify_request_ = -1, session_request_ = -1, messages_request_ = -1;
};

void setup_lootlocker();            // creates a client, also when there is one already
LootLocker* lootLockerSingleton();  // the client that was created first

// Switches on all clients that are created after this call, until the game is started up again. The game never calls it.
void lootlocker_switch_on();

// Writes a number in upper-case hexadecimal, with at least `digits` digits. A negative one is written as its two's complement.
std::string dec_to_hex(std::int64_t number, int digits = 1);
