#pragma once
// The tactics that a person can choose in a fight.

#include <array>
#include <cstddef>
#include <string_view>

namespace ai {

enum class tactic {
    // These are drawn by weight. They stand first, as `tactic_table` has numbers only for them.
    shoot,
    reposition,
    cover,
    peek,
    push,
    grenade,
    strafe,
    spacing,
    angle,
    hold_angle,
    advance,
    flank,
    interception,
    defensive_reposition,
    relocation,
    // These are chosen only by the special cases of tactic_choice.cpp.
    shoot_retreat,
    flash_push,
    panic,
    heal_push,
    reload_push,
    covering_fire,
    scatter,
    peek_reposition,
    count
};
constexpr std::size_t weighted_tactic_count = static_cast<std::size_t>(tactic::relocation) + 1;
constexpr std::size_t tactic_count = static_cast<std::size_t>(tactic::count);

// The tactics that share the adaptation move. `none` stays the last one.
enum class adaptation_kind { reload_push, heal_push, flash_push, peek_reposition, flank, suppression, scatter, relocation, none };
constexpr std::size_t adaptation_kind_count = static_cast<std::size_t>(adaptation_kind::none) + 1;

// A number for each of the first `Count` values of an enum.
template <typename Enum, std::size_t Count> struct number_table {
    std::array<double, Count> numbers{};

    double& operator[](Enum which) { return numbers[static_cast<std::size_t>(which)]; }
    double operator[](Enum which) const { return numbers[static_cast<std::size_t>(which)]; }
};
using tactic_table = number_table<tactic, weighted_tactic_count>;

}

std::string_view ai_tactic_name(ai::tactic tactic);
