#pragma once

#include <string>
#include <string_view>

// The plain words of an item of the store's news: without images and markup, on one line, in letters that every font has.
std::string string_news_cleanup(std::string_view text);
