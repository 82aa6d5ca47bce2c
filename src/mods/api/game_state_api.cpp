#include "mods/api/mod_api.h"

extern constexpr mod_api_family game_state_api{"Game state", "", {}};
