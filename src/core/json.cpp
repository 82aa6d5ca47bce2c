/*
 * Turns JSON text into values and values back into text. json_parse checks the encoding and lets
 * RapidJSON's reader send events to value_builder, which keeps a stack of open records and lists
 * and puts each new value into the innermost one. An error gives a message with its line and
 * column, and no content. For writing, writer walks down from a value and appends to one string;
 * its own stack of open containers sets the indentation and stops endless rounds. Both directions
 * share one limit of depth.
 */
#include "core/json.h"

#include "core/files.h"
#include "core/text.h"

#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstring>

namespace {

// Levels of records and lists, for reading and writing alike. Both call themselves for each level,
// so this also bounds the use of the stack.
constexpr std::size_t deepest = 256;
constexpr std::size_t longest = std::size_t(1) << 28;      // written; a record held twice at each level would never end

// Builds values from the parser's events. Files hold long runs of records alike, so each value looks at its twin, the one in
// the same place of the record before: keys are compared instead of looked up, equal texts are shared, lists get their room
// at once.
class value_builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, value_builder> {
public:
    bool Null() { return add(value()); }
    bool Bool(bool b) { return add(value(b)); }
    bool Int(int n) { return add(value(n)); }
    bool Uint(unsigned n) { return add(value(n)); }
    bool Int64(std::int64_t n) { return add(value(n)); }
    bool Uint64(std::uint64_t n) { return add(value(n)); }
    bool Double(double n) { return add(value(n)); }

    bool String(const char* characters, rapidjson::SizeType length, bool)
    {
        const std::string_view text(characters, length);
        const value* twin = levels_.empty() ? nullptr : levels_.back().twin();
        // The twin must be asked for before add, because storing the value moves the level on to
        // its next place.
        return add(twin && twin->is_text() && twin->text() == text ? *twin : value(text));
    }

    bool Key(const char* characters, rapidjson::SizeType length, bool)
    {
        const std::string_view name(characters, length);
        level& l = levels_.back();
        // While the model holds, all keys so far were equal to its own, so the number of members
        // is also the index of the key to expect. After "id" in a record modelled on id, name, x,
        // the size is 1 and "name" is compared. A match takes over the model's key and makes no
        // new one.
        if (l.model && l.object->size() < l.model->size()) {
            l.name = l.model->members()[l.object->size()].name;
            if (l.name.view() == name)
                return true;
        }
        l.model = nullptr;                        // from here on the keys may repeat
        l.name = key(name);
        return true;
    }

    bool StartObject()
    {
        const auto made = make_ref<record>();
        level inside{.object = made.get()};
        if (!levels_.empty()) {
            // The best model is the record in the same place of the outer twin. Without one, the
            // record that closed last in this level serves, such as the item before in a list.
            const value* twin = levels_.back().twin();
            inside.model = twin && twin->is_record() ? twin->as_record() : levels_.back().last_record;
        }
        if (inside.model)
            made->reserve(inside.model->size());
        // The record goes into its parent while still empty and is filled through the plain
        // pointer in its level. If it replaced a repeated key, the old value is gone and the model
        // may have gone with it, so the model is dropped.
        if (!store(made))
            inside.model = nullptr;
        levels_.push_back(inside);
        // Returning false makes the reader stop. The level is pushed before that, so too_deep can
        // tell this stop from a syntax error.
        return levels_.size() <= deepest;
    }

    bool StartArray()
    {
        const auto made = make_ref<array>();
        level inside{.list = made.get()};
        // Unlike a record, a list has no second choice: without a twin it starts with no model.
        if (const value* twin = levels_.empty() ? nullptr : levels_.back().twin())
            inside.model_list = twin->as_array();
        if (inside.model_list)
            made->items.reserve(inside.model_list->size());
        if (!store(made))
            inside.model_list = nullptr;
        levels_.push_back(inside);
        return levels_.size() <= deepest;
    }

    bool EndObject(rapidjson::SizeType)
    {
        const record* finished = levels_.back().object;
        levels_.pop_back();
        // The outermost record has no level around it that could use it as a model.
        if (!levels_.empty())
            levels_.back().last_record = finished;
        return true;
    }

    bool EndArray(rapidjson::SizeType) { levels_.pop_back(); return true; }

    bool too_deep() const { return levels_.size() > deepest; }
    // Moves the result out, so call it once, after a parse that succeeded.
    value take() { return std::move(root_); }

private:
    // One open container: either object or list is set, never both. The pointers own nothing; the
    // tree under root_ keeps their targets alive.
    struct level {
        record* object = nullptr;
        array* list = nullptr;
        const record* model = nullptr;            // the record before, while the keys agree
        const array* model_list = nullptr;        // the same for a list
        const record* last_record = nullptr;      // the record that closed last inside this level
        key name = {};

        // The value at the place where the next one will go, or null. For a record this counts on
        // Key having run just before: it clears the model unless the model has a member at this
        // index with the same name.
        const value* twin() const
        {
            if (list)
                return model_list && list->size() < model_list->size() ? &model_list->items[list->size()] : nullptr;
            return model ? &model->members()[object->size()].content : nullptr;
        }
    };

    bool add(value v)
    {
        store(std::move(v));
        return true;
    }

    // False when the value took the place of an earlier one with the same key, which may have been the model.
    bool store(value v)
    {
        if (levels_.empty()) {
            root_ = std::move(v);
            return true;
        }
        // With a model no search for a repeated key is needed: the keys so far equal the model's,
        // and those differ from each other. Without one each member is looked up, and the last of
        // several equal keys wins, in the place of the first.
        level& l = levels_.back();
        if (l.list) {
            l.list->items.push_back(std::move(v));
        } else if (value* repeated = l.model ? nullptr : l.object->find(l.name)) {
            *repeated = std::move(v);
            l.last_record = nullptr;
            return false;
        } else {
            l.object->append_new(l.name, std::move(v));
        }
        return true;
    }

    std::vector<level> levels_;
    value root_;
};

void place_of(std::string_view text, std::size_t offset, json_result& result)
{
    const std::string_view before = text.substr(0, std::min(offset, text.size()));
    const std::size_t line_start = before.rfind('\n') + 1;      // npos + 1 is 0
    result.line = 1 + static_cast<int>(std::count(before.begin(), before.end(), '\n'));
    result.column = 1 + static_cast<int>(character_count(before.substr(line_start)));
}

}

std::string json_result::error_text() const
{
    return error + " (line " + std::to_string(line) + ", column " + std::to_string(column) + ")";
}

json_result json_parse(std::string_view text)
{
    text = skip_byte_order_mark(text);
    json_result result;
    if (text.empty()) {
        result.error = "The document is empty.";
        result.line = result.column = 1;
        return result;
    }
    // Checked beforehand because the reader isn't told to validate the encoding, and texts go into
    // values as they come.
    if (const std::size_t bad = find_malformed(text); bad != std::string_view::npos) {
        result.error = "Invalid encoding in string.";
        place_of(text, bad, result);
        return result;
    }
    // Takes a length, since a string_view needn't end with a zero byte.
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    value_builder builder;
    // The parser calls itself for each level; the builder stops it at the deepest.
    const auto outcome = reader.Parse<rapidjson::kParseFullPrecisionFlag>(stream, builder);
    if (outcome.IsError()) {
        // When the builder stops the parse, the reader only knows that it was ended, so the real
        // reason comes from the builder.
        result.error = builder.too_deep() ? "Nested too deeply." : rapidjson::GetParseError_En(outcome.Code());
        place_of(text, outcome.Offset(), result);
        return result;
    }
    result.content = builder.take();
    return result;
}

namespace {

// For each byte: 0 to write it as it is, 'u' for a \u form, else the letter after the backslash.
constexpr auto escapes = [] {
    std::array<char, 256> table{};
    // All control characters get the long form first; the lines below then replace those that have
    // a short one, so the order matters.
    for (int c = 0; c < 32; ++c)
        table[c] = 'u';
    table['"'] = '"', table['\\'] = '\\';
    table['\b'] = 'b', table['\f'] = 'f', table['\n'] = 'n', table['\r'] = 'r', table['\t'] = 't';
    return table;
}();

void write_text(std::string& out, std::string_view text)
{
    out += '"';
    // Everything before this index is already in the output. Plain bytes are copied in runs: for
    // a"b the quote at 1 first appends a, then its escape, and the b follows after the loop.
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
    // Below 2^53 whole numbers are written as integers, because the shortest form of a double
    // would make 1000000 into 1e+06. The limit also keeps the cast within range.
    if (size < 9007199254740992.0 && number == std::trunc(number)) {
        const auto end = std::to_chars(digits, std::end(digits), static_cast<std::int64_t>(number));
        out.append(digits, end.ptr);
    } else {
        // Without a precision to_chars gives the fewest digits that read back as the same number;
        // 32 characters are enough for any double.
        const auto end = std::to_chars(digits, std::end(digits), number);
        out.append(digits, end.ptr);
    }
}

// What holds itself is written as null where it comes round again.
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

private:
    void number(double n)
    {
        // JSON has no form for infinity or NaN.
        if (!std::isfinite(n))
            out += "null";
        else if (pretty_ && n != std::trunc(n))
            out += format_number(n, 10);
        else
            write_number(out, n);
    }

    // Puts a container on the stack, or writes null in its place; after false the caller must not
    // call close. Only containers still open count as a repeat, so a record held by two neighbours
    // is written twice. The length is checked only here, so the output can grow somewhat past the
    // limit.
    bool enter(const counted* container)
    {
        const bool is_open = std::find(open_.begin(), open_.end(), container) != open_.end();
        if (is_open || open_.size() >= deepest || out.size() > longest) {
            out += "null";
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
            // The first item is known by its address; all others get a comma before them.
            if (&item != a.items.data())
                out += ',';
            if (pretty_)
                line();
            write(item);
        }
        close(']', a.size());
    }

    void object(const record& r)
    {
        if (!enter(&r))
            return;
        out += '{';
        bool first = true;
        const auto member = [&](const record::member& m) {
            if (!first)
                out += ',';
            first = false;
            if (pretty_)
                line();
            write_text(out, m.name.view());
            out += pretty_ ? " : " : ":";
            write(m.content);
        };
        // Pretty output is sorted by name, so it doesn't depend on the order in which members were
        // added. Compact output keeps that order.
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
        // Removed before the line break, so that the bracket stands one tab further left than the
        // items. An empty container stays on one line.
        open_.pop_back();
        if (pretty_ && size > 0)
            line();
        out += bracket;
    }

    // The pointers lead into the record itself, which must not change while they are in use.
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

std::string write_json(const value& v, bool pretty)
{
    writer w(pretty);
    w.write(v);
    // A text of a mod or a file name may hold malformed bytes, and one of them would make the whole document unreadable.
    return find_malformed(w.out) == std::string::npos ? std::move(w.out) : well_formed(w.out);
}

}

std::string json_write_compact(const value& v) { return write_json(v, false); }
std::string json_write_pretty(const value& v) { return write_json(v, true); }
