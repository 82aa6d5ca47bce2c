/*
 * Checks single values for API functions and throws `mod_misuse` when one doesn't fit. The checks
 * all end in `refuse_value`, which never returns, so the code after a check can rely on the value.
 */
#include "mods/api/misuse.h"

#include "foundation/helpers.h"

void refuse_value(const value& given, std::string_view role, std::string_view expected)
{
    throw mod_misuse{concat("gave \"", given, "\" as ", role, "; expected ", expected)};
}

std::string required_text(const value& given, std::string_view role)
{
    if (!given.is_text())
        refuse_value(given, role, "a text");
    return std::string(given.text());
}

key required_id(const value& given, std::string_view role)
{
    if (given.text().empty())
        refuse_value(given, role, "a text that is not empty");
    return id_in(given);
}

double number_between(const value& given, std::string_view role, double least, double most)
{
    // Written as a negation so that NaN, which fails both comparisons, is refused too. Both limits
    // are allowed.
    if (!given.is_number() || !(given.number() >= least && given.number() <= most))
        refuse_value(given, role, concat("a number from ", least, " to ", most));
    return given.number();
}
