#pragma once
// Time that has been played in this room. It counts frames, so it stands still in the pause and is the same on every machine.

double unpaused_milliseconds();
void room_time_step();  // the controller calls it once a frame
