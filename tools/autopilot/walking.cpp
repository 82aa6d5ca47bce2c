/*
 * Walks the local player to things and takes up what they offer. walk_to asks for a route and
 * follow steers along it, using a doorway through interact where a waypoint names one. Where the
 * player gets stuck, the waypoint is put in snags_ and the next route goes round it. Every loop
 * that passes frames asks whether the raid is over, since any frame may end it, and dangers are
 * seen to between steps.
 */
#include "autopilot.h"
#include "route.h"

#include "engine/space/collision.h"
#include "game_ui/aim_cursor.h"
#include "player/player.h"
#include "world/families.h"
#include "world/room_services.h"

#include <algorithm>

namespace {

constexpr double close_enough = 1;
constexpr int frames_at_a_run = 12, frames_for_a_waypoint = 90, most_new_starts = 30;

}

// Finds those asleep too, so distance doesn't matter. The dereference at the end relies on
// trace_error not returning.
instance& autopilot::the(std::string_view kind)
{
    instance* const found = first(kind_by_name(kind), who::asleep_too);
    if (!found)
        trace_error("This place lacks ", kind);
    return *found;
}

// True once the player is there, false when no way is known or the raid is over. Having a way and
// failing on it 30 times is an error instead.
bool autopilot::walk_to(const instance& target, double within, int most_places)
{
    const point goal = target.position();
    const auto has_arrived = [&](point p) {
        // The margin allows for follow stopping up to 1 short. With 14 asked, the last place is
        // under 13 from the goal, and the player still ends up within 14.
        return distance(p, goal) < within - close_enough && !blocked(p, goal, family::solid);
    };
    const auto is_near = [&](point p) { return distance(p, goal) < within - close_enough; };
    // A goal that stands inside something solid would always count as blocked, so there being near
    // is enough.
    const bool is_walled_in = at_point(goal, family::solid);
    // Snags hold for one walk only: what was in the way then may have moved since.
    snags_.clear();
    for (int start = 0; start < most_new_starts && !raid_is_over(); ++start) {
        const auto route =
            is_walled_in ? find_route(goal, is_near, most_places, snags_) : find_route(goal, has_arrived, most_places, snags_);
        const bool arrived = route && follow(*route);
        steer({});
        if (arrived || !route)
            return arrived;
    }
    if (!raid_is_over())
        trace_error("Stuck at ", local_player()->x(), ", ", local_player()->y(), " in the state ",
            player_state_name(local_player()->state));
    return false;
}

// False when the player was pushed off the route or can't get on.
bool autopilot::follow(const std::vector<waypoint>& route)
{
    constexpr double look_ahead = 8;
    for (const waypoint& next : route) {
        for (int frames = 0; !raid_is_over() && distance(local_player()->position(), next.place) > close_enough; ++frames) {
            // The waypoint is remembered as a snag, and walk_to looks for another way from where
            // the player now stands.
            if (frames > frames_for_a_waypoint) {
                snags_.push_back(next.place);
                return false;
            }
            // The time spent on a danger isn't held against the waypoint, so its count starts
            // again.
            while (!raid_is_over() && see_to_dangers())
                frames = 0;
            if (raid_is_over())
                return false;
            const point way = next.place - local_player()->position();
            // Runs only in the first 12 frames towards a waypoint, and never to the last one or to
            // a doorway, where the feet have to stop within 1 of the mark.
            steer(way, frames < frames_at_a_run && &next != &route.back() && next.doorway == instance_id{});
            // The pointer goes a twentieth of the way each frame, so it turns smoothly: from 100
            // off, it moves 5 and then 4.75. It is drawn to a point eight times as far ahead as
            // the waypoint.
            aim(aim_point() + (local_player()->position() + way * look_ahead - aim_point()) * 0.05);
            next_frame();
        }
        // A doorway that can't be used breaks off the route, as the next waypoint lies beyond it.
        if (raid_is_over() || (next.doorway != instance_id{} && !interact(enum_p_int::enter, next.doorway)))
            return false;
    }
    return true;
}

// Turns the wheel until the offer is the chosen one. Without a target, any offer of that code will do.
bool autopilot::interact(enum_p_int what, instance_id target)
{
    constexpr int frames_to_wake_up = 90;
    steer({});
    const auto is_wanted = [&](const interaction& offer) {
        // For enter the code is ignored and the target alone decides, so callers should name one.
        return (target == instance_id{} || offer.target == target) && (offer.code == what || what == enum_p_int::enter);
    };
    const interaction_offer& offers = this_room().interactions;
    for (int frames = 0; frames < frames_to_wake_up && !raid_is_over(); ++frames) {
        const auto found = std::ranges::find_if(offers.list, is_wanted);
        const int wanted = int(found - offers.list.begin());
        // The key acts on the selected offer, so it is pressed only once that is the wanted one.
        // True means that it was pressed, not that anything came of it.
        if (found != offers.list.end() && wanted == offers.selected) {
            tap(input_action::interact);
            step(4);
            if (what == enum_p_int::loot || what == enum_p_int::enter)
                leave_talk();  // somebody came by in that very frame and was spoken to instead
            return true;
        }
        // One notch a frame towards the wanted offer. The list is searched anew each time, as
        // offers come and go while the player stands there.
        if (found != offers.list.end())
            scroll_offers(wanted > offers.selected);
        next_frame();
    }
    return false;
}
