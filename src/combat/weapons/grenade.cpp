/*
 * Flies, bounces and sets off grenades, and arms mines, which share the class but don't move. Each
 * step clamps the length of the flight, moves the grenade with `fly`, advances the fuse and
 * detonates if anything has set `explode`. `distance_travelled` against `detonation_point` is the
 * clock of the flight: the landing sound, the scale and the height of the picture follow from it,
 * and walls and low props lengthen it. Height is only drawn; collisions take place on the ground.
 */
#include "combat/weapons/grenade.h"

#include "core/random.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "environment/light/outline.h"
#include "game_ui/aim_cursor.h"
#include "items/item_getters.h"
#include "player/player.h"
#include "progression/perks.h"
#include "world/families.h"
#include "worldgen/objects/decor.h"
#include "worldgen/tables/decor_table.h"

#include <optional>

namespace {

constexpr double lowest_wall = 18;     // px; a grenade flies over what is lower
constexpr double min_wall_bounce = 8;  // px by which the flight gets longer for each one that it creeps towards a wall
constexpr double spin_per_frame = 12;  // degrees
constexpr double last_stretch = 0.9;   // share of the flight; after it, a grenade above a low prop flies on until it is past

struct bounce_arc {
    double point;   // share of the flight at which it ends
    double height;  // px
};
// The end points must rise and finish at 1, because `lob_height` takes the first arc that hasn't
// ended yet.
constexpr bounce_arc single_arc[] = {{1, 16}}, bouncing_arcs[] = {{0.7, 15}, {0.9, 4}, {1, 2}};

std::span<const bounce_arc> arcs_of(key throw_type)
{
    return throw_type == grenade_throw_no_bounce ? std::span<const bounce_arc>(single_arc) : bouncing_arcs;
}

double height_of(const instance& solid)
{
    const decor* const piece = dynamic_cast<const decor*>(&solid);
    // What isn't decor counts as a wall, since `lowest_wall` itself is not below the limit. Decor
    // that is a plain solid or has no row in the table uses its own `my_height`.
    if (!piece)
        return lowest_wall;
    const decor_row* const row = solid.kind() == family::solid ? nullptr : find_decor(piece->decor_id);
    return row ? row->traits.height : piece->my_height;
}

enum class obstacle { none, low_prop, wall };

obstacle obstacle_at(const grenade& self, point place)
{
    hit_list solids;
    hits_at(self, place, family::solid, solids);
    // One high solid is enough to make a wall, even among low props.
    if (std::ranges::any_of(solids, [](const hit& solid) { return !grenade_flies_over(*solid.object); }))
        return obstacle::wall;
    return solids.empty() ? obstacle::none : obstacle::low_prop;
}

}

bool grenade_flies_over(const instance& solid) { return height_of(solid) < lowest_wall; }

void grenade::list_fields(field_table& fields)
{
    fields.add("grenade_id", &grenade::grenade_id);
    fields.add("throw_min", &grenade::throw_min);
    fields.add("throw_max", &grenade::throw_max);
    fields.add("throw_type", &grenade::throw_type);
    fields.add("throw_direction", &grenade::throw_direction);
    fields.add("throw_speed", &grenade::throw_speed);
    fields.add("fuse_time", &grenade::fuse_time);
    fields.add("fuse_time_now", &grenade::fuse_time_now);
    fields.add("detonation_type", &grenade::detonation_type);
    fields.add("detonation_duration", &grenade::detonation_duration);
    fields.add("detonation_point", &grenade::detonation_point);
    fields.add("damage_max", &grenade::damage_max);
    fields.add("damage_min", &grenade::damage_min);
    fields.add("radius_max_damage", &grenade::radius_max_damage);
    fields.add("radius_min_damage", &grenade::radius_min_damage);
    fields.add("faction", &grenade::faction);
    fields.add("thrown_by_player", &grenade::thrown_by_player);
    fields.add("hspd", &grenade::hspd);
    fields.add("vspd", &grenade::vspd);
    fields.add("distance_travelled", &grenade::distance_travelled);
    fields.add("explode", &grenade::explode);
    fields.add("can_explode", &grenade::can_explode);
}

void grenade::take_item(item_id item)
{
    // The grenade gets its own copy of the numbers, so `on_timer` can widen its radii without a
    // change to the item.
    const grenade_part& part = item_part<grenade_part>(item);
    grenade_id = item;
    throw_min = part.throw_min;
    throw_max = part.throw_max;
    throw_type = part.throw_type;
    fuse_time = part.fuse_time;
    detonation_type = part.detonation_type;
    detonation_duration = part.detonation_duration;
    damage_max = part.damage_max;
    damage_min = part.damage_min;
    radius_max_damage = part.radius_max_damage;
    radius_min_damage = part.radius_min_damage;
    set_sprite(item_get_sprite_ingame(item));
}

grenade& grenade_create(item_id item, point from, double direction, double distance, double throw_speed)
{
    grenade& thrown = create_as<grenade>(family::grenade_parent, from);
    thrown.take_item(item);
    thrown.throw_direction = direction;
    // Any distance will do here: `on_step` brings it between `throw_min` and `throw_max`.
    thrown.detonation_point = distance;
    thrown.throw_speed = throw_speed;
    return thrown;
}

void grenade_mine_pmn::on_create()
{
    take_item("grenade_mine_pmn");
    grenade::on_create();
}

void grenade::on_create()
{
    set_frame_speed(0);
    direction_image_angle = local_player() && local_player()->x() > aim_point().x ? 1 : -1;
    set_timer(0, 1);  // by then the thrower has set `thrown_by_player`
}

void grenade::on_timer(int)
{
    if (!thrown_by_player || !skill_hunter_obtained("grenadeexpert"))
        return;
    // A multiplier of 0.2 turns a radius of 50 into 60. The timer is set once, so the radii aren't
    // widened again.
    const double wider = 1 + skills_hunter_data("grenadeexpert", "damage_radius_multiplier");
    radius_max_damage *= wider;
    radius_min_damage *= wider;
}

void grenade::on_step()
{
    depth = -y() - 20 - 4 * scale_now;
    // This is repeated each step because `fly` and `meet_obstacle` lengthen the flight. If the
    // limits were ever crossed, `throw_max` would win, whereas `std::clamp` would be undefined.
    detonation_point = std::min(std::max(detonation_point, throw_min), throw_max);
    // At the end of its flight a grenade that doesn't bounce explodes at once; one that bounces
    // lies still until its fuse runs out.
    if (throw_type != grenade_throw_no_move) {
        sound_landing();
        if (distance_travelled < detonation_point)
            fly();
        else if (throw_type == grenade_throw_no_bounce)
            explode = true;
    }
    run_fuse();
    if (explode)
        detonate();
}

void grenade::sound_landing()
{
    constexpr double priority = 16, early = 0.1;
    constexpr falloff reach{128, 250};
    // The sound starts a little before the first arc ends. In a flight of 100 px that is at 60 px
    // for a bouncing grenade and at 90 px for the other type.
    if (audio_played || distance_travelled < (arcs_of(throw_type).front().point - early) * detonation_point)
        return;
    audio_played = true;
    play_sound_at(sound_by_name("snd_grenade_land_1"), position(), reach, priority, false, 1, cosmetic_random().real(0.9, 1.1));
}

void grenade::fly()
{
    // The velocity is worked out in the first step of the flight, because `grenade_create` sets
    // direction and speed only after the creation. Later steps must not do it again, or they would
    // undo a bounce.
    if (!std::exchange(launched_, true)) {
        const point step = step_towards(throw_direction, throw_speed);
        hspd = step.x;
        vspd = step.y;
    }
    // The first call may change `vspd` before the second one tests it. After a wall has stopped a
    // grenade that doesn't bounce, both speeds are 0 and the second call returns at once.
    const bool prop_beside = meet_obstacle({1, 0}, hspd, vspd);
    const bool prop_ahead = meet_obstacle({0, 1}, vspd, hspd);
    move_by(hspd, vspd);
    const double travel = std::hypot(hspd, vspd);
    distance_travelled += travel;
    spin_ += spin_per_frame * direction_image_angle;
    // `on_step` calls `fly` only while the distance travelled is less than `detonation_point`,
    // which keeps the divisor above zero.
    const double flown = distance_travelled / detonation_point;
    // The scale climbs from 1 to 2 at half way and falls back: at a quarter of the flight it is 2
    // - 0.5 = 1.5.
    scale_now = std::clamp(2 - std::abs(2 * flown - 1), 1.0, 2.0);
    // The flight grows by as much as was just flown, so the rest stays the same until the prop is
    // passed or the clamp at `throw_max` stops the growth.
    if ((prop_beside || prop_ahead) && flown > last_stretch)
        detonation_point += travel;
}

bool grenade::meet_obstacle(point axis, double& along, double& across)
{
    if (along == 0)
        return false;
    const obstacle met = obstacle_at(*this, position() + axis * along);
    if (met != obstacle::wall)
        return met == obstacle::low_prop;

    direction_image_angle = -direction_image_angle;
    const point pixel = axis * (along > 0 ? 1 : -1);
    // It closes the gap pixel by pixel, for no more than this frame's speed rounded up. At a speed
    // of 3 that is at most 3 px, which add 24 px to the flight.
    for (int crept = 0; crept < std::abs(along) && obstacle_at(*this, position() + pixel) != obstacle::wall; ++crept) {
        move_by(pixel);
        detonation_point += min_wall_bounce;
    }
    if (throw_type == grenade_throw_no_bounce) {
        // It stays in front of the wall: inside it the blast would reach nobody.
        explode = true;
        // With both speeds at zero, the `move_by` in `fly` can't carry it into the wall.
        along = 0;
        across = 0;
    } else {
        // A grenade thrown at speed 3.2 that meets a wall at 3 along this axis and 1 across it
        // leaves at -1.5 and 2. Neither part can exceed the throw speed.
        across = std::clamp(2 * across, -std::abs(throw_speed), std::abs(throw_speed));
        along *= -0.5;
    }
    return false;
}

void grenade::run_fuse()
{
    // The end of the fuse sets off a thrown grenade, even in flight, but only arms a mine, which
    // then waits until an NPC or the player touches it.
    if (fuse_time_now < fuse_time) {
        ++fuse_time_now;
    } else if (throw_type != grenade_throw_no_move) {
        explode = true;
    } else {
        can_explode = true;
        frame = 1;
    }
    if (can_explode && overlap(*this, {family::npc_parent, family::player_parent}))
        explode = true;
}

void grenades_go_off_outside(const rectangle& active_area)
{
    for (instance& left : each(family::grenade_parent)) {
        auto& live = static_cast<grenade&>(left);
        if (live.throw_type == grenade_throw_no_move || active_area.contains(live.position()))
            continue;
        // The remaining steps run at once, in a number that covers the whole fuse, the detonation
        // and two spare frames. The loop ends earlier if the grenade is no longer active. Mines
        // were skipped above and keep waiting.
        for (double frames = live.fuse_time + live.detonation_duration + 2; frames > 0 && live.is_active(); --frames)
            live.on_step();
    }
}

double grenade::lob_height() const
{
    // This also keeps the division below from a zero length.
    if (throw_type == grenade_throw_no_move || detonation_point <= 0)
        return 0;
    const double flown = std::clamp(distance_travelled / detonation_point, 0.0, 1.0);
    double begins = 0;
    for (const bounce_arc& arc : arcs_of(throw_type)) {
        // Each arc is half a sine wave. A bouncing grenade is 15 px high at 0.35 of its flight, on
        // the ground at 0.7 and 4 px high at 0.8.
        if (flown <= arc.point)
            return std::sin(map_value(flown, begins, arc.point, 0, 180) * degrees_to_radians) * arc.height;
        begins = arc.point;
    }
    return 0;
}

void grenade::on_draw() const
{
    // The shadow stays at the true position while the picture is lifted. Its scale is 0 when
    // `scale_now` is 1, so it can't be seen at the start and end of a flight.
    draw_sprite(sprite(), frame, position(), 1 - scale_now, 1 - scale_now, spin_, black, 0.4);
    // The player must see a live grenade in the grass, but not a mine.
    std::optional<outline_scope> rim;
    // The optional keeps the outline in force beyond this `if`, until the sprite below has been
    // drawn.
    if (throw_type != grenade_throw_no_move)
        rim.emplace(1, white, sprite());
    draw_sprite(sprite(), frame, {x(), y() - lob_height()}, x_scale(), y_scale(), spin_, tint, alpha);
}
