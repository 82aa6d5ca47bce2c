#pragma once
// Tables in Markdown, and their places in a page.

#include <string>
#include <vector>

struct column {
    std::string title;
    bool figures = true;
};

std::string table(const std::vector<column>& columns, const std::vector<std::vector<std::string>>& rows);

// Replaces the text between "<!-- NAME -->" and the next "<!-- end -->". False when the page has no such place.
bool replace_between_marks(std::string& page, const std::string& name, const std::string& content);
