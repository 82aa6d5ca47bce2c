#pragma once

// Called every minute in the mall, and every two in the city. When the player is near a place for waves, it creates one by
// chance at another such place, a short walk away from him.
void periodic_spawns();
