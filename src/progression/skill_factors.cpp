#include "progression/skill_factors.h"

#include "core/lifetime.h"
#include "core/log.h"

#include <array>

namespace {

// What the factors are without any skill or module: 1 where the game multiplies, 0 where it adds.
// clang-format off
constexpr std::array<double, sk_k_count> defaults = {
    0, 0, 0, 0, 1, 1, 1, 1, 1, 0,  1, 1, 1, 0, 1, 1, 1, 1, 1, 1,  0, 1, 1, 1, 1, 1, 0, 0, 1, 1,
    0, 0, 1, 1, 0, 0, 1, 1, 0, 0,  0, 0, 0, 0, 1, 1, 0, 0, 1, 1,  1, 1, 0, 1, 1, 1, 1, 1, 1, 1,
    1, 1, 1, 0, 0, 0, 0, 0, 1, 0,  1, 0, 1, 1, 0, 0, 0};
// clang-format on

struct skill_factors {
    std::array<double, sk_k_count> now = defaults;
};
slot_state<skill_factors> factors;

}

bool skill_hunter_obtained(std::string_view)
{
    NOT_BUILT("hunter skills");
    return false;
}

double sk_k(sk factor) { return factors->now[static_cast<int>(factor)]; }
void sk_k_add(sk factor, double amount) { factors->now[static_cast<int>(factor)] += amount; }

void lista_skill_factor()
{
    NOT_BUILT("skill factors");
    factors->now = defaults;
}
