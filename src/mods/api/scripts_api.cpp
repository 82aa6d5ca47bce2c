/*
 * Finds script functions by name, runs them and publishes them to other mods. Getting and
 * executing share find_script, which looks at the current mod's files first and then at the table
 * in mods_known that expose_script fills. A mod therefore has to publish a function before another
 * can find it.
 */
#include "mods/api/mod_api.h"

#include "foundation/helpers.h"
#include "mods/api/mod_arguments.h"
#include "mods/mod_data.h"
#include "script/host_calls.h"

namespace {

// The mod's own file wins: if it has "items/food.script", a function published under that name
// stays hidden from it. A miss is reported here, so callers needn't report it again.
ref<function> find_script(const std::string& path)
{
    if (const ModData* mod = mods_current(); mod && mod->scripts.contains(path))
        return mod->scripts.at(path);
    if (const auto& published = mods_known().Mods_Scripts; published.contains(path))
        return published.at(path);
    mods_report_misuse(concat("tried to get a script that does not exists, \"", path, "\""));
    return nullptr;
}

value get_script(const value&, arguments given) { return find_script(name_argument(given, 0)); }

value execute_script(const value& self, arguments given)
{
    const std::string path = name_argument(given, 0);
    // Opened before the search and held until the return, so that both the search and the run
    // happen inside it.
    const current_mod_scope scope(mods_current(), path);
    const ref<function> script = find_script(path);
    // find_script has already reported the miss; raising here also keeps the call below from using
    // a null reference.
    if (!script)
        script_raise("value is not a function, got 'undefined'");
    script->call(self, {});
    return {};
}

value expose_script(const value&, arguments given)
{
    expect_function(given, 1);
    if (function* const script = argument(given, 1).as_function())
        mods_known().Mods_Scripts[name_argument(given, 0)] = ref<function>(script);
    return {};
}

// clang-format off
constexpr mod_function script_functions[] = {
    {"ScriptGet(path)", "The mod's script file with that path as a function, or else the function that a mod published under that name.", get_script},
    {"ScriptExecute(path)", "Runs what `ScriptGet` finds, and drops its result. Without such a script the caller ends with an error.", execute_script},
    {"ScriptExpose(name, function)", "Publishes the function for all mods, in place of an earlier one of that name. It runs as code of the mod that calls it.", expose_script},
};
// clang-format on

}

extern constexpr mod_api_family scripts_api{"Scripts",
    "Every \".script\" file of a mod is compiled when the mod loads, and is known by its path inside the folder, such as "
    "\"items/food.script\". Only init.script runs by itself.",
    script_functions};
