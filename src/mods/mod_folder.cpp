#include "mods/mod_folder.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "platform/platform.h"

#include <optional>

namespace {

// Ends with "/". None for what isn't a plain name of an existing folder.
std::optional<std::string> path_of(const std::string& folder)
{
    if (folder.empty() || folder.starts_with('.') || folder.find_first_of("/\\:") != std::string::npos)
        return std::nullopt;
    const std::string path = file_root_path(file_root::working) + "Mods/" + folder + "/";
    return folder_exists(path) ? std::optional(path) : std::nullopt;
}

value finding(int number, const std::string& error) { return ref<record>(new record{{"value", number}, {"error", error}}); }

}

value ugc_pre_check(const std::string& folder)
{
    const auto path = path_of(folder);
    if (!path)
        return finding(1, "Directory does not exist");
    if (!file_exists(*path + "init.script"))
        return finding(2, "'init.script' is a mandatory file");
    const auto meta = read_file(*path + "meta.ini");
    if (!meta)
        return finding(3, "'metadata.ini' is a mandatory file");
    const ini_file content(*meta);
    int number = 4;
    for (const char* key : {"name", "description", "version", "author"}) {
        if (!content.find("mod", key))
            return finding(number, std::string("Missing '") + key + "' in metadata.ini");
        ++number;
    }
    return file_exists(*path + "icon.png") ? finding(0, "") : finding(8, "'icon.png' is required in mod folder");
}

value ugc_check_owner(const std::string& folder)
{
    const auto path = path_of(folder);
    if (!path)
        return -1;
    const auto meta = read_file(*path + "meta.ini");
    if (!meta)
        return -2;
    const auto owner = ini_file(*meta).find("leave blank", "author_id");
    if (!owner || *owner == platform_user_id())
        return true;
    return -3;
}
