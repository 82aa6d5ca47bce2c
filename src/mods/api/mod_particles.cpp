/*
 * Keeps the particle objects of mods and hands out their numbers. Systems, types and emitters
 * share one counter, so a number belongs to one object at most. Removed systems are reset and wait
 * in `spare_` for `add_system`, while removed types are first taken out of everything that refers
 * to them.
 */
#include "mods/api/mod_particles.h"

#include "core/find.h"
#include "script/host_calls.h"

#include <utility>

namespace {

constexpr std::size_t most_systems = 1024, most_types = 4096, most_emitters = 256;

// Raises the error when the limit is already reached: with 1024 systems, the next is refused. It
// is called before the counter moves, so a refused call uses up no number.
void need_room(std::size_t count, std::size_t most, const char* what)
{
    if (count >= most)
        script_raise("there are " + std::to_string(most) + " " + what + " already");
}

}

int mod_particles::add_system()
{
    need_room(systems_.size(), most_systems, "particle systems");
    // A new system takes the same way through `spare_` as a used one. All of them share
    // `allowance_`.
    if (spare_.empty())
        spare_.push_back(std::make_unique<particle_system>(0, allowance_));
    systems_[++last_number_].particles = std::move(spare_.back());
    spare_.pop_back();
    return last_number_;
}

int mod_particles::add_type()
{
    need_room(types_.size(), most_types, "particle types");
    types_[++last_number_] = std::make_shared<particle_type>();
    return last_number_;
}

int mod_particles::add_emitter(system& into)
{
    need_room(into.emitters.size(), most_emitters, "emitters in this system");
    // The particle system owns the emitter; the map only points to it.
    into.emitters[++last_number_] = &into.particles->add_emitter();
    return last_number_;
}

mod_particles::system* mod_particles::find_system(int number) { return find_in(systems_, number); }

mod_particles::type mod_particles::find_type(int number) const
{
    const auto* found = find_in(types_, number);
    return found ? *found : nullptr;
}

void mod_particles::remove_system(int number)
{
    // `extract` takes the entry out without destroying it, so the system can be reset and moved to
    // the spare ones.
    if (auto removed = systems_.extract(number)) {
        reset(removed.mapped());
        spare_.push_back(std::move(removed.mapped().particles));
    }
}

void mod_particles::remove_type(int number)
{
    // Already out of the map, the type isn't visited by the loop over `types_`. Its own
    // references, even one to itself, go when it is overwritten at the end.
    const auto removed = types_.extract(number);
    if (!removed)
        return;
    const auto let_go = [&](std::shared_ptr<const particle_type>& held) {
        if (held == removed.mapped())
            held = nullptr;
    };
    for (const auto& [ignored, parent] : types_) {
        let_go(parent->each_step);
        let_go(parent->at_death);
    }
    for (const auto& [ignored, holder] : systems_)
        for (const auto& [also_ignored, emitter] : holder.emitters)
            let_go(emitter->streamed);
    *removed.mapped() = {.life = 1, .size = 0};  // living particles may still create some of this type
}

void mod_particles::remove_emitters(system& from)
{
    // The map is emptied along with the removal, so no pointer to a removed emitter stays behind.
    for (const auto& [number, emitter] : std::exchange(from.emitters, {}))
        from.particles->remove_emitter(*emitter);
}

// `add_system` hands out spare systems without setting anything, so whatever a script can change
// has to be put back here.
void mod_particles::reset(system& cleared)
{
    remove_emitters(cleared);
    cleared.particles->clear();
    cleared.particles->set_depth(0);
    cleared.particles->x_offset = 0;
    cleared.particles->y_offset = 0;
}

// Empties all types first. They may refer to each other, and would then never be freed.
void mod_particles::forget()
{
    // `last_number_` is not set back, so a number from before finds nothing afterwards.
    for (const auto& [number, held] : std::exchange(types_, {}))
        *held = {};
    systems_.clear();
    spare_.clear();
}
