#include "ai/core/ai_signals.h"

#include "core/log.h"

ai_contact ai_human_contact(const npc&)
{
    NOT_BUILT("the contact of an NPC's knowledge");
    return {};
}

void ai_roaming_noise_add(point) { NOT_BUILT("gunshots that roaming groups hear"); }
void ai_hunter_confirm_hit(instance_id, const instance&, double) { NOT_BUILT("hits that hunters confirm"); }
void ai_perception_bind_player_flash(const instance&, const instance&) { NOT_BUILT("the AI's notice of a blinded player"); }
