/*
 * Signs in to the message service step by step and logs the last message it returns. start() asks
 * Steam for a ticket, on_begin_step() polls for it, and hear() goes from one reply to the next:
 * verification, session, messages. Each request waits for a good reply to the one before, so a
 * failure ends the chain. Unless lootlocker_switch_on() has been called, start() returns at once
 * and only on_game_end() has work to do.
 */
#include "online/messages_client.h"

#include "core/json.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/text.h"
#include "foundation/settings.h"
#include "platform/platform.h"

#include <algorithm>
#include <bit>

namespace {

constexpr int frames_until_next_try = 600;
constexpr int status_ok = 200;
constexpr std::string_view reported_version = "0.0.0.1";

struct clients {
    bool switched_on = false;
    handle<LootLocker> first;
};
run_state<clients> state;

constinit kind_ref client_kind{"LootLocker"};

}

void LootLocker::on_create()
{
    // The role passes on only when its holder is gone: a second client leaves a living first one
    // in place.
    if (!state->first.living())
        state->first = *this;
    start();
}

void LootLocker::on_timer(int) { start(); }

void LootLocker::start()
{
    if (!state->switched_on)
        return;
    steam_client* const store = platform_steam();
    // While Steam or the network is missing, the timer brings control back here through on_timer()
    // every 600 frames.
    if (!store || !network_connected())
        return set_timer(0, frames_until_next_try);
    lootlocker_initialized = true;
    settings_ = read_online_settings();
    api_base_ = "https://" + settings_.messages_domain_key + "." + settings_.messages_host;
    store->request_auth_ticket();
    waits_for_ticket_ = true;
}

void LootLocker::on_begin_step()
{
    if (!lootlocker_initialized)
        return;
    if (waits_for_ticket_)
        verify_ticket();
    for (const http_event& event : http_events())
        if (event.id == verify_request_ || event.id == session_request_ || event.id == messages_request_)
            hear(event);
}

void LootLocker::verify_ticket()
{
    const std::optional<steam_ticket> ticket = platform_steam()->ticket_response();
    if (!ticket)
        return;
    // Cleared before the result is tested, so a refused ticket ends the sign-in instead of being
    // polled again.
    waits_for_ticket_ = false;
    if (!ticket->success)
        return;
    ticket_handle_ = ticket->handle;
    // Two digits for each byte keep the bytes apart: 10 becomes "0A", where a bare "A" would shift
    // all that follows.
    for (const std::uint8_t byte : ticket->bytes)
        ticket_text_ += dec_to_hex(byte, 2);
    verify_request_ = post("/game/v1/player/verify",
        ref<record>(new record{{"key", settings_.messages_game_key}, {"platform", "steam"}, {"token", ticket_text_}}));
}

void LootLocker::hear(const http_event& event)
{
    if (event.status != http_status::complete)
        return trace("LootLocker failed async, error: ", static_cast<int>(event.status));
    // Stored before the code is tested, so `data` also holds the body of a refused request.
    data = json_parse(event.text).content;
    if (event.code != status_ok)
        return trace(without_secrets(event.text));

    if (event.id == verify_request_) {
        open_session();
    } else if (event.id == session_request_) {
        session_data = data;
        token_ = data["session_token"].text();
        message_update();
    } else {
        trace(without_secrets(event.text));
        // Only the last entry is logged, so of three messages the one at index 2; an empty list
        // logs none.
        if (const value messages = data["messages"]; messages.size() > 0)
            trace(without_secrets(to_text(messages.at(messages.size() - 1)["body"])));
    }
}

void LootLocker::open_session()
{
    session_request_ = post("/game/v2/session",
        ref<record>(new record{{"game_key", settings_.messages_game_key}, {"platform", "steam"},
            {"player_identifier", platform_user_id()}, {"game_version", reported_version}}));
}

void LootLocker::message_update()
{
    if (lootlocker_initialized)
        messages_request_ =
            http_get(api_base_ + "/game/v1/messages", {{"Content-Type", "application/json"}, {"x-session-token", token_}});
}

int LootLocker::post(std::string_view path, const ref<record>& body) const
{
    return http_post(api_base_ + std::string(path), json_write_compact(body));
}

// Replaces keys and tickets in a text for the log, because a server may quote the request in its reply.
std::string LootLocker::without_secrets(std::string text) const
{
    for (const std::string* secret : {&settings_.messages_game_key, &ticket_text_, &token_})
        if (!secret->empty())
            text = replace_all(text, *secret, "<redacted>");
    return text;
}

void LootLocker::cancel_ticket()
{
    // The exchange leaves -1 behind, so a second call doesn't cancel the same ticket again.
    if (ticket_handle_ >= 0)
        platform_steam()->cancel_auth_ticket(std::exchange(ticket_handle_, -1));
}

// The first client cancels the tickets of all clients, because that is no longer possible after it has shut down the store.
void LootLocker::on_game_end()
{
    if (this != lootLockerSingleton() || !platform_is(platform_kind::steam))
        return;
    for (instance& client : each(client_kind))
        static_cast<LootLocker&>(client).cancel_ticket();
    platform_shutdown();
}

void setup_lootlocker()
{
    if (platform_ready() && settings_get(setting::collect_data))
        trace("Init: Setting up LootLocker");
    create(client_kind, {});
}

LootLocker* lootLockerSingleton() { return state->first.living(); }
void lootlocker_switch_on() { state->switched_on = true; }

std::string dec_to_hex(std::int64_t number, int digits)
{
    // Finds the fewest digits that still show the sign bit. For -16, ~number is 15, which takes 4
    // bits, or 5 with the sign, so (5 + 3) / 4 gives 2 digits and the text is "F0".
    if (number < 0) {
        const int bits_with_sign = static_cast<int>(std::bit_width(static_cast<std::uint64_t>(~number))) + 1;
        digits = std::max(digits, (bits_with_sign + 3) / 4);
    }
    std::string text;
    // The shift keeps a negative number negative, so there only `digits` ends the loop. A positive
    // number may outlast `digits`: 255 with one digit still gives "FF".
    for (; digits > 0 || number > 0; --digits) {
        text.insert(text.begin(), "0123456789ABCDEF"[number & 15]);
        number >>= 4;
    }
    return text;
}
