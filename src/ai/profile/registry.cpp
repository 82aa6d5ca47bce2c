/*
 * Keeps the shared table of named profiles and lets mods patch it. A patch is merged into a copy,
 * the whole copy is validated by resolving its profiles for the weapon types it names, and only
 * then does it replace the live records. Mod files are applied in load order, so each one builds
 * on those accepted before it, and a refused one leaves the table as it was. The diagnostics
 * functions run the same resolution on the blocks of a preset and an NPC.
 */
#include "ai/profile/registry.h"

#include "ai/profile/mod_files.h"
#include "ai/profile/profile.h"
#include "core/find.h"
#include "core/log.h"
#include "mods/mod_warnings.h"
#include "world/gamedata.h"

namespace {

constexpr std::size_t most_entries = 256, most_weapon_types = 65;  // the empty type is one of them
// This has to be a valid seed, or each trial resolution would complain about it. Which one it is
// doesn't affect the checks, as it only steers the draw of the personality.
constexpr double test_seed = 123;

gamedata_table& profiles() { return gamedata("ai_profiles"); }

ai::audit_record refusal(std::string reason) { return {false, 1, {std::move(reason)}}; }

std::string text_of(const ai::resolved_profile& profile) { return ai::audit_record{.diagnostics = profile.diagnostics}.text(); }

// Adds the types that `table` names and `types` doesn't hold yet. A missing table is fine.
void collect_weapon_types(const value* table, std::vector<key>& types, ai::audit_record& audit)
{
    if (!table)
        return;
    if (!table->is_record())
        return __ai_profile_error(audit, "weapons", "expected weapon override object");
    for (const auto& [type, tuning] : table->as_record()->members()) {
        const bool is_type = type.view() != "id" && !__ai_profile_is_note(type);
        // The empty type is already in the list as the case without a weapon, so a table may not
        // tune it.
        if (type.view().empty())
            __ai_profile_error(audit, "weapons", "empty weapon type");
        else if (is_type && types.size() <= most_weapon_types && !contains(types, type))
            types.push_back(type);
    }
}

std::vector<key> weapon_types_of(const record& registry, ai::audit_record& audit)
{
    // The empty type comes first, so profiles are also tried without a weapon.
    std::vector<key> types{key()};
    collect_weapon_types(registry.find(key("_weapons")), types, audit);
    // Entries such as `_defaults` aren't skipped here, because their overrides name weapon types
    // too.
    for (const record::member& entry : registry.members())
        if (const record* const profile = entry.content.as_record())
            collect_weapon_types(profile->find(key("weapon_overrides")), types, audit);
    return types;
}

// Both values must be objects. The copy is deep because the merge writes into it, and the live
// registry must stay unchanged if the patch is refused.
value __ai_profile_patch(const value& base, const value& patch)
{
    const value patched = deep_copy(base);
    deep_merge(*patched.as_record(), *patch.as_record());
    return patched;
}

}

value ai_profile_data() { return profiles().records; }

bool ai_profile_exists(const value& name)
{
    // Names of notes are ruled out, so `_defaults` and `_weapons` don't count as profiles although
    // the registry holds them.
    return name.is_text() && !__ai_profile_is_note(key(name.as_text())) && profiles().records->has(name.text());
}

ai::audit_record ai_profile_validate_registry(const value& registry)
{
    ai::audit_record audit;
    if (!registry.is_record()) {
        __ai_profile_error(audit, "registry", "expected object");
        return audit;
    }
    const std::vector<key> weapon_types = weapon_types_of(*registry.as_record(), audit);
    // Checked before the loops, whose work is the product of both numbers: 256 entries and 65
    // types already allow 16640 resolutions.
    if (registry.size() > most_entries || weapon_types.size() > most_weapon_types) {
        __ai_profile_error(audit, "registry", "too many profiles or weapon types");
        return audit;
    }
    for (const record::member& entry : registry.as_record()->members()) {
        // `_defaults` and `_weapons` are passed over as entries but still get tested, as they are
        // part of each profile resolved below.
        if (__ai_profile_is_note(entry.name))
            continue;
        // A minimal NPC block that does nothing but choose the profile.
        const value block = ref<record>(new record{{"profile", entry.name}});
        for (const key type : weapon_types)
            if (const auto profile = ai_profile_resolve(registry, {}, block, {}, test_seed, type.view()); !profile.valid) {
                __ai_profile_error(audit, entry.name.str() + "/" + type.str(), text_of(profile));
                // The first failure is enough to refuse the registry, so the text covers a single
                // profile and weapon type.
                return audit;
            }
    }
    return audit;
}

void ai_profiles_loaded(gamedata_table& loaded)
{
    // The flaw is only logged, and the table stays in use.
    if (const ai::audit_record audit = ai_profile_validate_registry(loaded.records); !audit.valid)
        trace("Warning! The game's own AI profiles are invalid: ", audit.text());
}

ai::audit_record ai_profile_apply_mod_json(const value& file)
{
    if (!__ai_profile_between(file["version"], 0, 0) || file["usage"].text() != "ai_profiles" || !file["data"].is_record())
        return refusal("expected version 0, usage ai_profiles and data object");
    // Has to come before the merge and the validation, which would otherwise work on data of
    // unchecked depth.
    if (ai_patch_nests_too_deep(file["data"]))
        return refusal("AI patch exceeds maximum nesting");

    const value candidate = __ai_profile_patch(ai_profile_data(), file["data"]);
    const ai::audit_record audit = ai_profile_validate_registry(candidate);
    if (!audit.valid)
        return audit;
    profiles().records = ref<record>(candidate.as_record());
    // The list of ids must match the new records, so it is rebuilt with the entries that the patch
    // added.
    profiles().ids.clear();
    for (const record::member& entry : candidate.as_record()->members())
        profiles().ids.push_back(entry.name);
    return audit;
}

void ai_profiles_apply_mod_file(const std::string& mod_name, const json_result& file)
{
    const ai::audit_record audit = file.ok() ? ai_profile_apply_mod_json(file.content) : refusal(file.error_text());
    // The complaint can quote keys from the mod's file, so the whole line is cleaned and not just
    // the name.
    if (!audit.valid)
        mods_log_file_fault(mod_name, without_control_characters("AI tuning mod " + mod_name + " skipped: " + audit.text()));
}

void ai_profiles_mod_autoload()
{
    for (const ai::mod_file& file : ai_read_mod_files("ai_profiles.json"))
        ai_profiles_apply_mod_file(file.mod_name, file.json);
}

std::string ai_profile_diagnostics(const value& preset_block, const value& own_block)
{
    return text_of(ai_profile_resolve(ai_profile_data(), preset_block, own_block, {}, test_seed));
}

std::string ai_profile_weapon_diagnostics(const value& preset_block, const value& own_block)
{
    const value registry = ai_profile_data();
    ai::audit_record audit;
    std::vector<key> types = weapon_types_of(*registry.as_record(), audit);
    // A block can tune a weapon type that the registry doesn't mention, so its types are added
    // before the trials.
    for (const value& block : {preset_block, own_block})
        if (const record* const tuned = block.as_record())
            collect_weapon_types(tuned->find(key("weapon_overrides")), types, audit);
    // Stops at the first type that fails and returns the complaints for that one alone.
    for (const key type : types)
        if (const auto profile = ai_profile_resolve(registry, preset_block, own_block, {}, test_seed, type.view());
            !profile.valid)
            return text_of(profile);
    return {};
}
