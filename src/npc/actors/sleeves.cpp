/*
 * Dresses a pair of arms to match a body. The body sprite's name is searched for the words of the
 * coat table, and the suffix of the coat that fits is added to the name of the arms to find the
 * sprite to draw.
 */
#include "npc/actors/sleeves.h"

#include "core/text.h"
#include "engine/graphics/sprites.h"
#include "foundation/helpers.h"

namespace {

// Rows are searched from the top and the first hit wins, so "armor_killa_2" has to stand above
// "armor_killa", which is also found at the start of the longer name.
struct coat {
    std::string_view cloth, wearers;
};

// All coats that aren't khaki. The sprite of a wearer begins with "s_" and one of these words.
// clang-format off
constexpr coat coats[] = {
    {"_linen",   "scientist medic lvova"},
    {"_crimson", "crimson armor_faction2 armor_killa_2 armor_natale"},
    {"_leather", "bandit armor_bandit armor_loner_1 arman armor_arman lazar armor_lazar orel armor_orel"},
    {"_wool",    "pg1 killa armor_killa valentin armor_boss_city watcher armor_watcher_devil"},
    {"_olive",   "green_army armor_faction1 phantom armor_ghillie rotking armor_rotking"},
    {"_steel",   "voss armor_horizon"},
    {"_blue",    "armor_police"},
    {"_brass",   "armor_scientist"},
};
// clang-format on

}

sprite_id with_sleeves_of(const instance& wearer, sprite_id arms)
{
    // Position 2 is right after "s_", and what follows the word doesn't matter: "s_bandit_idle"
    // fits "bandit" and gives "_leather".
    const std::string& body = sprite_name(wearer.sprite());
    for (const coat& worn : coats)
        for (const std::string_view name : split_words(worn.wearers))
            if (body.find(name) == 2) {
                const sprite_id dressed = sprite_by_name(concat(sprite_name(arms), worn.cloth));
                // Arms that have no sprite for this coat are returned as they came.
                return dressed ? dressed : arms;
            }
    return arms;
}
