/*
 * Fills the surroundings of a generator with an anomaly and runs the field afterwards. on_create
 * looks up the field's row in the table of map objects and sets a timer of one frame, on which
 * patches or crystals are placed. Fields of fire and gas then just add haze, as their patches do
 * the harm themselves; the electric field places no patches and strikes players and NPCs within
 * reach from its own on_step. game_random decides what affects play, cosmetic_random what is
 * merely seen or heard.
 */
#include "environment/hazards/anomaly_fields.h"

#include "combat/bullets/npc_damage.h"
#include "core/random.h"
#include "environment/effects/electric_arc.h"
#include "environment/hazards/anomalies.h"
#include "environment/hazards/anomaly_emitters.h"
#include "environment/sound/positional_sound.h"
#include "foundation/settings.h"
#include "game_ui/hud/overlays.h"
#include "npc/spawning/spawning.h"
#include "player/player.h"
#include "world/families.h"
#include "world/location.h"
#include "worldgen/steps/cells.h"
#include "worldgen/tables/map_object_table.h"

using worldgen::tile_size;

namespace {

constexpr double zap_reach = 112, zap_chance = 35, zap_damage = 0.6;

double whole(random_source& random, int from, int to) { return static_cast<double>(random.whole(from, to)); }

point somewhere_around(point centre, int nearest, int furthest)
{
    const double far = whole(game_random(), nearest, furthest);
    // The distance is drawn evenly, not the area, so places crowd towards the centre.
    return centre + step_towards(whole(game_random(), 0, 360), far);
}

point somewhere_in_square(int half) { return {whole(game_random(), -half, half), whole(game_random(), -half, half)}; }
void create_named(std::string_view kind, point place) { create(kind_by_name(kind), place); }

void show_zap(point from, point to, point victim)
{
    // The spark ends up to 4 short of its target or up to 10 beyond it.
    create_spark(from, distance(from, to) + whole(cosmetic_random(), -4, 10), direction(from, to));
    sound_at_position(sound_by_name("snd_electric_spark"), victim, false, 96, 16);
}

}

instance* anomaly_suited_for_quest(kind_id generator)
{
    // In the mall the first field outside this rectangle is taken, asleep or not. On other maps
    // the result is null without a search.
    constexpr rectangle out_of_bounds{3824, 432, 4688, 945};
    if (map_is(area_id::mall))
        for (instance& field : each(generator, who::asleep_too))
            if (!out_of_bounds.contains(field.position()))
                return &field;
    return nullptr;
}

void anomaly_field::on_create()
{
    ano_id = map_object_id_of(facts_of(kind()).name);
    // The timer isn't set again by on_timer, so a field is filled once.
    set_timer(0, 1);
}

void patch_field::on_timer(int)
{
    const map_object_def& row = map_object(ano_id);
    const contents held = holds();
    for (int i = 0; i < row.place_amount; ++i)
        create_anomaly_emitter(held.patch, somewhere_around(position(), 0, tile_size * row.place_radius));
    // Crystals lie closer in than patches: at a radius of 3 the offset is -3 to 3 half tiles each
    // way, so at most 1.5 tiles, while patches reach 3 tiles.
    for (int i = 0; i < row.place_crystal_amount; ++i)
        create_named(held.crystal, position() + somewhere_in_square(row.place_radius) * (tile_size / 2));
    // A chance of 0 is tested first, so that it uses up no random number.
    if (row.place_chance_spawn_scientist > 0 && game_random().chance(row.place_chance_spawn_scientist))
        create_scientist_near_anomaly(position(), row.place_radius + 1);
}

void patch_field::on_step()
{
    const contents held = holds();
    const int radius = map_object(ano_id).place_radius;
    // Dense haze grows with the square of the radius: at a radius of 3 its chance is 9 in a frame,
    // otherwise 3.
    if (!settings_get(setting::low_spec) && cosmetic_random().chance(held.has_dense_haze ? radius * radius : radius))
        burst_particles(
            held.haze, square_around(position(), radius * tile_size / 2), 1, emitter_shape::rectangle, emitter_spread::gaussian);
}

patch_field::contents fire_field::holds() const
{
    return {anomaly_fire_kind, "chest_cristallo_red", particle_slot::fire_haze, true};
}

patch_field::contents gas_field::holds() const { return {anomaly_gas_kind, "chest_cristallo_verde", particle_slot::gas_haze}; }

void electric_field::on_create()
{
    constexpr int radiation_sources = 4;
    constexpr double hum_priority = 15;
    anomaly_field::on_create();
    hum_.move(position());
    play_sound(sound_by_name("snd_poltergeist"), hum_priority, true, 1, 1, &hum_);
    // Placed at once and not on the timer, at least 16 from the centre.
    for (int i = 0; i < radiation_sources; ++i)
        create_named("rad_125", somewhere_around(position(), 16, 96));
}

void electric_field::on_timer(int)
{
    constexpr int crystals = 3;
    point place;
    for (int i = 0; i < crystals; ++i) {
        place = position() + somewhere_in_square(map_object(ano_id).place_radius / 2 * tile_size);
        create_named("chest_cristallo_blu", place);
    }
    // place still holds the position of the last crystal, so the enemy appears there. That is why
    // it is declared outside the loop.
    create_named("enemy_anomaly_electric", place);
}

void electric_field::on_step()
{
    constexpr particle_slot crackle = particle_slot::electric_crackle;
    burst_particles(
        crackle, square_around(position(), 10), particle_amount(crackle), emitter_shape::ellipse, emitter_spread::gaussian);
    // Two separate calls, not joined by ||, as both have effects: a player within reach must not
    // keep the NPC from being struck.
    const bool has_player = zap_players(), has_npc = zap_nearest_npc();
    random_source& random = cosmetic_random();
    // With somebody in reach the zaps draw sparks of their own, so the idle ones drop from a
    // chance of 80 to 4.
    if (!random.chance(has_player || has_npc ? 4 : 80))
        return;
    constexpr double heard_within = 380;
    if (random.chance(70) && player_distance_local(position()) < heard_within)
        sound_at_position(sound_by_name(random.chance(50) ? "snd_electric_spark2" : "snd_electric_spark3"), position(), false,
            heard_within, 96);
    create_spark(position(), whole(random, 32, 128), whole(random, 0, 360));
}

bool electric_field::zap_players() const
{
    bool within_reach = false;
    each_as<player>(family::player_parent, [&](player& who) {
        if (distance(who.position(), position()) >= zap_reach || !hazards_can_touch(who))
            return;
        // Set before the chance is drawn, so the result tells who is near and not who was struck.
        within_reach = true;
        if (!game_random().chance(zap_chance))
            return;
        show_zap(who.position(), position(), who.position());
        who.flash();
        // Spark, sound and flash show for any player who is struck; the damage can reach the local
        // one alone.
        if (who.is_local()) {
            anomaly_damage(zap_damage);
            show_shock();
        }
    });
    return within_reach;
}

bool electric_field::zap_nearest_npc() const
{
    // Null when there is no NPC. At most one is struck in a frame, while players are struck
    // independently of each other.
    instance* npc = nearest(family::npc_parent, position());
    if (!npc || distance(npc->position(), position()) >= zap_reach)
        return false;
    if (game_random().chance(zap_chance)) {
        show_zap(position(), npc->position(), npc->position());
        npc_damage(*npc, zap_damage, this);
    }
    return true;
}
