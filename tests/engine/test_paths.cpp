/*
 * Checks the search for ways on a grid of 16-pixel cells, how objects of a room block its cells,
 * and how an instance walks along a path that was found or built. Small maps written as text pin
 * down exact points, and random maps are compared with a plain search that tries everything. Cells
 * are numbered row by row in that search, while the grid itself takes a column and a row.
 */
#include "engine/space/paths.h"
#include "engine/test_shapes.h"

#include "core/random.h"

#include <doctest/doctest.h>

#include <queue>
#include <string>

namespace {
// '#' is blocked.
path_grid grid_of(const std::vector<std::string>& rows)
{
    // The first row gives the width, so all rows must be equally long.
    path_grid grid(rows[0].size() * 16.0, rows.size() * 16.0);
    for (int row = 0; row < grid.rows(); ++row)
        for (int column = 0; column < grid.columns(); ++column)
            if (rows[row][column] == '#')
                grid.block_cell(column, row);
    return grid;
}

point middle(int column, int row) { return {column * 16 + 8.0, row * 16 + 8.0}; }

// The length of the shortest way in pixels by trying everything; below 0 when there is none.
double shortest(const path_grid& grid, int from, int to)
{
    // Dijkstra's search. The queue hands out its largest entry first, so lengths go in negated and
    // the shortest comes out first. Both ends must be free cells, as the start isn't checked.
    std::vector<double> length(std::size_t(grid.columns()) * grid.rows(), 1e9);
    std::priority_queue<std::pair<double, int>> open;
    open.push({0, from});
    length[from] = 0;
    while (!open.empty()) {
        const auto [minus, cell] = open.top();
        open.pop();
        // Only now is the length final; when a cell is first reached, a shorter way may still turn
        // up.
        if (cell == to)
            return -minus * 16;
        const int column = cell % grid.columns(), row = cell / grid.columns();
        for (int y = -1; y <= 1; ++y)
            for (int x = -1; x <= 1; ++x) {
                // A diagonal step needs both cells beside it free, so no corner is cut. For a
                // straight step these tests merely repeat the target and the cell itself.
                if (!grid.is_free(column + x, row + y) || !grid.is_free(column + x, row) || !grid.is_free(column, row + y))
                    continue;
                const int next = (row + y) * grid.columns() + column + x;
                // The small margin keeps rounding from putting a cell in the queue again for a way
                // of the same length.
                if (const double way = -minus + std::hypot(x, y); way < length[next] - 1e-9) {
                    length[next] = way;
                    open.push({-way, next});
                }
            }
    }
    return -1;
}
}

TEST_CASE("a path has its exact ends and every turn, and passes no corner")
{
    path_grid grid = grid_of({"......", "..##..", "..##..", "......"});
    path way;
    // The start is in cell (0, 1) and the goal in (5, 1), with the block between them. The way
    // goes over the top, and only the cells where it turns give points, at their middles.
    REQUIRE(grid.search({3, 20}, {90, 21}, way));  // from the left to the right of the block
    CHECK(way.at(0) == point{3, 20});
    CHECK(way.at(way.count() - 1) == point{90, 21});
    CHECK(way.points() == std::vector<point>{{3, 20}, middle(1, 0), middle(4, 0), {90, 21}});

    REQUIRE(grid.search({3, 4}, {13, 12}, way));  // within one cell
    CHECK(way.count() == 2);

    CHECK(!grid.search({3, 4}, {40, 24}, way));  // the goal is blocked
    // A search that fails also empties the path, which held two points before.
    CHECK(way.count() == 0);
    CHECK(!grid.search({-1, 4}, {3, 4}, way));  // outside
}

TEST_CASE("a long straight run is cut into legs")
{
    path_grid grid(1600, 160);
    path way;
    REQUIRE(grid.search({8, 8}, {1008, 8}, way));
    // The first leg ends at 392 = 8 + 24 * 16. Legs of 384 pixels cut 1000 into three, which makes
    // four points.
    CHECK(way.count() == 4);
    CHECK(way.at(1).x == doctest::Approx(392));
    CHECK(way.length() == doctest::Approx(1000));
}

TEST_CASE("no way is found where there is none, and again where a wall falls")
{
    path_grid grid = grid_of({"..#..", "..#..", "..#.."});
    path way;
    CHECK(!grid.search(middle(0, 0), middle(4, 0), way));
    grid.free_cell(2, 1);
    CHECK(grid.search(middle(0, 0), middle(4, 0), way));
    grid.block_cell(2, 1);
    CHECK(!grid.search(middle(0, 0), middle(4, 0), way));
    // The same question without a change must get the same answer, and every change of the grid
    // must count at once.
    CHECK(!grid.search(middle(0, 0), middle(4, 0), way));
    grid.free_cell(2, 0);
    CHECK(grid.search(middle(0, 0), middle(4, 0), way));
    // Cells outside the grid read as blocked.
    CHECK(!grid.is_free(5, 0));
    CHECK(!grid.is_free(0, -1));
}

TEST_CASE("paths are the shortest ones, and free all along")
{
    // The fixed seed gives the same maps in every run.
    random_source random(3);
    for (int round = 0; round < 30; ++round) {
        path_grid grid(70 * 16, 40 * 16);
        // From an empty grid up to 1353 tries on 2800 cells. Some hit a cell twice, so the fullest
        // map is still less than half blocked.
        for (int i = 0; i < 70 * 40 * round / 60; ++i)
            grid.block_cell(random.whole(0, 69), random.whole(0, 39));
        path way;
        for (int i = 0; i < 20; ++i) {
            const int from = random.whole(0, 70 * 40 - 1), to = random.whole(0, 70 * 40 - 1);
            if (!grid.is_free(from % 70, from / 70) || !grid.is_free(to % 70, to / 70))
                continue;
            // Both searches run from middle to middle, so their lengths can be compared directly.
            const double best = shortest(grid, from, to);
            REQUIRE(grid.search(middle(from % 70, from / 70), middle(to % 70, to / 70), way) == (best >= 0));
            if (best < 0)
                continue;
            CHECK(way.length() == doctest::Approx(best).epsilon(0.0001));
            // A sample every 4 pixels, a quarter of a cell, catches a way that runs through a wall
            // between its points.
            for (double done = 0; done < way.length(); done += 4)
                REQUIRE(grid.is_free_at(way.position_after(done)));
        }
    }
}

TEST_CASE("walls of a kind block the cells that their masks overlap, asleep or not")
{
    shape_world world(160, 160);
    create(wall, {40, 40});                // 40 to 56: four cells
    // Sleeping objects block as well, and only where their mask is: the four cells of the wall and
    // cell (6, 6) make 5.
    sleep(create(corner_wall, {96, 96}));  // one pixel wide arms in one cell
    path_grid& grid = create_room_path_grid();
    grid.block_kind(wall);
    int blocked = 0;
    for (int row = 0; row < grid.rows(); ++row)
        for (int column = 0; column < grid.columns(); ++column)
            blocked += !grid.is_free(column, row);
    CHECK(blocked == 5);
    sleep(create(body, {136, 8}));
    grid.block_kind(body);
    CHECK(!grid.is_free(8, 0));
    path_grid everything(160, 160);
    everything.block_kind(all_kinds);
    CHECK(!everything.is_free(6, 6));
    CHECK(!everything.is_free(8, 0));
    CHECK(!grid.is_free(6, 6));
    CHECK(!grid.is_free_at({55, 55}));
    CHECK(room_path_grid() == &grid);
    restart_room();
    // The restart takes effect in this step and takes the room's grid with it, so the reference
    // grid must not be used from here on.
    world.step();
    CHECK(!room_path_grid());
}

TEST_CASE("there is no way to places beyond the grid, however far out")
{
    path_grid grid(160, 160);
    path way;
    // -1 / 16 cut to a whole number is 0, and column 65537 is 1 in 16 bits, so both could pass for
    // cells inside. 1e30 fits no int at all.
    for (const double far : {-1.0, 160.0, 65536.0 * 16 + 24, 1e30})
        CHECK(!grid.search({8, 8}, {far, 8}, way));
}

TEST_CASE("following a path goes through its points at its speed and stops at the end")
{
    shape_world world;
    path way;
    way.add({10, 10});
    way.add({20, 10});
    way.add({20, 30});
    instance& walker = create(body, {});
    // Following puts the walker on the first point at once. Three steps of 4 are 10 to the corner
    // and 2 down, which is 12 of 30 or 0.4 of the path.
    walker.follow(way, 4);
    world.step(3);
    CHECK(walker.position() == point{20, 12});  // 12 px, around the corner
    CHECK(walker.path_fraction() == doctest::Approx(0.4));
    // Speed 0 only pauses: the walker is still following and goes on from the same place.
    walker.set_path_speed(0);
    world.step(5);
    CHECK(walker.position() == point{20, 12});
    walker.set_path_speed(10);
    // 20 pixels for the 18 that are left; the rest is dropped and the walker stands exactly on the
    // end.
    world.step(2);
    CHECK(walker.position() == point{20, 30});
    CHECK(!walker.is_following());
    walker.follow(way, 5);
    walker.stop_path();
    world.step();
    // It was put on the start by follow and made no step after stop_path.
    CHECK(walker.position() == point{10, 10});
}
