/*
 * Does one step of an owner's work on a claim: it walks up to a player and warns him, or walks to
 * the body and takes the planned items one by one. The claim keeps the progress between calls as
 * step numbers and counts, so a call does only what is due by then. The functions that warn and
 * loot need a living owner, and looting needs a living body too, because they use them without a
 * check.
 */
#include "ai/roaming/claim_work.h"

#include "ai/core/ai_human.h"
#include "ai/core/barks.h"
#include "ai/core/execution.h"
#include "ai/roaming/path_queue.h"
#include "ai/roaming/places.h"
#include "foundation/language.h"
#include "game_ui/hud/speech_text.h"
#include "inventory/containers/container.h"
#include "mods/mod_events.h"

using namespace ai;

namespace {

// A duty keeps idle routines from leading the owner away from the body. An order to hunt goes first.
void set_duty(npc& owner, duty now)
{
    if (owner.ai_execution && owner.ai_execution->duty != duty::ordered_hunt)
        owner.ai_execution->duty = now;
}

void ai_roaming_claim_say(const npc& speaker, std::string_view kind)
{
    constexpr int bark_text = 6;
    constexpr double room_for_a_prompt = 10;  // px; a player who stands at the body has one overhead
    const bark_list& lines = ai_barks_lines_or_default(speaker.faction, kind);
    if (!speaker.is_active() || lines.empty())
        return;
    if (speech_text* const speech = draw_npc_text(speaker, bark_text)) {
        speech->say(language_get_string(ai_barks_pick_line(lines)));
        speech->draw_offset_y -= room_for_a_prompt;
    }
}

// A new walk waits for its interval and also until no path request for this owner is pending.
bool may_move(const roaming_room_state& state, const roaming_claim& claim)
{
    return state.step_count >= claim.next_move_step && !ai_roaming_departure_path_pending(state, claim.owner_member);
}

void ai_roaming_claim_move_owner(roaming_room_state& state, roaming_claim& claim, point to, double speed, double interval_seconds)
{
    claim.next_move_step = state.in_seconds(interval_seconds);
    ai_roaming_member_send_to(state, claim.owner_member, to, speed);
}

// Tells mods what the NPC will take. They may remove items from the list.
loot_plan ai_roaming_mod_event_body_looted(const container& body, const npc& looter, const loot_plan& plan)
{
    // The handlers work on this same array, so whatever they remove is missing when the plan is
    // cut down to it.
    const ref<array> ids = ai_loot_plan_item_ids(plan);
    mods_perform_event("roaming_body_looted", looter, body, ids, body.x(), body.y());
    return ai_loot_plan_keep_ids(plan, *ids);
}

// Ends the owner's route and moves its home to where it stands, so that it stays there.
void halt(npc& owner)
{
    // The size becomes an int before the subtraction, so an empty path gives -1, which is raised
    // to 0, and not a huge unsigned number.
    owner.path_position_now = std::max(0, static_cast<int>(owner.lista_path.size()) - 1);
    if (owner.ai_execution)
        ai_home_settle(*owner.ai_execution);
}

// Starts the looting from the beginning, with a new plan and a count of 0, also when an earlier
// attempt was broken off.
void begin_looting(const roaming_room_state& state, roaming_claim& claim, npc& owner, container& body)
{
    const roaming_loot_config& timing = state.config.loot;
    claim.loot_started_step = state.step_count;
    claim.loot_taken_count = 0;
    halt(owner);
    body.generate_loot();  // a body that has only just fallen, or sleeps, may have none yet
    const loot_plan wanted = ai_loot_body_plan(owner, body, timing, ai_roaming_loot_profile_key(owner));
    claim.plan = ai_roaming_mod_event_body_looted(body, owner, wanted);

    claim.loot_seconds_per_item = timing.seconds_per_item;
    // Shortens the pauses so that a long plan still ends by seconds_max. With 2 s for the first
    // item, 3 s per item and a maximum of 14 s, 7 items have 6 gaps of (14 - 2) / 6 = 2 s, while 3
    // items keep the full 3 s. A plan of one item or none has no gap to divide by.
    if (const double gaps = static_cast<double>(claim.plan.size()) - 1; gaps > 0)
        claim.loot_seconds_per_item =
            std::clamp((timing.seconds_max - timing.seconds_first_item) / gaps, 0.0, timing.seconds_per_item);
}

void remark_on_looting(const roaming_room_state& state, roaming_claim& claim, const npc& owner)
{
    constexpr double pause_after_warning = 2;  // seconds
    if (claim.looting_line_said
        || (claim.warning_said_step && state.seconds_since(*claim.warning_said_step) < pause_after_warning))
        return;
    claim.looting_line_said = true;
    ai_roaming_claim_say(owner, "body_looting");
}

}

void ai_roaming_claim_end_duty(npc& owner) { set_duty(owner, duty::free); }

// An owner nearby learns where the thief is. Without that contact it would walk back to its group.
void ai_roaming_claim_turn_on(npc& owner, const instance& thief)
{
    constexpr double within_earshot = 200;  // px
    if (owner.is_active() && distance(owner.position(), thief.position()) < within_earshot)
        ai_human_ingest(owner, thief, thief.position(), "legacy_shot", 0);
}

void ai_roaming_claim_say_warning(const roaming_room_state& state, roaming_claim& claim)
{
    if (const npc* const owner = claim.owner_member->living())
        ai_roaming_claim_say(*owner, "body_warning");
    // Noted even if nothing was said. Both the pause before the looting remark and the repeat of
    // the warning count from here, also when the warning came from a player touching the body.
    claim.warning_said_step = state.step_count;
    claim.next_say_step = state.in_seconds(state.config.claim_warning_repeat_seconds);
}

bool ai_roaming_claim_warn_player(roaming_room_state& state, roaming_claim& claim)
{
    constexpr double seconds_between_walks = 1;
    const roaming_config& config = state.config;
    // The time for the warning is up. The flag stops further warnings for this progress, the
    // cleared step lets the owner walk to the body without waiting, and false lets the caller go
    // on to looting in this same step.
    if (claim.owner_warning_end_step && state.step_count >= *claim.owner_warning_end_step) {
        claim.owner_warning_done = true;
        claim.next_move_step = 0;
        return false;
    }
    npc& owner = *claim.owner_member->living();
    set_duty(owner, duty::warns);
    // The player must be present here; calls_for_warning has checked that.
    const point player = *state.player;
    const double gap = distance(owner.position(), player);
    if (gap > config.claim_approach_distance_px && may_move(state, claim)) {
        // If no suitable cell is found near the player, the owner heads for the player's own
        // position.
        const auto stand =
            ai_roaming_pick_cell_near(player, config.claim_stand_distance_min_px, config.claim_stand_distance_max_px);
        ai_roaming_claim_move_owner(
            state, claim, stand.value_or(player), claim.owner_member->alerted_speed, seconds_between_walks);
    }
    if (owner.is_active() && gap < config.claim_aim_distance_px) {
        owner.weapon_pointing_direction = direction(owner.position(), player);
        owner.target_for_image_scale = player.x;
        // The owner stops, or it would go on with an earlier walk, or run through the player to a place behind.
        if (gap <= (claim.owner_warning_end_step ? config.claim_stand_distance_max_px : config.claim_approach_distance_px))
            halt(owner);
        // The clock starts when the owner first aims, not when it sets out, and is set only once,
        // so a player who steps back and returns does not restart it.
        if (!claim.owner_warning_end_step)
            claim.owner_warning_end_step = state.in_seconds(config.claim_warning_seconds);
        if (state.step_count >= claim.next_say_step)
            ai_roaming_claim_say_warning(state, claim);
    }
    return true;
}

bool ai_roaming_claim_loot_body(roaming_room_state& state, roaming_claim& claim)
{
    constexpr double seconds_between_walks = 5;
    npc& owner = *claim.owner_member->living();
    container& body = *claim.body.living();
    set_duty(owner, duty::loots_a_body);
    // An owner that was moved away from the body loses its looting progress and begins again with
    // a new plan once it is back in reach.
    if (distance(owner.position(), claim.place) > state.config.claim_loot_reach_px) {
        claim.loot_started_step.reset();
        if (may_move(state, claim))
            ai_roaming_claim_move_owner(state, claim, claim.place, 0, seconds_between_walks);
        return false;
    }
    if (!claim.loot_started_step)
        begin_looting(state, claim, owner, body);
    if (owner.has_gone() || body.has_gone())  // a mod's handler may have removed them
        return false;
    remark_on_looting(state, claim, owner);

    const auto has_passed = [&](double seconds) {
        return state.step_count - *claim.loot_started_step >= ai_roaming_seconds_to_steps(seconds);
    };
    // With 2 s for the first item and 1.5 s per item, the third item (2 taken) is due at 2 + 2 *
    // 1.5 = 5 s.
    const double next_due = state.config.loot.seconds_first_item + double(claim.loot_taken_count) * claim.loot_seconds_per_item;
    // Takes one item per call at most, even if more are overdue.
    if (claim.loot_taken_count < claim.plan.size() && has_passed(next_due))
        state.claim_items_taken += ai_loot_body_take(owner, body, claim.plan[claim.loot_taken_count++]);
    // Both conditions must hold, so an owner with an empty plan still stays at the body for
    // claim_loot_seconds.
    return claim.loot_taken_count == claim.plan.size() && has_passed(state.config.claim_loot_seconds);
}
