/*
 * Decides whether the player is looking through an optic, lets the scope point trail the cursor
 * and draws the picture around it. player_handle_scope_aiming sets `aiming` from weapon, optic and
 * button. The surface_aim instance reads that flag in its step, where it moves and fades in. Its
 * end step then rates a shot from the new position, and the drawing uses that rating for its
 * marks. Both return at once unless the step has set display_scope.
 */
#include "combat/weapons/scope.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/trigger.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/world/camera.h"
#include "game_ui/aim_cursor.h"
#include "game_ui/hud/crosshair.h"
#include "items/attachments.h"
#include "items/weapons.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"

namespace {

constexpr double scope_depth = -15950;
// At a pace of 1 the whole fade takes about 50 frames.
constexpr double fade_per_frame = 0.02;
// Positions of the fade-in. At 0.75 the image is half opaque and u_amount is 0.5; up to 0.5 only
// the black and the marks show.
constexpr double image_fades_from = 0.5, image_fades_to = 1, image_sharpens_from = 0.6, image_sharpens_to = 0.9;
constexpr double pulse_low = 0.25, pulse_high = 0.5, pulse_per_frame = 0.0075;
constexpr colour blocked_tint = rgb(168, 35, 35);

// surface_aim asks this again in its step, so a reload that begins after `aiming` was set still
// hides the scope.
bool reload_lowers_scope(const player& self) { return self.reloading && !skill_active("reload_artist_scopes"); }

double share_between(double value, double from, double to) { return std::clamp(map_value(value, from, to, 0, 1), 0.0, 1.0); }

// The share of its way to the cursor that the scope point covers in one frame.
double drag_share(const player& self)
{
    // The value is squared below, so without the lower bound a negative precision would speed the
    // scope up.
    const double precision = std::clamp(self.now_precision, 0.0, 100.0);
    // Precision 80 and ergonomics 60 give (12800 + 3600) * 0.0000055 = 0.09, so the scope covers
    // about 9 % of the remaining way in a frame.
    double share = (2 * precision * precision + self.total_ergo * self.total_ergo) * 0.0000055;
    // A bonus of 0.5 leaves the share as it is; a larger one makes the scope slower.
    share *= 1.5 - get_mastery_bonus(item_weapon_get_type(self.arma_now), "scope_drag");
    if (self.frames_left_steady_sniper > 0 && skill_active("steady_sniper"))
        share *= skills_data("steady_sniper").value_1;
    return share;
}

// The strips above and below span the whole width, those at the sides only the height of the hole.
// They must not overlap, or translucent black would be laid on twice.
void draw_black_around(const rectangle& hole, double opacity)
{
    const draw_scope scope;
    drawing().colour = black;
    drawing().alpha = opacity;
    const rectangle view = camera_view();
    const auto fill = [](double left, double top, double right, double bottom) {
        // A strip is empty or inverted when the hole reaches past that edge of the view.
        if (left < right && top < bottom)
            draw_rectangle(left, top, right - 1, bottom - 1);
    };
    constexpr double margin = 8;  // px, because a shot shakes the view
    fill(view.left - margin, view.top - margin, view.right + margin, hole.top);
    fill(view.left - margin, hole.bottom, view.right + margin, view.bottom + margin);
    fill(view.left - margin, hole.top, hole.left, hole.bottom);
    fill(hole.right, hole.top, view.right + margin, hole.bottom);
}

}

item_id scope_in_hand(const player& self)
{
    static const key position("scope");
    return player_loadout_get_mod(self, self.weapon_slot_now, position);
}

void player_handle_scope_aiming(player& self)
{
    // Written anew in each call, so letting go of the button, losing the optic or starting a
    // reload ends the aiming without further code.
    self.aiming = item_exists(self.arma_now) && item_mod_get_scope_optic(scope_in_hand(self)) && scope_input_held()
        && !reload_lowers_scope(self);
    // Only hidden, not destroyed: surface_aim still reads linea_libera_gun_mouse from it for the
    // tint.
    if (crosshair* const mark = the_crosshair())
        mark->visible = !self.aiming;
}

bool player_has_slug_ammo()
{
    // A slug is known by its count: a cartridge of this calibre that launches one projectile.
    // shoot uses the same number as its pellet count.
    const player* const self = local_player();
    return self && item_weapon_get_caliber(self->arma_now) == "a12x70"
        && item_ammo_get_number(player_loadout_get_ammo_item(*self, self->weapon_slot_now)) == 1;
}

surface_aim* scope_view()
{
    static constinit kind_ref kind{"surface_aim"};
    return static_cast<surface_aim*>(first(kind));
}

void surface_aim::list_fields(field_table& fields)
{
    fields.add("display_scope", &surface_aim::display_scope);
    fields.add("animation_pos", &surface_aim::animation_pos);
}

void surface_aim::on_create() { depth = scope_depth; }

void surface_aim::on_step()
{
    // Cleared first, so that the end step and the drawing also stay idle when there is no local
    // player.
    display_scope = false;
    const player* const self = local_player();
    if (!self)
        return;
    display_scope = self->aiming && !reload_lowers_scope(*self);
    if (!display_scope) {
        // While hidden, the point stays on the cursor and the fade at 0, so the next aiming starts
        // there without lag.
        set_position(aim_point());
        animation_pos = 0;
        return;
    }
    move_by((aim_point() - position()) * drag_share(*self));
    const double pace = get_mastery_bonus(item_weapon_get_type(self->arma_now), "scope_alpha_speed");
    animation_pos = skill_active("marksman_awareness") ? 1 : std::clamp(animation_pos + fade_per_frame * pace, 0.0, 1.0);
}

void surface_aim::on_end_step()
{
    const player* const self = local_player();
    if (!display_scope || !self)
        return;
    const item_id ammo = player_loadout_get_ammo_item(*self, self->weapon_slot_now);
    const double away = distance(self->position(), position());
    // Measured after the step has moved the point. A factor of 0.7 and a flat amount of 10 make an
    // effectiveness of 0.8.
    const double range_factor = glance_effective_range(ammo, self->arma_now, away);
    effectiveness_ =
        std::clamp(range_factor + item_weapon_get_scope_glance_flat_amount(self->arma_now).value_or(0) / 100, 0.0, 1.0);
    // Tests the factor before the flat amount is added, so a weapon's bonus can't hide the mark.
    beyond_range_ = range_factor == 0 && glance_dis_is_beyond_max_range(ammo, self->arma_now, away);

    // Held at the faint end while in range, so the mark begins faintly each time it appears.
    if (!beyond_range_)
        alpha_dot = pulse_low;
    alpha_dot += pulse_per_frame * alpha_factor;
    if (alpha_dot >= pulse_high)
        alpha_factor = -1;
    else if (alpha_dot <= pulse_low)
        alpha_factor = 1;
}

void surface_aim::on_draw() const
{
    const player* const self = local_player();
    // The scope is looked up afresh here, since display_scope dates from the step and the image's
    // size is needed below.
    if (!display_scope || !self || !item_exists(scope_in_hand(*self)))
        return;
    const sprite_id image = item_mod_get_scope_image(scope_in_hand(*self));
    const point size{double(sprite_info(image).width), double(sprite_info(image).height)};
    const colour tint = !the_crosshair() || the_crosshair()->linea_libera_gun_mouse ? white : blocked_tint;
    {
        const shader_scope shader("shd_scope");
        set_uniform("u_image_size", {size.x, size.y});
        set_uniform("u_amount", {share_between(animation_pos, image_sharpens_from, image_sharpens_to)});
        draw_sprite(image, 0, position(), 1, 1, 0, tint, share_between(animation_pos, image_fades_from, image_fades_to));
    }
    // Applies to the black and the marks; the image has only its own fade.
    const double opacity = skill_active("marksman_awareness") ? skills_data("marksman_awareness").value_1 : 1;
    const point half = size * 0.5;
    draw_black_around(area_around(position(), half.x, half.y), opacity);
    draw_marks(half, tint, opacity);
}

void surface_aim::draw_marks(point half_size, colour reticle, double opacity) const
{
    constexpr double outside_frame = 4;
    if (beyond_range_)
        draw_sprite("s_scope_beyond_range", 0, position(), 1, 1, 0, rgb(255, 0, 0), alpha_dot * opacity);
    const sprite_id mark = "s_scope_range_mark";
    const colour tint = mix_colours(rgb(255, 0, 0), white, effectiveness_);
    // One mark on each side of the image, 4 px outside its edge: for an image 200 px wide, 104 px
    // from the centre.
    for (const double side : {-1, 1}) {
        draw_sprite(mark, 0, {x() + side * (half_size.x + outside_frame), y()}, 1, 1, 0, tint, opacity);
        draw_sprite(mark, 0, {x(), y() + side * (half_size.y + outside_frame)}, 1, 1, 90, tint, opacity);
    }
    draw_sprite("s_scope_reticle", 0, position(), 1, 1, 0, reticle, opacity);
}

void aim_pointer_ani::on_create()
{
    depth = scope_depth - 1;
    set_frame_speed(1.5);
}

void aim_pointer_ani::on_step()
{
    constexpr double pointer_off = -15;
    // Follows the scope point in each step and ends early if the view is gone.
    if (const surface_aim* const view = scope_view())
        set_position(view->position() + point{-sprite_info("s_scope_aim_rectangle").width / 2.0, pointer_off});
    else
        destroy(id());
}

void aim_pointer_ani::on_animation_end() { destroy(id()); }

void ammo_counter_fired::on_create()
{
    set_sprite("s_ammo_counter_fired_small");
    set_frame_speed(3);
}

void ammo_counter_fired::on_animation_end() { destroy(id()); }

void ammo_counter_fired::on_gui_draw() const
{
    const gui_scope hud(480, 270);
    draw_sprite(sprite(), frame, {dx, dy});
}
