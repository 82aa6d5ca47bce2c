#pragma once
// The state that the tactics of one person share. Times are seconds on the
// execution's clock, frames are those of the AI's world.

#include "ai/behaviours/moving/defense.h"
#include "ai/behaviours/tactics/combat_memory.h"
#include "ai/behaviours/tactics/maneuver.h"
#include "ai/behaviours/tactics/tactics.h"
#include "ai/spatial/request.h"
#include "ai/tree/behaviour_tree.h"
#include "engine/world/instance.h"
#include "items/item_id.h"

#include <memory>
#include <optional>
#include <string_view>

class class_player_arms;
class npc;

namespace ai {

struct execution_record;

struct lost_contact_record {
    bool active = false;  // the contact is out of sight, and the loss is registered
    handle<> target;
    bool chase_allowed = false;
    double hold_until = 0;    // until then the NPC stands and aims before it chases
    double search_at = 0;     // from then on the NPC no longer chases, and only searches
    double next_advance = 0;  // the next leg of a chase begins no sooner
};

struct scatter_record {
    bool encounter = false;  // the chances for this fight have been drawn
    bool panic = false, pending = false;
    bool repeating = false;  // the pending scatter is not the opening one
    double until = 0;        // the scatter or the panic may only start before this time
    double fire_first_until = 0, next_repeat = 0;
};

struct pressure_record {
    double value = 0, at = 0;  // the pressure, from 0 to 1, and the time at which it was that high
    int frame = -1;            // the frame of the last shot that added to it
};

// The place where a target was, for shots at that place.
struct sighting {
    handle<> target;
    point place;
    double observed_at = 0;
};

// The role of a person who fires to keep the enemy in cover, while a mate reloads or advances.
struct covering_record {
    handle<npc> ally;
    int shots = 0;
    int candidate = 0;  // aim points tried
    std::optional<sighting> point;
    sighting threat;
    double until = 0;
    bt_token token = no_token;
};

// A moment in which the target can't fight back.
struct opening_cue {
    handle<> target;
    point place;
    double ready_at = 0, until = 0;
    bool reported = false, heard = false;
    int frame = 0;  // the one in which it was observed
};

struct adaptation_record {
    adaptation_kind active = adaptation_kind::none;

    int peek_failures = 0;  // in a row, on `peek_target`
    handle<> peek_target;

    std::optional<opening_cue> reload_cue, heal_cue, flash_cue;
    // Until then no new reload or healing is noticed. `flash_seen_until` is set too, but doesn't keep a new flash from being
    // noticed.
    double reload_seen_until = 0, heal_seen_until = 0, flash_seen_until = 0;

    int miss_count = 0;  // near misses since `miss_started`
    double miss_started = 0;
    int miss_frame = -1;
    std::optional<threat_point> miss_threat;
};

// The role of a hunter who fires at the last sighting while still stepping out of cover.
struct prefire_role {
    bt_token token = no_token;
    int shots = 0;
    double until = 0;
    ::point edge;
    sighting point;
};

enum class hunter_intent { none, recover, pressure, intercept, relocate };

// A hunter's knowledge of the player's condition. It is part of the execution record, so it never outlives its room.
struct hunter_intel {
    handle<> target;
    double next_sample = 0, sampled_at = long_ago;
    int sample_frame = -1;

    double hp_ratio = 1;
    bool bleeding = false, reloading = false, fleeing = false;
    std::shared_ptr<const class_player_arms> medicine;

    // Where the hunter stood a moment ago, and how far from there the target was.
    double motion_at = long_ago;
    point origin;
    double distance = 0;

    double hit_at = long_ago;  // the hunter's last hit on the target
    hunter_intent intent = hunter_intent::none;
    double intent_until = 0;

    std::optional<prefire_role> prefire;
    double prefire_until = 0;
    int cover_peeks = 0;  // the number of peeks from `peek_place`
    point peek_place;
};

struct combat_record {
    ai::tactic tactic = ai::tactic::shoot;  // chosen last; selects the action
    std::string_view decision_reason = "initial";
    bool engaging = false;   // a chosen tactic is being carried out
    bool committed = false;  // an action that should run to its end is in progress
    double weapon_range = 0;
    int fruitless_decision = -1;  // the number of the last decision that found no tactic

    double blocked_until = 0;   // the retry delay
    double movement_until = 0;  // until then most tactics that move the NPC are left out
    tactic_table cooldowns;
    number_table<adaptation_kind, adaptation_kind_count> adaptation_cooldowns;
    double shoot_retreat_until = 0, covering_until = 0;

    std::optional<point> cover;
    bool peek_return = false;  // a peek is under way, and will end behind cover
    bool angle_failed = false;

    std::optional<bool> pursuit_allowed;  // drawn once for each contact
    lost_contact_record lost_contact;
    bool chase_active = false;
    int chase_done = -1;  // the revision of the contact that is not chased again
    bool preparing = false, preparing_reload = false;
    bool hunter_reload = false;  // reloads on the move
    bool intercept_active = false;
    double intercept_observed_at = -1;

    int return_failures = 0;
    double return_retry_at = 0;

    scatter_record scatter;
    pressure_record pressure;
    adaptation_record adaptation;
    defense_record defense;
    hunter_intel hunter;
    std::optional<combat_memory> memory;
    std::optional<maneuver_record> maneuver;
    std::optional<approach_anchor> approach;
    std::optional<covering_record> covering;
};

}

// Fills a fresh execution whose `npc` and `profile` are set.
void ai_human_combat_init(ai::execution_record& e);

// The distance in px at which a person likes to fight with the weapon: the middle of its full damage.
double ai_human_weapon_range(item_id weapon);
