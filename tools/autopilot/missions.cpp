// The story on a raid: each kind of objective, on foot. One that this raid doesn't allow stays open for the next.

#include "campaigner.h"

#include "core/find.h"
#include "core/text.h"
#include "engine/space/collision.h"
#include "game_ui/inventory/screen.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/loot_arrays.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "world/families.h"
#include "world/seeds.h"
#include "worldgen/objects/doors.h"

#include <algorithm>

namespace {

// How near to come before something is used. walk_to picks a place less than within - 1 away, so
// 14 means a last waypoint under 13 from the thing.
constexpr double arms_length = 14;

// Counts those asleep too, as most of a map may sleep far from the player. Gives null when nobody
// passes the test, and on a tie the first one found stays.
template <typename Test> npc* nearest_npc(Test is_wanted)
{
    const auto away = [](const npc& other) { return distance(other.position(), local_player()->position()); };
    npc* found = nullptr;
    for (npc& other : each_npc(who::asleep_too))
        if (is_wanted(other) && (!found || away(other) < away(*found)))
            found = &other;
    return found;
}

std::string name_and_place(const instance& thing)
{
    return join_text({facts_of(thing.kind()).name, " at ", std::round(thing.x()), ", ", std::round(thing.y())});
}

}

// Makes one attempt at an objective and promises nothing: the caller sees from the objective
// itself whether it is met. A type that no branch names is passed over and stays open.
void campaigner::work_on(const quest_objective_place& place)
{
    const quest_objective& asked = *place.objective;
    // The kind alone isn't enough, as two contracts may ask for the same kind; the slot tells
    // whose target this one is.
    const auto is_the_target = [&](const npc& other) {
        return other.is_a(asked.object) && other.quest_contract_is_me && other.quest_contract_grid_pos == place.slot;
    };
    restock();
    if (asked.is_handed_over())
        fetch(asked.item);
    else if (asked.is_interaction())
        operate(place);
    else if (asked.type == objective_type::kill)
        hunt(place);
    else if (asked.type == objective_type::contract)
        bring_down(nearest_npc(is_the_target));
    else if (place.quest->id == "watcher_headquarters")
        follow_the_railway();
}

// Walks, and after each door unlocked walks again, since the door may have opened the way. False
// when the target is gone, the raid is over or no further door can be opened; only the last of
// these is reported.
bool campaigner::get_to(const instance& target, double within)
{
    // Walking takes many frames, in which the target may be destroyed. So it is held by a handle
    // and asked for anew on each turn, and its name is taken now for the report.
    const handle<const instance> goal(&target);
    const std::string name = name_and_place(target);
    while (goal.living() && !raid_is_over()) {
        if (walk_to(*goal.living(), within))
            return true;
        if (!raid_is_over() && !unlock_a_door()) {
            report("no way to " + name + " from " + name_and_place(*local_player()));
            break;
        }
    }
    return false;
}

// Any that can be walked to, and whose key is in the pack.
bool campaigner::unlock_a_door()
{
    constexpr double reach = 26;
    for (const instance_id id : nearest_first(family::door_parent)) {
        const locked_door& door = *handle<locked_door>(id).living();
        // From the cheapest test to the dearest: the walk is only made for a shut door whose key
        // is there. A true from interact says that the key was pressed, so the door itself is
        // asked whether it opened.
        if (!door.open && inventory_item_exists(door.key_item()) && walk_to(door, reach) && interact(enum_p_int::open_door, id))
            return door.open;
    }
    return false;
}

// One that has lost a fight out of sight falls, and counts, when the player comes near.
void campaigner::bring_down(handle<npc> target)
{
    // Each approach ends in up to 300 turns of shooting, broken off as soon as the target is out
    // of sight or range.
    constexpr double range = 100;
    constexpr int most_approaches = 40, frames_of_an_attack = 300;
    // Needs an active enemy, not merely a living one, within 100 and with nothing solid between.
    // Once the raid is over the player isn't asked for a position, and the answer is false
    // whatever the eye holds.
    const auto is_in_sight = [&] {
        const npc* const enemy = target.active();
        const point eye = raid_is_over() ? point{} : local_player()->position();
        return enemy && !raid_is_over() && distance(eye, enemy->position()) < range
            && !blocked(eye, enemy->position(), family::solid);
    };
    for (int approach = 0; approach < most_approaches && target.living() && !raid_is_over(); ++approach) {
        restock();
        // From nearer each time, as cover may stop the bullets.
        if (!get_to(*target.living(), std::max(24.0, 80.0 - 16 * approach)))
            return;
        next_frame();
        // Sight is tested again after see_to_dangers, because the target may have changed by then
        // and active() is dereferenced right after.
        for (int frames = 0; frames < frames_of_an_attack && is_in_sight(); ++frames)
            if (!see_to_dangers() && is_in_sight())
                fire_at(*target.active());
    }
    if (target.living() && !raid_is_over())
        report(name_and_place(*target.living()) + " doesn't fall");
}

void campaigner::hunt(const quest_objective_place& place)
{
    // Whoever was hunted once isn't picked again, even if still standing. That keeps the loop from
    // turning round one enemy that can't be reached.
    std::vector<instance_id> tried;
    const auto is_prey = [&](const npc& other) {
        return other.hp > 0 && contains(place.objective->array_kill, key(other.npc_id)) && !contains(tried, other.id());
    };
    // The objective is asked after every fight, so the hunt ends as soon as enough have fallen.
    while (place.is_open() && !raid_is_over()) {
        npc* const prey = nearest_npc(is_prey);
        if (!prey)
            return report("nobody is left to hunt");
        tried.push_back(prey->id());
        bring_down(prey);
    }
}

// A hit may close the screen, so it takes more than one try.
void campaigner::fetch(item_id item)
{
    constexpr int most_tries = 10;
    const std::vector<instance_id> boxes = nearest_first(family::chest_general);
    // Looks into the containers' own lists, without opening them, and takes the nearest that holds
    // the item. The walk and the searching are then done by hand on that box alone.
    const auto box =
        std::ranges::find_if(boxes, [&](instance_id id) { return loot_array_item_exists(*container_get_items(id), item); });
    if (box == boxes.end())
        trace_error("Nothing on this map holds ", item);
    for (int tries = 0; tries < most_tries && !inventory_item_exists(item); ++tries) {
        // A box that can't be reached ends the attempt quietly, as get_to has already reported it.
        // A failed interact below uses up a try instead.
        if (!get_to(*handle<>(*box).living(), arms_length + 2))
            return;
        if (!interact(enum_p_int::loot, *box))
            continue;
        for (const loot& stack : stacks_in(placement::other_side)) {
            if (stack.item() != item)
                continue;
            // A stack has to be seen before it can be moved. The wait also ends when its element
            // is gone, which happens if the screen closes; then nothing is moved and the next try
            // opens the box again.
            until([&] { return stack.seen() || !element_of(stack); });
            if (element_of(stack))
                quick_move(stack);
        }
        close_inventory();
    }
    if (!inventory_item_exists(item) && !raid_is_over())
        trace_error(item, " can't be taken from ", name_and_place(*handle<>(*box).living()));
}

void campaigner::operate(const quest_objective_place& place)
{
    constexpr int most_tries = 5;
    // Found by the name of its kind; `the` raises an error if the map has none.
    const instance& thing = the(facts_of(place.objective->object).name);
    for (int tries = 0; tries < most_tries && place.is_open(); ++tries) {
        if (!get_to(thing, place.objective->distance))
            return;
        // Without a target any offer of this code will do. The result isn't looked at, since
        // place.is_open() tells whether the use counted.
        interact(enum_p_int::quest_interact, {});
    }
    if (place.is_open() && !raid_is_over())
        trace_error("Nothing can be done at ", name_and_place(thing));
}

// From the city into the power plant's tunnel, whose exits lie in the daylight.
void campaigner::follow_the_railway()
{
    if (!get_to(the("quest_towards_npp"), arms_length))
        return;
    // Has to come before the interaction, which leads into the next raid: set afterwards, the seed
    // would be too late for it.
    set_next_raid_seed(seed_);
    if (!interact(enum_p_int::towards_npp, {}))
        trace_error("The old railway can't be followed");
    board();
    restock();
}
