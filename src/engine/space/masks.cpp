/*
 * Turns questions about a mask in the room into questions about its picture. `reach_of` and
 * `picture_area` go from the picture to the room: they scale and turn the corners and draw a box
 * around them. `placed_mask` goes the other way and brings points of the room back into the
 * unturned picture, where its box and pixels can be read directly. Two masks that are neither
 * scaled nor turned skip this and compare 64 pixels at a time. Ask `reach_of` before making a
 * `placed_mask`, because the constructor divides by the scale.
 */
#include "engine/space/masks.h"

#include "engine/space/segment.h"
#include "engine/world/instance.h"

#include <algorithm>
#include <limits>

namespace {
sprite_id mask_sprite(const instance& i) { return i.mask() ? i.mask() : i.sprite(); }

// Quarter turns are exact, so that a turned wall stays a box with whole edges.
void set_turn(double angle, double& cosine, double& sine)
{
    const double turns = wrap_angle(angle) / 90;
    if (turns == std::floor(turns)) {
        constexpr double quarters[] = {1, 0, -1, 0};
        // At 90 degrees, `turns` is 1: the cosine is quarters[1] = 0 and the sine quarters[(1 + 3)
        // & 3] = quarters[0] = 1. The library's cosine of 90 degrees is a tiny number instead of
        // 0, which would push edges off whole pixels.
        cosine = quarters[static_cast<int>(turns) & 3];
        sine = quarters[(static_cast<int>(turns) + 3) & 3];
        return;
    }
    cosine = std::cos(angle * degrees_to_radians);
    sine = std::sin(angle * degrees_to_radians);
}

bool whole(double v) { return v == std::floor(v); }

// The box around a part of a picture at the instance's scale and angle, relative to its position.
rectangle around_turned(const rectangle& part, point origin, const instance& i)
{
    double cosine = 1, sine = 0;
    set_turn(i.angle(), cosine, sine);
    constexpr double far = std::numeric_limits<double>::max();
    rectangle around{far, far, -far, -far};
    for (const double x : {part.left, part.right})
        for (const double y : {part.top, part.bottom}) {
            const double dx = (x - origin.x) * i.x_scale(), dy = (y - origin.y) * i.y_scale();
            // With y pointing down, a positive angle turns counterclockwise on the screen: at 90
            // degrees the offset (10, 0) becomes (0, -10). `to_picture` undoes exactly this, so
            // the two must change together.
            const point corner{dx * cosine + dy * sine, dy * cosine - dx * sine};
            // A negative scale swaps left and right or top and bottom, so the edges are gathered
            // by minimum and maximum.
            around = {std::min(around.left, corner.x), std::min(around.top, corner.y), std::max(around.right, corner.x),
                std::max(around.bottom, corner.y)};
        }
    return around;
}
}

std::optional<mask_reach> reach_of(const instance& i)
{
    const sprite_id sprite = mask_sprite(i);
    if (!sprite_exists(sprite))
        return {};
    const rectangle& box = sprite_box(sprite);
    if (box.width() <= 0 || box.height() <= 0 || i.x_scale() == 0 || i.y_scale() == 0)
        return {};
    const bool upright = std::fmod(i.angle(), 90) == 0;
    // Only quarter turns of a filled box still fill the box around them. At other angles the
    // corners of that box are empty and the pixels have to be looked at.
    return mask_reach{around_turned(box, sprite_info(sprite).origin, i), upright && !sprite_info(sprite).precise};
}

rectangle picture_area(const instance& i)
{
    const sprite_facts& facts = sprite_info(i.sprite());
    const rectangle reach = around_turned({0, 0, double(facts.width), double(facts.height)}, facts.origin, i);
    return {i.x() + reach.left, i.y() + reach.top, i.x() + reach.right, i.y() + reach.bottom};
}

placed_mask::placed_mask(const instance& i, point place)
    : place_{std::floor(place.x), std::floor(place.y)}, x_factor_(1 / i.x_scale()), y_factor_(1 / i.y_scale())
{
    const sprite_id sprite = mask_sprite(i);
    const sprite_facts& facts = sprite_info(sprite);
    // The pixels are borrowed from the sprite, not copied, so they must outlive this mask.
    pixels_ = facts.precise ? &sprite_pixels(sprite) : nullptr;
    box_ = sprite_box(sprite);
    origin_ = facts.origin;
    if (i.angle() != 0)
        set_turn(i.angle(), cosine_, sine_);
}

// True when the mask is neither scaled nor turned and lies at whole pixels. Then rows of the picture are rows of the room.
bool placed_mask::plain() const
{
    // `place_` needs no test, since the constructor has rounded it down.
    return x_factor_ == 1 && y_factor_ == 1 && cosine_ == 1 && whole(origin_.x) && whole(origin_.y);
}

point placed_mask::to_picture(point p) const
{
    const point way = p - place_;
    // Turns back first, then undoes the scale, the reverse order of `around_turned`. At 90 degrees
    // (0, -10) gives (10, 0) again.
    return {(way.x * cosine_ - way.y * sine_) * x_factor_ + origin_.x, (way.x * sine_ + way.y * cosine_) * y_factor_ + origin_.y};
}

bool placed_mask::covers(point p) const
{
    const point at = to_picture(p);
    // The box is tested first, so pixels are read only at positions inside it.
    return box_.contains(at) && (!pixels_ || pixels_->opaque(static_cast<int>(at.x), static_cast<int>(at.y)));
}

// Walks from pixel to pixel of the picture, where the segment is as straight as in the room.
std::optional<double> placed_mask::contact(point from, point to) const
{
    // Scaling and turning keep proportions along a line, so a share of the way in the picture is
    // the same share in the room.
    const segment line(to_picture(from), to_picture(to));
    const segment::part part = line.inside(box_);
    if (!part || !pixels_)
        return part ? std::optional(part.first) : std::nullopt;
    double share = part.first;

    const point entry = line.at(share);
    // A segment that enters at the right or bottom edge lies on the border of a pixel outside the
    // box. With a box from 0 to 16, an entry at 16 is taken as pixel 15.
    const auto pixel = [](double v, double low, double high) { return static_cast<int>(std::clamp(v, low, high - 1)); };
    int x = pixel(entry.x, box_.left, box_.right), y = pixel(entry.y, box_.top, box_.bottom);
    constexpr double never = std::numeric_limits<double>::infinity();
    const double x_share = std::abs(line.x_inverse), y_share = std::abs(line.y_inverse);
    const int x_step = line.way.x < 0 ? -1 : 1, y_step = line.way.y < 0 ? -1 : 1;
    // The share at which the segment crosses the next pixel border in x. Going right from 2.25
    // with a way of 10, that is (3 - 2.25) / 10 = 0.075 further on. An axis without movement never
    // gets its turn.
    double next_x = line.way.x != 0 ? share + (x_step > 0 ? x + 1 - entry.x : entry.x - x) * x_share : never;
    double next_y = line.way.y != 0 ? share + (y_step > 0 ? y + 1 - entry.y : entry.y - y) * y_share : never;
    while (share <= part.last) {
        if (pixels_->opaque(x, y))
            return share;
        if (next_x < next_y) {
            share = next_x;
            next_x += x_share;
            x += x_step;
        } else {
            share = next_y;
            next_y += y_share;
            y += y_step;
        }
    }
    return {};
}

std::uint64_t placed_mask::row_bits(int x, int y) const
{
    // From here on `x` and `y` count in the picture. The casts lose nothing, because a plain mask
    // has a whole origin and place.
    x -= static_cast<int>(place_.x - origin_.x);
    y -= static_cast<int>(place_.y - origin_.y);
    if (y < box_.top || y >= box_.bottom || x >= box_.right || x + 64 <= box_.left)
        return 0;
    if (!pixels_) {
        std::uint64_t bits = ~std::uint64_t(0);
        // Clears the pixels left of the box: with x = -5 and the box starting at 0, the five
        // lowest bits go. The early return above keeps both shifts below 64.
        if (x < box_.left)
            bits &= ~std::uint64_t(0) << int(box_.left - x);
        if (x + 64 > box_.right)
            bits &= ~std::uint64_t(0) >> int(x + 64 - box_.right);
        return bits;
    }
    // Rounds the word down for negative x too: x = -5 gives word -1 and shift 59, so pixel 0 lands
    // in bit 5. Words outside the row read as empty.
    const int words = pixels_->words_per_row(), word = x >= 0 ? x / 64 : -((63 - x) / 64), shift = x - word * 64;
    const std::uint64_t* row = pixels_->bits.data() + std::size_t(y) * words;
    const auto at = [&](int index) { return index >= 0 && index < words ? row[index] : 0; };
    // A shift of 0 is handled apart, because shifting a 64-bit value by 64 is undefined.
    return shift ? at(word) >> shift | at(word + 1) << (64 - shift) : at(word);
}

bool placed_mask::overlaps(const placed_mask& other, const rectangle& area) const
{
    if (!plain() || !other.plain())
        return any_pixel(area, [&](point p) { return other.covers(p); });
    const int left = static_cast<int>(std::floor(area.left)), right = static_cast<int>(std::ceil(area.right));
    for (int y = static_cast<int>(std::floor(area.top)); y < area.bottom; ++y)
        for (int x = left; x < right; x += 64)
            if (row_bits(x, y) & other.row_bits(x, y))
                return true;
    return false;
}
