/*
 * Simulates NPCs far from the active area: they walk along the path they already have, and their
 * fights are settled by a draw. The room state keeps two steps for each roster slot, that of its
 * last visit and the one from which it may fight again. Asking for the walking distance restarts
 * the visit clock, so the elapsed time can be spent only once. A fight finds the nearest enemy,
 * puts both sides on cooldown and passes loser and winner on, to settle what the body will lack.
 */
#include "ai/roaming/roaming_off_screen.h"

#include "ai/behaviours/daily_life/routes.h"
#include "ai/roaming/claims.h"
#include "ai/roaming/loot_tier.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming_attention.h"
#include "foundation/helpers.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"
#include "npc/off_screen.h"
#include "world/room_services.h"

using namespace ai;

namespace {

int& entry_of(std::vector<int>& by_slot, int slot, int when_new)
{
    // Grows the list on demand and never shrinks it: with 3 entries, slot 5 makes it 6 long, and
    // slots 3 to 5 get `when_new`. Growing can move the entries, so don't keep the returned
    // reference across another call.
    by_slot.resize(std::max(by_slot.size(), static_cast<std::size_t>(slot) + 1), when_new);
    return by_slot[static_cast<std::size_t>(slot)];
}

roster_slot& slot_at(int slot) { return raid_npc_roster()[static_cast<std::size_t>(slot)]; }

bool is_in_a_free_cell(point place)
{
    constexpr int cell = path_grid::cell_size;
    return this_room().grid_motion.get(cell_of(place.x, cell), cell_of(place.y, cell)) == 0;
}

// This goes by the permanent relations of factions. A stray bullet makes two factions enemies for the rest of the raid, but not
// off screen.
bool ai_roaming_npc_types_are_enemies(npc_key one, npc_key other)
{
    const faction_id side = npc_get_faction(one), other_side = npc_get_faction(other);
    return side != other_side && get_relation_permanent(side, other_side) == relation::hostile;
}

// Null when the slot can't fight now.
npc* fighter_in(roaming_room_state& state, int slot, const rectangle& active_area)
{
    // A new entry is 0, so a slot that hasn't fought yet is not held back by the cooldown.
    npc* const who = state.step_count >= entry_of(state.next_offscreen_fight_step, slot, 0) ? roster_npc(slot) : nullptr;
    return who && who->hp > 0 && npc_is_far_away(*who, active_area) && !npc_is_spared_off_screen(*who) ? who : nullptr;
}

npc* nearest_enemy(roaming_room_state& state, const npc& self, const rectangle& active_area)
{
    npc* nearest = nullptr;
    // Starting from the range makes it an exclusive limit: with 120 px, an enemy at exactly 120 px
    // is too far.
    double nearest_gap = state.config.offscreen_fight_range_px;
    for (int slot = 0; slot < std::ssize(raid_npc_roster()); ++slot) {
        npc* const other = fighter_in(state, slot, active_area);
        // An empty slot gets `nearest_gap` itself, which fails the strict comparison below, so a
        // null `other` is never read. `self` passes with a gap of 0, but drops out because a
        // faction is not its own enemy.
        const double gap = other ? distance(self.position(), other->position()) : nearest_gap;
        if (gap < nearest_gap && ai_roaming_npc_types_are_enemies(self.npc_id, other->npc_id)) {
            nearest = other;
            nearest_gap = gap;
        }
    }
    return nearest;
}

double chance_of_the_weaker(double weaker, double stronger, double exponent)
{
    constexpr double even = 50;
    // Tested first, as it also prevents a division by zero. Otherwise powers 20 and 40 give 50 *
    // 0.5 = 25 percent with exponent 1, and 12.5 percent with exponent 2.
    if (stronger <= 0)
        return even;
    return weaker <= 0 ? 0 : even * std::pow(weaker / stronger, exponent);
}

}

bool ai_roaming_raid_is_running() { return ai_roaming_existing_state() && ai_roaming_state().roster_is_bound; }

void ai_roaming_note_visit(int slot)
{
    roaming_room_state& state = ai_roaming_state();
    entry_of(state.last_roster_visit_step, slot, state.step_count) = state.step_count;
}

double ai_roaming_offscreen_distance(int slot, const npc& who)
{
    constexpr int most_steps = 600;
    roaming_room_state& state = ai_roaming_state();
    // On the first visit the entry starts at the present step, so the NPC walks 0 px. Later gaps
    // are capped: 900 steps count as 600.
    const int elapsed = std::min(most_steps, state.step_count - entry_of(state.last_roster_visit_step, slot, state.step_count));
    // This must follow the subtraction, which needs the old step. A second call in the same step
    // gives 0.
    ai_roaming_note_visit(slot);
    const double speed = ai_roaming_route_speed(who, who.roaming_patrol_speed);
    return elapsed * speed * state.config.offscreen_speed_multiplier;
}

void ai_roaming_walk_offscreen(npc& who, int slot, double way)
{
    constexpr double longest_hop = 8, there = 0.01;
    if (!who.follow_path)
        return;
    // path_position_now is the index of the last waypoint reached, with -1 before the first. An
    // empty path makes `last` -1, and the loop doesn't run.
    const int last = static_cast<int>(who.lista_path.size()) - 1;
    who.path_position_now = std::max(-1, who.path_position_now);  // a mod can write any number there
    // It may have fallen asleep beside a rock, in the rock's cell. A hop from there could end inside the rock.
    point place = is_in_a_free_cell(who.position()) ? who.position() : ai_roaming_path_start(who);
    // Short hops test the cells along the way and not just the waypoint. A gap of 20 px with
    // enough budget is walked as 8, 8 and 4.
    for (double budget = std::min(way, most_px_off_screen); budget > 0 && who.path_position_now < last;) {
        const point waypoint = who.lista_path[static_cast<std::size_t>(who.path_position_now + 1)];
        const double gap = distance(place, waypoint), hop = std::min({longest_hop, budget, gap});
        // Within 0.01 px the place stays as it is, which avoids dividing by a gap of 0. The
        // waypoint then counts as reached below.
        const point next = gap < there ? place : place + (waypoint - place) * (hop / gap);
        // A blocked cell or a coordinate that is no finite number ends the whole path. The NPC
        // stays at the last place it reached.
        if (!std::isfinite(gap) || (next != place && !is_in_a_free_cell(next))) {
            who.path_position_now = last;
            break;
        }
        place = next;
        budget -= hop;
        if (gap - hop < there)
            ++who.path_position_now;
    }
    who.set_position(place);
    // The roster slot has its own copy of the position, which must change together with the NPC's.
    slot_at(slot).x = place.x;
    slot_at(slot).y = place.y;
}

void ai_roaming_offscreen_fight(int slot, const rectangle& active_area)
{
    roaming_room_state& state = ai_roaming_state();
    npc* const self = fighter_in(state, slot, active_area);
    // Only a member of a roaming group starts a fight, but its enemy can be an NPC without a
    // group.
    npc* const enemy = self && self->roaming_group_id >= 0 ? nearest_enemy(state, *self, active_area) : nullptr;
    if (!enemy)
        return;
    // Both sides wait even when the draw below prevents the fight. Otherwise enemies who stay
    // close would draw again at every turn, and a low chance would soon mean a sure fight.
    for (const int side : {slot, *enemy->ai_roster_index})
        entry_of(state.next_offscreen_fight_step, side, 0) = state.in_seconds(state.config.offscreen_fight_interval_seconds);
    if (!chance(state.config.offscreen_fight_chance_percent))
        return;

    const auto power_of = [](const npc* who) { return slot_at(*who->ai_roster_index).power; };
    // At equal power minmax gives the first as the smallest and the last as the largest, so these
    // are still two different NPCs.
    const auto [weaker, stronger] = std::ranges::minmax({self, enemy}, {}, power_of);
    const double upset = chance_of_the_weaker(power_of(weaker), power_of(stronger), state.config.offscreen_fight_power_exponent);
    if (upset > 0 && chance(upset))
        ai_roaming_kill_offscreen(*stronger, *weaker);
    else
        ai_roaming_kill_offscreen(*weaker, *stronger);
}

void ai_roaming_kill_offscreen(npc& loser, npc& winner)
{
    roaming_room_state& state = ai_roaming_state();
    // Without looting, weapon, armor and backpack all count as gone. With it, the looting result
    // decides about each.
    stripped_equipment gone{true, true, true};
    if (ai_roaming_claims_enabled() && npc_get_faction(winner.npc_id) != "Mutants") {
        gone = ai_loot_take_from_npc(winner, loser, state.config.loot, ai_roaming_loot_profile_key(winner));
        ai_loot_tier_bump(winner);
        ++state.offscreen_loot_count;
    }
    loser.roaming_strip_equipment = true;
    loser.roaming_strip_weapon = gone.weapon;
    loser.roaming_strip_armor = gone.armor;
    loser.roaming_strip_backpack = gone.backpack;
    npc_fall_off_screen(loser);
    ++state.offscreen_fight_deaths;
    // The flag, the stripped equipment and the death count are all set before the event, because
    // its handlers receive the loser itself.
    loser.npc_died_event_sent = true;
    mods_perform_event("npc_died", loser, loser.npc_id, instance_id{}, true, loser.x(), loser.y());
}
