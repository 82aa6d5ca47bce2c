/*
 * Draws the particle shapes from formulas into one texture page, made at the first call. Each
 * shape is sampled at its pixel centres, written, and halved for the next smaller level. Writing
 * and looking up both go through place_of, so they agree on where a shape lies. Colour is stored
 * already multiplied by alpha.
 */
#include "engine/effects/particle_shapes.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

namespace {

constexpr double pi = 3.14159265358979323846;
constexpr double texel = 2.0 / particle_shape_size;  // shapes reach from -1 to 1

// How much of a pixel lies inside an edge that is `distance` away; negative is inside.
double inside(double distance) { return std::clamp(0.5 - distance / texel, 0.0, 1.0); }
// An S-curve from 0 to 1 that is flat at both ends: 0.25 gives 0.15625, 0.5 gives 0.5. Callers
// rely on the clamp and pass values out of range.
double smooth(double v)
{
    v = std::clamp(v, 0.0, 1.0);
    return v * v * (3 - 2 * v);
}
double bell(double v) { return std::exp(-v * v); }

// The same three numbers always give the same value, from 0 to just below 1. The arithmetic is
// unsigned because it is meant to wrap.
double hashed(int x, int y, int seed)
{
    auto h = std::uint32_t(x) * 374761393u + std::uint32_t(y) * 668265263u + std::uint32_t(seed) * 2246822519u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return (h ^ (h >> 16)) / 4294967296.0;
}

double noise(double x, double y, int seed)
{
    // floor and not a plain cast, which would put -0.3 into cell 0 instead of -1. The smoothed
    // weights hide the borders between cells.
    const int left = int(std::floor(x)), top = int(std::floor(y));
    const double across = smooth(x - left), down = smooth(y - top);
    const double upper = mix(hashed(left, top, seed), hashed(left + 1, top, seed), across);
    const double lower = mix(hashed(left, top + 1, seed), hashed(left + 1, top + 1, seed), across);
    return mix(upper, lower, down);
}

double turbulence(double x, double y, int seed)
{
    // The weights add up to 1, so the result stays within 0 and 1.
    return noise(x * 2, y * 2, seed) * 0.5 + noise(x * 4, y * 4, seed + 1) * 0.3 + noise(x * 8, y * 8, seed + 2) * 0.2;
}

// Thin rays from the middle; `sharpness` makes them narrower.
double rays(double x, double y, int count, double sharpness)
{
    const double angle = std::atan2(y, x);
    // The absolute value gives `count` peaks in a full turn: with 4, at 0, 90, 180 and 270
    // degrees.
    return std::pow(std::abs(std::cos(angle * count / 2)), sharpness);
}

double star(double x, double y)
{
    // Between a tip at radius 1 and a notch at 0.4, the edge is a straight line.
    const double part = 2 * pi / 5;
    const double angle = std::atan2(x, -y);
    // Folds all five points onto one: 100 degrees is nearest to the tip at 72 and becomes 28. The
    // result is at most 36, the angle of a notch.
    const double from_tip = std::abs(angle - part * std::round(angle / part));
    const double px = std::sin(from_tip) * std::hypot(x, y), py = std::cos(from_tip) * std::hypot(x, y);
    const double nx = 0.4 * std::sin(part / 2), ny = 0.4 * std::cos(part / 2);
    // The signed distance to the line from the tip at (0, 1) to the notch at (nx, ny). The middle
    // of the star gives about -0.33, which is inside.
    return inside((px * (1 - ny) + (py - 1) * nx) / std::hypot(1 - ny, nx));
}

double snow_flake(double x, double y)
{
    const double part = pi / 3;
    double angle = std::atan2(y, x);
    // Folds the six arms onto one and mirrors its two sides, so a single arm with twigs on one
    // side is enough.
    angle = std::abs(angle - part * std::round(angle / part));
    const double r = std::hypot(x, y), along = r * std::cos(angle), aside = r * std::sin(angle);
    double nearest = along < 0.95 ? aside : 1;  // the arm
    for (const double root : {0.35, 0.62}) {    // twigs at 60 degrees
        // 0.5 and 0.866 are the cosine and sine of 60 degrees: this is the way along the twig, and
        // the line that lowers `nearest` takes the distance across it.
        const double length = (along - root) * 0.5 + aside * 0.866;
        if (length > 0 && length < 0.3)
            nearest = std::min(nearest, std::abs((along - root) * 0.866 - aside * 0.5));
    }
    return inside(nearest - 0.05);
}

struct shade {
    double alpha, brightness = 1;
};

shade shape_at(particle_shape shape, double x, double y)
{
    const double r = std::hypot(x, y);
    switch (shape) {
    // With an even shape size, just one pixel centre lies in this range, half a texel from the
    // middle both ways.
    case particle_shape::pixel: return {x > 0 && x < texel && y > 0 && y < texel ? 1.0 : 0.0};
    case particle_shape::disk: return {inside(r - 0.97)};
    case particle_shape::square: return {1};
    case particle_shape::line: return {std::abs(y) < 1.5 * texel ? 1.0 : 0.0};
    case particle_shape::star: return {star(x, y)};
    case particle_shape::circle: return {inside(std::abs(r - 0.93) - 0.03)};
    case particle_shape::ring: return {bell((r - 0.72) * 7)};
    // Brightest around (-0.35, -0.35), to the upper left, and darker away from it.
    case particle_shape::sphere: return {inside(r - 0.97), 0.25 + 0.75 * smooth(1.15 - std::hypot(x + 0.35, y + 0.35))};
    case particle_shape::flare: {
        const double glow = bell(r * 4) + 0.25 * smooth(1 - r * 1.4);
        return {smooth(1 - r) * std::min(1.0, glow + rays(x, y, 4, 40) * 0.8)};
    }
    case particle_shape::spark: return {smooth(1 - r) * std::min(1.0, bell(r * 8) + rays(x, y, 8, 30))};
    case particle_shape::explosion: {
        const double billow = turbulence(x * 1.6, y * 1.6, 3);
        // The noise frays the edge, but the factor 1 - r still brings alpha to 0 at radius 1.
        return {smooth((1 - r) * 2.6 * (0.25 + 1.1 * billow)), 0.35 + 0.65 * smooth(1.6 * billow - 0.3)};
    }
    case particle_shape::cloud: return {smooth(1 - r) * smooth(0.2 + 1.2 * turbulence(x, y, 11))};
    case particle_shape::smoke: {
        double puff = 0;
        for (int i = 0; i < 9; ++i) {
            const double angle = i * 0.7 + hashed(i, 0, 5);
            const double away = 0.25 + 0.35 * hashed(i, 1, 5), radius = 0.3 + 0.25 * hashed(i, 2, 5);
            const double from_middle = std::hypot(x - away * std::cos(angle), y - away * std::sin(angle));
            // The largest puff counts, not the sum, so overlapping puffs keep their round
            // outlines.
            puff = std::max(puff, smooth((radius - from_middle) * 2.2));
        }
        return {smooth((1 - r) * 5) * std::max(puff, smooth(1.2 - r * 2)) * (0.55 + 0.45 * turbulence(x, y, 23))};
    }
    case particle_shape::snow: return {snow_flake(x, y)};
    case particle_shape::count: break;
    }
    return {0};
}

constexpr int in_row = 4;
constexpr int levels = 4;
constexpr int page_width = 512, page_height = 256;  // the levels stand side by side

struct place {
    int left, top, size;
};
place place_of(particle_shape shape, int level)
{
    // The width of all larger levels. With shapes of 64 pixels, level 2 has size 16 and starts at
    // 2 * 4 * 48 = 384, which is 4 * (64 + 32).
    const int size = particle_shape_size >> level, before = 2 * in_row * (particle_shape_size - size);
    return {before + int(shape) % in_row * size, int(shape) / in_row * size, size};
}

std::vector<float> picture_of(particle_shape shape)  // colour and alpha of each pixel
{
    std::vector<float> picture;
    for (int y = 0; y < particle_shape_size; ++y)
        for (int x = 0; x < particle_shape_size; ++x) {
            const shade s = shape_at(shape, (x + 0.5) * texel - 1, (y + 0.5) * texel - 1);
            picture.push_back(float(s.alpha * s.brightness));
            picture.push_back(float(s.alpha));
        }
    return picture;
}

// Averages blocks of 2 by 2 pixels. As colour is multiplied by alpha, transparent pixels don't
// tint the result. An odd size would read past the picture; since the last level is halved too,
// particle_shape_size must be divisible by 16.
std::vector<float> halved(const std::vector<float>& picture, int size)
{
    std::vector<float> half;
    for (int y = 0; y < size; y += 2)
        for (int x = 0; x < size; x += 2)
            for (int channel = 0; channel < 2; ++channel) {
                const auto at = [&](int column, int row) { return picture[(std::size_t(row) * size + column) * 2 + channel]; };
                half.push_back((at(x, y) + at(x + 1, y) + at(x, y + 1) + at(x + 1, y + 1)) / 4);
            }
    return half;
}

void write_picture(texture_id page, const place& where, const std::vector<float>& picture)
{
    std::vector<std::uint8_t> pixels;
    for (std::size_t i = 0; i < picture.size(); i += 2) {
        // Adding 0.5 rounds to the nearest step; the cast alone would cut off. Values must not
        // exceed 1, or they would not fit the byte.
        const auto brightness = std::uint8_t(picture[i] * 255 + 0.5f);
        pixels.insert(pixels.end(), {brightness, brightness, brightness, std::uint8_t(picture[i + 1] * 255 + 0.5f)});
    }
    write_texture(page, where.left, where.top, where.size, where.size, pixels.data());
}

}

texture_id particle_shapes_page()
{
    // The first call creates the texture, so textures must be available by then; later calls
    // return the same id.
    static const texture_id page = [] {
        const texture_id made = create_texture(page_width, page_height);
        for (int i = 0; i < int(particle_shape::count); ++i) {
            std::vector<float> picture = picture_of(particle_shape(i));
            for (int level = 0; level < levels; ++level) {
                const place where = place_of(particle_shape(i), level);
                write_picture(made, where, picture);
                picture = halved(picture, where.size);
            }
        }
        return made;
    }();
    return page;
}

rectangle particle_shape_place(particle_shape shape, double drawn_size)
{
    int level = 0;
    // Takes the smallest level that is not smaller than the drawn size, so a shape is not enlarged
    // unless it exceeds level 0. With shapes of 64 pixels, a drawn size of 20 gets the level of
    // 32, and 16 gets that of 16.
    while (level + 1 < levels && drawn_size <= particle_shape_size >> (level + 1))
        ++level;
    const place p = place_of(shape, level);
    return {double(p.left) / page_width, double(p.top) / page_height, double(p.left + p.size) / page_width,
        double(p.top + p.size) / page_height};
}
