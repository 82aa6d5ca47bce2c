/*
 * Keeps the player alive in a raid by one small decision at a time: first the weapon, then the
 * nearest enemy, and wounds only when no enemy is near. see_to_dangers gives true when it has
 * spent frames on one of these, so positions read before the call may be stale, and false when
 * nothing needed doing. Between calls it remembers the present opponent and how long it has been
 * fought, the enemies given up on, and when the next treatment may begin.
 */
#include "autopilot.h"

#include "core/find.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "engine/world/frame.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/families.h"

namespace {

loot weapon_in_hand() { return player_loadout_get_loot(*local_player(), local_player()->weapon_slot_now); }
double spare_rounds(const loot& weapon) { return inventory_get_total_of_item(weapon.ammo_id()); }

// Takes the first stack that helps, in the order of the inventory, not the best one. At 60 of 100
// health without bleeding nothing fits, and the empty loot means no treatment.
loot remedy_for(const player& patient)
{
    constexpr double badly_hurt = 0.5;
    for (const value& entry : inventory_get_items()->items) {
        const loot stack(entry);
        if (stack.quantity() <= 0 || !item_fits_category(stack.item(), "medication"))
            continue;
        if (patient.bleed > 0 && item_med_get_bleed(stack.item()) != 0)
            return stack;
        if (patient.hp < patient.hp_max * badly_hurt && item_med_get_hp(stack.item()) > 0)
            return stack;
    }
    return {};
}

}

bool autopilot::see_to_dangers()
{
    if (!is_in_raid() || local_player()->state != player_state::move)
        return false;
    const npc* const enemy = nearest_threat();
    if (see_to_weapon(enemy))
        return true;
    if (!enemy)
        return see_to_wounds();
    fire_at(*enemy);
    return true;
}

// What can be seen and fought. Without rounds there is nothing but to walk on.
const npc* autopilot::nearest_threat() const
{
    const loot weapon = weapon_in_hand();
    if (!weapon || weapon.ammo_quantity() + spare_rounds(weapon) <= 0)
        return nullptr;
    const point eye = local_player()->position();
    // Starts as the farthest distance that counts and then shrinks to the nearest enemy found, so
    // an enemy at exactly 130 is left out.
    double nearest = 130;
    const npc* found = nullptr;
    for (const npc& other : each_npc()) {
        const double away = distance(eye, other.position());
        if (away >= nearest || other.hp <= 0 || !other.can_be_damaged || contains(passed_over_, other.id()))
            continue;
        const bool is_after_us = other.target.active() == local_player() || other.is_a(family::npc_human_parent);
        if (is_after_us && get_relation(other.faction, factions::player) == relation::hostile
            && camera_view().contains(other.position()) && !blocked(eye, other.position(), family::solid)) {
            nearest = away;
            found = &other;
        }
    }
    return found;
}

void autopilot::fire_at(const npc& enemy)
{
    constexpr int frames_between_pulls = 16, frames_of_patience = 1200;
    if (std::exchange(opponent_, enemy.id()) != enemy.id())
        frames_on_opponent_ = 0;
    // The count starts again only when the opponent changes. On frame 1201 against the same one
    // its id is passed over, and nearest_threat no longer names it.
    if (++frames_on_opponent_ > frames_of_patience)
        passed_over_.push_back(enemy.id());

    steer({});
    aim(enemy.position());
    const loot weapon = weapon_in_hand();
    const double loaded = weapon.ammo_quantity();
    pull_trigger(is_aimed_at(enemy.position()) && !local_player()->reloading && frames_on_opponent_ % frames_between_pulls == 0);
    next_frame();
    // Letting go after one frame makes each shot a pull of its own, at most one in 16 frames.
    pull_trigger(false);
    report_.shots += weapon.ammo_quantity() < loaded;
}

bool autopilot::see_to_weapon(bool in_a_fight)
{
    const player& me = *local_player();
    const loot weapon = weapon_in_hand();
    if (!weapon || me.reloading || me.arms_holder || me.switching_weapon)
        return false;
    // With a magazine of 30, 14 loaded rounds call for a reload between fights and 15 do not. In a
    // fight only an empty magazine does.
    const double enough = in_a_fight ? 1 : player_loadout_get_magazine_size(me, me.weapon_slot_now) / 2;
    const bool needs_rounds = weapon.ammo_quantity() < enough && spare_rounds(weapon) > 0;
    if (!weapon.jammed() && !needs_rounds)
        return false;
    steer({});
    report_.reloads += !weapon.jammed();
    tap(weapon.jammed() ? input_action::fix_jam : input_action::reload);
    next_frame();
    return true;
}

bool autopilot::see_to_wounds()
{
    constexpr int frames_to_take_effect = 600;
    const loot remedy = frame_number() >= next_treatment_ && !orders_.doomed ? remedy_for(*local_player()) : loot();
    if (!remedy || local_player()->arms_holder)
        return false;
    steer({});
    tap(input_action::inventory);
    step(2);
    // The stack must have an element on the open screen before it can be used; otherwise no
    // treatment is counted.
    report_.treatments += element_of(remedy) && use(remedy);
    close_inventory();
    while (!raid_is_over() && local_player()->arms_holder && !nearest_threat())
        next_frame();
    // Set even if the use failed, so that the inventory is not opened again on every frame.
    next_treatment_ = frame_number() + frames_to_take_effect;
    return true;
}
