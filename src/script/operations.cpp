// The work of the machine outside of its inner loop: mixed types, members, errors and limits.

#include "script/machine.h"

#include "core/clock.h"
#include "core/text.h"
#include "core/value_memory.h"
#include "script/limit_error.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::size_t most_text = 16 << 20;     // bytes of a text that scripts join
constexpr std::size_t most_items = 16 << 20;    // of an array that grows by writing past its end
constexpr std::size_t most_memory = 192 << 20;  // bytes of values that the files of one environment may keep
constexpr int limits_for_outermost_call = 5;    // times the limit of a single function
constexpr std::size_t most_constructor_arguments = 16;

// The time is checked about once in this span, and at the latest after a thousand turns (calls and turns of loops).
constexpr double look_after = 0.5;             // milliseconds
constexpr std::size_t bytes_for_a_turn = 256;  // copying so many bytes counts as one turn
constexpr int most_turns = 1000;

std::int64_t whole_number(double n)
{
    if (std::isnan(n))
        return 0;
    constexpr double limit = 9223372036854774784.0;
    return static_cast<std::int64_t>(std::clamp(n, -limit, limit));
}

// A shift by more than 63 bits gives 0, or -1 for a negative number that is shifted to the right.
double shifted(std::int64_t n, std::int64_t by, bool left)
{
    if (by < 0)
        return static_cast<double>(n);
    if (left)
        return by > 63 ? 0 : static_cast<double>(static_cast<std::int64_t>(static_cast<std::uint64_t>(n) << by));
    return static_cast<double>(n >> std::min<std::int64_t>(by, 63));
}

// Calls a function with its own self when it has one, else with the given one.
value call_for(function& called, const value& self, arguments given)
{
    const ref<function> alive(&called);
    return called.call(called.bound_self.is_undefined() ? self : called.bound_self, given);
}

key get_name()
{
    static const key name("Get");
    return name;
}
key set_name()
{
    static const key name("Set");
    return name;
}

}

// Errors

const script_origin& script_machine::running_origin() const
{
    const auto at = top_->next - top_->code->instructions.data() - 1;
    return top_->code->origins[std::max<std::ptrdiff_t>(at, 0)];
}

script_place script_machine::running_place() const { return running_origin().place; }

std::string script_machine::place() const { return place_text(running_place()); }

void script_machine::fail(const std::string& problem, const value& got) const
{
    const key variable = running_origin().variable;
    const std::string subject = variable ? "variable '" + variable.str() + "'" : "value";
    const bool brief = got.is_text() && character_count(got.text()) < 16;
    const bool plain = got.is_number() || brief || (got.is_boolean() && language().truth_as_text);
    const std::string shown = plain ? to_text(got) : std::string(type_name(got));
    stop(subject + " " + problem + ", got '" + shown + "'");
}

void script_machine::stop(const std::string& problem) const
{
    if (!top_->code)
        throw script_error(problem);
    throw script_error("runtime error " + place() + " -- " + problem, top_->code->file->name());
}

// Leaves the loop around the running call. When there is none, the game gets this as an error.
void script_machine::leave_outer_loop(bool again, const value& content) const
{
    const std::string word = again ? "continue" : "break";
    throw script_loop_signal(
        "runtime error " + place() + " -- '" + word + "' outside a running loop", top_->code->file->name(), again, content);
}

// Limits

// A function's time begins when the time is first checked during its outermost running call. So calls needn't read the clock.
void script_machine::time_new_calls(double now)
{
    frame* f = top_;
    while (f->code && !f->timed)
        --f;
    while (f++ != top_) {
        script_code& code = *f->code;
        const auto depth = static_cast<std::uint32_t>(f - frames_.data());
        const frame& outermost = frames_[code.started_depth];
        const bool runs_already = code.started_depth < depth && outermost.timed && outermost.code == &code;
        if (!runs_already) {
            code.started = now;
            code.started_depth = depth;
        }
        f->timed = true;
    }
}

void script_machine::excuse_time(double waited)
{
    for (frame* f = top_; f->code; --f)
        if (f->timed && f->code->started_depth == f - frames_.data())
            f->code->started += waited;
}

void script_machine::look_at_time()
{
    const double now = milliseconds();
    time_new_calls(now);
    const int limit = language().time_limit;
    const auto same_language = [&](const frame& f) { return f.code && f.code->file->environment().language.time_limit == limit; };
    const double outermost = now - std::find_if(frames_.data(), top_, same_language)->code->started;
    // Many short calls can keep every single function within its time, so all calls together have a limit as well.
    if (now - top_->code->started > limit || outermost > double(limit) * limits_for_outermost_call)
        throw script_limit_error("process exceeded allowed time of " + std::to_string(limit) + " ms");
    look_at_memory();

    // A function that is over its time is stopped at its own next turn, so once there is one, every turn checks the time.
    const bool overdue = outermost > limit;
    const double passed = looked_at_ < 0 ? look_after : std::max(now - looked_at_, 0.001);
    pace_ = overdue ? 0 : std::clamp(static_cast<int>(std::min(2.0, look_after / passed) * (pace_ + 1)), 1, most_turns);
    looked_at_ = now;
    turns_left_ = pace_;
}

// Returns the bytes that count against the environment's limit. Values that were freed between its calls still count, but the
// result is never more than all values take.
std::size_t script_machine::memory_charged() const
{
    const std::size_t in_use = value_memory_in_use();
    const std::size_t with_this_call = payer_->memory_left_behind_ + in_use;
    return std::min(in_use, with_this_call - std::min(with_this_call, memory_before_));
}

void script_machine::look_at_memory(std::size_t wanted) const
{
    if (memory_charged() + wanted > most_memory)
        throw script_limit_error("process exceeded allowed memory");
}

void script_machine::count_work(std::size_t bytes)
{
    turns_left_ = std::max(-1, turns_left_ - static_cast<int>(std::min<std::size_t>(bytes / bytes_for_a_turn, most_turns + 1)));
}

// Operators

double script_machine::number(const value& v) const
{
    if (!v.is_number() && !v.is_boolean())
        fail("is not a number", v);
    return v.number();
}

value script_machine::combined(token op, const value& a, const value& b)
{
    if (op == token::xor_word)
        return a.truthy() != b.truthy();
    if (op == token::add && a.is_text() && b.is_text()) {
        const std::size_t length = a.text().size() + b.text().size();
        if (length > most_text)
            stop("text too long");
        look_at_memory(length);
        count_work(length);
        return value::joined(a.text(), b.text());
    }
    const double x = number(a), y = number(b);
    switch (op) {
    case token::add: return x + y;
    case token::subtract: return x - y;
    case token::multiply: return x * y;
    case token::divide: return x / y;
    case token::whole_divide: return std::trunc(x / y);
    case token::remainder: return std::fmod(x, y);
    case token::bit_and: return whole_number(x) & whole_number(y);
    case token::bit_or: return whole_number(x) | whole_number(y);
    case token::bit_xor: return whole_number(x) ^ whole_number(y);
    case token::shift_left: return shifted(whole_number(x), whole_number(y), true);
    case token::shift_right: return shifted(whole_number(x), whole_number(y), false);
    case token::complement: return ~whole_number(x);
    default: return {};
    }
}

bool script_machine::less(const value& a, const value& b, bool or_equal) const
{
    if (a.is_text() && b.is_text())
        return or_equal ? a.text() <= b.text() : a.text() < b.text();
    const double x = number(a), y = number(b);
    return value(x) == value(y) ? or_equal : x < y;
}

// Members

key script_machine::key_of(const value& name) const
{
    if (name.is_array() || name.is_record())
        fail("has no such place", name);
    return name.is_text() ? key(name.as_text()) : key(to_text(name));
}

value script_machine::member(const value& owner, key name) const
{
    value result;
    if (record* r = owner.as_record()) {
        if (r->computes_members() && r->read_member(name, result))
            return result;
        if (r->has_accessors() && language().names_are_members)
            if (function* get = r->get(get_name()).as_function())
                return call_for(*get, owner, std::array{value(name)});
        return r->get(name);
    }
    if (owner.is_array())
        return element(owner, name);
    if (!host() || !host()->get_field(owner, name, result))
        fail("is not indexable", owner);
    return result;
}

value script_machine::set_member(const value& owner, key name, const value& content)
{
    if (record* r = owner.as_record()) {
        if (r->computes_members() && r->write_member(name, content))
            return {};
        if (r->has_accessors() && language().names_are_members)
            if (function* set = r->get(set_name()).as_function())
                return call_for(*set, owner, std::array{value(name), content});
        r->set(name, content);
    } else if (owner.is_array()) {
        set_element(owner, name, content);
    } else if (!host() || !host()->set_field(owner, name, content)) {
        fail("is not indexable", owner);
    }
    return {};
}

// A function is taken from the record itself, never through its `Get`.
value script_machine::method(const value& owner, key name) const
{
    record* r = owner.as_record();
    if (!r)
        return member(owner, name);
    value result;
    if (const value* stored = r->find(name))
        return *stored;
    r->read_method(name, result);
    return result;
}

std::size_t script_machine::place_in(const value& name) const
{
    const double place = name.is_number() ? name.number() : -1;
    if (!(place >= 0 && place < static_cast<double>(most_items)))
        fail("has no such place", name);
    return static_cast<std::size_t>(place);
}

value script_machine::element(const value& owner, const value& name) const
{
    const array* a = owner.as_array();
    if (!a) {
        // Making a key takes memory for the rest of the run, so none is made for a name that no record has.
        const record* r = owner.as_record();
        const bool is_absent = r && r->is_plain() && name.is_text() && !is_known_key(name.text());
        return is_absent ? value() : member(owner, key_of(name));
    }
    if (!name.is_number())
        fail("has no such place", name);
    const double place = name.number();
    return place >= 0 && place < static_cast<double>(a->size()) ? a->items[static_cast<std::size_t>(place)] : value();
}

void script_machine::set_element(const value& owner, const value& name, const value& content)
{
    array* a = owner.as_array();
    if (!a) {
        set_member(owner, key_of(name), content);
        return;
    }
    const std::size_t place = place_in(name);
    if (place >= a->items.capacity())
        look_at_memory(std::max(place + 1, 2 * a->size()) * sizeof(value));
    if (place > a->size())
        count_work((place - a->size()) * sizeof(value));
    a->set(place, content);
}

// Calls

value script_machine::call_game(const instruction& i)
{
    const value* r = top_->registers;
    function* called = r[i.a].as_function();
    if (!called)
        fail("is not a function", r[i.a]);
    return call_for(*called, i.c ? r[i.c - 1] : top_->code->file->caller(), {r + i.a + 1, i.b});
}

// The new record is the function's self while it runs.
value script_machine::construct(const instruction& i)
{
    const value* r = top_->registers;
    function* called = r[i.a].as_function();
    if (i.b > most_constructor_arguments)
        fail("cannot exceed 16 arguments in 'new' expression", {});
    if (!called)
        fail("is not constructible", r[i.a]);
    const value made = make_ref<record>();
    const arguments given(r + i.a + 1, i.b);
    if (!called->is_script()) {
        const value result = called->call(made, given);
        return result.is_record() ? result : made;
    }
    auto& function = static_cast<script_function&>(*called);
    const saved_script_scope around(function.file());
    function.file().set_self(made);
    run(function, given);
    return made;
}

// With

void script_machine::begin_with(value* state) const
{
    auto visited = make_ref<array>();
    if (state[0].is_record())
        visited->push(state[0]);
    else if (host() && (state[0].is_instance() || state[0].is_asset() || state[0].is_number()))
        visited->items = host()->instances(state[0]);
    state[0] = visited;
    state[1] = 0;
    state[2] = top_->code->file->self_;
}

bool script_machine::next_with(value* state) const
{
    const array& visited = *state[0].as_array();
    for (auto place = static_cast<std::size_t>(state[1].number()); place < visited.size(); ++place) {
        const value& next = visited.items[place];
        if (!next.is_record() && !host()->exists(next))
            continue;
        state[1] = place + 1;
        top_->code->file->self_ = next;
        return true;
    }
    return false;
}
