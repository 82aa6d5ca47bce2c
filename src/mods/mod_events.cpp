#include "mods/mod_events.h"

#include "core/log.h"

void mods_perform_event(std::string_view, std::initializer_list<value>) { NOT_BUILT("events for mods"); }
