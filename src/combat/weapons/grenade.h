#pragma once
// Grenades and mines.
//
//     grenade& thrown = grenade_create(item, position, direction, distance, speed);
//     thrown.thrown_by_player = true;

#include "engine/audio/audio.h"
#include "engine/world/instance.h"
#include "items/item_id.h"

#include <vector>

inline const key grenade_throw_bounce("GRENADE_throw_bounce"), grenade_throw_no_bounce("GRENADE_throw_no_bounce"),
    grenade_throw_no_move("GRENADE_throw_no_move");
inline const key grenade_detonation_explosion("GRENADE_detonation_explosion"),
    grenade_detonation_flash("GRENADE_detonation_flash"), grenade_detonation_smoke("GRENADE_detonation_smoke");

class grenade : public instance {
public:
    static void list_fields(field_table& fields);

    void on_create() override;
    void on_timer(int) override;
    void on_step() override;
    void on_draw() const override;

    void take_item(item_id item);  // takes over the item's numbers and sprite
    double lob_height() const;     // px above the ground

    item_id grenade_id = no_item;
    double throw_min = 0, throw_max = 0;  // px
    double fuse_time = 0, detonation_duration = 0;
    key throw_type, detonation_type;
    double damage_max = 0, damage_min = 0;
    double radius_max_damage = 0, radius_min_damage = 0;
    double throw_direction = 0, throw_speed = 0;
    double detonation_point = 1;  // length of the flight in px

    key faction;  // of the NPC that threw it
    bool thrown_by_player = false;
    double fuse_time_now = 0, detonation_duration_now = 0;
    double hspd = 0, vspd = 0, distance_travelled = 0;
    bool explode = false, can_explode = false, detonation_done = false;
    double scale_now = 1;  // 1 on the ground, 2 at the top of the flight

private:
    void sound_landing();
    void fly();
    bool meet_obstacle(point axis, double& along, double& across);  // bounces off walls; true over a low prop
    void run_fuse();
    void detonate();

    bool launched_ = false, audio_played = false;
    double direction_image_angle = 1;  // 1 or -1: the way in which it spins
    double spin_ = 0;                  // of the sprite alone: a turning mask would catch in walls
};

// Sets off the grenades outside the active area at once, while the people around them are still awake. Mines stay.
void grenades_go_off_outside(const rectangle& active_area);

class grenade_mine_pmn : public grenade {
public:
    void on_create() override;
};

// The grenade flies `distance` px, within the limits of its item.
grenade& grenade_create(item_id item, point from, double direction, double distance, double throw_speed);

bool grenade_flies_over(const instance& solid);  // true for a low one

struct grenade_target {
    double distance;
    instance* id;
    bool is_player;
};
// Returns those who are nearer than the radius and not behind a solid: NPCs first, the local player last.
std::vector<grenade_target> grenade_get_instances(const grenade& self, double radius);
