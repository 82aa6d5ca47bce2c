#pragma once
// Tells whether an NPC sees somebody at this moment, and takes what it sees into its knowledge.

#include "ai/perception/contact.h"

class npc;

namespace ai {

struct execution_record;

// The area that an NPC can see: a cone around the weapon's direction, which shrinks at
// night, and a circle around the NPC, which does not.
struct view {
    bool enabled = false;
    double distance = 0;
    double angle = 0;    // the full width
    double minimum = 0;  // the circle's radius
};

struct observation {
    point place;
    double distance = 0;
};

}

ai::view ai_perception_view(const npc& self);
bool ai_perception_in_view(point eye, point place, double facing, const ai::view& view);

// Returns where the target is, and nothing unless it is hostile, alive, in view and
// behind no wall. A contact that is seen dead is forgotten.
std::optional<ai::observation> ai_perception_probe(ai::execution_record& execution, const instance* target, const ai::view& view);
// The same for an NPC without a record; it changes nothing.
std::optional<ai::observation> ai_perception_probe(const npc& self, const instance* target, const ai::view& view);

// Takes the observation into the knowledge, with all its cues. False when it was refused.
bool ai_perception_sight(ai::execution_record& execution, const instance& target, const ai::observation& seen);
// Takes a fresh look at the contact, right before a shot, and keeps in the knowledge what it sees.
bool ai_perception_can_fire(ai::execution_record& execution);
