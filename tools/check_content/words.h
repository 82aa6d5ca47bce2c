#pragma once
#include <string>
#include <string_view>
#include <vector>

// A quoted text or a bare word in code or in a screen.
struct source_word {
    std::string word;
    std::string call;  // the function whose first argument it is, or empty
    int line = 1;
    bool quoted = true;
};

// Comments are left out.
std::vector<source_word> words_of(std::string_view code);
