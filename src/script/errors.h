#pragma once
// The errors of scripts, and where in the text they happened.

#include "core/value.h"

#include <cstdint>
#include <stdexcept>
#include <string>

// Every error text of the language begins with this, followed by ": ".
constexpr std::string_view script_banner = "Morvast script 1";

struct script_place {
    std::uint32_t line = 1, column = 1;
};

// Raised while a file is read, compiled or run. `what()` is the whole text.
class script_error : public std::runtime_error {
public:
    explicit script_error(const std::string& text, std::string file = {})
        : std::runtime_error(std::string(script_banner) + ": " + text), file(std::move(file))
    {
    }
    std::string file;  // the name of the one that ran; empty when none did
};

// A `break` or `continue` that no loop of its own function holds. It goes out to the loop that runs around the call;
// a caller outside the scripts sees it as an error.
class script_loop_signal final : public script_error {
public:
    script_loop_signal(const std::string& text, std::string file, bool again, value content)
        : script_error(text, std::move(file)), again(again), content(std::move(content))
    {
    }
    bool again;     // continue
    value content;  // what `break` gives the loop
};

std::string place_text(script_place place);  // "in a file at (line L, column C)"
