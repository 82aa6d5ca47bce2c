// Reads JSON text into values. The game has a reader of its own, because neighbouring records of a data file have mostly the
// same keys and often the same texts. Making use of that takes half the time of a general reader.

#include "core/json.h"

#include "core/files.h"
#include "core/text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <cstring>

namespace {

// Carries a fault from any depth of the recursion to json_parse, which catches it. It holds no
// position: the reader stays where it stopped, and `offset` tells where that is.
struct syntax_error {
    const char* message;
};

constexpr bool is_digit(char c) { return c >= '0' && c <= '9'; }

// Descends through the text with a function for each kind of value and only ever moves `at_`
// forward. It keeps pointers into the text, which must outlive it.
class reader {
public:
    explicit reader(std::string_view text) : start_(text.data()), at_(text.data()), end_(text.data() + text.size()) {}

    value document()
    {
        skip_blanks();
        if (at_ == end_)
            fail("The document is empty.");
        value content = any(nullptr, 0);
        skip_blanks();
        if (at_ != end_)
            fail("More follows after the end of the document.");
        return content;
    }

    std::size_t offset() const { return at_ - start_; }

private:
    [[noreturn]] static void fail(const char* message) { throw syntax_error{message}; }

    // Gives '\0' at the end but also for a zero byte in the text, which is why `take` and
    // `document` compare `at_` with `end_` as well.
    char peek() const { return at_ < end_ ? *at_ : '\0'; }

    void skip_blanks()
    {
        while (at_ < end_ && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t'))
            ++at_;
    }

    bool take(char c)
    {
        if (peek() != c || at_ == end_)
            return false;
        ++at_;
        return true;
    }

    value word(std::string_view spelling, value meaning)
    {
        // substr shortens itself to what is left, so a text that ends in `tru` compares unequal
        // instead of being read past its end.
        if (std::string_view(at_, end_ - at_).substr(0, spelling.size()) != spelling)
            fail("Invalid value.");
        at_ += spelling.size();
        return meaning;
    }

    // `twin` is a value that the next one probably resembles, such as the one at the same place of the record
    // before; null when there is none. Texts that are equal are shared with it, its keys are compared instead of
    // looked up, and its size is reserved.
    value any(const value* twin, int depth)
    {
        switch (peek()) {
        case '{': return object(twin, depth + 1);
        case '[': return list(twin, depth + 1);
        case '"': {
            const std::string_view text = quoted();
            return twin && twin->is_text() && twin->text() == text ? *twin : value(text);
        }
        case 't': return word("true", true);
        case 'f': return word("false", false);
        case 'n': return word("null", value());
        // Also gets the end of the text or a stray bracket, as in `[1,]`; `number` rejects these
        // because it finds no digit.
        default: return number();
        }
    }

    value object(const value* twin, int depth)
    {
        if (depth > json_levels)
            fail("Nested too deeply.");
        ++at_;
        const auto made = make_ref<record>();
        const record* model = twin ? twin->as_record() : nullptr;
        if (model)
            made->reserve(model->size());
        value last;  // the latest member that is a record, kept alive here: a repeated key may replace it
        skip_blanks();
        if (take('}'))
            return made;
        do {
            skip_blanks();
            if (peek() != '"')
                fail("Missing a name for a member.");
            const std::string_view spelling = quoted();
            // While all names so far have matched, the number of members made is also the place of
            // the next one in the model. With a model of a, b, c and a text of a, b, d, the first
            // two take over the model's keys, and d ends the comparison for the rest of this
            // record.
            const record::member* pattern = model && made->size() < model->size() ? &model->members()[made->size()] : nullptr;
            if (!pattern || pattern->name.view() != spelling) {
                model = nullptr;
                pattern = nullptr;  // from here on each name has to be looked up, as it may repeat
            }
            // The key has to be made before `any` runs, because `spelling` may lie in `buffer_`,
            // which the next quoted text overwrites.
            const key name = pattern ? pattern->name : key(spelling);
            skip_blanks();
            if (!take(':'))
                fail("Missing a colon after the name of a member.");
            skip_blanks();
            value content = any(pattern ? &pattern->content : &last, depth);
            if (content.is_record() && !pattern)
                last = content;
            // A repeated key is overwritten in place: a:1, b:2, a:3 becomes a:3, b:2. A name that
            // matched the model needs no search, since the members before it have the model's
            // earlier names, which differ from it.
            if (value* repeated = pattern ? nullptr : made->find(name))
                *repeated = std::move(content);
            else
                made->append_new(name, std::move(content));
            skip_blanks();
        } while (take(','));
        if (!take('}'))
            fail("Missing a comma or } after a member.");
        return made;
    }

    value list(const value* twin, int depth)
    {
        if (depth > json_levels)
            fail("Nested too deeply.");
        ++at_;
        const auto made = make_ref<array>();
        const array* model = twin ? twin->as_array() : nullptr;
        if (model)
            made->items.reserve(model->size());
        skip_blanks();
        if (take(']'))
            return made;
        do {
            skip_blanks();
            const value* before = made->items.empty() ? nullptr : &made->items.back();
            // The same place of the model is preferred to the element before. `any` returns before
            // push_back can move the elements, so the pointer to the last one is valid for as long
            // as it is used.
            made->items.push_back(any(model && made->size() < model->size() ? &model->items[made->size()] : before, depth));
            skip_blanks();
        } while (take(','));
        if (!take(']'))
            fail("Missing a comma or ] after an element.");
        return made;
    }

    value number()
    {
        const char* first = at_;
        const bool negative = take('-');
        const char* digits = at_;
        std::uint64_t whole = 0;
        // With many digits this wraps around, which does no harm: `whole` is used only for up to
        // 18 digits, and those fit.
        while (at_ < end_ && is_digit(*at_))
            whole = whole * 10 + (*at_++ - '0');
        // Refuses a lone minus and leading zeros: 0 and -0.5 pass, 01 doesn't.
        if (at_ == digits || (*digits == '0' && at_ - digits > 1))
            fail("Invalid value.");
        // Short whole numbers skip the general conversion. The sign is applied after the change to
        // double, so that -0 stays a negative zero.
        if (peek() != '.' && peek() != 'e' && peek() != 'E' && at_ - digits <= 18)
            return negative ? -static_cast<double>(whole) : static_cast<double>(whole);

        // from_chars would also accept `1.`, so digits are demanded here after a point and after
        // an exponent.
        const auto some_digits = [&] {
            const char* from = at_;
            while (at_ < end_ && is_digit(*at_))
                ++at_;
            if (at_ == from)
                fail("Missing digits of a number.");
        };
        if (take('.'))
            some_digits();
        if (take('e') || take('E')) {
            if (!take('-'))
                take('+');
            some_digits();
        }
        double n = 0;
        if (std::from_chars(first, at_, n).ec == std::errc::result_out_of_range) {
            n = std::strtod(std::string(first, at_).c_str(), nullptr);  // tells too small, which is 0, from too large
            if (std::isinf(n))
                fail("A number is too large.");
        }
        return n;
    }

    // Reads a quoted text. The result is valid until the next call: it lies in the document or, with escapes, in `buffer_`.
    std::string_view quoted()
    {
        const char* first = ++at_;
        skip_plain();
        if (peek() == '"')
            return {first, static_cast<std::size_t>(at_++ - first)};
        buffer_.assign(first, at_);
        // At each round `at_` stands at a quotation mark, a backslash, a control character or the
        // end, and these are told apart in turn. Plain stretches between escapes are appended
        // whole.
        while (!take('"')) {
            if (at_ == end_)
                fail("Missing a closing quotation mark.");
            if (!take('\\'))
                fail("A control character in a text.");
            escape();
            first = at_;
            skip_plain();
            buffer_.append(first, at_);
        }
        return buffer_;
    }

    // Skips to the next quotation mark, backslash or control character, eight bytes at a time.
    void skip_plain()
    {
        // `ones * c` repeats c in all eight bytes, so the exclusive or turns a match into a zero
        // byte, for which `has_zero` leaves a high bit set. The last test finds bytes below 0x20;
        // its `~eight` leaves out those from 0x80 up, so that characters beyond ASCII don't stop
        // the loop.
        constexpr std::uint64_t ones = 0x0101010101010101u, high = ones * 0x80;
        const auto has_zero = [](std::uint64_t v) { return (v - ones) & ~v & high; };
        for (std::uint64_t eight; end_ - at_ >= 8; at_ += 8) {
            std::memcpy(&eight, at_, 8);
            if (has_zero(eight ^ ones * '"') | has_zero(eight ^ ones * '\\') | ((eight - ones * 0x20) & ~eight & high))
                break;
        }
        // Finds the exact place within the eight bytes that stopped the loop, and goes through the
        // rest when fewer than eight are left.
        while (at_ < end_ && *at_ != '"' && *at_ != '\\' && static_cast<unsigned char>(*at_) >= 0x20)
            ++at_;
    }

    void escape()
    {
        constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        const char letter = peek();
        if (const auto known = letters.find(letter); known != std::string_view::npos) {
            buffer_ += meanings[known];
            ++at_;
            return;
        }
        if (!take('u'))
            fail("Invalid escape in a text.");
        const char32_t c = four_digits();
        if (c < 0xd800 || c >= 0xdc00 || !std::string_view(at_, end_ - at_).starts_with("\\u")) {
            append_character(buffer_, c);
            return;
        }
        at_ += 2;
        const char32_t second = four_digits();  // characters beyond the first 65,536 come in halves
        const bool halves = second >= 0xdc00 && second < 0xe000;
        append_character(buffer_, halves ? 0x10000 + ((c - 0xd800) << 10) + (second - 0xdc00) : bad_character);
        if (!halves)
            append_character(buffer_, second);
    }

    char32_t four_digits()
    {
        std::uint32_t c = 0;
        // The length is tested first to keep from_chars inside the text. It stops at the first
        // character that is no hex digit, so 12g4 fails.
        if (end_ - at_ < 4 || std::from_chars(at_, at_ + 4, c, 16).ptr != at_ + 4)
            fail("Invalid escape in a text.");
        at_ += 4;
        return c;
    }

    const char* start_;
    const char* at_;
    const char* end_;
    std::string buffer_;
};

void fail_at(json_result& result, const char* message, std::string_view text, std::size_t offset)
{
    const std::string_view before = text.substr(0, offset);
    const std::size_t line_start = before.rfind('\n') + 1;  // npos + 1 is 0
    result.error = message;
    result.line = 1 + static_cast<int>(std::count(before.begin(), before.end(), '\n'));
    result.column = 1 + static_cast<int>(character_count(before.substr(line_start)));
}

}

std::string json_result::error_text() const
{
    return line == 0 ? error : error + " (line " + std::to_string(line) + ", column " + std::to_string(column) + ")";
}

json_result json_parse(std::string_view text)
{
    text = skip_byte_order_mark(text);
    json_result result;
    // The encoding of the whole text is tested here, so the reader can pass over bytes from 0x80
    // up without looking closer.
    if (const std::size_t bad = find_malformed(text); bad != std::string_view::npos) {
        fail_at(result, "Malformed text.", text, bad);
        return result;
    }
    reader r(text);
    try {
        // Assigned only after the whole document was read, so an error leaves `content` empty
        // rather than half filled.
        result.content = r.document();
    } catch (const syntax_error& error) {
        fail_at(result, error.message, text, r.offset());
    }
    return result;
}

json_result json_read(const std::string& path)
{
    const std::optional<std::string> text = read_file(path);
    return text ? json_parse(*text) : json_result{.content = {}, .error = "The file can't be read."};
}
