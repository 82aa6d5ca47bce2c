#pragma once

void periodic_spawns();  // groups near the player, from time to time, in the mall and the city
