/*
 * Files exposed values under the shared text of their key, so looking a name up compares pointers
 * and not characters.
 */
#include "script/environment.h"

#include "core/find.h"
#include "core/log.h"

void script_environment::expose(std::string_view name, value function_or_constant)
{
    if (sealed_)
        trace_error("The script environment is sealed; it can't take the name ", name);
    names_[key(name).text()] = std::move(function_or_constant);
}

const value* script_environment::find(key name) const { return find_in(names_, name.text()); }
