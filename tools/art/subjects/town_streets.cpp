// The streets of the towns. Three tiles make a stretch, which shows one large thing: cobbles under the asphalt, poppies in a
// crack, a drift of leaves.

#include "album.h"
#include "growth.h"
#include "paving_wear.h"
#include "roadway.h"
#include "weathering.h"

#include <numbers>
#include <string_view>

namespace town_streets {

namespace {

// Paints the city's road tiles in nine frames, a square of three by three, in which three tiles in
// line form one stretch. A street_tile finds its place on the stretch from the frame, and its
// scene from the variant and its line. Each pixel of the surface is then settled by the first
// layer that claims it: turf, kerb, the kerb's shade, the scene, and last the road under its dust.
// Gully, flowers and weeds are drawn on top. Noise is largely read at places on the stretch with
// the stretch as its period, so that it runs on from tile to tile.
constexpr int wide = piece_of_road, tiles_a_stretch = 3, stretch = tiles_a_stretch * wide;
constexpr double half_width = 34, kerb = 3, gutter = 5;
constexpr rgba asphalt = mix(mix(stone[3], stone[2], 0.12), khaki[3], 0.08),
               bleached = mix(mix(stone[3], stone[4], 0.24), khaki[4], 0.08), tar = mix(stone[1], earth[1], 0.4),
               dust = mix(khaki[4], khaki[5], 0.1), sand = mix(khaki[4], earth[3], 0.2), damp = mix(earth[1], stone[1], 0.4);

// A place on a stretch: along it, and beside the middle of the street.
struct street_place {
    // aside grows downwards on a level street and to the right on an upright one.
    double along, aside;
};

// A trench that was closed with new asphalt.
struct trench {
    // from and to count along the stretch, left and right beside the middle of the street.
    double from, to, left, right;
};
constexpr trench trenches[tiles_a_stretch][2] = {
    {{26, 236, 5, 23}, {250, 274, -29, 3}}, {{40, 172, -25, -7}, {150, 172, -7, 29}}, {{112, 282, 8, 27}, {20, 78, -24, -3}}};

// The frames are a square of tiles, so a stretch of one variant shows another thing in each of its three rows.
enum class scene { mended, cobbles, poppies, skid, leaves, meadow, sand };
// Read by variant, then by line, so there must be a row for each variant that is drawn.
constexpr scene scenes[3][tiles_a_stretch] = {{scene::mended, scene::mended, scene::mended},
    {scene::cobbles, scene::poppies, scene::leaves}, {scene::meadow, scene::skid, scene::sand}};

class street_tile {
public:
    // Frame 5 lies in column 2 of row 1. A level street takes its row as its line, here 1; other
    // ways take the column plus one, here (5 + 1) % 3 = 0. The three tiles of a stretch thus agree
    // on their line and scene.
    street_tile(unsigned ways, int variant, int frame)
        : ways_(ways), over_(frame % tiles_a_stretch * wide), down_(frame / tiles_a_stretch * wide),
          line_(ways == (go_left | go_right) ? frame / tiles_a_stretch : (frame + 1) % tiles_a_stretch), variant_(variant),
          scene_(scenes[variant][line_]), c_(wide, wide, scramble(std::uint32_t(frame * 64 + variant * 16) + ways))
    {
    }

    // The surface fills the whole tile, so it has to come first. The canvas is moved out at the
    // end, so a tile can be drawn once.
    canvas drawn()
    {
        c_.each(0, 0, wide, wide, [this](int x, int y) { return surface_at(x, y); });
        // Column plus row picks one tile in each row and each column, so a stretch has a single
        // gully.
        if (is_straight() && (over_ + down_) / wide % tiles_a_stretch == 1)
            gully(40);
        if (scene_ == scene::poppies)
            plant_crack();
        if (scene_ == scene::meadow || scene_ == scene::skid)
            plant_meadow();
        weeds_at_the_kerb();
        return std::move(c_);
    }

private:
    bool goes(unsigned way) const { return ways_ & way; }
    bool along_x() const { return ways_ == (go_left | go_right); }
    bool is_straight() const { return along_x() || ways_ == (go_up | go_down); }
    // 0 at the outer side of the kerb, growing towards the middle of the street and negative
    // beyond it. The widths of kerb and gutter are compared with this.
    double to_the_kerb(double x, double y) const { return half_width - from_middle(x + 0.5, y + 0.5, ways_); }
    // The middle of the street is at 48 and a pixel's centre lies half a pixel on, hence 47.5.
    // Crossings and bends count as upright streets here.
    street_place on_stretch(double x, double y) const
    {
        return along_x() ? street_place{x + over_, y - 47.5} : street_place{y + down_, x - 47.5};
    }
    // The way back from on_stretch(). A place on another tile of the stretch comes out beyond this
    // tile's sides.
    spot in_tile(street_place p) const
    {
        return along_x() ? spot{p.along - over_, 48 + p.aside} : spot{48 + p.aside, p.along - down_};
    }
    double cloud(int x, int y, double size, std::uint32_t seed) const
    {
        return clouds(x + over_, y + down_, size, seed, stretch);
    }

    // What a stretch shows ends before the next one begins: 1 in its middle, 0 at both ends.
    static double swell(double along) { return std::sin(std::numbers::pi * std::clamp(along / stretch, 0.0, 1.0)); }

    // One sees the kerb's face where the street lies before it, and its shaded side where the street lies to its right.
    double height_of_kerb(int x, int y) const
    {
        // Compares with the next pixel down and to the right. At the upper kerb a step down leads
        // a whole pixel further into the street, so its face is 2 px high; at the lower kerb the
        // difference is negative and gives 0.
        const double down = to_the_kerb(x, y + 1) - to_the_kerb(x, y), right = to_the_kerb(x + 1, y) - to_the_kerb(x, y);
        return down > 0.5 ? 2 : right > 0.5 ? 1 : 0;
    }

    rgba surface_at(int x, int y) const
    {
        const double edge = to_the_kerb(x, y);
        if (edge < 0)
            return clear;
        const double overgrown = cloud(x, y, 48, 71);
        // Turf creeps in from the kerb as the cloud rises: 0.7 gives 3 + 6 = 9 px, give or take
        // 1.5.
        if (overgrown > 0.6 && edge < kerb + 60 * (overgrown - 0.6) + 3 * (speck(x / 2, y / 3, 72) - 0.5))
            return turf_at(x, y, edge > kerb + 1);
        if (edge < kerb)
            return kerbstone(x, y, edge);
        if (edge < kerb + height_of_kerb(x, y))
            return damp;
        // A scene answers with a clear colour where it has nothing to show, and the road takes
        // over.
        if (const rgba shown = scene_at(x, y, edge); shown.a)
            return shown;
        return drifted(x, y, edge, road_at(x, y, edge));
    }

    rgba kerbstone(int x, int y, double edge) const
    {
        constexpr int length = 16;
        const int along = ways_ == (go_up | go_down) ? y : x;
        if (along % length == 0)
            return stone[2];
        const double tone = speck((x + over_) / length, (y + down_) / length, 73);
        // The outer edge is lit, and each stone varies by its own tone.
        return mix(mix(stone[4], khaki[4], 0.3), edge < 1.2 ? stone[5] : stone[3], edge < 1.2 ? 0.4 + 0.3 * tone : 0.3 * tone);
    }

    // Old asphalt is pale and warm, newer layers are cool. Both lie in areas as long as a lorry.
    rgba road_at(int x, int y, double edge) const
    {
        const double age = cloud(x, y, 96, 62), middle = half_width - edge;
        rgba tone = age > 0.55 ? bleached : age > 0.49 ? mix(asphalt, bleached, 0.5) : asphalt;
        // A strip on each side of the middle, 17 px out and swelling from 1 to 4 px to either
        // side.
        if (std::abs(middle - 17) < 2.5 + 3 * (cloud(x, y, 32, 63) - 0.5))
            tone = mix(tone, tar, 0.16);  // where engines drip
        // Patches come before the paint, so the markings run over them.
        if (scene_ == scene::mended && is_straight())
            tone = mended(x, y, tone);
        if (const rgba paint = marking_at(x, y, middle); paint.a) {
            // Wear comes in broad areas: the paint shows at 0.62, then at 0.34, then not at all.
            const double worn = hills(x + over_, y + down_, 48, 67, stretch / 48) + 0.06 * speck(x / 3, y / 3, 68);
            return mix(tone, paint, worn < 0.56 ? 0.62 : worn < 0.66 ? 0.34 : 0);
        }
        if (scene_ == scene::skid)
            tone = rubber_at(x, y, tone);
        // Cracks follow the edges of the facets, in the oldest asphalt.
        if (age > 0.64 && facet_at(x + over_, y + down_, 32, 24, 64, stretch).edge < 0.04)
            return mix(tone, tar, 0.35);
        return speck((x + over_) / 2, y + down_, 69) < 0.012 ? mix(tone, stone[4], 0.3) : tone;
    }

    // How deep a place lies in the dust at a kerb, in px. Plain stretches have a thin seam, as they follow one another. The
    // others have a bay of their own in their middle.
    double depth_of_dust(int x, int y) const
    {
        constexpr double thin = 20, thick = 36;
        // At the ends of a stretch own is 0, so all variants read the same cloud there and can
        // follow one another. Towards the middle each line and variant turns to a cloud of its
        // own.
        const double own = variant_ && is_straight() ? swell(on_stretch(x, y).along) : 0,
                     lies = std::lerp(cloud(x, y, 48, 65), cloud(x, y, 48, std::uint32_t(400 + 3 * line_ + variant_)), own);
        // Where the cloud is 0.5, a plain stretch has dust up to 4.5 + 20 * 0.14 = 7.3 px from the
        // street's edge, and the middle of a bay up to 12.3.
        return kerb + 1.5 + (thin + thick * own) * std::max(0.0, lies - 0.36) - to_the_kerb(x, y);
    }

    // Dust and gravel lie along the kerb in long bays with a lit rim.
    rgba drifted(int x, int y, double edge, rgba road) const
    {
        const double deep = depth_of_dust(x, y);
        // A dark line of 1.5 px just outside the dust sets it off from the road.
        if (deep < 0)
            return deep > -1.5 ? mix(road, tar, 0.2) : road;
        const double bay = variant_ ? swell(on_stretch(x, y).along) : 0;  // leaves lie in it, and thin out towards its ends
        // Leaves need a cloud above 0.56 in the middle of a bay but above 0.86 at its ends.
        if (const double leaves = cloud(x, y, 24, std::uint32_t(66 + variant_)) - 0.56 - 0.3 * (1 - bay);
            leaves > 0 && edge < gutter + 50 * leaves)
            return fallen_leaf(x, y, damp);
        if (deep < 2)
            return mix(road, dust, 0.55);
        const double gravel = speck((x + over_) / 2, y + down_, 74);
        return gravel < 0.04 ? mix(dust, khaki[5], 0.3) : gravel > 0.95 ? mix(dust, earth[2], 0.5) : mix(road, dust, 0.85);
    }

    static rgba fallen_leaf(int x, int y, rgba below)
    {
        constexpr rgba brown = mix(rust[2], earth[3], 0.4), red = mix(rust[3], earth[3], 0.45),
                       gold = mix(brass[3], earth[4], 0.3);
        // Leaves are blocks of 2 by 2 px, and each second row of blocks is shifted by one pixel.
        const double leaf = speck((x + y / 2 % 2) / 2, y / 2, 75);
        return leaf < 0.12 ? mix(below, earth[2], 0.5) : leaf < 0.66 ? brown : leaf < 0.92 ? red : gold;
    }

    rgba turf_at(int x, int y, bool is_rim) const
    {
        return turf_on_paving(x + over_, y + down_, stretch, cloud(x, y, 32, 76) > 0.5, is_rim);
    }

    rgba mended(int x, int y, rgba tone) const
    {
        const street_place at = on_stretch(x, y);
        for (const trench& t : trenches[line_]) {
            // The distance to the nearest side, less up to 5 px of noise, which makes the outline
            // ragged.
            const double inside = std::min({at.along - t.from, t.to - at.along, at.aside - t.left, t.right - at.aside})
                - 5 * hills(at.along, at.aside, 9, 78);
            // Returns at the first trench that fits, so a place is darkened once.
            if (inside >= 0)
                return mix(tone, stone[2], inside < 1 ? 0.4 : 0.24);
        }
        return tone;
    }

    // A broken line along the middle, and zebra crossings where streets meet.
    rgba marking_at(int x, int y, double middle) const
    {
        if (is_straight())
            return middle < 1.8 && (along_x() ? x : y) % 48 < 27 ? linen[4] : clear;
        const bool is_bend = ways_ == (go_right | go_down) || ways_ == (go_left | go_down) || ways_ == (go_right | go_up)
            || ways_ == (go_left | go_up);
        if (is_bend)
            return middle < 1.5 ? linen[4] : clear;
        // The larger distance tells which arm the pixel is on. Stripes start 35 px from the
        // middle, just past the square where the streets meet, 5 px wide and 5 apart.
        const int u = x - 48, v = y - 48, far = std::max(std::abs(u), std::abs(v)), across = std::abs(u) > std::abs(v) ? y : x;
        const unsigned way = std::abs(u) > std::abs(v) ? (u > 0 ? go_right : go_left) : v > 0 ? go_down : go_up;
        return goes(way) && far >= 35 && across % 10 < 5 ? linen[4] : clear;
    }

    // Somebody has braked and swung round. The marks end in the grass.
    rgba rubber_at(int x, int y, rgba tone) const
    {
        const street_place at = on_stretch(x, y);
        const double way = (at.along - 30) / 220;
        if (way < 0 || way > 1)
            return tone;
        // way runs from 0 to 1 along the marks. The wheels start at -19 and -7, swing over and end
        // at about 9 and 17, on the side where the grass of this scene grows.
        const double line = -19 + 34 * way * way * way + 6 * std::sin(way * 5), gap = 12 - 4 * way;
        // From way = 0.45 on the lot always passes, so broken marks become solid, broad and dark.
        for (const double wheel : {line, line + gap})
            if (std::abs(at.aside - wheel) < 1.6 + way && speck(x / 3, y / 3, 79) < 0.55 + way)
                return mix(tone, tar, 0.45 + 0.3 * way);
        return tone;
    }

    rgba scene_at(int x, int y, double edge) const
    {
        switch (scene_) {
        case scene::cobbles:
        case scene::sand: return bare_at(x, y);
        case scene::leaves: return leaves_at(x, y, edge);
        case scene::skid:
        case scene::meadow: return meadow_depth(x, y) > 0 ? meadow_at(x, y) : clear;
        case scene::poppies: return crack_at(x, y);
        // A mended street shows nothing here, because road_at() paints its patches.
        default: return clear;
        }
    }

    // How far the asphalt has slid off; 0 at its broken edge.
    double bare_depth(int x, int y) const
    {
        const street_place at = on_stretch(x, y);
        const double aside = scene_ == scene::sand ? -13 : 9;
        // An ellipse around the middle of the stretch, 118 px long and 27 wide to each side. Above
        // 0 the asphalt is gone; the cloud makes the outline uneven.
        const double out = std::hypot((at.along - 144) / 118, (at.aside - aside) / 27);
        return 0.92 - out + 1.1 * (cloud(x, y, 32, 80) - 0.5);
    }

    rgba bare_at(int x, int y) const
    {
        if (bare_depth(x, y) < 0) {
            // Still asphalt. Near the hole it is cracked, and where the hole begins to its lower
            // right it has a lit lip.
            const bool is_broken = bare_depth(x, y) > -0.2 && facet_at(x + over_, y + down_, 16, 12, 81, stretch).edge < 0.08;
            return bare_depth(x + 1, y + 1) >= 0 ? mix(bleached, stone[5], 0.25) : is_broken ? mix(asphalt, tar, 0.6) : clear;
        }
        // The hole lies lower, so its upper left edge is in the shade: dark next to the asphalt,
        // then half as dark for a few pixels.
        if (bare_depth(x - 1, y - 1) < 0)
            return damp;
        if (bare_depth(x - 1, y - 3) < 0)
            return mix(cobble_at(x + over_, y + down_), damp, 0.5);
        const double blown = cloud(x, y, 48, 82) + (scene_ == scene::sand ? 0.07 : 0.01);
        if (blown > 0.56)
            return (y + down_ + int(9 * cloud(x, y, 48, 83))) % 7 == 0 && blown > 0.6 ? mix(sand, khaki[5], 0.2) : sand;
        return cobble_at(x + over_, y + down_);
    }

    // Worn flat by wheels, so that they are calm.
    static rgba cobble_at(int x, int y)
    {
        constexpr int width = 9, height = 6;
        constexpr rgba tones[] = {mix(stone[4], earth[4], 0.6), mix(stone[3], khaki[4], 0.5), mix(brick[4], stone[3], 0.6),
            mix(stone[3], khaki[4], 0.35), mix(stone[3], khaki[4], 0.2)};
        const int row = y / height, shifted = x + row % 2 * 4, column = shifted / width, i = shifted % width, j = y % height;
        // i = 0 and j = 0 are joints, so these are the stone's own four corners. Treating them as
        // joints rounds the stone.
        const bool is_corner = (i == 1 || i == width - 1) && (j == 1 || j == height - 1);
        constexpr rgba usual = mix(stone[3], khaki[4], 0.38);
        // The same noise is used for the whole stretch, so a joint's filling changes over areas
        // and not from stone to stone.
        const double open = hills(x, y, 24, 98, stretch / 24);  // in a third of the area, joints are full of sand
        if (i == 0 || j == 0 || is_corner)
            return open < 0.42                                        ? mix(usual, earth[3], 0.22)
                : open > 0.62 || speck(column / 3, row / 3, 84) < 0.3 ? mix(moss[3], earth[3], 0.4)
                                                                      : mix(earth[3], stone[2], 0.3);
        // A stretch holds 32 cobbles of 9 px. Shifted rows reach into column 32, which gets the
        // tone of column 0, so the stretch joins up with the next.
        const rgba tone = mix(tones[int(speck(column % 32, row, 85) * 5)], usual, 0.4);
        return j == 1 ? mix(tone, khaki[5], 0.14) : j == height - 1 ? mix(tone, earth[1], 0.16) : tone;
    }

    // The wind has swept them against one kerb, in a thin drift that frays out into single leaves. Each line has one of its own.
    rgba leaves_at(int x, int y, double edge) const
    {
        constexpr std::array lengths{74.0, 128.0, 96.0, 112.0};
        const street_place at = on_stretch(x, y);
        const double half = lengths[std::size_t(line_) % lengths.size()], from_middle = std::abs(at.along - stretch / 2) / half;
        if (at.aside < 0 || from_middle > 1)
            return clear;
        // The drift is widest in the middle and shrinks with the square of the distance: where
        // both clouds are 0.5 it reaches 11.5 px, and halfway to its end 8.6.
        const double reach = 23 * (1 - from_middle * from_middle) * (cloud(x, y, 48, 86) + 0.5 * (cloud(x, y, 12, 87) - 0.5)),
                     deep = reach - edge + kerb;
        // Beyond the drift the share of leaves falls from 0.22 to nothing over 16 px.
        const double lies = deep > 3 ? 0.8 : deep > 0 ? 0.55 : 0.22 * (1 + deep / 16);
        // Uses the same blocks as fallen_leaf(), so a leaf is left out whole and not cut in two.
        if (edge < kerb || speck((x + y / 2 % 2) / 2, y / 2, 88) > lies)
            return clear;
        return mix(fallen_leaf(x, y, mix(rust[1], earth[2], 0.5)), brass[4], cloud(x, y, 24, 99) > 0.55 ? 0.22 : 0);
    }

    // Grass that has come in from both sides, and left a path between.
    double meadow_depth(int x, int y) const
    {
        const street_place at = on_stretch(x, y);
        if (scene_ == scene::skid && at.aside < 0)
            return -1;
        // In the middle of a stretch, with a cloud of 0.5, grass reaches 50 * 0.4 = 20 px in from
        // the street's edge. Of the 34 px to the middle, 14 stay free on each side as the path.
        return 50 * swell(at.along) * (cloud(x, y, 48, 88) - 0.1) - to_the_kerb(x, y)
            + 9 * (hills(x + over_, y + down_, 8, 89, stretch / 8) - 0.5);
    }

    rgba meadow_at(int x, int y) const
    {
        // The lower edge is tested first, so a thin tongue is dark there even where its upper side
        // would be lit.
        if (meadow_depth(x, y + 2) < 0)
            return mix(moss[1], earth[1], 0.4);
        if (meadow_depth(x, y - 1) < 0 || meadow_depth(x - 1, y) < 0)
            return mix(moss[4], olive[4], 0.5);
        return turf_at(x, y, false);
    }

    // crack_at() and plant_crack() both use this line, which keeps the poppies on the crack. It
    // strays at most 25 px from the middle and so stays between the kerbs.
    double crack_aside(double along) const
    {
        return 17 * std::sin(along / stretch * 7 + line_) + 16 * (clouds(along, 7, 24, 90, stretch) - 0.5);
    }

    rgba crack_at(int x, int y) const
    {
        const street_place at = on_stretch(x, y);
        // Half the width of the opening: 6.2 px in the middle, and below 0 near the ends, where
        // the crack closes.
        const double off = at.aside - crack_aside(at.along), open = 7 * swell(at.along) - 0.8;
        const double mossy = open + 14 * swell(at.along) * (cloud(x, y, 24, 91) - 0.25);
        // Where the cloud is below 0.25 the moss is narrower than the opening, so the wider of the
        // two sets the limit.
        if (open < 0 || std::abs(off) > std::max(open, mossy))
            return clear;
        if (std::abs(off) < open * 0.36)
            return off < 0 ? tar : mix(earth[2], earth[1], 0.4);
        return turf_at(x, y, std::abs(off) > mossy - 1);
    }

    // Poppies stand in groups, with bare moss between them.
    void plant_crack()
    {
        // Each tile goes through the whole stretch and takes its chances from along, so a poppy at
        // a border gets the same place in both tiles.
        for (int along = 30; along < stretch - 30; along += 3) {
            if (clouds(along, 3, 48, 92, stretch) < 0.47)
                continue;
            const spot at = in_tile({double(along), crack_aside(along) + 20 * swell(along) * (speck(along, 2, 93) - 0.5)});
            const int x = int(at.x), y = int(at.y), height = 3 + int(speck(along, 3, 93) * 3);
            // The flower comes first, and its head is then painted over with a larger one.
            flower(c_, x, y, crimson[4], crimson[5], height);
            c_.box(x - 1, y - height - 1, 4, 2, crimson[4]);
            c_.box(x - 1, y - height - 2, 3, 2, crimson[5]);
            c_.set(x + 1, y - height - 1, crimson[0]);
        }
    }

    // Daisies and dandelions keep apart, each in the middle of its own drift.
    void plant_meadow()
    {
        constexpr int apart = 6;
        for (int y = 0; y < wide; y += apart)
            for (int x = 0; x < wide; x += apart) {
                // Each flower moves by up to 5 px inside its own cell of 6.
                const int i = x + int(speck(x + over_, y + down_, 94) * apart),
                          j = y + int(speck(x + over_, y + down_, 95) * apart);
                const double drift = cloud(i, j, 48, 96);
                // Leaves out the kerb, the rim of the grass and clouds from 0.43 to 0.57. That
                // last band keeps the two kinds of flower apart.
                if (to_the_kerb(i, j) < kerb || meadow_depth(i, j) < 4 || std::abs(drift - 0.5) < 0.07)
                    continue;
                flower(c_, i, j, drift > 0.5 ? brass[4] : linen[4], drift > 0.5 ? brass[5] : linen[5], 2);
            }
    }

    void weeds_at_the_kerb()
    {
        for (int x = 2; x < wide - 2; x += 3)
            for (int y = 4; y < wide - 2; y += 3) {
                const double edge = to_the_kerb(x, y);
                // Reads the same cloud as the turf in surface_at(), with a lower limit of 0.5
                // instead of 0.6, so weeds also stand around the places where turf has come in.
                if (edge < kerb + 1 || edge > gutter + 5 || cloud(x, y, 48, 71) < 0.5 || speck(x + over_, y + down_, 98) < 0.6)
                    continue;
                // Three blades fan out from one foot, the middle one a pixel taller. The loops
                // start at 2 and 4 so that the tips stay on the tile.
                for (int blade = -1; blade <= 1; ++blade)
                    c_.line(x, y, x + blade * 1.6, y - 3 + std::abs(blade), blade > 0 ? moss[3] : mix(moss[5], olive[4], 0.5));
            }
    }

    void gully(int along)
    {
        for (int i = 0; i < 9; ++i)
            for (int j = 0; j < 4; ++j) {
                // The grate covers 75 to 78 across the street, right beside the kerbstones that
                // begin at 79.
                const spot at = along_x() ? spot{double(along + i), 48 + half_width - 7 + j}
                                          : spot{48 + half_width - 7 + j, double(along + i)};
                c_.set(int(at.x), int(at.y), i % 2 ? stone[0] : mix(steel[3], rust[3], 0.3));
            }
    }

    unsigned ways_;
    // Members are set up in the order they stand in. scene_ reads line_, so it has to stay below
    // it.
    int over_, down_, line_, variant_;
    scene scene_;
    canvas c_;
};

}

void draw(album& art)
{
    // Has its full size before the work starts. Each task writes its own frame, so the tasks need
    // no lock.
    std::vector<canvas> frames(tiles_a_stretch * tiles_a_stretch);
    in_parallel(frames.size(), [&](std::size_t frame) {
        frames[frame] = draw_ways([frame](unsigned ways, int variant) { return street_tile(ways, variant, int(frame)).drawn(); });
    });
    art.draw("ts_road_city", frames);
}

}
