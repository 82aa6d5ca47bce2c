#pragma once
// The 46 settings as they are defined.

#include "foundation/option_value.h"
#include "foundation/settings.h"

#include <array>

using apply_setting = void (*)(double);

struct setting_definition {
    setting id;
    const char* name;
    const char* database;
    const char* section;
    option_value standard;  // unset for the one text among them, the language
    option_value min, max;
    apply_setting apply;
    const char* description;  // plain English or a key of the language tables
};

extern const std::array<setting_definition, setting_count> settings_table;
