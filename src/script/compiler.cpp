/*
 * Compiles a syntax tree into instructions for numbered registers. script_compile() starts with
 * the file's top function, and function() gives each function a compiler and registers of its own.
 * Expressions are written to a register that the caller chooses, or to `nowhere` if nobody wants
 * the value; conditions become jumps in branch(). Registers are handed out like a stack, and
 * putting `top_` back frees them. `enclosures_` tells leave() which blocks surround a statement,
 * while the regions serve a `break` or `continue` that comes out of a call at run time.
 */
#include "script/compiler.h"

#include "script/parser.h"

#include <algorithm>
#include <optional>

namespace {

// The jumps for comparisons, in the order of their tokens. "Greater" is "less" with the operands swapped.
struct comparison {
    // The table is indexed by the distance of a token from token::equal, so its rows must keep the
    // order of the tokens. Constants have "greater" jumps of their own, so `swapped` matters only
    // between registers.
    operation with_register, with_constant;
    bool swapped, negated;
};
// clang-format off
constexpr comparison comparisons[] = {
    {operation::jump_equal, operation::jump_equal_k, false, false},
    {operation::jump_equal, operation::jump_equal_k, false, true},
    {operation::jump_less, operation::jump_greater_k, true, false},
    {operation::jump_less_equal, operation::jump_greater_equal_k, true, false},
    {operation::jump_less, operation::jump_less_k, false, false},
    {operation::jump_less_equal, operation::jump_less_equal_k, false, false}};
// clang-format on

}

script_code& script_compiler::function(const syntax_node& n)
{
    script_compiler inner(file_, language_);
    // The code is held by pointer, so it stays in place when nested functions add theirs to the
    // file's list.
    inner.code_ = file_->codes_.emplace_back(std::make_unique<script_code>()).get();
    inner.code_->file = file_.get();
    inner.code_->parameters = n.parameters.size();
    // Parameters take their registers before anything else does, since a call expects them to come
    // first.
    for (syntax_local* parameter : n.parameters)
        parameter->slot = inner.take();
    inner.body(*n.parts.front());
    return *inner.code_;
}

// A function that runs to its end gives the value of its last statement.
void script_compiler::body(const syntax_node& block)
{
    const int result = take();
    into(block, result, true);
    emit(operation::give, result);
}

// Compiles a node and frees every register that it took on the way, so `to` has to be taken before
// the call. `fresh` allows the node to keep intermediate values in `to`; it must be false while
// the old content may still be read.
void script_compiler::into(const syntax_node& n, int to, bool fresh)
{
    const int mark = top_;
    const script_place outer = std::exchange(place_, n.place);
    expression(n, to, fresh);
    place_ = outer;
    top_ = mark;
}

void script_compiler::expression(const syntax_node& n, int to, bool fresh)
{
    switch (n.kind) {
    case syntax::block: return block(n, to, fresh);
    case syntax::declare: return declare(n, to);
    case syntax::if_else: return if_else(n, to, fresh);
    case syntax::loop: return loop(n, to);
    case syntax::with: return with(n, to);
    case syntax::build: return build(n, to);
    case syntax::match: return match(n, to);
    case syntax::leave: return leave(n);
    case syntax::assign: return assign(n, to);
    default: break;
    }
    // The kinds above cope with an unused value themselves. The rest need a register to write to,
    // and into() frees this one again.
    if (to == nowhere) {
        to = take();
        fresh = true;
    }
    switch (n.kind) {
    case syntax::literal: return load(n.content, to);
    case syntax::local: return move(to, n.local->slot);
    case syntax::name: return variable(n, to);
    case syntax::self: emit(operation::self, to); return;
    case syntax::array: return array(n, to, fresh);
    case syntax::record: return record(n, to, fresh);
    case syntax::function: return function_literal(n, to);
    case syntax::both:
    case syntax::either: return truth(n, to);
    case syntax::binary: return binary(n, to, fresh);
    case syntax::prefix: return prefix(n, to);
    case syntax::call:
    case syntax::construct: return call(n, to);
    case syntax::piped: return piped(n, to);
    case syntax::property: return call_property(*n.parts[0], nullptr, to);
    case syntax::index: return index(n, to, fresh);
    default: return;
    }
}

// Only a bare name can be found in the environment; any other node gives null.
const value* script_compiler::exposed(const syntax_node& n) const
{
    return n.kind == syntax::name ? file_->environment().find(key(n.content.as_text())) : nullptr;
}

const value* script_compiler::known_number(const syntax_node& n) const
{
    const value* v = known(n);
    // The index of a constant has to fit a 16-bit operand. Once the table is too long for that,
    // the caller has to go through a register.
    return v && v->is_number() && code_->constants.size() < most_short_operands ? v : nullptr;
}

// A local is read where it lies, which saves a move. `copy` is for a local that may be written
// before the instruction uses it.
int script_compiler::operand(const syntax_node& n, bool copy)
{
    if (n.kind == syntax::local && !copy)
        return n.local->slot;
    return fresh(n);
}

// The register stays taken until the caller puts `top_` back.
int script_compiler::fresh(const syntax_node& n)
{
    const int to = take();
    into(n, to, true);
    return to;
}

// Copies a local only if the second operand writes locals, as the first would otherwise show the
// new value.
int script_compiler::first_operand(const syntax_node& first, const syntax_node& second, int to, bool fresh)
{
    if (first.kind == syntax::local && !second.writes_locals)
        return first.local->slot;
    const int place = workplace(to, fresh);
    into(first, place, true);
    return place;
}

void script_compiler::block(const syntax_node& n, int to, bool fresh)
{
    if (n.parts.empty())
        return nothing(to);
    // Locals keep their registers until the block ends. The last statement may therefore use the result's register for
    // intermediate values only if no local was put above it.
    const int mark = top_;
    for (const syntax_node* statement : n.parts) {
        const bool last = statement == n.parts.back();
        // into() would free the local's register right after the statement, and the next one would
        // overwrite it. Calling declare() directly keeps the register until the block ends.
        if (statement->kind == syntax::declare)
            declare(*statement, last ? to : nowhere);
        else
            into(*statement, last ? to : nowhere, last && fresh && to == top_ - 1);
    }
    top_ = mark;
}

void script_compiler::declare(const syntax_node& n, int to)
{
    const int slot = take();
    // The register may still hold something from earlier use, such as the previous round of a
    // loop, so it is cleared explicitly.
    if (n.parts.empty())
        emit(operation::undefined, slot);
    else
        into(*n.parts[0], slot, true);
    n.local->slot = slot;
    nothing(to);
}

// Parts come as pairs of condition and branch, and an odd one at the end is the `else`: five parts
// are `if`, `else if` and `else`.
void script_compiler::if_else(const syntax_node& n, int to, bool fresh)
{
    script_label end;
    std::size_t i = 0;
    for (; i + 1 < n.parts.size(); i += 2) {
        script_label next;
        branch(*n.parts[i], false, next);
        into(*n.parts[i + 1], to, fresh);
        // The last branch needs no jump if nothing follows it. With a value wanted and no `else`,
        // it has to skip the code that sets the empty result.
        if (i + 2 < n.parts.size() || to != nowhere)
            jump(end);
        set(next);
    }
    if (i < n.parts.size())
        into(*n.parts[i], to, fresh);
    else
        nothing(to);
    set(end);
}

void script_compiler::loop(const syntax_node& n, int to)
{
    script_label body, test, end;
    // The condition stands after the body, so a round needs only one jump back; the first round
    // has to enter at the test.
    jump(test);
    set(body);
    enclosures_.push_back({around::loop, &test, &end, to});
    const std::int32_t begin = here();
    into(*n.parts[1], nowhere);
    const std::int32_t past = here();
    // Removed before the condition is compiled, so a `break` in the condition belongs to an outer
    // block.
    enclosures_.pop_back();
    set(test);
    branch(*n.parts[0], true, body);
    // Reached only when the condition fails. A `break` has set its own value and jumps past this.
    nothing(to);
    set(end);
    // Added last because the labels have their positions only now. Inner loops have added theirs
    // by then, which gives the order from inner to outer that the list promises.
    code_->regions.push_back({begin, past, end.position, test.position, to, false});
}

void script_compiler::with(const syntax_node& n, int to)
{
    script_label next, end;
    // Three registers in a row: those to visit, the place among them and the outer self.
    const int state = take(3);
    into(*n.parts[0], state);
    emit(operation::with_begin, state);
    set(next);
    jump(operation::with_next, end, state);
    enclosures_.push_back({around::with, &next, &end, state});
    const std::int32_t begin = here();
    into(*n.parts[1], nowhere);
    const std::int32_t past = here();
    enclosures_.pop_back();
    jump(next);
    set(end);
    // A `break` lands before `with_end`, so self is restored on that way too.
    code_->regions.push_back({begin, past, end.position, next.position, nowhere, false});
    emit(operation::with_end, state);
    nothing(to);
}

// Calls a function that opens something and returns the function that closes it. The latter is called however the block ends.
void script_compiler::build(const syntax_node& n, int to)
{
    script_label end;
    // The opening function is called, and its result, the closing function, takes over the same
    // register.
    const int closing = fresh(*n.parts[0]);
    emit(operation::call, closing, 0, 0, closing);
    blame(*n.parts[0]);
    // Fails before the block runs, rather than when it is time to close.
    emit(operation::check_function, closing);
    blame(*n.parts[0]);
    // There is no label for `continue`, since any way of leaving a build block goes to its end,
    // where the closing function is called.
    enclosures_.push_back({around::build, nullptr, &end, nowhere});
    const std::int32_t begin = here();
    into(*n.parts[1], nowhere);
    const std::int32_t past = here();
    enclosures_.pop_back();
    set(end);
    code_->regions.push_back({begin, past, end.position, 0, nowhere, true});
    emit(operation::call, closing, 0, 0, to == nowhere ? closing : to);
}

void script_compiler::match(const syntax_node& n, int to)
{
    script_label end;
    const int subject = fresh(*n.parts[0]);
    for (std::size_t i = 1; i + 1 < n.parts.size(); i += 2) {
        script_label next;
        const int mark = top_;
        // A missing pattern matches anything, so cases after it are never reached.
        if (n.parts[i])
            jump(operation::jump_equal, next, subject, operand(*n.parts[i]), false);
        // Frees the pattern's register before the branch is compiled, while the subject stays for
        // the next patterns.
        top_ = mark;
        into(*n.parts[i + 1], to);
        jump(end);
        set(next);
    }
    nothing(to);
    set(end);
}

void script_compiler::leave(const syntax_node& n)
{
    const syntax_node* content = n.parts.empty() ? nullptr : n.parts[0];
    const bool returns = n.op == token::return_word;
    // Finds the innermost block that the statement refers to: any block for `break` and `continue`, only a build block for
    // `return`. It is copied, as compiling the value may add blocks to `enclosures_`.
    const auto stops = [&](const enclosure& e) { return !returns || e.kind == around::build; };
    const auto found = std::find_if(enclosures_.rbegin(), enclosures_.rend(), stops);
    const std::optional<enclosure> stopped = found == enclosures_.rend() ? std::nullopt : std::optional(*found);
    if (stopped && stopped->kind != around::build) {
        // For a `with`, the enclosure's `result` is its state register, which a value must not
        // overwrite.
        const int result = stopped->kind == around::loop ? stopped->result : nowhere;
        if (content)
            into(*content, result);
        else if (n.op == token::break_word)
            nothing(result);
        return jump(n.op == token::break_word ? *stopped->end : *stopped->next);
    }
    const int result = content ? operand(*content) : take();
    if (!content)
        emit(operation::undefined, result);
    if (stopped) {
        emit(operation::left_build);
        return jump(*stopped->end);
    }
    // No block of this function surrounds the statement, so the loop is looked for at run time,
    // around the call.
    if (!returns) {
        emit(n.op == token::break_word ? operation::break_out : operation::continue_out, result);
        return;
    }
    // Restores self from the innermost `with` outwards, so the outermost one has the last word.
    for (auto e = enclosures_.rbegin(); e != enclosures_.rend(); ++e)
        if (e->kind == around::with)
            emit(operation::with_end, e->result);
    emit(operation::give, result);
}

// Emits code that jumps to `to` when the truth of `n` equals `sense` and goes on with the next
// instruction otherwise.
void script_compiler::branch(const syntax_node& n, bool sense, script_label& to)
{
    const int mark = top_;
    const script_place outer = std::exchange(place_, n.place);
    if (n.kind == syntax::prefix && n.op == token::not_word) {
        branch(*n.parts[0], !sense, to);
    } else if (n.kind == syntax::both || n.kind == syntax::either) {
        // `and` is false at the first false part, `or` is true at the first true one.
        const bool deciding = n.kind == syntax::either;
        script_label skip;
        // For `a and b` with `sense` true, a false `a` jumps to `skip` and `b` decides. With
        // `sense` false, a false `a` goes straight to `to`.
        branch(*n.parts[0], deciding, sense == deciding ? to : skip);
        branch(*n.parts[1], sense, to);
        set(skip);
    } else if (n.kind == syntax::binary && is_comparison(n.op)) {
        compare(n, sense, to);
    } else if (const value* v = known(n)) {
        // A value known in advance needs no test: it becomes a plain jump or no code at all.
        if (v->truthy() == sense)
            jump(to);
    } else {
        jump(operation::jump_if, to, operand(n), 0, sense);
    }
    place_ = outer;
    top_ = mark;
}

void script_compiler::compare(const syntax_node& n, bool sense, script_label& to)
{
    const syntax_node &left = *n.parts[0], &right = *n.parts[1];
    const comparison& c = comparisons[static_cast<int>(n.op) - static_cast<int>(token::equal)];
    const int a = operand(left, right.writes_locals);
    // Equality has a jump for constants of any type, while the ordering jumps accept only numbers.
    const value* v = c.with_constant == operation::jump_equal_k ? known(right) : known_number(right);
    if (v && code_->constants.size() < most_short_operands)
        return jump(c.with_constant, to, a, constant(*v), sense != c.negated);
    const int b = operand(right);
    // `x > y` becomes "y less than x". For `x != y` with `sense` true, the jump is taken when
    // "equal" is false.
    jump(c.with_register, to, c.swapped ? b : a, c.swapped ? a : b, sense != c.negated);
}

// Only compiles: the returned function has not run yet. It is made with the file, which owns the
// code of all functions in it.
ref<script_function> script_compile(const syntax_tree& tree, ref<script_environment> environment, std::string name)
{
    auto file = make_ref<script_file>(std::move(environment), std::move(name));
    script_code& code = script_compiler(file, *tree.language).function(*tree.file);
    return make_ref<script_function>(file, code);
}
