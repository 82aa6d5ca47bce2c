#include "core/lifetime.h"

#include <array>
#include <vector>

namespace {

struct living_state {
    void* state;
    void (*drop)(void* state);
};

std::vector<living_state>& living(lifetime span)
{
    static std::array<std::vector<living_state>, 3> all;
    return all[static_cast<int>(span)];
}

}

void drop_at_end_of(lifetime span, void* state, void (*drop)(void* state)) { living(span).push_back({state, drop}); }

void drop_state(lifetime ended)
{
    if (ended == lifetime::run) {
        drop_state(lifetime::room);
        drop_state(lifetime::slot);
    }
    // One by one, since a destructor may use other state and so make it again.
    for (std::vector<living_state>& list = living(ended); !list.empty();) {
        const living_state last = list.back();
        list.pop_back();
        last.drop(last.state);
    }
}
