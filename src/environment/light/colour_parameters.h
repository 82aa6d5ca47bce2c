#pragma once
// The numbers that change the colours of the finished picture. At rest, a number changes nothing; each begins every room like
// that. It moves to a target at once or evenly over some frames.

#include <array>
#include <optional>
#include <string_view>

struct pp_colour {
    pp_colour() : pp_colour(1) {}
    explicit pp_colour(double start) : value(start), goto_value(start) {}
    void change(double target, int frames);
    void update();  // one frame further

    double value, goto_value, amount_to_change = 0;
    int frame = 0;  // frames that are left of the transition
};

// clang-format off
enum class pp : int {
    contrast_r, contrast_g, contrast_b, saturation, brightness, dark, light,
    highlights_threshold, highlights, lowlights_threshold, lowlights,
    chromatic_aberration_distance, chromatic_aberration_amount,
    count
};
// clang-format on
constexpr int pp_count = static_cast<int>(pp::count);

struct pp_facts {
    std::string_view uniform;
    double at_rest;
};
const pp_facts& pp_facts_of(pp parameter);
double pp_value(pp parameter);
void pp_update();

// Without a target the parameter returns to rest.
void pp_colour_change(pp parameter, std::optional<double> target = {}, int frames = 0);
void pp_colour_change_rgb(double red = 1, double green = 1, double blue = 1, int frames = 0);
