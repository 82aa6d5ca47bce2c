// The world of the engine: a frame of a raid, sight lines and bullets among walls, paths, culling.

#include "allocations.h"
#include "core/files.h"
#include "core/random.h"
#include "engine/graphics/images.h"
#include "engine/space/paths.h"
#include "engine/world/test_world.h"
#include "measure.h"

#include <box2d/b2_dynamic_tree.h>

#include <algorithm>
#include <filesystem>

namespace {

// Measures frames, segments, paths and culling, each in a raid of its own. The constructor of raid
// seeds the random numbers anew, so a part finds the same world whatever ran before it. The
// pictures have to be loaded first, because the kinds name their sprites. The helpers anywhere and
// scatter draw places from that one generator, so changing the order or number of calls changes
// the world that is measured.
constinit kind_ref solid{"solid"}, house{"house"}, shore{"shore"}, decor{"decor"}, walker{"walker"};
constexpr double map_size = 4800, sight = 300;
std::vector<point> sight_lines;  // 20 in all directions

// Wanders, and looks around for what the walls leave to be seen.
class wanderer : public instance {
public:
    void on_create() override { set_motion(1, game_random().real(360)); }
    void on_step() override
    {
        // With 100 walkers and 20 directions this makes the 2,000 sight lines a step that the
        // figure speaks of.
        for (const point& way : sight_lines)
            seen += !blocked(position(), position() + way, solid);
        // Turning round keeps the walkers on the map however many steps are measured.
        if (outside_room(*this))
            set_motion(1, motion_direction() + 180);
        // The same rule by which scatter sets the depth at creation, renewed because the walker
        // moves.
        depth = -y();
    }
    int seen = 0;
};

// s_house has a mask of pixels: a pointed roof.
void load_pictures()
{
    const std::string folder = (std::filesystem::temp_directory_path() / "morvast_bench").string();
    std::filesystem::create_directories(folder);
    image page = make_image(64, 64);
    // Each row is y / 2 pixels wide to either side of column 32: none at the top, columns 1 to 62
    // in the last row. Only the alpha is set, as the mask needs no colour.
    for (int y = 0; y < 64; ++y)
        for (int x = 32 - y / 2; x < 32 + y / 2; ++x)
            page.at(x, y)[3] = 255;
    save_image(folder + "/page.png", 64, 64, page.pixels.get());
    write_file(folder + "/sprites.json", R"({"groups": {"main": {"pages": ["page.png"]}}, "sprites": {
        "s_crate": {"group": "main", "page": 0, "size": [16, 16], "origin": [8, 8], "frames": [[0, 0]]},
        "s_house": {"group": "main", "page": 0, "size": [64, 64], "origin": [32, 32], "frames": [[0, 0]], "mask": "precise"}}})");
    load_sprites(folder + "/sprites.json");
    // Asked for while the page is still on the disk, for the next line deletes the folder.
    sprite_pixels("s_house");
    std::filesystem::remove_all(folder);
}

// Left edge of the square in which anywhere picks places. Moving it by map_size lets the same
// furnishing fill a second map beside the first.
double map_left = 0;
point anywhere() { return {map_left + game_random().real(map_size), game_random().real(map_size)}; }

void scatter(kind_id kind, int count)
{
    for (int i = 0; i < count; ++i) {
        const point p = anywhere();
        create(kind, p, -p.y);
    }
}

class raid : public test_world {
public:
    // A house is a solid by its parent, so questions about solid concern both. A shore is a
    // barrier too but stands outside that family, and adds to the crowd without being a wall for
    // the sight lines.
    raid()
        : test_world({{.name = "decor", .sprite = "s_crate"}, {.name = "solid", .parent = "decor", .barrier = true},
                         {.name = "house", .parent = "solid", .sprite = "s_house"},
                         {.name = "shore", .sprite = "s_crate", .barrier = true},
                         {.name = "walker", .sprite = "s_crate", .behaviour = class_of<wanderer>}},
            map_size, map_size)
    {
        game_random().seed(1);
        map_left = 0;
    }
    // The counts add up to 25,000, the number in the printed figures; change them together.
    void furnish()
    {
        scatter(solid, 2700);
        scatter(house, 300);
        scatter(shore, 4500);
        scatter(decor, 17400);
        scatter(walker, 100);
    }
};

void frames()
{
    constexpr int steps = 50;
    // 20 directions 18 degrees apart close the full circle.
    for (int i = 0; i < 20; ++i)
        sight_lines.push_back(step_towards(i * 18, sight));
    raid world;
    world.furnish();
    // One run takes 50 steps, so the median is divided by 50 to give a single step.
    const double awake = median_milliseconds([&] { world.step(steps); }) / steps;
    print_figure("engine.frame", awake, "ms a step: 25,000 instances, 100 moving and asking 2,000 sight lines");

    map_left = map_size;  // the same again beside it, asleep
    set_room_size(2 * map_size, map_size);
    world.furnish();
    // The rectangle is the first map, so what was just furnished to the right of it falls asleep
    // while the first map goes on as before.
    sleep_outside({0, 0, map_size, map_size});
    print_figure("engine.frame.sleepers", median_milliseconds([&] { world.step(steps); }) / steps,
        "ms a step with 25,000 more that sleep");
}

void culling()
{
    raid world;
    world.furnish();
    point player{500, 500};
    const auto cull = [&] {
        // Starting at 500, x passes 4,300 on the 191st move and the run begins again; y has
        // reached no more than 2,970 by then, so the area stays within the map.
        player = player + point{20, 13};  // 20 frames of running
        if (player.x > map_size - 500)
            player = {500, 500};
        const rectangle area = area_around(player, 480, 270);
        sleep_outside(area);
        wake_inside(area);
    };
    // The first cull meets a world that is awake everywhere and has far more to put to sleep than
    // a later one, so it is kept out of the measurement.
    cull();
    constexpr int times = 100;
    print_figure("engine.culling",
        median_milliseconds([&] {
            for (int i = 0; i < times; ++i)
                cull();
        }) * 1000
            / times,
        "us a cull of 25,000 instances");
}

struct line {
    point from, to;
};

// All lines are exactly sight long, which tree_peer relies on when it turns a fraction into a
// distance. Their far ends may lie outside the map.
std::vector<line> shots(int count)
{
    std::vector<line> lines;
    for (int i = 0; i < count; ++i) {
        const point from = anywhere();
        lines.push_back({from, from + step_towards(game_random().real(360), sight)});
    }
    return lines;
}

// Box2D's tree answers with all boxes on a segment; nearest first and pixels are asked of it the same way.
class tree_peer {
public:
    // The boxes are copied once and the instances kept as bare pointers, so nothing may move or be
    // destroyed while the peer is in use. The part that uses it never steps its world.
    explicit tree_peer(kind_id kind)
    {
        for (instance& i : each(kind)) {
            const rectangle box = i.bounding_box();
            tree_.CreateProxy({{float(box.left), float(box.top)}, {float(box.right), float(box.bottom)}}, &i);
        }
    }
    // Fills hits as hits_on_segment does: the tree proposes boxes, the callback narrows them to
    // the true box and then to the shape itself, and a sort puts the nearest first.
    void ask(const line& l, hit_list& hits)
    {
        struct visitor {
            tree_peer& peer;
            const line& l;
            hit_list& hits;
            float RayCastCallback(const b2RayCastInput& input, std::int32_t proxy) const
            {
                b2RayCastOutput output;
                // Stays 0 for a line that starts inside the box, because Box2D's ray cast against
                // a box reports no hit then and leaves the output alone. Such a hit gets the
                // distance 0.
                output.fraction = 0;
                b2AABB box = peer.tree_.GetFatAABB(proxy);
                box.lowerBound += {b2_aabbExtension, b2_aabbExtension};  // the tree keeps them a little wider
                box.upperBound -= {b2_aabbExtension, b2_aabbExtension};
                instance* object = static_cast<instance*>(peer.tree_.GetUserData(proxy));
                const bool starts_inside = b2TestOverlap(box, {input.p1, input.p1});
                // The box test is the cheap one and goes first; touches_segment then decides about
                // shapes like the roof of a house. A fraction of 0.5 becomes 150 pixels.
                if ((starts_inside || box.RayCast(&output, input)) && touches_segment(*object, l.from, l.to))
                    hits.push_back({object, output.fraction * sight});
                // Returning the fraction unchanged keeps the line at full length, so the tree goes
                // on to the boxes behind this one. A smaller value would cut them off, and 0 would
                // end the search.
                return input.maxFraction;
            }
        };
        hits.clear();
        const b2RayCastInput input{{float(l.from.x), float(l.from.y)}, {float(l.to.x), float(l.to.y)}, 1};
        const visitor v{*this, l, hits};
        tree_.RayCast(&v, input);
        std::sort(hits.begin(), hits.end(), [](const hit& a, const hit& b) { return a.distance < b.distance; });
    }

private:
    b2DynamicTree tree_;
};

void segments()
{
    raid world;
    scatter(solid, 6650);
    scatter(house, 350);
    const std::vector<line> lines = shots(2000);
    tree_peer peer(solid);
    hit_list hits;
    std::size_t found = 0, found_by_peer = 0;
    for (const line& l : lines) {
        hits_on_segment(l.from, l.to, solid, hits);
        found += hits.size();
        peer.ask(l, hits);
        found_by_peer += hits.size();
    }
    // Compares only the sums over all 2,000 lines. A difference is printed and the measurements
    // still run.
    if (found != found_by_peer)
        std::printf("engine.segments: %zu hits, the peer has %zu\n", found, found_by_peer);
    const double ours = median_milliseconds([&] {
        for (const line& l : lines)
            hits_on_segment(l.from, l.to, solid, hits);
    });
    const double any = median_milliseconds([&] {
        // Adding to found uses the answers; the comparison with the peer is already done by now.
        for (const line& l : lines)
            found += blocked(l.from, l.to, solid);
    });
    print_figure("engine.segments", ours * 1000 / lines.size(), "us for the hits on 300 px among 7,000 walls, nearest first");
    print_figure("engine.segments.any", any * 1000 / lines.size(), "us for the yes or no");
    print_ratio(
        "engine.segments",
        [&] {
            for (const line& l : lines)
                hits_on_segment(l.from, l.to, solid, hits);
        },
        [&] {
            for (const line& l : lines)
                peer.ask(l, hits);
        });
}

void paths()
{
    raid world;
    path_grid grid(map_size, map_size);
    for (int i = 0; i < 900; ++i) {  // walls of up to 20 cells, some closing yards
        const int column = int(game_random().whole(0, 299)), row = int(game_random().whole(0, 299));
        const int length = int(game_random().whole(3, 20));
        const bool across = game_random().chance(50);
        // The flag counts as 1 or 0: a wall across grows by columns and keeps its row, any other
        // grows by rows and keeps its column.
        for (int step = 0; step < length; ++step)
            grid.block_cell(column + across * step, row + !across * step);
    }
    // Four sides of 41 cells close a ring, so a search between the inside and the outside has to
    // fail.
    for (int i = 100; i <= 140; ++i)  // and one yard without a gate
    {
        grid.block_cell(i, 100);
        grid.block_cell(i, 140);
        grid.block_cell(100, i);
        grid.block_cell(140, i);
    }

    std::vector<line> ways, no_ways;
    path way;
    // Draws pairs until 200 have a way. A failure is kept only if both ends are free, so that
    // no_ways holds true searches and not those that end at once in a wall. How many there are is
    // left to chance.
    while (ways.size() < 200) {
        const line l{anywhere(), anywhere()};
        if (grid.search(l.from, l.to, way))
            ways.push_back(l);
        else if (grid.is_free_at(l.from) && grid.is_free_at(l.to))
            no_ways.push_back(l);
    }
    // Grid and path have already served these very searches, so what is counted now is what a
    // repeated search still allocates.
    const std::size_t before = allocations;
    for (const line& l : ways)
        grid.search(l.from, l.to, way);
    print_figure("engine.paths.allocations", double(allocations - before), "in 200 searches after the first ones");
    const double found = median_milliseconds([&] {
        for (const line& l : ways)
            grid.search(l.from, l.to, way);
    });
    const double none = median_milliseconds([&] {
        for (const line& l : no_ways)
            grid.search(l.from, l.to, way);
    });
    print_figure("engine.paths", found * 1000 / ways.size(), "us a search across a map of 300 x 300 cells");
    print_figure("engine.paths.none", none * 1000 / no_ways.size(), "us a search without a way");
}

}

int main()
{
    begin_benchmark();
    load_pictures();
    frames();
    segments();
    paths();
    culling();
}
