#include "mods/mod_runtime.h"

#include "core/log.h"

void mods_rebuild_data() { NOT_BUILT("mods"); }
