#pragma once

class instance;

// The round shadow below the feet of the player and of people, with a ring where they wade.
void draw_walkers_shadow(const instance& who);
