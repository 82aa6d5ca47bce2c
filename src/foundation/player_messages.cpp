#include "foundation/player_messages.h"

#include "core/log.h"

#include <utility>
#include <vector>

namespace {

struct {
    std::function<void(const std::string&)> box;
    std::vector<std::string> waiting;
} state;

}

void set_player_message_box(std::function<void(const std::string&)> show)
{
    state.box = std::move(show);
    if (state.box)
        for (const std::string& message : std::exchange(state.waiting, {}))
            state.box(message);
}

void tell_player(const std::string& english)
{
    if (state.box)
        return state.box(english);
    trace("Message: ", english);
    state.waiting.push_back(english);
}
