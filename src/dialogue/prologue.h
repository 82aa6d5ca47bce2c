#pragma once
// The functions through which the rest of the game talks to the prologue. On other maps they do nothing, except that
// `prologue_chest_from_loadout` works everywhere. The course of the prologue is in prologue_director.h.

#include "core/geometry.h"
#include "core/value.h"

#include <optional>

class instance;
class player;

void prologue_try_tutorial_jam(player& shooter);  // called before each shot; jams the gun once, for the lesson in clearing it
void prologue_note_deal();                        // call it after a deal; the lesson in trading waits for one

// Returns the part of the chosen loadout that is in one of the prologue's two containers: the equipment, or the medication.
ref<array> prologue_chest_from_loadout(bool equipment = true);
bool prologue_companion_exists();  // while he exists, traders ask only a quarter of their prices
bool prologue_is_black();          // from the new game to the first picture; a screen would open unseen
void prologue_marker_added();      // call it when the player has put a pin on the map
void prologue_map_opened();
void prologue_bolt_found_anomaly();

// Returns the container that the player has to search now, or null. It stays in sight when he looks away, and a pin leads there.
const instance* prologue_goal();

std::optional<rectangle> prologue_banner_area();  // in the HUD's GUI, while the banner shows
