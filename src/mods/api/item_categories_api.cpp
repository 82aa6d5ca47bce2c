#include "mods/api/mod_api.h"

extern constexpr mod_api_family item_categories_api{"Item categories", "", {}};
