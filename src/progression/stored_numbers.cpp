/*
 * Reads numbers from the slot's database and fits them to the caller's limits.
 */
#include "progression/stored_numbers.h"

#include "core/log.h"
#include "foundation/save_database.h"

#include <algorithm>
#include <cmath>

double stored_number(std::string_view section, std::string_view name, double if_missing, double least, double most)
{
    const value stored = db_read_ext("general", section, name, if_missing);
    // NaN has to be caught here, because `std::clamp` would return it unchanged.
    const bool usable = stored.is_number() && !std::isnan(stored.number());
    const double taken = usable ? std::clamp(stored.number(), least, most) : if_missing;
    if (!usable || taken != stored.number())
        trace("Warning! The save's \"", section, "\"/\"", name, "\" is ", stored, ", taken as ", taken);
    return taken;
}

int stored_whole(std::string_view section, std::string_view name, int if_missing, int least, int most)
{
    // The limits apply before the cast, which then cuts off the fraction: 3.7 becomes 3.
    return static_cast<int>(stored_number(section, name, if_missing, least, most));
}
