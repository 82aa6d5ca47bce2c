#include "mods/api/mod_api.h"

extern constexpr mod_api_family instances_api{"Instances", "", {}};
