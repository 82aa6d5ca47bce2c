#pragma once
// Cues are what an NPC notices about a player in sight: wounds, blindness, and whom the gun points at.

#include "ai/perception/contact.h"

class npc;

namespace ai {

struct execution_record;

struct wound_cue {
    handle<> target;
    double at = 0, hp = 0;  // the last sample
    bool low = false, bleeding = false;
    double hit_at = long_ago, retreat_at = long_ago;
    // The start of the window in which a retreat is measured, and where the two stood then.
    double sample_at = 0;
    point origin, place;
};

struct flash_cue {
    handle<> target, effect;
    bool active = false;
    bool shared = false;  // a team-mate saw it
    point place;
    int frame = 0;
    double remaining = 0;  // seconds of blindness left at that frame, at most `flash_push.opportunity_seconds`
};

// An unbroken aim, at this NPC or at `ally`.
struct aim_cue {
    handle<> target;
    handle<npc> ally;
    double since = 0;
    int step = 0;  // the one in which the aim was last seen
};

}

// Renews all cues. `ai_perception_sight` calls it for every sighting that the
// knowledge takes in, before it counts the sighting.
void ai_perception_read_cues(ai::execution_record& execution, const instance& target, point place);
void ai_perception_read_actions(ai::execution_record& execution, const instance& target, point place);  // reloads and medicine

bool ai_perception_aimed_at(const ai::execution_record& execution);        // for long enough to be sure
bool ai_perception_close_aimed_at(const ai::execution_record& execution);  // from so near that there is no time to be sure
bool ai_perception_aimed_at_ally(const ai::execution_record& execution);
double ai_perception_vulnerability(const ai::execution_record& execution);  // from 0 to 1: how weak the target looked
