#include "worldgen/templates/building_templates.h"

#include "core/log.h"

void building_index_load(const std::string&) { NOT_BUILT("building templates"); }

void building_deserialize(std::string_view, int, int, std::optional<point>, const instance*) { NOT_BUILT("building templates"); }

void building_deserialize_indoor(std::string_view, int, int, int, int, int, int, std::optional<point>, const instance*)
{
    NOT_BUILT("building templates");
}
