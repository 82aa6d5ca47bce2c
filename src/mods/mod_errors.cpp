#include "mods/mod_errors.h"

#include "core/log.h"

void mods_trace_error(const std::string& message, bool)
{
    trace("Mod error: ", message);
    NOT_BUILT("the crash report and the window for a mod's mistake");
}
