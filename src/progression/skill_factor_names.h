#pragma once
// What developers call the skill factors, in the order of `sk`.

#include "progression/skill_factors.h"

// clang-format off
inline constexpr std::string_view sk_na[sk_k_count] = {
    "stamina", "max weight", "free run", "move overkg", "run cost",
    "run speed", "stamina regen", "loot speed", "more loot", "see chest",
    "en sight range", "en long detection", "damage undetected", "en out camera", "en longer visible",
    "more stash", "recoil", "reload speed", "ergonomics while aiming", "damage while aiming",
    "bullet time while aiming", "sell price", "trader have more money", "trader sell more items", "trader have more quest",
    "increase quest reward", "craft basic medicine", "craft advance medicine", "heal animation speed", "heal duration",
    "mod weapon 1", "mod weapon 2", "weapon durability loss", "modder", "cook basic",
    "cook advance", "cook nutrition food", "cook costa meno", "nutritionist hp", "nutritionist stamina",
    "craftmanship 1", "engineer", "manual work", "hp", "chance bleeding",
    "restore bleeding", "restore hp", "restore rad", "bed restore hp", "bed restore rad",
    "bed restore energy", "bed restore thirst", "exp gain time max", "exp rate all", "restore fatigue",
    "restore wound", "rate hunger", "rate thirst", "scrap item ottenuti", "exp rate cardio",
    "rate fatigue", "exp rate shooting", "weapon damage", "provide scrap material", "provide scrap food",
    "provide scrap med", "provide scrap ammo", "provide random item", "more scrap from item", "repair all",
    "repair all rate", "kitchen built", "survival bonus", "survival malus", "infirmary built",
    "ammo built", "ammo built tier2",
};
// clang-format on
