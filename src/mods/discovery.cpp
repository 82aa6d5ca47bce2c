#include "mods/discovery.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "core/find.h"
#include "core/text.h"
#include "foundation/helpers.h"
#include "mods/load_order.h"
#include "mods/manager/mod_meta.h"
#include "mods/mod_data.h"
#include "mods/mod_errors.h"
#include "mods/mod_runtime.h"
#include "mods/mod_warnings.h"
#include "script/script.h"

#include <filesystem>

namespace {

constexpr std::string_view init_file = "init.script";

// Lists all files below a folder. The files of a folder come before those of its sub-folders. Links to folders are left out,
// since they may lead in a circle.
void file_find_get_all(const std::string& folder, std::vector<std::string>& files)
{
    const folder_list listed = list_folder(folder);
    for (const std::string& name : listed.files)
        files.push_back(folder + "/" + name);
    for (const std::string& name : listed.folders)
        if (std::error_code fault; !std::filesystem::is_symlink(folder + "/" + name, fault))
            file_find_get_all(folder + "/" + name, files);
}

// Adds the record of a mod. It replaces an earlier one with the same name.
void add_mod(const std::string& name, const std::string& folder, record& enabled)
{
    known_mods& known = mods_known();
    const auto mod = make_ref<ModData>(name, folder);
    if (!enabled.has(name))
        enabled.set(name, true);
    mod->enabled = enabled.get(name).truthy();
    if (mod->enabled)
        file_find_get_all(folder, mod->scripts_to_compile);
    if (!known.Mods_Data.insert_or_assign(name, mod).second)
        return;
    known.Mods_Data_Array.push_back(name);
    (mod->enabled ? known.Mods_Order : known.Mods_Off).push_back(name);
}

void find_local_mods(record& enabled)
{
    for (const std::string& name : list_folder(mods_folder_path()).folders)
        if (name.find('\\') == name.npos)
            add_mod(name, mods_folder_path() + "/" + name, enabled);
}

void find_workshop_mods(record& enabled)
{
    const value installed = mods_list_read(mods_installed_file);
    if (!installed.is_array())
        return;
    for (const value& entry : *installed.as_array()) {
        std::string folder(entry["folder"].text());
        while (folder.ends_with('/') || folder.ends_with('\\'))
            folder.pop_back();
        if (!entry["installed"].truthy() || folder.empty())
            continue;
        if (const std::optional<std::string> meta = read_file(folder + "/meta.ini"))
            add_mod(ini_file(*meta).get("mod", "name", "default"), folder, enabled);
    }
}

ref<function> compile_file(const std::string& relative)
{
    const std::optional<std::string> path = mods_resolve_file(relative);
    const std::optional<std::string> text = path ? read_file(*path) : std::nullopt;
    if (!text)
        throw script_error("the file can't be read");
    return script_compile(*script_parse(skip_byte_order_mark(*text), mod_dialect), mods_environment());
}

// Compiles the scripts of a mod up to the first one with a fault. Those before it can be used.
void scripts_build(ModData& mod)
{
    for (const std::string& path : mod.scripts_to_compile) {
        const std::string relative = path.substr(mod.file_path.size() + 1);
        if (relative.find(".script") == relative.npos)
            continue;
        mod.files.push_back(path);
        try {
            if (relative == init_file)
                mod.init = compile_file(relative);
            mod.scripts[relative] = compile_file(relative);
        } catch (const std::exception& error) {
            return mods_compile_error(std::runtime_error(relative + ": " + error.what()));
        }
    }
}

// Warns the modder when "init.script" has another name or lies in another folder. An editor may have added ".txt", or the mod
// may have been unpacked one folder too deep.
void look_for_misplaced_init(const ModData& mod)
{
    if (file_exists(mod.file_path + "/" + std::string(init_file)))
        return;
    for (const std::string& path : mod.scripts_to_compile)
        if (lower(path.substr(path.rfind('/'))).starts_with("/init."))
            mods_warn("\"" + path.substr(mod.file_path.size() + 1)
                + "\" is not run: it has to be called \"init.script\" and lie in the mod's own folder");
}

// Warns the modder of data files that the game doesn't read. Some names differ from those of the game's own files: a mod has
// "npc.json" and the game "npcs.json".
void look_for_misnamed_data(const ModData& mod)
{
    static const std::vector<std::string> known = {
        "ai_barks.json", "ai_profiles.json", "chest.json", "npc.json", "npc_preset.json", "roaming.json"};
    const std::string folder = "gamedata/";
    for (const std::string& path : mod.scripts_to_compile) {
        const std::string relative = path.substr(mod.file_path.size() + 1);
        if (!lower(relative).starts_with(folder) || lower(relative).find(".json") == relative.npos)
            continue;
        if (!relative.starts_with(folder) || !contains(known, relative.substr(folder.size())))
            mods_warn("\"" + relative + "\" is not read: \"" + folder + "\" may hold " + join(known, ", "));
    }
}

void look_for_faulty_meta(const ModData& mod)
{
    if (const int line = mod_meta_faulty_line(mod.file_path))
        mods_warn(concat("\"meta.ini\", line ", line, " is not understood. Below \"[mod]\" belong lines such as author=You, for ",
            join(std::vector<std::string>(meta_keys.begin(), meta_keys.end()), ", "),
            ". The game reads the file again when it is restarted"));
}

void mods_compile()
{
    for (const std::string& name : mods_known().Mods_Order) {
        ModData& mod = *mods_find(name);
        const current_mod_scope scope(&mod, "");
        mod.compiled = true;
        scripts_build(mod);
        look_for_misplaced_init(mod);
        look_for_misnamed_data(mod);
        look_for_faulty_meta(mod);
    }
    mods_known().Mods_Is_Dirty = false;
}

}

void mods_build_files()
{
    const ref<record> enabled = mods_enabled_read();
    find_local_mods(*enabled);
    find_workshop_mods(*enabled);
    mods_load_order_apply();
    mods_compile();
    mods_enabled_write(enabled);
}
