/*
 * Moves sleeping NPCs and settles their fights without running them as full instances.
 * `npc_off_screen_step` passes a cursor over the roster and gives the slot under it to `visit`,
 * which uses either the roaming AI or the older rules of routes and chance meetings. Positions and
 * deaths are written both to the NPC and to its slot, because fights measure distance on the
 * slots. `npc_off_screen_spread` is separate from the turns and parts sleepers who share a spot.
 */
#include "npc/off_screen.h"

#include "ai/behaviours/daily_life/routes.h"
#include "ai/core/preparation.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming_off_screen.h"
#include "core/lifetime.h"
#include "devtools/debug_switches.h"
#include "engine/world/rooms.h"
#include "foundation/helpers.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"
#include "worldgen/raid_map.h"

namespace {

constexpr double dynamic_npc_speed = 0.3;  // px a step
constexpr int d_npc_tick_max = 1;          // frames between two batches
constexpr int d_npc_same_time = 1;         // slots in a batch

struct roster_cursor {
    int d_npc_tick = 0, d_npc_same_time_now = 0;
};
room_state<roster_cursor> cursor;

// Returns the steps that a slot makes in its turn. In a longer roster the turns come less often, but each has more steps.
int steps_a_turn()
{
    // With 100 slots a turn comes every 100 frames and has 30 steps, which is 9 px along a route.
    // The result is rounded down, so a roster of three gives no steps.
    const int batches = static_cast<int>(raid_npc_roster().size()) / d_npc_same_time;
    return static_cast<int>(dynamic_npc_speed * d_npc_tick_max * batches);
}

bool is_well_inside_the_map(point place)
{
    constexpr double rim = 320;
    return place.x >= rim && place.x <= room_width() - rim && place.y >= rim && place.y <= raid_map_height() - rim;
}

// Starts where the NPC really stands, because it may have left its route while it was awake.
void walk_route(npc& walker, roster_slot& slot)
{
    constexpr double arrived = 2;
    point place = walker.position();
    // `path_position_now` is the last point reached, and the walk ends when that is the final one.
    // At -1 the NPC still heads for point 0.
    for (int steps = steps_a_turn(); steps > 0 && walker.path_position_now < std::ssize(walker.lista_path) - 1; --steps) {
        const point next = walker.lista_path[static_cast<std::size_t>(std::max(0, walker.path_position_now + 1))];
        place = place + step_towards(direction(place, next), dynamic_npc_speed);
        // Being within 2 px counts as reached, since steps of 0.3 px would seldom land on the
        // point itself.
        if (distance(place, next) < arrived)
            ++walker.path_position_now;
    }
    // The slot must follow, because `look_for_fights` runs right after this and reads the slot's
    // place.
    walker.set_position(place);
    slot.x = place.x;
    slot.y = place.y;
}

void look_for_fights(npc& self, const roster_slot& own, const rectangle& active_area)
{
    constexpr double meeting_percent = 40, reach = 120;
    const faction_id side = npc_get_faction(own.npc_id);
    // Deaths only clear slots and never resize the roster, so the loop and the references into it
    // stay valid. The NPC's own slot is passed over because its side is the same.
    for (const roster_slot& slot : raid_npc_roster()) {
        if (!chance(meeting_percent) || distance({own.x, own.y}, {slot.x, slot.y}) >= reach)
            continue;
        npc* const other = as_npc(slot.id.living());
        const faction_id other_side = npc_get_faction(slot.npc_id);
        if (!other || !npc_is_far_away(*other, active_area) || npc_is_spared_off_screen(*other) || other_side == side
            || get_relation_permanent(side, other_side) != relation::hostile)
            continue;
        // The weaker side wins by an upset at half the ratio of the powers: 20 against 80 gives 20
        // / 160, or 12.5%. A power of 0 never wins, and testing for it first also avoids dividing
        // zero by zero.
        const auto [low, high] = std::minmax(own.power, slot.power);
        const bool upset = low > 0 && chance(low / (2 * high) * 100);
        const double losing_power = upset ? high : low;
        // This compares powers and not NPCs, so with equal powers both fall.
        if (slot.power == losing_power)
            npc_fall_off_screen(*other);
        // The dead fight no further, but a winner goes on to the next slot and may have several
        // fights in one turn.
        if (own.power == losing_power)
            return npc_fall_off_screen(self);
    }
}

void live_by_the_older_rules(int index, npc& who, const rectangle& active_area)
{
    roster_slot& slot = raid_npc_roster()[static_cast<std::size_t>(index)];
    const bool inside = is_well_inside_the_map(who.position());
    // The AI's routes take a distance in px instead of steps. Near the rim it is 0, and the older
    // walk below is left out too.
    if (ai_routes_drive(who))
        ai_routes_offscreen(*who.ai_execution, index, inside ? steps_a_turn() * dynamic_npc_speed : 0);
    else if (inside && !who.lista_path.empty() && !active_area.contains(who.position()))
        walk_route(who, slot);
    // Asked after the walk, so an NPC that has just entered the active area doesn't fight unseen.
    if (npc_is_far_away(who, active_area))
        look_for_fights(who, slot, active_area);
}

void roam(int index, npc& who)
{
    const double way = ai_roaming_offscreen_distance(index, who);
    if (ai_routes_drive(who))
        ai_routes_offscreen(*who.ai_execution, index, way);
    else if (who.is_asleep())
        ai_roaming_walk_offscreen(who, index, way);
}

bool is_taken(const npc& self, point place)
{
    constexpr double body = 14;
    for (const npc& other : each_npc(who::asleep_too))
        if (&other != &self && distance(other.position(), place) < body)
            return true;
    return false;
}

void stand_apart(npc& self)
{
    // Takes the nearest free place. When all are taken, the NPC stays where it is.
    std::vector<point> places = ai_roaming_spawn_points(self.position());
    std::erase_if(places, [&](point place) { return is_taken(self, place); });
    if (!places.empty())
        self.set_position(std::ranges::min(places, {}, [&](point place) { return distance(place, self.position()); }));
}

void visit(int index, const rectangle& active_area)
{
    const bool roaming = debug_switches().roaming_enabled && ai_roaming_raid_is_running();
    const roster_slot& slot = raid_npc_roster()[static_cast<std::size_t>(index)];
    // Under the older rules, slots that don't travel have no turn of their own, though a traveller
    // may still attack them.
    npc* const walker = slot.follow_path ? as_npc(slot.id.living()) : nullptr;
    if (walker && roaming)
        roam(index, *walker);
    else if (walker)
        live_by_the_older_rules(index, *walker, active_area);
    if (roaming)
        ai_roaming_offscreen_fight(index, active_area);
}

}

// A sleeping pack walks to one and the same point, so its members would wake on top of each other. The AI of people makes them
// step aside by itself.
void npc_off_screen_spread(const rectangle& waking)
{
    // Each move counts at once for the next sleeper. Of three at one point, the first two step
    // aside, and the third then finds its place free and stays.
    for (npc& sleeper : each_npc(who::asleep_too))
        if (sleeper.is_asleep() && sleeper.hp > 0 && sleeper.roaming_group_id >= 0 && !ai_human_supported(sleeper)
            && waking.overlaps(sleeper.bounding_box()) && is_taken(sleeper, sleeper.position()))
            stand_apart(sleeper);
}

bool npc_is_far_away(const npc& who, const rectangle& active_area)
{
    return who.is_asleep() && !active_area.contains(who.position());
}

bool npc_is_spared_off_screen(const npc& who)
{
    return !who.follow_path && who.roaming_group_id < 0 && who.npc_speaker_id != "no_speaker";
}

void npc_fall_off_screen(npc& loser)
{
    loser.hp = roster_dead_hp;
    loser.play_sound_death = false;
    loser.dead_outside_game_window = false;
    roster_mark_dead(loser);
}

void npc_off_screen_step(const rectangle& active_area)
{
    // The empty roster has to be tested first, because `visit` would otherwise index a slot that
    // doesn't exist.
    if (raid_npc_roster().empty() || ++cursor->d_npc_tick < d_npc_tick_max)
        return;
    cursor->d_npc_tick = 0;
    for (int left = d_npc_same_time; left > 0; --left) {
        visit(cursor->d_npc_same_time_now, active_area);
        // The roster never shrinks, so wrapping here keeps the cursor in range. Ending the batch
        // as well prevents a slot from having two turns in it.
        if (++cursor->d_npc_same_time_now >= std::ssize(raid_npc_roster())) {
            cursor->d_npc_same_time_now = 0;
            return;
        }
    }
}
