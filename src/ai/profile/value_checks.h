#pragma once
// Checks of the values in AI files, and the record of the faults that they found.

#include "core/value.h"

#include <string>
#include <string_view>
#include <vector>

namespace ai {

struct audit_record {
    bool valid = true;
    int errors = 0;
    std::vector<std::string> diagnostics = {};  // the first 16, each "PATH: MESSAGE"

    std::string text() const;  // all of them in one line
};

}

void __ai_profile_error(ai::audit_record& audit, std::string_view path, std::string_view message);

bool __ai_profile_number(const value& given);  // finite, and no boolean
bool __ai_profile_between(const value& given, double low, double high, bool integer = false, bool exclusive_low = false);
bool __ai_profile_is_note(key name);  // begins with "_"
