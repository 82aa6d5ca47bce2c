#pragma once
// Where the game is.

constexpr const char* hub_room = "r_hub";

bool is_in_hub();
