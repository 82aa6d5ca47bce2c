#pragma once
// The sparks, blood and sounds of bullets, and the numbers of the shooting range. Nothing here has an
// effect on the game's rules.

#include "engine/audio/audio.h"
#include "engine/world/instance.h"

#include <string>

class bullet;

void spray_blood(const bullet& self);
void sound_bullet_hit_flesh(const bullet& self);
void play_ricochet(point place, falloff reach, double priority, double gain = 1, double pitch = 1);

void show_bullet_damage(const instance& victim, double damage, double pass_percent);  // in the shooting range only
// In the shooting range, and everywhere for developers.
void show_glance(const bullet& self, bool glances, double hit_angle, double limit);

// Sparks on a wall.
class bullet_hit_wall : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;

    double impact_direction = 0;
};

class bullet_impact_sound : public instance {
public:
    void on_create() override { set_timer(0, 1); }
    void on_timer(int) override;

    asset_id sound_impact = no_asset(asset_category::sound);
};

// A number that rises above a dummy.
class damage_bullet : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
    void on_step() override { move_by(0, -1); }
    void on_draw() const override;

    std::string text;
    double dmg = 0;
    bool round_value = false;
};

// A mark where a bullet hit.
class bullet_collision_debug2 : public instance {
public:
    void on_create() override;
    void on_timer(int) override { destroy(id()); }
    void on_step() override;
};

// A label beside the mark, which says whether the hit glanced.
class bullet_collision_debug : public bullet_collision_debug2 {
public:
    void on_create() override;
    void on_step() override;
    void on_draw() const override;

    bool glance = false;
};
