#include "mods/api/mod_api.h"

extern constexpr mod_api_family particles_api{"Particles", "", {}};
