#pragma once
// CSV and INI files, MD5 digests and random ids.

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Fields may be quoted, a doubled quote stands for one, quoted fields may hold commas and line breaks.
std::vector<std::vector<std::string>> parse_csv(std::string_view text);

// An INI file, which finds texts by section and key. Upper and lower case of these names don't matter; values are trimmed and
// may be quoted. Setting a value leaves all other lines as they are.
class ini_file {
public:
    struct line {
        std::string raw, section, key = {}, content = {};
        bool is_silent() const;  // blank, a comment or the name of a section
    };

    ini_file() = default;
    explicit ini_file(std::string_view text);

    std::optional<std::string> find(std::string_view section, std::string_view key) const;  // absent differs from empty
    std::string get(std::string_view section, std::string_view key, std::string_view otherwise = {}) const;
    double number(std::string_view section, std::string_view key, double otherwise = 0) const;
    void set(std::string_view section, std::string_view key, std::string_view content);
    std::string text() const;
    const std::vector<line>& lines() const { return lines_; }

private:
    std::vector<line>::const_iterator find_line(std::string_view section, std::string_view key) const;
    std::vector<line> lines_;
};

std::string md5(std::string_view bytes);  // 32 lower-case hexadecimal digits
std::string random_uuid();                // version 4, as 32 hexadecimal digits; doesn't use the game's random numbers
