/*
 * Carries a projectile from its creation to its end. `bullet_create` places it, sets its velocity
 * and records who fired it. Each step then counts its age, has `bullet_check_for_collisions` move
 * it or carry out a hit, and destroys it once it has outlived its lifetime or left the room. The
 * derived kinds wrap that base step: steering and the tiring of pellets come before it, as they
 * must act on the coming flight, and trails come after it. The last functions find a free starting
 * point and note the enemies under the cursor.
 */
#include "combat/bullets/bullet.h"

#include "combat/bullets/bullet_collision.h"
#include "combat/weapons/weapon_in_hand.h"
#include "core/random.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "environment/effects/particle_registry.h"
#include "environment/sound/sound_tables.h"
#include "game_ui/aim_cursor.h"
#include "npc/actors/npc.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "world/families.h"

namespace {

// In steps. `longest_flight` is far more than a bullet needs to leave the active area; it only ends bullets that don't move.
constexpr int longest_flight = 1800, ghoul_flight = 90, crystal_flight = 600;
constexpr int shown_from_step = 2, pellets_tire_at_step = 8;
constexpr double tired_pellet_share = 0.25, longest_streak = 5;

const key no_npc("dummy");

// True when a skill makes this shot stronger. The round has left the magazine by now, so a full one holds one less.
bool strengthened_by_skill(const player& shooter)
{
    const int slot = shooter.weapon_slot_now;
    return (skill_active("empowered_backup") && shooter.frames_since_last_swap_weapon <= skills_data("empowered_backup").value_2)
        || (skill_active("first_bullet")
            && player_loadout_get_ammo(shooter, slot) >= player_loadout_get_magazine_size(shooter, slot) - 1)
        || (skill_active("suppressive_fire") && shooter.shooting_frames >= skills_data("suppressive_fire").value_2);
}

}

void bullet::list_fields(field_table& fields)
{
    fields.add("damage", &bullet::damage);
    fields.add("penetration", &bullet::penetration);
    fields.add("hspd", &bullet::hspd);
    fields.add("vspd", &bullet::vspd);
    fields.add("direction", &bullet::direction);
    fields.add("timer", &bullet::timer);
    fields.add("target", &bullet::target);
    fields.add("shooter_id", &bullet::shooter_id);
    fields.add("shooter_faction", &bullet::shooter_faction);
    fields.add("npc_id", &bullet::npc_id);
    fields.add("shooter_npc_name", &bullet::shooter_npc_name);
    fields.add("weapon_used", &bullet::weapon_used);
    fields.add("ammo_id_used", &bullet::ammo_id_used);
    fields.add("n_bullet", &bullet::n_bullet);
    fields.add("scoped", &bullet::scoped);
    fields.add("fin_x", &bullet::fin_x);
    fields.add("fin_y", &bullet::fin_y);
    fields.add("start_x", &bullet::start_x);
    fields.add("start_y", &bullet::start_y);
    fields.add("ignore_glance", &bullet::ignore_glance);
    fields.add("ignore_armor", &bullet::ignore_armor);
    fields.add("number_of_kills", &bullet::number_of_kills);
    fields.add("skill_improvised_sniper_range_max_multiplier", &bullet::skill_improvised_sniper_range_max_multiplier);
}

void bullet::on_create()
{
    npc_id = no_npc;
    start_x = x();
    start_y = y();
    lifetime_ = longest_flight;
}

void bullet::aim(double new_direction, double speed)
{
    const point step = step_towards(new_direction, speed);
    hspd = step.x;
    vspd = step.y;
    direction = new_direction;
    set_angle(new_direction);
}

void bullet::on_step()
{
    // The age rises before the test, so a lifetime of 90 gives 90 steps of flight, and the 91st
    // destroys the bullet.
    if (++age_ > lifetime_)
        return destroy(id());
    depth = -y() - 8;
    // A hit can destroy the bullet in here, which is why the room test below first asks whether it
    // is still active.
    bullet_check_for_collisions(*this);
    if (is_active() && outside_room(*this))
        destroy(id());
}

void bullet::tire_as_pellet()
{
    // This runs before the base step raises `age_`, hence the 1. The equality makes the cut happen
    // once, in step 8: damage 40 becomes 10.
    if (age_ + 1 == pellets_tire_at_step && object_is_player(shooter_id.id()))
        damage *= tired_pellet_share;
}

void bullet_regular::on_create()
{
    bullet::on_create();
    visible = false;
}

void bullet_regular::on_step()
{
    if (age_ + 1 == shown_from_step) {
        visible = true;
        if (const player* const self = local_player(); self && self->id() == shooter_id.id() && strengthened_by_skill(*self))
            tint = rgb(255, 0, 0);
    }
    if (n_bullet > 1)
        tire_as_pellet();
    bullet::on_step();
    // The base step may have destroyed the bullet, and then nothing is left to flicker or to make
    // a sound.
    if (has_gone())
        return;
    if (cosmetic_random().next() & 1)
        visible = !visible;
    // The streak grows by a tenth of the damage each step: at damage 20 it goes 2, 4, 5 and then
    // stays at the limit.
    timer = std::clamp(timer + damage / 10, 0.0, longest_streak);
    if (!audio_near_created)
        whiz_past_player();
}

void bullet_regular::whiz_past_player()
{
    constexpr double near = 25, silent_from = 40, priority = 2;
    const player* const listener = local_player();
    if (!listener || listener->faction == shooter_faction)
        return;
    const point away = position() - listener->position();
    if (away.x * away.x + away.y * away.y >= near * near)
        return;
    // Set only when the sound plays, so a bullet keeps testing until it first comes within 25 px,
    // and is heard once at most.
    audio_near_created = true;
    play_sound_at(any_sound_of(bullet_hit_near()), position(), {0, silent_from}, priority);
}

void bullet_regular::on_draw() const
{
    // The streak trails behind the bullet, but not out of the back of the gun.
    const double flown = distance(start(), position()) / std::max(sprite_info(sprite()).width, 1);
    // Lengths count in sprite widths: 12 px from its start, a bullet with a sprite 8 px wide is
    // stretched to 1.5 at most. The lower limit of 1 above prevents a division by zero.
    draw_sprite(sprite(), 0, position(), std::min(timer, flown), 1, direction, tint);
}

void bullet_shotgun::on_step()
{
    tire_as_pellet();
    bullet::on_step();
}

void bullet_ghoul::on_create()
{
    // The base must come first, as it sets `lifetime_` to the long default and would overwrite the
    // shorter one below.
    bullet::on_create();
    ignore_glance = true;
    ignore_armor = true;
    lifetime_ = ghoul_flight;
}

void bullet_ghoul::on_step()
{
    bullet::on_step();
    create_particle(particle_slot::ghoul_trail, position());
}

void bullet_wraith_fire::on_step()
{
    bullet::on_step();
    burst_particles(particle_slot::wraith_trail, square_around(position(), 0), particle_amount(particle_slot::wraith_trail));
}

void bullet_crystal_violet::on_create()
{
    bullet::on_create();
    ignore_glance = true;
    ignore_armor = true;
    lifetime_ = crystal_flight;
}

void bullet_crystal_violet::on_step()
{
    constexpr double turning_share = 0.025, homing_speed = 2.5;
    if (const instance* const prey = target.active()) {
        const double heading = ::direction({}, {hspd, vspd});
        const double turn = angle_difference(::direction(position(), prey->position()), heading);
        // Each step turns the course by a fortieth of the angle that is left, so 80 degrees off
        // gives a turn of 2. The speed becomes 2.5, whatever it was at the start. Without an
        // active target the last velocity stands.
        aim(wrap_angle(heading + turn * turning_share), homing_speed);
    }
    bullet::on_step();
    create_particle(particle_slot::crystal_trail, position());
}

bullet& bullet_create(
    kind_id kind, point from, double direction, double speed, double damage, const instance& shooter, key faction)
{
    bullet& made = create_as<bullet>(kind, from);
    made.depth = -shooter.y();
    made.aim(direction, speed);
    made.damage = damage;
    made.shooter_id = shooter;
    made.shooter_faction = faction;
    if (const auto* const who = dynamic_cast<const npc*>(&shooter)) {
        made.npc_id = who->npc_id;
        made.shooter_npc_name = who->npc_name;
    }
    return made;
}

std::optional<point> segment_contact_point(point from, point to, kind_id kind, double precision)
{
    // Each pass halves the segment: 40 px at a precision of 2 gives log2(20), rounded up to 5
    // passes, which leave 1.25 px. A segment no longer than the precision gets no pass, and so no
    // result.
    const double passes = std::ceil(std::log2(distance(from, to) / precision));
    for (int pass = 0; pass < passes; ++pass) {
        // If the near half is blocked, the contact lies in it and `to` moves in. Otherwise `from`
        // moves up, so it only passes over ground that was found free.
        const point middle = (from + to) * 0.5;
        (blocked(from, middle, kind, {.compare = shapes::boxes}) ? to : from) = middle;
        if (distance(from, to) < precision)
            return from;
    }
    return std::nullopt;
}

point bullet_find_spawn_location(const instance& shooter, point muzzle)
{
    constexpr double precision = 2;
    if (!object_is_player(shooter))
        return muzzle;
    const point grip = static_cast<const player&>(shooter).weapon_holder->position();
    // NPCs are tested on what the walls have left of the way, so one behind a wall no longer
    // counts. When no contact point is found, the bullet starts at the grip.
    point start = muzzle;
    for (const kind_id obstacle : {kind_id(family::solid), kind_id(family::npc_parent)})
        if (blocked(grip, start, obstacle, {.compare = shapes::boxes}))
            start = segment_contact_point(grip, start, obstacle, precision).value_or(grip);
    return start;
}

void bullet_spawn_add_data(bullet& fired)
{
    if (!skill_active("vital_shooting") || !object_is_player(fired.shooter_id.id()))
        return;
    hit_list under_cursor;
    hits_at_point(aim_point(), family::npc_parent, under_cursor);
    for (const hit& found : under_cursor)
        if (const npc* const enemy = dynamic_cast<const npc*>(found.object))
            fired.enemies_under_cursor.push_back({enemy->id(), double(enemy->skill_vital_shooting_frames)});
}
