#include "mods/enabled_mods.h"

#include "core/log.h"

void mods_save_enabled_mods() { NOT_BUILT("list of enabled mods"); }

std::vector<enabled_mod> mods_enabled_in_load_order()
{
    NOT_BUILT("list of enabled mods");
    return {};
}
