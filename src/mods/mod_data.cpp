/*
 * Keeps the known mods and tracks whose code is running. mods_run makes a callback's mod the
 * current one through current_mod_scope, calls the function and turns an exception into text.
 * While it runs, mods_resolve_file and the other functions for the current mod take their answers
 * from the same shared state.
 */
#include "mods/mod_data.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "foundation/helpers.h"
#include "foundation/save_database.h"
#include "mods/mod_errors.h"
#include "mods/mod_overruns.h"
#include "script/limit_error.h"
#include "script/script.h"

#include <algorithm>
#include <filesystem>
#include <utility>

namespace {

struct running_code {
    ref<ModData> mod;
    std::string_view label;
};

run_state<known_mods> known;
run_state<running_code> running;

}

known_mods& mods_known() { return *known; }

ModData* mods_find(std::string_view name)
{
    const auto* found = find_in(known->Mods_Data, name);
    return found ? found->get() : nullptr;
}

ModData* mods_current() { return running->mod.get(); }
std::string_view mods_current_name() { return running->mod ? std::string_view(running->mod->mod_name) : ""; }
std::string_view mods_current_file() { return running->label; }

// Stores the new mod and label and remembers the former ones, so scopes can be nested: when mod A
// runs code of mod B, A is current again afterwards. They have to end in reverse order, as local
// objects do.
current_mod_scope::current_mod_scope(ModData* mod, std::string_view label)
    : mod_before_(std::exchange(running->mod, ref<ModData>(mod))), label_before_(std::exchange(running->label, label))
{
}

current_mod_scope::~current_mod_scope() { *running = {std::move(mod_before_), label_before_}; }

std::optional<std::string> mods_resolve_file(std::string_view relative)
{
    return running->mod ? mods_file_inside(running->mod->file_path, relative) : std::nullopt;
}

std::optional<std::string> mods_file_inside(const std::string& mod_folder, std::string_view relative)
{
    namespace fs = std::filesystem;
    // System calls end a path at a null character, so they would see another name than the one
    // given.
    if (relative.find('\0') != relative.npos)
        return std::nullopt;
    std::string name(relative);
    std::ranges::replace(name, '\\', '/');
    std::error_code folder_fault, file_fault;
    // Resolves links and ".." in both paths, and fails if either doesn't exist.
    const fs::path folder = fs::canonical(mod_folder, folder_fault);
    const fs::path file = fs::canonical(mod_folder + "/" + name, file_fault);
    if (folder_fault || file_fault || !fs::is_regular_file(file, file_fault))
        return std::nullopt;
    // Compares whole path components, not characters. Otherwise "Mods/ab" would seem to contain
    // "Mods/abc/x.png".
    const bool inside = std::mismatch(folder.begin(), folder.end(), file.begin(), file.end()).first == folder.end();
    return inside ? std::optional(file.string()) : std::nullopt;
}

std::string mods_source_of(std::string_view name, const std::string& file)
{
    // With an error code, a missing file gives a fixed time instead of an exception.
    std::error_code fault;
    const auto written = std::filesystem::last_write_time(file, fault).time_since_epoch().count();
    return concat(name, "\n", file, " ", std::to_string(written));
}

ref<function> mods_as_function(const value& given)
{
    if (given.is_function())
        return ref<function>(given.as_function());
    // Captures the type's name as a string of its own, since the call may come long after the
    // given value is gone.
    return make_function("", [type = std::string(type_name(given))](arguments) -> value {
        const script_error fault("the value to be called is not a function, got '" + type + "'");
        mods_script_throw_error(fault);
        throw fault;
    });
}

std::optional<std::string> mods_run(const mod_callback& code, std::string_view label, arguments given, const value& self)
{
    const ref<function> kept = code.func;  // the running code may replace the callback, and would free its own function
    // A skipped function gives the same result as one that succeeded.
    if (mods_is_given_up(*kept))
        return std::nullopt;
    const current_mod_scope scope(code.context.get(), label);
    // Remembered so that a failing callback closes just what was opened during its own run, and
    // not what its caller still uses.
    const bool cursor_was_open = db_is_open();
    try {
        kept->call(self, given);
    } catch (const std::exception& fault) {
        if (db_is_open() && !cursor_was_open)
            db_close(true);  // a function of the game has failed while it had this open
        // Has to come before the text is built, because this overrun may be the one that makes
        // mods_is_given_up true.
        if (dynamic_cast<const script_limit_error*>(&fault))
            mods_note_overrun(kept);
        return concat(mods_caught_error_text(fault),
            mods_is_given_up(*kept) ? "\nThe function is not run again until the mods are loaded anew." : "");
    }
    return std::nullopt;
}
