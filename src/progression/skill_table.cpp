/*
 * A constant table of the book skills, in which the number of a skill is the index of its row. The
 * rows therefore have to stand in the order of `legacy_skill`. The first member of a row names the
 * base skill: where it is the row's own skill, the row is a base skill, otherwise a
 * specialisation. Specialisations must follow their base directly, because they are found by
 * counting on from it. Too many rows don't compile, but a missing one does: the last row would
 * then be zeroed, with the base `fitness`, a limit of 0 and empty texts.
 */
#include "progression/skill_table.h"

namespace {

using enum legacy_skill;

// The text of skills whose factors nothing in the game reads, so that it promises no effect.
constexpr std::string_view no_effect = "Has no effect in the field";

// clang-format off
constexpr legacy_skill_row legacy_skill_rows[legacy_skill_count] = {
    {fitness, 10, "Fitness", "Increase your physical stats", "+2 stamina per level"},
    {fitness, 10, "Jogger", "Increase stamina and running does not cost stamina if you are under a certain weight",
        "+10 +2 stamina per level \nFree run under 20 + 2 per level kg"},
    {fitness, 10, "Mule", "Greatly increase your max weight", "+5 +0.6 max carry weight per level"},
    {fitness, 10, "Sprinter", "Slightly increase stamina and running speed and reduce running cost",
        "+5 +1 stamina per level \n+5% +1% running speed per level \n-30% -2% running cost per level"},

    {style, 10, "Style", "Increase your looting speed", "+3% looting speed per level"},
    {style, 10, "Loot Goblin", "Greatly increase Looting speed.\nCan see chest through walls.\nSlightly more loot in chests.",
        "+30% + 3% looting speed per level \n20% +2% more loot in chest per level"},
    {style, 10, "Stealth", "Enemies take longer to detect you.\nMore damage while not detected.",
        "100% +5% detection time per level.\n+10% +2% damage while not detected per level"},
    {style, 10, "Scout", "Slightly Looting speed.\nEnemies are visible for a longer time.\nMore hidden stash on maps.",
        "10% +2% looting speed per level.\n20% +3% time enemies are visible.\n+30% +2% more hidden chest per level"},

    {shooting, 10, "Shooting", "The theory of shooting. Your hands learn only from weapon masteries", no_effect},
    {shooting, 10, "Operator", "The theory of recoil", no_effect},
    {shooting, 10, "Fast Hands", "The theory of reloading", no_effect},
    {shooting, 10, "Sniper", "The theory of the long shot", no_effect},

    {charisma, 10, "Charisma", "Better deals with vendors", "+1% selling price per level.\n+2% traders money per level."},
    {charisma, 10, "Charm", "Traders have more roubles", "Traders have +50% + 6% roubles per level"},
    {charisma, 10, "Storage", "Traders have more of the items they sell", "Traders have 50% + 5% more items per level"},
    {charisma, 10, "Workaholic", "Increase the rewards from quests", "+30% + 3% per level quest reward"},

    {medicine, 5, "Medicine", "The groundwork for a field medic. Making medication takes only an infirmary", ""},
    {medicine, 5, "Field medic", "Decrease medication usage time", "+40% +6% medication speed per level"},
    {medicine, 5, "Pharmacist", "The theory of injectors. Making them takes only an infirmary", no_effect},

    {cooking, 5, "Cooking", "Slightly increase the nutritional value of the foods you create",
        "+3% nutrition from your cooked meals per level"},
    {cooking, 5, "Chef", "Greatly increase the nutritional value of the foods you create",
        "+30% +5% nutrition from your cooked meals per level"},
    {cooking, 5, "Nutritionist", "When you're not starving or dehydrated you get more health and stamina",
        "+10 +2 hp per level.\n+15 +2 stamina per level."},

    {gunsmith, 5, "Gunsmith", "The theory of guns. Making ammunition takes only an ammunition press", no_effect},
    {gunsmith, 5, "Modder", "The theory of attachments", no_effect},
    {gunsmith, 5, "Gear lover", "The theory of caring for weapons and armour", no_effect},
};
// clang-format on

}

// The index isn't checked, so the skill must be one of the 25. Numbers and names from elsewhere
// are turned into one by `skill_get_index` first. The reference points into constant data and
// stays valid. For example, `mule` is number 2 and gets the third row, with the base `fitness` and
// a limit of 10, so it counts as a specialisation.
const legacy_skill_row& legacy_skill_table(legacy_skill skill) { return legacy_skill_rows[static_cast<int>(skill)]; }
