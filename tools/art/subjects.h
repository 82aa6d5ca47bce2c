#pragma once
// The subjects of the pictures. Each is a file in subjects/ with a namespace of its name, whose `draw` draws them.

#include "album.h"

#include <span>

struct subject {
    std::string_view name;
    void (*draw)(album& art);
};

std::span<const subject> subjects();
