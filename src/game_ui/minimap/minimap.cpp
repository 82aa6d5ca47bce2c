/*
 * Records which cells of a raid's map the player has explored, and draws the map with a cover over
 * the others. The start timer gives the explored grid its size; before that size() is zero and
 * draw_picture does nothing. Exploring then repeats once a second, while the two surfaces are
 * painted only when a draw finds that they have to be created.
 */
#include "game_ui/minimap/minimap.h"

#include "core/clock.h"
#include "engine/graphics/draw.h"
#include "player/player.h"
#include "worldgen/map_generator.h"

using worldgen::cell;

namespace {

constinit kind_ref minimap_kind{"minimap"};

constexpr int margin = 48;  // pixels to the right of the map and below it
constexpr colour background = rgb(0x1a, 0x1a, 0x1a);

colour ground_colour(int floor_tile)
{
    if (floor_tile == 1 || floor_tile == 2 || floor_tile == 6)
        return rgb(0x51, 0x92, 0x51);
    return floor_tile == 4 ? rgb(0xcc, 0xaf, 0x73) : white;
}

// An empty result leaves the ground's colour as it was painted before.
std::optional<colour> floor_colour(floor_kind kind)
{
    switch (kind) {
    case floor_kind::dirt:
    case floor_kind::swamp_dirt:
    case floor_kind::rail_bed: return rgb(0x67, 0x53, 0x46);
    case floor_kind::concrete: return rgb(0x6f, 0x76, 0x79);
    case floor_kind::leaves: return rgb(0xb8, 0x7b, 0x36);
    default: return {};
    }
}

// Paints each cell for which `colour_of` returns a colour, and mixes a little of that into its four neighbours. The outermost
// cells are left out.
template <typename ColourOf> void paint_softly(grid<colour>& picture, const map_generator& map, ColourOf colour_of)
{
    // The neighbours are the reason for leaving out the outermost cells: from there, a step would
    // lead off the map.
    constexpr std::pair<int, int> neighbours[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    for (int row = 1; row < map.grid_tile_h - 1; ++row)
        for (int column = 1; column < map.grid_tile_w - 1; ++column) {
            const std::optional<colour> tint = colour_of({column, row});
            if (!tint)
                continue;
            picture.set(column, row, *tint);
            // A neighbour painted later in the scan overwrites this tint, so between two painted
            // cells it stays only in the upper or left one.
            for (const auto& [dx, dy] : neighbours)
                picture.set(column + dx, row + dy, mix_colours(picture.get(column + dx, row + dy), *tint, 0.1));
        }
}

// Paints squares of `side` x `side` pixels. `ring` is the number of squares at each edge of the map that are left out.
template <typename Test>
void paint_blocks(grid<colour>& picture, const map_generator& map, int side, int ring, colour tint, Test painted)
{
    // Counts in squares, and `painted` gets the square's place, not the cell's. With 120 cells,
    // side 6 and ring 1, squares 1 to 18 are tested, which cover pixels 6 to 113.
    for (int row = ring; row < map.grid_tile_h / side - ring; ++row)
        for (int column = ring; column < map.grid_tile_w / side - ring; ++column)
            if (painted({column, row}))
                picture.fill(column * side, row * side, (column + 1) * side - 1, (row + 1) * side - 1, tint);
}

grid<colour> paint_map(const map_generator& map)
{
    grid<colour> picture(map.grid_tile_w + margin, map.grid_tile_h + margin, background, background);
    const std::optional ground = ground_colour(map.plan.area_tileset_floor_box), water = rgb(0x46, 0xe0, 0xe1);
    // Later layers cover earlier ones: ground, floor, water, roads, then walls.
    paint_softly(picture, map, [&](cell c) { return map.is_walkable(c) ? ground : std::nullopt; });
    paint_softly(picture, map, [&](cell c) { return floor_colour(map.grid_floor2.get(c)); });
    paint_softly(picture, map, [&](cell c) { return map.is_water(c) ? water : std::nullopt; });
    paint_blocks(picture, map, 6, 1, rgb(0x34, 0x37, 0x3a), [&](cell way) { return map.is_road(way); });
    if (map.area != area_id::swamp)
        paint_blocks(picture, map, 2, 0, background, [&](cell c) { return map.grid_map.get(c) == worldgen::wall; });
    return picture;
}

void push_pixel(std::vector<std::uint8_t>& pixels, colour tint, int opacity)
{
    for (const int part : {red(tint), green(tint), blue(tint), opacity})
        pixels.push_back(std::uint8_t(part));
}

}

void minimap::on_timer(int number)
{
    const map_generator* map = raid_map();
    if (!map)
        return;
    if (number == timer_start_drawing) {
        // A new grid forgets what was explored, and the freed surfaces make the next draw paint
        // the new map.
        explored_ = grid<bool>(map->grid_tile_w, map->grid_tile_h, false, false);
        picture_.free();
        cover_.free();
    } else {
        explore();
    }
}

void minimap::on_step()
{
    player_follow_local(*this);
    // A negative time means that the timer is not running. This starts it once, and explore() then
    // keeps it going.
    if (timer_left(timer_explore) < 0 && raid_is_playable())
        set_timer(timer_explore, 2);
}

// Marks an area around the player as explored. It is a little larger than the view.
void minimap::explore()
{
    constexpr int across = 17, down = 10;
    // Set before the returns below, so a missing player skips one round and does not end the
    // repetition.
    set_timer(timer_explore, frames_a_second);
    const player* who = local_player();
    if (!who || who->state == player_state::start)
        return;
    const cell at = worldgen::cell_at(who->position());
    // Interiors lie below the map, so a place inside would mark wrong cells. Outside, 35 x 21
    // cells are marked.
    if (!is_indoors(who->position()))
        explored_.fill(at.column - across, at.row - down, at.column + across, at.row + down, true);
}

point minimap::size() const
{
    return explored_.columns() == 0 ? point{} : point{double(explored_.columns() + margin), double(explored_.rows() + margin)};
}

void minimap::draw_picture(point corner, double scale) const
{
    const map_generator* map = raid_map();
    if (!map || size() == point{})
        return;
    std::vector<std::uint8_t> pixels;
    // A surface that was just created has no content yet, so it is filled here; otherwise the
    // existing picture is reused.
    if (picture_.ensure(int(size().x), int(size().y))) {
        const grid<colour> picture = paint_map(*map);
        for (const colour tint : picture.cells())
            push_pixel(pixels, tint, 255);
        write_surface(picture_, pixels.data());
        trace("Surface map created");
    }
    // The cover has no margin, so only real cells are darkened.
    if (cover_.ensure(explored_.columns(), explored_.rows())) {
        // The buffer may still hold the picture's pixels, which would otherwise come first in the
        // cover.
        pixels.clear();
        for (const bool seen : explored_.cells())
            push_pixel(pixels, background, seen ? 0 : 128);
        write_surface(cover_, pixels.data());
    }
    draw_surface(picture_, corner, scale, scale);
    draw_surface(cover_, corner, scale, scale);
}

// Sleeping instances count too, so the map is also found while it is deactivated.
minimap* the_minimap() { return first_as<minimap>(minimap_kind, who::asleep_too); }
