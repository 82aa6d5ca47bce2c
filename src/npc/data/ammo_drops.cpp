/*
 * Swaps a weapon's usual cartridge for one that suits the NPC. The usual cartridge gives the
 * caliber, the caliber picks a row of the table, and the NPC's `ammo_value` picks the column, from
 * whose words one is drawn. Where the table has no answer, the usual cartridge comes back. Two ids
 * have a fixed cartridge that replaces the result.
 */
#include "npc/data/ammo_drops.h"

#include "core/find.h"
#include "core/random.h"
#include "core/text.h"
#include "items/item_getters.h"
#include "npc/data/npc_definitions.h"

#include <array>

namespace {

struct caliber_row {
    std::string_view caliber;
    // Words are separated by spaces, and a repeated word counts again in the draw: "ammo_9x19
    // ammo_9x19_sub ammo_9x19_sub" holds ammo_9x19_sub two times in three.
    std::array<std::string_view, 5> by_tier;  // from the worst to the best; one of the words is drawn
};

// clang-format off
constexpr caliber_row rows[] = {
    {"a9x18", {"ammo_9x18", "ammo_9x18", "ammo_9x18 ammo_9x18_pbm", "ammo_9x18_pbm", "ammo_9x18_pbm"}},
    {"a9x19", {"ammo_9x19 ammo_9x19_sub ammo_9x19_sub", "ammo_9x19", "ammo_9x19 ammo_9x19_ap", "ammo_9x19_ap", "ammo_9x19_ap"}},
    {"a57x28", {"ammo_57x28 ammo_57x28_sub", "ammo_57x28", "ammo_57x28 ammo_57x28_ss190", "ammo_57x28_ss190",
        "ammo_57x28_ss190"}},
    {"a762x39", {"ammo_762x39_hp ammo_762x39_sub", "ammo_762x39_sub ammo_762x39_hp", "ammo_762x39", "ammo_762x39",
        "ammo_762x39_bp"}},
    {"a545x39", {"ammo_545x39_hp ammo_545x39_sub", "ammo_545x39_hp ammo_545x39 ammo_545x39_sub", "ammo_545x39",
        "ammo_545x39_bt", "ammo_545x39_bp"}},
    {"a556x45", {"ammo_556x45_hp ammo_556x45_sub", "ammo_556x45_hp ammo_556x45 ammo_556x45_sub", "ammo_556x45",
        "ammo_556x45_m856a1", "ammo_556x45_m995"}},
    {"a762x51", {"ammo_762x51_hp", "ammo_762x51_hp ammo_762x51", "ammo_762x51_hp ammo_762x51 ammo_762x51", "ammo_762x51",
        "ammo_762x51_m61"}},
    {"a45", {"ammo_45_sub", "ammo_45 ammo_45_sub", "ammo_45 ammo_45_ap", "ammo_45_ap", "ammo_45_ap"}},
    {"a762x25", {"ammo_762x25", "ammo_762x25", "ammo_762x25 ammo_762x25_pst", "ammo_762x25_pst", "ammo_762x25_pst"}},
    {"a9x39", {"ammo_9x39", "ammo_9x39", "ammo_9x39", "ammo_9x39", "ammo_9x39_bp"}},
    {"a762x54r", {"ammo_762x54R", "ammo_762x54R", "ammo_762x54R", "ammo_762x54R", "ammo_762x54R_snb"}},
    {"a127x55", {"ammo_127x55_hp", "ammo_127x55_hp ammo_127x55_ps", "ammo_127x55_ps", "ammo_127x55_ps", "ammo_127x55_bp"}},
    {"a12x70", {"ammo_12x70", "ammo_12x70 ammo_12x70_slug", "ammo_12x70 ammo_12x70_slug_ap",
        "ammo_12x70_slug_ap ammo_12x70_buckshot_ap", "ammo_12x70_buckshot_ap"}},
    {"a50bmg", {"ammo_50bmg_standard", "ammo_50bmg_standard", "ammo_50bmg_standard", "ammo_50bmg_standard",
        "ammo_50bmg_standard"}},
};
// clang-format on

item_id cartridge_of_tier(item_id ammo_item, double tier)
{
    const auto* row = find_in(rows, item_ammo_get_caliber(ammo_item).view(), &caliber_row::caliber);
    // The range is tested before the cast to an index, and in a form that NaN fails too. Tiers 0,
    // 1, 2, 3 and 4 pass, while -1, 2.5 and 5 give the usual cartridge back.
    if (!row || !(tier >= 0 && tier < row->by_tier.size()) || tier != std::floor(tier))
        return ammo_item;
    const auto choices = split_words(row->by_tier[static_cast<std::size_t>(tier)]);
    // A single word is returned without a draw, which leaves the sequence of game_random() where
    // it was. The unchecked result of pick() relies on every column holding at least one word.
    return choices.size() == 1 ? choices.front() : *game_random().pick(choices);
}

}

item_id npc_get_ammo_drop(item_id ammo_item, npc_key id)
{
    // This comes before the fixed cartridges, so a draw from game_random() takes place even when
    // its result is then dropped. Moving it below them would shift the random numbers that follow.
    const item_id by_tier = cartridge_of_tier(ammo_item, npc_get_ammo_value(id));
    if (id == "horizon_commander_voss")
        return "ammo_545x39_horizon";
    if (id == "rotking")
        return "ammo_762x25_chemical";
    return by_tier;
}
