#include "game_ui/news_text.h"

#include <algorithm>

namespace {

// Takes away everything from `first` to the next `last`, both included. What never ends stays.
void drop_blocks(std::string& text, std::string_view first, std::string_view last)
{
    for (std::size_t start = text.find(first); start != std::string::npos; start = text.find(first, start)) {
        const std::size_t end = text.find(last, start);
        if (end == std::string::npos)
            return;
        text.erase(start, end + last.size() - start);
    }
}

}

std::string string_news_cleanup(std::string_view text)
{
    std::string plain(text);
    drop_blocks(plain, "{STEAM_CLAN_IMAGE}", "[/img]");
    drop_blocks(plain, "[", "]");
    std::erase_if(plain, [](unsigned char c) { return c > 127 || c == '\r' || c == '\n' || c == '\b' || c == '\f'; });
    plain.erase(0, std::min(plain.find_first_not_of(' '), plain.size()));
    return plain;
}
