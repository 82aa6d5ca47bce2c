#pragma once
// Bullets and the projectiles of monsters. Each frame one sweeps the whole segment that it is about to fly.
//
//     bullet& spit = bullet_create(bullet_kind::ghoul, from, direction, speed, damage, *this, faction);

#include "engine/world/instance.h"
#include "items/item_id.h"

#include <optional>
#include <string>
#include <vector>

namespace bullet_kind {
inline constinit kind_ref regular{"bullet_regular"}, shotgun{"bullet_shotgun"}, ghoul{"bullet_ghoul"},
    wraith_fire{"bullet_wraith_fire"}, crystal_violet{"bullet_crystal_violet"};
}

class bullet : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_step() override;

    void aim(double new_direction, double speed);
    point start() const { return {start_x, start_y}; }

    double damage = 0, penetration = 0;
    double hspd = 0, vspd = 0;
    double direction = 0;  // where its sprite points; it flies by `hspd` and `vspd`
    double timer = 0;      // length of the streak, 0 to 5
    handle<> target;       // whom a crystal follows
    handle<> shooter_id;
    key shooter_faction;
    key npc_id;  // of an NPC shooter, else "dummy"
    std::string shooter_npc_name;
    item_id weapon_used = no_item, ammo_id_used = no_item;
    int n_bullet = 1;     // pellets in its shot
    bool scoped = false;  // began on the NPC under the scope point
    bool silenced = false;
    double fin_x = 0, fin_y = 0;                       // the cursor when it was fired
    double start_x = 0, start_y = 0;                   // the muzzle
    bool ignore_glance = false, ignore_armor = false;  // when it hits the player
    int number_of_kills = 0;
    double skill_improvised_sniper_range_max_multiplier = 1;

    struct watched_enemy {
        instance_id id;
        double frames;  // for which the cursor had rested on it
    };
    std::vector<watched_enemy> enemies_under_cursor;

protected:
    void tire_as_pellet();  // a player's pellets lose most of their damage after a short way

    int age_ = 0;       // steps begun
    int lifetime_ = 0;  // in steps
};

class bullet_regular : public bullet {
public:
    void on_create() override;
    void on_step() override;
    void on_draw() const override;

private:
    void whiz_past_player();

    bool audio_near_created = false;
};

class bullet_shotgun : public bullet {
public:
    void on_step() override;
};

class bullet_ghoul : public bullet {
public:
    void on_create() override;
    void on_step() override;
};

class bullet_wraith_fire : public bullet {
public:
    void on_step() override;
};

class bullet_crystal_violet : public bullet {
public:
    void on_create() override;
    void on_step() override;
};

bullet& bullet_create(
    kind_id kind, point from, double direction, double speed, double damage, const instance& shooter, key faction);

// Returns the point where a bullet begins. That is the muzzle or, when a player holds it into a wall or
// an NPC, the last free point before that.
point bullet_find_spawn_location(const instance& shooter, point muzzle);
// Halves the segment until the first contact is known to less than `precision` px, and returns the
// point before it. None when the segment is that short already.
std::optional<point> segment_contact_point(point from, point to, kind_id kind, double precision);
void bullet_spawn_add_data(bullet& fired);  // notes the enemies under the cursor, for a skill
