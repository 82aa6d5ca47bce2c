/*
 * Turns a folder's name into a path inside the mods folder, then looks there for the files and
 * metadata that a published mod needs, and for signs of another owner. The checks for scripts stop
 * at the first problem and return its number, so the order of the tests decides which one the
 * player hears of.
 */
#include "mods/mod_folder.h"

#include "core/files.h"
#include "foundation/store_account.h"
#include "mods/load_order.h"
#include "mods/manager/mod_meta.h"
#include "platform/platform.h"

namespace {

value finding(int number, const std::string& error) { return ref<record>(new record{{"value", number}, {"error", error}}); }

}

std::string local_mod_folder(const std::string& name)
{
    // Keeps the path directly inside the mods folder: "my.mod" passes, while "..", "a/b" and "C:x"
    // give an empty path.
    const bool is_plain = !name.empty() && !name.starts_with('.') && name.find_first_of("/\\:") == std::string::npos;
    return is_plain ? mods_folder_path() + "/" + name : "";
}

value ugc_pre_check(const std::string& folder)
{
    const std::string path = local_mod_folder(folder);
    if (!folder_exists(path))
        return finding(1, "Directory does not exist");
    if (!file_exists(path + "/init.script"))
        return finding(2, "'init.script' is a mandatory file");
    const std::optional<ini_file> meta = mod_meta_read(path);
    if (!meta)
        return finding(3, "'metadata.ini' is a mandatory file");
    // The numbers follow the order of the keys, 4 for "name" to 7 for "author", so a new key in
    // the list would shift them.
    int number = 4;
    for (const char* key : {"name", "description", "version", "author"}) {
        if (!meta->find(meta_section, key))
            return finding(number, std::string("Missing '") + key + "' in metadata.ini");
        ++number;
    }
    return file_exists(path + "/icon.png") ? finding(0, "") : finding(8, "'icon.png' is required in mod folder");
}

value ugc_check_owner(const std::string& folder)
{
    const std::string path = local_mod_folder(folder);
    if (!folder_exists(path))
        return -1;
    const std::optional<ini_file> meta = mod_meta_read(path);
    if (!meta)
        return -2;
    const std::string persona = steam_get_name_safe();
    // A missing "steam_id" falls back to the player's own name and so matches. Both this name and
    // "author_id" must fit.
    const bool is_own = meta->get(meta_store_section, "steam_id", persona) == persona && mod_may_be_own(folder);
    return is_own ? value(true) : value(-3);
}

bool mod_may_be_own(const std::string& folder)
{
    const std::string path = local_mod_folder(folder);
    const std::optional<ini_file> meta = mod_meta_read(path);
    const auto owner = meta ? meta->find(meta_store_section, "author_id") : std::nullopt;
    return !path.empty() && (!owner || *owner == platform_user_id());
}
