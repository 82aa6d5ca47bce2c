#pragma once
// Names, limits and texts of the skills that grow by books.

#include "progression/skills.h"

#include <string_view>

struct legacy_skill_row {
    legacy_skill base;  // the skill itself, unless it is a specialisation
    int sk_lvl_max;
    std::string_view sk_name, sk_des, sk_des_value;
};
const legacy_skill_row& legacy_skill_table(legacy_skill skill);
