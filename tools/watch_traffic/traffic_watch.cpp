/*
 * Runs a raid frame by frame and checks the roaming groups as it goes. Time passes through
 * next_frame, which the waits call in a loop, so the checks also run while a tour or a visit is
 * merely waiting. What they find is gathered in faults, while members_ remembers between frames
 * where an NPC last got ahead. enter has to come first, since it builds the map and empties that
 * memory.
 */
#include "traffic_watch.h"

#include "ai/core/execution.h"
#include "ai/roaming/claims.h"
#include "ai/roaming/mod_interface.h"
#include "ai/roaming/places.h"
#include "ai/roaming/roaming.h"
#include "core/random.h"
#include "engine/space/collision.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "environment/weather/emission.h"
#include "npc/actors/npc.h"
#include "npc/npc_roster.h"
#include "player/player.h"
#include "world/families.h"

#include <climits>

namespace {

constexpr double longest_standstill = 240;  // seconds: the wait for stragglers and the longest rest fit in twice

std::string describe(const npc& who) { return join_text({who.npc_id, " at ", std::round(who.x()), ", ", std::round(who.y())}); }

std::string describe_wall(const instance& wall)
{
    const rectangle box = wall.bounding_box();
    return join_text({facts_of(wall.kind()).name, " from ", box.left, ", ", box.top, " to ", box.right, ", ", box.bottom});
}

std::string describe_walk(const ai::roaming_group& group, const npc& who)
{
    return join_text({"the group is ", ai_roaming_mod_group_info(group)["state"], ", waypoint ", who.path_position_now, " of ",
        who.lista_path.size(), ", state ", npc_state_name(who.state), who.ai_execution ? ", route " : "",
        who.ai_execution ? who.ai_execution->route.last_reason : ""});
}

}

// Leaves faults as it is, so a caller that visits several maps has to take the list between them.
// The last wait already runs the checks.
void traffic_watch::enter(area_id area, std::uint32_t seed)
{
    build(area, seed);
    go_in();
    set_drawing(false);
    members_.clear();
    walked_px_ = 0;
    wait_until([] { return local_player()->state == player_state::move; }, 60);
}

void traffic_watch::next_frame()
{
    player& me = *local_player();
    me.wound = me.bleed = me.radiation_accumulata = 0;
    me.hp = me.hp_max = me.hp_max_total = 1e6;
    emission() = {};  // its fallout would end the traffic
    step();

    const ai::roaming_room_state& state = ai_roaming_state();
    for (const ai::roaming_group& group : state.groups)
        for (const ai::member_ref& member : group.members)
            check_member(group, *member);
    // The books are gone through once a second of game time, so a fault there may be noticed up to
    // a second late.
    if (state.step_count % frames_a_second == 0)
        check_books();
}

void traffic_watch::wait(double seconds)
{
    wait_until([] { return false; }, seconds);
}

// Asks done before a frame and once more at the end, so a condition that already holds costs no
// frame, and one met in the last frame still counts.
bool traffic_watch::wait_until(const std::function<bool()>& done, double most_seconds)
{
    for (int frames = 0; frames < most_seconds * frames_a_second && !done(); ++frames)
        next_frame();
    return done();
}

void traffic_watch::check_member(const ai::roaming_group& group, const ai::roaming_member& member)
{
    constexpr double a_move = 48;  // px
    const npc* const who = member.living();
    if (!who)
        return;
    const ai::roaming_room_state& state = ai_roaming_state();
    // An NPC seen for the first time starts at its present place and as not asleep, so it cannot
    // be reported as just woken.
    watched& seen = members_.try_emplace(who->id().id, watched{who->position(), state.step_count}).first->second;
    if (std::exchange(seen.was_asleep, who->is_asleep()) && who->is_active())
        if (const instance* const wall = at_point(who->position(), family::solid))
            fault(describe(*who) + " woke inside " + describe_wall(*wall));

    // Measured from the last noted place, not from the last frame, so slow walking adds up: at 1
    // px a frame the 49th frame passes the 48 px and restarts the clock. Swaying on the spot does
    // not. Those with a reason to stand have their clock restarted too.
    const double way = distance(who->position(), seen.last_place);
    if (way > a_move || who->is_active() || member.claim_duty_count > 0 || group.in_combat || !group.keeps_roaming) {
        walked_px_ += way;
        seen.last_place = who->position();
        seen.moved_at = state.step_count;
    } else if (state.seconds_since(seen.moved_at) > longest_standstill) {
        fault(describe(*who) + " is stuck: " + describe_walk(group, *who));
        // Keeps one standstill from being reported again in the next frame; the branch above sets
        // a real step once the NPC gets going.
        seen.moved_at = INT_MAX;
    }
}

void traffic_watch::check_books()
{
    const ai::roaming_room_state& state = ai_roaming_state();
    for (const auto& claim : state.claims)
        if (state.step_count > claim->expires_step)
            fault("a claim has outlived its time");
    for (const ai::roaming_departure& departure : state.departing)
        if (const npc* const who = departure.member->living();
            who && who->is_asleep() && state.step_count > departure.deadline_step)
            fault(describe(*who) + " should have left");
    for (int slot = 0; slot < std::ssize(raid_npc_roster()); ++slot)
        if (const roster_slot& entry = raid_npc_roster()[static_cast<std::size_t>(slot)];
            entry.id != nullptr && !roster_npc(slot))
            fault(join_text({"slot ", slot, " has lost its ", entry.npc_id}));
}

void traffic_watch::fault(const std::string& what)
{
    // Compares without the time at the end, so a claim reported after 75 s is not listed again at
    // 76 s. A text with a position in it counts as new once the rounded position differs.
    const bool is_known = std::ranges::any_of(faults, [&](const std::string& line) { return line.starts_with(what); });
    if (!is_known)
        faults.push_back(join_text({what, " after ", ai_roaming_state().step_count / frames_a_second, " s"}));
}

// Widens the search by half each time, 32, 48, 72 and so on up to about 1845 px. If no cell is
// found the player stays put.
void traffic_watch::put_player(point near)
{
    for (double reach = 32; reach < 2000; reach *= 1.5)
        if (const std::optional<point> place = ai_roaming_pick_cell_near(near, 0, reach))
            return local_player()->set_position(*place);
}

// Goes by each axis on its own: in a room 4000 wide, x 1000 leads to 3400 and x 3000 to 600.
void traffic_watch::leave_for_the_far_side()
{
    const point here = local_player()->position();
    put_player({room_width() * (here.x < room_width() / 2 ? 0.85 : 0.15),
        raid_map_height() * (here.y < raid_map_height() / 2 ? 0.85 : 0.15)});
}

void traffic_watch::drop_in()
{
    constexpr double badly_hurt = 0.2;
    std::vector<ai::member_ref> living;
    for (const ai::roaming_group& group : ai_roaming_state().groups)
        std::ranges::copy_if(group.members, std::back_inserter(living), &ai::roaming_member::living);
    const ai::member_ref* const host = game_random().pick(living);
    if (!host)
        return;
    put_player((*host)->living()->position() + point{100, 0});
    ai_roaming_noise_add(local_player()->position());
    wait(20);
    // The NPC may have died during the wait, so it is looked up again through its member.
    if (npc* const who = (*host)->living(); who && who->hp > 0 && ai_roaming_npc_has_contact(*who))
        who->hp = (*host)->max_hp * badly_hurt;
}

// A round takes 60 s, 20 of them in drop_in, or 40 s when nobody is left alive. The end is checked
// between rounds, so the last one may run over.
void traffic_watch::tour(double minutes)
{
    const int end = ai_roaming_state().in_seconds(minutes * 60);
    while (ai_roaming_state().step_count < end) {
        drop_in();
        leave_for_the_far_side();
        wait(40);
    }
}

std::string traffic_watch::report() const
{
    return join_text(
        {ai_roaming_debug_text(), "\nwalked ", std::round(walked_px_ / 1000), " thousand px; stacks taken from bodies ",
            ai_roaming_state().claim_items_taken, ", losers stripped ", ai_roaming_state().offscreen_loot_count});
}
