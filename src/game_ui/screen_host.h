#pragma once

// Starts the framework of the screens, and gives it the game's languages, devices and widgets. Call it before anything else is
// registered for screens.
void start_up_screens();
