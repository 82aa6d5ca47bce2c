#pragma once
// A small picture, and the functions that draw on it. Light comes from the upper left. Drawing outside the canvas is dropped.

#include "noise.h"
#include "palette.h"

#include <initializer_list>
#include <string_view>
#include <utility>
#include <vector>

constexpr int cell = 16;  // px, the side of a square of the map

struct spot {
    double x, y;
};

class canvas {
public:
    canvas() = default;
    canvas(int width, int height, std::uint32_t seed = 0)
        : width_(width), height_(height), seed_(seed), pixels_(std::size_t(width) * height)
    {
    }

    int width() const { return width_; }
    int height() const { return height_; }
    bool inside(int x, int y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }
    const std::vector<rgba>& pixels() const { return pixels_; }

    rgba get(int x, int y) const { return inside(x, y) ? pixels_[std::size_t(y) * width_ + x] : clear; }
    bool filled(int x, int y) const { return get(x, y).a > 127; }
    void set(int x, int y, rgba c)
    {
        if (inside(x, y))
            pixels_[std::size_t(y) * width_ + x] = c;
    }
    void blend(int x, int y, rgba c);               // over what is there, by alpha
    void tint(int x, int y, rgba c, double share);  // only where something is

    void box(int x, int y, int width, int height, rgba c);
    void erase(int x, int y, int width, int height);
    void frame(int x, int y, int width, int height, rgba c);  // one pixel wide
    void line(double x0, double y0, double x1, double y1, rgba c, int thickness = 1);
    void disk(double x, double y, double rx, double ry, rgba c);  // x, y: the centre in pixel edges
    void polygon(const std::vector<spot>& corners, rgba c);

    // Calls `colour(x, y)` for each pixel of a shape and draws what it returns; clear draws nothing.
    template <typename Colour> void each(int x, int y, int width, int height, Colour colour)
    {
        for (int j = std::max(y, 0); j < std::min(y + height, height_); ++j)
            for (int i = std::max(x, 0); i < std::min(x + width, width_); ++i)
                if (const rgba c = colour(i, j); c.a)
                    blend(i, j, c);
    }
    // Shaded like a ball: light from the upper left, `rough` breaks the steps up.
    void ball(double x, double y, double rx, double ry, const ramp& colours, double darkest = 0.1, double lightest = 0.9,
        double rough = 0);
    // Shaded like a lying or standing tube.
    void tube(int x, int y, int width, int height, const ramp& colours, int from, int to, bool standing = true);

    void draw(const canvas& other, int x, int y, bool mirrored = false);
    // `draw_thing(layer)` draws something by itself. Its edge keeps it apart from what lies behind.
    template <typename Draw> void layer(rgba edge, Draw draw_thing)
    {
        canvas thing(width_, height_, seed_);
        draw_thing(thing);
        thing.outline(edge);
        draw(thing, 0, 0);
    }
    canvas mirrored() const;
    canvas turned(int quarters) const;   // counter-clockwise
    canvas scaled(double factor) const;  // hard pixels
    canvas part(int x, int y, int width, int height) const;

    // Draws an edge around all filled pixels, where the canvas has room for it.
    void outline(rgba c = ink, bool corners = false);
    // Darkens the filled pixels along the lower right and lightens those along the upper left.
    void rim(rgba light, rgba dark, double share = 0.5);
    void recolour(const ramp& from, const ramp& to);
    void recolour(rgba from, rgba to);
    void silhouette(rgba c);
    // Snow on whatever faces the sky: `depth` pixels below every upper edge.
    void snow_cover(int depth, double cover = 0.8);

    void text(int x, int y, std::string_view text, rgba c);  // 3 x 5 letters, 4 apart
    static int text_width(std::string_view text) { return text.empty() ? 0 : int(text.size()) * 4 - 1; }

    // Each frame has a seed of its own, which suits variants. The drawing of something that moves sets one
    // seed for all frames, as its stains would flicker otherwise.
    std::uint32_t seed() const { return seed_; }
    void seed(std::uint32_t s) { seed_ = s; }
    // The next of this canvas's own random numbers.
    double random() { return speck(int(++drawn_), 77, seed_); }
    double random(double from, double to) { return from + (to - from) * random(); }
    int random_whole(int from, int to) { return from + int(random() * (to - from + 1)); }

private:
    int width_ = 0, height_ = 0;
    std::uint32_t seed_ = 0, drawn_ = 0;
    std::vector<rgba> pixels_;
};

// The colours that the letters of a text picture stand for. `{"0123456", bark}` gives
// the seven steps of a ramp, `{"r", rust[4]}` one colour.
// Blanks and full stops are clear, # is always ink.
class legend {
public:
    struct entry {
        entry(std::string_view letters, const ramp& r) : letters(letters), colours(r.steps) {}
        entry(std::string_view letters, rgba c) : letters(letters) { colours.fill(c); }
        std::string_view letters;
        std::array<rgba, 7> colours;
    };
    legend(std::initializer_list<entry> entries);
    rgba operator[](char letter) const { return colours_[std::uint8_t(letter)]; }

private:
    std::array<rgba, 256> colours_{};
};

// The picture with room for an edge around it, and the edge.
canvas with_edge(const canvas& picture, rgba edge = ink);

// A picture written as lines of letters; empty lines at both ends do not count.
canvas picture(const legend& colours, std::string_view lines);
