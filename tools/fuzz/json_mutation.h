#pragma once
// Makes broken JSON out of sound documents. The same seed gives the same texts.

#include "core/random.h"

#include <string>

std::string broken_json(random_source& random);

// Reads the text; what can be read must come out the same after being written and read again. False when it doesn't.
bool json_survives(const std::string& text);
