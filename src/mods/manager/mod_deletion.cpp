/*
 * Takes a mod out of the lists and their files first, and then deals with its folder or its
 * workshop item. mod_delete switches the mod off through the manager, drops its record, and
 * searches the saved folder path for a workshop id. An id leads to unsubscribing, no id to
 * deleting the folder.
 */
#include "mods/manager/mod_deletion.h"

#include "core/files.h"
#include "core/log.h"
#include "mods/load_order.h"
#include "mods/manager/mod_lists.h"
#include "mods/manager/mod_meta.h"
#include "mods/mod_data.h"
#include "mods/workshop/checker.h"
#include "mods/workshop/installed_mods.h"

#include <filesystem>

namespace {

// Returns the workshop id from the mod's "meta.ini", else from the list of installed items, else 0.
workshop_item workshop_item_in(const std::string& folder)
{
    const std::optional<ini_file> meta = mod_meta_read(folder);
    if (!meta) {
        trace("Unable to get Workshop ID");
        return installed_item_in(folder);
    }
    const std::optional<std::string> written = meta->find(meta_store_section, "workshop_id");
    std::string digits = written.value_or("");
    // Drops other characters around the number, so "id: 123" gives "123".
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    if (const workshop_item item = workshop_item_of(digits))
        return item;
    const workshop_item listed = installed_item_in(folder);
    if (written || !listed)
        trace(written ? "Workshop ID was invalid" : "Workshop ID was blank");
    return listed;
}

// "Mods/.." has the right parent too, but names the working folder, and "Mods/" names the whole
// mods folder. Deleting either would take far more than one mod.
bool lies_directly_in_mods_folder(const std::filesystem::path& folder)
{
    const std::filesystem::path name = folder.filename();
    return folder.parent_path() == mods_folder_path() && !name.empty() && name != "." && name != "..";
}

}

void mod_delete(std::string name)
{
    const ModData* mod = mods_find(name);
    if (!mod)
        return;
    // Copied, because erasing the record below may free it together with its path.
    const std::string folder = mod->file_path;
    // Adds the name to Mods_Off, so the erasing has to come after it.
    modding_utility_changeOn(name, false);

    known_mods& mods = mods_known();
    std::erase(mods.Mods_Off, name);
    std::erase(mods.Mods_Data_Array, name);
    mods.Mods_Data.erase(name);

    if (const workshop_item item = workshop_item_in(folder)) {
        trace("Unsubscribed from: ", std::to_string(item));
        platform_workshop().unsubscribe(item);
        installed_mods_remove(item);
    } else if (lies_directly_in_mods_folder(folder) && !delete_folder(folder)) {
        trace("Mods: could not delete \"", folder, "\".");
        mods_warn_of_lost_change();
    }
    ugc_postpone_checks();
}
