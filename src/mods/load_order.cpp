/*
 * Keeps the choices about mods in JSON files in the working folder: which are enabled and in what
 * order they load. The readers turn a missing or broken file into an empty result, so loading goes
 * on with defaults. `mods_load_order_apply` merges the saved order with the mods that were found,
 * so it has to run after the search for them.
 */
#include "mods/load_order.h"

#include "core/files.h"
#include "core/find.h"
#include "core/json.h"
#include "core/log.h"
#include "engine/system/system.h"
#include "foundation/helpers.h"
#include "foundation/player_messages.h"
#include "mods/mod_data.h"

std::string mods_folder_path() { return file_root_path(file_root::working) + "Mods"; }
std::string mods_list_path(std::string_view file) { return concat(file_root_path(file_root::working), file); }

void mods_warn_of_lost_change() { warn_player("The game's folder can't be written: after a reload your mods are as they were."); }

value mods_list_read(std::string_view file)
{
    const std::string path = mods_list_path(file);
    if (!file_exists(path))
        return {};
    const json_result json = json_read(path);
    if (json.ok())
        return json.content;
    message_box(concat("There was an error while parsing \"", file, "\", this file will be deleted."));
    message_box(json.error_text());
    // Putting the broken file aside keeps its content, and the next read finds no file instead of
    // the same fault.
    rename_file(path, path + ".broken");
    return {};
}

ref<record> mods_enabled_read()
{
    const value flags = mods_list_read(mods_enabled_file);
    // With an empty record, `add_mod` enables the mods that it finds.
    return flags.is_record() ? ref<record>(flags.as_record()) : make_ref<record>();
}

// The result is also true when the file held this text already and nothing was written.
bool mods_enabled_write(const ref<record>& flags)
{
    const std::string path = mods_list_path(mods_enabled_file);
    const std::string text = json_write_compact(flags);
    // Without any mods, the game doesn't create this file.
    if (read_file(path).value_or("{}") == text || write_file(path, text))
        return true;
    trace("Mods: could not write \"", mods_enabled_file, "\"");
    return false;
}

std::vector<std::string> mods_load_order_read()
{
    const std::string path = mods_list_path(mods_order_file);
    if (!file_exists(path))
        return {};
    const json_result json = json_read(path);
    if (!json.ok())
        trace("Mods: could not read \"", mods_order_file, "\", using the default order. ", json.error_text());
    std::vector<std::string> names;
    if (json.ok() && json.content.is_array())
        for (const value& name : *json.content.as_array())
            if (name.is_text())
                names.emplace_back(name.text());
    return names;
}

// The saved order comes first, then enabled mods that it lacks. With A, B, C enabled and C, X, A
// saved, the merged list is C, X, A, B; X isn't enabled and is erased, which leaves C, A, B.
std::vector<std::string> mods_load_order_sorted(const std::vector<std::string>& enabled, const std::vector<std::string>& saved)
{
    std::vector<std::string> order = mods_load_order_dispatch_list(saved, enabled);
    std::erase_if(order, [&](const std::string& name) { return !contains(enabled, name); });
    return order;
}

std::vector<std::string> mods_load_order_dispatch_list(const std::vector<std::string>& first, const std::vector<std::string>& all)
{
    std::vector<std::string> order;
    for (const std::vector<std::string>* names : {&first, &all})
        for (const std::string& name : *names)
            if (!contains(order, name))
                order.push_back(name);
    return order;
}

void mods_load_order_apply()
{
    known_mods& known = mods_known();
    known.Mods_Order = mods_load_order_sorted(known.Mods_Order, mods_load_order_read());
    // Needs the new `Mods_Order` from the line before: the enabled mods lead in that order, and
    // the others follow as they were found.
    known.Mods_Data_Array = mods_load_order_dispatch_list(known.Mods_Order, known.Mods_Data_Array);
}
