#include "progression/skill_factors.h"

#include "core/log.h"

#include <array>

namespace {

// What the factors are for somebody who has learnt and built nothing: 1 where the game multiplies, 0 where it adds.
constexpr std::array<double, sk_k_count> defaults = {
    0, 0, 0, 0, 1, 1, 1, 1, 1, 0,  1, 1, 1, 0, 1, 1, 1, 1, 1, 1,  0, 1, 1, 1, 1, 1, 0, 0, 1, 1,
    0, 0, 1, 1, 0, 0, 1, 1, 0, 0,  0, 0, 0, 0, 1, 1, 0, 0, 1, 1,  1, 1, 0, 1, 1, 1, 1, 1, 1, 1,
    1, 1, 1, 0, 0, 0, 0, 0, 1, 0,  1, 0, 1, 1, 0, 0, 0};
std::array<double, sk_k_count> factors = defaults;

}

bool skill_hunter_obtained(std::string_view)
{
    NOT_BUILT("hunter skills");
    return false;
}

double sk_k(int factor) { return factors[factor]; }
void sk_k_add(int factor, double amount) { factors[factor] += amount; }

void lista_skill_factor()
{
    NOT_BUILT("skill factors");
    factors = defaults;
}
