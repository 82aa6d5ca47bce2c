// Draws the player's body, with what it wears and holds.

#include "player/player_drawing.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/armed_figure.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/trigger.h"
#include "combat/weapons/weapon_in_hand.h"
#include "combat/weapons/weapon_lights.h"
#include "engine/graphics/draw.h"
#include "engine/graphics/shaders.h"
#include "engine/text/text_layout.h"
#include "environment/light/walkers_shadow.h"
#include "foundation/language.h"
#include "items/attachments.h"
#include "items/item_getters.h"
#include "npc/actors/gait.h"
#include "player/item_arms.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/location.h"

namespace {

constexpr int attachment_count = 4;
// Indexed by player_hit_shader, so the order must follow the enum. The assertion below notices a
// wrong count, but not a swapped order.
constexpr std::string_view hit_shaders[] = {"", "shd_flash_hit", "shd_flash_hit_glance"};
static_assert(std::size(hit_shaders) == std::size_t(player_hit_shader::count));

// The scarf tells the player from NPCs, who wear the same armours. It is only drawn on bodies of the size that it was made for.
void draw_scarf(const player& self)
{
    const sprite_id scarf = self.sprite() == self.sprite_idle ? "s_player_scarf_idle" : "s_player_scarf_run";
    const sprite_facts &body = sprite_info(self.sprite()), &made_for = sprite_info(scarf);
    // The scarf is drawn with the body's own frame number, so the frame counts must agree as well
    // as the size.
    if (body.width == made_for.width && body.height == made_for.height && body.frames == made_for.frames)
        draw_sprite(scarf, self.frame, self.position(), self.x_scale(), 1);
}

// Empty when an item is in use, the gun is hidden, the player is out of the world or no weapon is
// in hand. The caller then draws the plain body. Needs the weapon holder that on_create() makes.
std::optional<gun_hold> gun_in_hands(const player& self)
{
    const class_player_weapon& gun = *self.weapon_holder;
    if (self.arms_holder || !gun.is_visible || is_out_of_world(self.state) || !item_exists(self.arma_now))
        return std::nullopt;
    return gun_hold{self.arma_now, gun.position(), gun.image_angle, gun.image_xscale < 0};
}

void draw_rings(const player& self, const range_curve& curve, double stretch, colour tint)
{
    drawing().colour = tint;
    for (const range_point& step : curve)
        draw_circle(self.position(), step.distance * stretch, true);
}

// The distances at which the loaded ammunition loses its effect.
void draw_range_rings(const player& self)
{
    constexpr colour mastery_green = rgb(0, 160, 0);
    const auto plain = glance_return_range_array(player_loadout_get_ammo_item(self, self.weapon_slot_now), self.arma_now);
    // Ammunition without a range curve gets no rings.
    if (!plain || plain->empty())
        return;
    const item_id scope = scope_in_hand(self);
    // The scope stretches the rings only while it is in use: with a factor of 1.5, a ring at 200
    // px is drawn at 300.
    const double stretch = scope_input_held() && item_exists(scope) ? item_mod_get_scope_mult_eff_range(scope) : 1;
    const draw_scope state;
    if (const range_curve mastered = glance_effective_range_get_mastery(*plain); mastered != *plain) {
        draw_rings(self, mastered, stretch, mastery_green);
        language_set_font(0);
        // The text starts 30 px inside the outermost green ring, but at most 200 px left of the
        // player: a radius of 150 gives 120, and one of 400 gives 200.
        draw_text({self.x() - std::min(mastered.back().distance * stretch - 30, 200.0), self.y()},
            language_get_string("ui.shootingrange.green_is_with_mastery"));
    }
    // Drawn last, so white covers green where both rings coincide.
    draw_rings(self, *plain, stretch, white);
}

void draw_shadow_and_lasers(const player& self)
{
    draw_walkers_shadow(self);
    if (self.state == player_state::move && !self.arms_holder)
        for (int attachment = 0; attachment < attachment_count; ++attachment)
            draw_laser(self, attachment);
}

}

bool body_is_lowered(const player& self) { return self.state != player_state::weapon_look && is_lowered(self, self.sprite_idle); }

// The order makes the layers. The gun is drawn once, behind the body or in front of it as
// draw_before_follow says, and the hands come after it to lie on top. Without stands_there the
// figure has no shadow and no lasers.
void draw_player_figure(const player& self, bool stands_there)
{
    const std::optional<gun_hold> gun = gun_in_hands(self);
    if (gun && self.weapon_holder->draw_before_follow)
        self.weapon_holder->func_draw();
    if (stands_there)
        draw_shadow_and_lasers(self);
    {
        // The block limits the flash to backpack, body and scarf; gun and hands keep their
        // colours.
        const shader_scope flash(hit_shaders[static_cast<int>(self.hit_shader)]);
        if (item_exists(self.backpack_now) && self.state != player_state::dead)
            draw_sprite(
                item_backpack_get_sprite(self.backpack_now), 0, {self.x(), self.y() + body_is_lowered(self)}, self.x_scale(), 1);
        if (gun)
            draw_armed_body(self, *gun, self.alpha);
        else
            draw_sprite(
                self.sprite(), self.frame, self.position(), self.x_scale(), self.y_scale(), self.angle(), self.tint, self.alpha);
        draw_scarf(self);
    }
    if (gun && !self.weapon_holder->draw_before_follow)
        self.weapon_holder->func_draw();
    if (gun)
        draw_gripping_hands(self, *gun);
    // Arms and gun never show together, because gun_in_hands() is empty while arms_holder is set.
    if (self.arms_holder)
        self.arms_holder->func_draw();
}

void player::on_draw() const
{
    draw_player_figure(*this, true);
    if (item_exists(arma_now) && (hud_glance_sysytem() || is_in_shooting_range()))
        draw_range_rings(*this);
}
