#include "mods/mod_runtime.h"

#include "ai/core/barks.h"
#include "ai/profile/registry.h"
#include "ai/roaming/roaming_file.h"
#include "core/log.h"
#include "npc/data/npc_database.h"
#include "npc/data/npc_mod_data.h"

void mods_rebuild_data()
{
    NOT_BUILT("mods");
    ai_profiles_mod_autoload();
    ai_barks_mod_autoload();
    ai_roaming_mod_autoload();
    npc_data_mod_autoload();
    npc_data_validate();
}
