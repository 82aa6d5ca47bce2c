#include "mods/enabled_mods.h"

#include "foundation/save_database.h"
#include "mods/mod_data.h"
#include "mods/mod_store.h"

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
