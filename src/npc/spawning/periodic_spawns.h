#pragma once

// Called every few seconds in the mall and the city. By chance it creates a wave near the player.
void periodic_spawns();
