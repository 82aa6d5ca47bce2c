/*
 * Ground and water are drawn straight onto one canvas, while rock, actors and lamps are only
 * collected. Calls that draw at once cover one another in call order, so grass, which reads the
 * colours already there, has to follow its ground, and lay_water has to follow the marking of
 * water. Finish then turns the marked rock into tiles, plants trees on it, sorts what stands by
 * depth, weaves the rows of rock between the actors and lights the result. It changes both the
 * canvas and the list of actors, so a stage is finished once.
 */
#pragma once
// A view of the world put together from finished sprites by the game's own rules, for scenes.cpp.

#include "album.h"

#include "core/grid.h"

#include <algorithm>
#include <stdexcept>

constexpr int view_width = 480, view_height = 270, columns = 32, rows = 20;

// The sprite's origin lands on x and y, in pixels. Foot counts only when actors are sorted, so it
// moves an actor forward in the order without moving its picture. The frame wraps round at the
// sheet's frame count and must not be negative.
struct actor {
    std::string name;
    int x, y, frame = 0;
    bool mirrored = false, shadow = true;
    int foot = 0;
    std::string weapon = {};
};
// Everything is in pixels of the view. The radius divides a distance in shine, so it must be above
// zero.
struct lamp_light {
    double x, y, radius;
    rgba colour;
};

// Ground, rock and water by the game's own rules, then everything that stands, from the back to the front.
class stage {
public:
    stage(const album& art, int land)
        : art_(art), view_(view_width, view_height), rock_(columns, rows, false, false), water_(columns, rows, false, false)
    {
        for (int y = 0; y < rows; ++y)
            for (int x = 0; x < columns; ++x)
                tile("ts_floor", land, x, y);
    }

    void floor(const std::string& kind, int x, int y, int w, int h, double chance = 1)
    {
        for (int j = y; j < y + h; ++j)
            for (int i = x; i < x + w; ++i)
                if (speck(i, j, seed_of(kind)) < chance)
                    put(view_, {"s_floor_" + kind, i * cell, j * cell});
    }
    // Here x and y are pixels, not cells as in floor. The number counts squares of 96 px along the
    // sheet, so number 2 starts at 192.
    void big_tile(const std::string& set, int number, int x, int y)
    {
        view_.draw(sprite(set).frames[0].part(number * 96, 0, 96, 96), x, y);
    }
    // Rock and water are only marked, with the last cell included, hence the - 1. Finish lays the
    // rock by itself, but water shows only once lay_water is called.
    void rock(int x, int y, int w, int h) { rock_.fill(x, y, x + w - 1, y + h - 1, true); }
    void water(int x, int y, int w, int h) { water_.fill(x, y, x + w - 1, y + h - 1, true); }
    void fence(const std::string& kind, std::vector<std::array<int, 2>> cells)
    {
        // The index adds up the neighbours that are there: with one to the left and one to the
        // right it is 4 + 8 = 12, which gives frame 9. Only cells of the same call join up.
        constexpr int frame_of[16] = {0, 14, 11, 3, 16, 8, 2, 5, 17, 7, 1, 4, 9, 10, 15, 13};  // up 1, down 2, left 4, right 8
        const auto has = [&](int x, int y) { return std::find(cells.begin(), cells.end(), std::array{x, y}) != cells.end(); };
        for (const auto& [x, y] : cells) {
            const int links = has(x, y - 1) + 2 * has(x, y + 1) + 4 * has(x - 1, y) + 8 * has(x + 1, y);
            actors_.push_back({"s_tileset_fence_" + kind, x * cell, y * cell, frame_of[links], false, false, 12});
        }
    }
    void add(actor a) { actors_.push_back(std::move(a)); }
    void light(lamp_light l) { lights_.push_back(l); }

    // Rooms from a plan: # wall, . floor. A wall above a floor shows its face, two cells high; all others show their top.
    void rooms(const std::vector<std::string>& plan, int kind, int floor_tile)
    {
        // Whatever lies outside the plan counts as wall, so rows may differ in length and the
        // space around the rooms is filled with wall tops.
        const auto is_floor = [&](int x, int y) {
            return y >= 0 && y < int(plan.size()) && x >= 0 && x < int(plan[std::size_t(y)].size())
                && plan[std::size_t(y)][std::size_t(x)] != '#';
        };
        const int first = (4 + kind) * 32;
        constexpr int top_for[16] = {
            6, 10, 7, 16, 8, 11, 13, 8, 9, 12, 14, 9, 15, 11, 13, 6};  // open above 1, below 2, left 4, right 8
        for (int y = 0; y < rows; ++y)
            for (int x = 0; x < columns; ++x) {
                if (is_floor(x, y)) {
                    // Tile 384 begins a pattern of two by two: cell (3, 5) takes 384 + 1 + 32 =
                    // 417. Any other floor repeats a single tile.
                    tile("ts_indoor", floor_tile == 384 ? 384 + x % 2 + y % 2 * 32 : floor_tile, x, y);
                    continue;
                }
                const auto face = [&](int i, int j) { return !is_floor(i, j) && (is_floor(i, j + 1) || is_floor(i, j + 2)); };
                // A face counts as open as well, because the top of a wall needs its edge there
                // just as it does beside a floor.
                const auto open = [&](int i, int j) { return is_floor(i, j) || face(i, j); };
                if (face(x, y)) {
                    tile("ts_indoor", first + (is_floor(x, y + 1) ? 1 : 0), x, y);
                    continue;
                }
                const int sides = open(x, y - 1) + 2 * open(x, y + 1) + 4 * open(x - 1, y) + 8 * open(x + 1, y);
                int number = top_for[sides];
                // With no side open, a corner may still touch an opening. The first that does
                // chooses the inner corner, and 6 is the plain top.
                if (!sides)
                    number = open(x - 1, y - 1) ? 17
                        : open(x + 1, y - 1)    ? 18
                        : open(x - 1, y + 1)    ? 19
                        : open(x + 1, y + 1)    ? 20
                                                : 6;
                tile("ts_indoor", first + number, x, y);
            }
    }
    void detail(int number, int x, int y) { tile("ts_indoor", number, x, y); }

    // Blades become actors, so they are sorted in front of or behind whoever walks there. They
    // grow only where the canvas is clearly green by now, more than 8 above both red and blue.
    // Rows run past the lower edge of the view, and the last row lends those its colour.
    void grass(const std::string& kind, double chance)
    {
        for (int y = 4; y < view_height + 8; y += 3)
            for (int x = 0; x < view_width; x += 4) {
                const int i = x + int(speck(x, y, 1) * 5) - 2, j = y + int(speck(x, y, 2) * 4);
                const rgba below = view_.get(i, std::min(j, view_height - 1));
                if (speck(x, y, 3) < chance * (0.3 + 1.3 * hills(x, y, 40, 4)) && below.g > below.r + 8 && below.g > below.b + 8)
                    actors_.push_back({"s_grass_" + kind, i, j, int(speck(x, y, 5) * 6), false, false});
            }
    }

    void lay_water()
    {
        // Cells beyond the grid count as water, so a lake that reaches the edge shows no bank
        // there.
        const auto w = [&](int x, int y) { return !water_.inside(x, y) || water_.get(x, y); };
        for (int y = 0; y < rows; ++y)
            for (int x = 0; x < columns; ++x) {
                if (!w(x, y))
                    continue;
                const bool u = w(x, y - 1), d = w(x, y + 1), l = w(x - 1, y), r = w(x + 1, y);
                // With water on all four sides only a diagonal cell can be land, and the first one
                // found picks the corner. Otherwise the offsets add a row and a column: land above
                // alone gives 150 + 1 + 1 = 152.
                int number = 0;
                if (u && d && l && r)
                    number = !w(x - 1, y + 1) ? 166
                        : !w(x + 1, y + 1)    ? 165
                        : !w(x - 1, y - 1)    ? 171
                        : !w(x + 1, y - 1)    ? 170
                                              : 155;
                else
                    number = 150 + (!u ? 1 : !d ? 11 : 6) + (!l ? 0 : !r ? 2 : 1);
                tile("ts_water", number, x, y);
            }
    }

    // Trees have to join the actors before the sort. Shadows are cast before anything stands, so
    // they lie on the ground and never on an actor, and the light comes last to tint everything
    // alike. The stable sort keeps actors of equal depth in the order they were added.
    canvas finish(rgba ambient)
    {
        lay_rock();
        plant_wood();
        std::stable_sort(
            actors_.begin(), actors_.end(), [](const actor& a, const actor& b) { return a.y + a.foot < b.y + b.foot; });
        for (const actor& a : actors_)
            if (a.shadow)
                cast_shadow(a);
        int drawn_rows = 0;
        for (const actor& a : actors_) {
            // The lower edge of a row of rock is at (row + 2) * cell. An actor at y = 5 * cell has
            // rows 0 to 3 drawn behind it, while row 4 waits and may cover it.
            for (; drawn_rows < rows && (drawn_rows + 2) * cell <= a.y; ++drawn_rows)
                draw_rock_row(drawn_rows);
            put(view_, a);
            if (!a.weapon.empty())
                draw_weapon(a);
        }
        for (; drawn_rows < rows; ++drawn_rows)
            draw_rock_row(drawn_rows);
        shine(ambient);
        return view_;
    }

private:
    // A sheet that is the same as another is swapped for that one, one step only, and takes its
    // size, origin and group from there.
    const sheet& sprite(const std::string& name) const
    {
        const sheet* s = art_.find(name);
        if (!s)
            throw std::runtime_error("a scene shows " + name + ", which does not exist");
        return s->same_as.empty() ? *s : *art_.find(s->same_as);
    }

    void put(canvas& onto, const actor& a) const
    {
        const sheet& s = sprite(a.name);
        const int left = a.mirrored ? s.width - s.origin_x : s.origin_x;
        onto.draw(s.frames[std::size_t(a.frame % s.frame_count)], a.x - left, a.y - s.origin_y, a.mirrored);
    }

    // In the hand a weapon is shown at 0.4 of its size, with an edge drawn around it.
    void draw_weapon(const actor& a)
    {
        const sheet& in_hand = *art_.find("s_item_" + a.weapon + "_game");
        const canvas& picture = sprite(in_hand.name).frames[0];
        // The margin of 2 px holds the dark edge, of which 0.8 px is left after scaling by 0.4.
        canvas edged(picture.width() + 4, picture.height() + 4);
        canvas dark = picture;
        dark.silhouette(ink);
        for (const auto& [x, y] : {std::pair{-2, 0}, {2, 0}, {0, -2}, {0, 2}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}})
            edged.draw(dark, 2 + x, 2 + y);
        edged.draw(picture, 2, 2);
        const canvas small = edged.scaled(0.4);
        // The grip moves with margin and scale: an origin of 10 gives (10 + 2) * 0.4 + 0.5 = 5.3,
        // so 5. It lands 2 px to the side the actor faces and 1 px below its y.
        const int x = int((in_hand.origin_x + 2) * 0.4 + 0.5), y = int((in_hand.origin_y + 2) * 0.4 + 0.5);
        view_.draw(small, a.mirrored ? a.x - 2 - small.width() + x : a.x + 2 - x, a.y + 1 - y, a.mirrored);
    }

    // The game draws scenery's shadow as its silhouette, lying to the lower right.
    void cast_shadow(const actor& a)
    {
        const sheet& s = sprite(a.name);
        if (s.group == "people" || s.group == "beasts") {
            view_.each(a.x - 7, a.y + 5, 14, 6, [&](int x, int y) {
                return std::hypot((x + 0.5 - a.x) / 7.0, (y + 0.5 - a.y - 8) / 3.0) <= 1 ? with_alpha(black, 110) : clear;
            });
            return;
        }
        // Every second row of the sprite is read, and each is shifted right by half its height
        // above the foot. A sprite 32 px high gets 17 rows, the top one shifted by 8 and the last
        // by none. The double width leaves room for this lean.
        canvas shadow(s.width * 2, s.height / 2 + 1);
        const canvas& picture = s.frames[std::size_t(a.frame % s.frame_count)];
        for (int y = 0; y < shadow.height(); ++y)
            for (int x = 0; x < shadow.width(); ++x)
                if (picture.filled(x - (shadow.height() - y) / 2, y * 2))
                    shadow.set(x, y, with_alpha(black, 80));
        view_.draw(shadow, a.x - s.origin_x, a.y - s.origin_y + s.height - shadow.height());
    }

    // A cell's place in its square chooses the frame.
    void tile(const std::string& set, int number, int x, int y)
    {
        constexpr int phases = 4;  // of what moves
        const sheet& s = sprite(set);
        // Sheets that move hold four phases, and only frames of the first are used. With 16 such
        // frames the side is 2, and cell (3, 5) takes frame 1 * 2 + 1 = 3.
        const int side = int(std::sqrt(s.frame_count / (s.animation_speed ? phases : 1)));
        view_.draw(s.frames[std::size_t(y % side * side + x % side)].part(number % 32 * cell, number / 32 * cell, cell, cell),
            x * cell, y * cell);
    }

    // An entry of upper_ is drawn at its own row and one of lower_ a cell further down; 0 draws
    // nothing. Each column has to be walked downwards, because a cell may overwrite what the cells
    // above it left in rows y - 1 and y - 2.
    void lay_rock()
    {
        upper_ = lower_ = grid<int>(columns, rows + 1, 0, 0);
        const auto open = [&](int x, int y) { return rock_.inside(x, y) && !rock_.get(x, y); };
        const auto set = [&](int row, int x, int half, int number) { (half ? lower_ : upper_).set(x, row, number); };
        for (int x = 0; x < columns; ++x)
            for (int y = 0; y < rows; ++y) {
                if (open(x, y))
                    continue;
                const bool u = open(x, y - 1), d = open(x, y + 1), l = open(x - 1, y), r = open(x + 1, y);
                if (u && !d) {
                    set(y - 1, x, 0, l ? 1 : r ? 3 : 2);
                    set(y, x, 0, l ? 5 : r ? 7 : 6);
                } else if (!d && r) {
                    set(y, x, 0, open(x + 1, y + 1) ? 7 : 8);
                    if (!open(x + 1, y - 1)) {
                        set(y - 1, x, 0, 7);
                        set(y - 2, x, 0, 16);
                    }
                } else if (!d && l) {
                    set(y, x, 0, open(x - 1, y + 1) ? 5 : 12);
                    if (!open(x - 1, y - 1)) {
                        set(y - 1, x, 0, 5);
                        set(y - 2, x, 0, 17);
                    }
                } else if (!d)
                    set(y, x, 0, 4);
                // The front face fills this cell and the one above. Both halves are kept under row
                // y - 1, whose lower edge is that of this cell, so finish hides those behind the
                // rock but not those standing before it.
                if (d) {
                    set(y - 1, x, 1, l ? 13 : r ? 15 : 14);
                    set(y - 1, x, 0, l ? 9 : r ? 11 : 10);
                }
            }
    }
    // Trees stand on every other cell on top of the rock, and are as tall as the rock behind them reaches.
    void plant_wood()
    {
        const auto is_rock = [&](int x, int y) { return !rock_.inside(x, y) || rock_.get(x, y); };
        constexpr int sizes = 8, kinds = 3;  // of the frames of s_wood: firs and leafy trees
        for (int y = 0; y < rows; ++y)
            for (int x = y % 2; x < columns; x += 2) {
                // The size starts between 2 and 5 and shrinks until the rock behind is wide and
                // deep enough. Size 4 asks for rock at (x - 1, y - 2), (x + 1, y - 2) and (x, y -
                // 3).
                int size = 2 + int(4 * speck(x, y, 6));
                const auto fits = [&] {
                    return is_rock(x - 1, y - size / 2) && is_rock(x + 1, y - size / 2) && is_rock(x, y - size / 2 - 1);
                };
                while (size > 0 && !fits())
                    --size;
                // Two more cells of rock below keep trees off the front face. Fits is asked again
                // because the loop also ends at size 0 without a match. Kind 2 at size 5 is frame
                // 2 * 8 + 5 = 21.
                if (rock_.get(x, y) && is_rock(x, y + 1) && is_rock(x, y + 2) && fits())
                    actors_.push_back({"s_wood", x * cell + int(16 * speck(x, y, 7)), y * cell + 12,
                        int(kinds * speck(x, y, 8)) * sizes + size, false, false, 2 * cell});
            }
    }
    void draw_rock_row(int row)
    {
        for (int x = 0; x < columns; ++x) {
            if (const int number = upper_.get(x, row))
                tile("ts_wall_forest", number, x, row);
            if (const int number = lower_.get(x, row))
                tile("ts_wall_forest", number, x, row + 1);
        }
    }

    // Each channel is multiplied by the ambient light plus what the lamps add. A lamp fades to
    // nothing at its radius, and sooner up and down than sideways. Under an ambient of 51 a white
    // lamp gives 0.2 + 1.5 = 1.7 at its centre; the cap makes that 1.35, so 100 becomes 135.
    void shine(rgba ambient)
    {
        for (int y = 0; y < view_height; ++y)
            for (int x = 0; x < view_width; ++x) {
                double r = ambient.r / 255.0, g = ambient.g / 255.0, b = ambient.b / 255.0;
                for (const lamp_light& l : lights_) {
                    const double strength = std::max(0.0, 1 - std::hypot(x - l.x, (y - l.y) * 1.15) / l.radius);
                    const double s = strength * strength * 1.5;
                    r += s * l.colour.r / 255;
                    g += s * l.colour.g / 255;
                    b += s * l.colour.b / 255;
                }
                const rgba c = view_.get(x, y);
                const auto part = [](int v, double by) { return std::uint8_t(std::min(255.0, v * std::min(by, 1.35))); };
                view_.set(x, y, {part(c.r, r), part(c.g, g), part(c.b, b), 255});
            }
    }

    const album& art_;
    canvas view_;
    grid<char> rock_, water_;
    grid<int> upper_, lower_;
    std::vector<actor> actors_;
    std::vector<lamp_light> lights_;
};
