#pragma once
// Hits, near misses and shots wait here until the NPC's next step. Most come in through `ai_human_ingest`. Their places are made
// inexact at once.

#include "ai/perception/contact.h"

#include <vector>

class npc;

namespace ai {

struct execution_record;

struct hostile_event {
    handle<> target;  // who caused it
    point place;
    contact_source source = contact_source::damage;
    double uncertainty = 0;
    int frame = 0;
    double hit_angle = 0, hit_distance = 0;  // to the exact place: degrees off the NPC's aim, 0 to 180, and px
};

// The reaction to a hit, from when it is scheduled until it is over.
struct hit_record {
    bool pending = false, active = false;
    bool surprised = false;  // the NPC does not even turn before `ready_at`
    double cooldown_until = 0, ready_at = 0, expires = 0;
    threat_point threat;
};

struct counted_bullet {
    instance_id bullet;
    int frame = 0;
};

struct bridge_record {
    std::vector<hostile_event> events;  // oldest first
    instance_id last_bullet;
    std::vector<counted_bullet> near_bullets;
    int last_frame = 0;  // of the NPC's last step
    hit_record hit;
};

struct legacy_observation {
    handle<> target;
    point place;
};

}

void ai_bridge_create(ai::execution_record& execution);
void ai_bridge_step(ai::execution_record& execution);

// Returns where an NPC that runs by the older states sees its target at this moment, if it does.
std::optional<ai::legacy_observation> ai_compat_legacy_observation(const npc& self);
