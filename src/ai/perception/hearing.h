#pragma once
// Lets an NPC hear the footsteps, reloads and medicine of an unseen player. They tell it more about an enemy that it knows, and
// never make it notice a new one.

#include "ai/perception/contact.h"

#include <memory>

class class_player_arms;

namespace ai {

struct execution_record;

// One use of a medicine. The next use is another record, so comparing two tells a new use from the same one.
using medication = std::shared_ptr<const class_player_arms>;

struct audible_step {
    handle<> target;
    point place;  // exact
    int frame = 0;
};

struct hearing_record {
    std::optional<audible_step> ready;  // the last one heard; a target that appears near it is shot at sooner
    std::optional<contact_clue> clue;
    int last_serial = 0;   // of the last footstep dealt with
    double next_at = 0;    // the next listening
    double update_at = 0;  // no new clue before this
    std::string_view reason = "none";

    // The target's actions at the last sample. Sight writes here, too, so that one reload is announced only once.
    handle<> action_target;
    bool reload_active = false;
    medication medicine;
    target_action action = target_action::none;
    int sampled_frame = -1;
};

}

void ai_hearing_step(ai::execution_record& execution);
bool ai_hearing_share(const ai::execution_record& sender, ai::execution_record& receiver);  // true: the receiver took the clue

bool ai_hearing_fresh(const ai::execution_record& execution, const std::optional<ai::contact_clue>& clue);
inline bool ai_hearing_source(const ai::contact& focus)
{
    return focus.source == ai::contact_source::footstep || focus.source == ai::contact_source::heard_action;
}
bool ai_hearing_active(const ai::execution_record& execution);  // the focus is a heard clue

ai::medication ai_perception_medication(const instance& who);  // null unless it is a player who is taking some
// True when the NPC already knows of the reload that the target is doing. If it has neither seen nor heard the target for some
// time, a reload counts as a new one.
bool ai_hearing_follows_reload(const ai::execution_record& execution, const instance& target);
void ai_hearing_note_actions(ai::hearing_record& hearing, const instance& target, bool reloading, ai::medication medicine);

void ai_hearing_draw(const ai::execution_record& execution);
