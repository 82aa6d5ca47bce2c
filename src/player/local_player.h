#pragma once

#include "core/value.h"

instance_id player_get_local();            // none in the menu
