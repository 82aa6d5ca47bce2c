/*
 * Answers for hazards, radiation, fog of war, emission and wind without simulating them. Queries
 * return zero, false, null or a default object, while the commands without a result go through
 * not_built.
 */
#include "core/lifetime.h"
#include "environment/hazards/anomalies.h"
#include "environment/hazards/radiation.h"
#include "environment/light/fog_of_war.h"
#include "environment/weather/emission.h"
#include "environment/weather/weather_runtime.h"

namespace {

// Three functions below return references, so these objects must outlive the call, which a local
// couldn't.
room_state<emission_state> blowout;
room_state<view_cone> cone;
room_state<weather_wind> wind;

void not_built() { NOT_BUILT("the dangers of the zone"); }

}

void anomaly_damage(double) { not_built(); }
bool anomaly_hazard_at_point(point) { return false; }
bool anomaly_hazard_near_point(point, double) { return false; }
bool anomaly_hazard_on_line(point, point) { return false; }
void anomaly_grid_block_all() { not_built(); }
// Creates a real instance, since a reference can't say "none" as the null of
// anomaly_suited_for_quest does. The last argument is ignored.
instance& create_anomaly_emitter(kind_id kind, point place, int) { return create(kind, place.x, place.y); }
instance* anomaly_suited_for_quest(kind_id) { return nullptr; }
int anomaly_ano_id(kind_id) { return 0; }
double radiation_get_amount() { return 0; }
void set_radiation_disk(point, double, int) { not_built(); }
const view_cone& field_of_view() { return *cone; }
void fog_of_war_rebuild(int) { not_built(); }
emission_state& emission() { return *blowout; }
void emission_arm_roll() { not_built(); }
bool emission_start() { return false; }
void weather_assign_wind_values() { not_built(); }
const weather_wind& weather_get_wind_now() { return *wind; }
int weather_get_wind_index() { return 0; }
