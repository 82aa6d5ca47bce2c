/*
 * Holds the value of every difficulty modifier and serves it by number to the rules and by name to
 * scripts. Reads go through `stored`, which picks memory or the slot by the current mode; where it
 * finds nothing usable, the default from the table is used. Changes, presets included, go through
 * `difficulty_set`, which marks the preset as "custom". `difficulty_start_up` has to run first,
 * because it creates the state that holds the values and the index of names.
 */
#include "foundation/difficulty.h"

#include "core/find.h"
#include "core/log.h"
#include "core/text_map.h"
#include "foundation/difficulty_table.h"
#include "foundation/save_files.h"

#include <algorithm>
#include <memory>

namespace {

constexpr db_reader slot{"shared"};

// Built once. `values` belongs to sandbox mode and lasts for the run; in save mode the values are read from the slot.
struct difficulty_state {
    // In table order, so the index of a modifier leads straight to its key in the slot.
    std::array<key, difficulty_count> names;
    text_map<int> by_name;
    key section{"difficulty"}, preset_name{"__preset_name"}, store_name{"difficulty_name"};
    bool sandbox = true;
    // Undefined until set or loaded; `stored` reports such an entry as absent, and the default is
    // read instead.
    std::array<value, difficulty_count> values;
    ref<record> data_store;
};

std::unique_ptr<difficulty_state> modifiers;

int modifier_by_name(std::string_view name)
{
    const auto* found = find_in(modifiers->by_name, name);
    if (!found)
        trace_error("Difficulty \"", name, "\" not recognised");
    // An unknown name never gets here, since `trace_error` ends the run; that is why `found` is
    // used without a further check.
    return *found;
}

const difficulty_definition& definition_of(std::string_view name) { return difficulty_table[modifier_by_name(name)]; }

// The modifier's stored value; null when there is none or it is neither a number nor a switch.
const value* stored(int modifier)
{
    const value* found =
        modifiers->sandbox ? &modifiers->values[modifier] : slot.find(modifiers->section, modifiers->names[modifier]);
    return found && is_option(*found) ? found : nullptr;
}

value current(int modifier)
{
    const value* found = stored(modifier);
    return found ? *found : difficulty_table[modifier].standard.as_value();
}

std::size_t find_preset(std::string_view name)
{
    const auto found = std::ranges::find(difficulty_presets, name);
    if (found == difficulty_presets.end())
        trace_error("Difficulty preset \"", name, "\" not found");
    // The position doubles as the index into a definition's `presets`, so those must stand in the
    // order of `difficulty_presets`: "survivor" gives 2.
    return found - difficulty_presets.begin();
}

void set_preset_name(const value& name) { modifiers->data_store->set(modifiers->store_name, name); }

}

void difficulty_start_up(ref<record> data_store)
{
    modifiers = std::make_unique<difficulty_state>();
    modifiers->data_store = data_store ? std::move(data_store) : make_ref<record>();
    set_preset_name("");
    for (int i = 0; i < difficulty_count; ++i) {
        modifiers->names[i] = key(difficulty_table[i].name);
        modifiers->by_name.emplace(difficulty_table[i].name, i);
    }
}

double difficulty_get(difficulty modifier)
{
    // The enum's number is used as the row of the table, so both must keep the same order.
    const int index = static_cast<int>(modifier);
    const value* found = stored(index);
    return found ? found->number() : difficulty_table[index].standard.number;
}

value difficulty_get(std::string_view name) { return current(modifier_by_name(name)); }

void difficulty_set(std::string_view name, const value& content)
{
    const int modifier = modifier_by_name(name);
    // An unset modifier already reads as its default. Storing that same default must still go
    // through, or the entry would stay undefined and `difficulty_sandbox_save` would write it so.
    const bool never_set = modifiers->sandbox && modifiers->values[modifier].is_undefined();
    // Setting the value that is already in force ends here, before the preset's name is replaced
    // by "custom".
    if (!never_set && current(modifier) == content)
        return;
    set_preset_name("custom");
    if (modifiers->sandbox) {
        modifiers->values[modifier] = content;
        return;
    }
    db_open("shared");
    db_write(modifiers->section, name, content);
    db_close();
}

void difficulty_reset(std::string_view name, std::string_view preset)
{
    const difficulty_definition& definition = definition_of(name);
    // A preset may leave a modifier without a value; the default is then taken.
    const option_value chosen = definition.presets[find_preset(preset)];
    difficulty_set(name, (chosen ? chosen : definition.standard).as_value());
}

void difficulty_reset_all(std::string_view preset)
{
    trace("Difficulty: Resetting all settings to preset \"", preset, "\"");
    // Called for its check alone: an unknown preset ends the run before the first modifier is
    // changed.
    find_preset(preset);
    // In save mode each reset opens and closes the slot, so saving on close is switched off for
    // the loop and put back afterwards. Sandbox mode doesn't touch the database here.
    const bool save_on_close = modifiers->sandbox || db_get_save_on_close("shared");
    if (!modifiers->sandbox)
        db_set_save_on_close("shared", false);
    for (const difficulty_definition& definition : difficulty_table)
        difficulty_reset(definition.name, preset);
    // Has to follow the loop, because any reset that changes a value leaves the name at "custom".
    set_preset_name(preset);
    if (!modifiers->sandbox)
        db_set_save_on_close("shared", save_on_close);
}

void difficulty_set_sandbox(bool sandbox)
{
    trace("Set difficulty sandbox = ", sandbox);
    modifiers->sandbox = sandbox;
}

void difficulty_sandbox_load()
{
    trace("Loading difficulty sandbox values");
    db_open("shared");
    // The default is passed along for a modifier that the slot has no entry for.
    for (int i = 0; i < difficulty_count; ++i)
        modifiers->values[i] = db_read(modifiers->section, modifiers->names[i], difficulty_table[i].standard.as_value());
    const value preset = db_read(modifiers->section, modifiers->preset_name);
    // A slot without a preset name yields no text; the shared record then gets an empty one, so
    // that screens always find text.
    set_preset_name(preset.is_text() ? preset : value(""));
    db_close();
}

void difficulty_sandbox_save()
{
    trace("Saving difficulty sandbox values");
    db_open("shared");
    for (int i = 0; i < difficulty_count; ++i)
        db_write(modifiers->section, modifiers->names[i], modifiers->values[i]);
    // The name in force lives in the shared record, so it is copied beside the values, where
    // `difficulty_sandbox_load` looks for it.
    db_write(modifiers->section, modifiers->preset_name, modifiers->data_store->get(modifiers->store_name));
    db_close();
    db_section_save("shared", modifiers->section);
}

std::string_view difficulty_get_type(std::string_view name)
{
    return definition_of(name).standard.kind == option_value::type::toggle ? "toggle" : "range";
}

value difficulty_get_min(std::string_view name) { return definition_of(name).min.as_value(); }
value difficulty_get_max(std::string_view name) { return definition_of(name).max.as_value(); }
std::string_view difficulty_get_description(std::string_view name) { return definition_of(name).description; }
// A position outside the table throws, because of `at`.
std::string_view difficulty_get_internal_name(int position) { return difficulty_table.at(position).name; }
