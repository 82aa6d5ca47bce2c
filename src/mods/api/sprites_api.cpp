#include "mods/api/mod_api.h"

extern constexpr mod_api_family sprites_api{"Sprites", "", {}};
