#pragma once
// "meta.ini" in the folder of a mod. Its author writes the section [mod]; the game keeps the ids of the workshop in [leave
// blank].

#include "core/data_formats.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>

constexpr std::string_view meta_section = "mod", meta_store_section = "leave blank";
constexpr std::array<std::string_view, 5> meta_keys = {"name", "description", "version", "author", "tags"};

std::optional<ini_file> mod_meta_read(const std::string& folder);
void mod_meta_write_id(const std::string& folder, std::string_view key, std::string_view id);  // never creates the file
int mod_meta_faulty_line(const std::string& folder);  // the first line that the manager can't use, from 1; 0 for none

struct mod_meta {
    std::string name, description, version, author, tags;
};

struct ModData;
const mod_meta& mod_meta_of(const ModData& mod);  // its file is only read once while the game runs
