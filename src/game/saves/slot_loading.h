#pragma once

// Begins a room that is played in, before any of its instances exists: chooses its seed and builds the game's state from the save
// slot. A second call in the same room does nothing.
void prepare_played_room();
