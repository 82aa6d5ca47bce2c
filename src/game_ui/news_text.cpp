#include "game_ui/news_text.h"

#include <algorithm>

namespace {

// Removes everything from `first` to the next `last`, including both. If a block has no end, the rest of the text is removed.
std::string without_blocks(std::string_view text, std::string_view first, std::string_view last)
{
    std::string kept;
    while (true) {
        const std::size_t start = text.find(first);
        kept += text.substr(0, start);
        const std::size_t end = text.find(last, start);
        if (end == text.npos)
            return kept;
        text.remove_prefix(end + last.size());
    }
}

}

std::string string_news_cleanup(std::string_view text)
{
    std::string plain = without_blocks(without_blocks(text, "{STEAM_CLAN_IMAGE}", "[/img]"), "[", "]");
    std::erase_if(plain, [](unsigned char c) { return c > 127 || c == '\r' || c == '\n' || c == '\b' || c == '\f'; });
    plain.erase(0, std::min(plain.find_first_not_of(' '), plain.size()));
    return plain;
}
