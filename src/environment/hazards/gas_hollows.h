#pragma once
// Around vents of gas, the land has sunk into dark hollows, which join where vents are close. They hurt nobody.

class shared_light;

void draw_gas_hollows();  // under the shadows

// Over them, with the haze above the vents.
void draw_gas_in_cracks(const shared_light& light);
