#pragma once
// The functions that other folders need for anomalies. A field of them begins as a generator, such as
// `anomaly_fire_generator_small`; a single patch is an `anomaly_fire`, `anomaly_gas` or `anomaly_electric`.

#include "engine/world/instance.h"

class player;

// False for the dead and behind the result screen, where the cause of death and the armour must stay as they are.
bool hazards_can_touch(const player& who);
void anomaly_damage(double amount);  // hurts the local player; armour lessens the damage and wears

// Called in every frame. It ends the hiss of gas after the last contact, even when the gas is gone by then or asleep.
void anomaly_hiss_step();

// True when there is fire or gas, by its bounding box. Electricity doesn't count, as the AI ignores it.
bool anomaly_hazard_at_point(point p);
bool anomaly_hazard_near_point(point p, double radius);
bool anomaly_hazard_on_line(point from, point to);

// Called after the path grid was filled anew, so that the patches of fire and gas block their cells again.
void anomaly_grid_block_all();

// Creates a patch at that place, without the tests by which a map moves or removes its scenery. With `life_frames` it ends by
// itself, as the gas of a chemical grenade does.
instance& create_anomaly_emitter(kind_id kind, point place, int life_frames = 0);

instance* anomaly_suited_for_quest(kind_id generator);  // null when the quest has to create a field
