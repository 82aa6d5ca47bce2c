#pragma once

// Makes the game's own boxes known to screens. Some replace a box of the framework that has the same name.
void add_game_widgets();
