// How the ordinary player notices enemies, fights them and treats wounds.

#include "core/find.h"
#include "ordinary_player.h"

#include "ai/core/ai_human.h"
#include "ai/core/ai_signals.h"
#include "combat/bullets/glance.h"
#include "combat/weapons/grenade.h"
#include "engine/space/collision.h"
#include "engine/world/camera.h"
#include "game_ui/aim_cursor.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "player/line_of_sight.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/families.h"

#include <algorithm>

namespace {

// Frames.
constexpr int reaction_time = 24, between_clicks = 16, burst = 18, between_bursts = 14, watch_time = 90, patience = 1500;
// Pixels. The hand is off by up to the least error, and by more the farther the target is.
constexpr double least_aim_error = 4, aim_error_a_pixel = 0.05, earshot = 300, steps_are_heard = 56, beast_too_near = 48;
constexpr double grenade_margin = 12;
constexpr double worth_a_shot = 0.7;  // of the weapon's full effect

bool is_hostile(const npc& other)
{
    return other.hp > 0 && other.can_be_damaged && get_relation(other.faction, factions::player) == relation::hostile;
}

bool is_human(const npc& other) { return other.is_a(family::npc_human_parent); }

// Armed people keep the one they are after in their AI, beasts in `target`.
bool is_after_the_player(const npc& other)
{
    const instance_id prey = ai_human_migrated(other) ? ai_human_contact(other).target : other.target.id();
    return prey == player_get_local();
}

bool can_step(point way)
{
    const player& me = *local_player();
    constexpr double stride = 4;
    const double length = distance({}, way);
    for (double gone = stride; gone <= length; gone += stride)
        if (overlap_at(me, me.position() + way * (gone / length), {family::solid, family::solid_can_see}))
            return false;
    return true;
}

// A grenade is heard as it lands. Mines are not noticed.
const grenade* grenade_close_by()
{
    const point here = local_player()->position();
    for (const instance& found : each(family::grenade_parent))
        if (const auto& thrown = dynamic_cast<const grenade&>(found); thrown.throw_type != grenade_throw_no_move
            && thrown.detonation_type == grenade_detonation_explosion && thrown.fuse_time_now >= 2 * reaction_time
            && distance(here, thrown.position()) <= thrown.radius_min_damage + 2 * grenade_margin
            && !blocked(here, thrown.position(), family::solid))
            return &thrown;
    return nullptr;
}

// The shortest straight dash to where the enemy has no line of fire; no way at all when already there, or without such a place.
point dash_to_cover(point enemy)
{
    const point here = local_player()->position();
    if (blocked(enemy, here, family::solid))
        return {};
    for (const double length : {12, 24, 40})
        for (int angle = 0; angle < 360; angle += 45)
            if (const point way = step_towards(angle, length); blocked(enemy, here + way, family::solid) && can_step(way))
                return way;
    return {};
}

}

loot gun_in_hand() { return player_loadout_get_loot(*local_player(), local_player()->weapon_slot_now); }

double cartridges_left()
{
    const loot gun = gun_in_hand();
    return gun ? gun.ammo_quantity() + inventory_get_total_of_item(gun.ammo_id()) : 0;
}

loot remedy_against(bool bleeding)
{
    constexpr double real_help = 30;
    for (const value& entry : inventory_get_items()->items)
        if (const loot stack(entry); stack.quantity() > 0 && item_fits_category(stack.item(), "medication")
            && (bleeding ? item_med_get_bleed(stack.item()) != 0 : item_med_get_hp(stack.item()) >= real_help))
            return stack;
    return {};
}

bool ordinary_player::see_to_dangers()
{
    if (!is_in_raid() || local_player()->state != player_state::move)
        return false;
    if (const grenade* const thrown = grenade_close_by()) {
        run_from(*thrown);
        return true;
    }
    if (const npc* const enemy = enemy_in_sight()) {
        fight(*enemy);
        return true;
    }
    pull_trigger(false);
    frames_in_sight_ = std::max(0, frames_in_sight_ - 1);
    if (const npc* const noisy = enemy_heard()) {
        watched_ = noisy->position();
        watch_until_ = frame_number() + watch_time;
    }
    if (see_to_weapon(false))
        return true;
    if (frame_number() >= watch_until_) {
        frames_listening_ = 0;
        return treat_wounds();
    }
    // An enemy that is only heard holds nobody up for long.
    if (++frames_listening_ > 3 * watch_time) {
        watch_until_ = 0;
        deaf_until_ = frame_number() + 2 * watch_time;
    }
    steer({});
    aim(watched_);
    next_frame();
    return true;
}

bool ordinary_player::is_alarmed() const { return grenade_close_by() || enemy_heard(); }

// Out of its reach, to wait there.
void ordinary_player::run_from(const grenade& thrown)
{
    constexpr double stride = 16;
    const point here = local_player()->position();
    point way;
    if (distance(here, thrown.position()) < thrown.radius_min_damage + grenade_margin)
        for (const double turn : {135, -135, 90, -90, 45, -45, 0})  // the last that is free wins
            if (const point tried = step_towards(direction(thrown.position(), here) + turn, stride); can_step(tried))
                way = tried;
    pull_trigger(false);
    steer(way, true);
    next_frame();
}

// On the screen and in the field of view: the one that is being fought, or else the nearest. Whatever is out of range, or a
// beast, is left alone until it attacks.
const npc* ordinary_player::enemy_in_sight() const
{
    if (cartridges_left() <= 0)
        return nullptr;
    const loot gun = gun_in_hand();
    const point eye = local_player()->position();
    const npc* found = nullptr;
    for (const npc& other : each_npc()) {
        const double away = distance(eye, other.position());
        if (!camera_view().contains(other.position()) || !is_hostile(other) || !player_line_of_sight(other.position()))
            continue;
        const bool is_given_up = away > steps_are_heard && contains(passed_over_, other.id());
        const bool in_range = glance_effective_range(gun.ammo_id(), gun.item(), away) >= worth_a_shot;
        if (is_given_up || !(is_after_the_player(other) || (is_human(other) && in_range)))
            continue;
        if (other.id() == opponent_ && in_range)
            return &other;
        if (!found || away < distance(eye, found->position()))
            found = &other;
    }
    return found;
}

// A shot at the player, or steps close by.
const npc* ordinary_player::enemy_heard() const
{
    if (frame_number() < deaf_until_ || cartridges_left() <= 0)
        return nullptr;
    const point ear = local_player()->position();
    for (const npc& other : each_npc())
        if (is_after_the_player(other) && is_hostile(other)
            && distance(ear, other.position()) < (other.shooting ? earshot : steps_are_heard))
            return &other;
    return nullptr;
}

void ordinary_player::fight(const npc& enemy)
{
    if (std::exchange(opponent_, enemy.id()) != enemy.id()) {
        frames_on_opponent_ = 0;
        frames_in_sight_ = std::min(frames_in_sight_, reaction_time / 2);
    }
    if (++frames_on_opponent_ == patience)
        passed_over_.push_back(enemy.id());
    watched_ = enemy.position();
    watch_until_ = frame_number() + watch_time;
    frames_listening_ = 0;
    if (frames_in_sight_ < reaction_time) {
        ++frames_in_sight_;
        pull_trigger(false);
        steer({});
        return next_frame();
    }
    if (gun_in_hand().ammo_quantity() <= 0 || gun_in_hand().jammed()) {
        pull_trigger(false);
        if (see_to_weapon(true))
            return;
    }
    const double away = distance(local_player()->position(), enemy.position());
    const bool in_range =
        away < steps_are_heard || glance_effective_range(gun_in_hand().ammo_id(), gun_in_hand().item(), away) >= worth_a_shot;
    steer(footwork(enemy, in_range));
    aim(enemy.position() + aim_error_);
    work_the_trigger(enemy, in_range);
    const loot gun = gun_in_hand();
    const double loaded = gun.ammo_quantity();
    next_frame();
    if (gun.ammo_quantity() < loaded)
        outing_.costs += item_get_value(gun.ammo_id());
}

// Clicks, or short bursts from an automatic weapon. Each is aimed a little wrong in its own way.
void ordinary_player::work_the_trigger(const npc& enemy, bool in_range)
{
    const player& me = *local_player();
    const std::uint64_t now = frame_number();
    if (now >= next_pull_ && in_range && !me.reloading && !me.shooting && is_aimed_at(enemy.position() + aim_error_)) {
        const bool is_automatic = gun_in_hand().weapon_fire_mode() == "automatic";
        release_at_ = now + (is_automatic ? burst : 1);
        next_pull_ = now + (is_automatic ? burst + between_bursts : between_clicks);
        const double most = least_aim_error + aim_error_a_pixel * distance(me.position(), enemy.position());
        const double angle = nerves_.real(360);
        aim_error_ = step_towards(angle, nerves_.real(most));
    }
    pull_trigger(now < release_at_);
}

// Away from teeth, behind something for a reload, closer with a short gun, and else from side to side.
point ordinary_player::footwork(const npc& enemy, bool in_range)
{
    constexpr double step_length = 12;
    constexpr int frames_a_sidestep = 40;
    const player& me = *local_player();
    const double bearing = direction(me.position(), enemy.position());
    if (!is_human(enemy) && (me.reloading || distance(me.position(), enemy.position()) < beast_too_near))
        return step_towards(bearing + 180, step_length);
    if (me.reloading)
        return dash_to_cover(enemy.position());
    if (!in_range)
        return step_towards(bearing, step_length);
    if (frames_on_opponent_ % frames_a_sidestep == 0)
        sidestep_ = step_towards(bearing + 90, step_length * double(nerves_.whole(-1, 1)));
    return sidestep_;
}

// Nobody can run or fight with full hands. The trigger frees them, and what is left of the medicine is lost.
void ordinary_player::drop_medicine()
{
    for (bool down = true; !raid_is_over() && local_player()->arms_holder; down = !down) {
        pull_trigger(down);
        next_frame();
    }
    pull_trigger(false);
}

bool ordinary_player::treat_wounds()
{
    constexpr double worth_a_medkit = 40;
    constexpr int frames_between_tries = 30;
    const player& me = *local_player();
    if (frame_number() < next_treatment_ || me.arms_holder || me.reloading)
        return false;
    loot remedy = me.bleed > 0 ? remedy_against(true) : loot();
    if (!remedy && me.hp < me.hp_max - worth_a_medkit)
        remedy = remedy_against(false);
    if (!remedy)
        return false;
    steer({});
    const double price = item_get_value(remedy.item());
    tap(input_action::inventory);
    step(2);
    if (!raid_is_over() && element_of(remedy) && use(remedy))
        outing_.costs += price;
    close_inventory();
    while (!raid_is_over() && local_player()->arms_holder && !enemy_in_sight() && !grenade_close_by())
        next_frame();
    drop_medicine();
    next_treatment_ = frame_number() + frames_between_tries;
    return true;
}
