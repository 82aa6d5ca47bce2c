#pragma once
// Particles: small sprites that are born, move by themselves and end. A type says what they are like, a system moves and
// draws them at its depth, an emitter says where they appear. They are for the eye only and draw from the cosmetic random
// source.
//
//     particle_type spark{.shape = particle_shape::spark, .life = {5, 10}, .speed = {2, 2.5}, .direction = {0, 360}};
//     particle_system sparks{-15910};
//     sparks.create(spark, place, 5);

#include "core/geometry.h"
#include "engine/graphics/sprites.h"
#include "engine/world/depth_pictures.h"

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

// Textures of 64 x 64 pixels, drawn by our own code.
enum class particle_shape : std::uint8_t {
    pixel,
    disk,
    square,
    line,
    star,
    circle,
    ring,
    sphere,
    flare,
    spark,
    explosion,
    cloud,
    smoke,
    snow,
    count
};

enum class particle_frames : std::uint8_t {
    random,     // one frame for the whole life
    over_life,  // all frames once, spread over the life
    animated,   // at the sprite's own speed
    still       // the frame that it begins with
};

// A range in which each particle gets a random value. A single value is always the same: {3} is 3. For
// angles, 355 to 5 goes through 0.
struct particle_range {
    double from = 0, to = 0;
    constexpr particle_range() = default;
    constexpr particle_range(double value) : from(value), to(value) {}
    constexpr particle_range(double from, double to) : from(from), to(to) {}
};

struct particle_quantity {
    particle_range at_birth;
    double change = 0;  // added each frame
    double wiggle = 0;  // each frame a fresh offset of up to this much to either side, which is not summed
    constexpr particle_quantity(double value = 0) : at_birth(value) {}
    constexpr particle_quantity(double from, double to, double change = 0, double wiggle = 0)
        : at_birth(from, to), change(change), wiggle(wiggle)
    {
    }
};

// One, two or three values, passed through evenly over the life.
template <typename T> struct particle_course {
    std::array<T, 3> values;
    int count = 1;
    constexpr particle_course(T always) : values{always, always, always} {}
    constexpr particle_course(T first, T last) : values{first, last, last}, count(2) {}
    constexpr particle_course(T first, T middle, T last) : values{first, middle, last}, count(3) {}
    friend bool operator==(const particle_course&, const particle_course&) = default;
};

// Changes to a type only affect particles that are born later.
struct particle_type {
    particle_shape shape = particle_shape::pixel;
    sprite_id sprite = no_sprite;  // takes the place of the shape
    particle_frames frames = particle_frames::random;
    bool random_start = false;        // it begins at any frame, not at the first
    particle_range life = 100;        // frames
    particle_quantity size = 1;       // stops at 0
    double x_scale = 1, y_scale = 1;  // multiplied with the size
    particle_quantity speed = 0;      // px per frame; stops at 0
    particle_quantity direction = 0;
    double gravity = 0, gravity_direction = 270;  // px per frame, added each frame
    particle_quantity orientation = 0;            // apart from the motion...
    bool orientation_relative = false;            // ...unless this adds its direction
    particle_course<colour> colours = rgb(255, 255, 255);
    particle_course<double> alphas = 1.0;
    bool additive = false;

    // Children; a count below 0 means one particle with a chance of 1 in -count.
    std::shared_ptr<const particle_type> each_step = {}, at_death = {};
    int each_step_count = 0, at_death_count = 0;
};

enum class emitter_shape : std::uint8_t { rectangle, ellipse, diamond, line };  // a line from top left to bottom right
enum class emitter_spread : std::uint8_t { linear, gaussian, inverse };         // dense nowhere, in the middle, at the rim

// An emitter only knows the region that was set last. Code that shares one therefore sets the region before each burst.
struct particle_emitter {
    double x_minimum = 0, x_maximum = 0, y_minimum = 0, y_maximum = 0;
    emitter_shape shape = emitter_shape::rectangle;
    emitter_spread spread = emitter_spread::linear;

    // An emitter of a system (add_emitter) also gives this many of a type each step.
    std::shared_ptr<const particle_type> streamed = {};
    int stream_count = 0;
};

// A system moves and draws its particles in every frame by itself, also while its owner sleeps outside the view. While the game
// is paused, they are drawn but stand still. The particles end with the system. An empty one costs next to nothing.
class particle_system final : public depth_picture {
public:
    // Systems may share an allowance: the number of particles that can still be born in them.
    explicit particle_system(double depth = 0, std::shared_ptr<std::size_t> allowance = {});
    ~particle_system() override;

    // A count below 0 means one particle with a chance of 1 in -count.
    void create(const particle_type& type, point at, int count = 1);
    void burst(const particle_emitter& emitter, const particle_type& type, int count);

    particle_emitter& add_emitter();  // lives as long as the system
    void remove_emitter(const particle_emitter& emitter);
    void clear();  // ends all particles
    std::size_t count() const { return particles_.size(); }
    void step() override;  // call it some more times to begin with particles everywhere

    bool shows_anything() const override { return !particles_.empty(); }
    void draw() override;

    double x_offset = 0, y_offset = 0;  // of all its particles, when drawn
    std::size_t dense_from = 0;         // more particles in view than this share the strength of so many; 0 for any number

    // One particle, as tests and tools may look at it.
    struct particle {
        float x, y;
        float speed, direction, size, orientation;
        float shown_size, shown_orientation;  // with their wiggles
        float x_step, y_step;                 // the direction as a vector
        float frame;                          // of its sprite
        std::int32_t age, life;               // frames
        std::uint32_t course;                 // which of the system's courses it follows
    };
    const std::vector<particle>& particles() const { return particles_; }

private:
    struct course;  // what a type says about the time after birth
    struct birth {
        std::shared_ptr<const particle_type> type;
        point at;
        int count;
    };

    int allow_births(int count);
    void keep_first(std::size_t count);
    std::uint32_t course_of(const particle_type& type);
    void forget_unused_courses();
    void add(const particle_type& type, std::uint32_t course, point at);
    bool live_on(particle& p, const course& c);  // false at its end
    bool reaches(const particle& p, const rectangle& view) const;
    double strength_in(const rectangle& view) const;
    void draw_shape(const particle& p, const course& c, colour tint, double alpha) const;

    static constexpr std::size_t few_courses = 32;
    std::vector<particle> particles_;         // the older first
    std::vector<course> courses_;             // few: systems show one type or two
    std::size_t most_courses_ = few_courses;  // before the unused ones are looked for
    std::vector<birth> children_;             // of the step that runs
    std::vector<std::unique_ptr<particle_emitter>> emitters_;
    std::shared_ptr<std::size_t> allowance_;
};
