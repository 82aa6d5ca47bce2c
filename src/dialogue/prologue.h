#pragma once
// The first walk of a new game: what the rest of the game tells it and asks of it. Outside the prologue nothing happens. Its
// course is in prologue_director.h.

#include "core/value.h"

class instance;
class player;

void prologue_try_tutorial_jam(player& shooter);  // before each shot: jams the weapon once, to teach the cure
void prologue_note_deal();                        // the lesson in trading waits for one

// What a container of the prologue holds of the chosen loadout: its equipment, or else its medication.
ref<array> prologue_chest_from_loadout(bool equipment = true);
bool prologue_companion_exists();  // while that is so, traders ask a quarter of their prices
void prologue_marker_added();      // the player has put a pin on the map
void prologue_map_opened();
void prologue_bolt_found_anomaly();

// What the task of the moment sends the player to, until he has found it. It may lie behind his back or out of the view.
const instance* prologue_goal();
