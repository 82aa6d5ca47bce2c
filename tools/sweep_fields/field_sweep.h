#pragma once
// A mod writes wrong and absurd values into the fields of the player, NPCs, a bullet, a grenade and a container. Each time a new
// game goes on for a moment: the player fires, and the NPC dies.

#include <functional>
#include <string>
#include <vector>

// Tries one in `one_in` of the assignments that hold `part`, and gives those that stopped the game.
// `before` hears of each, to find a crash or a hang.
std::vector<std::string> sweep_fields(
    int one_in, const std::string& part = "", const std::function<void(const std::string&)>& before = {});
