#pragma once
// The particle systems, types and emitters that mods have made. Scripts know them by a number, which is never used again. They
// exist in all rooms until the mods are loaded again.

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

    // These raise an error in the running script when there are too many.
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
    // A draw script may destroy a system that still has to be drawn in this frame. So destroyed systems are emptied and kept
    // here, to be used again.
    std::vector<std::unique_ptr<particle_system>> spare_;
    std::shared_ptr<std::size_t> allowance_ = std::make_shared<std::size_t>(most_particles);
    int last_number_ = 0;
};
