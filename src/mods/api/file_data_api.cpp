#include "mods/api/mod_api.h"

extern constexpr mod_api_family file_data_api{"File data", "", {}};
