/*
 * Holds the current colour numbers of the room and moves them to their targets. A change only sets
 * up a transition; `pp_update` has to run once a frame to carry it on. Table, set and `pp` share
 * one index, so the rows must keep the order of the enum.
 */
#include "environment/light/colour_parameters.h"

#include "core/lifetime.h"

#include <algorithm>

namespace {

// clang-format off
constexpr pp_facts facts[pp_count] = {
    {"u_contrast_r", 1}, {"u_contrast_g", 1}, {"u_contrast_b", 1}, {"u_saturation", 1}, {"u_brightness", 1},
    {"u_amount_dark", 0}, {"u_amount_light", 1},
    {"u_threshold_highlight", 0.4}, {"u_multiplier_highlight", 1}, {"u_threshold_lowlight", 0.3}, {"u_multiplier_lowlight", 1},
    {"u_chromatic_aberration_distance", 0}, {"u_chromatic_aberration_amount", 1},
};
// clang-format on

struct parameter_set : std::array<pp_colour, pp_count> {
    // The default of `pp_colour` is 1, but some parameters rest at other values.
    parameter_set()
    {
        for (std::size_t i = 0; i < size(); ++i)
            (*this)[i] = pp_colour(facts[i].at_rest);
    }
};
room_state<parameter_set> parameters;

pp_colour& parameter_of(pp which) { return (*parameters)[static_cast<std::size_t>(which)]; }

}

void pp_colour::change(double target, int frames)
{
    // A negative count acts like 0: the value jumps, and a running transition ends.
    frame = std::max(frames, 0);
    if (frame == 0) {
        value = target;
        return;
    }
    goto_value = target;
    // Starts from the present value, even in the middle of a transition. From 1 to 0.4 in 3
    // frames, each step is -0.2.
    amount_to_change = (target - value) / frames;
}

void pp_colour::update()
{
    // The last frame takes the target itself, so that no rounding error remains.
    if (frame > 0)
        value = --frame == 0 ? goto_value : value + amount_to_change;
}

const pp_facts& pp_facts_of(pp parameter) { return facts[static_cast<int>(parameter)]; }
double pp_value(pp parameter) { return parameter_of(parameter).value; }

void pp_update()
{
    for (pp_colour& parameter : *parameters)
        parameter.update();
}

void pp_colour_change(pp parameter, std::optional<double> target, int frames)
{
    parameter_of(parameter).change(target.value_or(pp_facts_of(parameter).at_rest), frames);
}

void pp_colour_change_rgb(double red, double green, double blue, int frames)
{
    pp_colour_change(pp::contrast_r, red, frames);
    pp_colour_change(pp::contrast_g, green, frames);
    pp_colour_change(pp::contrast_b, blue, frames);
}
