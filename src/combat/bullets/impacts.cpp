/*
 * Shows and sounds what bullets do where they land: sparks and noise on walls, blood on bodies,
 * and labels for practice. Most effects are small instances whose fields the creating function
 * fills in right after creation. Those for walls do their work in on_timer and then destroy
 * themselves, while labels draw themselves until their time is up. Labels appear in the shooting
 * range, and the developers' switch extends the glance markers to other places. Random choices use
 * cosmetic_random.
 */
#include "combat/bullets/impacts.h"

#include "combat/bullets/bullet_collision.h"
#include "combat/bullets/glance.h"
#include "core/lifetime.h"
#include "core/text.h"
#include "engine/effects/particles.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/text/text_layout.h"
#include "environment/effects/blood.h"
#include "environment/sound/positional_sound.h"
#include "environment/sound/sound_tables.h"
#include "foundation/helpers.h"
#include "foundation/language.h"
#include "game_ui/message_box.h"
#include "world/location.h"
#include "worldgen/objects/decor.h"
#include "worldgen/tables/decor_table.h"

namespace {

constexpr double label_depth = -9999;
constexpr int number_frames = 60;
constexpr falloff impact_reach{64, 260};

struct wall_sparks {
    particle_system system{-15910};
    particle_type type{.sprite = "s_particle_muzzle_fire",
        .life = {6, 12},
        .size = {0.5, 0.8, -0.03},
        .speed = {1, 1.5, -0.06},
        .orientation_relative = true,
        .colours = {white, rgb(255, 255, 0), white},
        .alphas = {1.0, 0.0},
        .additive = true};
};
// The particle type is shared by the wall hits, so its direction has to be set anew before each
// burst.
room_state<wall_sparks> sparks;

impact_material material_of(const instance& wall)
{
    // A wall that is not decor, or whose decor has no row in the table, yields none, and
    // bullet_hit_solid then creates no impact sound.
    const decor* const piece = dynamic_cast<const decor*>(&wall);
    const decor_row* const row = piece ? find_decor(piece->decor_id) : nullptr;
    return row ? row->traits.material : impact_material::none;
}

void draw_label(point place, const std::string& text)
{
    const draw_scope scope;
    language_set_font(0);
    drawing().colour = white;
    drawing().align_x = horizontal::centre;
    drawing().align_y = vertical::top;
    const point at = place + language_font_offset();
    draw_text(at, text, {.outline = 1});
}

std::string verdict(bool glances)
{
    return language_get_string(glances ? "ui.shootingrange.glance" : "ui.shootingrange.hit_upper");
}

void show_number(point place, const char* label, double number, bool rounded)
{
    damage_bullet& shown = create_as<damage_bullet>(kind_by_name("damage_bullet"), place);
    shown.text = language_get_string(label);
    shown.dmg = number;
    shown.round_value = rounded;
}

}

void bullet_hit_solid(bullet& self, const instance& wall)
{
    static constinit kind_ref spray_kind{"bullet_hit_wall"}, sound_kind{"bullet_impact_sound"};
    // The direction runs from the velocity back to the origin, which is opposite to the flight: a
    // bullet moving right at (10, 0) throws its sparks to the left.
    create_as<bullet_hit_wall>(spray_kind, self.position()).impact_direction = direction({self.hspd, self.vspd}, {});
    if (const impact_material material = material_of(wall); material != impact_material::none)
        create_as<bullet_impact_sound>(sound_kind, self.position()).sound_impact =
            any_sound_of(bullet_impact(static_cast<int>(material)));
    destroy(self);
}

void spray_blood(const bullet& self)
{
    constexpr double fan = 45, damage_per_drop = 3, most_drops = 60;
    // 30 damage gives 10 drops, and from 180 on the number stays at 60. Below 3 damage no drops
    // fly onward, but the two thrown back towards the shooter below remain.
    const int drops = static_cast<int>(std::min(self.damage / damage_per_drop, most_drops));
    part_create_blood(self.position(), self.angle() - fan, self.angle() + fan, drops);
    part_create_blood(self.position(), self.angle() + 180, self.angle() + 180, 2);
}

void sound_bullet_hit_flesh(const bullet& self)
{
    sound_at_position(any_sound_of(bullet_hit_flesh()), self.position(), false, 100, 0);
}

void play_ricochet(point place, falloff reach, double priority, double gain, double pitch)
{
    constexpr const char* sounds[] = {
        "snd_bullet_ricochet_1", "snd_bullet_ricochet_2", "snd_bullet_ricochet_3", "snd_bullet_ricochet_4"};
    play_sound_at(sound_by_name(*cosmetic_random().pick(sounds)), place, reach, priority, false, gain, pitch);
}

// A burst fires faster than its numbers rise, so this moves those of earlier hits up. Numbers of
// pellets that hit in the same frame stay in one place.
void make_room_for_numbers(point lower_line)
{
    constexpr double two_lines = 20, half_width = 30;
    std::vector<damage_bullet*> earlier;
    double distance_up = two_lines;
    each_as<damage_bullet>(kind_by_name("damage_bullet"), [&](damage_bullet& shown) {
        // A timer that is still full marks a number made in this frame, which is left in place.
        // Numbers too far to the side or below the new line are not in the way.
        if (shown.timer_left(0) >= number_frames || std::abs(shown.x() - lower_line.x) > half_width || shown.y() > lower_line.y)
            return;
        earlier.push_back(&shown);
        distance_up = std::min(distance_up, lower_line.y - shown.y());
    });
    // Moves all earlier numbers by the same amount, so they keep their spacing. If the nearest is
    // 5 px above the new line, they rise by 15 and it ends up 20 px above, clear of both new
    // lines. If it is already 20 px or more away, they stay.
    for (damage_bullet* shown : earlier)
        shown->move_by(0, distance_up - two_lines);
}

void show_bullet_damage(const instance& victim, double damage, double pass_percent)
{
    if (!is_in_shooting_range())
        return;
    // Takes the position of the lower of the two lines; the percentage stands 10 px above it.
    make_room_for_numbers(victim.position() - point{0, 30});
    show_number(victim.position() - point{0, 30}, "Dmg:", damage, false);
    show_number(victim.position() - point{0, 40}, "Pen%", pass_percent, true);
}

void show_glance(const bullet& self, bool glances, double hit_angle, double limit)
{
    if (!hud_glance_sysytem() && !is_in_shooting_range())
        return;
    create_as<bullet_collision_debug>(kind_by_name("bullet_collision_debug"), self.position()).glance = glances;
    create(kind_by_name("bullet_collision_debug2"), {self.x() - 0.5, self.y() - 0.5});
    // In the shooting range the markers are enough; the box with the exact angles is only for the
    // developers' switch.
    if (!hud_glance_sysytem())
        return;
    const std::string report = concat(verdict(glances), "  /  ", language_get_string("ui.shootingrange.angle"), ": ", hit_angle,
        glances ? " > " : " < ", limit);
    draw_text_with_box(report, false);
    trace(report);
}

void bullet_hit_wall::on_timer(int)
{
    constexpr double fan = 45;
    // The sparks spread over 90 degrees around the way back.
    sparks->type.direction = {impact_direction - fan, impact_direction + fan};
    sparks->system.create(sparks->type, position(), 6);
    destroy(id());
}

void bullet_impact_sound::on_timer(int)
{
    constexpr double priority = 15, ricochet_priority = 14, ricochet_percent = 35;
    play_sound_at(sound_impact, position(), impact_reach, priority);
    // About a third of the impacts add a ricochet, which has a slightly lower priority than the
    // impact itself.
    if (cosmetic_random().chance(ricochet_percent))
        play_ricochet(position(), impact_reach, ricochet_priority);
    destroy(id());
}

void damage_bullet::on_create()
{
    depth = label_depth;
    // make_room_for_numbers compares against this same constant to recognise new numbers, so the
    // two must change together.
    set_timer(0, number_frames);
}

void damage_bullet::on_draw() const
{
    draw_label(position(), concat(language_get_string(text), " ", round_value ? nearest_whole(dmg) : dmg));
}

void bullet_collision_debug2::on_create()
{
    depth = label_depth;
    set_timer(0, 300);
}

void bullet_collision_debug2::on_step()
{
    constexpr int f9 = keys::f1 + 8;
    // Removes the mark before its timer ends. Both kinds of debug mark share this step.
    if (key_pressed(f9))
        destroy(id());
}

void bullet_collision_debug::on_create()
{
    bullet_collision_debug2::on_create();
    // Must follow the base call, which sets the same timer to 300; otherwise this label would stay
    // as long as the other mark.
    set_timer(0, 120);
}

void bullet_collision_debug::on_step()
{
    // Sinks 1 px a frame, so labels of successive hits on one spot separate. The move comes first
    // because the base step may destroy the instance.
    move_by(0, 1);
    bullet_collision_debug2::on_step();
}

void bullet_collision_debug::on_draw() const { draw_label(position() - point{0, 16}, verdict(glance)); }
