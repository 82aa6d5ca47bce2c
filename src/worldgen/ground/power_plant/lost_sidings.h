#pragma once

// Wagons that stand in the plant's open land have a piece of their siding below them. The rest has been taken away.
void draw_lost_sidings();
