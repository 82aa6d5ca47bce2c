#pragma once
// Names, limits and texts of the skills that grow by books.

#include "progression/skills.h"

#include <string_view>

struct book_skill_row {
    book_skill base;  // the skill itself, unless it is a specialisation
    int sk_lvl_max;
    std::string_view sk_name, sk_des, sk_des_value;
};
const book_skill_row& book_skill_table(book_skill skill);
