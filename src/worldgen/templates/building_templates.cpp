#include "worldgen/templates/building_templates.h"

#include "core/log.h"

void building_index_load(const std::string&) { NOT_BUILT("building templates"); }
