/*
 * Dresses the player for a raid, leads it from container to container and adds up what the outing
 * brought. go_looting is the loop: it picks one of the ways that ways_to_containers finds, visit
 * walks it, through a door if need be, and take_the_best moves the loot. Ids in passed_over_ keep
 * containers and doors from being tried again, and report_.containers decides when to change place
 * and when to stop. The raid can end during many of these calls, so raid_is_over is asked again
 * before going on.
 */
#include "ordinary_player.h"

#include "core/clock.h"
#include "core/find.h"
#include "gunnery.h"
#include "route.h"

#include "engine/space/collision.h"
#include "environment/hazards/anomalies.h"
#include "game_ui/inventory/screen.h"
#include "inventory/containers/container_kinds.h"
#include "inventory/inventory.h"
#include "inventory/loadouts.h"
#include "inventory/prices.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "npc/data/npc_definitions.h"
#include "player/player.h"
#include "world/families.h"
#include "worldgen/objects/entrance.h"

#include <algorithm>

namespace {

constexpr int places_to_search = 3, containers_a_place = 4, frames_for_looting = 5 * 3600, most_tries = 60;
constexpr int places_worth_a_look = 60'000;
constexpr double longest_leg = 1800, berth_for_a_boss = 450, bodies_within = 250;  // pixels

double weight_of(const loot& stack) { return item_get_weight(stack.item(), stack) * stack.quantity(); }

// A stack lighter than 0.01 counts as 0.01, which keeps a weightless one from dividing by zero:
// worth 6, it comes to 600 a kilogram.
double price_of_a_kilogram(const loot& stack)
{
    constexpr double least_weight = 0.01;
    return loot_get_value(stack) / std::max(least_weight, weight_of(stack));
}

bool has_room_for(const loot& stack)
{
    constexpr double load_to_spare = 1;
    return local_player()->player_weight + weight_of(stack) < local_player()->max_weight - load_to_spare
        && inventory_check_for_space(stack.item(), stack.quantity());
}

double worth_of_all_carried()
{
    double worth = 0;
    for (const value& entry : inventory_get_items()->items)
        if (const loot stack(entry); stack.placement() != placement::armor)  // which wears when a hit ends the looting
            worth += loot_get_value_sell(stack);
    return worth;
}

bool is_in_plain_view(const container& chest)
{
    return !dynamic_cast<const hidden_stash*>(&chest) && !chest.tipo.view().starts_with("cristallo");
}

point beyond(const entrance& door) { return {door.tele_x, door.tele_y}; }

// Whoever searches there is burnt, poisoned or struck all the while.
bool lies_in_an_anomaly(point place)
{
    constexpr double elbow_room = 24, reach_of_sparks = 112;
    if (anomaly_hazard_near_point(place, elbow_room))
        return true;
    for (const instance& field : each(kind_by_name("anomaly_electric_generator"), who::asleep_too))
        if (distance(field.position(), place) < reach_of_sparks + elbow_room)
            return true;
    return false;
}

// The limit is held against what npc_get_hp gives for the npc_id, not against the hit points left,
// so a wounded boss is avoided until it is dead.
std::vector<point> lairs_of_bosses()
{
    constexpr double health_of_a_boss = 250;
    std::vector<point> lairs;
    for (const instance& found : each(family::npc_human_parent, who::asleep_too))
        if (const npc* const someone = as_npc(&found); someone->hp > 0 && npc_get_hp(someone->npc_id) >= health_of_a_boss
            && get_relation(someone->faction, factions::player) == relation::hostile)
            lairs.push_back(someone->position());
    return lairs;
}

}

ordinary_player::ordinary_player(std::uint32_t seed) : nerves_(seed)
{
    // The callback holds this object's address, so the destructor has to stop it.
    accountant_ = every_frame([this] { keep_accounts(); });
}

ordinary_player::~ordinary_player() { stop_every_frame(accountant_); }

void ordinary_player::take(const kit& gear)
{
    constexpr double cartridges = 180, medkits = 4, bandages = 4;
    empty_inventory();
    if (gear.loadout.empty()) {
        wear("backpack_un", placement::backpack);
        dress_player(item_id(gear.armor));
        arm_player(item_id(gear.weapon), 1, item_id(gear.cartridge));
        inventory_add_item(item_id(gear.cartridge), cartridges);
        inventory_add_item(item_id(gear.medkit), medkits);
        inventory_add_item("bandage", bandages);
    } else {
        const std::vector<loot> stacks = loadout_make_stacks(key(gear.loadout));
        const auto is_a = [](const char* category) {
            return [=](const loot& it) { return item_fits_category(it.item(), category); };
        };
        for (const loot& stack : stacks) {
            if (is_a("weapon")(stack))
                arm_player(stack.item(), 1, std::ranges::find_if(stacks, is_a("ammo"))->item());
            else if (is_a("armor")(stack))
                dress_player(stack.item());
            else if (is_a("backpack")(stack))
                wear(stack.item(), placement::backpack);
            else
                inventory_add_item(stack.item(), stack.quantity());
        }
    }
    step(2);
}

void ordinary_player::keep_accounts()
{
    if (!is_in_raid() || !local_player())
        return;
    const double health = std::max(0.0, local_player()->hp);
    // Only falls count, and health below zero is taken as zero: 80 to 65 adds 15, 65 to 95 adds
    // nothing, 20 to -30 adds 20. With healing in between, the sum can exceed full health.
    outing_.health_lost += std::max(0.0, std::exchange(last_health_, health) - health);
}

outing ordinary_player::go_looting()
{
    set_drawing(false);
    begin_raid({});
    outing_ = {};
    const std::uint64_t began = frame_number();
    int places = 0;
    for (int tries = 0; tries < most_tries && !raid_is_over() && !has_had_enough(); ++tries) {
        std::vector<approach> ways = ways_to_containers();
        if (ways.empty())
            break;
        const approach nearest = std::ranges::min(ways, {}, &approach::length);
        const bool is_body_at_hand = nearest.chest->chest_npc_id && nearest.length < bodies_within;
        // Goes by opened containers, bodies aside: at 0 the player sets out for a random one, then
        // takes the nearest until 4 are opened, and at 4 and 8 picks at random again. A body close
        // by comes first and does not use up the move.
        const bool moves_on = !is_body_at_hand && report_.containers >= places * containers_a_place;
        places += moves_on;
        visit(moves_on ? *nerves_.pick(ways) : nearest);
    }
    outing_.containers = report_.containers;
    // Called even when the raid ended in the loop, since survival and the cause of death are read
    // from its report. Its frames count towards the seconds.
    const raid_report end = play_raid({.containers = 0});
    outing_.survived = end.survived;
    outing_.cause_of_death = end.cause_of_death;
    outing_.seconds = double(frame_number() - began) / frames_a_second;
    return outing_;
}

bool ordinary_player::has_had_enough() const
{
    constexpr double cartridges_for_the_way_home = 8;
    const player& me = *local_player();
    // Stops at 3 * 4 = 12 containers, bodies not counted. Health below half ends the search only
    // when remedy_against finds no medicine strong enough to be of real help.
    return report_.containers >= places_to_search * containers_a_place || frame_number() - raid_began_ > frames_for_looting
        || cartridges_left() < cartridges_for_the_way_home || (me.hp < me.hp_max_total / 2 && !remedy_against(false));
}

// In straight lines, and through one door at most: interiors lie far from their houses.
std::vector<ordinary_player::approach> ordinary_player::ways_to_containers() const
{
    const auto is_new = [&](const instance& thing) { return !contains(passed_over_, thing.id()); };
    const auto is_safe = [lairs = lairs_of_bosses()](point place) {
        return std::ranges::none_of(lairs, [&](point lair) { return distance(place, lair) < berth_for_a_boss; })
            && !lies_in_an_anomaly(place);
    };
    std::vector<const entrance*> doors;
    for (const char* family : {"indoor", "indoor_specific_parent"})
        for (const instance& found : each(kind_by_name(family), who::asleep_too))
            if (const auto* const door = dynamic_cast<const entrance*>(&found);
                door && door->leads_somewhere() && is_new(*door) && is_safe(door->position()))
                doors.push_back(door);

    const point here = local_player()->position();
    std::vector<approach> ways;
    for (const instance& found : each(family::chest_general, who::asleep_too)) {
        const auto* const chest = dynamic_cast<const container*>(&found);
        if (!chest || chest->already_looted || !is_in_plain_view(*chest) || !is_new(*chest) || !is_safe(chest->position()))
            continue;
        // The straight line is the first guess, and a door replaces it only when shorter: 5000
        // straight against 300 to a door and 40 from its far side gives 340 by that door. Walls
        // are not considered.
        approach best{distance(here, chest->position()), chest};
        for (const entrance* door : doors)
            if (const double length = distance(here, door->position()) + distance(beyond(*door), chest->position());
                length < best.length)
                best = {length, chest, door};
        ways.push_back(best);
    }
    // A train may stop far from everything.
    const auto is_far = [](const approach& way) { return way.length >= longest_leg; };
    // Far ways go only if a nearer one remains, so the list is empty only when nothing is left to
    // search, which ends the loop in go_looting.
    if (!std::ranges::all_of(ways, is_far))
        std::erase_if(ways, is_far);
    return ways;
}

void ordinary_player::visit(const approach& way)
{
    constexpr double arms_length = 14;
    // Kept as an id because going through the door takes time, after which the container is looked
    // up anew and may be gone.
    const instance_id chest = way.chest->id();
    const bool is_a_body = bool(way.chest->chest_npc_id);
    if (way.door) {
        const instance_id door = way.door->id();
        // Only the door is ruled out. The container can still be chosen later, by another door or
        // straight.
        if (!go_through(*way.door))
            return passed_over_.push_back(door);
    }
    // Noted before the walk, so that a container that cannot be reached or opened is not chosen
    // again and again.
    passed_over_.push_back(chest);
    const container* const target = handle<container>(chest).living();
    if (raid_is_over() || !target || !walk_to(*target, arms_length, places_worth_a_look) || !interact(enum_p_int::loot, chest)
        || !ui_inventory_root())
        return;
    const double worth_before = worth_of_all_carried();
    report_.containers += !is_a_body;
    take_the_best();
    outing_.haul += worth_of_all_carried() - worth_before;
}

// The dearest first, and no junk. A hit may close the screen at any moment, and a noise makes the player close it.
void ordinary_player::take_the_best()
{
    constexpr double junk_below = 500;
    std::vector<loot> stacks = stacks_in(placement::other_side);
    const auto is_undisturbed = [&] { return !raid_is_over() && !is_alarmed(); };
    while (is_undisturbed() && std::ranges::any_of(stacks, [](const loot& stack) { return element_of(stack) && !stack.seen(); }))
        next_frame();
    std::ranges::stable_sort(stacks, std::greater(), loot_get_value);
    // make_room_for is asked last because it gives up finds, which must not happen for a stack
    // that is gone or junk.
    for (const loot& stack : stacks)
        if (is_undisturbed() && element_of(stack) && price_of_a_kilogram(stack) >= junk_below && make_room_for(stack))
            quick_move(stack);
    close_inventory();
}

// Leaves cheap finds behind, for no more than half of what the stack is worth.
bool ordinary_player::make_room_for(const loot& wanted)
{
    std::vector<loot> finds = stacks_in(placement::grid);
    std::ranges::stable_sort(finds, {}, loot_get_value);
    // For a stack worth 1000, up to 500 may go: of finds worth 200, 250 and 300 the first two
    // leave 50, and the third would overdraw it. Finds already moved are not brought back when the
    // room still falls short.
    double allowance = loot_get_value(wanted) / 2;
    for (const loot& find : finds) {
        if (raid_is_over() || !element_of(find) || has_room_for(wanted))
            break;
        if (item_fits_category(find.item(), "medication") || find.item() == item_id(gun_in_hand().ammo_id()))
            continue;
        allowance -= loot_get_value(find);
        if (allowance < 0)
            break;
        quick_move(find);
    }
    return !raid_is_over() && element_of(wanted) && has_room_for(wanted);
}

bool ordinary_player::go_through(const entrance& door)
{
    constexpr int most_starts = 5;
    constexpr double arrived = 48;
    // A spot counts only if the player would touch the door from a pixel off to each side, so a
    // walk that ends slightly beside it still reaches the door.
    const auto touches_it = [&](point p) {
        constexpr point misses[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
        return std::ranges::all_of(misses, [&](point miss) { return overlaps_at(*local_player(), p + miss, door); });
    };
    snags_.clear();
    for (int start = 0; start < most_starts && !raid_is_over(); ++start) {
        const auto route = find_route(door.bounding_box().centre(), touches_it, places_worth_a_look, snags_);
        if (!route)
            break;
        if (follow(*route)) {
            const point other_side = beyond(door);  // some doors go when they are used
            // A true answer from interact is not enough: the player must also stand within 48
            // pixels of where the door leads. The end of the raid is ruled out before the player
            // is looked up.
            return interact(enum_p_int::enter, door.id()) && !raid_is_over()
                && distance(local_player()->position(), other_side) < arrived;
        }
    }
    steer({});
    return false;
}
