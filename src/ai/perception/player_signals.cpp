/*
 * Keeps two kinds of traces that players leave for NPCs. Footsteps go into a ring that all players
 * of a room share, numbered by a rising serial, and are found again by searching for the walker's
 * highest serial. A flash is bound to its victim through ai_flash_effect, from which the remaining
 * blindness is worked out on request.
 */
#include "ai/perception/player_signals.h"

#include "ai/core/ai_world.h"
#include "core/lifetime.h"
#include "game_ui/hud/overlays.h"
#include "player/player.h"
#include "world/location.h"

#include <array>

namespace {

struct footstep_ring {
    std::array<ai::footstep, 16> footsteps;
    int footstep_serial = 0;  // the last one given
};
room_state<footstep_ring> ring;

// Returns the flash that blinds the player, or null.
const hud_effect_flash* holding_flash(const player& victim)
{
    const auto* const effect = dynamic_cast<const hud_effect_flash*>(victim.ai_flash_effect.active());
    return effect && !effect->stop ? effect : nullptr;
}

int frames_left(const hud_effect_flash& effect) { return std::max(0, effect.timer_left(hud_effect_flash::timer_hold)); }

}

bool ai_hearing_emit(const player& walker, bool running)
{
    if (is_in_hub() || walker.hp <= 0 || (walker.hspd == 0 && walker.vspd == 0) || is_out_of_world(walker.state))
        return false;
    const ai::footstep* const last = ai_hearing_last_footstep(walker);
    if (last && last->frame == ai_world_frame())
        return false;
    // Serials start at 1, so 0 marks an unused slot. Footstep 17 lands in slot 1 and overwrites
    // footstep 1.
    const int serial = ++ring->footstep_serial;
    ring->footsteps[serial % ring->footsteps.size()] = {walker, walker.position(), running, ai_world_frame(), serial};
    return true;
}

// The pointer leads into the ring, so the footstep behind it changes once sixteen newer ones have
// been recorded.
const ai::footstep* ai_hearing_last_footstep(handle<> walker)
{
    const ai::footstep* last = nullptr;
    for (const ai::footstep& step : ring->footsteps)
        if (step.target == walker && step.serial > (last ? last->serial : 0))
            last = &step;
    return last;
}

void ai_perception_bind_player_flash(player& victim, hud_effect_flash& effect)
{
    if (frames_left(effect) == 0)
        return;
    effect.affected_player = victim;
    const hud_effect_flash* const present = holding_flash(victim);
    // A tie goes to the new flash: with 40 frames left on the present one, another with 40
    // replaces it and one with 39 does not.
    if (!present || frames_left(*present) <= frames_left(effect))
        victim.ai_flash_effect = effect;
}

double ai_perception_blind_seconds(const player& victim)
{
    const hud_effect_flash* const effect = holding_flash(victim);
    const bool blinds = effect && effect->affected_player == victim.id() && effect->a > 0;
    return blinds ? static_cast<double>(frames_left(*effect)) / frames_a_second : 0;
}
