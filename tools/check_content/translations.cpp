/*
 * Compares two CSV string tables by key and describes each difference in a sentence. The
 * translation is first searched for cut texts, then both tables become maps, and each English key
 * takes its row out of the translation's map. What remains there has no English row.
 */
#include "translations.h"

#include "core/data_formats.h"

#include <map>
#include <regex>
#include <set>

namespace {

std::map<std::string, std::string> texts_by_key(const std::string& table)
{
    std::map<std::string, std::string> texts;
    // The second column is the key and the third the text. Shorter rows are left out, and of two
    // rows with one key the later counts.
    for (const std::vector<std::string>& row : parse_csv(table))
        if (row.size() >= 3)
            texts[row[1]] = row[2];
    return texts;
}

// A comma outside quotes ends a text: the player would read half of it.
std::vector<std::string> cut_texts(const std::string& table)
{
    std::vector<std::string> faults;
    const std::vector<std::vector<std::string>> rows = parse_csv(table);
    // The first row sets the width: when it has three columns, a row of four was cut.
    for (const std::vector<std::string>& row : rows)
        if (row.size() > rows.front().size())
            faults.push_back("a comma outside quotes cuts \"" + row[1] + "\"");
    return faults;
}

// A multiset ignores order but not number, so a translation may move placeholders around but not
// drop or double one.
std::multiset<std::string> markup_of(const std::string& text)
{
    static const std::regex markup(R"(\[[^\]]*\]|\\n)");
    return {std::sregex_token_iterator(text.begin(), text.end(), markup), std::sregex_token_iterator()};
}

// "[Left stick]" is a text in brackets, not a placeholder.
bool names_a_control(const std::string& text) { return text.starts_with('[') && text.find(']') == text.size() - 1; }

}

std::vector<std::string> translation_faults(const std::string& english, const std::string& translation)
{
    std::vector<std::string> faults = cut_texts(translation);
    std::map<std::string, std::string> left = texts_by_key(translation);
    for (const auto& [key, text] : texts_by_key(english)) {
        const auto row = left.extract(key);
        if (!row || (row.mapped().empty() && !text.empty()))
            faults.push_back("no translation of \"" + key + "\"");
        else if (!names_a_control(text) && markup_of(row.mapped()) != markup_of(text))
            faults.push_back("other placeholders or line breaks than in English in \"" + key + "\"");
    }
    for (const auto& [key, text] : left)
        faults.push_back("no English row for \"" + key + "\"");
    return faults;
}
