/*
 * Rebuilds what mods add to the game: it clears the last load, makes a fresh environment of names
 * for scripts, has the mods' files built and runs their init scripts. A reload goes through
 * `mods_rebuild_data`, which replaces the instance `mods`, the one meant to call `mods_load`. A
 * mod whose init script fails is only marked, and the load goes on with the next.
 */
#include "mods/mod_runtime.h"

#include "ai/core/barks.h"
#include "ai/profile/registry.h"
#include "ai/roaming/roaming_file.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "foundation/language.h"
#include "items/item_lookups.h"
#include "mods/api/exposed_names.h"
#include "mods/api/mod_api.h"
#include "mods/chest_files.h"
#include "mods/discovery.h"
#include "mods/mod_assets.h"
#include "mods/mod_errors.h"
#include "mods/mod_host.h"
#include "mods/mod_objects.h"
#include "mods/mod_overruns.h"
#include "mods/mod_scripts.h"
#include "mods/mod_timers.h"
#include "mods/mod_warnings.h"
#include "npc/data/npc_database.h"
#include "npc/data/npc_mod_data.h"
#include "npc/data/npc_references.h"
#include "world/gamedata.h"

namespace {

struct loaded_code {
    ~loaded_code() { forget(); }
    void forget()
    {
        // The field is emptied before `forget_files` runs, so nothing can reach the old
        // environment through it meanwhile, and a second call does nothing.
        if (Mods_Script_Environment)
            std::exchange(Mods_Script_Environment, {})->forget_files();
    }
    ref<script_environment> Mods_Script_Environment;
};
run_state<loaded_code> code;

void mods_clear_data()
{
    mods_forget_timers();
    for (const mod_api_family* family : mod_api_families())
        if (family->forget)
            family->forget();
    // With the scripts gone, the objects destroyed next can't run any and so create no further
    // ones.
    mods_forget_scripts();
    mods_destroy_own_objects();  // clean-up scripts may have created new ones
    mods_forget_shown_errors();
    mods_forget_overruns();
    mods_known() = {};
    mods_note_event_functions();
    code->forget();
}

void make_environment()
{
    const auto names = make_ref<script_environment>(mod_dialect);
    names->host = &mods_script_host();
    names->on_error = mods_script_throw_error;
    for (const mod_api_family* family : mod_api_families())
        for (const mod_function& row : family->functions)
            names->expose(row.name(), make_function(row.name(), row.body));
    mods_expose_names(*names);
    // The clearing has emptied the table of objects, so the exposed ones are entered again, each
    // with the kind of its own name.
    for (const std::string_view object : mod_exposed_objects())
        mods_add_object(key(object), kind_by_name(object));
    names->seal();
    code->Mods_Script_Environment = names;
}

// Runs the init script of each mod that has a compiled one, even if another file of the mod is faulty.
void run_init_scripts()
{
    for (const std::string& name : mods_known().Mods_Data_Array) {
        const ref<ModData> mod(mods_find(name));
        const std::optional<std::string> error = mod->init ? mods_run({mod->init, mod}, "init.script") : std::nullopt;
        if (!error)
            continue;
        // From now on the mod can't create timers, and the next timer step drops those that its
        // init script has made.
        mod->failed_to_compile = true;
        mod->compile_error = error;
        mods_known().Mods_Failed_To_Compile = true;
        trace("Mod \"", name, "\" failed to run \"init.script\".\n", *error);
    }
}

}

const ref<script_environment>& mods_environment() { return code->Mods_Script_Environment; }

void mods_load()
{
    mods_clear_data();
    make_environment();
    mods_build_files();
    ai_profiles_mod_autoload();
    npc_data_mod_autoload();
    run_init_scripts();
    mods_autoload_chests();
    ai_barks_mod_autoload();
    ai_roaming_mod_autoload();
    npc_data_validate();
    mods_check_npc_ai_profiles();
    // This waits until the mods have run, because a later one may add the id that an earlier one
    // missed.
    mods_log_warnings();
}

void mods_rebuild_data()
{
    const kind_id kind = kind_by_name("mods");
    destroy_all(kind);
    create(kind, {});
    item_lookups_build_after_mods();
    gamedata_build_languages();
}

void mods_reload_gamedata()
{
    // Sent first, while the scripts are still attached and their assets still loaded.
    mods_perform_event("mod_unload");
    mods_destroy_own_objects();  // persistent ones would still use the sprites that are freed here
    mods_free_assets();
    gamedata_initialize_and_load();
    mods_rebuild_data();
}
