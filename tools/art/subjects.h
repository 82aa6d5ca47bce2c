#pragma once
// The subjects of the pictures. Each is a file in subjects/ with one function of its name, which draws them.

#include "album.h"

#include <span>

struct subject {
    std::string_view name;
    void (*draw)(album& art);
};

std::span<const subject> subjects();
