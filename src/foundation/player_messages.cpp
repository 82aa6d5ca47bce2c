/*
 * Holds two separate lines of texts for the player. Messages go to the box function, or wait until
 * one is set. Warnings stay in their own deque until the caller, having shown the front one,
 * removes it.
 */
#include "foundation/player_messages.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"

#include <deque>
#include <utility>
#include <vector>

namespace {

struct {
    std::function<void(const std::string&)> box;
    std::vector<std::string> waiting;
} messages;

run_state<std::deque<std::string>> warnings;

}

void set_player_message_box(std::function<void(const std::string&)> show)
{
    messages.box = std::move(show);
    if (messages.box)
        for (const std::string& message : std::exchange(messages.waiting, {}))
            messages.box(message);
}

void tell_player(const std::string& english)
{
    if (messages.box)
        return messages.box(english);
    trace("Message: ", english);
    messages.waiting.push_back(english);
}

void warn_player(const std::string& english, bool at_once)
{
    trace("Warning for the player: ", english);
    // A warning that already waits keeps its place, even with `at_once`.
    if (!contains(*warnings, english))
        warnings->insert(at_once ? warnings->begin() : warnings->end(), english);
}

void take_back_warning(const std::string& english) { std::erase(*warnings, english); }
const std::string* oldest_warning() { return warnings->empty() ? nullptr : &warnings->front(); }
void oldest_warning_was_shown() { warnings->pop_front(); }
