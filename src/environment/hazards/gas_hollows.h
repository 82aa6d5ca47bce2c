#pragma once
// Around vents of gas, the land has sunk into dark hollows, which join where vents are close. They hurt nobody.

void draw_gas_hollows();  // under the shadows
