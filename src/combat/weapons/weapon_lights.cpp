/*
 * Switches the lights of weapon and headset and keeps a record of each mounted light. A toggle for
 * lasers or torches only flips a general switch on the player. The updates then combine that
 * switch with the attachments of both carried weapons into records that say whether a light is
 * there, shines and where it sits. Rays are computed from these records, so an update has to come
 * first in the frame. The headset doesn't use the records: its lamp is an object in the world and
 * night vision a global switch.
 */
#include "combat/weapons/weapon_lights.h"

#include "combat/weapons/shoot.h"
#include "combat/weapons/weapon_in_hand.h"
#include "engine/graphics/draw.h"
#include "engine/space/collision.h"
#include "environment/light/light.h"
#include "items/attachments.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "player/loadout.h"
#include "player/player.h"
#include "player/player_steps.h"
#include "world/families.h"

namespace {

constexpr double switch_priority = 10;
// The index here is the number of the attachment in the records and in `laser_ray_of`, so the
// order matters. The last position gets special treatment in `mounting_offset`.
const std::array<key, 4> light_positions{key("att_1"), key("att_2"), key("att_3"), key("att_4")};
const key handguard_position("handguard");

void click() { play_sound(sound_by_name("snd_laser_on"), switch_priority); }

// Takes the switch as a pointer to a member, so that laser and torch share the same conditions and
// sound.
bool toggle_weapon_light(bool player::*light_switch)
{
    player* const self = local_player();
    if (!self || !item_exists(self->arma_now))
        return false;
    self->*light_switch = !(self->*light_switch);
    click();
    return true;
}

void toggle_head_lamp(player& self)
{
    constexpr double pumpkin_priority = 25;
    // The lamp object itself is the state: as long as it lives, the lamp counts as on, and a
    // second call puts it out.
    if (self.torch_holder.living())
        return player_put_out_head_lamp(self);
    light_torch& lamp = create_as<light_torch>(kind_by_name("light_torch"), self.position());
    lamp.follow_id = self;
    lamp.light_id = item_headset_get_light_id(self.headset_now);
    self.torch_holder = lamp;
    // This sound comes on top of the click that the caller has already played.
    if (lamp.light_id == "hs_pumpkin")
        play_sound(sound_by_name("snd_headset_pumpkin"), pumpkin_priority);
}

// Returns the place of an attachment relative to the player's origin, with the weapon turned as it is now.
point mounting_offset(const player& self, const ref<record>& mods, key position)
{
    constexpr double underside_lift = 4;
    const item_id weapon = self.arma_now;
    const item_id handguard = loot_mod_cont_get(mods, handguard_position);
    // On a weapon with a handguard the attachment sits on that part, so its place is the
    // handguard's place plus the offset within it.
    const point mount = item_exists(handguard)
        ? item_weapon_pos_get_offset(weapon, handguard_position) + item_mod_get_handguard_offset(handguard, position)
        : item_weapon_pos_get_offset(weapon, position);
    // Counts from the sprite's origin, which is the grip and the point about which the weapon
    // turns.
    const point from_grip = mount - sprite_info(item_get_sprite_ingame(weapon)).origin;
    // y grows downwards, so the subtraction moves the last position up by 4 px.
    const double below = from_grip.y - (position == light_positions.back() ? underside_lift : 0);

    const bool mirrored = self.weapon_holder->image_xscale < 0;
    const double along = self.weapon_holder->image_angle + (mirrored ? 180 : 0);
    // For (12, 3) from the grip at angle 0 the result is (12, 3). Mirrored, `along` is 180 and the
    // second step goes to 270, which gives (-12, 3): the side changes, but below stays below.
    const point turned = step_towards(along, std::abs(from_grip.x)) + step_towards(along + (mirrored ? 90 : -90), below);
    // Scaled only now, because the offsets are in pixels of the unscaled sprite. The drop isn't
    // scaled, as it belongs to the player's body.
    return turned * weapon_scale(weapon) + point{0, weapon_drop};
}

// Brings the four records of one type of attachment up to date; `take` stores what is particular to the type.
template <typename Light, typename Take>
void refresh_lights_of(const player& self, int slot, std::array<Light, 4>& lights, std::string_view type, bool on, Take take)
{
    const bool in_hand = slot == self.weapon_slot_now;
    const ref<record> mods = player_loadout_get_mod_container(self, slot);
    const bool moddable = item_weapon_get_moddable(in_hand ? self.arma_now : player_loadout_get_item(self, slot));
    for (std::size_t i = 0; i < lights.size(); ++i) {
        Light& mounted = lights[i];
        // A weapon that can't be modded counts as having four empty positions, which also clears
        // records left by an earlier weapon in this slot.
        const item_id attachment = moddable ? loot_mod_cont_get(mods, light_positions[i]) : key(no_item);
        mounted.have = item_mod_get_type(attachment) == type;
        // A weapon on the back never shines, even with the general switch on.
        mounted.on = mounted.have && in_hand && on;
        mounted.icon = mounted.have ? item_get_sprite_inv(attachment) : sprite_id{};
        // Past this point only the weapon in hand is handled. For the other one, position and the
        // particulars from `take` keep their old values, so `have` and `icon` are all that is
        // current there.
        if (!mounted.have || !in_hand)
            continue;
        const point offset = mounting_offset(self, mods, light_positions[i]);
        mounted.x = offset.x;
        mounted.y = offset.y;
        take(mounted, attachment);
    }
}

// This includes the weapon on the player's back, because the gamepad's menu shows its lights.
template <typename Weapons, typename Take>
void refresh_lights(const player& self, Weapons& weapons, std::string_view type, bool on, Take take)
{
    // The slots index the container directly, so its entry 0 is left alone.
    for (const int slot : {1, 2})
        refresh_lights_of(self, slot, weapons[slot], type, on, take);
}

}

// A headset of another type is refused before the click, so the key makes no sound for it.
bool player_action_toggle_headset()
{
    player* const self = local_player();
    if (!self || !item_exists(self->headset_now))
        return false;
    const key type = item_headset_get_type(self->headset_now);
    if (type == "torch") {
        click();
        toggle_head_lamp(*self);
        return true;
    }
    if (type != "night_vision")
        return false;
    click();
    night_vision() = !night_vision();
    // Switching off gives the click alone.
    if (night_vision())
        play_sound(sound_by_name("snd_night_vision_on"), switch_priority);
    return true;
}

bool player_action_toggle_laser() { return toggle_weapon_light(&player::laser_on_general); }
bool player_action_toggle_torch() { return toggle_weapon_light(&player::torch_on_general); }

void player_update_weapon_laser(player& self)
{
    // Putting the weapon away turns the switch off for good: the next weapon starts with its laser
    // dark until the player toggles it.
    if (!item_exists(self.arma_now))
        self.laser_on_general = false;
    refresh_lights(self, self.laser_container_array, "laser", self.laser_on_general,
        [](class_laser& laser, item_id attachment) { laser.color = item_mod_get_laser_color(attachment); });
}

void player_update_weapon_torch(player& self)
{
    if (!item_exists(self.arma_now))
        self.torch_on_general = false;
    // `arms_holder` darkens the torch without touching the switch, so the light returns by itself
    // afterwards.
    refresh_lights(self, self.torch_container_array, "torch", self.torch_on_general && !self.arms_holder,
        [](class_torch& torch, item_id attachment) { torch.mod_id = attachment; });
}

bool player_position_laser(player& self)
{
    // With empty hands the last muzzle point stays.
    if (item_exists(self.arma_now)) {
        const point muzzle = muzzle_point(self, self.arma_now, self.weapon_pointing_direction);
        self.laser_startx = muzzle.x;
        self.laser_starty = muzzle.y;
    }
    return true;
}

std::optional<laser_ray> laser_ray_of(const player& self, int attachment)
{
    constexpr double reach = 420, into_obstacle = 2;
    const class_laser& laser = self.laser_container_array[self.weapon_slot_now][attachment];
    if (!laser.on)
        return std::nullopt;
    // The sprite's angle contains the kick of a shot, so the ray jumps along with the weapon. The
    // 180 degrees undo the mirroring.
    const double heading = self.weapon_holder->image_angle + (self.faces_left() ? 180 : 0);
    const point start = self.position() + point{laser.x, laser.y};
    // If the light sits inside a wall, the ray has no length. Otherwise it could come out on the
    // other side.
    if (at_point(start, family::solid))
        return laser_ray{start, start, laser.color};
    hit_list obstacles;
    hits_on_segment(start, start + step_towards(heading, reach), {family::solid, family::npc_parent}, obstacles);
    // Relies on the nearest hit being the first in the list. An obstacle at 100 px gives a ray of
    // 102, which ends slightly inside it, and a free path gives the full 420.
    const double length = obstacles.empty() ? reach : obstacles.front().distance + into_obstacle;
    return laser_ray{start, start + step_towards(heading, length), laser.color};
}

void draw_laser(const player& self, int attachment)
{
    if (const std::optional<laser_ray> ray = laser_ray_of(self, attachment)) {
        const draw_scope scope;
        drawing().colour = ray->tint;
        draw_line(ray->start, ray->end, 0.5);
    }
}
