/*
 * Reads one named JSON file from each enabled mod that has it and offers checks for what such
 * files contain. A file that can't be used still yields an entry, whose `json` carries the error,
 * so the caller can report it under the mod's name.
 */
#include "ai/profile/mod_files.h"

#include "mods/enabled_mods.h"
#include "mods/mod_data.h"

#include <algorithm>
#include <filesystem>

namespace {

constexpr std::uintmax_t most_bytes = 1 << 20;

json_result read_json(const std::string& path)
{
    std::error_code failure;
    // A failed `file_size` returns the largest possible number, so `failure` must be tested too.
    // `json_read` then deals with the file.
    if (std::filesystem::file_size(path, failure) > most_bytes && !failure)
        return {{}, "file is larger than 1 MB"};
    return json_read(path);
}

}

std::vector<ai::mod_file> ai_read_mod_files(std::string_view name)
{
    std::vector<ai::mod_file> files;
    const std::string file = "gamedata/" + std::string(name);
    for (const enabled_mod& mod : mods_enabled_in_load_order()) {
        const current_mod_scope scope(mods_find(mod.name), file);
        if (const std::optional<std::string> path = mods_resolve_file(file))
            files.push_back({without_control_characters(mod.name), *path, read_json(*path)});
    }
    return files;
}

bool ai_patch_nests_too_deep(const value& patch, int depth)
{
    constexpr int deepest_patch = 8;
    // The outermost value has depth 0, so anything at depth 9 is refused, even a plain number.
    // This also bounds the recursion.
    if (depth > deepest_patch)
        return true;
    const auto too_deep = [&](const value& inner) { return ai_patch_nests_too_deep(inner, depth + 1); };
    if (const record* const object = patch.as_record())
        return std::ranges::any_of(object->members(), too_deep, &record::member::content);
    return patch.is_array() && std::ranges::any_of(patch.as_array()->items, too_deep);
}

std::string without_control_characters(std::string_view text)
{
    std::string printable(text);
    // The unsigned parameter matters: as signed chars, the bytes of UTF-8 letters would be
    // negative and be erased as well.
    std::erase_if(printable, [](unsigned char c) { return c < ' ' || c == '\x7f'; });
    return printable;
}
