#include "progression/skill_factors.h"

#include "core/log.h"

bool skill_hunter_obtained(std::string_view)
{
    NOT_BUILT("hunter skills");
    return false;
}

double sk_k(int)
{
    NOT_BUILT("skill factors");
    return 1;
}
