#pragma once
// What the player's skills do to the rest of the game.

#include <string_view>

bool skill_hunter_obtained(std::string_view id);

constexpr int sk_max_weight = 1, sk_stamina_regen = 6, sk_loot_speed = 7;
constexpr int sk_sell_price = 21;
constexpr int sk_heal_duration = 29;       // medicine takes that much less time
constexpr int sk_survival_bonus = 72, sk_survival_malus = 73;
constexpr int sk_k_count = 77;
double sk_k(int factor);

void lista_skill_factor();                 // afresh from skills and the hub base, every frame
void sk_k_add(int factor, double amount);  // until then
