/*
 * Reads an NPC's loot tier from its stored text, drawing it on first use, and can raise that text
 * by one step as long as the richer chest type exists.
 */
#include "ai/roaming/loot_tier.h"

#include "inventory/containers/chest_types.h"
#include "npc/actors/npc.h"

key ai_loot_tier_get(npc& who)
{
    if (who.roaming_loot_tier.empty())
        who.roaming_loot_tier = npc_get_chest_dropped(who.npc_id).str();
    return key(who.roaming_loot_tier);
}

bool ai_loot_tier_bump(npc& who)
{
    constexpr std::pair<std::string_view, std::string_view> richer[] = {
        {"_low", "_normal"}, {"_normal", "_high"}, {"_high", "_very_high"}};
    const std::string_view tier = ai_loot_tier_get(who).view();
    for (const auto& [level, next] : richer) {
        // A name ending in "_very_high" also ends in "_high", and without the second test it would
        // become "_very_very_high".
        if (!tier.ends_with(level) || tier.ends_with("_very_high"))
            continue;
        const std::string raised = std::string(tier.substr(0, tier.size() - level.size())) + std::string(next);
        if (!chest_type_exists(key(raised)))
            return false;
        who.roaming_loot_tier = raised;
        return true;
    }
    return false;
}

std::string_view ai_loot_tier_word(key chest)
{
    // The underscores on both sides make only whole words match, and are cut off the result.
    for (const std::string_view word : {"_rookie_", "_intermediate_", "_skilled_", "_expert_", "_veteran_", "_master_"})
        if (chest.view().find(word) != std::string_view::npos)
            return word.substr(1, word.size() - 2);
    return {};
}
