#include "mods/mod_folder.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "platform/platform.h"

#include <optional>

namespace {

bool is_plain_name(const std::string& folder)
{
    return !folder.empty() && !folder.starts_with('.') && folder.find_first_of("/\\:") == std::string::npos;
}

std::string path_of(const std::string& folder) { return file_root_path(file_root::working) + "Mods/" + folder + "/"; }
bool is_there(const std::string& folder) { return is_plain_name(folder) && folder_exists(path_of(folder)); }

value finding(int number, const std::string& error) { return ref<record>(new record{{"value", number}, {"error", error}}); }

}

value ugc_pre_check(const std::string& folder)
{
    if (!is_there(folder))
        return finding(1, "Directory does not exist");
    const std::string path = path_of(folder);
    if (!file_exists(path + "init.script"))
        return finding(2, "'init.script' is a mandatory file");
    const auto meta = read_file(path + "meta.ini");
    if (!meta)
        return finding(3, "'metadata.ini' is a mandatory file");
    const ini_file content(*meta);
    int number = 4;
    for (const char* key : {"name", "description", "version", "author"}) {
        if (!content.find("mod", key))
            return finding(number, std::string("Missing '") + key + "' in metadata.ini");
        ++number;
    }
    return file_exists(path + "icon.png") ? finding(0, "") : finding(8, "'icon.png' is required in mod folder");
}

value ugc_check_owner(const std::string& folder)
{
    if (!is_there(folder))
        return -1;
    if (!file_exists(path_of(folder) + "meta.ini"))
        return -2;
    return mod_may_be_own(folder) ? value(true) : value(-3);
}

bool mod_may_be_own(const std::string& folder)
{
    if (!is_plain_name(folder))
        return false;
    const auto meta = read_file(path_of(folder) + "meta.ini");
    const auto owner = meta ? ini_file(*meta).find("leave blank", "author_id") : std::nullopt;
    return !owner || *owner == platform_user_id();
}
