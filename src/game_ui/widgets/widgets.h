#pragma once

// Gives screens the game's own boxes. Some take the place of the framework's under the same name.
void add_game_widgets();
