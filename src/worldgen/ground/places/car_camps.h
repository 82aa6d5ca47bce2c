#pragma once
// Those who fled from the mall camped among their cars: paths lead from these to a common fire, around which the ground is
// trodden bare. So the cars in the sun of a scene belong together.

class map_generator;

void draw_car_camps(const map_generator& map);
