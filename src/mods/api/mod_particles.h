#pragma once
// The particle systems, types and emitters that mods have made, under the numbers that scripts hold. They last from room to room,
// until the mods are loaded again. No number is given twice.

#include "engine/effects/particles.h"

#include <map>

class mod_particles {
public:
    struct system {
        std::unique_ptr<particle_system> particles;
        std::map<int, particle_emitter*> emitters;
    };
    using type = std::shared_ptr<particle_type>;

    ~mod_particles() { forget(); }

    // Each raises an error in the running script when there are too many.
    int add_system();
    int add_type();
    int add_emitter(system& into);

    system* find_system(int number);  // null when there is none
    type find_type(int number) const;

    void remove_system(int number);
    void remove_type(int number);
    static void remove_emitters(system& from);
    static void reset(system& cleared);
    void forget();

private:
    static constexpr std::size_t most_particles = 50'000;  // of all systems together

    std::map<int, system> systems_;
    std::map<int, type> types_;
    // A draw script may destroy a system that the frame has yet to draw, so destroyed ones wait here, empty, to be used again.
    std::vector<std::unique_ptr<particle_system>> spare_;
    std::shared_ptr<std::size_t> allowance_ = std::make_shared<std::size_t>(most_particles);
    int last_number_ = 0;
};
