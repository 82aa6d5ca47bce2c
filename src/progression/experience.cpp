/*
 * Keeps the experience and level of a slot and works out level-ups from the table "xp", whose
 * entry at a level is the amount that leads to the next. check_level() changes and saves the real
 * state, one level for each call; experience_after() calculates on a copy and takes as many levels
 * as the gain covers.
 */
#include "progression/experience.h"

#include "core/lifetime.h"
#include "foundation/save_database.h"
#include "npc/actors/hub_speaker.h"
#include "progression/stored_numbers.h"
#include "world/gamedata.h"
#include "world/location.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

slot_state<player_experience> state;

const array* levels() { return gamedata("xp").records->get("levels").as_array(); }
// Needs a level from 0 to one below top_level(). Without a table top_level() is 0 and levels() is
// null, so callers test the level first.
double entry(std::size_t level) { return levels()->at(level)["xp"].number(); }
int top_level() { return levels() ? static_cast<int>(levels()->size()) : 0; }

}

player_experience& experience() { return *state; }

void experience_load()
{
    state->xp = stored_number("Exp", "Amount", 0, 0, std::numeric_limits<double>::max());
    state->xp_level_now = stored_whole("Exp", "Livello", 0, 0, top_level());
    state->skill_points = 0;
}

void save_exp()
{
    db_open("general");
    db_write("Exp", "Amount", state->xp);
    db_write("Exp", "Livello", state->xp_level_now);
    db_close();
}

double experience_get() { return state->xp; }
int experience_get_level() { return state->xp_level_now; }

std::string_view experience_get_name()
{
    constexpr std::string_view liste_esperienza[] = {
        "Unknown", "Rookie", "Intermediate", "Skilled", "Expert", "Veteran", "Master", "Legendary", "Mythic", "MAX"};
    // Levels from 9 upwards all read "MAX", however long the table is.
    return liste_esperienza[std::clamp<int>(state->xp_level_now, 0, std::size(liste_esperienza) - 1)];
}

std::optional<double> experience_get_for_level(int level)
{
    if (level < 0 || level >= top_level())
        return std::nullopt;
    return std::floor(entry(level));
}

double experience_get_for_level_max() { return top_level() ? entry(top_level() - 1) : 0; }

void check_level()
{
    // At the top there is no next level to save for.
    if (state->xp_level_now >= top_level())
        state->xp = 0;
    // Experience above the cap is lost before the level is compared.
    state->xp = std::clamp(state->xp, 0.0, experience_get_for_level_max());
    const auto needed = experience_get_for_level(state->xp_level_now);
    if (!needed || state->xp < *needed)
        return;
    ++state->xp_level_now;
    // The rest counts towards the next level: 130 with 100 needed leaves 30.
    state->xp -= *needed;
    save_exp();
    if (is_in_hub())
        hub_speakers_refresh();
}

player_experience experience_after(player_experience now, double gain)
{
    // The cap of check_level() doesn't apply here: the result screen adds the gain of a raid in small steps, and each level's
    // experience is taken off as the level is reached.
    now.xp = std::max(now.xp + gain, 0.0);
    // If the levels take 100 and 150, 90 with a gain of 200 makes 290, then level 1 with 190, then
    // level 2 with 40. The loop ends at the top, where there is no amount. A loss stops at 0 and
    // doesn't lower the level.
    for (auto needed = experience_get_for_level(now.xp_level_now); needed && now.xp >= *needed;
         needed = experience_get_for_level(now.xp_level_now)) {
        now.xp -= *needed;
        ++now.xp_level_now;
    }
    if (now.xp_level_now >= top_level())
        now.xp = 0;
    return now;
}
