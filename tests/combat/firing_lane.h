#pragma once
// An open field of 640 x 208 px with a wall at its far end, and a player who is ready to fire along it.

#include "combat/bullets/bullet.h"
#include "core/random.h"
#include "engine/input/input_feed.h"
#include "engine/world/frame.h"
#include "game_ui/aim_cursor.h"
#include "gunnery.h"
#include "items/weapons.h"
#include "player/player.h"
#include "scene.h"
#include "world/families.h"

#include <doctest/doctest.h>

struct firing_lane : scene {
    firing_lane() : scene(field()) { get_ready(); }
    void get_ready()
    {
        set_drawing(false);
        empty_inventory();
        step(31);
        aim_at(ahead(100));
    }
    ~firing_lane() { set_drawing(true); }

    static std::string field()
    {
        std::string map;
        for (int row = 0; row < 13; ++row)
            map += std::string(row == 6 ? "....P" : ".....") + std::string(34, '.') + "#\n";
        return map;
    }

    player& self() const { return *local_player(); }
    point ahead(double pixels) const { return place('P') + point{pixels, 0}; }
    void trigger(bool down) { feed_button(buttons::left, down); }
    void tap_trigger()
    {
        trigger(true);
        step();
        trigger(false);
    }
    int shots() const { return self().shell_shot_count; }
    bool bullets_land()
    {
        return until([] { return !exists(family::bullet_parent); }, 100);
    }
    // Until the step in which it is true, which counts.
    int frames_until(const std::function<bool()>& done)
    {
        int frames = 0;
        for (; !done() && frames < 5000; ++frames)
            step();
        return frames;
    }
};

// Straight at the target's centre, and aimed there.
inline bullet& shoot_at(const instance& shooter, const instance& target, double damage, double penetration = 0)
{
    const point centre = target.position() + point{0, 2};
    bullet& fired = bullet_create(bullet_kind::regular, shooter.position(), direction(shooter.position(), centre), 20, damage,
        shooter, faction_of(shooter));
    fired.weapon_used = "akm";
    fired.ammo_id_used = item_weapon_get_ammo("akm");
    fired.penetration = penetration;
    fired.fin_x = target.x();
    fired.fin_y = target.y();
    return fired;
}
