#pragma once
// The move that pushes, flanks, scatters, relocations and the flight from suppression share: find a place of the tactic's kind,
// go there, and fire on the way while the contact is in sight. It never fails.

#include "ai/behaviours/tactics/combat_record.h"
#include "ai/tree/behaviour_tree.h"

namespace ai {

// What the kinds of this move differ in: where they go, and the settings that the profile has for them.
struct adaptation_settings {
    query_kind place{};
    bool enabled = false, sprint = false;
    double move_seconds = 0, cooldown_seconds = 0, pause_seconds = 0;
};

// In the slot of a running move: `data_of(slot).own<ai::adaptation_move>()`.
struct adaptation_move {
    adaptation_kind kind = adaptation_kind::none;
    adaptation_settings config;
    point origin;
    bool skip = false;  // the move was given up at its entry
    bool started_visible = false;
    std::optional<opening_cue> cue = {};  // the one that started this push
    bool settled = false;                 // a relocation has arrived, and pauses
    double settle_until = 0;
};

}

bool ai_human_adapt_ready(const ai::execution_record& e, ai::adaptation_kind kind);
void ai_human_adapt_reset(ai::execution_record& e);  // forgets the cues, and all that was learned of the contact's habits

// With `keep_action` a running action turns into this move.
void ai_human_adapt_enter(ai::execution_record& e, ai::bt_slot& slot, ai::adaptation_kind kind, bool keep_action = false);
ai::bt_status ai_human_adapt_move(ai::execution_record& e, ai::bt_slot& slot);
void ai_human_adapt_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
