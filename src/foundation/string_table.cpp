/*
 * Reads CSV files into maps of texts. A string table finds its columns by the names in its first
 * row, while an alias map takes the first two columns as they come. In both, a later row replaces
 * an earlier one with the same key.
 */
#include "foundation/string_table.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "core/text.h"

#include <algorithm>

namespace {

using csv_row = std::vector<std::string>;

std::optional<std::vector<csv_row>> load_csv(const std::string& file)
{
    const auto text = read_file(file);
    return text ? std::optional(parse_csv(skip_byte_order_mark(*text))) : std::nullopt;
}

std::string with_line_breaks(std::string_view text) { return replace_all(text, "\\n", "\n"); }

}

bool is_key_number(std::string_view text)
{
    // "000123" fails, as its sixth character isn't "_". The length is tested before text[5] is
    // read.
    const bool long_enough = text.size() == 5 || (text.size() > 5 && text[5] == '_');
    return long_enough && std::ranges::all_of(text.substr(0, 5), [](char c) { return c >= '0' && c <= '9'; });
}

std::optional<string_table> load_string_table(const std::string& file)
{
    const auto rows = load_csv(file);
    if (!rows || rows->empty())
        return std::nullopt;
    const csv_row& header = rows->front();
    // A name that isn't found gives header.size(), so the largest of the three equals that size as
    // soon as one is missing.
    const auto column = [&](const char* name) { return std::size_t(std::ranges::find(header, name) - header.begin()); };
    const std::size_t number = column("Number"), key = column("Descriptor"), text = column("Text");
    if (std::max({number, key, text}) == header.size())
        return std::nullopt;

    string_table table;
    // The header row drops out here too, since "Number" isn't five digits.
    for (const csv_row& row : *rows)
        if (row.size() > std::max({number, key, text}) && is_key_number(row[number]))
            table.insert_or_assign(row[key], with_line_breaks(row[text]));
    return table;
}

std::optional<string_table> load_alias_map(const std::string& file)
{
    const auto rows = load_csv(file);
    if (!rows)
        return std::nullopt;
    string_table aliases;
    for (const csv_row& row : *rows)
        if (row.size() >= 2)
            aliases.insert_or_assign(with_line_breaks(row[0]), row[1]);
    return aliases;
}
