/*
 * Builds Markdown tables as text and swaps the text between two marks of a page.
 */
#include "page.h"

std::string table(const std::vector<column>& columns, const std::vector<std::vector<std::string>>& rows)
{
    std::string text = "|", line = "|";
    for (const column& c : columns) {
        text += " " + c.title + " |";
        line += c.figures ? " ---: |" : " --- |";
    }
    text += "\n" + line + "\n";
    for (const std::vector<std::string>& row : rows) {
        text += "|";
        for (const std::string& cell : row)
            text += " " + cell + " |";
        text += "\n";
    }
    return text;
}

bool replace_between_marks(std::string& page, const std::string& name, const std::string& content)
{
    const std::string begin = "<!-- " + name + " -->\n", end = "<!-- end -->";
    // The end mark is sought from the begin mark on, so the end of an earlier section does not
    // count.
    const std::size_t from = page.find(begin), to = page.find(end, from);
    if (from == page.npos || to == page.npos)
        return false;
    // Both marks stay, so the same place can be filled again.
    page.replace(from + begin.size(), to - from - begin.size(), "\n" + content + "\n");
    return true;
}
