#pragma once
// The real program, `morvast`, plays a script without window and sound card, and is killed in the middle of it.

#include "promise.h"

#include <cstdint>
#include <filesystem>

struct last_words {
    promise made;
    std::vector<std::string> log;  // since the first promise
};

// Its saves lie in `home`/Morvast. The seed chooses the stage, and in it a frame or a save. Throws `fatal_error` when the program
// ends in any other way.
last_words play_and_kill(const std::string& script, const std::filesystem::path& home, std::uint32_t seed);
