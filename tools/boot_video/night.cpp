/*
 * Paints a night scene in software, one picture for any given moment. The constructor places trees
 * and grass once, from a seeded random source; picture_at then clears two buffers, paints them
 * from back to front and works out the final colour of each pixel. `surface_` holds colours that
 * show only under the moon or the lamp, `shine_` holds light that is seen without them, and the
 * drawing steps write one or both. Nothing else carries over between pictures, so moments can be
 * asked for in any order.
 */
#include "night.h"

#include "noise.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace {

constexpr double stops_at = 3.5, dark_at = 4.3;
constexpr double horizon = 146, path_line = 196;  // well above the loading bar, which begins at 225
constexpr light haze = rgb_light(0x2c4639), sky_top = rgb_light(0x0b1017), sky_low = rgb_light(0x4c7048),
                lamp_colour = rgb_light(0xffd9a0);

double clamp01(double v) { return std::clamp(v, 0.0, 1.0); }
// Goes from 0 at `from` to 1 at `to`, flat at both ends, and stays there outside. The two must
// differ, because their distance is a divisor.
double smooth(double from, double to, double v)
{
    v = clamp01((v - from) / (to - from));
    return v * v * (3 - 2 * v);
}

// A threshold for each pixel, so that few steps of light look like many.
double grain(int x, int y)
{
    // The thresholds run from 0.5/16 to 15.5/16, so they stay strictly between 0 and 1 and average
    // one half. The pattern repeats every four pixels.
    constexpr int bayer[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    return (bayer[y & 3][x & 3] + 0.5) / 16;
}

// With 7 steps, 0.5 becomes 3.5: half of the pixels in a 4 by 4 block round down to 3/7, the other
// half up to 4/7. 0 and 1 come out unchanged.
double in_steps(double v, double steps, int x, int y) { return std::floor(v * steps + grain(x, y)) / steps; }

double lamp_at(double time)
{
    constexpr double weak[][2] = {{3.62, 3.68}, {3.8, 3.84}, {3.9, 4.02}, {4.08, 4.13}};  // it fails before it dies
    if (time >= dark_at)
        return 0;
    for (const auto& gap : weak)
        if (time >= gap[0] && time < gap[1])
            return 0.15;
    // At 3.65 the lamp is in a gap and gives 0.15, at 3.7 it gives 0.8, and from 4.3 on nothing.
    return time > 3.6 ? 0.8 : 1;
}

// A place on the screen, not in the world: 46 pixels a second from 62, until he halts at 223.
double walker_at(double time) { return 62 + 46 * std::min(time, stops_at); }

picture enlarged(const picture& from, double scale)
{
    // Sizes are cut to whole pixels, which also keeps y / scale and x / scale inside the source:
    // 33 pixels at 1.5 give 49, and the last one reads column 32.
    picture out{int(from.width * scale), int(from.height * scale), {}};
    for (int y = 0; y < out.height; ++y)
        for (int x = 0; x < out.width; ++x) {
            const auto pixel = from.rgba.begin() + (std::size_t(y / scale) * from.width + std::size_t(x / scale)) * 4;
            out.rgba.insert(out.rgba.end(), pixel, pixel + 4);
        }
    return out;
}

}

night::night(const sprite_album& album)
{
    // The random draws happen in the order of these calls and loops, so moving or adding one
    // changes the whole forest.
    plant_row(album, 46, horizon + 4, 0.25, haze * 0.62, 0.85, 0.5);
    plant_row(album, 26, horizon + 16, 0.5, haze * 0.5, 0.6, 0.75);
    plant_row(album, 15, horizon + 34, 1, haze * 0.3, 0.25, 1);
    // Just the first half of the frames is used. Each sprite needs at least two, or the remainder
    // below divides by zero.
    const int living = album.frames("s_grass_forest") / 2, living_and_tall = album.frames("s_grass_forest_tall") / 2;
    // Things move left as the camera goes, at pace 1 by 30 pixels in six seconds; the 40 extra
    // pixels on the right keep that edge from going bare.
    for (int i = 0; i < 200; ++i)
        behind_.push_back({album.frame("s_grass_forest", i % living), random_.real(-20, width + 40),
            random_.real(horizon + 36, path_line - 2), 1, {}, 0});
    // A lower foot means nearer, so it must be painted later. The stable sort keeps the order of
    // equal feet fixed.
    std::stable_sort(behind_.begin(), behind_.end(), [](const thing& a, const thing& b) { return a.foot < b.foot; });

    for (int i = 0; i < 260; ++i)
        before_.push_back({album.frame("s_grass_forest_tall", i % living_and_tall), random_.real(-20, width + 60),
            random_.real(path_line + 3, height + 4), 1.3, {}, 0});
    // Haziness 1 leaves no surface for the lamp to light, so these are near-black shapes. Their
    // feet lie 36 rows below the screen, and draw cuts that off.
    for (const auto& [tree, x] : {std::pair{0, -60.0}, {3, 395.0}, {2, 470.0}})
        before_.push_back({enlarged(album.frame("s_tree", tree), 3), x, height + 36, 2.4, {0.012, 0.018, 0.02}, 1});

    for (int i = 0; i < album.frames("s_pg1_run"); ++i)
        walk_.push_back(album.frame("s_pg1_run", i));
    stand_ = {album.frame("s_pg1_idle", 0)};
}

void night::plant_row(const sprite_album& album, int count, double foot, double pace, light colour, double haziness, double scale)
{
    // Each tree gets a slot of its own and stands between 0.2 and 0.8 of it, so neighbours are
    // irregular but do not bunch up. 46 trees get about 12 pixels each, from -60 to 500.
    const double room = (width + 80.0) / count;
    for (int i = 0; i < count; ++i) {
        const bool dead = random_.chance(12);
        const char* name = dead ? "s_tree_dead" : "s_tree";
        const int kind = dead ? int(random_.whole(0, 1)) : int(random_.whole(0, 4));  // conifers
        behind_.push_back({enlarged(album.frame(name, kind), scale * random_.real(0.85, 1.15)),
            -60 + room * (i + random_.real(0.2, 0.8)), foot + random_.real(-3, 3), pace, colour, haziness});
    }
}

void night::draw_sky(double time)
{
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Something glows behind the plant, and clouds drift through it.
            const double near = std::exp(-std::pow((x - 330) / 210.0, 2)),
                         cloud = 0.5 + 0.5 * std::sin(x * 0.021 + time * 0.25 + 2.4 * std::sin(y * 0.05 + x * 0.006));
            // The power keeps the glow low: halfway up to the horizon the first factor is about
            // 0.16. All factors stay within 0 to 1, as the blend needs.
            const double glow = std::pow(clamp01(y / horizon), 2.6) * (0.35 + 0.65 * near) * (0.8 + 0.2 * cloud);
            shine_[std::size_t(y) * width + x] = blend(sky_top, sky_low, in_steps(glow, 9, x, y));
            surface_[std::size_t(y) * width + x] = {};
        }
}

// Far away, where nobody goes: a chimney, a cooling tower, a block.
void night::draw_plant(double time)
{
    constexpr light wall = rgb_light(0x16231f);
    // Slides 1.2 pixels a second, just under the 1.25 of the farthest trees, so it seems to lie
    // behind them.
    const double x0 = 318 - time * 1.2;
    // Fills down to the horizon and writes `shine_` alone; the surface stays black from draw_sky,
    // so lamp and moon do not light the walls.
    const auto fill = [&](double left, double right, double top) {
        for (int y = int(top); y < horizon; ++y)
            for (int x = int(left); x < int(right); ++x)
                if (x >= 0 && x < width)
                    shine_[std::size_t(y) * width + x] = wall;
    };
    // Half the width is 17 at row 98 and grows to nearly 25 at the horizon.
    for (int y = 82; y < horizon; ++y) {  // the tower's waist
        const double half = 17 + 8 * std::pow((y - 98) / 48.0, 2);
        for (int x = int(x0 + 62 - half); x < int(x0 + 62 + half); ++x)
            shine_[std::size_t(y) * width + std::clamp(x, 0, width - 1)] = wall;
    }
    fill(x0, x0 + 5, 52);
    fill(x0 - 22, x0 + 30, 112);
    fill(x0 - 12, x0 + 12, 102);
    // Lit for 0.6 of every 1.3 seconds. Must follow the fills, which would paint over the lower
    // light.
    if (std::fmod(time, 1.3) < 0.6)
        for (const auto& [x, y] : {std::pair{x0 + 2, 51}, {x0 + 2, 76}})
            for (int i = 0; i < 2; ++i)
                shine_[std::size_t(y) * width + int(x) + i] = rgb_light(0xd04430);
}

// Moss, withered grass and soil, in patches that get flatter towards the horizon.
void night::draw_ground(double camera)
{
    constexpr std::array<light, 5> cover{
        rgb_light(0x2f2c22), rgb_light(0x2c3a26), rgb_light(0x33442a), rgb_light(0x3b4d2e), rgb_light(0x47562f)};
    for (int y = int(horizon); y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // `near` grows from 0.28 at the horizon to 1.28 at the path; the 14 keeps it above
            // zero. Dividing by it squeezes more ground into a far pixel, outwards from the middle
            // of the screen. `place` moves with the camera, so the patches stay on the ground.
            const double near = (y - horizon + 14) / 50, place = std::floor(x + camera) - width / 2.0;
            const double patch = hills(place / near, 60 / near, 26, 1) + 0.5 * hills(place / near, 60 / near, 9, 2);
            const double blade = 0.35 * (speck(int(place) / 2, y, 3) - 0.5);
            // The clamp keeps the index within the five colours: a sum of 0.5 gives 1.2, the
            // second one.
            surface_[std::size_t(y) * width + x] = cover[std::size_t(std::clamp(3.6 * (patch + blade) - 0.6, 0.0, 4.0))];
            shine_[std::size_t(y) * width + x] = haze * (0.25 * (1 - smooth(horizon, horizon + 40, y)));
        }
}

void night::draw(const picture& look, double x, double foot, light colour, double haziness)
{
    // `foot` is the row just below the picture: 40 rows with foot 196 cover 156 to 195.
    const int left = int(std::floor(x)), top = int(std::floor(foot)) - look.height;
    // Starting at -top and -left skips what lies off the screen: with top at -5 the first row
    // drawn is 5.
    for (int j = std::max(0, -top); j < look.height && top + j < height; ++j)
        for (int i = std::max(0, -left); i < look.width && left + i < width; ++i) {
            const std::uint8_t* pixel = &look.rgba[(std::size_t(j) * look.width + i) * 4];
            if (pixel[3] < 128)
                continue;
            const std::size_t place = std::size_t(top + j) * width + left + i;
            // At haziness 0.85 the lamp can light 15 percent of the pixel's colour, and the rest
            // is haze that glows by itself. Both buffers are overwritten, which hides whatever was
            // behind.
            surface_[place] = light{pixel[0] / 255.0, pixel[1] / 255.0, pixel[2] / 255.0} * (1 - haziness);
            shine_[place] = colour * haziness;
        }
}

// They were there all the time.
void night::draw_eyes(double time)
{
    struct watcher {
        int x, y;
        double since;
    };
    constexpr watcher watchers[] = {{318, 173, 4.55}, {292, 167, 4.75}, {366, 177, 4.85}, {146, 171, 4.95}, {341, 166, 5.02},
        {112, 176, 5.1}, {402, 169, 5.15}, {262, 175, 5.2}};
    for (const watcher& w : watchers) {
        // Open for 0.82 of every 0.9 seconds, counted from each one's own start, so they do not
        // blink together.
        if (time < w.since || std::fmod(time - w.since, 0.9) > 0.82)
            continue;
        // Twice the colour, because picture_at cuts `shine_` to 40 percent in the dark: 0.8 of it
        // remains.
        const light colour = rgb_light(0xe8d060) * 2 * smooth(w.since, w.since + 0.12, time);
        shine_[std::size_t(w.y) * width + w.x] = shine_[std::size_t(w.y) * width + w.x + 3] = colour;
    }
}

void night::draw_ash(double time)
{
    // Made anew with the same seed for every picture, so a flake keeps its start and speed and
    // time alone moves it.
    random_source flakes(7);
    for (int i = 0; i < 70; ++i) {
        const double fall = flakes.real(6, 15), drift = flakes.real(-9, -3), start = flakes.real(height),
                     side = flakes.real(width), sway = flakes.real(6.28);
        // Flakes that leave the bottom come back at the top: 260 + 10 * 2 gives row 10. Drift goes
        // left, so two widths are added to keep the remainder from turning negative.
        const int y = int(std::fmod(start + fall * time, height)),
                  x = int(std::fmod(side + drift * time + 4 * std::sin(time + sway) + 2 * width, width));
        // `shine_` is left alone, so a flake shows by the light that falls on it.
        surface_[std::size_t(y) * width + x] = rgb_light(0xc8ccb8);
    }
}

std::vector<std::uint8_t> night::picture_at(double time)
{
    surface_.assign(std::size_t(width) * height, {});
    shine_.assign(std::size_t(width) * height, {});
    const double camera = 5 * time;
    draw_sky(time);
    draw_plant(time);
    draw_ground(camera);
    for (const thing& t : behind_)
        draw(t.look, t.x - camera * t.pace, t.foot, t.haze, t.haziness);
    const double walker = walker_at(time);
    const bool walking = time < stops_at;
    // Eleven frames a second, starting over at the end of the run.
    draw(walking ? walk_[std::size_t(time * 11) % walk_.size()] : stand_[0], walker, path_line, {}, 0);
    draw_ash(time);
    for (const thing& t : before_)
        draw(t.look, t.x - camera * t.pace, t.foot, t.haze, t.haziness);
    draw_eyes(time);

    // Moonlight everywhere, the lamp's light ahead of him, everything gone at the end.
    const double lamp = lamp_at(time), after = smooth(dark_at, dark_at + 0.5, time);
    // Brightens over the first 0.9 seconds and is black from 5.9 on.
    const double fade = smooth(0, 0.9, time) * (1 - smooth(5.35, 5.9, time));
    const light moon = light{0.19, 0.24, 0.28} * (1 - 0.55 * after);
    std::vector<std::uint8_t> out;
    out.reserve(std::size_t(width) * height * 3);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // The lamp hangs 13 pixels right of the walker's left edge and 9 above the path.
            const double ahead = x - (walker + 13), down = (y - (path_line - 9)) * 1.35;
            // Stretching the distances shapes the light: it ends about 138 pixels ahead, 40 behind
            // and 77 above or below.
            const double distance = std::hypot(ahead < 0 ? ahead * 2.6 : ahead * 0.75, down);
            // The lamp's strength comes after the steps, so flickering dims the bands without
            // moving them.
            const double reach = in_steps(std::pow(clamp01(1 - distance / 104), 1.5), 7, x, y) * lamp;
            const std::size_t place = std::size_t(y) * width + x;
            // A little light that needs no surface, so the beam shows against the sky too.
            const light air = lamp_colour * (reach * 0.09);
            const light seen =
                (shine_[place] * (1 - 0.6 * after) + air + surface_[place] * (moon + lamp_colour * (reach * 1.35))) * fade;
            // Sums can exceed 1 near the lamp; without the clamp the byte would overflow.
            for (const double part : {seen.red, seen.green, seen.blue})
                out.push_back(std::uint8_t(clamp01(part) * 255 + 0.5));
        }
    return out;
}
