/*
 * Checks in a running game that the hub can be walked as it should. Each case begins a new slot
 * and reaches the hub; the first two also save and continue, so that they judge the room as it
 * returns from a save. One helper asks whether the player fits at a spot, another spreads from
 * given spots through all that are free, and the people and things of the room are then compared
 * with the places found.
 */
#include "engine/graphics/recording.h"
#include "engine/space/collision.h"
#include "game/saves/hub_savers.h"
#include "game/saves/save_slots.h"
#include "inventory/inventory.h"
#include "inventory/using_items.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "returning.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_services.h"
#include "worldgen/objects/hub_places.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <set>

namespace {

// The width of the grid that is searched. Inside open ground no point is more than half a cell's
// diagonal, about 2.8 pixels, from a grid point, so coming nearer than a stride means that the
// place itself is reached.
constexpr int stride = 4;

// Tests the player's own shape at the place without moving him. Instances that are asleep count as
// well, or whatever sleeps far from him would seem open. The two families are asked separately,
// and either one blocks.
bool is_free(point place)
{
    return !overlap_at(*local_player(), place, family::solid, who::asleep_too)
        && !overlap_at(*local_player(), place, family::solid_can_see, who::asleep_too);
}

// Every place that the player can walk to from these, in steps of a few pixels.
std::vector<point> walk_from(std::vector<point> found)
{
    // Holds blocked places as well as free ones, so the collision is asked once for each. The
    // starting places are taken as free without a test.
    std::set<std::pair<int, int>> tried;
    // Goes by index because push_back may move the vector's storage. The limit ends a search that
    // escapes through a gap and would otherwise spread without end.
    for (std::size_t i = 0; i < found.size() && found.size() < 100000; ++i)
        for (const point step : {point{stride, 0}, {-stride, 0}, {0, stride}, {0, -stride}}) {
            const point next = found[i] + step;
            if (tried.emplace(int(next.x), int(next.y)).second && is_free(next))
                found.push_back(next);
        }
    return found;
}

// How near one comes to a place by walking straight up to it from below, as to a counter.
double gap_from_below(point place)
{
    double gap = 30;
    // Moves up a pixel at a time while the next one is free. If 12 pixels below the place is
    // blocked and 13 is free, the answer is 13; if nothing is in the way, it is 0.
    while (gap > 0 && is_free(place + point{0, gap - 1}))
        --gap;
    return gap;
}

}

TEST_CASE("the hub: everybody can be walked up to, and what looks solid is")
{
    running_game game;
    game.enter_menu();
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    game.step(20);
    quest_mark_complete("new_arrivals");  // the Crimson Corporation settles before the next visit
    // Saved and continued, so that everything below looks at a room built from the stored state.
    save_hub_state();
    continue_after_crash(game);
    CHECK(std::ranges::none_of(game.log, [](const std::string& line) { return line.starts_with("The hub's plan"); }));
    const point barman = first(kind_by_name("tradr_bar"))->position();
    CHECK(distance(local_player()->position(), barman) < 16);  // a newcomer can talk to him at once

    constexpr point bar{592, 912}, gate{640, 1244}, way_out{904, 460}, barracks{88, 588};
    const auto comes_near = [](const std::vector<point>& walked, point place, double reach) {
        return std::ranges::any_of(walked, [&](point p) { return distance(p, place) < reach; });
    };
    // The barracks can't be reached on foot from the bar. That is why the walk below needs a start
    // of its own in each part, or the people in the others would seem cut off.
    CHECK_FALSE(comes_near(walk_from({bar}), barracks, stride));
    const std::vector<point> walked = walk_from({bar, gate, barracks});
    CHECK(comes_near(walked, way_out, stride));
    CHECK_FALSE(comes_near(walked, {300, 1400}, 100));  // the wood behind the wire

    for (const char* place : {"Stash", "Conductor", "Barman", "Doctor", "Networker", "Shooting Range"}) {
        CAPTURE(place);
        teleport_to(place);
        // The walk was gathered before the first teleport, so moving the player about doesn't
        // change what it is compared with.
        CHECK(comes_near(walked, local_player()->position(), stride));
        CHECK_FALSE(overlap_at(*local_player(), local_player()->position(), family::solid, who::asleep_too));
    }
    for (const auto& [place, kind] :
        {std::pair{"Barman", "tradr_bar"}, {"Doctor", "trader_medic"}, {"Networker", "networker"}, {"Conductor", "capotreno"}}) {
        CAPTURE(place);
        teleport_to(place);
        game.step(2);
        const auto& offers = this_room().interactions.list;
        // It isn't enough that something is offered here: one of the offers has to come from the
        // very person the place is named after.
        CHECK(std::ranges::any_of(
            offers, [&](const interaction& offer) { return offer.target == first(kind_by_name(kind), who::asleep_too)->id(); }));
    }
    for (const char* kind : {"tradr_bar", "trader_medic", "networker", "capotreno", "leader_faction1", "trader_faction1",
             "trader_faction1_attachment", "guardia_iniziale", "leader_crimson_base", "crimson_trader_bunker",
             "trader_faction2"}) {
        CAPTURE(kind);
        const point place = first(kind_by_name(kind), who::asleep_too)->position();
        CHECK(comes_near(walked, place, 14));
        // The walk may have come near from any side. This asks for the approach from below in
        // particular, which a counter could block by itself.
        CHECK(gap_from_below(place) < 14);
    }
    // Seven squares, each tried close to its four corners: the first at 68,912 and 108,912, then
    // 68,956 and 108,956.
    for (const point slot : {point{64, 912}, {128, 912}, {192, 912}, {64, 976}, {128, 976}, {192, 976}, {64, 1040}})
        for (const point corner : {point{4, 0}, {44, 0}, {4, 44}, {44, 44}}) {
            CAPTURE(slot.x);
            CAPTURE(slot.y);
            CHECK(comes_near(walked, slot + corner, stride));  // the base's furniture needs the whole square
        }
    // The reverse of the checks above. Some kinds stand in both lists: the player must come within
    // 14 pixels of their position, yet not within 6 of the middle of their body.
    for (const char* kind : {"train_hub", "stick", "table_workbench_hub", "chest_player", "radio_hub", "shooting_range_monitor",
             "terminal_natale_luci", "tradr_bar", "leader_faction1", "trader_faction1", "crimson_trader_bunker"}) {
        CAPTURE(kind);
        CHECK_FALSE(comes_near(walked, first(kind_by_name(kind), who::asleep_too)->bounding_box().centre(), 6));
    }
}

TEST_CASE("the hub: a player who was saved where something solid stands now isn't held there")
{
    running_game game;
    game.enter_menu();
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    game.step(20);
    const instance* const barman = first(kind_by_name("tradr_bar"));
    // Both spots are kept as points, because the instances belong to the game that
    // continue_after_crash replaces.
    const point behind_the_bar = nearest(family::solid_can_see, barman->position())->bounding_box().centre();
    const point gateway = first(kind_by_name("solid_bunker_green_army"), who::asleep_too)->bounding_box().centre();
    quest_mark_complete("unlock_makeshift_camp");  // opens the gate, also after each return

    for (const auto& [saved, may_stay] : {std::pair{behind_the_bar, false}, {gateway, true}}) {
        CAPTURE(may_stay);
        // Puts him there regardless of what is in the way, as a save from another layout of the
        // room would.
        local_player()->set_position(saved);
        save_hub_state();
        continue_after_crash(game);
        CHECK_FALSE(overlap(*local_player(), {family::solid, family::solid_can_see}));
        // He may be moved only if he is stuck. In the open gateway he must be found exactly where
        // he was saved.
        CHECK((local_player()->position() == saved) == may_stay);
    }
}

TEST_CASE("the hub: fairy lights hang in the bar once the player has put them up")
{
    running_game game;
    game.enter_menu();
    saveslot_new();
    REQUIRE(game.reach(hub_room));
    record_drawing(true);
    game.step(60);
    // Shows that the lights are absent before the kit is used; otherwise seeing them afterwards
    // would prove nothing.
    CHECK_FALSE(was_drawn("s_fairy_lights"));
    inventory_add_item("natale_luci_kit", 1);
    for (const value& stored : value_list(inventory_get_items()->items))
        if (loot(stored).item() == "natale_luci_kit")
            loot_action_use_now(loot(stored));
    game.step(2);
    CHECK(was_drawn("s_fairy_lights"));
    record_drawing(false);
}
