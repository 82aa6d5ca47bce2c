// Lets team-mates take turns at pushing and relocating, and answers what the tactics ask about mates.

#include "ai/core/execution.h"
#include "ai/core/team.h"
#include "ai/spatial/claims.h"
#include "core/find.h"
#include "core/lifetime.h"

#include <array>

using namespace ai;

namespace {

// Size of each table for the whole room. When all 32 turns of a table run, nobody can begin
// another push or relocation of that sort.
constexpr int slot_count = 32;
constexpr int lease_frames = 60;  // after the holder's last step

// One entry in either table. A push lease has its expires moved on by each renewal, while a
// relocation start keeps the frame it was given.
struct turn {
    handle<npc> holder;
    bt_token token = no_token;
    handle<> target;
    int expires = 0;  // a frame; an empty slot has long expired
    lease_kind kind = lease_kind::advance;

    bool runs() const { return expires > ai_world_frame(); }
};

struct turn_tables {
    std::array<turn, slot_count> pushers, relocation_starts;
};
room_state<turn_tables> tables;

// Null once the turn is over, or its holder has another target.
execution_record* taker_of(const turn& taken)
{
    // A change of target ends the turn at once, even with frames left.
    execution_record* const e = taken.runs() ? ai_team_execution(taken.holder) : nullptr;
    return e && e->knowledge.valid && e->knowledge.target == taken.target ? e : nullptr;
}

// A lease also ends with its action.
execution_record* holder_of(const turn& lease)
{
    // Relocation starts are checked by taker_of alone, so they can hold mates back after their
    // action has ended.
    execution_record* const e = taker_of(lease);
    return e && ai_commands_active(*e, lease.token) ? e : nullptr;
}

// push_slot is only an index. ai_team_push_capacity may clear a slot without telling its former
// holder, and another NPC may then take it, so the id in the slot decides.
turn* lease_of(const execution_record& e)
{
    turn* const lease = e.team.push_slot >= 0 ? &tables->pushers[e.team.push_slot] : nullptr;
    return lease && lease->holder.id() == e.npc.id() ? lease : nullptr;
}

int limit_of(const execution_record& e, lease_kind kind)
{
    if (kind == lease_kind::advance)
        return e.config().communication.max_pushers;
    return e.combat.scatter.repeating ? e.config().scatter.max_simultaneous : e.config().scatter.opening_max_simultaneous;
}

bool fights_beside(const execution_record& e, const execution_record* other)
{
    return other && ai_team_same_target(e, *other) && ai_team_members(e, *other);
}

// The entry only says that the mate was seen on the same target within the last 60 frames, so
// target and team are checked again here.
execution_record* ai_team_flank_peer(const execution_record& e, const npc_at_frame& entry)
{
    execution_record* const peer = ai_world_frame() - entry.frame <= neighbor_frames ? ai_team_execution(entry.npc) : nullptr;
    return fights_beside(e, peer) ? peer : nullptr;
}

// Works for the NPC's own note and for a mate's, because the note's target is compared with what
// this NPC is fighting now.
bool is_recent(const execution_record& e, const std::optional<fire_note>& note)
{
    return note && note->target == e.knowledge.target
        && ai_world_age(note->frame) <= e.config().flank_opportunity.ally_fire_seconds;
}

// The role counts only while it names this mate, its time on the peer's own clock has not run out,
// and the peer's commands still belong to the action that took it.
bool covers(const execution_record* peer, const execution_record& mate)
{
    if (!peer)
        return false;
    const std::optional<covering_record>& role = peer->combat.covering;
    return role && role->ally.id() == mate.npc.id() && peer->now < role->until && ai_commands_owned(*peer, role->token);
}

// Adds the time since the report to the age it had then: a sighting 2 seconds old, reported 1
// second ago, is 3 seconds old.
double age_of(const contact_packet& report) { return report.age + ai_world_age(report.frame); }

}

// Counts the mates who hold a lease of this kind on the same target. It also clears dead leases on
// the way, so a mere question changes the table.
bool ai_team_push_capacity(const execution_record& e, lease_kind kind)
{
    if (!ai_team_execution(&e.npc) || !e.knowledge.valid)
        return false;
    int limit = limit_of(e, kind), pushing = 0;
    bool has_free_slot = false;
    for (turn& lease : tables->pushers) {
        const execution_record* const holder = holder_of(lease);
        if (!holder) {
            // A lease whose action has ended may have frames left. ai_team_begin_push looks at the
            // frames alone and would take the slot for occupied.
            lease = {};
            has_free_slot = true;
        } else if (lease.kind == kind && holder == &e) {
            // A holder may go on even if the limit has been reached.
            return true;
        } else if (lease.kind == kind && fights_beside(e, holder)) {
            ++pushing;
            // The strictest limit among those involved wins. With an own limit of 3 and one
            // pushing mate whose limit is 1, the count is 1 and the answer is no.
            limit = std::min(limit, limit_of(*holder, kind));
        }
    }
    return has_free_slot && pushing < limit;
}

bool ai_team_begin_push(execution_record& e, bt_token token, lease_kind kind)
{
    if (!ai_commands_active(e, token) || !ai_team_push_capacity(e, kind))
        return false;
    // Comes after the check, so a refused NPC keeps its old lease. Releasing first in the other
    // case ensures that it never holds two, for instance when it changes from scatter to advance.
    ai_team_release(e);
    const auto slot = std::ranges::find_if_not(tables->pushers, &turn::runs);
    if (slot == tables->pushers.end())
        return false;
    *slot = {e.npc, token, e.knowledge.target, ai_world_frame() + lease_frames, kind};
    e.team.push_slot = static_cast<int>(slot - tables->pushers.begin());
    return true;
}

// Has to be called before the lease runs out: renewed at frame 100, it runs through frame 159. A
// lapsed lease is not revived but released.
void ai_team_renew(execution_record& e)
{
    if (turn* const lease = lease_of(e); lease && holder_of(*lease))
        lease->expires = ai_world_frame() + lease_frames;
    else
        ai_team_release(e);
}

void ai_team_release(execution_record& e)
{
    if (turn* const lease = lease_of(e))
        *lease = {};
    e.team.push_slot = -1;
}

// A lease alone is not enough. The mate must really be moving along its path, with rounds in the
// gun and no reload, and be close to this NPC.
bool ai_team_advancing_ally(const execution_record& e)
{
    return std::ranges::any_of(tables->pushers, [&](const turn& lease) {
        const execution_record* const mate = holder_of(lease);
        if (lease.kind != lease_kind::advance || !fights_beside(e, mate))
            return false;
        const npc& runner = mate->npc;
        return mate->commands.moving && runner.is_following() && runner.path_speed() > 0 && !runner.reloading
            && runner.ammo_now > 0 && distance(runner.position(), e.npc.position()) <= e.config().magazine.ally_radius_px;
    });
}

// Gives the current frame when there is nothing to wait for, and otherwise the latest expiry among
// mates on the same target.
int ai_team_relocation_wait_frame(const execution_record& e)
{
    int until = ai_world_frame();
    if (!e.config().flank_opportunity.enabled)
        return until;
    for (turn& start : tables->relocation_starts) {
        const execution_record* const mover = taker_of(start);
        if (!mover)
            start = {};
        else if (fights_beside(e, mover))
            until = std::max(until, start.expires);
    }
    return until;
}

bool ai_team_relocation_begin(execution_record& e, bt_token token)
{
    const auto& config = e.config().flank_opportunity;
    if (!config.enabled)
        return true;
    if (!ai_commands_active(e, token) || !e.knowledge.valid || ai_team_relocation_wait_frame(e) > ai_world_frame())
        return false;
    // The stagger starts now: if it ends at frame 130, mates are held back through frame 129.
    const auto slot = std::ranges::find_if_not(tables->relocation_starts, &turn::runs);
    if (slot == tables->relocation_starts.end())
        return false;
    *slot = {e.npc, token, e.knowledge.target, ai_world_frame_after(config.stagger_seconds)};
    return true;
}

// Only a relocation that came to nothing gives its turn back early. After a real move the start
// stays until it expires, which keeps the moves apart. The token keeps a late call for an old
// action from clearing a newer start.
void ai_team_relocation_finish(execution_record& e, bt_token token, bool moved)
{
    for (turn& start : tables->relocation_starts)
        if (!moved && start.holder.id() == e.npc.id() && start.token == token)
            start = {};
}

std::vector<approach_neighbor> ai_team_approach_neighbors(const execution_record& e)
{
    std::vector<const execution_record*> mates;
    const auto consider = [&](const execution_record* other) {
        if (mates.size() < most_neighbors && fights_beside(e, other) && !contains(mates, other))
            mates.push_back(other);
    };
    // Lease holders go first, since the list stops at six. A mate may appear in both sources,
    // hence the test for duplicates.
    for (const turn& lease : tables->pushers)
        consider(holder_of(lease));
    for (const npc_at_frame& entry : e.team.approach_neighbors)
        consider(ai_team_flank_peer(e, entry));

    std::vector<approach_neighbor> neighbors;
    for (const execution_record* const mate : mates) {
        const claim* const goal = ai_spatial_claim_of(*mate);
        const bool is_on_its_way = goal && ai_commands_active(*mate, goal->token);  // a claim may outlast its action
        neighbors.push_back({mate->npc.position(), is_on_its_way ? std::optional(goal->place) : std::nullopt});
    }
    return neighbors;
}

void ai_team_note_fire(execution_record& e)
{
    // A run goes on while each shot follows the last within ally_fire_seconds. If that is 2, shots
    // at 0, 1 and 2.5 seconds share one start, and a shot at 5 begins a new run.
    const int since = is_recent(e, e.team.fired) ? e.team.fired->since_frame : ai_world_frame();
    e.team.fired = {e.npc, e.knowledge.target, ai_world_frame(), since};
}

std::optional<fire_note> ai_team_covering_fire(const execution_record& e)
{
    std::optional<fire_note> newest;
    for (const npc_at_frame& entry : e.team.approach_neighbors) {
        const execution_record* const peer = ai_team_flank_peer(e, entry);
        if (peer && ai_team_can_fire(*peer) && is_recent(e, peer->team.fired)
            && (!newest || peer->team.fired->frame > newest->frame))
            newest = peer->team.fired;
    }
    return newest;
}

handle<npc> ai_team_observed_aim_ally(const execution_record& e, point gun, double aim)
{
    const auto off_aim = [&](const npc& who) { return std::abs(angle_difference(direction(gun, who.position()), aim)); };
    double cone = e.config().flank_opportunity.aim_cone_degrees;
    handle<npc> aimed_at;
    // A gun that points at this NPC is its own problem, so no mate is reported then, however well
    // the aim fits one.
    if (off_aim(e.npc) <= cone)
        return aimed_at;
    for (const npc_at_frame& entry : e.team.approach_neighbors)
        if (const execution_record* const peer = ai_team_flank_peer(e, entry); peer && off_aim(peer->npc) <= cone) {
            aimed_at = peer->npc;
            // Narrowing the cone leaves the mate nearest to the line of aim: after one 6 degrees
            // off, one at 4 replaces it and one at 8 does not.
            cone = off_aim(peer->npc);
        }
    return aimed_at;
}

bool ai_team_needs_cover(const execution_record& e, handle<npc> ally)
{
    const execution_record* const mate = ai_team_execution(ally);
    return fights_beside(e, mate) && (mate->npc.reloading || (mate->commands.moving && mate->team.push_slot >= 0));
}

// Looks only at the first mate in need. If somebody covers that one already, the answer is null.
execution_record* ai_team_cover_recipient(const execution_record& e)
{
    const std::vector<npc_at_frame>& neighbors = e.team.approach_neighbors;
    const auto in_need = std::ranges::find_if(
        neighbors, [&](const npc_at_frame& entry) { return ai_team_flank_peer(e, entry) && ai_team_needs_cover(e, entry.npc); });
    if (in_need == neighbors.end())
        return nullptr;
    // Not null, since ai_team_needs_cover has just found this execution.
    execution_record* const mate = ai_team_execution(in_need->npc);
    const bool is_covered =
        std::ranges::any_of(neighbors, [&](const npc_at_frame& entry) { return covers(ai_team_flank_peer(e, entry), *mate); });
    return is_covered ? nullptr : mate;
}

bool ai_team_support_active(const execution_record& e)
{
    const std::optional<contact_packet>& report = e.team.support;
    return report && e.knowledge.valid && e.knowledge.target == report->target
        && age_of(*report) < e.config().communication.engagement_seconds;
}

void ai_team_support_step(execution_record& e)
{
    constexpr double timid = 1.5, bold = 0.75, slack = 8;
    if (!ai_team_support_active(e) || e.knowledge.visible)
        return;
    const auto& pursuit = e.config().pursuit;
    lost_contact_record& lost = e.combat.lost_contact;
    // Dates the loss of contact from the mate's sighting. At time 100, with a report 3 seconds old
    // and a wait of 5, the search starts at 102. The maximum below keeps old news from bringing it
    // forward.
    const double search_at = e.now - age_of(*e.team.support) + pursuit.lost_contact_seconds;
    lost.search_at = std::max(lost.search_at, search_at);
    if (e.perception.search_until > 0)
        e.perception.search_until = std::max(e.perception.search_until, search_at + pursuit.search_seconds);
    // Such an NPC still puts off its search, but gets no leave to chase.
    if (e.traits().teamwork < e.config().communication.join_teamwork_min || e.combat.pursuit_allowed == false)
        return;
    lost.chase_allowed = true;
    // With a stop distance of 200 px, the most timid NPC has to be more than 308 px away and the
    // boldest more than 158. The slack keeps one that stands right at its stopping distance from
    // setting off again.
    if (distance(e.npc.position(), e.knowledge.place)
        > pursuit.stop_distance_px * mix(timid, bold, e.traits().aggression) + slack)
        e.combat.chase_done = -1;
}
