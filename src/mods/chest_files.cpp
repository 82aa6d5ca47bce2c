/*
 * Loads the container types that mods bring along as data. For each mod in load order, the file is
 * looked up, its header is checked, and its entries go one by one through `read_entry`, which
 * checks, stores and resolves them. A bad header drops the whole file, a bad entry only itself,
 * and an unknown sprite only costs the entry its picture. Since a later mod overwrites an earlier
 * one, the load order decides which definition of a chest stays.
 */
#include "mods/chest_files.h"

#include "core/json.h"
#include "core/log.h"
#include "foundation/helpers.h"
#include "inventory/containers/chest_types.h"
#include "mods/api/sprites_api.h"
#include "mods/mod_data.h"
#include "mods/mod_warnings.h"

namespace {

// An entry without one of these fields is skipped. The log names the first missing one.
constexpr std::string_view required_fields[] = {"always_seen", "chance_epic", "chance_legendary", "chance_rare",
    "chance_uncommon", "decay_items", "destroy_when_empty", "from_enemy", "is_drop", "item_max", "item_min", "items",
    "max_durability", "name", "sound_type", "special_items", "sprite"};

std::string line_about_mod(const auto&... parts)
{
    return concat("mods_autoload_chests: mod \"", mods_current_name(), "\" ", parts...);
}

void log_fault(const auto&... parts) { mods_log_file_fault(mods_current_name(), line_about_mod(parts...)); }

void read_entry(key id, const value& entry)
{
    record* const type = entry.as_record();
    if (!type)
        return log_fault("chest \"", id, "\" is not a struct; skipping entry");
    for (const std::string_view field : required_fields)
        if (!type->has(field))
            return log_fault("chest \"", id, "\" missing required field \"", field, "\"; skipping entry");
    // Only a text is looked up as the name of a preset. Items of another kind pass here unchecked.
    if (const value items = entry["items"]; items.is_text() && !chest_is_items_preset(items.text()))
        return log_fault("chest \"", id, "\" has unknown items preset \"", items, "\"; skipping entry");
    if (const value sprite = entry["sprite"]; sprite.is_text() && !mods_sprite_find(sprite)) {
        log_fault("chest \"", id, "\" has unresolvable sprite \"", sprite, "\"; falling back to s_vuoto");
        // This changes the parsed record itself, which is stored below, so the entry stays usable.
        type->set("sprite", "s_vuoto");
    }

    if (chest_type_exists(id))
        trace(line_about_mod("is overwriting existing chest \"", id, "\""));
    chest_store_type(id, ref<record>(type));
    chest_resolve_entry(id);
}

void read_chest_file(const std::string& path)
{
    const json_result file = json_read(path);
    if (!file.ok()) {
        log_fault("has an unparseable \"gamedata/chest.json\"; skipping file");
        return mods_log_file_fault(mods_current_name(), "gamedata/chest.json: " + file.error_text());
    }
    const value version = file.content["version"];
    // The test for a number comes first: a missing version or the text "0" is refused too.
    if (!version.is_number() || version.number() != 0 || file.content["usage"].text() != "chests")
        return log_fault("chest.json has a bad header (need version 0, usage \"chests\"); skipping file");
    const record* const entries = file.content["data"].as_record();
    if (!entries)
        return log_fault("chest.json has no \"data\" struct; skipping file");
    for (const auto& [id, entry] : entries->members())
        read_entry(id, entry);
}

}

void mods_autoload_chests()
{
    for (const std::string& name : mods_known().Mods_Order) {
        // Opened outside of the `try`, so that it still holds when the `catch` below logs the
        // mod's name.
        const current_mod_scope scope(mods_find(name), "gamedata/chest.json");
        try {
            if (const std::optional<std::string> path = mods_resolve_file("gamedata/chest.json"))
                read_chest_file(*path);
        } catch (const std::exception&) {
            // Entries stored before the exception stay, and the loop goes on with the next mod.
            log_fault("failed during chest ingest; skipping mod");
        }
    }
}
