#pragma once
// The building templates in memory. An index file lists them by name, each with its file below the index's folder.

#include "core/value.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

// Reads every template that the index lists and drops the others. A relative path starts in the working directory.
// `building_index_try_load` returns what went wrong, for callers that can go on; `building_index_load` makes a building error
// of it.
std::optional<std::string> building_index_try_load(const std::string& index_path);
void building_index_load(const std::string& index_path);

void building_index_add(const std::string& name, const std::string& file);
bool building_index_save(const std::string& index_path, const value& metadata);

const std::map<std::string, std::string, std::less<>>& building_filename_dict();  // file by name
const std::string* building_buffer(std::string_view name);                        // the file's bytes; null when none is loaded
