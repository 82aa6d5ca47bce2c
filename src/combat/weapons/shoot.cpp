/*
 * Turns one shot into all that follows from it in the world. shoot wraps the shooter in a gunman,
 * which hides whether he is a player or an NPC, and gathers ammunition, damage and spread in a
 * shot. It then goes through sound, casing, muzzle, bullets, effects, noise and mod events. The
 * order matters: the pointing direction must be stored before the casing is ejected, as
 * spawn_shell reads it back from the shooter, and the shot needs its muzzle before bullets and
 * effects use it.
 */
#include "combat/weapons/shoot.h"

#include "ai/core/ai_human.h"
#include "ai/core/ai_signals.h"
#include "ai/perception/knowledge.h"
#include "ai/roaming/roaming.h"
#include "combat/bullets/bullet.h"
#include "combat/bullets/casing.h"
#include "combat/bullets/glance.h"
#include "combat/weapons/armed_figure.h"
#include "combat/weapons/scope.h"
#include "engine/space/collision.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/light.h"
#include "foundation/helpers.h"
#include "game_ui/aim_cursor.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "npc/actors/solid_movement.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/achievements.h"
#include "world/families.h"

namespace {

constexpr double shot_priority = 10, heard_within = 300;

// The shooter. Players and NPCs keep the same facts in different fields; one of `as_player` and `as_npc` is always null.
struct gunman {
    explicit gunman(instance& shooter)
        : body(shooter), as_player(object_is_player(shooter) ? static_cast<player*>(&shooter) : nullptr),
          as_npc(::as_npc(&shooter))
    {
        if (!as_player && !as_npc)
            trace_error("Only players and NPCs shoot, not ", facts_of(shooter.kind()).name);
    }
    item_id weapon() const { return as_player ? as_player->arma_now : as_npc->arma_now; }
    // For players only, so callers test as_player first.
    loot stack() const { return player_loadout_get_loot(*as_player, as_player->weapon_slot_now); }
    ref<record> mods() const { return as_player ? stack().mods() : as_npc->mod_container; }
    // A reference, because shoot writes the direction through it.
    double& pointing() const { return as_player ? as_player->weapon_pointing_direction : as_npc->weapon_pointing_direction; }

    instance& body;
    player* as_player;
    npc* as_npc;
};

// Damage and spread already include the ammunition's modifiers. The damage is that of the whole
// shot; launch divides it among the pellets.
struct shot {
    item_id weapon, ammo;
    double direction, damage, spread;
    bool silenced;
    point muzzle = {};  // pulled back out of walls
};

// Added to the aim, this gives the upper side of the gun whichever way its holder faces: aiming
// right, 0 + 90; aiming left, 180 - 90. Both are 90, straight up.
double side_angle(const instance& holder) { return holder.x_scale() > 0 ? 90 : -90; }

item_id loaded_ammo(const gunman& who)
{
    const item_id loaded = who.as_player ? item_id(who.stack().ammo_id()) : who.as_npc->ammo_id_now;
    if (item_exists(loaded))
        return loaded;
    // Nothing valid is loaded, so the weapon's usual ammunition is used. For a player it is also
    // stored in the slot, so the next shot finds it there; an NPC comes through here again with
    // each shot.
    const item_id usual = item_weapon_get_ammo(who.weapon());
    if (who.as_player)
        player_loadout_set_ammo_item(who.as_player->weapon_slot_now, usual);
    return usual;
}

void play_report(const gunman& who, const shot& fired)
{
    static const key brake("brake");
    // The sound of a silenced shot belongs to the silencer, not to the weapon, and is looked up in
    // the "brake" place of the mods.
    const asset_id sound =
        fired.silenced ? item_mod_get_silencer_sound(loot_mod_cont_get(who.mods(), brake)) : item_weapon_get_sound(fired.weapon);
    const double pitch = cosmetic_random().real(0.95, 1.05);
    if (who.as_player)
        play_sound(sound, shot_priority, false, 1, pitch, &who.as_player->emitter_shoot);
    else  // bound to the place: an NPC's emitters end with him, and his last shot is to be heard to its end
        play_sound_at(sound, who.body.position(), npc_shot_reach, shot_priority, false, 1, pitch);
}

// `direction` is that of this one projectile and may differ from the shot's. With 80 damage and 8
// pellets, each bullet carries 10.
bullet& launch(const gunman& who, const shot& fired, double direction, int pellets)
{
    bullet& made = bullet_create(item_weapon_get_bullet_obj(fired.weapon), fired.muzzle, direction,
        item_weapon_get_bullet_speed(fired.weapon), fired.damage / pellets, who.body, faction_of(who.body));
    // Taken from the weapon's own damage, so neither wear nor ammunition changes it: a weapon of
    // 50 gives 10.
    made.timer = item_weapon_get_damage(fired.weapon) / 5;
    made.penetration = item_ammo_get_pen(fired.ammo);
    made.fin_x = aim_point().x;
    made.fin_y = aim_point().y;
    made.weapon_used = fired.weapon;
    made.ammo_id_used = fired.ammo;
    made.n_bullet = pellets;
    made.silenced = fired.silenced;
    if (who.as_player)
        made.skill_improvised_sniper_range_max_multiplier = improvised_sniper_multiplier(*who.as_player);
    // Called once the bullet's fields are filled, the player's multiplier included.
    bullet_spawn_add_data(made);
    return made;
}

const instance* npc_under_scope(const player& shooter)
{
    // Looks at the scope point and not at the cursor, since the scope trails behind it. The NPC
    // must also be in the shooter's line of sight, so a scope can't reach through walls.
    const instance* const target =
        shooter.aiming && scope_view() ? at_point(scope_view()->position(), family::npc_parent) : nullptr;
    return target && instance_line_of_sight(shooter.position(), *target) ? target : nullptr;
}

bullet& launch_single(const gunman& who, const shot& fired)
{
    // With a spread of 4 degrees, a player's shots gather around the aim and a few go beyond 4. An
    // NPC's are spread evenly from -4 to 4 and never leave that range.
    const double deviation = who.as_player ? gauss(0, fired.spread / 2) : game_random().real(-fired.spread, fired.spread);
    bullet& made = launch(who, fired, fired.direction + deviation, 1);
    if (const instance* const target = who.as_player ? npc_under_scope(*who.as_player) : nullptr) {
        // The bullet is put on the target at once instead of crossing the distance from the
        // muzzle.
        made.set_position(target->position());
        made.scoped = true;
    }
    return made;
}

bullet& launch_fan(const gunman& who, const shot& fired, int pellets)
{
    // The fan has equal gaps and no chance in it. Five pellets with a spread of 10 leave at -6,
    // -2, 2 and 6 degrees from the aim, and the last one, which is returned, at 10.
    for (int i = 1; i < pellets; ++i)
        launch(who, fired, fired.direction - fired.spread + 2 * fired.spread * i / pellets, pellets);
    return launch(who, fired, fired.direction + fired.spread, pellets);
}

void show_muzzle_effects(const gunman& who, const shot& fired)
{
    constexpr double spark_fan = 30, smoke_seen_above = 0.1;
    static constinit kind_ref flash_kind{"muzzle_fire"};
    // Where the barrel, or the silencer on it, ends in the picture.
    const double overhang = item_weapon_get_modded_overhang(fired.weapon, who.mods()) * weapon_scale(fired.weapon);
    // Starts from the grip as drawn, so flash and smoke fit the picture. Light and sparks start
    // from the muzzle of the bullets, which may have been moved.
    const point barrel = drawn_grip(fired.muzzle, fired.direction, false) + step_towards(fired.direction, overhang);
    create(flash_kind, barrel, -who.body.y() - 10).set_angle(fired.direction);
    create_light("weapon_shoot", fired.muzzle + step_towards(fired.direction, 5));

    // Damage 30 makes 6 puffs; weak shots make 3 and strong ones 8 at most. A shooter who is
    // almost invisible makes none.
    const double puffs = who.body.alpha > smoke_seen_above ? nearest_whole(std::clamp(fired.damage / 5, 3.0, 8.0)) : 0;
    for (int i = 0; i < puffs; ++i)
        create_particle(particle_slot::muzzle_smoke, barrel + step_towards(fired.direction, cosmetic_random().whole(-5, 1)));

    // The slot is shared by all shooters, so its angles must be set before each burst.
    set_particle_orientation(particle_slot::muzzle_sparks, fired.direction - spark_fan, fired.direction + spark_fan);
    set_particle_direction(particle_slot::muzzle_sparks, fired.direction - spark_fan, fired.direction + spark_fan);
    burst_particles(particle_slot::muzzle_sparks, square_around(fired.muzzle, 0), 5);
}

void let_npcs_hear(const instance& shooter)
{
    constexpr double uncertainty = 32;
    for (npc& listener : each_npc()) {
        if (distance(listener.position(), shooter.position()) > heard_within)
            continue;
        // Migrated NPCs get the shot as a signal with an uncertain place. Others react only if the
        // shooter is already their target, belongs to another faction and isn't hostile to them
        // yet; they learn his exact position.
        if (ai_human_migrated(listener)) {
            ai_human_ingest(listener, shooter, shooter.position(), "legacy_shot", uncertainty);
        } else if (listener.target.id() == shooter.id() && listener.faction != faction_of(shooter)
            && listener.target_relation != relation::hostile) {
            listener.last_seen_delay_point = shooter.position();
            listener.last_seen_delay = true;
            if (!instance_line_of_sight(listener.position(), shooter))  // heard, not seen
                listener.hear_target_shoot = true;
        }
    }
}

// The gun hangs a little below the eye. An NPC that only just sees past a corner would send every bullet into it, so there the
// shot leaves on its line of sight.
point clear_of_corners(const instance& shooter, point muzzle, double direction)
{
    constexpr double near_px = 64;
    // `ahead` is an offset, not a point: it is added to the muzzle as well as to the raised one.
    const point eye = shooter.position(), ahead = step_towards(direction, near_px);
    if (!blocked(muzzle, muzzle + ahead, family::solid))
        return muzzle;
    // On the line of sight, as far from the eye as the muzzle was. If that way is blocked too, the
    // muzzle stays where it is.
    const point raised = eye + step_towards(direction, distance(eye, muzzle));
    return blocked(eye, raised + ahead, family::solid) ? muzzle : raised;
}

// An enemy who stands close to an NPC may be behind its muzzle. Then the shot begins at the NPC's body,
// or it could never hit him. For others who stand there it doesn't, so they are safe.
point behind_close_enemies(const npc& shooter, point muzzle)
{
    static hit_list between;
    hits_on_segment(shooter.position(), muzzle, {family::npc_parent, family::player_parent}, between, {.except = &shooter});
    const bool passes_an_enemy =
        std::ranges::any_of(between, [&](const hit& met) { return ai_perception_hostile(shooter, met.object); });
    return passes_an_enemy ? shooter.position() : muzzle;
}

}

double weapon_scale(item_id weapon)
{
    constexpr double usual = 0.4, least = 0.25, longest = 20;
    const sprite_facts& picture = sprite_info(item_get_sprite_ingame(weapon));
    // Pictures with `loaded` set keep 0.4. The rest shrink from a width of 50 px on, to be 20 px
    // long in the hand: 64 px gives 0.31. From 80 px on the scale stays at 0.25.
    return picture.loaded ? usual : std::clamp(longest / std::max(picture.width, 1), least, usual);
}

point muzzle_point(const instance& holder, item_id weapon, double direction)
{
    constexpr double bore_above_grip = 2;
    const sprite_facts& sprite = sprite_info(item_get_sprite_ingame(weapon));
    // Only the part in front of the origin counts: 50 px wide with the origin at 10 gives 40 * 0.4
    // = 16 px.
    const double barrel = weapon_scale(weapon) * (sprite.width - sprite.origin.x);
    const point grip = holder.position() + point{0, weapon_drop};
    // Pure geometry, which may lie inside a wall; shoot corrects it before a bullet starts there.
    return grip + step_towards(direction, barrel) + step_towards(direction + side_angle(holder), bore_above_grip);
}

void shoot(instance& shooter, double direction, double damage, double spread)
{
    const gunman who(shooter);
    const item_id ammo = loaded_ammo(who);
    // A damage of 40 with an ammunition modifier of 25 becomes 50. A spread of 4 with an accuracy
    // of 50 becomes 2, and a negative accuracy widens it.
    shot fired{.weapon = who.weapon(),
        .ammo = ammo,
        .direction = direction,
        .damage = damage * (100 + item_ammo_get_damage(ammo)) / 100,
        .spread = spread * (100 - item_ammo_get_acc(ammo)) / 100,
        .silenced = item_weapon_get_modded_silenced(who.weapon(), who.mods())};
    who.pointing() = direction;
    play_report(who, fired);
    spawn_shell(shooter);

    const point muzzle = muzzle_point(shooter, fired.weapon, direction);
    if (who.as_player) {
        // The laser takes the muzzle before it is pulled out of walls.
        who.as_player->laser_startx = muzzle.x;
        who.as_player->laser_starty = muzzle.y;
    }
    // The corner check comes first, because the search for close enemies runs from the body to the
    // muzzle that it returns.
    fired.muzzle = who.as_npc ? behind_close_enemies(*who.as_npc, clear_of_corners(shooter, muzzle, direction))
                              : bullet_find_spawn_location(shooter, muzzle);
    const int pellets = item_ammo_get_number(ammo);
    const bullet& last = pellets > 1 ? launch_fan(who, fired, pellets) : launch_single(who, fired);
    show_muzzle_effects(who, fired);

    if (!fired.silenced)
        ai_roaming_noise_add(shooter.position());
    // NPCs also hear the silenced shots of other NPCs; a silencer hides only the player's.
    if (!fired.silenced || who.as_npc)
        let_npcs_hear(shooter);
    // Handlers run last, when the shot is complete. Of a fan they get only the last bullet.
    mods_weapon_perform_event(fired.weapon, weapon_event::bullet_spawn, last);
    mods_weapon_perform_event(fired.weapon, weapon_event::weapon_fire, shooter);
}

void spawn_shell(instance& shooter)
{
    static constinit kind_ref casing_kind{"bullet_shell"};
    const gunman who(shooter);
    random_source& random = cosmetic_random();
    bullet_shell& casing = create_as<bullet_shell>(casing_kind, shooter.position());
    casing.depth = -shooter.y();
    // The casing comes to rest 6 to 10 px below the shooter's origin.
    casing.stop_y = shooter.y() + 8 + random.real(-2, 2);
    casing.frame = item_ammo_get_shell(item_weapon_get_ammo(who.weapon()));
    casing.set_angle(who.pointing());
    // 110 to 135 degrees away from the aim, on the upper side of the gun, so the casing flies up
    // and backwards.
    const double up_and_back = std::copysign(90 + random.real(20, 45), side_angle(shooter));
    casing.set_motion(random.real(1.5, 2.5), who.pointing() + up_and_back);
    if (who.as_player) {
        casing.audio_can = true;
        ++who.as_player->shell_shot_count;
        // Comes after the count has gone up, so that this casing is included.
        nothingbutjunk_achievement();
    }
}

void muzzle_fire::on_create()
{
    frame = cosmetic_random().whole(0, sprite_info(sprite()).frames - 1);
    set_timer(0, 2);
}

void muzzle_fire::on_timer(int) { destroy(id()); }
