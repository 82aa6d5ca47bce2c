#include "devtools/debug_menu.h"

#include "core/log.h"

void debug_spawner_initialize() { NOT_BUILT("debug menu"); }
void debug_menu_close() { NOT_BUILT("debug menu"); }
void debug_menu_reset_flags() { NOT_BUILT("debug menu"); }
void debug_menu_handle_keys() { NOT_BUILT("debug menu"); }

bool debug_menu_is_open()
{
    NOT_BUILT("debug menu");
    return false;
}
