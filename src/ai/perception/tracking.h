#pragma once
// Guesses where a player went just after sight was lost, and chooses between that guess, what was heard and what was seen.

#include "ai/perception/contact.h"

namespace ai {

struct execution_record;

struct tracking_record {
    bool armed = false;   // the NPC or a mate has just seen the target; tracking starts once the NPC doesn't see it
    bool active = false;  // the clue follows the player
    bool from_ally = false;
    int serial = 0;  // trackings started
    int last_step = -1;
    double until = 0;
    double seen_at = long_ago;
    point seen;
    std::optional<point> offset;  // the error of the guess, drawn once for a contact
    std::optional<contact_clue> clue;
};

}

void ai_tracking_sighting(ai::execution_record& execution, bool from_ally);
void ai_tracking_step(ai::execution_record& execution);

// Returns what the NPC chases, aims at and searches around: the knowledge itself,
// a fresh heard clue or the settled tracking clue.
const ai::contact& ai_contact_focus(const ai::execution_record& execution);
// Where the target seems to be heading.
double ai_contact_direction(const ai::execution_record& execution, const ai::contact& focus);
ai::threat_point ai_movement_snapshot(const ai::execution_record& execution);  // a copy of the focus

void ai_tracking_draw(const ai::execution_record& execution);
