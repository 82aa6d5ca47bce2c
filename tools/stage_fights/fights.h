#pragma once
// Fights on generated maps. The number of a fight determines all of it:
// the map, the place, who takes part and every random draw.

#include "referee.h"
#include "survey.h"

enum class fight_kind {
    against_the_player,
    veterans_against_rookies,  // as many, with the same guns
    skill_alone,               // the same, and with the same armour and hit points too
};

struct fight_result {
    fight_kind kind;
    std::string title;
    fight_story story;
    std::optional<int> winner;  // the side; 0 are the veterans
};

// Leaves the game in the raid where it was fought.
fight_result stage_fight(map_survey& game, int number, int most_seconds = 70);

// The ways and shots of a fight from above, as SVG. The walls are those of the room, so call it before the next fight.
std::string plot_fight(const fight_result& fight);
