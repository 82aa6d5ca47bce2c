/*
 * Reads CSV, reads and edits INI files, and makes MD5 sums and random identifiers. The INI part
 * keeps the raw text of each line beside its parsed section, key and content: lookups use the
 * parsed fields, while writing joins the raw ones, so comments and order survive a change. The
 * other functions stand alone and keep no results between calls.
 */
#include "core/data_formats.h"

#include "core/files.h"
#include "core/text.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <random>
#include <utility>

std::vector<std::vector<std::string>> parse_csv(std::string_view text)
{
    std::vector<std::vector<std::string>> rows;
    std::vector<std::string> row;
    std::string field;
    // `started` tells a last row without a line break from the nothing that follows a final line
    // break.
    bool quoted = false, started = false;
    const auto end_field = [&] {
        row.push_back(std::move(field));
        // A moved-from string has no certain content, so it must be cleared before it is used
        // again.
        field.clear();
    };
    const auto end_row = [&] {
        end_field();
        rows.push_back(std::move(row));
        row.clear();
        started = false;
    };

    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (quoted) {
            // Within quotes, commas and line breaks are plain text and a doubled quote stands for
            // one: "a""b" becomes a"b. A quote opens such a part only at the start of a field.
            if (c != '"')
                field += c;
            else if (i + 1 < text.size() && text[i + 1] == '"')
                field += text[++i];
            else
                quoted = false;
        } else if (c == '\n' || c == '\r') {
            // Skips the second half of a Windows line break, which would otherwise add an empty
            // row.
            i += c == '\r' && i + 1 < text.size() && text[i + 1] == '\n';
            // An empty line still gives a row, with a single empty field.
            end_row();
        } else {
            started = true;
            if (c == ',')
                end_field();
            else if (c == '"' && field.empty())
                quoted = true;
            else
                field += c;
        }
    }
    // This also keeps the last row if its closing quote is lacking.
    if (started || !row.empty())
        end_row();
    return rows;
}

// Silent lines hold no entry. Section headings count among them, even though the constructor reads
// their names.
bool ini_file::line::is_silent() const
{
    const std::string_view text = trim(raw);
    return text.empty() || text.starts_with(';') || text.starts_with('#') || (text.starts_with('[') && text.ends_with(']'));
}

ini_file::ini_file(std::string_view text)
{
    // Entries above the first heading belong to the section with the empty name.
    std::string section;
    for (const std::string& raw : split(skip_byte_order_mark(text), "\n")) {
        line l{.raw = raw, .section = section};
        if (raw.ends_with('\r'))
            l.raw.pop_back();
        // A view into `l.raw`, so it is taken after the carriage return is gone and not used after
        // `l` has moved.
        const std::string_view content = trim(l.raw);
        const std::size_t equals = content.find('=');
        if (content.starts_with('[') && content.ends_with(']')) {
            section = lower(trim(content.substr(1, content.size() - 2)));
            l.section = section;
        } else if (!l.is_silent() && equals != std::string_view::npos) {
            l.key = lower(trim(content.substr(0, equals)));
            std::string_view given = trim(content.substr(equals + 1));
            // One pair of quotes is removed. The size check keeps a lone quote from being taken
            // for both ends.
            if (given.size() > 1 && given.front() == '"' && given.back() == '"')
                given = given.substr(1, given.size() - 2);
            l.content = given;
        }
        lines_.push_back(std::move(l));
    }
    // A text that ends in a line break splits into one empty piece too many. If it stayed, each
    // loading and saving would add a blank line.
    if (!lines_.empty() && lines_.back().raw.empty())
        lines_.pop_back();
}

std::vector<ini_file::line>::const_iterator ini_file::find_line(std::string_view section, std::string_view key) const
{
    return std::find_if(lines_.begin(), lines_.end(), [s = lower(trim(section)), k = lower(trim(key))](const line& l) {
        // Lines without an entry have an empty key, so asking for an empty key finds nothing.
        // Among duplicates the first one counts.
        return !l.key.empty() && l.section == s && l.key == k;
    });
}

std::optional<std::string> ini_file::find(std::string_view section, std::string_view key) const
{
    const auto found = find_line(section, key);
    return found == lines_.end() ? std::nullopt : std::optional(found->content);
}

std::string ini_file::get(std::string_view section, std::string_view key, std::string_view otherwise) const
{
    return find(section, key).value_or(std::string(otherwise));
}

double ini_file::number(std::string_view section, std::string_view key, double otherwise) const
{
    const auto content = find(section, key);
    // The fallback also serves content that isn't a number.
    return content ? parse_number(*content, otherwise) : otherwise;
}

void ini_file::set(std::string_view section, std::string_view key, std::string_view content)
{
    const std::string s = lower(trim(section)), k = lower(trim(key));
    // A line break would start a line of its own.
    const std::string one_line = replace_all(replace_all(content, "\r", ""), "\n", " ");
    // Quoting keeps spaces at the ends and quotes in the content: "a" with its quotes is written
    // as ""a"", and reading takes only the outer pair off.
    const line made{std::string(trim(key)) + "=\"" + one_line + "\"", s, k, one_line};

    if (const auto known = find_line(section, key); known != lines_.end()) {
        lines_[known - lines_.begin()] = made;
        return;
    }
    const auto is_last = [&](const line& l) { return l.section == s && !trim(l.raw).empty(); };
    // Searches from the back for the section's last line that isn't blank. `base()` then points
    // right behind it, so a new entry goes before the blank lines that separate the sections.
    const auto last = std::find_if(lines_.rbegin(), lines_.rend(), is_last);
    // The empty section can't have a heading. If it has no lines yet, `base()` is the start of the
    // file, so the entry lands above the first heading.
    if (last == lines_.rend() && !s.empty()) {
        lines_.push_back({"[" + std::string(trim(section)) + "]", s, {}, {}});
        lines_.push_back(made);
    } else {
        lines_.insert(last.base(), made);
    }
}

std::string ini_file::text() const
{
    std::string out;
    for (const line& l : lines_)
        out += l.raw + '\n';
    return out;
}

std::string md5(std::string_view bytes)
{
    // The table is computed once, at the first call.
    static const auto sines = [] {
        std::array<std::uint32_t, 64> table{};
        for (int i = 0; i < 64; ++i)
            table[i] = static_cast<std::uint32_t>(std::floor(std::abs(std::sin(i + 1.0)) * 4294967296.0));
        return table;
    }();
    constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

    std::string padded(bytes);
    padded += '\x80';
    // Leaves exactly 8 bytes for the length in the last block. A text of 3 bytes is padded to 56
    // and ends at 64; one of 56 has no room left in its first block, so it goes to 120 and ends at
    // 128.
    padded.resize((padded.size() + 8 + 63) / 64 * 64 - 8);
    // The length is that of the text without padding, in bits. Its bytes are appended as they lie
    // in memory, which is right on little-endian machines, as is the copying into `words`.
    const std::uint64_t bits = std::uint64_t(bytes.size()) * 8;
    padded.append(reinterpret_cast<const char*>(&bits), 8);

    std::array<std::uint32_t, 4> state{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    for (std::size_t block = 0; block < padded.size(); block += 64) {
        std::uint32_t words[16];
        std::memcpy(words, padded.data() + block, 64);
        auto [a, b, c, d] = state;
        for (int i = 0; i < 64; ++i) {
            std::uint32_t mixed;
            int word;
            switch (i / 16) {
            case 0:
                mixed = (b & c) | (~b & d);
                word = i;
                break;
            case 1:
                mixed = (d & b) | (~d & c);
                word = (5 * i + 1) % 16;
                break;
            case 2:
                mixed = b ^ c ^ d;
                word = (3 * i + 5) % 16;
                break;
            default:
                mixed = c ^ (b | ~d);
                word = 7 * i % 16;
                break;
            }
            // The sums are meant to wrap at 32 bits, so these types must stay unsigned and of this
            // width.
            const std::uint32_t turned = std::rotl(a + mixed + sines[i] + words[word], turns[i / 16][i % 4]);
            a = d;
            d = c;
            c = b;
            b += turned;
        }
        // The block's result is added to the state before it, which chains the blocks together.
        state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
    }

    std::string out;
    // Bytes go out from the lowest, but within a byte the high digit comes first: 0x67452301 is
    // written as 01234567.
    for (const std::uint32_t word : state)
        for (int byte = 0; byte < 4; ++byte)
            for (const int shift : {4, 0})
                out += "0123456789abcdef"[word >> (byte * 8 + shift) & 15];
    return out;
}

std::string random_uuid()
{
    static std::random_device device;
    std::string out;
    for (int digit = 0; digit < 32; ++digit) {
        // Each digit takes the low four bits of a fresh random number.
        unsigned v = device() & 15;
        // Digit 12 is the version of a random UUID and digit 16 its variant, which must be 8, 9, a
        // or b: a 14 there keeps its low bits 2 and becomes 8 | 2 = 10, an a. The text has no
        // hyphens.
        if (digit == 12)
            v = 4;
        if (digit == 16)
            v = 8 | (v & 3);
        out += "0123456789abcdef"[v];
    }
    return out;
}
