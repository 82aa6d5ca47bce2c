/*
 * Holds the debug switch, which starts off and is changed through the reference.
 */
#include "game/debug_mode.h"

bool& general_debug()
{
    static bool on = false;
    return on;
}
