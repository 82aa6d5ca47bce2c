#pragma once
// "withdraw": a badly hurt bandit or hunter gets out of sight leg by leg, and fights back only when its pursuer comes close.

#include "ai/perception/contact.h"
#include "ai/tree/behaviour_tree.h"

#include <optional>
#include <string_view>

namespace ai {

struct execution_record;

enum class withdrawal_phase { none, fight, hold, query, move, count };
std::string_view name_of(withdrawal_phase phase);

struct withdrawal_record {
    bool active = false;
    double until = 0;     // until then the NPC pursues nobody
    double retry_at = 0;  // until then no new leg begins
    handle<> target = {};
    std::optional<threat_point> threat = {};
    int heard_frame = -1;        // the frame of the last heard clue that was used
    double observed_at = -1000;  // the time of the last observation that was used
    bool need_move = false;
    std::string_view reason = "none";
    withdrawal_phase phase = withdrawal_phase::none;
};

}

// Returns the NPC's hit points as a share of those in its definition. An unhurt NPC has at least 1, also when the difficulty
// gives people fewer hit points.
double ai_health_ratio(const ai::execution_record& e);

bool ai_withdrawal_enabled(const ai::execution_record& e);
bool ai_withdrawal_step(ai::execution_record& e);  // true when a withdrawal has started or ended
void ai_withdrawal_reset(ai::execution_record& e);
void ai_withdrawal_cancel(ai::execution_record& e, ai::bt_reason reason);

bool ai_withdrawal_ready(const ai::execution_record& e);
void ai_withdrawal_enter(ai::execution_record& e, ai::bt_slot& slot);
ai::bt_status ai_withdrawal_update(ai::execution_record& e, ai::bt_slot& slot);
void ai_withdrawal_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason);
