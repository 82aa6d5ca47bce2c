// The half of the compiler that makes values, calls and assignments.

#include "core/find.h"
#include "script/compiler.h"

#include <algorithm>

constexpr std::size_t items_at_once = 64;

// Anything but undefined and booleans goes to the constants, and its index into `extra`, the one
// operand that `emit` doesn't cut to 16 bits.
void script_compiler::load(const value& v, int to)
{
    if (v.is_undefined())
        emit(operation::undefined, to);
    else if (v.is_boolean())
        emit(operation::boolean, to, v.boolean());
    else
        emit(operation::constant, to, 0, 0, constant(v));
}

void script_compiler::variable(const syntax_node& n, int to)
{
    if (const value* v = exposed(n))
        return load(*v, to);
    emit(language_.names_are_members ? operation::get_bare : operation::get_variable, to, 0, name(n.content), -1);
    // This changes the origin of the latest instruction, so it must come right after `emit`.
    code_->origins.back().variable = key("self");
}

void script_compiler::array(const syntax_node& n, int to, bool fresh)
{
    if (n.parts.size() <= items_at_once) {
        const int first = top_;
        for (const syntax_node* item : n.parts)
            this->fresh(*item);
        emit(operation::array, to, first, n.parts.size());
        return;
    }
    // The array exists before its items are evaluated, so it can't be built in `to` when that may
    // be a local that an item reads.
    const int made = workplace(to, fresh);
    emit(operation::array, made, 0, 0);
    for (std::size_t done = 0; done < n.parts.size(); done += items_at_once) {
        const int first = top_;
        const std::size_t count = std::min(items_at_once, n.parts.size() - done);
        for (std::size_t i = 0; i < count; ++i)
            this->fresh(*n.parts[done + i]);
        emit(operation::append, made, first, count);
        // Frees the batch, so the next one uses the same registers: 150 items are appended as 64,
        // 64 and 22.
        top_ = first;
    }
    move(to, made);
}

void script_compiler::record(const syntax_node& n, int to, bool fresh)
{
    const int made = workplace(to, fresh);
    // Parts alternate between name and value. The cap doesn't limit the entries, which are all
    // added below.
    emit(operation::record, made, std::min<int>(n.parts.size() / 2, 1000));
    for (std::size_t i = 0; i < n.parts.size(); i += 2) {
        const int mark = top_;
        const syntax_node& name = *n.parts[i];
        if (is_field(name)) {
            emit(operation::entry, made, operand(*n.parts[i + 1]), this->name(name.content));
        } else {
            // The key gets a register of its own, so a value that assigns a local can't change the
            // key read from it.
            const int key = this->fresh(name);
            emit(operation::entry_at, made, operand(*n.parts[i + 1]), key);
        }
        top_ = mark;
    }
    move(to, made);
}

void script_compiler::function_literal(const syntax_node& n, int to)
{
    // `function` has to store this function's code at this index, ahead of any functions nested in
    // it, and then return to the enclosing code, which gets the instruction below.
    const std::size_t index = file_->codes_.size();
    function(n);
    emit(operation::function, to, 0, 0, static_cast<std::int32_t>(index));
}

// The jumps only decide which value is loaded. `to` stays untouched until the condition is
// evaluated, so the condition may read it.
void script_compiler::truth(const syntax_node& n, int to)
{
    script_label no, end;
    branch(n, false, no);
    emit(operation::boolean, to, true);
    jump(end);
    set(no);
    emit(operation::boolean, to, false);
    set(end);
}

void script_compiler::binary(const syntax_node& n, int to, bool fresh)
{
    if (is_comparison(n.op))
        return truth(n, to);
    const syntax_node &left = *n.parts[0], &right = *n.parts[1];
    combine(n.op, first_operand(left, right, to, fresh), right, to);
}

// `a` must keep its value while `right` is evaluated, so callers copy it where `right` may change
// it. The operators in the table have a variant with a constant on the right: `x * 3` becomes
// `multiply_k` and needs no register for 3. Others share `binary`, with the token in `extra`.
void script_compiler::combine(token op, int a, const syntax_node& right, int to)
{
    struct row {
        token op;
        operation registers, constant;
    };
    // clang-format off
    static constexpr row rows[] = {
        {token::add, operation::add, operation::add_k}, {token::subtract, operation::subtract, operation::subtract_k},
        {token::multiply, operation::multiply, operation::multiply_k},
        {token::divide, operation::divide, operation::divide_k},
        {token::whole_divide, operation::whole_divide, operation::whole_divide_k},
        {token::remainder, operation::remainder, operation::remainder_k}};
    // clang-format on
    const row* found = find_in(rows, op, &row::op);
    if (!found)
        emit(operation::binary, to, a, operand(right), static_cast<int>(op));
    else if (const value* v = known_number(right))
        emit(found->constant, to, a, constant(*v));
    else
        emit(found->registers, to, a, operand(right));
}

void script_compiler::prefix(const syntax_node& n, int to)
{
    const int a = operand(*n.parts[0]);
    switch (n.op) {
    case token::not_word: emit(operation::invert, to, a); return;
    case token::subtract: emit(operation::negate, to, a); return;
    case token::add: emit(operation::plus, to, a); return;
    default: emit(operation::complement, to, a); return;
    }
}

void script_compiler::index(const syntax_node& n, int to, bool fresh)
{
    const syntax_node &owner = *n.parts[0], &name = *n.parts[1];
    const int a = first_operand(owner, name, to, fresh);
    if (is_field(name))
        emit(operation::get_field, to, a, this->name(name.content), -1);
    else
        emit(operation::get_index, to, a, operand(name));
    // Traces the read to the owner instead of the whole expression. Nothing may be emitted in
    // between, as `blame` changes the latest origin.
    blame(owner);
}

// Calls

// Puts the function to call into `to` and gives the register of its self, plus 1; 0 for the self of the file.
int script_compiler::callee(const syntax_node& n, int owner, int to)
{
    if (n.kind != syntax::index) {
        into(n, to);
        return 0;
    }
    const syntax_node& name = *n.parts[1];
    if (is_field(name))
        emit(operation::get_method, to, owner, this->name(name.content), -1);
    else
        emit(operation::get_method_at, to, owner, operand(name));
    blame(*n.parts[0]);
    // The 1 keeps an object in register 0 apart from 0, the self of the file.
    return owner + 1;
}

// In a call like `object.name()`, returns the register of the object. It lies below the registers of the call.
int script_compiler::owner(const syntax_node& n, bool copy)
{
    return n.kind == syntax::index ? operand(*n.parts[0], copy || n.parts[1]->writes_locals) : 0;
}

// Arguments must lie right behind the function. With the object in register 2 and `first` at 5,
// two arguments go to 6 and 7, and the instruction gets 5, 2 and self 3. `to` travels in `extra`,
// which can hold `nowhere`.
void script_compiler::call(const syntax_node& n, int to)
{
    const syntax_node& function = *n.parts[0];
    const auto writes = [](const syntax_node* argument) { return argument->writes_locals; };
    // An argument may assign the local that holds the object after the method was looked up, so
    // self is copied beforehand.
    const int object = owner(function, std::any_of(n.parts.begin() + 1, n.parts.end(), writes));
    const int first = take();
    const int self = callee(function, object, first);
    // Frees what `callee` took for a computed name; otherwise the first argument wouldn't be next
    // to the function.
    top_ = first + 1;
    for (std::size_t i = 1; i < n.parts.size(); ++i)
        fresh(*n.parts[i]);
    const int count = static_cast<int>(n.parts.size()) - 1;
    emit(n.kind == syntax::construct ? operation::construct : operation::call, first, count, self, to);
    blame(function);
}

void script_compiler::piped(const syntax_node& n, int to)
{
    const syntax_node &argument = *n.parts[0], &function = *n.parts[1];
    // The argument is evaluated before the function, but the call needs it right behind the
    // function, so it is moved there at the end.
    const int given = fresh(argument);
    const int object = owner(function, false);
    const int first = take(2);
    const int self = callee(function, object, first);
    move(first + 1, given);
    emit(operation::call, first, 1, self, to);
    blame(function);
}

void script_compiler::call_property(const syntax_node& function, const syntax_node* content, int to)
{
    const int first = fresh(function);
    if (content)
        fresh(*content);
    emit(operation::call, first, content != nullptr, 0, to);
    blame(function);
}

// Assignments

void script_compiler::bad_target(const syntax_node& target, const char* reason) const
{
    throw script_error(place_text(target.place) + " -- invalid assignment target, " + reason);
}

void script_compiler::assign(const syntax_node& n, int to)
{
    const syntax_node &target = *n.parts[0], &content = *n.parts[1];
    // Locals and indexed elements yield undefined, through `nothing` below. The functions that
    // return from here deal with `to` themselves.
    switch (target.kind) {
    case syntax::local: assign_local(n.op, target.local->slot, content); break;
    case syntax::name:
        // Uses of an exposed name are compiled into its value, so an assignment could never reach
        // them.
        if (exposed(target))
            bad_target(target, "cannot assign to built-in function or constant");
        return assign_variable(n.op, target, content, to);
    case syntax::index: assign_index(n.op, target, content); break;
    case syntax::property: return assign_property(n.op, *target.parts[0], content, to);
    default: bad_target(target, "must be an identifier or accessor expression");
    }
    nothing(to);
}

void script_compiler::assign_local(token op, int slot, const syntax_node& content)
{
    if (op == token::assign)
        return into(content, slot);
    // The left operand is the value from before the content ran. If x is 1 and the content sets x
    // to 5 and yields 2, `+=` gives 3, not 7.
    const int old = content.writes_locals ? take() : slot;
    move(old, slot);
    combine(op, old, content, slot);
}

// Returns the register of the value to store. For an operator like `+=`, `read` first puts the old value into a register.
template <typename Read> int script_compiler::changed(token op, const syntax_node& content, Read read)
{
    // This may be a local's own register, so the caller must not write to it. `read` isn't called
    // here.
    if (op == token::assign)
        return operand(content);
    const int result = take();
    read(result);
    combine(op, result, content, result);
    return result;
}

void script_compiler::assign_variable(token op, const syntax_node& target, const syntax_node& content, int to)
{
    const auto read = [&](int result) { variable(target, result); };
    if (!language_.names_are_members) {
        emit(operation::set_variable, changed(op, content, read), 0, name(target.content), -1);
        return nothing(to);
    }
    // The register gets what the element's `Set` yields, so it can't be a local's own.
    const int result = op == token::assign ? fresh(content) : changed(op, content, read);
    emit(operation::set_bare, result, 0, name(target.content), -1);
    code_->origins.back().variable = key("self");
    if (to != nowhere)
        move(to, result);
}

void script_compiler::assign_index(token op, const syntax_node& target, const syntax_node& content)
{
    const syntax_node &owner = *target.parts[0], &name = *target.parts[1];
    // Owner and name are evaluated once and serve both the read and the write of `list[i] += 1`.
    // They are copied when something evaluated later may assign their locals.
    const int a = operand(owner, name.writes_locals || content.writes_locals);
    const bool field = is_field(name);
    const int k = field ? this->name(name.content) : operand(name, content.writes_locals);
    const int v = changed(op, content, [&](int result) {
        emit(field ? operation::get_field : operation::get_index, result, a, k, -1);
        // Has to happen inside `read`, before `combine` emits more instructions.
        blame(owner);
    });
    emit(field ? operation::set_field : operation::set_index, a, v, k, -1);
    blame(owner);
}

void script_compiler::assign_property(token op, const syntax_node& function, const syntax_node& content, int to)
{
    if (op == token::assign)
        return call_property(function, &content, to == nowhere ? take() : to);
    // The function is called twice, first to read and then to set. With `first` at 5, its copy in
    // 6 is called without arguments and replaced by the old value. `combine` turns that into the
    // new value, which then already lies where the call of 5 expects its argument.
    const int first = fresh(function);
    const int argument = take();
    move(argument, first);
    emit(operation::call, argument, 0, 0, argument);
    blame(function);
    combine(op, argument, content, argument);
    emit(operation::call, first, 1, 0, to == nowhere ? first : to);
    blame(function);
}
