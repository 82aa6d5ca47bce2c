/*
 * Brings particles to life, moves them and draws them. A particle holds its own numbers and an
 * index into courses_, where what its type says about later life is stored once for all particles
 * alike, so the index must stay right whenever courses_ changes. A step moves the living and
 * closes the gaps of the dead, then adds children, then what the emitters stream, and at last
 * trims the courses. Births pass through allow_births and ends through keep_first, which together
 * keep a shared allowance in balance. Drawing changes no particle.
 */
#include "engine/effects/particles.h"

#include "core/random.h"
#include "engine/effects/particle_shapes.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/recording.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double too_faint_to_see = 0.5 / 255;  // dozens of these, as large as the view, would take as long as all else

double draw_from(particle_range range)
{
    // A single value takes nothing from the random source, so fixed settings don't shift its
    // sequence.
    return range.from == range.to ? range.from : cosmetic_random().real(range.from, range.to);
}

// A range from 355 to 5 goes through 0.
double draw_angle(particle_range range) { return draw_from({range.from, range.to < range.from ? range.to + 360 : range.to}); }

double wiggle(double amount) { return amount == 0 ? 0 : cosmetic_random().real(-amount, amount); }

int births(int count)
{
    if (count >= 0)
        return count;
    // The number is spread evenly from 0 to -count, so it falls below 1 once in -count times: for
    // -4, a quarter of the time.
    return cosmetic_random().real(-double(count)) < 1 ? 1 : 0;
}

// Returns a number from -1 to 1, most often one near 0.
double near_middle()
{
    double sum = 0;
    for (int i = 0; i < 4; ++i)
        sum += cosmetic_random().unit();
    // The sum of four goes from 0 to 4 with 2 the most likely, so half of it less 1 goes from -1
    // to 1 around 0.
    return sum / 2 - 1;
}

double spread_value(emitter_spread spread)
{
    if (spread == emitter_spread::linear)
        return cosmetic_random().real(-1, 1);
    const double v = near_middle();
    if (spread == emitter_spread::gaussian)
        return v;
    // Turns the middle outwards but keeps the side: 0.1 becomes 0.9 and -0.1 becomes -0.9.
    return v < 0 ? -1 - v : 1 - v;
}

// Returns a point of the shape, which fills a square from -1 to 1.
point spread_point(emitter_shape shape, emitter_spread spread)
{
    const double a = spread_value(spread);
    switch (shape) {
    case emitter_shape::line: return {a, a};
    case emitter_shape::rectangle: return {a, spread_value(spread)};
    // Turns the square by 45 degrees, with its corners on the middles of the sides: a = b = 1
    // gives (1, 0), and a = 1 with b = -1 gives (0, 1).
    case emitter_shape::diamond: {
        const double b = spread_value(spread);
        return {(a + b) / 2, (a - b) / 2};
    }
    case emitter_shape::ellipse: {
        const double angle = cosmetic_random().real(360);
        // The area within a radius grows with its square, so an even spread needs the root: a =
        // 0.25 gives radius 0.5, which encloses a quarter of the disk. Without it the points would
        // crowd in the middle.
        return step_towards(angle, spread == emitter_spread::linear ? std::sqrt(std::abs(a)) : std::abs(a));
    }
    }
    return {};
}

point point_in(const particle_emitter& emitter)
{
    const point p = spread_point(emitter.shape, emitter.spread);
    return {
        map_value(p.x, -1, 1, emitter.x_minimum, emitter.x_maximum), map_value(p.y, -1, 1, emitter.y_minimum, emitter.y_maximum)};
}

// Mixes the two values of a course between which a particle is now. `done` is the share of its life that has passed.
template <typename T, typename Mix> auto value_at(const particle_course<T>& course, double done, Mix mix)
{
    // This goes through mix as well, since the deduced return type has to be the same for each
    // return.
    if (course.count == 1)
        return mix(course.values[0], course.values[0], 0.0);
    if (course.count == 2)
        return mix(course.values[0], course.values[1], done);
    // With three values each half of the life has its own pair: done = 0.75 gives half = 1 and a
    // share of 0.5, midway between the second and the third.
    const int half = done < 0.5 ? 0 : 1;
    return mix(course.values[half], course.values[half + 1], done * 2 - half);
}

}

// A copy of what a type says about the time after birth, so that later changes to the type don't
// reach living particles. Ranges at birth and the life are left out, so types that differ in
// nothing else share a course. Child types compare by pointer, not by content.
struct particle_system::course {
    struct motion {
        float change = 0, wiggle = 0;
        motion(const particle_quantity& q) : change(float(q.change)), wiggle(float(q.wiggle)) {}
        friend bool operator==(const motion&, const motion&) = default;
    };

    explicit course(const particle_type& t)
        : shape(t.shape), sprite(t.sprite), frames(t.frames), size(t.size), speed(t.speed), direction(t.direction),
          orientation(t.orientation), relative(t.orientation_relative), x_scale(float(t.x_scale)), y_scale(float(t.y_scale)),
          pull(step_towards(t.gravity_direction, t.gravity)), colours(t.colours), alphas(t.alphas), additive(t.additive),
          each_step(t.each_step), at_death(t.at_death), each_step_count(t.each_step_count), at_death_count(t.at_death_count)
    {
    }
    friend bool operator==(const course&, const course&) = default;

    particle_shape shape;
    sprite_id sprite;
    particle_frames frames;
    motion size, speed, direction, orientation;
    bool relative;
    float x_scale, y_scale;
    point pull;
    particle_course<colour> colours;
    particle_course<double> alphas;
    bool additive;
    std::shared_ptr<const particle_type> each_step, at_death;
    int each_step_count, at_death_count;
};

particle_system::particle_system(double depth, std::shared_ptr<std::size_t> allowance)
    : depth_picture(depth), allowance_(std::move(allowance))
{
}

// The allowance can outlive this system, so the places of its particles go back to it.
particle_system::~particle_system() { keep_first(0); }

int particle_system::allow_births(int count)
{
    count = births(count);
    if (allowance_) {
        // The chance is settled before this, so count is not negative when it becomes unsigned.
        // With 3 left, a wish for 5 gives 3 and leaves 0. The callers must then add exactly the
        // number returned.
        count = int(std::min<std::size_t>(count, *allowance_));
        *allowance_ -= count;
    }
    return count;
}

// Ends the particles from this place on and returns them to the allowance. The count must not be
// above the present size, or the unsigned difference would wrap around.
void particle_system::keep_first(std::size_t count)
{
    if (allowance_)
        *allowance_ += particles_.size() - count;
    particles_.resize(count);
}

void particle_system::create(const particle_type& type, point at, int count)
{
    count = allow_births(count);
    if (count == 0)
        return;
    // One search serves the whole batch: add doesn't touch courses_, so the index holds throughout
    // the loop.
    const std::uint32_t course = course_of(type);
    for (int i = 0; i < count; ++i)
        add(type, course, at);
}

void particle_system::burst(const particle_emitter& emitter, const particle_type& type, int count)
{
    count = allow_births(count);
    if (count == 0)
        return;
    const std::uint32_t course = course_of(type);
    for (int i = 0; i < count; ++i)
        add(type, course, point_in(emitter));
}

// Each emitter has its own allocation, so the reference handed out stays good when the list grows.
particle_emitter& particle_system::add_emitter() { return *emitters_.emplace_back(std::make_unique<particle_emitter>()); }

void particle_system::remove_emitter(const particle_emitter& emitter)
{
    // Compares addresses, so a copy of an emitter removes nothing. The reference from add_emitter
    // ends here.
    std::erase_if(emitters_, [&](const auto& held) { return held.get() == &emitter; });
}

void particle_system::clear()
{
    keep_first(0);
    // Safe to drop once no particle holds an index. The emitters stay, so one that streams brings
    // new particles at the next step.
    courses_.clear();
}

std::uint32_t particle_system::course_of(const particle_type& type)
{
    const course wanted(type);
    const auto found = std::find(courses_.rbegin(), courses_.rend(), wanted);
    if (found != courses_.rend())
        return std::uint32_t(courses_.rend() - found - 1);
    courses_.push_back(wanted);
    return std::uint32_t(courses_.size() - 1);
}

// Drops the courses that no particle follows any more. Code that changes a type all the time leaves many of them behind.
void particle_system::forget_unused_courses()
{
    constexpr std::uint32_t unused = ~0u;
    std::vector<std::uint32_t> places(courses_.size(), unused);
    std::vector<course> kept;
    for (particle& p : particles_) {
        // Maps an old index to the new one. The first particle of a course moves it to kept; the
        // others find its new place here and don't touch the emptied original.
        std::uint32_t& place = places[p.course];
        if (place == unused) {
            place = std::uint32_t(kept.size());
            kept.push_back(std::move(courses_[p.course]));
        }
        p.course = place;
    }
    courses_ = std::move(kept);
    // The limit grows with the courses in real use, so that many of them don't cause a new pass at
    // each step: 20 kept give 40, and 5 give 32.
    most_courses_ = std::max(few_courses, 2 * courses_.size());
}

void particle_system::add(const particle_type& type, std::uint32_t course, point at)
{
    particle p{};
    p.x = float(at.x);
    p.y = float(at.y);
    // At least one frame, since draw divides by the life.
    p.life = std::max(1, int(nearest_whole(draw_from(type.life))));
    p.size = float(std::max(0.0, draw_from(type.size.at_birth)));
    p.speed = float(std::max(0.0, draw_from(type.speed.at_birth)));
    p.direction = float(draw_angle(type.direction.at_birth));
    p.orientation = float(draw_angle(type.orientation.at_birth));
    // A new particle can be drawn before its first step, which is where the wiggles come in.
    p.shown_size = p.size;
    p.shown_orientation = p.orientation;
    const point step = step_towards(p.direction, 1);
    p.x_step = float(step.x);
    p.y_step = float(step.y);
    if (type.sprite && (type.frames == particle_frames::random || type.random_start))
        p.frame = float(cosmetic_random().whole(0, sprite_info(type.sprite).frames - 1));
    p.course = course;
    particles_.push_back(p);
}

void particle_system::step()
{
    std::size_t kept = 0;
    // Survivors move forward over the dead in the same vector, which keeps the older first.
    // live_on puts births in children_ and not in particles_, as growth here would break the
    // loop's references.
    for (particle& p : particles_) {
        const bool lives = live_on(p, courses_[p.course]);
        if (lives)
            particles_[kept++] = p;
    }
    keep_first(kept);
    // Children come after the dead have given back their places in the allowance, and they first
    // move in the next step. A birth holds its type by shared pointer, so it doesn't depend on the
    // parent's course.
    for (const birth& b : std::exchange(children_, {}))
        create(*b.type, b.at, b.count);
    for (const auto& emitter : emitters_)
        if (emitter->streamed)
            burst(*emitter, *emitter->streamed, emitter->stream_count);
    if (particles_.empty())
        courses_.clear();
    else if (courses_.size() > most_courses_)
        forget_unused_courses();
}

bool particle_system::live_on(particle& p, const course& c)
{
    if (c.each_step)
        children_.push_back({c.each_step, {p.x, p.y}, c.each_step_count});
    // With a life of 3 a particle survives two steps and ends in the third. In that last step it
    // can leave both kinds of children, at the place where it was last drawn.
    if (++p.age >= p.life) {
        if (c.at_death)
            children_.push_back({c.at_death, {p.x, p.y}, c.at_death_count});
        return false;
    }

    const double speed = std::max(0.0, p.speed + wiggle(c.speed.wiggle));
    // A wiggling direction needs a new vector each time; otherwise the stored unit vector spares
    // the trigonometry. The wiggles count for this move alone and don't enter p.speed or
    // p.direction.
    if (c.direction.wiggle) {
        const point step = step_towards(p.direction + wiggle(c.direction.wiggle), speed);
        p.x += float(step.x);
        p.y += float(step.y);
    } else {
        p.x += float(p.x_step * speed);
        p.y += float(p.y_step * speed);
    }

    p.speed = std::max(0.0f, p.speed + c.speed.change);
    p.direction += c.direction.change;
    // Speed and direction become a vector, take the pull and are split again: speed 3 with a pull
    // of 4 at a right angle gives speed 5.
    if (c.pull != point{}) {
        const point velocity = step_towards(p.direction, p.speed) + c.pull;
        p.speed = float(std::hypot(velocity.x, velocity.y));
        p.direction = float(direction({}, velocity));
    }
    // x_step and y_step must follow each lasting change of direction, or the next move would go
    // the old way.
    if (c.direction.change || c.pull != point{}) {
        const point step = step_towards(p.direction, 1);
        p.x_step = float(step.x);
        p.y_step = float(step.y);
    }
    p.size = std::max(0.0f, p.size + c.size.change);
    p.orientation += c.orientation.change;
    p.shown_size = std::max(0.0f, p.size + float(wiggle(c.size.wiggle)));
    p.shown_orientation = p.orientation + float(wiggle(c.orientation.wiggle));
    return true;
}

// Nothing reaches further from its middle than its diagonal.
bool particle_system::reaches(const particle& p, const rectangle& view) const
{
    const course& c = courses_[p.course];
    // Width plus height is never less than the diagonal and needs no root: 30 by 40 gives 70 for a
    // diagonal of 50.
    const double size = c.sprite ? sprite_info(c.sprite).width + sprite_info(c.sprite).height : particle_shape_size;
    const double reach = p.shown_size * std::max(std::abs(c.x_scale), std::abs(c.y_scale)) * size;
    return view.grown(reach).contains({p.x + x_offset, p.y + y_offset});
}

double particle_system::strength_in(const rectangle& view) const
{
    // When the whole system holds no more than dense_from, the view can't either, so the count is
    // spared.
    if (dense_from == 0 || count() <= dense_from)
        return 1;
    const auto in_view = std::size_t(std::ranges::count_if(particles_, [&](const particle& p) { return reaches(p, view); }));
    // With dense_from = 100, 400 in view give 0.25, while 50 give 1, as the divisor doesn't go
    // below dense_from.
    return double(dense_from) / double(std::max(in_view, dense_from));
}

void particle_system::draw()
{
    draw_scope scope;
    drawing().depth = depth();
    const rectangle seen = visible_area();
    const double strength = strength_in(seen);
    for (const particle& p : particles_) {
        if (!reaches(p, seen))
            continue;
        const course& c = courses_[p.course];
        const double done = double(p.age) / p.life;
        const colour tint = value_at(c.colours, done, mix_colours);
        const double alpha = strength * value_at(c.alphas, done, mix);
        if (alpha < too_faint_to_see)
            continue;
        drawing().blending = c.additive ? blending::additive : blending::normal;
        if (!c.sprite) {
            draw_shape(p, c, tint, alpha);
            continue;
        }
        const sprite_facts& facts = sprite_info(c.sprite);
        // Over the life, 8 frames at age 25 of 100 give 2 beyond the first frame. The last case
        // serves both random and still, which differ in the frame chosen at birth.
        const double frame = c.frames == particle_frames::over_life ? p.frame + done * facts.frames
            : c.frames == particle_frames::animated                 ? p.frame + p.age * facts.speed
                                                                    : p.frame;
        const double angle = p.shown_orientation + (c.relative ? p.direction : 0);
        draw_sprite(c.sprite, frame, {p.x + x_offset, p.y + y_offset}, p.shown_size * c.x_scale, p.shown_size * c.y_scale, angle,
            tint, alpha);
    }
}

void particle_system::draw_shape(const particle& p, const course& c, colour tint, double alpha) const
{
    const double size = p.shown_size * particle_shape_size;
    const double angle = p.shown_orientation + (c.relative ? p.direction : 0);
    const point middle{p.x + x_offset, p.y + y_offset};
    const point right = step_towards(angle, size / 2);
    // Both reach from the middle to an edge; down is right turned by a quarter, so (32, 0) gives
    // (0, 32) before scaling. The corners below go around the quad in order.
    const point across = right * c.x_scale, down = point{-right.y, right.x} * c.y_scale;
    if (recording()) {
        const rectangle area = square_around(middle, size / 2);
        record_draw({.kind = drawn::what::quads,
            .name = "particle",
            .position = middle,
            .area = area,
            .tint = tint,
            .alpha = alpha,
            .shader = {},
            .target = {}});
    }
    draw_quad(particle_shapes_page(),
        {middle - across - down, middle + across - down, middle + across + down, middle - across + down},
        particle_shape_place(c.shape, size * std::max(c.x_scale, c.y_scale)), tint, alpha);
}
