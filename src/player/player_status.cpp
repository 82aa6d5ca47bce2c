/*
 * Rates the player's fatigue, hunger, thirst and radiation and tells what a rating does. A row of
 * the table holds the thresholds, texts and effects of one status. `get_status_state` turns a
 * value into a level, and the level then picks the effect, which the survival factors scale before
 * it is applied or shown as text.
 */
#include "player/player_status.h"

#include "core/lifetime.h"
#include "core/text.h"
#include "foundation/language.h"
#include "progression/skill_factors.h"

#include <algorithm>

namespace {

// clang-format off
constexpr status_row status_rows[] = {
    {"s_status_fatigue", {65, 10, -20, -40}, false, 100, sk::stamina_regen,
        {"player.status.well_rested", "player.status.not_tired", "player.status.sleepy", "player.status.tired",
            "player.status.very_tired"},
        {0.3, 0, -0.15, -0.3, -0.6}},
    {"s_status_hunger", {85, 65, 45, 20}, false, 100, sk::max_weight,
        {"player.status.full", "player.status.not_hungry", "player.status.slightly_hungry", "player.status.hungry",
            "player.status.starving"},
        {2, 0, -1, -3, -10}},
    {"s_status_thirst", {85, 60, 35, 15}, false, 100, sk::loot_speed,
        {"player.status.well_hydrated", "player.status.not_thirsty", "player.status.slightly_thirsty", "player.status.thirsty",
            "player.status.dehydrated"},
        {0.15, 0, -0.1, -0.25, -0.5}},
    {"s_status_rad", {0.4, 2, 5, 10}, true, 15, {},
        {"player.status.not_irradiated", "player.status.slightly_irradiated", "player.status.irradiated",
            "player.status.dangerously_irradiated", "player.status.fatal_irradiated"},
        {0, 0, -0.1, -0.25, -0.5}},
};
// clang-format on
static_assert(std::size(status_rows) == player_status_count);

struct rated_statuses {
    // In these first levels, 1, 1, 1 and 0, the effect of each status is 0.
    status_levels status_state_now = first_status_levels;
};
room_state<rated_statuses> rated_now;

}

// Returns a reference, through which the levels are also written.
status_levels& player_status_levels() { return rated_now->status_state_now; }
const status_row& status_of(player_status status) { return status_rows[static_cast<int>(status)]; }

int get_status_state(player_status status, double rated)
{
    // A value on a threshold belongs to the better level.
    const status_row& row = status_of(status);
    // The level is the number of thresholds passed, so four thresholds give 0 to 4, which fits the
    // rows of five texts and effects. A fatigue of 5 is below 65 and 10 and gets level 2; a
    // radiation of 2 is above 0.4 alone and gets level 1.
    return static_cast<int>(std::ranges::count_if(
        row.thresholds, [&](double threshold) { return row.rising_is_worse ? rated > threshold : rated < threshold; }));
}

double status_effect(player_status status, int level)
{
    // `level` is an index without a check, so it must be 0 to 4.
    const double effect = status_of(status).effects[level];
    // An effect of 0 takes the malus factor, which leaves it 0.
    return effect * sk_k(effect > 0 ? sk::survival_bonus : sk::survival_malus);
}

std::string status_effect_text(player_status status, int level)
{
    const double effect = status_effect(status, level);
    // A negative number brings its own minus, and 0 gets no sign. With a factor of 1, fatigue at
    // level 2 has the effect -0.15 and reads "-15% ".
    const std::string sign = effect > 0 ? "+" : "", percent = sign + format_number(effect * 100, 0) + "% ";
    switch (status) {
    case player_status::fatigue: return percent + language_get_string("player.status.stamina_regeneration");
    case player_status::hunger:
        // The effect on the weight limit is in kilograms, not a share, so `percent` isn't used.
        return sign + format_number(effect, 2) + language_get_string("pda.kilograms") + " "
            + language_get_string("player.status.max_weight");
    case player_status::thirst: return percent + language_get_string("modules_description.looting_speed");
    default: return {};
    }
}
