#pragma once

#include <string>
#include <string_view>

// Returns the plain text of a news item from the store: on one line, without images and markup, and with ASCII letters only.
std::string string_news_cleanup(std::string_view text);
