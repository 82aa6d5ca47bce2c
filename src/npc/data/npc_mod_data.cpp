/*
 * Merges the JSON patches of mods into the live tables "npc" and "npc_preset", and carries out the
 * changes that scripts make to NPCs. An entry is built and checked on a deep copy, so a refused
 * one leaves the table as it was. A changed preset is also tried against the NPCs that use it, and
 * is put back if one of them would break. Faults travel as `npc_data_fault` up to the loop over
 * entries or to the script functions, which log them and carry on. Presets come before NPCs,
 * because NPC entries refer to them.
 */
#include "npc/data/npc_mod_data.h"

#include "ai/profile/registry.h"
#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "foundation/helpers.h"
#include "mods/enabled_mods.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"
#include "mods/mod_warnings.h"
#include "npc/data/npc_database.h"
#include "npc/data/npc_definitions.h"

#include <filesystem>

namespace {

constexpr std::uintmax_t largest_file = 4 << 20;  // the parser itself limits how deep a file may nest

bool is_safe_to_read(const std::string& folder, const std::string& file)
{
    const std::optional<std::string> path = mods_file_inside(folder, file);
    std::error_code failure;
    // file_size() returns the largest possible number when it fails, so a file whose size can't be
    // found counts as too large.
    return path && std::filesystem::file_size(*path, failure) <= largest_file;
}

struct file_content {
    value entries;  // none when the file is missing or skipped
    std::vector<std::string> faults;
};

// A missing file gives neither entries nor faults, so a mod may leave it out silently. A file that
// is there but can't be used gives faults and no entries; logging them is left to the caller.
file_content read_content(const std::string& mod, const std::string& folder, const std::string& file, const std::string& usage)
{
    const std::string path = folder + "/" + file;
    const auto skipped = [&](const std::string& why) {
        return file_content{{}, {concat("NPC mod ", mod, ": \"", path, "\" ", why, "; file skipped")}};
    };
    if (!file_exists(path))
        return {};
    if (!is_safe_to_read(folder, file))
        return skipped("is too large or lies outside the mod's folder");
    const json_result json = json_read(path);
    if (!json.ok()) {
        file_content broken = skipped("is not valid JSON");
        broken.faults.push_back(file + ": " + json.error_text());
        return broken;
    }
    const value version = json.content["version"], entries = json.content["data"];
    if (!version.is_number() || version.number() != 1 || json.content["usage"].text() != usage || !entries.is_record())
        return skipped("needs version 1, usage \"" + usage + "\" and a data object");
    return {entries, {}};
}

// Warns when the NPC's AI profile isn't valid with some type of gun. The entry still counts, as the NPC may never carry one.
void warn_of_guns(const std::string& mod, key id, const value& definition)
{
    const value preset = gamedata("npc_preset").records->get(definition["npc_preset"].text());
    if (const std::string fault = ai_profile_weapon_diagnostics(preset["ai"], definition["ai"]); !fault.empty())
        mods_log_file_fault(mod, concat("NPC mod ", mod, ": \"", id, "\" will stand still with some guns: ", fault));
}

// Returns why the game can't use what a mod has written into a field; empty when it can.
std::string fault_of_field(key field, const value& content)
{
    constexpr std::string_view texts[] = {"name", "faction", "speaker_id", "trader_id", "arma", "armor", "backpack",
        "chest_dropped", "sprite_idle", "sprite_move", "sprite_dead", "state_patrol", "state_alert"};
    constexpr std::string_view further[] = {"npc_preset", "ai", "damage_reduction_from_npcs", "copy_from", "id"};
    if (field.view().starts_with('_') || contains(further, field.view()))
        return {};
    if (!contains(__npc_data_fields(), field))
        return concat("there is no field \"", field, "\"");
    // The test goes one way: a number in a field meant for texts draws no warning.
    const bool is_a_text =
        content.is_text() && content.text() != use_preset && preset_general_get_value(field, content).is_text();
    if (is_a_text && !contains(texts, field.view()))
        return concat("\"", field, "\" has to be a number, not the text \"", content, "\"");
    return {};
}

// These are only warnings too: the rest of the entry still counts.
void warn_of_fields(const std::string& mod, const std::string& usage, key id, const record& patch)
{
    for (const auto& [field, content] : patch.members())
        if (const std::string fault = fault_of_field(field, content); !fault.empty())
            mods_log_file_fault(mod, concat("NPC mod ", mod, ": \"", usage, "\" entry \"", id, "\": ", fault));
}

void store(const std::string& usage, key id, const value& entry)
{
    gamedata_table& table = gamedata(usage);
    // An id joins the list once, when it is new. A replaced entry keeps its place, and loops over
    // `ids` don't meet it twice.
    if (!table.records->has(id))
        table.ids.push_back(id);
    table.records->set(id, entry);
    npc_forget_answers();
}

// Two NPCs with one speaker would share quests and conversations.
value copy_without_speaker(const value& definition)
{
    const value copy = deep_copy(definition);
    copy.as_record()->set("speaker_id", "no_speaker");
    return copy;
}

// With a "copy_from" the entry starts from the source alone, even when an entry of this id exists
// already. Without one it starts from the existing entry, or from an empty record. Either way the
// caller gets its own copy to change. The source has to stand in the same table by then, so it
// must be stored before the entry that copies it.
value base_of_entry(const std::string& usage, key id, const record& patch)
{
    const record& table = *gamedata(usage).records;
    if (!patch.has("copy_from"))
        return table.get(id).is_record() ? deep_copy(table.get(id)) : value(make_ref<record>());
    const value name = patch.get("copy_from");
    const value source = name.is_text() ? table.get(name.text()) : value();
    if (!source.is_record() || (usage == "npc_preset" && name.text() == "general"))
        throw npc_data_fault(concat("copy_from names \"", name, "\", which does not exist"));
    return usage == "npc" ? copy_without_speaker(source) : deep_copy(source);
}

// Returns the definition as it will be after the mod's "npc.json", which is loaded after the mod's presets. `patch` is its
// entry there. An entry that will be refused leaves the definition as it is.
value definition_to_come(key id, const value& patch, const std::string& path)
{
    try {
        if (patch.is_record())
            return npc_data_mod_build_entry("npc", id, patch, path);
    } catch (const npc_data_fault&) {  // reported when that file is loaded
    }
    return gamedata("npc").records->get(id);
}

// Refuses a preset that would leave any NPC using it, also one of the game or of another mod, without a valid AI profile.
void check_heirs(const npc_data_source& preset, const value& entry, const value& patches)
{
    // Each NPC is judged as this mod's "npc.json" will leave it. If that file moves an NPC from
    // preset "a" to "b", a new version of "a" needn't suit that NPC any more.
    for (const key id : npc_get_ids()) {
        const value definition = definition_to_come(id, patches[id], preset.path);
        if (definition["npc_preset"].text() == preset.id.view())
            if (const std::string fault = ai_profile_diagnostics(entry["ai"], definition["ai"]); !fault.empty())
                __npc_data_error(preset, "ai", concat("NPC \"", id, "\" can't have it: ", fault));
    }
}

// Stores a preset. One that existed before is put back when the new version doesn't suit all NPCs that use it. The NPCs of a
// new preset are checked when they are loaded themselves.
void store_preset(const npc_data_source& source, const value& entry, const value& patches)
{
    const value before = gamedata("npc_preset").records->get(source.id);
    // The new version goes in before the check, so that whatever reads the table during
    // check_heirs() meets it there. `before` stays intact, as `entry` was built on a deep copy.
    store(source.usage, source.id, entry);
    if (!before.is_record())
        return;
    try {
        check_heirs(source, entry, patches);
    } catch (const npc_data_fault&) {
        store(source.usage, source.id, before);
        throw;
    }
}

void check_write(npc_key id, const value& definition, key field, const value& content)
{
    const npc_data_source source{.path = "", .usage = "npc", .id = id, .errors_are_thrown = true};
    const bool is_a_sprite = content.is_asset() && field.view().starts_with("sprite_");
    if (!is_a_sprite && contains(__npc_data_fields(), field))
        __npc_data_value_check(source, field, content);
    if (field == "arma" && !definition.as_record()->has("attachment_value"))  // only unarmed NPCs may lack it
        __npc_data_error(source, "attachment_value", "required field has no preset to inherit from");
    // `definition` is the live entry, so the change is tried on a copy that can be thrown away
    // when the check refuses it.
    const value changed = deep_copy(definition);
    changed.as_record()->set(field, content);
    // The whole entry is checked again when the change touches the preset, the AI or a state, or
    // makes a field inherit. Setting "hp" to 50, for instance, ends with the check of that one
    // value.
    if (field == "npc_preset" || field == "ai" || field.view().starts_with("state_") || content.text() == use_preset)
        __npc_data_check_entry(source, *changed.as_record());
}

}

void npc_data_mod_autoload()
{
    for (const enabled_mod& mod : mods_enabled_in_load_order()) {
        npc_data_mod_load_file(mod.name, mod.folder, "gamedata/npc_preset.json", "npc_preset");
        npc_data_mod_load_file(mod.name, mod.folder, "gamedata/npc.json", "npc");
    }
}

int npc_data_mod_load_file(const std::string& mod, const std::string& folder, const std::string& file, const std::string& usage)
{
    const file_content content = read_content(mod, folder, file, usage);
    for (const std::string& fault : content.faults)
        mods_log_file_fault(mod, fault);
    if (!content.entries.is_record())
        return 0;
    const std::string path = folder + "/" + file;
    // From "gamedata/npc_preset.json" this makes "gamedata/npc.json". Its entries are read ahead
    // for check_heirs(). Its faults are dropped here, because they are logged when that file is
    // loaded itself.
    const std::string people = std::filesystem::path(file).replace_filename("npc.json").generic_string();
    const value patches = usage == "npc_preset" ? read_content(mod, folder, people, "npc").entries : value();

    int stored = 0;
    for (const auto& [id, patch] : content.entries.as_record()->members()) {
        if (id.view().starts_with('_'))
            continue;
        try {
            const value entry = npc_data_mod_build_entry(usage, id, patch, path);
            if (usage == "npc_preset")
                store_preset({.path = path, .usage = usage, .id = id, .errors_are_thrown = true}, entry, patches);
            else
                store(usage, id, entry);
            ++stored;
            // The patch is known to be a record here, as npc_data_mod_build_entry() throws for
            // anything else.
            warn_of_fields(mod, usage, id, *patch.as_record());
            if (usage == "npc")
                warn_of_guns(mod, id, gamedata(usage).records->get(id));
        } catch (const npc_data_fault& fault) {
            mods_log_file_fault(mod, concat("NPC mod ", mod, ": \"", usage, "\" entry \"", id, "\" skipped: ", fault.what()));
        }
    }
    return stored;
}

value npc_data_mod_build_entry(const std::string& usage, key id, const value& patch, const std::string& path)
{
    if (!patch.is_record())
        throw npc_data_fault("expected an object");
    if (usage == "npc_preset" && id == "general")
        throw npc_data_fault("the shared \"general\" entry cannot be changed by a mod");
    const value entry = base_of_entry(usage, id, *patch.as_record());
    record& fields = *entry.as_record();
    // Merging after the base is chosen lets the patch win, also over the "no_speaker" of a copied
    // NPC.
    npc_data_mod_merge(fields, *patch.as_record());
    // The merge has brought "copy_from" along, which is an instruction and not part of the
    // definition. A copied base may also carry the source's "id", so that is set to the entry's
    // own id, whatever the patch says.
    fields.erase("copy_from");
    if (fields.has("id"))
        fields.set("id", id);

    const npc_data_source source{.path = path, .usage = usage, .id = id, .errors_are_thrown = true};
    npc_data_prepare_entry(source, entry);
    __npc_data_check_entry(source, fields);
    return entry;
}

void npc_data_mod_merge(record& target, const record& patch)
{
    for (const auto& [name, content] : patch.members()) {
        // `known` refers to the record inside the target, so the inner merge changes it in place.
        // Merging {"ai": {"b": 3}} into {"ai": {"a": 1, "b": 2}} gives {"ai": {"a": 1, "b": 3}}.
        // Other values, arrays included, are replaced whole, and copied so that target and patch
        // share no record.
        if (const value known = target.get(name); known.is_record() && content.is_record())
            npc_data_mod_merge(*known.as_record(), *content.as_record());
        else
            target.set(name, deep_copy(content));
    }
}

bool __npc_data_write(npc_key id, key field, const value& content)
{
    const value definition = gamedata("npc").records->get(id);
    try {
        if (!definition.is_record())
            throw npc_data_fault("it does not exist");
        check_write(id, definition, field, content);
    } catch (const npc_data_fault& fault) {
        mods_trace_error(concat("Cannot change NPC \"", id, "\": ", fault.what()));
        return false;
    }
    // This changes the entry in the table itself, so it has to come after the checks. The copy
    // keeps a script's later changes to its own value out of the definition.
    definition.as_record()->set(field, deep_copy(content));
    npc_forget_answers();
    return true;
}

bool __npc_data_copy(npc_key new_id, npc_key source)
{
    const value definition = gamedata("npc").records->get(source);
    if (!definition.is_record()) {
        mods_trace_error(concat("Cannot copy NPC \"", source, "\": source does not exist"));
        return false;
    }
    // An entry that already has `new_id` is replaced. Source and copy share no records, so a later
    // write to one leaves the other alone.
    store("npc", new_id, copy_without_speaker(definition));
    return true;
}
