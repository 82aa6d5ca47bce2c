#pragma once
// The player's four statuses, each rated from 0 (best) to 4, and their effects on the skill factors.

#include "core/geometry.h"
#include "progression/skill_factors.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>

enum class player_status : int { fatigue, hunger, thirst, radiation, count };
constexpr int player_status_count = static_cast<int>(player_status::count);
constexpr int status_level_count = 5;

struct status_row {
    std::string_view sprite;
    std::array<double, status_level_count - 1> thresholds;
    bool rising_is_worse;
    double value_max;
    std::optional<sk> factor;                                // the skill factor that it changes
    std::array<std::string_view, status_level_count> texts;  // language keys
    std::array<double, status_level_count> effects;          // on the factor
};
const status_row& status_of(player_status status);
constexpr std::array<colour, status_level_count> status_color{
    rgb(0x3b, 0x85, 0x3a), rgb(0xff, 0xff, 0xff), rgb(0xe5, 0xd9, 0x3f), rgb(0xec, 0x8e, 0x23), rgb(0x94, 0x1b, 0x1b)};

// Where their icons stand, in a GUI of 480 x 270.
constexpr double status_x = 87, status_y = 6, status_w = 16, status_off = 2;

int get_status_state(player_status status, double rated);

// The amount that a level adds to the skill factor of its status. The kitchen of the base raises the good ones and lessens the
// bad.
double status_effect(player_status status, int level);
std::string status_effect_text(player_status status, int level);  // "-15% stamina regeneration"; empty for radiation

using status_levels = std::array<int, player_status_count>;
constexpr status_levels first_status_levels{1, 1, 1, 0};
status_levels& player_status_levels();  // as the controller rated them in this frame
