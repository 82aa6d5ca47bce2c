#pragma once

#include "script/errors.h"

// Returns the line and column that the running script has reached. There has to be a running script.
script_place running_script_place();
