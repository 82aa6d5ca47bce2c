// The inner loop. It handles numbers and the simple cases of variables, members and calls itself, and hands the rest to
// operations.cpp.

// Each instruction ends with its own jump to the next one, as processors predict many such jumps far better than a single one.
// These options keep the compiler from merging them.
#ifndef __clang__  // which doesn't know them
#pragma GCC optimize("no-crossjumping", "no-gcse")
#endif

#include "script/machine.h"

#include "core/log.h"
#include "core/value_memory.h"

#include <algorithm>
#include <cmath>

namespace {

// These limits are far above what scripts need and still cheap: a call takes a frame and a few registers of 16 bytes.
constexpr std::size_t most_calls = 10000;
constexpr std::size_t most_registers = 300000;
// Calls from script to script take no native stack. Those that pass through the game do, as callbacks, `new`, `Get` and `Set`.
// There are 8 MB of it.
constexpr std::ptrdiff_t most_native_stack = 3 << 20;

// A function of the game may take long, so calling it counts as this many turns of a loop.
constexpr int turns_of_a_game_call = 20;
// Turns are jumps back and entered calls. An outermost call that stays within this number ends
// without a look at the time.
constexpr int turns_before_first_look = 200;

bool numbers(const value& a, const value& b) { return a.is_number() && b.is_number(); }

// Numbers closer than this count as equal, so neither is less than the other.
constexpr double tolerance = 0.00001;
// 1 is not less than 1.000001, as the difference is below the tolerance, but it is less than 1.1.
// A NaN on either side gives false.
bool less_than(double a, double b) { return b - a >= tolerance; }
// The test with == is for infinities: infinity minus infinity is NaN, which fails the first
// comparison.
bool less_or_equal(double a, double b) { return a - b < tolerance || a == b; }
bool same(double a, double b) { return std::abs(a - b) < tolerance || a == b; }

// This is 2 to the power of 53. Up to here a double holds whole numbers exactly, and from here on
// it has no fraction.
constexpr double most_exact = 9007199254740992.0;
bool is_exact(double n) { return std::abs(n) <= most_exact; }

// Drops the fraction towards zero, so -7 / 2 gives -3. Larger numbers have no fraction to drop,
// and infinities and NaN, which also fail is_exact(), must not be cast to an integer.
inline double cut(double n) { return is_exact(n) ? static_cast<double>(static_cast<std::int64_t>(n)) : n; }

inline double rest(double a, double b)
{
    if (is_exact(a) && is_exact(b)) {
        const auto x = static_cast<std::int64_t>(a), y = static_cast<std::int64_t>(b);
        // The casts back show whether both are whole. Then -7 and 3 give -1, with the sign of the
        // left side as in fmod(). A zero divisor must not reach the integer `%`; fmod() gives NaN
        // for it. 5.5 and 2 go to fmod() as well and give 1.5.
        if (static_cast<double>(x) == a && static_cast<double>(y) == b && y != 0)
            return static_cast<double>(x % y);
    }
    return std::fmod(a, b);
}

}

// Frames point into registers_, so it gets its full size at once and must not grow while scripts
// run. The first frame stands for no call: top_ at frames_.data() means that nothing runs, hence
// the one extra.
script_machine::script_machine() : registers_(most_registers), frames_(most_calls + 1), top_(frames_.data()) {}

// Lets go of what a finished call held. Otherwise its values would live on until another call
// happened to use the same registers.
[[gnu::always_inline]] inline void script_machine::clear_registers(const frame& f) const
{
    for (value *r = f.registers, *end = r + f.code->registers; r != end; ++r)
        r->clear();
}

// Pushes a frame for `code`, whose arguments already lie at the start of `registers`. The check
// for room comes before the push, so that when it fails the caller is still the top frame. A look
// at the time that fails comes after it, and the new frame then has to be removed by resume().
[[gnu::always_inline]] inline void script_machine::enter(script_code& code, value* registers, std::uint32_t given)
{
    if (top_ == &frames_.back() || registers + code.registers > &registers_.back()) [[unlikely]]
        stop("calls nested too deeply");
    ++top_;
    *top_ = {&code, registers, code.instructions.data(), false};
    // Parameters without an argument become undefined, as the registers may hold leftovers. With 1
    // given of 3, registers 1 and 2 are cleared.
    for (; given < code.parameters; ++given)
        registers[given].clear();
    if (--turns_left_ < 0) [[unlikely]]
        look_at_time();
}

// Returns where a call by the game puts its registers: above those of the script that is running, if there is one.
value* script_machine::room_for_call(const void* native_frame)
{
    const char* const here = static_cast<const char*>(native_frame);
    // The outermost call sets the point from which native stack is measured and starts the count
    // of turns. Calls nested in it share both, so a script can't gain time by going through a
    // function of the game.
    if (top_ == frames_.data()) {
        native_stack_ = here;
        looked_at_ = -1;
        turns_left_ = turns_before_first_look;
        return registers_.data();
    }
    value* const registers = top_->registers + top_->code->registers;
    // The distance is taken without its sign, so the direction in which the stack grows doesn't
    // matter. The function to be called isn't known here, so there must be room for the largest
    // one.
    if (std::abs(native_stack_ - here) > most_native_stack || registers + most_function_registers > &registers_.back())
        stop("calls nested too deeply");
    return registers;
}

// What an outermost call leaves in memory stays charged to its environment. Otherwise records that hold each other, and so are
// never freed, could pile up from call to call.
value script_machine::run(script_function& function, arguments given)
{
    // The script may replace the last variable that holds this function while it runs.
    const ref<script_function> alive(&function);
    // A nested call is charged to the environment of the outermost one, even when its own function
    // belongs to another.
    if (top_ != frames_.data())
        return run_call(function, given);
    payer_ = &function.file().environment();
    memory_before_ = value_memory_in_use();
    // The destructor stores the charge when the call returns and also when it throws, including a
    // throw by look_at_memory() below.
    struct settlement {
        script_machine& machine;
        ~settlement() { machine.payer_->memory_left_behind_ = machine.memory_charged(); }
    } const at_the_end{*this};
    look_at_memory();
    return run_call(function, given);
}

value script_machine::run_call(script_function& function, arguments given)
{
    value* const registers = room_for_call(__builtin_frame_address(0));
    // Arguments beyond the parameters are dropped. Missing ones are filled in by enter().
    const std::size_t count = std::min<std::size_t>(given.size(), function.code().parameters);
    std::copy_n(given.begin(), count, registers);
    // The frame that enter() is about to push. Frames from here up belong to this run_call();
    // those below belong to calls further out and must be left alone.
    frame* const entry = top_ + 1;
    for (bool entered = false;;) {
        try {
            // The flag is set before enter() runs, so after an error that a region has caught, the
            // loop goes straight to execute(), which continues at the top frame. When enter()
            // fails before its push, top_ is still below `entry`, and resume() finds nothing to
            // unwind.
            if (!std::exchange(entered, true))
                enter(function.code(), registers, count);
            return execute(entry);
        } catch (const script_loop_signal& signal) {
            // A loop signal is a std::exception as well, so its handler has to stand first. That
            // also keeps it from `on_error`.
            if (!resume(entry, &signal, signal.what()))
                throw;
        } catch (const std::exception& error) {
            // `on_error` is called while the frames still exist, so that it can ask where the error happened.
            if (const auto& on_error = function.file().environment().on_error)
                on_error(error);
            if (!resume(entry, nullptr, error.what()))
                throw;
        }
    }
}

void script_machine::leave_failed(bool error)
{
    // The registers have to be cleared while top_ still points to the frame. An error may also
    // have jumped over a with_end, so the file's self is reset; a loop signal leaves it as it is.
    clear_registers(*top_);
    if (error)
        top_->code->file->reset_self();
    --top_;
}

// Finds the region that holds the instruction which failed or made the call. `next` already points
// behind that one, hence the 1 taken off; in a frame that has run nothing yet this gives -1, which
// is in no region. Build regions catch errors and signals, loop regions signals alone. The first
// match wins, so an inner region has to stand before the one around it.
const script_region* script_machine::region_around(const frame& f, bool signal) const
{
    const auto at = f.next - f.code->instructions.data() - 1;
    for (const script_region& r : f.code->regions)
        if (r.begin <= at && at < r.end && (r.builds || signal))
            return &r;
    return nullptr;
}

void script_machine::log(const std::string& problem) const { trace_line(top_->code->file->name() + ": " + problem); }

// Unwinds frames from the top down to `entry` until a region takes the problem, then sets that
// frame's `next` so that execute() goes on there. `signal` is null for plain errors. When it
// returns false, the frames of this run_call() are gone, and the caller throws on to whoever
// called it.
bool script_machine::resume(frame* entry, const script_loop_signal* signal, const char* text)
{
    for (; top_ >= entry; leave_failed(!signal)) {
        const script_region* region = region_around(*top_, signal);
        // Here `continue` still runs leave_failed(), which removes the frame before the next one
        // is tried.
        if (!region)
            continue;
        if (region->builds)
            log(text);
        else if (region->result >= 0 && !signal->again)
            top_->registers[region->result] = signal->content;
        // A build block goes on behind its end even for a `continue` signal. In a loop, `continue`
        // goes to continue_to and `break` to break_to, after its value has been stored if the loop
        // has a result register.
        const bool again = !region->builds && signal->again;
        top_->next = top_->code->instructions.data() + (again ? region->continue_to : region->break_to);
        return true;
    }
    return false;
}

// `i` is the instruction that runs, and `next` already points behind it. Jump distances in `extra`
// therefore count from the following instruction: 0 does nothing, and -1 would run the same one
// again.
#define NEXT                                                                                                                     \
    do {                                                                                                                         \
        i = next++;                                                                                                              \
        goto* places[static_cast<std::size_t>(i->op)];                                                                           \
    } while (false)
#define ON(name) name##_:
// Stands before anything that can fail, call back or look at the frames, as they read `next` from the frame.
#define SAVE top_->next = next
// The locals are copies of the top frame's fields. After a push or pop of a frame they belong to
// the wrong call until this has run.
#define LOAD                                                                                                                     \
    do {                                                                                                                         \
        code = top_->code;                                                                                                       \
        r = top_->registers;                                                                                                     \
        next = top_->next;                                                                                                       \
        k = code->constants.data();                                                                                              \
    } while (false)

// Makes two instructions: one takes its right side from a register, the other, `_k`, from the
// constants. The second reads the constant as a number without a test, so it may be emitted for
// number constants alone. `result` is written in terms of `a` and `b`, which are copied first, so
// the target register may be one of the operands.
#define ARITHMETIC(name, word, result)                                                                                           \
    ON(name)                                                                                                                     \
    {                                                                                                                            \
        const value &x = r[i->b], &y = r[i->c];                                                                                  \
        if (numbers(x, y)) [[likely]] {                                                                                          \
            const double a = x.number(), b = y.number();                                                                         \
            r[i->a].store_number(result);                                                                                        \
        } else {                                                                                                                 \
            SAVE;                                                                                                                \
            r[i->a] = combined(token::word, x, y);                                                                               \
        }                                                                                                                        \
        NEXT;                                                                                                                    \
    }                                                                                                                            \
    ON(name##_k)                                                                                                                 \
    {                                                                                                                            \
        const value& x = r[i->b];                                                                                                \
        if (x.is_number()) [[likely]] {                                                                                          \
            const double a = x.number(), b = k[i->c].number();                                                                   \
            r[i->a].store_number(result);                                                                                        \
        } else {                                                                                                                 \
            SAVE;                                                                                                                \
            r[i->a] = combined(token::word, x, k[i->c]);                                                                         \
        }                                                                                                                        \
        NEXT;                                                                                                                    \
    }

// A jump back begins another turn of a loop. After a number of turns the time is checked.
#define JUMP                                                                                                                     \
    do {                                                                                                                         \
        next += i->extra;                                                                                                        \
        if (i->extra < 0 && --turns_left_ < 0) [[unlikely]] {                                                                    \
            SAVE;                                                                                                                \
            look_at_time();                                                                                                      \
        }                                                                                                                        \
        NEXT;                                                                                                                    \
    } while (false)
// `c` says which outcome jumps, so one instruction serves for both "if" and "if not". With NaN the
// two differ from the opposite comparison: `a < b` is false and jumps when c is 0, though `a >= b`
// would be false too. Both ways end in a goto, so what stands after a use is reached only when the
// use was skipped.
#define JUMP_WHEN(condition)                                                                                                     \
    do {                                                                                                                         \
        if ((condition) == static_cast<bool>(i->c))                                                                              \
            JUMP;                                                                                                                \
        NEXT;                                                                                                                    \
    } while (false)

#define COMPARISON_K(name, result, slow)                                                                                         \
    ON(name)                                                                                                                     \
    {                                                                                                                            \
        const value& x = r[i->a];                                                                                                \
        const double b = k[i->b].number();                                                                                       \
        if (x.is_number()) [[likely]] {                                                                                          \
            const double a = x.number();                                                                                         \
            JUMP_WHEN(result);                                                                                                   \
        }                                                                                                                        \
        SAVE;                                                                                                                    \
        JUMP_WHEN(slow);                                                                                                         \
    }

// Runs from the top frame until the frame `entry` gives its result. A call from script to script
// pushes a frame and carries on in this same loop, and `give` pops it again, so there is no
// recursion here. Errors leave as exceptions with the frames still in place; run_call() then picks
// where to go on and calls this again, possibly with top_ above `entry`. The jump table comes from
// the list of operations, so an operation added there needs an ON of its own.
value script_machine::execute(frame* entry)
{
    // clang-format off
    static const void* const places[] = {
#define X(name) &&name##_,
        SCRIPT_OPERATIONS(X)
#undef X
    };
    // clang-format on
    script_code* code;
    value* r;
    const value* k;
    instruction *next, *i;
    LOAD;
    NEXT;

    ON(move) r[i->a] = r[i->b];
    NEXT;
    ON(constant) r[i->a] = k[i->extra];
    NEXT;
    ON(undefined) r[i->a].clear();
    NEXT;
    ON(boolean) r[i->a].store_boolean(i->b);
    NEXT;
    ON(self) r[i->a] = code->file->self_;
    NEXT;
    // Makes a new function object each time it runs, while the code behind it is shared.
    ON(function) r[i->a] = make_ref<script_function>(ref<script_file>(code->file), *code->file->codes_[i->extra]);
    NEXT;
    ON(array) r[i->a] = make_ref<::array>(value_list(r + i->b, r + i->b + i->c));
    NEXT;
    ON(append)
    {
        auto& items = r[i->a].as_array()->items;
        // The register must already hold an array. Its items can so arrive in batches and needn't
        // be in registers at the same time.
        items.insert(items.end(), r + i->b, r + i->b + i->c);
        NEXT;
    }
    ON(record)
    {
        r[i->a] = make_ref<::record>();
        r[i->a].as_record()->reserve(i->b);
        NEXT;
    }
    ON(entry) r[i->a].as_record()->set(code->names[i->c], r[i->b]);
    NEXT;
    ON(entry_at) SAVE;
    r[i->a].as_record()->set(key_of(r[i->c]), r[i->b]);
    NEXT;

    ON(get_variable)
    {
        ::record& variables = *code->file->variables_;
        const key name = code->names[i->c];
        // `extra` remembers where the name was found last time. at_position() is given the name as
        // well and gives null when it isn't there, so a stale position costs a search but can't
        // pick another variable. Instructions thus change while they run.
        if (const value* v = variables.at_position(i->extra, name)) [[likely]] {
            r[i->a] = *v;
        } else {
            i->extra = variables.position(name);
            r[i->a] = variables.get(name);
        }
        NEXT;
    }
    ON(set_variable)
    {
        ::record& variables = *code->file->variables_;
        const key name = code->names[i->c];
        if (value* v = variables.at_position(i->extra, name)) [[likely]] {
            *v = r[i->a];
        } else {
            // The variable may be new, so its position can be asked for only after it has been
            // set.
            variables.set(name, r[i->a]);
            i->extra = variables.position(name);
        }
        NEXT;
    }
    // Self is copied, as the code behind a property may give the file another one.
    ON(get_bare) SAVE;
    r[i->a] = member(value(code->file->self_), code->names[i->c]);
    NEXT;
    ON(set_bare) SAVE;
    r[i->a] = set_member(value(code->file->self_), code->names[i->c], r[i->a]);
    NEXT;

    ON(get_field)
    {
        const key name = code->names[i->c];
        ::record* owner = r[i->b].as_record();
        // A record that isn't plain goes to member() even if it has the name, as code may stand
        // behind its members.
        if (owner && owner->is_plain()) [[likely]] {
            if (const value* v = owner->at_position(i->extra, name)) [[likely]] {
                r[i->a] = *v;
                NEXT;
            }
            i->extra = owner->position(name);
        }
        SAVE;
        r[i->a] = member(r[i->b], name);
        NEXT;
    }
    ON(set_field)
    {
        const key name = code->names[i->c];
        ::record* owner = r[i->a].as_record();
        if (owner && owner->is_plain()) [[likely]] {
            if (value* v = owner->at_position(i->extra, name)) [[likely]] {
                *v = r[i->b];
                NEXT;
            }
            i->extra = owner->position(name);
        }
        SAVE;
        set_member(r[i->a], name, r[i->b]);
        NEXT;
    }
    ON(get_index)
    {
        const value &owner = r[i->b], &place = r[i->c];
        if (owner.is_array() && place.is_number()) [[likely]] {
            const auto& items = owner.as_array()->items;
            const double n = place.number();
            // The range is checked on the double before the cast, which keeps out NaN and huge
            // numbers. A fraction is dropped: 2.7 takes item 2, while -0.5 goes to element(). With
            // 3 items, index 3 goes there too.
            if (n >= 0 && n < static_cast<double>(static_cast<std::int64_t>(items.size()))) [[likely]] {
                r[i->a] = items[static_cast<std::int64_t>(n)];
                NEXT;
            }
        }
        SAVE;
        r[i->a] = element(owner, place);
        NEXT;
    }
    ON(set_index)
    {
        const value &owner = r[i->a], &place = r[i->c];
        if (owner.is_array() && place.is_number()) [[likely]] {
            auto& items = owner.as_array()->items;
            const double n = place.number();
            // An index at or behind the end isn't handled here: set_element() decides what becomes
            // of it.
            if (n >= 0 && n < static_cast<double>(static_cast<std::int64_t>(items.size()))) [[likely]] {
                items[static_cast<std::int64_t>(n)] = r[i->b];
                NEXT;
            }
        }
        SAVE;
        set_element(owner, place, r[i->b]);
        NEXT;
    }
    ON(get_method)
    {
        const key name = code->names[i->c];
        // Unlike get_field, this doesn't ask whether the record is plain: an entry found at the
        // remembered position is taken as it is.
        if (::record* owner = r[i->b].as_record()) [[likely]] {
            if (const value* v = owner->at_position(i->extra, name)) [[likely]] {
                r[i->a] = *v;
                NEXT;
            }
            i->extra = owner->position(name);
        }
        SAVE;
        r[i->a] = method(r[i->b], name);
        NEXT;
    }
    ON(get_method_at)
    {
        SAVE;
        const value& owner = r[i->b];
        r[i->a] = owner.is_array() ? element(owner, r[i->c]) : method(owner, key_of(r[i->c]));
        NEXT;
    }

    ARITHMETIC(add, add, a + b)
    ARITHMETIC(subtract, subtract, a - b)
    ARITHMETIC(multiply, multiply, a * b)
    ARITHMETIC(divide, divide, a / b)
    ARITHMETIC(whole_divide, whole_divide, cut(a / b))
    ARITHMETIC(remainder, remainder, rest(a, b))
    ON(binary) SAVE;
    // Operators without an instruction of their own share this one and carry their token in
    // `extra`.
    r[i->a] = combined(static_cast<token>(i->extra), r[i->b], r[i->c]);
    NEXT;
    ON(negate) SAVE;
    r[i->a].store_number(-number(r[i->b]));
    NEXT;
    ON(plus) SAVE;
    r[i->a].store_number(number(r[i->b]));
    NEXT;
    ON(invert) r[i->a].store_boolean(!r[i->b].truthy());
    NEXT;
    ON(complement) SAVE;
    // combined() takes two operands, so the single one is passed twice.
    r[i->a] = combined(token::complement, r[i->b], r[i->b]);
    NEXT;

    ON(jump) JUMP;
    ON(jump_if) JUMP_WHEN(r[i->a].truthy());
    ON(jump_equal)
    {
        const value &x = r[i->a], &y = r[i->b];
        if (numbers(x, y)) [[likely]]
            JUMP_WHEN(same(x.number(), y.number()));
        JUMP_WHEN(x == y);
    }
    ON(jump_less)
    {
        const value &x = r[i->a], &y = r[i->b];
        if (numbers(x, y)) [[likely]]
            JUMP_WHEN(less_than(x.number(), y.number()));
        SAVE;
        JUMP_WHEN(less(x, y, false));
    }
    ON(jump_less_equal)
    {
        const value &x = r[i->a], &y = r[i->b];
        if (numbers(x, y)) [[likely]]
            JUMP_WHEN(less_or_equal(x.number(), y.number()));
        SAVE;
        JUMP_WHEN(less(x, y, true));
    }
    ON(jump_equal_k)
    {
        const value &x = r[i->a], &y = k[i->b];
        if (numbers(x, y)) [[likely]]
            JUMP_WHEN(same(x.number(), y.number()));
        JUMP_WHEN(x == y);
    }
    // The greater forms swap the sides: `x > 5` is asked as `5 < x`. This way the tolerance works
    // the same in both directions, and less() needs no counterpart.
    COMPARISON_K(jump_less_k, less_than(a, b), less(x, k[i->b], false))
    COMPARISON_K(jump_less_equal_k, less_or_equal(a, b), less(x, k[i->b], true))
    COMPARISON_K(jump_greater_k, less_than(b, a), less(k[i->b], x, false))
    COMPARISON_K(jump_greater_equal_k, less_or_equal(b, a), less(k[i->b], x, true))

    ON(call)
    {
        // The saved `next` is also the return address: `give` reads it from this frame to go on
        // here.
        SAVE;
        function* called = r[i->a].as_function();
        if (called && called->is_script()) [[likely]] {
            // The arguments lie right behind the function, and the new frame's registers begin
            // there, so nothing is copied. With the function in register 5 and two arguments in 6
            // and 7, those become registers 0 and 1 of the callee. Whatever the caller keeps above
            // register 5 is lost.
            enter(static_cast<script_function*>(called)->code(), r + i->a + 1, i->b);
            LOAD;
            NEXT;
        }
        r[i->extra] = call_game(*i);
        // This doesn't check the time itself. The next jump back or entered call finds the count
        // below zero and does.
        turns_left_ -= turns_of_a_game_call;
        NEXT;
    }
    ON(construct) SAVE;
    r[i->extra] = construct(*i);
    NEXT;
    ON(check_function)
    {
        SAVE;
        if (!r[i->a].is_function())
            fail("is not a function", r[i->a]);
        NEXT;
    }
    ON(give)
    {
        value& result = r[i->a];
        if (top_ == entry) {
            // The result lies in the frame's own registers, so it has to be moved out before they
            // are cleared.
            value out = std::move(result);
            clear_registers(*top_);
            --top_;
            return out;
        }
        const frame& caller = top_[-1];
        // The caller's `next` points behind its call instruction, whose `extra` names the register
        // for the result. That register must not be among the callee's, which start right after
        // the called function, as they are cleared on the next line.
        caller.registers[caller.next[-1].extra] = std::move(result);
        clear_registers(*top_);
        --top_;
        LOAD;
        NEXT;
    }
    ON(break_out) SAVE;
    // leave_outer_loop() must not return, neither here nor below, as no NEXT follows and control
    // would run into the next operation.
    leave_outer_loop(false, r[i->a]);
    ON(continue_out) SAVE;
    leave_outer_loop(true, {});
    ON(left_build) SAVE;
    log(place() + " -- a build block was left early");
    NEXT;
    ON(with_begin) SAVE;
    begin_with(r + i->a);
    NEXT;
    ON(with_next)
    {
        SAVE;
        // False means that no instance is left, and the jump leaves the loop. It isn't counted as
        // a turn, unlike a jump back.
        if (!next_with(r + i->a))
            next += i->extra;
        NEXT;
    }
    // The third register of the loop's state holds the self to go back to, so the body must leave
    // these registers alone.
    ON(with_end) code->file->self_ = r[i->a + 2];
    NEXT;
}
