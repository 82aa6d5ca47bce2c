#pragma once
// The sweep of fields in the real hub or on a real raid, over every class that scripts can reach there. After a handful of
// assignments the player steps up to the instance, uses it and fires; in the hub the slot is then saved and loaded.
// Each case is a copy of the process, so that a crash or a hang ends only that one.

#include <string_view>

// Prints the assignments that stop the game, and gives their number. With an object's name, it resumes a sweep there.
int sweep_world(bool on_raid, std::string_view first_object);
