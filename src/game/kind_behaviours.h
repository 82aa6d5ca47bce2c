#pragma once
// Which class stands behind which kind. Children behave like their parents unless they have a row of their own.

#include "engine/kinds.h"

#include <string_view>

using behaviour = const instance_class& (*)();
behaviour behaviour_of(std::string_view kind);     // null for kinds that only are there
