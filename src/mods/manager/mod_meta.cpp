/*
 * Reads a mod's "meta.ini" for the manager and writes workshop ids into it. mod_meta_read opens
 * the file anew on each call, while mod_meta_of keeps the five texts for display in Mods_Meta, by
 * the mod's name. Writing an id leaves that store as it is, since it holds no ids.
 */
#include "mods/manager/mod_meta.h"

#include "core/files.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "mods/mod_data.h"

#include <algorithm>
#include <map>

namespace {

run_state<std::map<std::string, mod_meta>> Mods_Meta;

std::string meta_path(const std::string& folder) { return folder + "/meta.ini"; }

mod_meta mod_load_mod_meta_data(const ModData& mod)
{
    const std::optional<ini_file> file = mod_meta_read(mod.file_path);
    if (!file) {
        trace(folder_exists(mod.file_path) ? "Mod Error: File didnt exist to load meta data."
                                           : "Mod Error: Folder didnt exist to load meta data.");
        // A missing file gives "No Data" for all five texts, a missing key in an existing file
        // "Not Loaded".
        const std::string none = "No Data";
        return {none, none, none, none, none};
    }
    const auto text = [&](std::string_view key) { return file->get(meta_section, key, "Not Loaded"); };
    return {text("name"), text("description"), text("version"), text("author"), text("tags")};
}

}

std::optional<ini_file> mod_meta_read(const std::string& folder)
{
    // An empty folder would turn the path into "/meta.ini", at the root of the drive.
    const auto text = folder.empty() ? std::nullopt : read_file(meta_path(folder));
    return text ? std::optional(ini_file(*text)) : std::nullopt;
}

void mod_meta_write_id(const std::string& folder, std::string_view key, std::string_view id)
{
    std::optional<ini_file> file = mod_meta_read(folder);
    if (!file)
        return;
    file->set(meta_store_section, key, id);
    if (!write_file(meta_path(folder), file->text()))
        trace("Mods: could not write \"", meta_path(folder), "\".");
}

int mod_meta_faulty_line(const std::string& folder)
{
    const std::optional<ini_file> file = mod_meta_read(folder);
    // Uses the file unchecked, so the condition below has to test the file first.
    const auto is_told = [&](std::string_view key) { return !file->get(meta_section, key).empty(); };
    if (!file || std::ranges::all_of(meta_keys, is_told))  // with all keys given, other lines are no mistakes
        return 0;
    // Finds, for example, a misspelt "nmae" in [mod], or a line in a section that the game doesn't
    // know.
    const auto tells_nothing = [](const ini_file::line& line) {
        return !line.is_silent() && line.section != meta_store_section
            && (line.section != meta_section || !contains(meta_keys, line.key));
    };
    const auto found = std::ranges::find_if(file->lines(), tells_nothing);
    // The line at index 3 is reported as 4, which leaves 0 free for "none".
    return found == file->lines().end() ? 0 : int(found - file->lines().begin()) + 1;
}

const mod_meta& mod_meta_of(const ModData& mod)
{
    // A std::map doesn't move its entries when others are added, so references returned earlier
    // stay valid.
    auto known = Mods_Meta->find(mod.mod_name);
    if (known == Mods_Meta->end())
        known = Mods_Meta->emplace(mod.mod_name, mod_load_mod_meta_data(mod)).first;
    return known->second;
}
