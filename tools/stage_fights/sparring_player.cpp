/*
 * Plays the player's part in a fight by feeding keys, the cursor and the mouse button. play runs
 * before each game step: it lets go of what the last frame pressed, restores the player's health,
 * walks on along the current way and then deals with the nearest enemy. From time to time
 * choose_next_move picks a new way or something else to do, depending on the style.
 */
#include "sparring_player.h"

#include "combat/weapons/grenade.h"
#include "engine/input/input_feed.h"
#include "engine/space/collision.h"
#include "game_ui/aim_cursor.h"
#include "gunnery.h"
#include "inventory/inventory.h"
#include "player/item_use.h"
#include "player/loadout.h"
#include "player/local_player.h"
#include "player/player.h"
#include "world/families.h"

namespace {

constexpr std::string_view gun = "ak_74u_1", remedy = "bandage";
constexpr double reach_px = 220;

loot gun_in_hand(player& self) { return player_loadout_get_loot(self, self.weapon_slot_now); }

// The axes are judged separately, so a way of 40, -5 presses D and W together. An empty way
// releases the four keys.
void steer(point way)
{
    constexpr double slack = 0.65;
    feed_key('D', way.x > slack);
    feed_key('A', way.x < -slack);
    feed_key('S', way.y > slack);
    feed_key('W', way.y < -slack);
}

void let_go()
{
    steer({});
    feed_key('R', false);
    feed_button(buttons::left, false);
}

// One in sight comes before a nearer one that isn't.
const npc* nearest_enemy(point eye)
{
    const npc* found = nullptr;
    double least = std::numeric_limits<double>::infinity();
    for (const npc& other : each_npc()) {
        // Being out of sight costs as much as the reach: a hidden enemy at 50 px costs 270 and
        // loses to a visible one at 200 px. So one that can be shot at is preferred to a hidden
        // one.
        const double cost = distance(eye, other.position()) + (blocked(eye, other.position(), family::solid) ? reach_px : 0);
        if (cost < least) {
            least = cost;
            found = &other;
        }
    }
    return found;
}

// The bandage is added first, so that the search has one to find.
void dress_wounds()
{
    inventory_add_item(remedy, 1);
    for (const value& entry : inventory_get_items()->items)
        if (const loot stack(entry); stack.item() == remedy && stack.quantity() > 0) {
            player_use_item(stack);
            return;
        }
}

// It wavers between hurt and badly hurt, which is what hunters look for.
void keep_alive(player& self)
{
    self.wound = 0;
    self.radiation_accumulata = 0;
    self.hp = std::max(self.hp, 30.0);
    self.bleed = std::min(self.bleed, 1.0);
}

}

sparring_player::sparring_player(sparring_style style, std::uint32_t seed)
    : style_(style), rng_(ai_profile_rng(seed * 7919.0 + 1))
{
    empty_inventory();
    inventory_add_item(arm_player(gun).ammo_id(), 300);
    local_player()->hp = local_player()->hp_max_total;
}

sparring_player::~sparring_player() { let_go(); }

void sparring_player::shoot_at(const player& self, const npc& enemy)
{
    constexpr int frames_between_pulls = 20;
    constexpr double wobble_px = 22;
    if (frame_ % frames_between_pulls != 0 || self.arms_holder || self.reloading)
        return;
    move_cursor_room(enemy.position() + step_towards(ai_random_range(rng_, 0, 360), ai_random_range(rng_, 0, wobble_px)));
    feed_button(buttons::left, true);
}

// Tries nearer places first: with farthest at 240 they lie 60, 63 and so on up to 237 px away. The
// place has to be hidden from the enemy or in its sight, as to_hide says. Waypoint 0 is skipped as
// the start, and a failure clears the way, so the player stops.
bool sparring_player::set_out(const player& self, const npc& enemy, bool to_hide, double farthest)
{
    constexpr int tries = 60;
    for (int i = 0; i < tries; ++i) {
        const double way = mix(farthest / 4, farthest, static_cast<double>(i) / tries);
        const point place = self.position() + step_towards(ai_random_range(rng_, 0, 360), way);
        if (blocked(place, enemy.position(), family::solid) == to_hide && room_path_grid()->search(self.position(), place, way_)
            && way_.length() < 1.5 * farthest) {
            waypoint_ = 1;
            return true;
        }
    }
    way_.clear();
    return false;
}

void sparring_player::choose_next_move(const player& self, const npc& enemy)
{
    constexpr double heal_chance = 0.3, flash_chance = 0.12, early_reload_chance = 0.3;
    next_move_ = frame_ + static_cast<int>(ai_random_range(rng_, 120, 360));
    if (style_ == sparring_style::slips_away) {
        hides_ = set_out(self, enemy, true, 240);
        next_move_ += hides_ ? 1200 : 0;
        return;
    }
    // hides_ turns over only if a place was found, so a failed try is repeated with the same aim.
    if (style_ == sparring_style::ducks && set_out(self, enemy, !hides_, 96))
        hides_ = !hides_;
    if (self.arms_holder || self.reloading)
        return;
    // At most one of these happens. For a hurt player the chances are 0.12 for the flash, 0.88 *
    // 0.3 or about 0.26 for healing, and about 0.18 for the reload.
    if (ai_random_chance(rng_, flash_chance))
        grenade_create("grenade_flash", self.position(), direction(enemy.position(), self.position()), 0, 3);
    else if (self.hp < self.hp_max && ai_random_chance(rng_, heal_chance))
        dress_wounds();
    else if (ai_random_chance(rng_, early_reload_chance))
        feed_key('R', true);
}

void sparring_player::walk(const player& self)
{
    constexpr double there_px = 3;
    while (waypoint_ < way_.count() && distance(self.position(), way_.at(waypoint_)) < there_px)
        ++waypoint_;
    if (waypoint_ < way_.count())
        steer(way_.at(waypoint_) - self.position());
}

void sparring_player::play()
{
    player& self = *local_player();
    ++frame_;
    let_go();
    keep_alive(self);
    walk(self);
    const npc* const enemy = nearest_enemy(self.position());
    if (!enemy)
        return;
    if (frame_ >= next_move_)
        choose_next_move(self, *enemy);

    const loot weapon = gun_in_hand(self);
    weapon.set_jammed(false);
    // R goes down in even frames and up in odd ones, so the game gets a fresh press until there is
    // ammunition again.
    if (weapon.ammo_quantity() <= 0)
        feed_key('R', frame_ % 2 == 0);
    else if (distance(self.position(), enemy->position()) < reach_px
        && !blocked(self.position(), enemy->position(), family::solid))
        shoot_at(self, *enemy);
}
