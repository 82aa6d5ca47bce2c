#include "engine/graphics/recording.h"

#include "engine/graphics/graphics.h"
#include "engine/graphics/shaders.h"

namespace {

struct recording_state {
    std::vector<drawn> calls;
};

recording_state& draw_log()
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
    draw_log().calls.push_back(std::move(call));
}

const std::vector<drawn>& recorded() { return draw_log().calls; }
void forget_recorded() { draw_log().calls.clear(); }

bool was_drawn(std::string_view name)
{
    return std::any_of(draw_log().calls.begin(), draw_log().calls.end(), [&](const drawn& call) { return call.name == name; });
}
