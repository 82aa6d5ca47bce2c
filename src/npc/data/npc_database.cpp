/*
 * Brings the files of both tables into the form that the getters read, and reports mistakes in
 * them. Preparing a file of version 1 fills in what its entries leave out, checks the form of each
 * field and queues the entries in `pending`. Validation later takes the queue and looks at what
 * depends on other entries: presets, aliases, states and "ai" blocks. Faults go through
 * __npc_data_error(), which doesn't return, so each step builds on what the checks before it have
 * established. The cached answers of the getters are dropped whenever the tables change here.
 */
#include "npc/data/npc_database.h"

#include "ai/profile/registry.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "npc/data/npc_definitions.h"
#include "quests/quest_database.h"

#include <algorithm>
#include <cmath>

namespace {

// The entries of version 1 that npc_data_validate() will check.
run_state<std::vector<npc_data_source>> pending;

bool is_scalar(const value& v) { return v.is_text() || v.is_number() || v.is_boolean(); }
// This one entry holds label tables and shared settings in place of a person's values, so it is
// prepared in its own way and left out of the later check.
bool is_general(const npc_data_source& source) { return source.usage == "npc_preset" && source.id == "general"; }
bool allows_pool(key field)
{
    return field == "arma" || field == "armor" || field == "backpack" || field == "grenade_amount" || field == "chest_dropped";
}

// Returns a reference into `entry`, which can be used only as long as that entry keeps the field.
const record& object_in(const npc_data_source& source, const record& entry, std::string_view field)
{
    const value* found = entry.find(key(field));
    if (!found || !found->is_record())
        __npc_data_error(source, field, "expected an object");
    return *found->as_record();
}

// Gives `general` a rule for each known field: a copy of its label table, or the mark `use_preset`
// when it has none. preset_general_get_value() takes that mark to mean that a value is passed on
// as it is.
void take_aliases(const npc_data_source& source, const record& written, const record& aliases, record& general)
{
    for (const auto& [field, labels] : aliases.members()) {
        if (!contains(__npc_data_fields(), field) || !labels.is_record())
            __npc_data_error(source, "aliases." + field.str(), "expected a known field's label table");
        // What a label stands for obeys the same limits as a value written directly, so it may be
        // a pool only in the fields that allow one.
        for (const record::member& label : labels.as_record()->members())
            __npc_data_value_check(source, field, label.content);
    }
    for (const key field : __npc_data_fields()) {
        // A plain value at this place would be returned by preset_general_get_value() for all
        // NPCs, whatever their own entries say. Entries of version 1 may not do that.
        if (written.has(field))
            __npc_data_error(source, field.view(), "version 1 uses aliases, not general forcing");
        general.set(field, aliases.has(field) ? deep_copy(aliases.get(field)) : value(use_preset));
    }
}

// Moves each shared setting up to the top level of `general`, where the getters look for it as a
// rule that is a plain number.
void take_shared_numbers(const npc_data_source& source, const record& written, const record& shared, record& general)
{
    for (const record::member& setting : shared.members())
        if (!contains(__npc_data_shared_fields(), setting.name))
            __npc_data_error(source, "shared." + setting.name.str(), "only the four global settings are supported");
    for (const key name : __npc_data_shared_fields()) {
        // All the settings are required: one that was left out isn't a number, and fails here as
        // well.
        const value number = shared.get(name);
        if (!number.is_number() || !std::isfinite(number.number()))
            __npc_data_error(source, "shared." + name.str(), "expected a finite number");
        if (written.has(name))
            __npc_data_error(source, name.view(), "move this setting into shared");
        general.set(name, number);
    }
}

value prepare_general(const npc_data_source& source, const value& entry)
{
    const record& written = *entry.as_record();
    const record& aliases = object_in(source, written, "aliases");
    const record& shared = object_in(source, written, "shared");
    // Only the copy is changed. `aliases` and `shared` refer into the original, and erasing them
    // there could pull the records away while they are still being read.
    const value general = deep_copy(entry);
    general.as_record()->erase("aliases");
    general.as_record()->erase("shared");
    take_aliases(source, written, aliases, *general.as_record());
    take_shared_numbers(source, written, shared, *general.as_record());
    return general;
}

// Tells whether fields that are left out may be inherited. A preset can't inherit, so it has to
// hold them itself. An NPC has to decide openly, by naming a preset or `no_preset`; "general" is
// refused because it holds rules, not values.
bool inherits(const npc_data_source& source, const record& entry)
{
    if (source.usage != "npc")
        return false;
    const value preset = entry.get("npc_preset");
    if (preset.text().empty() || preset.text() == "general" || preset.text() == use_preset)
        __npc_data_error(source, "npc_preset", "expected a named preset or no_preset");
    return preset.text() != no_preset;
}

// Puts the mark `use_preset` into each field that an NPC with a preset leaves out. The preset's
// value isn't copied, but looked up by npc_get_general() when it is needed, so the preset may be
// loaded after the NPC.
void complete_fields(const npc_data_source& source, record& entry)
{
    const bool has_preset = inherits(source, entry);
    for (const key field : __npc_data_fields()) {
        if (!entry.has(field)) {
            // Without a preset, only `attachment_value` may be missing, and only for an NPC whose
            // `arma` is "no_item". That case skips the check below, which would refuse an
            // undefined value.
            if (has_preset)
                entry.set(field, use_preset);
            else if (source.usage == "npc" && field == "attachment_value" && entry.get("arma").text() == "no_item")
                continue;
            else
                __npc_data_error(source, field.view(), "required field has no preset to inherit from");
        }
        __npc_data_value_check(source, field, entry.get(field));
        // The mark can also be written by hand, and is a fault where there is no preset to turn
        // to.
        if (!has_preset && entry.get(field).text() == use_preset)
            __npc_data_error(source, field.view(), "inheritance requires a concrete NPC preset");
    }
}

void check_further_keys(const npc_data_source& source, const record& entry)
{
    for (const key name : __npc_data_shared_fields())
        if (entry.has(name))
            __npc_data_error(source, name.view(), "belongs in general.shared only");
    if (entry.has("ai") && !entry.get("ai").is_record())
        __npc_data_error(source, "ai", "expected an object; omit it to inherit");
    // npc_get_damage_reduction_from_npcs() would quietly turn a share of 1.5 into 1, so the range
    // is enforced here, where the author of the entry gets told.
    const key reduction("damage_reduction_from_npcs");
    if (const value* share = entry.find(reduction);
        share && !(share->is_number() && share->number() >= 0 && share->number() <= 1))
        __npc_data_error(source, reduction.view(), "expected a number from 0 to 1; omit it to inherit");
}

// A state that doesn't exist would stop the game in the middle of a raid.
void check_states(const npc_data_source& source, const record& entry)
{
    for (const key field : {npc_field_name(npc_field::state_patrol), npc_field_name(npc_field::state_alert)}) {
        // An inherited state is left to the preset's own entry, which is checked in its turn if it
        // is of version 1.
        if (!entry.has(field) || entry.get(field).text() == use_preset)
            continue;
        // The entry may hold a label, so aliases are replaced before the name is looked up.
        const value name = preset_general_get_value(field, entry.get(field));
        if (!npc_state_by_name(name.text()))
            __npc_data_error(source, field.view(), "unknown state " + to_text(name));
    }
}

// Checks the "ai" blocks. A person without any would stand still for good. This only warns, as a mod's script may move it.
void check_mind(const npc_data_source& source, const record& entry, const value& preset)
{
    // One block is enough, whether it stands in the preset or in the entry. Both go into the same
    // diagnostics, where an empty text means that nothing is wrong.
    if (preset["ai"].is_record() || entry.get("ai").is_record()) {
        if (const std::string diagnostics = ai_profile_diagnostics(preset["ai"], entry.get("ai")); !diagnostics.empty())
            __npc_data_error(source, "ai", diagnostics);
        return;
    }
    // Compares the value as a getter would see it: taken from the preset where the entry has the
    // mark, and with aliases replaced.
    const auto holds = [&](npc_field field, std::string_view wanted) {
        const key name = npc_field_name(field);
        const value content = entry.get(name).text() == use_preset ? preset[name] : entry.get(name);
        return preset_general_get_value(name, content).text() == wanted;
    };
    if (source.usage == "npc" && holds(npc_field::state_patrol, "human_general") && !holds(npc_field::faction, "Mutants"))
        trace("Warning! NPC \"", source.id, "\" of \"", source.path, "\" has no \"ai\" block, and will stand still");
}

// Expects "data" to be a record, which the caller has checked. An entry is queued once for each id
// and usage: a later file with the same entry takes the place of the earlier one, so a fault names
// the last file read. If that file is of version 0, the entry leaves the queue and isn't checked.
void __npc_data_queue_validation(const value& file, const std::string& path)
{
    const std::string usage(file["usage"].text());
    for (const record::member& entry : file["data"].as_record()->members()) {
        std::erase_if(*pending, [&](const npc_data_source& queued) { return queued.id == entry.name && queued.usage == usage; });
        if (file["version"].number() != 0)
            pending->push_back({path, usage, entry.name});
    }
}

}

// Callers use a value right after its check without another test, as object_in() does with
// `found`. They depend on both ways out of here, the exception and trace_error(), not coming back.
void __npc_data_error(const npc_data_source& source, std::string_view field, std::string_view message)
{
    const std::string fault = join_text({"field \"", field, "\": ", message});
    if (source.errors_are_thrown)
        throw npc_data_fault(fault);
    trace_error("NPC data \"", source.path, "\", entry \"", source.id, "\", ", fault);
}

void __npc_data_value_check(const npc_data_source& source, key field, const value& content)
{
    if (is_scalar(content))
        return;
    if (!content.is_array())
        __npc_data_error(source, field.view(), "expected a scalar value or supported pool, not null/object");
    if (!allows_pool(field))
        __npc_data_error(source, field.view(), "this getter does not sample pools");
    // Needs a check of its own, as all_of() is true for an empty list. npc_get_field() would have
    // nothing to draw from such a pool.
    if (content.size() == 0)
        __npc_data_error(source, field.view(), "pool must not be empty");
    if (!std::ranges::all_of(content.as_array()->items, is_scalar))
        __npc_data_error(source, field.view(), "pool entries must be scalar values");
}

value npc_data_prepare_entry(const npc_data_source& source, const value& entry)
{
    if (!entry.is_record())
        __npc_data_error(source, "entry", "expected an object");
    // "general" comes back as a new record, while other entries are filled in place and returned
    // themselves.
    if (is_general(source))
        return prepare_general(source, entry);
    complete_fields(source, *entry.as_record());
    check_further_keys(source, *entry.as_record());
    return entry;
}

void __npc_data_check_entry(const npc_data_source& source, const record& entry)
{
    if (is_general(source))
        return;
    const record& presets = *gamedata("npc_preset").records;
    const value general = presets.get("general");
    if (!general.is_record())
        __npc_data_error(source, "general", "missing shared preset data");
    // Stays undefined for the entry of a preset and for an NPC with `no_preset`.
    value preset;
    if (const value name = entry.get("npc_preset"); source.usage == "npc" && name.text() != no_preset) {
        preset = presets.get(name.text());
        if (!preset.is_record())
            __npc_data_error(source, "npc_preset", "unknown preset " + to_text(name));
    }

    for (const key field : __npc_data_fields()) {
        const value content = entry.get(field);
        // Inheritance is one step deep. A preset that holds the mark itself has no value to give,
        // since the getters don't look for a second preset.
        if (content.text() == use_preset && (preset[field].is_undefined() || preset[field].text() == use_preset))
            __npc_data_error(source, field.view(), "selected preset has no inherited value");
        // npc_get_unchecked() returns pools of these two fields before it asks "general" for a
        // rule. Any other value needs one, or preset_general_get_value() would stop the game when
        // the field is first read.
        const bool drawn_at_once = content.is_array() && (field == "arma" || field == "chest_dropped");
        if (!content.is_undefined() && !drawn_at_once && general[field].is_undefined())
            __npc_data_error(source, "general." + field.str(), "missing alias table or internal passthrough marker");
    }
    check_states(source, entry);

    check_mind(source, entry, preset);
}

ref<record> npc_data_prepare(const value& file, const std::string& path)
{
    const std::string usage(file["usage"].text());
    const ref<record> entries(file["data"].as_record());
    if (file["version"].number() != 0) {
        if (!entries)
            __npc_data_error({path, usage, key("data")}, "data", "expected an object");
        // Each name that is set is already in the record, so the loop replaces contents and adds
        // no members to the list it runs over.
        for (const record::member& entry : entries->members())
            entries->set(entry.name, npc_data_prepare_entry({path, usage, entry.name}, entry.content));
    }
    // A file of version 0 may lack "data"; then nothing is queued and an empty reference is
    // returned.
    if (entries)
        __npc_data_queue_validation(file, path);
    // Values cached before this file was read could otherwise hide its entries from the getters.
    npc_forget_answers();
    return entries;
}

void npc_data_validate()
{
    // The queue is emptied before the first check, so a second call finds nothing left to do. An
    // entry that is no longer a record in its table is passed over.
    for (const npc_data_source& source : std::exchange(*pending, {}))
        if (const value entry = gamedata(source.usage).records->get(source.id); entry.is_record())
            __npc_data_check_entry(source, *entry.as_record());
}

void npc_data_clear()
{
    // Entries that still wait belong to the tables being cleared, and would be checked against the
    // next ones.
    pending->clear();
    npc_forget_answers();
    // Mods add factions and quests too, so these are reset together with the game data.
    init_factions();
    init_quest();
}
