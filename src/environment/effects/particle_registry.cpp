/*
 * Keeps one particle type and one system for each filled slot and emits through them by number.
 * particle_registry_create copies the table into the room's slots; the other functions go through
 * find_slot, and do nothing or return an empty result when a slot isn't filled.
 */
#include "environment/effects/particle_registry.h"

#include "core/lifetime.h"
#include "environment/effects/particle_table.h"

namespace {

struct slot_content {
    particle_type type;
    int amount = 0;
    std::unique_ptr<particle_system> system;
};
room_state<std::array<slot_content, particle_slot_count>> slots;

slot_content* find_slot(particle_slot slot)
{
    // A negative number turns into a huge one here, so a single comparison rejects both ends: -1
    // fails it just as 73 does.
    const auto number = static_cast<std::size_t>(slot);
    return number < slots->size() && (*slots)[number].system ? &(*slots)[number] : nullptr;
}

}

void particle_registry_create()
{
    for (const particle_row& row : particle_table())
        (*slots)[static_cast<std::size_t>(row.slot)] = {row.type, row.amount, std::make_unique<particle_system>(row.depth)};
    // Where fields of fire and gas overlap, one still sees what burns below their haze.
    find_slot(particle_slot::fire_haze)->system->dense_from = 2;
    // Both hazes need a row in the table, as the result of find_slot is used untested.
    find_slot(particle_slot::gas_haze)->system->dense_from = 3;
}

void create_particle(particle_slot slot, point place, int count)
{
    if (slot_content* found = find_slot(slot))
        found->system->create(found->type, place, count);
}

void burst_particles(particle_slot slot, const rectangle& region, int count, emitter_shape shape, emitter_spread spread)
{
    if (slot_content* found = find_slot(slot))
        found->system->burst({region.left, region.right, region.top, region.bottom, shape, spread}, found->type, count);
}

int particle_amount(particle_slot slot)
{
    const slot_content* found = find_slot(slot);
    return found ? found->amount : 0;
}

void set_particle_direction(particle_slot slot, double from, double to)
{
    // Changes the room's copy of the type, not the table, so the next registry starts with the
    // usual direction again.
    if (slot_content* found = find_slot(slot))
        found->type.direction.at_birth = {from, to};
}

void set_particle_orientation(particle_slot slot, double from, double to)
{
    if (slot_content* found = find_slot(slot))
        found->type.orientation.at_birth = {from, to};
}

const particle_system* particles_system(particle_slot slot)
{
    const slot_content* found = find_slot(slot);
    return found ? found->system.get() : nullptr;
}
