#pragma once
// Puts finished pictures onto pages and writes them with their records, in the form that the engine loads.

#include "album.h"

void write_png(const std::string& path, const canvas& picture);

// One page a group where it fits, sprites.json beside them.
void bind(const album& art, const std::string& folder);
