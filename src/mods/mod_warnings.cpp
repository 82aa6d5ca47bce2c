/*
 * Collects the mistakes of mods, for the log and for a text about each mod. While mods load, a
 * warning is normally just kept, because a later mod may still add what an earlier one missed.
 * `mods_log_warnings` then logs those that still hold, and from that point new ones are logged as
 * they come. A warning made while a script runs begins with the script's file and line.
 */
#include "mods/mod_warnings.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/audio/audio.h"
#include "foundation/helpers.h"
#include "items/item_definitions.h"
#include "mods/mod_assets.h"
#include "mods/mod_data.h"
#include "npc/data/npc_definitions.h"
#include "quests/quest_database.h"
#include "script/running_place.h"
#include "script/script.h"
#include "world/gamedata.h"

namespace {

constexpr std::size_t most_warnings_of_a_mod = 200;

// The rows stand in the order of `mod_subject`, which serves as their index; the assertion below
// checks only their number.
struct subject_row {
    const char* called;
    bool (*exists)(key id);
};

// clang-format off
constexpr subject_row subjects[] = {
    {"item",    [](key id) { return id.view() == "no_item" || item_exists_in_db(id); }},
    {"calibre", [](key id) { return gamedata("caliber").records->has(id); }},
    {"NPC",     [](key id) { return npc_get_exists(id); }},
    {"quest",   [](key id) { return quest_definition(id.view()) != nullptr; }},
    {"sound",   [](key id) { return sound_exists(mods_find_sound(id)); }},
};
// clang-format on
static_assert(std::size(subjects) == std::size_t(mod_subject::count));

struct warning {
    std::string text;
    const subject_row* subject = nullptr;  // if set, the warning only counts while `id` doesn't exist
    key id = {};
    bool is_logged = false;

    // Asked anew each time, so a warning about a missing item vanishes as soon as that item
    // exists.
    bool holds() const { return !subject || !subject->exists(id); }
};

struct mod_warnings {
    std::map<std::string, std::vector<warning>, std::less<>> by_mod;
    bool all_mods_have_loaded = false;
};
run_state<mod_warnings> warnings;

void log(std::string_view mod, const warning& kept)
{
    if (kept.holds() && !kept.is_logged)
        trace("Mod \"", mod, "\", ", kept.text);
}

void keep(std::string_view mod, warning made)
{
    std::vector<warning>& list = warnings->by_mod[std::string(mod)];
    // The text includes the line, so the same missing id on two lines gives two warnings, while a
    // line that runs in every frame gives one. After 200, further ones are dropped.
    if (list.size() >= most_warnings_of_a_mod || contains(list, made.text, &warning::text))
        return;
    if (warnings->all_mods_have_loaded)
        log(mod, made);
    list.push_back(std::move(made));
}

void add(warning made)
{
    if (!mods_current() || !made.holds())
        return;
    made.text = mods_text_with_line(mods_running_line(), made.text);
    keep(mods_current_name(), std::move(made));
}

bool is_running(const ref<function>& file)
{
    // `is_script` has to be asked before the cast, which is only valid for a script function.
    return file && file->is_script() && &static_cast<const script_function&>(*file).file() == running_script();
}

// Returns the name of the running file. A script that all mods share runs for the mod that calls it, so the file may belong to
// another mod; then the name begins with that mod's name.
std::string running_file_name()
{
    for (const auto& [name, mod] : mods_known().Mods_Data) {
        const std::string folder = mod.get() == mods_current() ? "" : name + "/";
        if (is_running(mod->init))
            return folder + "init.script";
        for (const auto& [path, file] : mod->scripts)
            if (is_running(file))
                return folder + path;
    }
    return {};
}

}

std::string mods_running_line()
{
    const std::string file = running_file_name();
    return file.empty() ? file : concat(file, ", line ", std::to_string(running_script_place().line));
}

std::string mods_text_with_line(std::string_view line, std::string_view text)
{
    return line.empty() ? std::string(text) : concat(line, ": ", text);
}

void mods_warn(const std::string& text, bool is_logged) { add({.text = text, .is_logged = is_logged}); }

void mods_expect(mod_subject subject, const value& id)
{
    const subject_row& row = subjects[static_cast<int>(subject)];
    // A value that isn't text, or is an empty one, names nothing and brings no warning.
    if (id.is_text() && !id.text().empty())
        add({concat("there is no ", row.called, " \"", id, "\""), &row, key(id.as_text())});
}

void mods_log_file_fault(std::string_view mod, const std::string& line)
{
    trace(line);
    // Marked as logged, so `mods_log_warnings` doesn't repeat it, while `mods_warnings` still
    // returns it.
    keep(mod, {.text = line, .is_logged = true});
}

std::string mods_warnings(const ModData& mod)
{
    std::vector<std::string> lines;
    if (const auto* found = find_in(warnings->by_mod, mod.mod_name))
        for (const warning& kept : *found)
            if (kept.holds())
                lines.push_back(kept.text);
    return join(lines, "\n");
}

void mods_log_warnings()
{
    // From here on `keep` logs at once. The loop marks nothing as logged, so a second call would
    // repeat these lines.
    warnings->all_mods_have_loaded = true;
    for (const auto& [mod, list] : warnings->by_mod)
        for (const warning& kept : list)
            log(mod, kept);
}

bool mods_have_loaded() { return warnings->all_mods_have_loaded; }

// The flag is reset as well, so the warnings of the next load wait for its end again.
void mods_forget_warnings() { *warnings = {}; }
