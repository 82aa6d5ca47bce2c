#pragma once
// Files under two roots: the working directory (content, mods) and the player's save area. "/" separates; backslashes in
// data count as "/". Every operation says whether it worked.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class file_root { working, save };
void set_file_root(file_root root, const std::string& folder);
std::string file_root_path(file_root root);  // ends with "/"

// `path` below `base`; nothing when it is absolute or ".." leads out.
std::optional<std::string> resolve_inside(const std::string& base, std::string_view path);

bool file_exists(const std::string& path);
bool folder_exists(const std::string& path);
std::optional<std::string> read_file(const std::string& path);       // nothing when it can't be read or has more than 256 MB
std::optional<std::int64_t> file_modified(const std::string& path);  // not a date, but differs after each writing
// Writes a temporary file, flushes it to disk and renames it over the old one: a crash leaves the old content or the new.
bool write_file(const std::string& path, std::string_view content);
bool append_file(const std::string& path, std::string_view content);
bool copy_file(const std::string& from, const std::string& to);
bool rename_file(const std::string& from, const std::string& to);  // over an existing one
bool delete_file(const std::string& path);
bool delete_folder(const std::string& path);  // with all that is in it
bool create_folder(const std::string& path);  // with its parents; fine when it exists

// Locks the folder for this process until it ends. False when another process has locked it; true where locks don't work.
bool lock_folder(const std::string& path);

struct folder_list {
    std::vector<std::string> folders, files;
};
folder_list list_folder(const std::string& path);  // names, sorted, without hidden ones

std::string_view skip_byte_order_mark(std::string_view text);
