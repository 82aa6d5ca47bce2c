#pragma once

#include "script/errors.h"

// Where the file of `running_script()` has got to. There has to be such a file.
script_place running_script_place();
