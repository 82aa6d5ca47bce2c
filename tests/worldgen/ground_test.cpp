/*
 * Checks what is shown on the ground of a finished map: snow by the names of the sprites drawn,
 * and glowing plants by asking which of them lie in a view before and after something covers them.
 */
#include "engine/graphics/recording.h"
#include "engine/world/scenery.h"
#include "survey.h"
#include "world/families.h"
#include "worldgen/ground/swamp/foxfire.h"
#include "worldgen/ground/wild/night_growth.h"
#include "worldgen/steps/cells.h"

#include <doctest/doctest.h>

#include <algorithm>

using namespace worldgen;

TEST_CASE_FIXTURE(map_survey, "a finished map shows its snow before anybody sets foot on it, but not behind the loading screen")
{
    cover_with_snow(0.8);
    build(area_id::forest, 1).stop_timer(0);
    record_drawing(true);
    step();
    CHECK_FALSE(was_drawn("s_floor_snow_1"));
    destroy_all(family::loading_map);
    step();
    CHECK(was_drawn("s_floor_snow_1"));
    record_drawing(false);
}

TEST_CASE_FIXTURE(map_survey, "what glows at night shines through a wheel's spokes, but not through a house or snow")
{
    // The second view is 20 wider, so the question asked after the snow has fallen is not a
    // repetition of the earlier one.
    constexpr rectangle view{960, 960, 1440, 1230}, next_view{960, 960, 1460, 1230};
    const auto flowers_at = [&](point place) {
        return std::ranges::count(night_growth_around(view), place, &night_group::place);
    };
    build(area_id::forest, 1);
    REQUIRE_FALSE(night_growth_around(view).empty());
    const point flowers = night_growth_around(view)[0].place;
    // The wheel and the house get the same place, so only what they are can make the difference.
    // The wheel stays when the house is added.
    add_scenery(create(kind_by_name("ferris_wheel"), flowers + point{-40, 40}));
    CHECK(flowers_at(flowers) == 1);
    add_scenery(create(kind_by_name("house_dark"), flowers + point{-40, 40}));
    CHECK(flowers_at(flowers) == 0);

    map_generator& swamp = build(area_id::swamp, 1);
    REQUIRE_FALSE(foxfire_around(view).empty());
    const point fungi = foxfire_around(view)[0];
    const cell below = cell_at(fungi);
    swamp.grid_snow.set(below, true);
    CHECK(std::ranges::count(foxfire_around(next_view), fungi) == 0);
}
