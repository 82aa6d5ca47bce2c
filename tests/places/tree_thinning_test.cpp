/*
 * Sets out more bodies than can be served, together with a crate and a boar, and asks of a tree
 * over each whether it is drawn thin.
 */
#include "worldgen/ground/wild/tree_thinning.h"

#include "engine/world/scenery.h"
#include "inventory/containers/container.h"
#include "player/survivor.h"
#include "world/families.h"

TEST_CASE_FIXTURE(yard, "trees are thin before the living, and then before the nearest bodies")
{
    destroy_all(family::npc_parent, farewell::quiet);
    constexpr int bodies = 9, places_left = 5;  // without those of the player, his aim and the boar
    const auto place_of = [&](int body) { return me().position() + point{24.0 * (body + 1), 0}; };
    // Created from the farthest to the nearest, so that the order of creation can't pass for the
    // order of distance.
    for (int body = bodies - 1; body >= 0; --body)
        container_create(place_of(body), key("bandit_rookie_normal"));
    const point crate = me().position() + point{0, 34}, boar = me().position() - point{60, 0};
    container_create(crate, key("wood_box"));
    create(kind_by_name("enemy_boar"), boar);

    tree_thinning trees;
    trees.follow();
    const auto is_thin = [&](point over) {
        constexpr double nearer = -10000, half = 16;
        scenery_piece tree;
        // In front of everything, so that depth never decides the answer.
        tree.depth = nearer;
        tree.area = square_around(over, half);
        return trees.thinness(tree) > 0;
    };
    CHECK(is_thin(boar));
    CHECK_FALSE(is_thin(crate));
    for (int body = 0; body < bodies; ++body) {
        CAPTURE(body);
        // The fifth body, 120 pixels away, is the last one served; the sixth, at 144, is not.
        CHECK(is_thin(place_of(body)) == (body < places_left));
    }
}
