#pragma once
// Who draws what: each subject is a file in subjects/ with one function of its name.

#include "album.h"

#include <span>

struct subject {
    std::string_view name;
    void (*draw)(album& art);
};

std::span<const subject> subjects();
