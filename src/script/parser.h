#pragma once
// Turns a script's text into a syntax tree. Raises script_error at the first fault.

#include "script/syntax.h"

#include <memory>

std::shared_ptr<const syntax_tree> script_parse(std::string_view text, const dialect& language);
