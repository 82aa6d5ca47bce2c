#pragma once

#include "script/errors.h"

// A script has used up its time or its memory. Unlike other errors, this one has cost the game many frames by the time it is
// raised.
class script_limit_error final : public script_error {
public:
    using script_error::script_error;
};
