#pragma once
// What the player's skills do to the rest of the game.

#include <string_view>

bool skill_hunter_obtained(std::string_view id);

constexpr int sk_heal_duration = 29;       // medicine takes that much less time
double sk_k(int factor);
