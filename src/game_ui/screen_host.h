#pragma once

// Begins the screens' framework anew, for this game: its languages, devices and widgets. Before anything else is registered.
void start_up_screens();
