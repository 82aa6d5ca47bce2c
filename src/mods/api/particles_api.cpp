/*
 * Gives mod scripts particle systems, types and emitters, which they hold as whole numbers. Small
 * helpers turn such a number into the thing it names or refuse the argument, so the functions
 * behind them work on valid references. The adapters `order`, `on_system` and `on_type` give
 * functions without a result the signature that the table needs, and on_system also charges the
 * script for the particles it adds or removes. Types only describe particles; a system creates and
 * moves them, either directly or by way of an emitter that belongs to it.
 */
#include "mods/api/mod_api.h"

#include "core/lifetime.h"
#include "mods/api/mod_arguments.h"
#include "mods/api/mod_particles.h"
#include "script/host_calls.h"

namespace {

// The one place where the systems and types of the mods live. A handle means something only as
// long as this holds its entry, and the function at the end of the family empties it.
run_state<mod_particles> made;

// Only converts. Whether the number names anything is left to the lookup that follows, which lets
// the `Exists` functions answer false where the `_argument` helpers refuse.
int handle_argument(arguments given, std::size_t index) { return argument(given, index).whole(); }

// For functions that can't go on without a system. The dereference at the end counts on
// refuse_argument not returning.
mod_particles::system& system_argument(arguments given)
{
    mod_particles::system* const system = made->find_system(handle_argument(given, 0));
    if (!system)
        refuse_argument(given, 0, "a particle system");
    return *system;
}

// Takes the index because a type isn't always the first argument: it is number 2 for a burst and
// number 3 for ParticleParticlesCreate. The result is returned by value and can be kept, as the
// children of a type and the stream of an emitter do.
mod_particles::type type_argument(arguments given, std::size_t index)
{
    mod_particles::type type = made->find_type(handle_argument(given, index));
    if (!type)
        refuse_argument(given, index, "a particle type");
    return type;
}

// Gives null for an unknown system as well as for an unknown emitter, so it suits the functions
// that must not refuse. The number is looked up only among the emitters of the system in argument
// 0.
particle_emitter* find_emitter(arguments given)
{
    const mod_particles::system* const system = made->find_system(handle_argument(given, 0));
    const int number = handle_argument(given, 1);
    return system && system->emitters.contains(number) ? system->emitters.at(number) : nullptr;
}

particle_emitter& emitter_argument(arguments given)
{
    // Called only for its refusal. Without it, a wrong system would be reported as a wrong
    // emitter, since find_emitter gives null for both.
    system_argument(given);
    particle_emitter* const emitter = find_emitter(given);
    if (!emitter)
        refuse_argument(given, 1, "an emitter of this system");
    return *emitter;
}

// Accepts whole numbers from 0 up to and including `last`. This needs an enumeration that counts
// from 0 without gaps and callers that pass its highest entry; after an entry is added at the end,
// the caller has to name the new one, or scripts can't choose it.
template <typename Choice> Choice choice_argument(arguments given, std::size_t index, Choice last, std::string_view wanted)
{
    const int number = whole_argument(given, index);
    if (number < 0 || number > static_cast<int>(last))
        refuse_argument(given, index, wanted);
    return static_cast<Choice>(number);
}

// For changes that need no charge for particles. The script gets an empty value.
template <void (*Change)(arguments)> value order(const value&, arguments given)
{
    Change(given);
    return {};
}

// Charges by the change in the number of particles, in bytes. If a system goes from 100 to 350
// particles, the script pays for 250 of them, and it pays the same for going from 350 to 100.
template <void (*Change)(particle_system&, arguments)> value on_system(const value&, arguments given)
{
    particle_system& system = *system_argument(given).particles;
    const std::size_t before = system.count();
    Change(system, given);
    // The smaller count is taken from the larger because the counts are unsigned: a plain
    // difference would wrap round to a huge number whenever particles disappear.
    script_count_work((std::max(before, system.count()) - std::min(before, system.count())) * sizeof(particle_system::particle));
    return {};
}

// Resolves the type in argument 0, so that the functions below can start with argument 1.
template <void (*Change)(particle_type&, arguments)> value on_type(const value&, arguments given)
{
    Change(*type_argument(given, 0), given);
    return {};
}

// Systems

value create_system(const value&, arguments) { return made->add_system(); }
value system_exists(const value&, arguments given) { return made->find_system(handle_argument(given, 0)) != nullptr; }
value count_particles(const value&, arguments given) { return system_argument(given).particles->count(); }
void destroy_system(arguments given) { made->remove_system(handle_argument(given, 0)); }
// Works on the whole entry and not only on its particle_system, because the numbers of the
// emitters are kept beside it. That is why it goes through `order` and not on_system.
void clear_system(arguments given) { mod_particles::reset(system_argument(given)); }
void set_depth(particle_system& system, arguments given) { system.set_depth(bounded_argument(given, 1)); }

void set_position(particle_system& system, arguments given)
{
    // Both coordinates are read before either is stored, so a refused y doesn't leave the system
    // shifted in x alone.
    const point offset = point_argument(given, 1);
    system.x_offset = offset.x;
    system.y_offset = offset.y;
}

void update(particle_system& system, arguments)
{
    // Pays for moving each particle that is alive before the step, so it has to stand before
    // step(), which may change the count. on_system adds the difference on top: with 200 particles
    // before and 150 after, the script pays for 200 + 50 = 250.
    script_count_work(system.count() * sizeof(particle_system::particle));
    system.step();
}

// The point takes arguments 1 and 2, so the type is number 3 and the count number 4. The count
// isn't limited to positive numbers here, because -n has a meaning of its own: one particle with a
// chance of 1 in n.
void create_particles(particle_system& system, arguments given)
{
    const point at = point_argument(given, 1);
    system.create(*type_argument(given, 3), at, whole_argument(given, 4));
}

// Types

value create_type(const value&, arguments) { return made->add_type(); }
value type_exists(const value&, arguments given) { return made->find_type(handle_argument(given, 0)) != nullptr; }
void destroy_type(arguments given) { made->remove_type(handle_argument(given, 0)); }
// Overwrites the type in place, so its handle stays valid and whatever refers to it sees the fresh
// values.
void clear_type(particle_type& type, arguments) { type = {}; }

// The sprite is removed so that one set earlier doesn't stay in force beside the shape. It happens
// after the shape has been accepted, so a refused number leaves the type's look as it was.
void set_shape(particle_type& type, arguments given)
{
    type.shape = choice_argument(given, 1, particle_shape::snow, "a particle shape");
    type.sprite = no_sprite;
}

void set_sprite(particle_type& type, arguments given)
{
    const bool animate = argument(given, 2).truthy();
    const bool stretch = argument(given, 3).truthy();
    type.sprite = sprite_argument(given, 1);
    // `stretch` counts only together with `animate`. Without `animate` the sprite is still,
    // whatever `stretch` says; with both, the frames are spread over the life; with `animate`
    // alone, they simply play.
    type.frames = !animate ? particle_frames::still : stretch ? particle_frames::over_life : particle_frames::animated;
    type.random_start = argument(given, 4).truthy();
}

// One body for size, speed, direction and orientation, chosen by a pointer to the member. The
// order of the four values has to match the fields of particle_quantity. The last two fall back to
// 0, so ParticleTypeSize(type, 1, 2) stores 1, 2, 0, 0: a size between 1 and 2 that then stays the
// same.
template <particle_quantity particle_type::*Quantity> void set_quantity(particle_type& type, arguments given)
{
    type.*Quantity = {
        bounded_argument(given, 1), bounded_argument(given, 2), bounded_argument(given, 3, 0), bounded_argument(given, 4, 0)};
}

// Takes the same four values as the other quantities, which puts `relative` at number 5.
void set_orientation(particle_type& type, arguments given)
{
    set_quantity<&particle_type::orientation>(type, given);
    type.orientation_relative = argument(given, 5).truthy();
}

void set_scale(particle_type& type, arguments given)
{
    const point scale = point_argument(given, 1);
    type.x_scale = scale.x;
    type.y_scale = scale.y;
}

// Places are the indexes of the arguments, so <1, 2> expands to the colours in arguments 1 and 2.
// The list is replaced as a whole: a call for one colour doesn't keep the second and third of an
// earlier call.
template <std::size_t... Places> void set_colours(particle_type& type, arguments given)
{
    type.colours = {colour_argument(given, Places)...};
}

// Works like set_colours, with the indexes again starting at 1 because argument 0 is the type.
template <std::size_t... Places> void set_alphas(particle_type& type, arguments given)
{
    type.alphas = {bounded_argument(given, Places)...};
}

void set_blend(particle_type& type, arguments given) { type.additive = argument(given, 1).truthy(); }
// The first number is the shortest life and the second the longest, in frames.
void set_life(particle_type& type, arguments given) { type.life = {bounded_argument(given, 1), bounded_argument(given, 2)}; }

void set_gravity(particle_type& type, arguments given)
{
    type.gravity = bounded_argument(given, 1);
    type.gravity_direction = bounded_argument(given, 2);
}

// The script gives the count first and the type second, the other way round than in
// ParticleEmitterBurst and ParticleEmitterStream. As there, the count may be negative to mean a
// chance.
void set_step_children(particle_type& type, arguments given)
{
    type.each_step = type_argument(given, 2);
    type.each_step_count = whole_argument(given, 1);
}

// Takes its arguments in the same order as set_step_children, but fills the pair that applies when
// a particle ends. A type can have both.
void set_death_children(particle_type& type, arguments given)
{
    type.at_death = type_argument(given, 2);
    type.at_death_count = whole_argument(given, 1);
}

// Emitters

value create_emitter(const value&, arguments given) { return made->add_emitter(system_argument(given)); }
// An unknown system gives false here, where most emitter functions would refuse it.
value emitter_exists(const value&, arguments given) { return find_emitter(given) != nullptr; }
void destroy_emitters(arguments given) { mod_particles::remove_emitters(system_argument(given)); }
// Puts a fresh emitter into the same place, so its number stays valid while its region and its
// stream return to their defaults.
void clear_emitter(arguments given) { emitter_argument(given) = {}; }

// Destroying an emitter that is already gone does nothing and isn't refused, so a script may tidy
// up twice.
void destroy_emitter(arguments given)
{
    const particle_emitter* const emitter = find_emitter(given);
    if (!emitter)
        return;
    mod_particles::system& system = system_argument(given);
    // The system keeps numbers that point to emitters, and the emitters themselves belong to its
    // particle_system. The number is dropped first, while the pointer fetched above still leads to
    // the emitter; after this line find_emitter could no longer find it.
    system.emitters.erase(handle_argument(given, 1));
    system.particles->remove_emitter(*emitter);
}

// Arguments 2 to 5 are the bounds, both of x before both of y. No particle is born here, so it
// goes through `order` and costs no work.
void set_region(arguments given)
{
    particle_emitter& emitter = emitter_argument(given);
    emitter.x_minimum = bounded_argument(given, 2);
    emitter.x_maximum = bounded_argument(given, 3);
    emitter.y_minimum = bounded_argument(given, 4);
    emitter.y_maximum = bounded_argument(given, 5);
    // `line` and `inverse` are passed as the highest entries of their enumerations and so set the
    // largest number that a script may give.
    emitter.shape = choice_argument(given, 6, emitter_shape::line, "the shape of a region");
    emitter.spread = choice_argument(given, 7, emitter_spread::inverse, "a distribution");
}

// on_system has already resolved the system, and emitter_argument looks for the emitter in that
// same one, so the two can't be mixed up. The charge follows from the growth of the system: 30
// particles born are 30 paid for.
void burst(particle_system& system, arguments given)
{
    const particle_emitter& emitter = emitter_argument(given);
    system.burst(emitter, *type_argument(given, 2), whole_argument(given, 3));
}

// Only notes what to create; the particles appear when the system steps. An emitter holds a single
// stream, so a second call replaces the type and the count of the first.
void stream(arguments given)
{
    particle_emitter& emitter = emitter_argument(given);
    emitter.streamed = type_argument(given, 2);
    emitter.stream_count = whole_argument(given, 3);
}

// clang-format off
constexpr mod_function particle_functions[] = {
    {"ParticleSystemCreate()", "A new, empty system. It moves and draws its particles in every frame.", create_system},
    {"ParticleSystemDestroy(system)", "Destroys the system with its particles and emitters.", order<destroy_system>},
    {"ParticleSystemClear(system)", "Removes its particles and emitters, and resets its depth and position.", order<clear_system>},
    {"ParticleSystemPosition(system, x, y)", "Shifts all its particles by so much when they are drawn.", on_system<set_position>},
    {"ParticleSystemUpdate(system)", "Moves the system on by one more step.", on_system<update>},
    {"ParticleSystemExists(system)", "True when the system exists.", system_exists},
    {"ParticleSystemDepth(system, depth)", "Smaller is nearer. It begins at 0, and people stand at minus their y.", on_system<set_depth>},
    {"ParticleSystemCount(system)", "The number of its living particles.", count_particles},
    {"ParticleParticlesCreate(system, x, y, type, count)", "Creates so many particles on the point.", on_system<create_particles>},

    {"ParticleTypeCreate()", "A new type: a white pixel that stands still for 100 frames.", create_type},
    {"ParticleTypeExists(type)", "True when the type exists.", type_exists},
    {"ParticleTypeClear(type)", "Makes the type like a new one.", on_type<clear_type>},
    {"ParticleTypeDestroy(type)", "Destroys the type.", order<destroy_type>},
    {"ParticleTypeShape(type, shape)", "Draws the particles as one of the `pt_shape_` constants, 64 pixels wide at size 1.", on_type<set_shape>},
    {"ParticleTypeSprite(type, sprite, animate, stretch, random)",
        "Draws them with a sprite. `animate` plays its frames, `stretch` spreads them over the life, `random` begins at any frame.", on_type<set_sprite>},
    {"ParticleTypeSize(type, minimum, maximum, increase, wiggle)",
        "The size is chosen at birth and grows by `increase` in every step; `wiggle` is added by chance.", on_type<set_quantity<&particle_type::size>>},
    {"ParticleTypeScale(type, x_scale, y_scale)", "Stretches the particles, on top of their size.", on_type<set_scale>},
    {"ParticleTypeOrientation(type, minimum, maximum, increase, wiggle, relative)",
        "The angle at which they are drawn, chosen and changed like the size. `relative` adds the direction of their motion.", on_type<set_orientation>},
    {"ParticleTypeColor1(type, colour)", "One colour for the whole life.", on_type<set_colours<1>>},
    {"ParticleTypeColor2(type, start, end)", "A colour that changes over the life.", on_type<set_colours<1, 2>>},
    {"ParticleTypeColor3(type, start, middle, end)", "The same, by way of a third colour.", on_type<set_colours<1, 2, 3>>},
    {"ParticleTypeAlpha1(type, alpha)", "One alpha for the whole life.", on_type<set_alphas<1>>},
    {"ParticleTypeAlpha2(type, start, end)", "An alpha that changes over the life.", on_type<set_alphas<1, 2>>},
    {"ParticleTypeAlpha3(type, start, middle, end)", "The same, by way of a third alpha.", on_type<set_alphas<1, 2, 3>>},
    {"ParticleTypeBlend(type, additive)", "Additive particles glow: they add their colour to what lies behind.", on_type<set_blend>},
    {"ParticleTypeLife(type, minimum, maximum)", "The life in frames, chosen at birth.", on_type<set_life>},
    {"ParticleTypeSpeed(type, minimum, maximum, increase, wiggle)", "Pixels a step, chosen and changed like the size.", on_type<set_quantity<&particle_type::speed>>},
    {"ParticleTypeDirection(type, minimum, maximum, increase, wiggle)", "The direction of motion, chosen and changed like the size.", on_type<set_quantity<&particle_type::direction>>},
    {"ParticleTypeGravity(type, amount, direction)", "A pull of so much in every step. 270 is down.", on_type<set_gravity>},
    {"ParticleTypeStep(type, count, other_type)", "Each particle gives so many of the other type in every step.", on_type<set_step_children>},
    {"ParticleTypeDeath(type, count, other_type)", "Each particle gives so many of the other type when it ends.", on_type<set_death_children>},

    {"ParticleEmitterCreate(system)", "A new emitter in the system.", create_emitter},
    {"ParticleEmitterDestroy(system, emitter)", "Destroys the emitter.", order<destroy_emitter>},
    {"ParticleEmitterDestroyAll(system)", "Destroys every emitter of the system.", order<destroy_emitters>},
    {"ParticleEmitterExists(system, emitter)", "True when the emitter exists.", emitter_exists},
    {"ParticleEmitterClear(system, emitter)", "Makes the emitter like a new one.", order<clear_emitter>},
    {"ParticleEmitterRegion(system, emitter, x_minimum, x_maximum, y_minimum, y_maximum, shape, distribution)",
        "Where its particles appear: the bounds, a `ps_shape_` constant and a `ps_distr_` constant.", order<set_region>},
    {"ParticleEmitterBurst(system, emitter, type, count)", "Creates so many particles in its region at once.", on_system<burst>},
    {"ParticleEmitterStream(system, emitter, type, count)", "Creates so many in every step, until it is told otherwise.", order<stream>},
};
// clang-format on

}

// The function at the end lets the host drop the systems and types at once. It can use `made`
// without a capture because that is a variable at namespace scope.
extern constexpr mod_api_family particles_api{"Particles",
    "A type says what particles are like, a system moves and draws them, an emitter says where they appear. All three last from "
    "room to room, so make them once, in init.script. A count of -n gives one particle with a chance of 1 in n. All mods "
    "together have 1,024 systems, 4,096 types and 50,000 living particles; further particles are not born.",
    particle_functions, [] { made->forget(); }};
