#pragma once
// Rain, snow and fog around the view. The particles of a new weather come in slowly while the old ones leave.

#include "engine/world/instance.h"
#include "environment/weather/weather_data.h"

#include <vector>

struct weather_particle_record {
    particle_slot part_enum_id;
    falling way;
    double amount_now = 0, chance_now = 0;        // what the present weather asks for
    double amount_before = 0, chance_before = 0;  // that of the hour before
    double amount_to_create = 0, chance_to_create = 0;
};
const std::vector<weather_particle_record>& weather_particle();

void gamedata_weather_particle_array();    // a fresh record for every slot that any weather uses
void weather_particle_array_clear();       // nothing falls until the next transition
void weather_particles_begin_hour();       // what falls now becomes what fell before
void weather_add_particle();               // the present weather's amounts become the goal
void weather_particle_array_controller();  // moves the amounts one frame nearer to the goal

// Gives the room its particle registry, and emits what belongs to the surroundings rather than to one object.
class particles_controller : public instance {
public:
    void on_create() override { particle_registry_create(); }
    void on_step() override;
};
