#pragma once
#include <string>

// The characters of a text that a font file lacks. Chinese, Japanese and Korean come from the system's fonts and don't count.
std::string characters_without_letters(const std::string& font, const std::string& text);
