#include "script/environment.h"

#include "core/log.h"

void script_environment::expose(std::string_view name, value function_or_constant)
{
    if (sealed_)
        trace_error("The script environment is sealed; it can't take the name ", name);
    names_[key(name).text()] = std::move(function_or_constant);
}

const value* script_environment::find(key name) const
{
    const auto found = names_.find(name.text());
    return found == names_.end() ? nullptr : &found->second;
}
