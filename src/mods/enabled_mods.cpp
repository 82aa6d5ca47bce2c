/*
 * Links a save slot with the mods in use: saving writes the names in load order, and after
 * loading, each saved name is checked against the mods known now. Writer and reader share one key,
 * so it has to be changed in both.
 */
#include "mods/enabled_mods.h"

#include "foundation/save_database.h"
#include "mods/mod_data.h"
#include "mods/mod_store.h"

namespace {

bool is_at_work(std::string_view name)
{
    const ModData* const mod = mods_find(name);
    return mod && mod->enabled && !mod->failed_to_compile;
}

}

void mods_save_enabled_mods()
{
    const std::vector<std::string>& order = mods_known().Mods_Order;
    db_write_ext("general", "mods", "enabled", make_ref<array>(value_list(order.begin(), order.end())));
    mods_store_note_changes();
}

std::vector<enabled_mod> mods_enabled_in_load_order()
{
    std::vector<enabled_mod> enabled;
    for (const std::string& name : mods_known().Mods_Order)
        if (const ModData* mod = mods_find(name))
            enabled.push_back({name, mod->file_path});
    return enabled;
}

std::vector<std::string> mods_gone_since_save()
{
    std::vector<std::string> gone;
    const value saved = db_read_ext("general", "mods", "enabled");
    // A slot without such a list yields no names, so nothing is reported as gone.
    if (const array* const names = saved.as_array())
        for (const value& name : names->items)
            if (name.is_text() && !is_at_work(name.text()))
                gone.emplace_back(name.text());
    return gone;
}
