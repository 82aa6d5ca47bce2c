#include "engine/graphics/recording.h"

#include "engine/graphics/graphics.h"
#include "engine/graphics/shaders.h"

namespace {

struct recording_state {
    std::vector<drawn> calls;
};

recording_state& state()
{
    static recording_state s;
    return s;
}

}

void record_drawing(bool on)
{
    recording_switch() = on;
    forget_recorded();
}

void record_draw(drawn call)
{
    const draw_state& now = drawing();
    call.depth = now.depth;
    call.blending = now.blending;
    call.shader = current_shader();
    call.target = current_canvas().surface;
    state().calls.push_back(std::move(call));
}

const std::vector<drawn>& recorded() { return state().calls; }
void forget_recorded() { state().calls.clear(); }

bool was_drawn(std::string_view name)
{
    return std::any_of(state().calls.begin(), state().calls.end(), [&](const drawn& call) { return call.name == name; });
}
