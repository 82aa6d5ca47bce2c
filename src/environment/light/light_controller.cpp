#include "environment/light/light_controller.h"

#include "environment/time/time_played.h"

void light_controller::on_step() { time_played_advance(); }
void light_controller::on_draw() const { NOT_BUILT("darkness"); }
