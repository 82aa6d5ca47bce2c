// Looting on real maps.

#include <doctest/doctest.h>

#include "goods.h"
#include "looter.h"

#include "ai/core/ai_world.h"
#include "engine/space/paths.h"
#include "engine/world/frame.h"
#include "foundation/settings.h"
#include "game/raid/air_drop.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/minimap/markers.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/using_items.h"
#include "npc/actors/npc.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "world/families.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

#include <algorithm>

namespace {

// Plays raids on generated maps: creatures are killed, their bodies and other containers emptied,
// and what the player then carries is compared with what they held. Drawing stays off for the life
// of the fixture, and the destructor turns it on again even when a failed REQUIRE ends a test
// early. The usual course is to leave for a map, clear it of other creatures, walk up, set hp to
// 0, let some steps pass so that the body appears, and plunder the container nearest to where the
// creature fell.
struct raider : looter {
    raider() { set_drawing(false); }
    ~raider() { set_drawing(true); }

    void go_to(point place)
    {
        player_arrive_at(*local_player(), place);
        step(25);
    }

    // Sleeping creatures are included, since those far from the player would otherwise stay and
    // could wake later.
    static void clear_map_of_all_but(const npc* spared = nullptr)
    {
        for (npc& other : each_npc(who::asleep_too))
            if (&other != spared)
                destroy(other, farewell::quiet);
    }

    // The cast gives null both when nothing was found and when the nearest instance is no
    // container; either way the test ends here.
    static container& container_near(point place, kind_id kind = family::chest_general)
    {
        auto* const found = dynamic_cast<container*>(nearest(kind, place, nullptr, who::asleep_too));
        REQUIRE(found);
        return *found;
    }

    // Walks up, opens it by the key, waits for the search and takes everything.
    goods plunder(const container& chest)
    {
        go_to(chest.position());
        goods found;
        // Counted before the screen opens, so the result tells what the container held and not
        // what reached the player. Callers compare the two.
        found.add_all(container_get_items(chest));
        press('F');
        REQUIRE(ui_inventory_root());
        // A copy of the list, because the quick moves below take stacks out of the container while
        // the loop runs.
        const value_list stacks = container_get_items(chest)->items;
        // Empty stacks count as found, or the wait could go on for something that has nothing to
        // show.
        const auto is_found = [](const value& stack) { return loot(stack).seen() || loot(stack).quantity() == 0; };
        REQUIRE(until([&] { return std::ranges::all_of(stacks, is_found); }));
        for (const value& stack : stacks)
            if (element_of(loot(stack)))
                quick_move(loot(stack));
        close();
        return found;
    }
};

}

TEST_CASE_FIXTURE(raider, "what a dead bandit and an air drop held is brought home")
{
    leave_for(area_id::forest, 3);
    auto* const bandit = dynamic_cast<npc*>(nearest(kind_by_name("enemy_human_bandit_boss_guard"), {}, nullptr, who::asleep_too));
    REQUIRE(bandit);
    clear_map_of_all_but(bandit);
    go_to(bandit->position() + point{0, 30});
    // Read after go_to, whose 25 steps let him move. The weapon is also noted while he is alive.
    const point fell_at = bandit->position();
    const item_id weapon = bandit->arma_now;
    bandit->hp = 0;
    step(10);
    const goods of_bandit = plunder(container_near(fell_at));
    CHECK(of_bandit.units.contains(weapon.str()));
    CHECK(goods_carried() == of_bandit);

    drop_supplies(raid_map()->airdrop_x, raid_map()->airdrop_y);
    clear_map_of_all_but();
    // The map gives the drop in cells of 16 units: cell (10, 20) becomes the point (168, 332).
    const goods of_crate = plunder(container_near(point{raid_map()->airdrop_x + 0.5, raid_map()->airdrop_y + 0.75} * 16));
    CHECK_FALSE(of_crate.units.empty());

    come_home(true);
    CHECK(goods_carried() == of_bandit + of_crate);
}

TEST_CASE_FIXTURE(raider, "the phantom's body holds a paper that puts a stash into the swamp, and a mark near it on the map")
{
    leave_for(area_id::swamp, 1);
    auto* const phantom = dynamic_cast<npc*>(nearest(kind_by_name("boss_phantom"), {}, nullptr, who::asleep_too));
    REQUIRE(phantom);
    clear_map_of_all_but(phantom);
    go_to(phantom->position() + point{0, 30});
    const point fell_at = phantom->position();
    phantom->hp = 0;
    step(10);
    plunder(container_near(fell_at));

    value_list& carried = inventory_get_items()->items;
    // Everything but the paper is thrown away, so that what is carried at the end can have come
    // from the stash alone.
    std::erase_if(carried, [](const value& stack) { return loot(stack).item() != "paper_phantom"; });
    REQUIRE(carried.size() == 1);
    open_inventory();
    REQUIRE(act(loot(carried.front()), "Use"));
    close();
    CHECK(goods_carried().units.empty());
    const container& stash = container_near({}, kind_by_name("chest_phantom_stash"));
    // The mark gives a cell, the stash a point, hence the 16. The mark has to lie less than 12
    // cells away, not on the stash itself.
    CHECK(distance(minimap_markers_now().places.back().cell * 16, stash.position()) < 12 * 16);
    const goods hidden = plunder(stash);
    CHECK_FALSE(hidden.units.empty());
    CHECK(goods_carried() == hidden);
}

TEST_CASE_FIXTURE(raider, "no stash of the phantom lies where nobody can walk to it")
{
    leave_for(area_id::swamp, 2);
    const point player = ai_world_path_start(local_player()->position());
    int out_of_reach = 0;
    for (int i = 0; i < 1000; ++i) {
        loot_action_use_now(give("paper_phantom"));
        const container& stash = container_near({}, kind_by_name("chest_phantom_stash"));
        out_of_reach += !room_path_grid()->may_connect(player, ai_world_path_start(stash.position()));
        // Removed before the next round, because container_near looks from the map's corner and
        // could find an old stash again instead of the new one.
        destroy(stash);
    }
    CHECK(out_of_reach == 0);
}

TEST_CASE_FIXTURE(raider, "crows come to about half of the bodies within a minute")
{
    constexpr int bodies = 40;
    leave_for(area_id::forest, 3);
    clear_map_of_all_but();
    for (int i = 0; i < bodies; ++i)
        container_create(local_player()->position(), key("bandit_rookie_normal"));
    log.clear();
    // A second runs 60 steps, so this is a minute and one second more.
    step(61 * 60);
    const auto crows =
        std::ranges::count_if(log, [](const std::string& line) { return line.starts_with("Creating NPC enemy_crow"); });
    // Of 40 bodies, 11 to 29 must draw a crow. Around an expected 20 this leaves wide room for
    // chance. Log lines are counted, so a crow that has gone again still counts.
    CHECK(crows > bodies / 4);
    CHECK(crows < bodies * 3 / 4);
}

TEST_CASE_FIXTURE(raider, "a ghoul's bite closes the screen when the settings ask for it, and its carcass can be looted")
{
    settings_set("close_inv", true);
    leave_for(area_id::forest, 3);
    clear_map_of_all_but();
    const point beside = local_player()->position() + point{20, 0};
    // Created after the map was cleared, which would have removed it too.
    npc& ghoul = create_as<npc>(kind_by_name("enemy_ghoul"), beside);
    open_inventory();
    REQUIRE(ui_inventory_root());
    REQUIRE(until([] { return !ui_inventory_root(); }));
    // Read when the screen has closed, since the ghoul has moved to reach the player.
    const point fell_at = ghoul.position();
    ghoul.hp = 0;
    step(5);
    const container& carcass = container_near(fell_at);
    CHECK(carcass.name() == "Ghoul");
    const goods remains = plunder(carcass);
    CHECK(goods_carried() == remains);
}
