/*
 * Makes broken scripts and JSON and runs them in the script engine against a tiny world. next()
 * copies a text from scripts_ and damages it; run() executes it in two dialects and reads it as
 * JSON. A short text that ran to its end joins scripts_, so later inputs build on it. Script
 * errors are expected and caught, so what the runs look for is a crash or a hang.
 */
#include "fuzz/mutation.h"

#include <algorithm>

namespace {

// clang-format off
constexpr const char* sound_scripts[] = {
    "let a = [1, 2, {x: 3}] a[2].x += 4 a[5] = a while a[0] < 9 { a[0] += 1 if a[0] == 5 { continue } if a[0] == 7 { break a } }",
    "fib = function (n) { if n < 2 { return n } fib(n - 1) + fib(n - 2) } fib(9)",
    "with thing { self.hp = 3 with {a: 1} { self.a += 1 Drop(self) } break }",
    "match Text(5) { case \"5\" { 1 } else { 2 } case 3 { do { let x = 1 x } } } new Call(function { self.q = #F00 }).q |> Text",
    "f = function (a b) { Call(f) } f(1 2) g = [f] g[0](1) r = {Get: f} r.x r[`for`] = 0x1F << 3 & ~5 // 2 % 0",
    "x = not_there x.y = 3 self.z = self let t = \"a\\n\" t = t + t + @\"b\" t < \"c\" and true xor false or !t",
    "build Box { width = 5 height = width * 2 build Box { return 3 } click = fn(a) { self.n += a } name = \"x\" + \"y\" }",
    "var i = 0 var r = while i < 10 { i += 1 build Box { continue } if i > 4 { break i } } r",
    "var f = fn(v) { if v == undefined { 2 } else { v } } :f = 3 :f += 4 var e = {Get: f, Set: f} e.a = e.b 7 div 2 mod 3",
    "var a = {b: {c: fn { break }}} while true { a.b.c() } do { var a = 1 } a.b[\"c\"] 1 | 2 == 2 && true || false",
    "{\"a\": [1, 2.5e3, -0, true, null, \"\\u00e9\\n\"], \"b\": {\"c\": {}}}",
};
// clang-format on

// clang-format off
constexpr const char* pieces[] = {
    "(", ")", "[", "]", "{", "}", ";", ":", ",", ".", "=", " = ", "+=", " + ", " - ", "*", "/", "//", "--", " div ", "%", "==", "!=", "<", "<=", ">", "!", "~", ">>",
    "<<", "&", "^", "|", " and ", " or ", " xor ", "|>", "<|", "do {", "if x {", "else {", "while true {", "for", "with x {", "match x {", "case 1 {", "let a = ",
    "var a = ", "function (a) {", "fn(a) {", "break ", "continue ", "return ", "new ", "self", "build Box {", "a", "x", "self.x", "1", "0.5", "1e9", "1000000000", "-1", "NaN", "infinity",
    "undefined", "\"", "\\", "@\"", "'", "`", "#FFF", "\n", "\xff", "\xc3\xa9", "Call(", "Text(", "Drop(", "thing", "a[0]", "a.b", "Get", "Set"};
// clang-format on

struct small_world final : script_host {
    // All owners share one record, so what a script sets on one instance it finds on the other.
    // The result is filled in even when the owner is no instance and the answer is false.
    bool get_field(const value& owner, key name, value& result) override
    {
        result = members->get(name);
        return owner.is_instance();
    }
    bool set_field(const value& owner, key name, const value& content) override
    {
        members->set(name, content);
        return owner.is_instance();
    }
    value_list instances(const value&) override { return {instance_id{1}, instance_id{2}}; }

    ref<record> members = make_ref<record>();
};

// Puts a new record on the running file's stack of selves and returns the function that takes it
// off again and hands the record back. The closure holds the record, so it stays alive until then.
// Both look up the running script anew, as there may be none.
value open_box(arguments)
{
    const auto element = make_ref<record>();
    if (script_file* file = running_script())
        file->push_self(element);
    return make_function("Close", [element](arguments) -> value {
        if (script_file* file = running_script())
            file->pop_self();
        return element;
    });
}

}

// Keeps the clock that was set before, which the destructor puts back.
mutation::mutation(unsigned seed)
    : random_(seed), scripts_(std::begin(sound_scripts), std::end(sound_scripts)), clock_before_(set_game_clock(clock_))
{
}

mutation::~mutation() { set_game_clock(clock_before_); }

void mutation::change(std::string& text)
{
    // The range may begin at the end of the text and is cut to what is left: in a text of 10
    // characters, from 8 on, the length is at most 2.
    const std::size_t from = any(text.size() + 1), length = any(std::min<std::size_t>(text.size() - from, 30) + 1);
    switch (any(6)) {
    case 0: text.erase(from, length); break;
    case 1: text.insert(from, pieces[any(std::size(pieces))]); break;
    case 2: text.replace(from, length, pieces[any(std::size(pieces))]); break;
    case 3: text.insert(any(text.size() + 1), text.substr(from, length)); break;
    case 4: {
        const std::string& other = scripts_[any(scripts_.size())];
        // Splices in a stretch of another script, up to 59 characters long.
        text.insert(from, other.substr(any(other.size() + 1), any(60)));
        break;
    }
    default:
        if (!text.empty() && random_.chance(20)) {
            const std::string piece = text.substr(from, length);
            std::string many;
            // Repeating a piece, such as an opening bracket, makes deep nesting. With 30
            // characters and 2999 rounds the text grows by 89970.
            for (std::size_t i = any(3000); i > 0; --i)
                many += piece;
            text.insert(from, many);
        } else if (from < text.size()) {
            text[from] = static_cast<char>(any(256));
        }
    }
}

std::string mutation::next()
{
    std::string text = scripts_[any(scripts_.size())];
    for (std::size_t changes = 1 + any(6); changes > 0; --changes)
        change(text);
    return text;
}

void mutation::run(const std::string& input)
{
    // Shows afterwards whether at least one of the two dialects ran to its end.
    const long before = ended_;
    run_as(input, mod_dialect);
    run_as(input, screen_dialect);
    if (const json_result json = json_parse(input); json.ok())
        json_parse(json_write_compact(json.content));
    // What still runs is a good start for more, as long as it stays small.
    if (ended_ > before && input.size() < 400) {
        // From 500 scripts on, a new one replaces a learned one. The 11 sound scripts stay in
        // front: the index is 11 plus a number below 489.
        if (scripts_.size() < 500)
            scripts_.push_back(input);
        else
            scripts_[std::size(sound_scripts) + any(scripts_.size() - std::size(sound_scripts))] = input;
    }
}

void mutation::run_as(const std::string& input, const dialect& language)
{
    // The clock's step depends on the dialect's limit: a limit of 3 gives 100 per reading, and 30
    // readings make 3000.
    clock_->per_reading = language.time_limit * 1000 / 30;
    // Declared before the environment, which keeps a plain pointer to it as host.
    small_world world;
    const auto names = make_ref<script_environment>(language);
    names->host = &world;
    names->expose("Box", make_function("Box", open_box));
    names->expose("Text", make_function("Text", [](arguments given) -> value { return to_text(argument(given, 0)); }));
    // Empties a record that the script may still be using, for instance as self.
    names->expose("Drop", make_function("Drop", [](arguments given) -> value {
        if (record* r = argument(given, 0).as_record())
            r->clear();
        return {};
    }));
    // Passes all its arguments on, the function itself included, so a script can make a function
    // call itself through here.
    names->expose("Call", make_function("Call", [](const value& self, arguments given) -> value {
        function* f = argument(given, 0).as_function();
        return f ? script_call_for(*f, self, given) : value();
    }));
    names->expose("thing", asset_id{1, 1});
    try {
        const auto file = script_compile(*script_parse(input, language), names);
        to_text(file->call({}, {}));
        // The second call meets what the first one left behind in the environment and the world.
        // Only an input that comes through both counts as ended.
        file->call({}, {});
        ++ended_;
    } catch (const script_error&) {
    }
    // Stands behind the catch so that it also happens after an error. Records and functions can
    // refer to each other in a circle, which reference counts alone don't free.
    world.members->clear();
    names->forget_files();
}
