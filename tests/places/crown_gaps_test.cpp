/*
 * Lines up nine bodies beside the player, adds a crate and a boar, and checks where the tree
 * crowns open: over the boar and the six nearest bodies, but not over the crate.
 */
#include "worldgen/ground/wild/crown_gaps.h"

#include "inventory/containers/container.h"
#include "player/survivor.h"
#include "world/families.h"

TEST_CASE_FIXTURE(yard, "crowns are thin over the living, and then over the nearest bodies")
{
    destroy_all(family::npc_parent, farewell::quiet);
    constexpr int bodies = 9, gaps_left = 6;  // without the player's and the boar's
    const auto place_of = [&](int body) { return me().position() + point{12.0 * (body + 1), 0}; };
    // Created from the farthest to the nearest, so that picking the first ones created would give
    // the wrong six.
    for (int body = bodies - 1; body >= 0; --body)
        container_create(place_of(body), key("bandit_rookie_normal"));
    const point crate = me().position() + point{0, 12}, boar = me().position() - point{60, 0};
    container_create(crate, key("wood_box"));
    create(kind_by_name("enemy_boar"), boar.x, boar.y);

    crown_gaps gaps;
    gaps.open_and_close();
    gaps.draw_trees(2, false, [](const crown_gaps*) {});
    const auto is_thin = [&](point over) {
        constexpr double nearer = -10000;
        // An empty rectangle means no gap at this spot.
        return gaps.around({over.x, over.y, over.x + 1, over.y + 1}, nearer) != rectangle();
    };
    CHECK(is_thin(boar));
    CHECK_FALSE(is_thin(crate));
    for (int body = 0; body < bodies; ++body) {
        CAPTURE(body);
        // Bodies 0 to 5, at 12 to 72 from the player, have a gap; 6 to 8, at 84 to 108, have none.
        CHECK(is_thin(place_of(body)) == (body < gaps_left));
    }
}
