#pragma once
// "meta.ini" in the folder of a mod. Its author writes the section [mod]; the game keeps the ids of the workshop in [leave
// blank].

#include "core/data_formats.h"

#include <optional>
#include <string>
#include <string_view>

constexpr std::string_view meta_section = "mod", meta_store_section = "leave blank";

std::optional<ini_file> mod_meta_read(const std::string& folder);
void mod_meta_write_id(const std::string& folder, std::string_view key, std::string_view id);  // only into a file that exists

struct mod_meta {
    std::string name, description, version, author, tags;
};

struct ModData;
const mod_meta& mod_meta_of(const ModData& mod);  // read once in a run
