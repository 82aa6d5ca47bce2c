/*
 * Keeps building templates in memory, in two maps of one store: the file listed under each name,
 * and the bytes read from it. Loading an index replaces the list, reads the listed files one by
 * one from the index's folder, then drops buffers whose name is gone. Adding a name changes the
 * list alone, and saving writes that list without touching the buffers.
 */
#include "worldgen/templates/template_index.h"

#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "core/lifetime.h"
#include "worldgen/templates/template_format.h"

namespace {

struct template_store {
    std::map<std::string, std::string, std::less<>> building_filename_dict, building_buffer_dict;
};
run_state<template_store> store;

std::string full_path(const std::string& path)
{
    return path.starts_with('/') ? path : file_root_path(file_root::working) + path;
}

std::string failed_to_load(const std::string& path) { return "Failed to load \"" + path + "\""; }

void drop_buffer(const std::string& name)
{
    if (store->building_buffer_dict.erase(name))
        building_trace("Removing old buffer for building \"", name, "\"");
}

void drop_unlisted_buffers()
{
    // Names are copied out first, because erasing inside the loop would invalidate its iterator,
    // and because drop_buffer() still prints the name after the entry is gone.
    std::vector<std::string> unlisted;
    for (const auto& [name, bytes] : store->building_buffer_dict)
        if (!store->building_filename_dict.contains(name))
            unlisted.push_back(name);
    for (const std::string& name : unlisted) {
        building_trace("Warning! Building \"", name, "\" no longer present in building array");
        drop_buffer(name);
    }
}

}

std::optional<std::string> building_index_try_load(const std::string& index_path)
{
    const std::string path = full_path(index_path);
    const std::optional<std::string> text = read_file(path);
    if (!text)
        return failed_to_load(index_path);
    const json_result index = json_parse(text->c_str());  // up to the first zero byte
    if (!index.ok() || !index.content.as_record())
        return "Contents of \"" + index_path + "\" are corrupted";
    const value listed = index.content["building_index"];
    if (!listed.as_record())
        return "Member variable \"building_index\" is corrupted";

    // The old list stays until the new index has proved readable. A failure after this point
    // leaves the new list in place.
    store->building_filename_dict.clear();
    for (const record::member& entry : listed.as_record()->members())
        building_index_add(entry.name.str(), std::string(entry.content.text()));

    // Keeps the last slash: "/data/maps/index.json" gives "/data/maps/".
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    for (const auto& [name, file] : store->building_filename_dict) {
        // The old bytes go before the new ones are read, so a file that fails leaves its name
        // without a buffer. Names after it are not reached and keep what they had.
        drop_buffer(name);
        const std::optional<std::string> inside = resolve_inside(folder, file);
        std::optional<std::string> bytes = inside && file_exists(*inside) ? read_file(*inside) : std::nullopt;
        if (!bytes)
            return failed_to_load(inside.value_or(file));
        building_trace("Loaded buffer for building \"", name, "\"");
        store->building_buffer_dict[name] = std::move(*bytes);
    }
    drop_unlisted_buffers();
    return {};
}

void building_index_load(const std::string& index_path)
{
    if (const std::optional<std::string> problem = building_index_try_load(index_path))
        building_error(*problem);
}

// A name already listed gets the new file, while a buffer loaded for it stays until the next load.
void building_index_add(const std::string& name, const std::string& file) { store->building_filename_dict[name] = file; }

bool building_index_save(const std::string& index_path, const value& metadata)
{
    const auto listed = make_ref<record>();
    for (const auto& [name, file] : store->building_filename_dict)
        listed->set(key(name), file);
    const auto index = make_ref<record>();
    index->set(key("building_index"), listed);
    index->set(key("metadata"), metadata);
    return write_file(full_path(index_path), json_write_pretty(index));
}

const std::map<std::string, std::string, std::less<>>& building_filename_dict() { return store->building_filename_dict; }

const std::string* building_buffer(std::string_view name) { return find_in(store->building_buffer_dict, name); }
