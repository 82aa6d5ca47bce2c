/*
 * Builds the final profile of an NPC in `ai_profile_resolve`. The name is chosen first, then the
 * layers go on from general to specific: the registry's defaults, its weapon table, the named
 * entry, and the preset, NPC and spawn blocks. Only the finished config is checked for
 * consistency, restricted and scaled by training. The personality is drawn last, from the seeded
 * random stream, whose state is handed on in the result.
 */
#include "ai/profile/profile.h"

#include "ai/profile/consistency.h"
#include "ai/profile/layers.h"

#include <algorithm>

using namespace ai;

namespace {

// Must stand in the order of `training_tier`, because the functions at the end cast between a tier
// and its position here.
constexpr std::string_view __ai_profile_training_tiers[] = {"rookie", "intermediate", "skilled", "expert", "veteran", "master"};
constexpr std::string_view safe_human = "safe_human";

// The last block that names a profile decides.
std::string selected_name(std::initializer_list<value> blocks)
{
    // With "hunter" in the preset and "bandit" in the spawn block, the result is "bandit". An
    // empty name in the last block doesn't bring "hunter" back but leads to `safe_human`.
    std::string name;
    for (const value& block : blocks)
        if (block.is_record() && block.as_record()->has("profile"))
            name = block["profile"].text();
    return name.empty() ? std::string(safe_human) : name;
}

void apply_shared_entries(layered_profile& built, const record& registry)
{
    __ai_profile_apply(built, registry.get("_defaults"), "defaults", layer_source::registry);
    // `__ai_profile_weapon_layer` passes over a table of the wrong type in silence, so the
    // complaint has to be made here.
    if (registry.has("_weapons") && !registry.get("_weapons").is_record())
        __ai_profile_error(built.audit, "weapons", "expected weapon table");
    __ai_profile_weapon_layer(built, registry.get("_weapons"), "weapons");
}

// `config.profile` takes the name only when its entry is an object. Otherwise it stays
// `safe_human`, and the shared entries still apply.
void apply_registry(layered_profile& built, const value& given, std::string name)
{
    const record* const registry = given.as_record();
    if (!registry && !given.is_undefined())
        __ai_profile_error(built.audit, "registry", "expected a profile registry object");
    if (name == "_defaults" || name == "_weapons") {
        __ai_profile_error(built.audit, "profile", "reserved tuning entry cannot select a faction profile");
        name = safe_human;
    }
    if (registry)
        apply_shared_entries(built, *registry);

    const value* const entry = registry ? registry->find(key(name)) : nullptr;
    if (entry && entry->is_record()) {
        // Set before the entry is applied, because `reject_layer` keeps the name that it finds
        // here.
        built.config.profile = name;
        __ai_profile_apply(built, *entry, "profiles." + name, layer_source::registry);
    } else if (entry) {
        __ai_profile_error(built.audit, "profiles." + name, "expected a profile object; using safe defaults");
    } else if (name != safe_human) {
        // A registry without an entry for `safe_human` is no error, as the built-in values serve
        // for it.
        __ai_profile_error(built.audit, "profile", "unknown profile '" + name + "'; using safe defaults");
    }
}

void restrict_abandonment(profile_config& config, audit_record& audit)
{
    if (!config.abandonment.enabled || config.profile == "hunter" || config.profile == "bandit")
        return;
    __ai_profile_error(audit, "abandonment.enabled", "voluntary abandonment is enabled only for hunter and bandit profiles");
    config.abandonment.enabled = false;
}

// Multiplies `tracking_seconds` in place, so it must run just once for a config. The tier is
// lowered first because it selects the scale: an expert taken down two steps uses the intermediate
// one.
void settle_training(profile_config& config, int steps_down)
{
    if (!config.profile.starts_with("boss_"))
        config.training = ai_profile_training_lowered(config.training, steps_down);
    auto& pursuit = config.pursuit;
    pursuit.tracking_seconds *= by_tier(config.training,
        {pursuit.tracking_rookie_scale, pursuit.tracking_intermediate_scale, pursuit.tracking_skilled_scale,
            pursuit.tracking_expert_scale, pursuit.tracking_veteran_scale, pursuit.tracking_master_scale});
}

// The pool must not be empty. With weights 1 and 3, a random number of 0.5 gives a choice of 2;
// taking off 1 leaves 1, taking off 3 leaves -2, so the second style is drawn.
const personality_style& draw_style(const std::vector<personality_style>& pool, random_stream& rng)
{
    double total = 0;
    for (const personality_style& style : pool)
        total += style.weight;
    double choice = ai_profile_random(rng) * total;
    for (const personality_style& style : pool) {
        choice -= style.weight;
        if (choice < 0)
            return style;
    }
    // Reached only if rounding keeps the choice from falling below 0.
    return pool.back();
}

// The config's traits lie at the bottom, the drawn style above them and the NPC's explicit traits
// on top. A trait that none of them names is 0.5.
personality_record draw_personality(const layered_profile& built, random_stream& rng)
{
    constexpr double trait_values::*in_order[trait_count] = {&trait_values::aggression, &trait_values::risk_tolerance,
        &trait_values::patience, &trait_values::reposition_preference, &trait_values::teamwork};
    personality_record personality;
    trait_ranges ranges = built.config.traits;
    if (!built.config.personality_pool.empty()) {
        const personality_style& style = draw_style(built.config.personality_pool, rng);
        personality.style = style.id;
        lay_over(ranges, style.traits);
    }
    lay_over(ranges, built.explicit_traits);
    for (int trait = 0; trait < trait_count; ++trait) {
        const trait_range range = ranges[trait].value_or(trait_range{});
        // A number is drawn even for a range without width. The stream thus advances by five
        // steps, or six with a pool, whatever the ranges are.
        personality.traits.*in_order[trait] = ai_random_range(rng, range.low, range.high);
    }
    return personality;
}

}

resolved_profile ai_profile_resolve(const value& registry, const value& preset_block, const value& npc_block,
    const value& spawn_block, double seed, std::string_view weapon_type, int steps_down)
{
    layered_profile built{weapon_type};
    apply_registry(built, registry, selected_name({preset_block, npc_block, spawn_block}));
    for (const auto& [owner, block] : {std::pair{"preset", preset_block}, {"npc", npc_block}, {"spawn", spawn_block}})
        __ai_profile_apply(built, block, owner + std::string(".ai"), layer_source::npc);
    ai_profile_make_consistent(built.config, built.audit);
    restrict_abandonment(built.config, built.audit);
    settle_training(built.config, steps_down);

    // `ai_profile_rng` falls back to 1 without a word, so the complaint is made here.
    if (!is_seed(seed))
        __ai_profile_error(built.audit, "seed", "expected an integer in 1..2147483646; using 1");
    random_stream rng = ai_profile_rng(seed);

    resolved_profile resolved;
    resolved.weapon_type = weapon_type;
    // The state is still the seed here. The draw on the next line changes it, and `random_state`
    // must be taken after that.
    resolved.seed = rng.state;
    resolved.personality = draw_personality(built, rng);
    resolved.random_state = rng.state;
    resolved.config = std::move(built.config);
    resolved.diagnostics = std::move(built.audit.diagnostics);
    resolved.valid = built.audit.valid;
    return resolved;
}

std::string_view ai_profile_training_name(training_tier tier) { return __ai_profile_training_tiers[static_cast<int>(tier)]; }

std::optional<training_tier> ai_profile_training_named(std::string_view name)
{
    const auto found = std::ranges::find(__ai_profile_training_tiers, name);
    if (found == std::end(__ai_profile_training_tiers))
        return {};
    return static_cast<training_tier>(found - std::begin(__ai_profile_training_tiers));
}

training_tier ai_profile_training_lowered(training_tier tier, int steps)
{
    // Negative steps count as none, and the result stops at rookie: skilled lowered by five is 0,
    // not -3.
    return static_cast<training_tier>(std::max(static_cast<int>(tier) - std::max(steps, 0), 0));
}
