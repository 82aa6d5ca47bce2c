/*
 * Checks single values from AI files and gathers the faults in an audit record.
 */
#include "ai/profile/value_checks.h"

#include <cmath>

std::string ai::audit_record::text() const
{
    std::string line;
    for (const std::string& diagnostic : diagnostics)
        line += (line.empty() ? "" : "; ") + diagnostic;
    return line;
}

void __ai_profile_error(ai::audit_record& audit, std::string_view path, std::string_view message)
{
    // The limit holds for the texts only: 20 faults give errors = 20 but 16 diagnostics.
    constexpr std::size_t most_diagnostics = 16;
    audit.valid = false;
    ++audit.errors;
    if (audit.diagnostics.size() < most_diagnostics)
        audit.diagnostics.push_back(std::string(path) + ": " + std::string(message));
}

bool __ai_profile_number(const value& given) { return given.is_number() && std::isfinite(given.number()); }

bool __ai_profile_between(const value& given, double low, double high, bool integer, bool exclusive_low)
{
    if (!__ai_profile_number(given))
        return false;
    const double number = given.number();
    // A whole number is judged by its value, so 3.0 passes and 3.5 does not.
    if (integer && number != std::floor(number))
        return false;
    // With low = 0, exclusive_low refuses 0 and accepts 0.01; high is always included.
    return (exclusive_low ? number > low : number >= low) && number <= high;
}

bool __ai_profile_is_note(key name) { return name.view().starts_with('_'); }
