// Floors, walls and the rock around them, pixel by pixel, so that no two cells of the bunker look alike.

#include "album.h"
#include "hub/plan.h"
#include "masonry.h"
#include "weathering.h"

namespace hub {

namespace {

constexpr int thickness = 14;  // of a wall, seen from above

// For each pixel, how many steps (diagonal ones too) lead to the nearest that passes a test.
class distances {
public:
    // Two sweeps are enough: the first carries distances down and to the right, the second back up
    // and to the left. The outermost pixels are never visited and keep the starting 250.
    template <typename Test> distances(int width, Test test) : width_(width), steps_(std::size_t(width) * yard_begins, 250)
    {
        for (int y = 1; y < yard_begins - 1; ++y)
            for (int x = 1; x < width - 1; ++x)
                relax(x, y, -1, test(x, y));
        // No test is needed here, as the first sweep has already set the zeros and relax never
        // raises a value.
        for (int y = yard_begins - 2; y > 0; --y)
            for (int x = width - 2; x > 0; --x)
                relax(x, y, 1, false);
    }
    int at(int x, int y) const
    {
        return steps_[std::size_t(std::clamp(y, 0, yard_begins - 1)) * width_ + std::clamp(x, 0, width_ - 1)];
    }

private:
    void relax(int x, int y, int from, bool reached)
    {
        const int beside = std::min({at(x + from, y), at(x - 1, y + from), at(x, y + from), at(x + 1, y + from)});
        // The old value takes part in the minimum, so the result never exceeds 250 and fits a
        // byte. A pixel diagonal to a zero gets 1.
        steps_[std::size_t(y) * width_ + x] = std::uint8_t(reached ? 0 : std::min(at(x, y), beside + 1));
    }

    int width_;
    std::vector<std::uint8_t> steps_;
};

rgba grained(rgba tone, int x, int y)
{
    const double grain = speck((x + y / 3) / 2, y, 11);
    return grain < 0.04 ? mix(tone, ink, 0.14) : grain > 0.97 ? mix(tone, linen[5], 0.08) : tone;
}

rgba poured(int x, int y, int size)
{
    const rgba tone = mix(
        mix(stone[3], khaki[3], 0.25), stone[speck(x / size, y / size, 12) < 0.5 ? 2 : 4], 0.25 * speck(x / size, y / size, 13));
    if (x % size == 0 || y % size == 0)
        return mix(tone, stone[1], 0.2 + 0.35 * hills(x, y, 9, 14));
    return x % size == 1 || y % size == 1 ? mix(tone, stone[5], 0.08) : grained(tone, x, y);
}

rgba floor_colour(floor_kind kind, int x, int y)
{
    switch (kind) {
    case floor_kind::slabs: return poured(x, y, 16);
    case floor_kind::boards: {
        // Each board is five rows high and shifted by an amount of its own, so that the joints at
        // every 44th pixel don't line up from board to board.
        const int board = y / 5, along = x + int(speck(board, 0, 15) * 44);
        const double age = speck(along / 44, board, 16);
        if (y % 5 == 4 || along % 44 == 0)
            return mix(wood[1], bark[2], 0.5);
        const rgba tone = mix(mix(wood[2], wood[3], 0.25 + 0.6 * age), khaki[3], age > 0.88 ? 0.6 : 0.3);
        return along % 44 == 2 && y % 5 == 1 ? bark[1] : speck(along / 7, y, 17) < 0.13 ? mix(tone, wood[1], 0.22) : tone;
    }
    case floor_kind::tiles: {
        const double fate = speck(x / 8, y / 8, 18);
        // Both values are taken at the tile's number, not the pixel's, so a tile is missing as a
        // whole or not at all.
        if (fate < 0.5 && hills(x / 8, y / 8, 2.5, 19) > 0.8)
            return y % 8 == 0 ? earth[1] : grained(earth[3], x, y);
        const rgba tone = mix((x / 8 + y / 8) % 2 ? linen[3] : mix(paint[4], linen[3], 0.45), stone[3], 0.25 * fate);
        return x % 8 == 0 || y % 8 == 0 ? mix(tone, stone[2], 0.4) : tone;
    }
    case floor_kind::metal: {
        // Plates are 48 by 32, and every other row of them is shifted by half a plate: for y = 40
        // a seam falls on x = 24.
        const int i = (x + y / 32 % 2 * 24) % 48, j = y % 32;
        if (i == 0 || j == 0)
            return steel[1];
        if ((i == 3 || i == 45) && j % 13 == 3)
            return steel[5];
        const rgba tone = (x + y / 4 % 2 * 3) % 6 < 2 && y % 4 == 1 ? mix(steel[3], steel[4], 0.4) : steel[3];
        // Rust starts at the seams: the threshold is about 0.64 beside one and rises to 0.82 in
        // the middle of a plate, 16 pixels away.
        return clouds(x, y, 28, 20) > 0.63 + 0.012 * std::min({i, j, 48 - i, 32 - j}) ? mix(tone, rust[2], 0.6) : tone;
    }
    case floor_kind::grating: return x % 16 < 2 || y % 16 == 0 ? steel[4] : y % 3 == 0 ? steel[3] : x % 4 ? ink : steel[2];
    case floor_kind::earth: return grained(mix(earth[2], earth[3], clouds(x, y, 14, 21) > 0.5 ? 0.8 : 0.4), x, y);
    default: return poured(x, y, 48);
    }
}

// Dirt gathers where no boot treads, and the walls to the left and above throw a shadow.
rgba floor_pixel(const plan& rooms, const distances& to_wall, int x, int y)
{
    rgba colour = floor_colour(rooms.at(x, y).floor, x, y);
    const double dirt = clouds(x, y, 36, 22) + 0.34 * std::max(0.0, 1 - to_wall.at(x, y) / 14.0) + 0.05 * speck(x / 2, y, 23);
    if (dirt > 0.68)
        colour = mix(colour, dirt > 0.94 ? moss[2] : earth[1], dirt > 0.94 ? 0.6 : dirt > 0.8 ? 0.36 : 0.17);
    // The shadow reaches five pixels below a wall, four to the right of one, and two along the
    // other sides.
    if (!rooms.is_floor(x, y - 5) || !rooms.is_floor(x - 4, y) || to_wall.at(x, y) < 3)
        colour = mix(colour, ink, 0.45);
    return colour;
}

// `down` runs from 0 to 31.
rgba face_colour(wall_kind kind, int x, int y, int down)
{
    // Rows are painted in parallel; the language lets one thread initialise a local static while
    // the others wait for it.
    static const surface_of brickwork = bricks(brick, 3);
    const double peeled = clouds(x, y, 18, 24);
    switch (kind) {
    case wall_kind::dug: return crag(x, y, stone, 0.6 - down / 24.0, 25);
    case wall_kind::bricks: return peeled > 0.56 && down < 22 ? grained(khaki[peeled < 0.58 ? 3 : 4], x, y) : brickwork(x, y);
    case wall_kind::laboratory:
        if (speck(x / 6, down / 6, 26) < 0.07)
            return earth[3];
        return x % 6 == 0 || down % 6 == 0 ? linen[3] : down / 6 == 3 ? paint[4] : linen[4];
    default:
        if (const int rib = x % 96; rib < 7)
            return down % 8 == 4 && rib == 3 ? steel[5] : steel[rib == 0 ? 4 : rib > 4 ? 1 : 3];
        // The upper half is plaster, with bare brick where `peeled` exceeds 0.72. The lower half
        // is painted: below 0.33 the paint has come off down to the plaster, and from there to
        // 0.36 it has a rim of another shade.
        if (down < 16 || peeled < 0.33)
            return peeled > 0.72 ? brickwork(x, y) : grained(mix(stone[4], khaki[4], down % 8 == 7 ? 0.1 : 0.35), x, y);
        return down == 16 ? paint[5] : peeled < 0.36 ? paint[4] : paint[3];
    }
}

rgba face_pixel(const plan& rooms, int x, int y)
{
    // If the floor begins at y = 160, then y = 150 gives 6 + 16 = 22, and 150 + 32 - 22 = 160
    // leads to the floor cell whose `walls` decide the look. Where a single cell parts two floors,
    // `down` starts at 16 and the lower half alone is seen.
    const int down = y % 16 + (rooms.is_floor(x, y + 16) ? 16 : 0);
    rgba colour = face_colour(rooms.at(x, y + face_height - down).walls, x, y, down);
    const double run = (hills(x, y / 64, 11, 27) - 0.5) * 70 * (0.4 + speck(x / 2, 0, 28));
    if (down < run)
        colour = mix(colour, hills(x, 0, 60, 29) > 0.5 ? rust[2] : moss[1], 0.42);
    if (down > 33 - 12 * clouds(x, 0, 12, 30))  // rising damp
        colour = mix(colour, moss[1], 0.45);
    if (!rooms.is_face(x - 1, y))
        return mix(colour, stone[6], 0.3);
    return down < 3 || down > 29 || !rooms.is_face(x + 2, y) ? mix(colour, ink, 0.5) : colour;
}

// Concrete blocks, lit along their upper and left edges.
rgba wall_top(const distances& to_room, int x, int y)
{
    const int inside = to_room.at(x, y);
    // Distances grow away from the room, so a larger one to the lower right means that the room
    // lies above or to the left. Equal ones on both sides mean an edge that runs across, and its
    // joints are then counted along x.
    const bool faces_light = to_room.at(x + 1, y + 1) > inside, runs_across = to_room.at(x - 1, y) == to_room.at(x + 1, y);
    const int along = runs_across ? x : y;
    const rgba tone = mix(mix(stone[5], khaki[5], 0.45), stone[4], 0.25 + 0.45 * speck(along / 28, runs_across, 31));
    if (inside == 1)
        return faces_light || runs_across ? stone[6] : stone[5];
    if (inside == 2)
        return mix(tone, stone[6], 0.4);
    if (along % 28 == 0 || inside >= thickness - 1)
        return stone[2];
    const double damp = clouds(x, y, 20, 32) + inside * 0.012;
    return damp > 0.76 ? mix(tone, moss[3], 0.7) : damp > 0.68 ? mix(tone, stone[2], 0.35) : grained(tone, x, y);
}

// The hill that the bunker was dug into, with veins of crystal.
rgba bedrock(int x, int y, int from_wall)
{
    const facet f = facet_at(x + 5 * hills(x, y, 7, 33), y + 5 * hills(x, y, 7, 34), 26, 17, 35);
    // A narrow band around the middle value of a smooth field makes a thin winding line; the
    // second field breaks it into stretches.
    const bool vein = std::abs(hills(x, y, 130, 36) - 0.5) < 0.022 && hills(x, y, 70, 37) > 0.55;
    if (f.edge < 0.09)
        return vein ? violet[f.edge < 0.04 ? 6 : 4] : stone[0];
    const rgba tone = mix(mix(stone[2], earth[3], f.tone * 0.7), stone[4], f.dx * 0.5 + f.dy < -0.3 ? 0.25 : 0);
    const double dark = from_wall < 3 ? 0.7 : f.dx * 0.5 + f.dy > 0.3 ? 0.42 : 0.15;
    return mix(vein ? mix(tone, violet[3], 0.4) : tone, ink, dark);
}

}

void paint_bunker(canvas& c, const plan& rooms)
{
    // This must stay below the 250 at which distances stop, so that rock too far away to be
    // measured, and the picture's border, get the flat colour.
    constexpr int farthest_seen = 240;
    const distances to_wall(c.width(), [&](int x, int y) { return !rooms.is_floor(x, y); });
    const distances to_room(c.width(), [&](int x, int y) { return rooms.is_floor(x, y) || rooms.is_face(x, y); });
    // The tasks share the plan and both distance maps, which are finished by now and merely read;
    // each task paints a row of its own.
    in_parallel(yard_begins, [&](std::size_t row) {
        c.each(0, int(row), c.width(), 1, [&](int x, int y) {
            const int away = to_room.at(x, y);
            if (away == 0)
                return rooms.is_floor(x, y) ? floor_pixel(rooms, to_wall, x, y) : face_pixel(rooms, x, y);
            if (away > farthest_seen)
                return stone[1];
            return away <= thickness ? wall_top(to_room, x, y) : bedrock(x, y, away - thickness);
        });
    });
}

}
