// Writes values as JSON text.

#include "core/json.h"

#include "core/find.h"
#include "core/text.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace {

// In bytes. Without a limit, records that each hold the next one twice would double the text at every level.
constexpr std::size_t longest = std::size_t(1) << 26;

// For each byte: 0 to write it as it is, 'u' for a \u form, else the letter after the backslash.
constexpr auto escapes = [] {
    std::array<char, 256> table{};
    for (int c = 0; c < 32; ++c)
        table[c] = 'u';
    table['"'] = '"';
    table['\\'] = '\\';
    // This and the next four replace the 'u' that the loop has set, so they must come after it.
    table['\b'] = 'b';
    table['\f'] = 'f';
    table['\n'] = 'n';
    table['\r'] = 'r';
    table['\t'] = 't';
    return table;
}();

void write_text(std::string& out, std::string_view text)
{
    out += '"';
    std::size_t written = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto byte = static_cast<unsigned char>(text[i]);
        const char escape = escapes[byte];
        if (!escape)
            continue;
        out.append(text, written, i - written);
        written = i + 1;
        out += '\\';
        out += escape;
        if (escape == 'u') {
            constexpr char digits[] = "0123456789abcdef";
            out += {'0', '0', digits[byte >> 4], digits[byte & 15]};
        }
    }
    out.append(text, written);
    out += '"';
}

void write_number(std::string& out, double number)
{
    char digits[32];
    const double size = std::abs(number);
    // Whole numbers below this size fit the integer type and come out as digits without an
    // exponent; a negative zero becomes 0. Others get the shortest form of a double, which may
    // have an exponent. NaN and infinity must be sorted out before, as `number` does.
    if (size < 9007199254740992.0 && number == std::trunc(number)) {
        const auto end = std::to_chars(digits, std::end(digits), static_cast<std::int64_t>(number));
        out.append(digits, end.ptr);
    } else {
        const auto end = std::to_chars(digits, std::end(digits), number);
        out.append(digits, end.ptr);
    }
}

// Writes null where an array or a record would appear inside itself.
class writer {
public:
    explicit writer(bool pretty) : pretty_(pretty) {}

    void write(const value& v)
    {
        switch (v.type()) {
        case value_type::boolean: out += v.boolean() ? "true" : "false"; return;
        case value_type::text: write_text(out, v.text()); return;
        case value_type::number: number(v.number()); return;
        case value_type::array: list(*v.as_array()); return;
        case value_type::record: object(*v.as_record()); return;
        default: out += "null"; return;
        }
    }

    std::string out;
    // Turns false once something was cut and never back to true. Values that have no JSON form,
    // such as NaN, become null without changing it.
    bool whole = true;

private:
    void cut()
    {
        out += "null";
        whole = false;
    }

    // Asked before each element or member, so the text may pass the limit by what was written
    // since the last check. Nothing is cut in the middle of a text or number.
    bool is_full()
    {
        whole &= out.size() <= longest;
        return out.size() > longest;
    }

    void number(double n)
    {
        if (!std::isfinite(n))
            out += "null";
        else if (pretty_ && n != std::trunc(n))
            out += format_number(n, 10);
        else
            write_number(out, n);
    }

    // `open_` holds the containers being written, from the outermost inwards, so its size is also
    // the depth. With 256 open, the next one is cut. On false the null is already written and
    // nothing was pushed, so the caller must return without `close`. A container that appears
    // twice side by side is written twice, since `close` has removed it in between.
    bool enter(const counted* container)
    {
        const bool is_open = contains(open_, container);
        if (is_open || open_.size() >= json_levels) {
            cut();
            return false;
        }
        open_.push_back(container);
        return true;
    }

    void line()
    {
        out += '\n';
        out.append(open_.size(), '\t');
    }

    void list(const array& a)
    {
        if (!enter(&a))
            return;
        out += '[';
        for (const value& item : a.items) {
            if (is_full())
                break;
            if (&item != a.items.data())
                out += ',';
            if (pretty_)
                line();
            write(item);
        }
        // Also reached after the break, so that a shortened document still has all its closing
        // brackets.
        close(']', a.size());
    }

    void object(const record& r)
    {
        if (!enter(&r))
            return;
        out += '{';
        bool first = true;
        const auto member = [&](const record::member& m) {
            if (is_full())
                return;
            if (!first)
                out += ',';
            first = false;
            if (pretty_)
                line();
            write_text(out, m.name.view());
            out += pretty_ ? " : " : ":";
            write(m.content);
        };
        if (pretty_)
            for (const record::member* m : sorted(r))
                member(*m);
        else
            for (const record::member& m : r.members())
                member(m);
        close('}', r.size());
    }

    void close(char bracket, std::size_t size)
    {
        // Removed before the line is begun, so that the bracket gets one tab less than the
        // contents. An empty container stays on one line, as [] or {}.
        open_.pop_back();
        if (pretty_ && size > 0)
            line();
        out += bracket;
    }

    // Sorts pointers, so the record keeps its own order. They point into the record, which mustn't
    // change while they are used.
    static std::vector<const record::member*> sorted(const record& r)
    {
        std::vector<const record::member*> members;
        members.reserve(r.size());
        for (const auto& m : r.members())
            members.push_back(&m);
        std::sort(members.begin(), members.end(), [](auto* a, auto* b) { return a->name.view() < b->name.view(); });
        return members;
    }

    bool pretty_;
    std::vector<const counted*> open_;
};

// May move the text out of the writer, so `out` is not to be used afterwards; `whole` can still be
// read.
std::string write_json(const value& v, writer& w)
{
    w.write(v);
    // A text of a mod or a file name may hold malformed bytes, and one of them would make the whole document unreadable.
    return find_malformed(w.out) == std::string::npos ? std::move(w.out) : well_formed(w.out);
}

}

std::string json_write_compact(const value& v)
{
    writer w(false);
    return write_json(v, w);
}

std::string json_write_pretty(const value& v)
{
    writer w(true);
    return write_json(v, w);
}

std::optional<std::string> json_write_whole(const value& v, bool pretty)
{
    writer w(pretty);
    std::string text = write_json(v, w);
    // `whole` has its final value only after write_json, so the text is made first and dropped if
    // something was cut.
    return w.whole ? std::optional(std::move(text)) : std::nullopt;
}
