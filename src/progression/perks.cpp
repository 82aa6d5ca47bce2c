/*
 * Links the hunter perks of the game data to the player's saved set, and decides from the level
 * and the perks owned what can still be bought. Questions by `hunter_perk` go through `known`,
 * which perks_set_up fills, so it has to run first; questions by key go straight to the set.
 * Points are never stored but counted anew each time.
 */
#include "progression/perks.h"

#include "core/lifetime.h"
#include "progression/experience.h"
#include "progression/player_skills.h"
#include "world/gamedata.h"

#include <algorithm>
#include <array>
#include <optional>

namespace {

constexpr int points_opening_group_1 = 3, points_opening_group_2 = 7;

struct known_perk {
    std::optional<std::size_t> place;  // in the player's set; none when the data lacks the perk
    value definition;
};
room_state<std::array<known_perk, std::size(hunter_perk_names)>> known;

// A perk without a group counts as -1. Such perks cost no point, can't be bought and survive a
// reset.
int perk_group(key perk) { return perks().records->get(perk)["group"].whole(-1); }

bool perk_can_take(key perk)
{
    // The group must equal the open one: once 3 points are used, group 1 is open and a perk left
    // in group 0 can't be taken.
    return !skill_hunter_obtained(perk) && skill_hunter_get_points() > 0 && perk_group(perk) == perk_group_open();
}

}

const gamedata_table& perks() { return gamedata("skills_hunter"); }

void perks_set_up()
{
    *known = {};
    for (const key id : perks().ids) {
        const std::size_t place = player_skills_hunter().create(id);
        // The place in hunter_perk_names is also the index inside a `hunter_perk`, so later
        // questions need no search.
        if (const auto read = std::ranges::find(hunter_perk_names, id.view()); read != std::end(hunter_perk_names))
            (*known)[read - hunter_perk_names] = {place, perks().records->get(id)};
    }
}

bool skill_hunter_obtained(hunter_perk perk)
{
    const auto place = (*known)[perk.index].place;
    return place && player_skills_hunter().all()[*place].value > 0;
}

bool skill_hunter_obtained(key perk) { return player_skills_hunter().get_value(perk) > 0; }

double skills_hunter_data(hunter_perk perk, std::string_view field) { return (*known)[perk.index].definition[field].number(); }

double perk_bonus(hunter_perk perk, std::string_view field)
{
    return skill_hunter_obtained(perk) ? skills_hunter_data(perk, field) : 0;
}

int perk_points_used()
{
    return static_cast<int>(
        std::ranges::count_if(perks().ids, [](key perk) { return skill_hunter_obtained(perk) && perk_group(perk) >= 0; }));
}

int perk_group_open()
{
    const int used = perk_points_used();
    // Each comparison adds 0 or 1: 2 points used give group 0, 3 to 6 give group 1, and 7 or more
    // give group 2.
    return (used >= points_opening_group_1) + (used >= points_opening_group_2);
}

int skill_hunter_get_points() { return experience_get_level() - perk_points_used(); }

bool perk_take(key perk) { return perk_can_take(perk) && player_skills_hunter().set(perk, 1); }

// Skips the checks of perk_take. A granted perk of group 0 or above still counts as a point used.
void skill_hunter_grant(key perk) { player_skills_hunter().set(perk, 1); }

void perks_reset()
{
    for (const key perk : perks().ids)
        if (perk_group(perk) >= 0)
            player_skills_hunter().set(perk, 0);
}
