/*
 * Keeps the arguments in a single list, made at its first use, which the setter replaces as a
 * whole and the queries read.
 */
#include "core/launch.h"

#include <algorithm>

namespace {

std::vector<std::string>& arguments()
{
    static std::vector<std::string> given;
    return given;
}

}

void set_launch_arguments(std::vector<std::string> given) { arguments() = std::move(given); }
const std::vector<std::string>& launch_arguments() { return arguments(); }
bool launched_with(std::string_view option) { return std::ranges::find(arguments(), option) != arguments().end(); }
