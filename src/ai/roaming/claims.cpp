/*
 * Keeps the claims that NPCs hold on bodies and decides in each step what their owners do about
 * them. A claim starts when an NPC kills someone or when a group scavenges near its destination.
 * The step function then passes it to an heir, releases it, or lets the owner warn the player or
 * loot. An owner can hold several claims, and claim_duty_count counts them. Creating, inheriting
 * and releasing must keep that count right, because the owner's duty ends when it reaches 0.
 */
#include "ai/roaming/claims.h"

#include "ai/roaming/claim_work.h"
#include "ai/roaming/path_queue.h"
#include "ai/roaming/roaming.h"
#include "ai/roaming/roaming_attention.h"
#include "core/find.h"
#include "devtools/debug_switches.h"
#include "foundation/difficulty.h"
#include "inventory/containers/container.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"

using namespace ai;

namespace {

using claim_ref = std::shared_ptr<roaming_claim>;
using owner_set = std::vector<const roaming_member*>;

claim_ref ai_roaming_claim_find(instance_id body)
{
    if (const roaming_room_state* const state = ai_roaming_existing_state())
        for (const claim_ref& claim : state->claims)
            if (claim->body.id() == body)
                return claim;
    return nullptr;
}

member_ref member_for(const std::vector<member_ref>& members, const npc& who)
{
    const auto found = std::ranges::find_if(members, [&](const member_ref& member) { return member->living() == &who; });
    return found == members.end() ? nullptr : *found;
}

// Makes a member record for an NPC without a group on its first claim and finds the same record
// again later, so that one count covers all its claims. The home stored here is where a release
// sends it back to.
member_ref static_owner_for(roaming_room_state& state, npc& who)
{
    if (!who.ai_execution || roster_npc(who.ai_roster_index.value_or(-1)) != &who || ai_roaming_npc_is_leaving(who))
        return nullptr;
    if (member_ref known = member_for(state.static_owners, who))
        return known;
    const member_ref owner = state.static_owners.emplace_back(std::make_shared<roaming_member>());
    owner->npc = who;
    owner->roster_index = *who.ai_roster_index;
    owner->is_static = true;
    owner->home = who.original;
    ai_roaming_member_store_npc_values(*owner);
    return owner;
}

// Null for an NPC that can't own a claim.
member_ref ai_roaming_claim_owner_for(npc& who)
{
    if (!who.is_active() || who.faction == "Mutants")
        return nullptr;
    // A negative id means no group. An NPC in a group uses the member record that the group
    // already has.
    if (who.roaming_group_id < 0)
        return static_owner_for(ai_roaming_state(), who);
    const roaming_group* const group = ai_roaming_group_of(who);
    return group ? member_for(group->members, who) : nullptr;
}

// A travelling group is met at its destination, otherwise the nearest living mate is the goal:
// with mates 50 and 120 px away, the one at 50. Empty if there is no group or no other living
// member.
std::optional<point> ai_roaming_group_rejoin_point(const roaming_group* group, const npc& who)
{
    if (!group)
        return {};
    // A group on its first patrol has no destination yet.
    if (group->state == group_state::travelling && group->destination != point{})
        return group->destination;
    std::optional<point> nearest_mate;
    for (const member_ref& member : group->members)
        if (const npc* const mate = member->living(); mate && mate != &who
            && (!nearest_mate || distance(mate->position(), who.position()) < distance(*nearest_mate, who.position())))
            nearest_mate = mate->position();
    return nearest_mate;
}

// Takes one claim off the owner. Returns its NPC if that lives and has no other claim.
npc* relieve(roaming_member& owner)
{
    owner.claim_duty_count = std::max(0, owner.claim_duty_count - 1);
    npc* const who = owner.claim_duty_count == 0 ? owner.living() : nullptr;
    if (who)
        ai_roaming_claim_end_duty(*who);
    return who;
}

// The caller must pass a reference of its own and not an element of state.claims, because the
// erase would destroy or overwrite that element while it is still in use.
void ai_roaming_claim_release(roaming_room_state& state, const claim_ref& claim)
{
    std::erase(state.claims, claim);
    const member_ref& owner = claim->owner_member;
    // Null if the owner is dead or still has another claim; in the second case it must stay on
    // duty and not be sent away.
    const npc* const who = relieve(*owner);
    if (!who || owner->left_group)  // an owner that has left its group is on its way to an exit
        return;
    if (const auto way_back = owner->is_static ? owner->home : ai_roaming_group_rejoin_point(ai_roaming_group_of(*who), *who))
        ai_roaming_member_send_to(state, owner, *way_back);
}

member_ref ai_roaming_claim_find_heir(const roaming_room_state& state, const roaming_claim& claim)
{
    // A group's claim stays in the group: the first other active member inherits it, however far
    // away it is.
    if (claim.group) {
        for (const member_ref& member : claim.group->members)
            if (member != claim.owner_member && member->living() && member->living()->is_active())
                return member;
        return nullptr;
    }
    npc* heir = nullptr;
    // Shrinks with each better match. With a radius of 500 and candidates at 300, 400 and 200 px,
    // the first is taken, the second skipped and the third wins.
    double nearest_gap = state.config.static_heir_radius_px;
    for (npc& who : each_npc())
        if (const double gap = distance(who.position(), claim.place);
            gap < nearest_gap && who.id() != claim.owner_member->npc.id() && who.faction == claim.owner_faction && who.hp > 0) {
            heir = &who;
            nearest_gap = gap;
        }
    // Only the nearest candidate is asked. If it can't own a claim, the claim ends, even if
    // another one stands a little farther off.
    return heir ? ai_roaming_claim_owner_for(*heir) : nullptr;
}

// Passes the claim to an heir when its owner is gone. False when the claim is over.
bool keep_alive(const roaming_room_state& state, roaming_claim& claim)
{
    if (state.step_count >= claim.expires_step || !claim.body.living())
        return false;
    if (claim.owner_member->living() && !claim.owner_member->left_group)
        return true;
    const member_ref heir = ai_roaming_claim_find_heir(state, claim);
    if (!heir)
        return false;
    // The count moves from the old owner to the heir before owner_member changes, since relieve
    // needs the old one.
    relieve(*claim.owner_member);
    ++heir->claim_duty_count;
    claim.owner_member = heir;
    // Assigns only the claim_progress base, so the heir starts with fresh progress while the
    // fields of roaming_claim itself keep their values.
    static_cast<claim_progress&>(claim) = {};
    return true;
}

// Once looting has begun or the warning has run its time, a player nearby no longer interrupts the
// claim.
bool calls_for_warning(const roaming_room_state& state, const roaming_claim& claim)
{
    return !claim.loot_started_step && !claim.owner_warning_done && state.player
        && distance(*state.player, claim.place) <= state.config.claim_player_distance_px;
}

void finish_looting(roaming_room_state& state, const claim_ref& claim)
{
    // Marks the body so that groups don't claim it again when they scavenge; the other entries
    // keep their mark.
    for (roaming_recent_body& recent : state.recent_bodies)
        recent.looted |= recent.body == claim->body;
    ++state.claim_looted_count;
    ai_roaming_claim_release(state, claim);
}

// An owner works on one claim in a step: a looting that has begun goes first, then a warning, then its oldest claim.
struct owners_at_work {
    // The first two are filled before any claim is worked on, so that a claim early in the list
    // can give way to a more urgent one behind it. The third fills up during the work.
    owner_set looting, warning, busy;

    bool is_needed_elsewhere(const roaming_claim& claim, bool warns) const
    {
        // Suppose an owner has an idle claim A and a later claim B whose looting has begun. A is
        // held back because the owner is in looting, and B goes ahead. If B only called for a
        // warning, A would wait for it as well.
        const roaming_member* const owner = claim.owner_member.get();
        return contains(busy, owner)
            || (!claim.loot_started_step && (contains(looting, owner) || (!warns && contains(warning, owner))));
    }
};

void work_on(roaming_room_state& state, const claim_ref& claim, owners_at_work& owners)
{
    const bool warns = calls_for_warning(state, *claim);
    if (owners.is_needed_elsewhere(*claim, warns))
        return claim->loot_started_step.reset();
    // Entered before the check for contact, so an owner that is in contact doesn't turn to its
    // next claim instead.
    owners.busy.push_back(claim->owner_member.get());
    if (ai_roaming_npc_has_contact(*claim->owner_member->living()))
        return claim->loot_started_step.reset();
    // When the warning time has run out this is false, and looting follows in the same step.
    if (warns && ai_roaming_claim_warn_player(state, *claim))
        return;
    if (ai_roaming_claim_loot_body(state, *claim))
        finish_looting(state, claim);
}

}

bool ai_roaming_claims_enabled() { return debug_switches().roaming_enabled && difficulty_get(difficulty::npc_claim_bodies) != 0; }

bool ai_roaming_claim_create(container& body, npc& claimer)
{
    if (!ai_roaming_claims_enabled() || ai_roaming_claim_find(body))
        return false;
    // The owner is found before anything is added, so an NPC that can't own a claim leaves no
    // trace in the list.
    const member_ref owner = ai_roaming_claim_owner_for(claimer);
    if (!owner)
        return false;
    roaming_room_state& state = ai_roaming_state();
    roaming_claim& claim = *state.claims.emplace_back(std::make_shared<roaming_claim>());
    claim.body = body;
    claim.place = body.position();
    claim.group = ai_roaming_group_of(claimer);
    claim.owner_faction = claimer.faction;
    claim.owner_member = owner;
    claim.expires_step = state.in_seconds(state.config.claim_lifetime_seconds);
    ++owner->claim_duty_count;
    // Sent last, when the claim is complete and counted, so handlers find it in its final form.
    mods_perform_event("roaming_body_claimed", claimer, body, body.x(), body.y());
    return true;
}

// Records the body even when claims are switched off, as only the roaming switch is checked here.
// A killer that is not an NPC gets no claim.
void ai_roaming_body_dropped(container& body, instance_id killer)
{
    if (!debug_switches().roaming_enabled)
        return;
    roaming_room_state& state = ai_roaming_state();
    state.recent_bodies.push_back({body, body.position(), state.step_count});
    // One removal per call is enough to hold a steady limit, since each call adds one body. The
    // oldest goes first.
    if (static_cast<double>(state.recent_bodies.size()) > state.config.recent_body_limit)
        state.recent_bodies.pop_front();
    if (npc* const claimer = as_npc(find_instance(killer)))
        ai_roaming_claim_create(body, *claimer);
}

void ai_roaming_group_scavenge_bodies(roaming_room_state& state, roaming_group& group)
{
    const roaming_config& config = state.config;
    // Moves on after each claim made, which shares the bodies out: three living members and four
    // bodies get the turns 0, 1, 2, 0.
    std::size_t turn = 0;
    // Loops over a copy, because a new claim calls mod handlers, which could change the list.
    for (const auto recent_bodies = state.recent_bodies; const roaming_recent_body& recent : recent_bodies) {
        container* const body = recent.body.living();
        if (!body || body->already_looted || recent.looted || group.members.empty()
            || state.seconds_since(recent.dropped_step) > config.scavenger_body_lifetime_seconds
            || distance(recent.place, group.destination) > config.scavenger_body_radius_px)
            continue;
        if (npc* const claimer = group.members[turn % group.members.size()]->living())
            turn += ai_roaming_claim_create(*body, *claimer);
    }
}

void ai_roaming_claims_step(roaming_room_state& state)
{
    owners_at_work owners;
    // A first pass over all claims, so that is_needed_elsewhere knows each owner's urgent work
    // before the first claim is handled.
    for (const claim_ref& claim : state.claims)
        if (claim->loot_started_step)
            owners.looting.push_back(claim->owner_member.get());
        else if (calls_for_warning(state, *claim))
            owners.warning.push_back(claim->owner_member.get());

    const bool may_claim = ai_roaming_claims_enabled();  // the player may change the rules in the middle of a raid
    // Another copy, since releasing a claim erases it from state.claims. It also keeps each claim
    // alive until its turn is over. With claims switched off, all of them are released here.
    for (const std::vector<claim_ref> claims = state.claims; const claim_ref& claim : claims)
        if (may_claim && keep_alive(state, *claim))
            work_on(state, claim, owners);
        else
            ai_roaming_claim_release(state, claim);
}

bool ai_roaming_body_is_marked(instance_id body) { return ai_roaming_claim_find(body) != nullptr; }

bool ai_roaming_body_needs_warning(instance_id body)
{
    const claim_ref claim = ai_roaming_claim_find(body);
    return claim && !claim->warned;
}

// The first touch of a claimed body only brings a warning and returns true. The next one makes a
// living owner hostile to the player, ends the claim and returns false, as for a body without a
// claim.
bool ai_roaming_claim_on_interact(const instance& body, const instance& player)
{
    const claim_ref claim = ai_roaming_claim_find(body);
    if (!claim)
        return false;
    roaming_room_state& state = ai_roaming_state();
    if (!std::exchange(claim->warned, true)) {
        ai_roaming_claim_say_warning(state, *claim);
        // Lets the owner set out for the player without waiting for the interval of an earlier
        // walk.
        claim->next_move_step = 0;
        return true;
    }
    if (npc* const owner = claim->owner_member->living()) {
        owner->roaming_hostile_target = player;
        ai_roaming_claim_turn_on(*owner, player);
        ++state.claim_hostile_count;
    }
    ai_roaming_claim_release(state, claim);
    return false;
}

bool ai_roaming_npc_is_hostile_to(const npc& who, const instance& other) { return who.roaming_hostile_target.id() == other.id(); }

// A member of a group with the scavenger motive loots by that profile whatever its faction; the
// others loot by faction.
std::string_view ai_roaming_loot_profile_key(const npc& looter)
{
    const roaming_group* const group = ai_roaming_group_of(looter);
    return group && group->noise_motive == motive::scavenger ? "scavenger" : npc_get_faction(looter.npc_id).view();
}
