#pragma once
// These types hold what an NPC believes about where an enemy is. Times are seconds on
// the NPC's own clock, frames are those of the AI's world.

#include "core/geometry.h"
#include "engine/world/instance.h"

#include <cstdint>
#include <optional>
#include <string_view>

namespace ai {

constexpr double long_ago = -1000;  // the time of what has not happened yet

enum class contact_source : std::uint8_t {
    none,
    sight,
    ally_report,
    damage,
    near_miss,
    legacy_shot,  // a shot that it heard
    footstep,     // this and the following are sources of clues, never of the knowledge
    heard_action,
    delayed_track,
    count
};
std::string_view name_of(contact_source source);

// Things that keep a player's hands busy, and so give an enemy an opening.
enum class target_action : std::uint8_t { none, heal, reload, count };
std::string_view name_of(target_action action);  // empty for none

struct contact_clue;

// The part that the knowledge and the clues have in common. `ai_contact_focus` returns either as this type.
struct contact {
    bool valid = false;
    bool visible = false;  // seen directly in this step
    contact_source source = contact_source::none;
    handle<> target;
    point place;
    double uncertainty = 0;  // px of doubt around the place
    double observed_at = 0;  // a heard clue has its `frame` instead
    int revision = 0;        // changes whenever plans made on it must be made again

    bool is_clue() const { return source >= contact_source::footstep; }
    const contact_clue* clue() const;  // null for the knowledge itself
};

// The one enemy that an NPC is concerned with. It changes through `ai_perception_observe` and ends by `ai_perception_forget`.
struct knowledge_record : contact {
    point engagement;  // where the NPC stood when the contact began
};

// A guess at where an unseen player has gone: heard, or followed for a moment after sight was lost.
struct contact_clue : contact {
    double escape_direction = 0;

    // These belong to a heard clue.
    target_action action = target_action::none;
    int frame = 0, serial = 0;
    double lifetime = 0;
    bool shared = false;  // a team-mate heard it
    bool running = false;

    // These belong to the tracking clue.
    double sampled_at = 0, expires = 0;
    bool from_ally = false;
    bool settled = false;    // the place no longer follows the player
    bool corrected = false;  // a move has been redirected to it
};

inline const contact_clue* contact::clue() const { return is_clue() ? static_cast<const contact_clue*>(this) : nullptr; }

// The copy of the focus that an action plans against. Later news of the enemy doesn't undo the action's plan.
struct threat_point {
    bool valid = false;
    handle<> target;
    point place;
    int revision = 0;
    double escape_direction = 0;
    int tracking_serial = 0;  // the revision of the tracking clue that it was copied from, else 0

    // Extra terms of the position search. Those with the name of a kind are for that kind only.
    bool open_pockets = false;                // investigate: pockets that the NPC sees already count too
    bool allow_close = false;                 // angle: the NPC may come nearer
    bool is_protected = false;                // defensive_reposition: it is behind cover and must stay so all the way
    double gain_px = 0;                       // defensive_reposition: how much farther from the threat
    std::optional<double> keep_bearing = {};  // stay within 90 degrees of this bearing from the threat
};

// Fills only these four members; `ai_movement_snapshot` also fills in `escape_direction` and `tracking_serial`.
inline threat_point threat_at(const contact& focus)
{
    return {.valid = focus.valid, .target = focus.target, .place = focus.place, .revision = focus.revision};
}

}
