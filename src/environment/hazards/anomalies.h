#pragma once
// What the rest of the game asks of anomalies. Fields of them are made by creating a generator; a single patch by creating
// `anomaly_fire`, `anomaly_gas` or `anomaly_electric`.

#include "engine/world/instance.h"

class player;

// False for the dead and behind the result screen, where the cause of death and the armour must stay as they are.
bool hazards_can_touch(const player& who);
void anomaly_damage(double amount);  // to the local player, through the armour, which wears

// In every frame: the hiss of gas ends with the last contact, even when the cloud is gone by then or asleep.
void anomaly_hiss_step();

// Fire and gas, by their bounding boxes. Electricity is no hazard to the AI.
bool anomaly_hazard_at_point(point p);
bool anomaly_hazard_near_point(point p, double radius);
bool anomaly_hazard_on_line(point from, point to);

// After the path grid was filled anew: the patches of fire and gas block their cells again.
void anomaly_grid_block_all();

// A patch that the map doesn't move or remove. With `life_frames` it ends by itself, as a chemical grenade's gas does.
instance& create_anomaly_emitter(kind_id kind, point place, int life_frames = 0);

instance* anomaly_suited_for_quest(kind_id generator);  // null: the quest needs a field of its own
