#pragma once

// Called every minute in the mall, and every two in the city. By chance it creates a wave a short walk away from the player.
void periodic_spawns();
