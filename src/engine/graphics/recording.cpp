/*
 * Keeps one list of draw calls for the whole program, each completed with the depth, blending,
 * shader and target in force when it is recorded.
 */
#include "engine/graphics/recording.h"

#include "core/find.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/shaders.h"

namespace {

std::vector<drawn>& draw_calls()
{
    static std::vector<drawn> calls;
    return calls;
}

}

void record_drawing(bool on)
{
    // Switching off empties the list too, so recorded() has to be read before.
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
    draw_calls().push_back(std::move(call));
}

const std::vector<drawn>& recorded() { return draw_calls(); }
void forget_recorded() { draw_calls().clear(); }

bool was_drawn(std::string_view name) { return contains(draw_calls(), name, &drawn::name); }
