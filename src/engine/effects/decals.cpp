/*
 * Paints ground marks into a room picture that is kept in chunks. stamp only records a mark and
 * flags the chunks that it may touch; the next draw paints all new marks in one go and shows the
 * picture. The picture can also ask for an area to be painted from the first mark on, so the list
 * must keep every mark in order.
 */
#include "engine/effects/decals.h"

#include "engine/graphics/draw.h"

namespace {

constexpr double depth_of_decals = 110;

int chunk_at(double position) { return cell_of(position, room_picture::chunk_size); }

}

// Both lambdas hold `this`, so the map must stay at its address.
decal_map::decal_map(double room_width, double room_height)
    : depth_picture(depth_of_decals), touched_(chunk_at(room_width) + 1, chunk_at(room_height) + 1, 0, 0),
      picture_(room_width, room_height, [this](const rectangle& area) { paint(area, 0); })
{
    picture_.shows_anything = [this](
                                  const rectangle& area) { return touched_.get(chunk_at(area.left), chunk_at(area.top)) != 0; };
}

void decal_map::stamp(
    sprite_id sprite, double frame, point at, double x_scale, double y_scale, double angle, colour tint, double alpha)
{
    if (!sprite_exists(sprite))
        return;
    const sprite_facts& facts = sprite_info(sprite);
    // The distance from the origin to the farthest corner, so the square holds the sprite at any
    // angle. A 32 by 32 sprite with its origin in the middle reaches hypot(16, 16), about 22.6.
    const double reach = std::hypot(std::max(facts.origin.x, facts.width - facts.origin.x) * x_scale,
        std::max(facts.origin.y, facts.height - facts.origin.y) * y_scale);
    const rectangle area = square_around(at, reach);
    marks_.push_back({sprite, float(sprite_frame(facts, frame)), float(at.x), float(at.y), float(x_scale), float(y_scale),
        float(angle), float(alpha), tint, area});
    touched_.fill(chunk_at(area.left), chunk_at(area.top), chunk_at(area.right), chunk_at(area.bottom), 1);
}

void decal_map::draw()
{
    const draw_scope scope;
    drawing().depth = depth();
    if (drawn_ < marks_.size()) {
        rectangle area = marks_[drawn_].area;
        for (std::size_t i = drawn_; i < marks_.size(); ++i) {
            const rectangle& more = marks_[i].area;
            area = {std::min(area.left, more.left), std::min(area.top, more.top), std::max(area.right, more.right),
                std::max(area.bottom, more.bottom)};
        }
        // Takes the old count and marks everything as painted. Painting older marks over
        // themselves again would make translucent ones denser.
        const std::size_t first = std::exchange(drawn_, marks_.size());
        picture_.paint_over(area, [&](const rectangle& part) { paint(part, first); });
    }
    picture_.draw();
}

void decal_map::paint(const rectangle& area, std::size_t first) const
{
    for (std::size_t i = first; i < marks_.size(); ++i) {
        const mark& m = marks_[i];
        if (m.area.overlaps(area))
            draw_sprite(m.sprite, m.frame, {m.x, m.y}, m.x_scale, m.y_scale, m.angle, m.tint, m.alpha);
    }
}
