/*
 * Keeps a height and a material for each px of ground and turns them into a picture with tops,
 * fronts and shadows. Raise or strew first, then draw: drawing reads the heights of neighbours, so
 * a later change does not reach what is already on the canvas.
 */
#include "relief.h"

#include "weathering.h"

relief::relief(const canvas& c, int far)
    : width_(c.width()), far_(far), depth_(c.height() - far), seed_(c.seed()), places_(std::size_t(width_) * depth_)
{
}

relief::place relief::at(int x, int y) const
{
    // Beyond the ground the height is 0, so what stands at the border shows its ends there.
    return x < 0 || y < 0 || x >= width_ || y >= depth_ ? place{} : places_[std::size_t(y) * width_ + x];
}

void relief::raise(const plot& where, const material& of, const rise& height)
{
    const int number = int(materials_.size());
    materials_.push_back(of);
    for (int y = std::max(0, where.y); y < std::min(depth_, where.y + where.depth); ++y)
        for (int x = std::max(0, where.x); x < std::min(width_, where.x + where.width); ++x) {
            constexpr int worn = 3;  // its corners
            if (std::min(x, width_ - 1 - x) + std::min(y, depth_ - 1 - y) < worn)
                continue;
            place& there = places_[std::size_t(y) * width_ + x];
            // On equal heights the earlier material stays, and a height of 0 or less leaves bare
            // ground bare.
            if (const double up = height(x, y); up > there.height)
                there = {up, number};
        }
}

void relief::strew(const material& of, double highest)
{
    raise({0, 0, width_, depth_}, of, [&](int x, int y) {
        const facet block = facet_at(x, y, 9, 6, seed_ + 40);
        const int out = std::min({x, width_ - 1 - x, y, depth_ - 1 - y});
        const bool has_crumbled = out == 0 && block.tone < 0.5;
        // Joints between blocks are 1 px high. With `highest` 6.5, a block of tone 0.4 rises to
        // 1.5 + 5 * 0.4 = 3.5.
        return has_crumbled ? 0 : block.edge < 0.1 ? 1 : 1.5 + (highest - 1.5) * block.tone;
    });
}

bool relief::lies_in_shadow(int x, int y, double up) const
{
    constexpr int farthest = 14;
    // Light falls from the left and slightly from the far side, sinking 1.2 px per step: a wall 10
    // px high shades the ground for 7 px.
    for (int away = 1; away < farthest; ++away)
        if (height(x - away, y - away / 3) > up + 0.5 + 1.2 * away)
            return true;
    return false;
}

void relief::draw(canvas& c, int from, int to) const
{
    // Far rows come first, so that nearer fronts cover them. Bare ground must be skipped, as its
    // material is -1.
    for (int y = from; y < to; ++y)
        for (int x = 0; x < width_; ++x)
            if (at(x, y).height > 0)
                draw_place(c, x, y);
}

void relief::draw_place(canvas& c, int x, int y) const
{
    const auto& [high, of] = at(x, y);
    const auto& [colours, front, thick, top] = materials_[std::size_t(of)];
    const int foot = far_ + y, crest = int(high);
    for (int up = 0; up < crest; ++up) {
        const bool is_left_end = height(x - 1, y) < up, is_right_end = height(x + 1, y) < up;
        rgba own = front ? front(x, up) : colours[3];
        if (is_right_end || is_left_end)
            own = mix(own, colours[is_right_end ? 1 : 5], 0.4);
        // The front is seen from the row before it, so the shadow is looked up there.
        if (up == 0 || lies_in_shadow(x, y + 1, up))
            own = mix(own, colours[1], 0.4);
        c.set(x, foot - up, up < high - thick ? colours[0] : own);
    }
    constexpr double ledge = 2.5;
    const double to_the_left = high - height(x - 1, y), to_the_right = high - height(x + 1, y), before = high - height(x, y + 1);
    // A top that climbs from left to right faces away from the right and towards the light: 2 px
    // above its left neighbour and 1 below its right one gives +0.8, which lifts step 5 to 6.
    // Beyond a ledge it counts as an edge instead.
    const double slope = std::clamp(to_the_left - to_the_right, -2.0, 2.0) * (std::abs(to_the_left) < ledge) * 0.4;
    const bool is_edge = before > ledge || to_the_left > ledge;
    const bool is_worn = hills(x, y * 1.6, 8, seed_ + 41) > 0.66;
    const int shade = lies_in_shadow(x, y, high) ? 2 : is_worn && !is_edge ? 1 : 0;
    c.set(x, foot - crest, colours[int(top + slope + 0.5) + is_edge - shade]);
}
