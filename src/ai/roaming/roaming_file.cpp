/*
 * Loads the roaming configuration from JSON and lays the mods' patches over it. Autoload empties
 * the patch list and then tries each mod's file in turn. A patch joins the list only if a trial
 * merge of the base file, the patches accepted so far and itself shows no problems. Loading the
 * configuration merges that same list into a fresh read of the base file, so a patch reaches only
 * configurations that are loaded after its acceptance.
 */
#include "ai/roaming/roaming_file.h"

#include "ai/profile/mod_files.h"
#include "ai/roaming/file_checks.h"
#include "core/files.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "foundation/helpers.h"
#include "mods/mod_warnings.h"
#include "npc/data/npc_definitions.h"

namespace {

run_state<std::vector<ref<record>>> ai_roaming_mod_patch_list;  // the "data" of each, in load order

// Returns the file's "data". If it is no roaming file, that is logged and null is returned.
ref<record> data_of(const json_result& file, const std::string& path)
{
    // The content is looked at only after a successful read, so the order of these branches
    // matters.
    if (!file.ok())
        trace(without_control_characters("Roaming: could not read \"" + path + "\". " + file.error_text()));
    else if (file.content["usage"].text() != "roaming" || !file.content["data"].is_record())
        trace("Roaming: \"", path, "\" is not a roaming file, ignored");
    else
        return ref<record>(file.content["data"].as_record());
    return nullptr;
}

ref<record> ai_roaming_read_file(const std::string& path) { return data_of(json_read(path), path); }

void merge_accepted_patches(record& data)
{
    for (const ref<record>& patch : *ai_roaming_mod_patch_list)
        deep_merge(data, *patch);
}

std::string problems_of(const ref<record>& data)
{
    std::string line;
    for (const std::string& problem : ai_roaming_data_problems(data))
        line += (line.empty() ? "" : "; ") + problem;
    return line;
}

std::string reason_to_skip(const ref<record>& patch, const std::string& path)
{
    if (!patch)
        return "the file could not be read as a roaming file";
    // This check stands before the trial merge, so a patch that it refuses never reaches
    // deep_merge().
    if (ai_patch_nests_too_deep(patch))
        return "the file is nested more than 8 levels deep";
    ref<record> candidate = ai_roaming_read_file(path);
    // Without a readable base file, the patch is tried on an empty record and the patches accepted
    // before it.
    if (!candidate)
        candidate = make_ref<record>();
    merge_accepted_patches(*candidate);
    deep_merge(*candidate, *patch);
    // An empty text means that the patch is sound. A problem in the base file that the patch
    // doesn't cure also refuses the patch.
    return problems_of(candidate);
}

// The mods' init scripts have run by now, so the NPCs that they create exist.
void note_missing_people(const std::string& mod_name, const record& patch)
{
    const record* const templates = patch.get("spawning")["templates"].as_record();
    // `templates` is null when the patch has none, and the loop then ends before its first pass.
    for (std::size_t i = 0; templates && i < templates->size(); ++i) {
        const auto& [name, entry] = templates->members()[i];
        if (const key person(entry["npc_id"].text()); person && !npc_get_exists(person))
            mods_log_file_fault(mod_name,
                without_control_characters(
                    concat("gamedata/roaming.json: there is no NPC \"", person, "\" for the group \"", name, "\"")));
    }
}

}

ai::roaming_config ai_roaming_config_load(const std::string& path)
{
    if (!file_exists(path)) {
        trace("Roaming: \"", path, "\" not found, using default values");
        return ai_roaming_config_defaults();
    }
    const ref<record> data = ai_roaming_read_file(path);
    if (!data)
        return ai_roaming_config_defaults();
    // Problems in the game's own file are only logged and its data is still used, whereas a mod's
    // patch with problems is refused.
    if (const std::string problems = problems_of(data); !problems.empty())
        trace("Warning! \"", path, "\": ", problems);
    merge_accepted_patches(*data);
    return ai_roaming_config_from_data(data);
}

bool ai_roaming_apply_mod_file(const std::string& mod_name, const json_result& file, const std::string& path)
{
    const ref<record> patch = data_of(file, without_control_characters(mod_name) + "/gamedata/roaming.json");
    const std::string reason = reason_to_skip(patch, path);
    if (reason.empty()) {
        ai_roaming_mod_patch_list->push_back(patch);
        // This runs after the acceptance: an unknown NPC is reported, but the patch stays in the
        // list.
        note_missing_people(mod_name, *patch);
    } else {
        mods_log_file_fault(mod_name, without_control_characters("Roaming mod " + mod_name + " skipped: " + reason));
    }
    return reason.empty();
}

void ai_roaming_mod_autoload(const std::string& path)
{
    // Without this, a second autoload would try and store each patch on top of its earlier self.
    ai_roaming_mod_patch_list->clear();
    for (const ai::mod_file& file : ai_read_mod_files("roaming.json"))
        ai_roaming_apply_mod_file(file.mod_name, file.json, path);
}
