/*
 * Draws a single tree through the wind effect and reads from the recorded call whether its angle
 * and scale were kept.
 */
#include "worldgen/ground/wild/wind.h"

#include "engine/graphics/recording.h"
#include "engine/world/scenery.h"
#include "player/survivor.h"

TEST_CASE_FIXTURE(yard, "a tree that a mod has turned or flipped stays so in the wind")
{
    const point foot = me().position();
    instance& tree = create(kind_by_name("tree"), foot);
    const auto area_drawn = [&] {
        record_drawing(true);
        crowns_in_wind().draw(scenery_like(tree));
        const rectangle area = recorded().empty() ? rectangle() : recorded().front().area;
        record_drawing(false);
        return area;
    };
    tree.set_angle(90);
    // Upright, a tree is higher than wide; a quarter turn swaps that.
    CHECK(area_drawn().width() > area_drawn().height());

    tree.set_angle(0);
    tree.set_scale(1, -1);
    // Flipped, the crown hangs below the foot.
    CHECK(area_drawn().bottom > foot.y + 40);
}
