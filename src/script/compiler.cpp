// Syntax trees into code. Names become slots, values and places here, so that nothing is looked up while a script runs.

#include "script/emitter.h"
#include "script/parser.h"

#include <algorithm>
#include <optional>

namespace {

constexpr int nowhere = -1;
constexpr std::size_t items_at_once = 64;

enum class around { loop, with, build };

// A block that `break`, `continue` and `return` have to mind.
struct enclosure {
    around kind;
    script_label* next;
    script_label* end;
    int result;                             // register of the value, or of the state of `with`
};

// In the order of their tokens. Greater is less with the operands swapped.
struct comparison { operation with_register, with_constant; bool swapped, negated; };
constexpr comparison comparisons[] = {
    {operation::jump_equal, operation::jump_equal_k, false, false},
    {operation::jump_equal, operation::jump_equal_k, false, true},
    {operation::jump_less, operation::jump_greater_k, true, false},
    {operation::jump_less_equal, operation::jump_greater_equal_k, true, false},
    {operation::jump_less, operation::jump_less_k, false, false},
    {operation::jump_less_equal, operation::jump_less_equal_k, false, false}};

bool is_comparison(token op) { return op >= token::equal && op <= token::less_equal; }

}

class script_compiler : private script_emitter {
public:
    script_compiler(ref<script_file> file, const dialect& language) : file_(std::move(file)), language_(language) {}

    script_code& function(const syntax_node& n)
    {
        script_compiler inner(file_, language_);
        inner.code_ = file_->codes_.emplace_back(std::make_unique<script_code>()).get();
        inner.code_->file = file_.get();
        inner.code_->parameters = n.parameters.size();
        for (syntax_local* parameter : n.parameters)
            parameter->slot = inner.take();
        inner.body(*n.parts.front());
        return *inner.code_;
    }

private:
    void body(const syntax_node& block)
    {
        const int result = take();
        into(block, result, true);
        emit(operation::give, result);
    }

    // Expressions. `to` is written last of all, so it may be a local that the expression reads. With `fresh` it is the
    // topmost register and holds nothing yet, and may be worked in.

    const value* exposed(const syntax_node& n) const
    {
        return n.kind == syntax::name ? file_->environment().find(key(n.content.as_text())) : nullptr;
    }

    const value* known(const syntax_node& n) const { return n.kind == syntax::literal ? &n.content : exposed(n); }

    const value* known_number(const syntax_node& n) const
    {
        const value* v = known(n);
        return v && v->is_number() && code_->constants.size() < most_short_operands ? v : nullptr;
    }

    // A register that holds the value: a local's own, or a new one.
    int operand(const syntax_node& n, bool copy = false)
    {
        if (n.kind == syntax::local && !copy)
            return n.local->slot;
        return fresh(n);
    }

    // Where to work out a part of what goes into `to`.
    int workplace(int to, bool fresh) { return fresh && to == top_ - 1 ? to : take(); }

    int fresh(const syntax_node& n)
    {
        const int to = take();
        into(n, to, true);
        return to;
    }

    // A register with the first of two operands, which the second may not change.
    int first_operand(const syntax_node& first, const syntax_node& second, int to, bool fresh)
    {
        if (first.kind == syntax::local && !second.writes_locals)
            return first.local->slot;
        const int place = workplace(to, fresh);
        into(first, place, true);
        return place;
    }

    void load(const value& v, int to)
    {
        if (v.is_undefined())
            emit(operation::undefined, to);
        else if (v.is_boolean())
            emit(operation::boolean, to, v.boolean());
        else
            emit(operation::constant, to, 0, 0, constant(v));
    }

    void nothing(int to) { if (to != nowhere) emit(operation::undefined, to); }

    void into(const syntax_node& n, int to, bool fresh = false)
    {
        const int mark = top_;
        const script_place outer = std::exchange(place_, n.place);
        expression(n, to, fresh);
        place_ = outer;
        top_ = mark;
    }

    void expression(const syntax_node& n, int to, bool fresh)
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

    void block(const syntax_node& n, int to, bool fresh)
    {
        if (n.parts.empty())
            return nothing(to);
        // Locals stay in their registers until the block ends, so a worked-in result must lie below them.
        const int mark = top_;
        for (const syntax_node* statement : n.parts) {
            const bool last = statement == n.parts.back();
            if (statement->kind == syntax::declare)
                declare(*statement, last ? to : nowhere);
            else
                into(*statement, last ? to : nowhere, last && fresh && to == top_ - 1);
        }
        top_ = mark;
    }

    void declare(const syntax_node& n, int to)
    {
        const int slot = take();
        if (n.parts.empty())
            emit(operation::undefined, slot);
        else
            into(*n.parts[0], slot, true);
        n.local->slot = slot;
        nothing(to);
    }

    void if_else(const syntax_node& n, int to, bool fresh)
    {
        script_label end;
        std::size_t i = 0;
        for (; i + 1 < n.parts.size(); i += 2) {
            script_label next;
            branch(*n.parts[i], false, next);
            into(*n.parts[i + 1], to, fresh);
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

    void loop(const syntax_node& n, int to)
    {
        script_label body, test, end;
        jump(test);
        set(body);
        enclosures_.push_back({around::loop, &test, &end, to});
        const std::int32_t begin = here();
        into(*n.parts[1], nowhere);
        const std::int32_t past = here();
        enclosures_.pop_back();
        set(test);
        branch(*n.parts[0], true, body);
        nothing(to);
        set(end);
        code_->regions.push_back({begin, past, end.position, test.position, to, false});
    }

    void with(const syntax_node& n, int to)
    {
        script_label next, end;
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
        code_->regions.push_back({begin, past, end.position, next.position, nowhere, false});
        emit(operation::with_end, state);
        nothing(to);
    }

    // The function opens something and gives the function that closes it; whatever happens between, it is closed.
    void build(const syntax_node& n, int to)
    {
        script_label end;
        const int closing = fresh(*n.parts[0]);
        emit(operation::call, closing, 0, 0, closing);
        blame(*n.parts[0]);
        emit(operation::check_function, closing);
        blame(*n.parts[0]);
        enclosures_.push_back({around::build, nullptr, &end, nowhere});
        const std::int32_t begin = here();
        into(*n.parts[1], nowhere);
        const std::int32_t past = here();
        enclosures_.pop_back();
        set(end);
        code_->regions.push_back({begin, past, end.position, 0, nowhere, true});
        emit(operation::call, closing, 0, 0, to == nowhere ? closing : to);
    }

    void match(const syntax_node& n, int to)
    {
        script_label end;
        const int subject = fresh(*n.parts[0]);
        for (std::size_t i = 1; i + 1 < n.parts.size(); i += 2) {
            script_label next;
            const int mark = top_;
            if (n.parts[i])
                jump(operation::jump_equal, next, subject, operand(*n.parts[i]), false);
            top_ = mark;
            into(*n.parts[i + 1], to);
            jump(end);
            set(next);
        }
        nothing(to);
        set(end);
    }

    void leave(const syntax_node& n)
    {
        const syntax_node* content = n.parts.empty() ? nullptr : n.parts[0];
        const bool returns = n.op == token::return_word;
        // The innermost one that stops it: any block for break and continue, only build for return. A copy, as the value may
        // hold blocks of its own.
        const auto stops = [&](const enclosure& e) { return !returns || e.kind == around::build; };
        const auto found = std::find_if(enclosures_.rbegin(), enclosures_.rend(), stops);
        const std::optional<enclosure> stopped = found == enclosures_.rend() ? std::nullopt : std::optional(*found);
        if (stopped && stopped->kind != around::build) {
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
        if (!returns) {
            emit(n.op == token::break_word ? operation::break_out : operation::continue_out, result);
            return;
        }
        for (auto e = enclosures_.rbegin(); e != enclosures_.rend(); ++e)
            if (e->kind == around::with)
                emit(operation::with_end, e->result);
        emit(operation::give, result);
    }

    void variable(const syntax_node& n, int to)
    {
        if (const value* v = exposed(n))
            return load(*v, to);
        emit(language_.names_are_members ? operation::get_bare : operation::get_variable, to, 0, name(n.content), -1);
        code_->origins.back().variable = key("self");
    }

    void array(const syntax_node& n, int to, bool fresh)
    {
        if (n.parts.size() <= items_at_once) {
            const int first = top_;
            for (const syntax_node* item : n.parts)
                this->fresh(*item);
            emit(operation::array, to, first, n.parts.size());
            return;
        }
        const int made = workplace(to, fresh);
        emit(operation::array, made, 0, 0);
        for (std::size_t done = 0; done < n.parts.size(); done += items_at_once) {
            const int first = top_;
            const std::size_t count = std::min(items_at_once, n.parts.size() - done);
            for (std::size_t i = 0; i < count; ++i)
                this->fresh(*n.parts[done + i]);
            emit(operation::append, made, first, count);
            top_ = first;
        }
        move(to, made);
    }

    void record(const syntax_node& n, int to, bool fresh)
    {
        const int made = workplace(to, fresh);
        emit(operation::record, made, std::min<int>(n.parts.size() / 2, 1000));
        for (std::size_t i = 0; i < n.parts.size(); i += 2) {
            const int mark = top_;
            const syntax_node& name = *n.parts[i];
            if (is_field(name)) {
                emit(operation::entry, made, operand(*n.parts[i + 1]), this->name(name.content));
            } else {
                const int key = this->fresh(name);
                emit(operation::entry_at, made, operand(*n.parts[i + 1]), key);
            }
            top_ = mark;
        }
        move(to, made);
    }

    void function_literal(const syntax_node& n, int to)
    {
        const std::size_t index = file_->codes_.size();
        function(n);
        emit(operation::function, to, 0, 0, static_cast<std::int32_t>(index));
    }

    // Jumps when the truth of an expression is `sense`.
    void branch(const syntax_node& n, bool sense, script_label& to)
    {
        const int mark = top_;
        const script_place outer = std::exchange(place_, n.place);
        if (n.kind == syntax::prefix && n.op == token::not_word) {
            branch(*n.parts[0], !sense, to);
        } else if (n.kind == syntax::both || n.kind == syntax::either) {
            // `and` is false at the first false part, `or` is true at the first true one.
            const bool deciding = n.kind == syntax::either;
            script_label skip;
            branch(*n.parts[0], deciding, sense == deciding ? to : skip);
            branch(*n.parts[1], sense, to);
            set(skip);
        } else if (n.kind == syntax::binary && is_comparison(n.op)) {
            compare(n, sense, to);
        } else if (const value* v = known(n)) {
            if (v->truthy() == sense)
                jump(to);
        } else {
            jump(operation::jump_if, to, operand(n), 0, sense);
        }
        place_ = outer;
        top_ = mark;
    }

    void compare(const syntax_node& n, bool sense, script_label& to)
    {
        const syntax_node &left = *n.parts[0], &right = *n.parts[1];
        const comparison& c = comparisons[static_cast<int>(n.op) - static_cast<int>(token::equal)];
        const int a = operand(left, right.writes_locals);
        const value* v = c.with_constant == operation::jump_equal_k ? known(right) : known_number(right);
        if (v && code_->constants.size() < most_short_operands)
            return jump(c.with_constant, to, a, constant(*v), sense != c.negated);
        const int b = operand(right);
        jump(c.with_register, to, c.swapped ? b : a, c.swapped ? a : b, sense != c.negated);
    }

    void truth(const syntax_node& n, int to)
    {
        script_label no, end;
        branch(n, false, no);
        emit(operation::boolean, to, true);
        jump(end);
        set(no);
        emit(operation::boolean, to, false);
        set(end);
    }

    void binary(const syntax_node& n, int to, bool fresh)
    {
        if (is_comparison(n.op))
            return truth(n, to);
        const syntax_node &left = *n.parts[0], &right = *n.parts[1];
        combine(n.op, first_operand(left, right, to, fresh), right, to);
    }

    // to = R[a] op right
    void combine(token op, int a, const syntax_node& right, int to)
    {
        struct row { token op; operation registers, constant; };
        static constexpr row rows[] = {
            {token::add, operation::add, operation::add_k}, {token::subtract, operation::subtract, operation::subtract_k},
            {token::multiply, operation::multiply, operation::multiply_k},
            {token::divide, operation::divide, operation::divide_k},
            {token::whole_divide, operation::whole_divide, operation::whole_divide_k},
            {token::remainder, operation::remainder, operation::remainder_k}};
        const auto found = std::find_if(std::begin(rows), std::end(rows), [&](const row& r) { return r.op == op; });
        if (found == std::end(rows))
            emit(operation::binary, to, a, operand(right), static_cast<int>(op));
        else if (const value* v = known_number(right))
            emit(found->constant, to, a, constant(*v));
        else
            emit(found->registers, to, a, operand(right));
    }

    void prefix(const syntax_node& n, int to)
    {
        const int a = operand(*n.parts[0]);
        switch (n.op) {
        case token::not_word: emit(operation::invert, to, a); return;
        case token::subtract: emit(operation::negate, to, a); return;
        case token::add: emit(operation::plus, to, a); return;
        default: emit(operation::complement, to, a); return;
        }
    }

    void index(const syntax_node& n, int to, bool fresh)
    {
        const syntax_node &owner = *n.parts[0], &name = *n.parts[1];
        const int a = first_operand(owner, name, to, fresh);
        if (is_field(name))
            emit(operation::get_field, to, a, this->name(name.content), -1);
        else
            emit(operation::get_index, to, a, operand(name));
        blame(owner);
    }

    static bool is_field(const syntax_node& name) { return name.kind == syntax::literal && name.content.is_text(); }

    // Calls

    // Puts the function to call into `to` and gives the register of its self, plus 1; 0 for the self of the file.
    int callee(const syntax_node& n, int owner, int to)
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
        return owner + 1;
    }

    // The object of a member call lies below the call.
    int owner(const syntax_node& n, bool copy)
    {
        return n.kind == syntax::index ? operand(*n.parts[0], copy || n.parts[1]->writes_locals) : 0;
    }

    void call(const syntax_node& n, int to)
    {
        const syntax_node& function = *n.parts[0];
        const auto writes = [](const syntax_node* argument) { return argument->writes_locals; };
        const int object = owner(function, std::any_of(n.parts.begin() + 1, n.parts.end(), writes));
        const int first = take();
        const int self = callee(function, object, first);
        top_ = first + 1;
        for (std::size_t i = 1; i < n.parts.size(); ++i)
            fresh(*n.parts[i]);
        const int count = static_cast<int>(n.parts.size()) - 1;
        emit(n.kind == syntax::construct ? operation::construct : operation::call, first, count, self, to);
        blame(function);
    }

    void piped(const syntax_node& n, int to)
    {
        const syntax_node &argument = *n.parts[0], &function = *n.parts[1];
        const int given = fresh(argument);
        const int object = owner(function, false);
        const int first = take(2);
        const int self = callee(function, object, first);
        move(first + 1, given);
        emit(operation::call, first, 1, self, to);
        blame(function);
    }

    void call_property(const syntax_node& function, const syntax_node* content, int to)
    {
        const int first = fresh(function);
        if (content)
            fresh(*content);
        emit(operation::call, first, content != nullptr, 0, to);
        blame(function);
    }

    // Assignments

    [[noreturn]] void bad_target(const syntax_node& target, const char* reason) const
    {
        throw script_error(place_text(target.place) + " -- invalid assignment target, " + reason);
    }

    void assign(const syntax_node& n, int to)
    {
        const syntax_node &target = *n.parts[0], &content = *n.parts[1];
        switch (target.kind) {
        case syntax::local: assign_local(n.op, target.local->slot, content); break;
        case syntax::name:
            if (exposed(target))
                bad_target(target, "cannot assign to built-in function or constant");
            return assign_variable(n.op, target, content, to);
        case syntax::index: assign_index(n.op, target, content); break;
        case syntax::property: return assign_property(n.op, *target.parts[0], content, to);
        default: bad_target(target, "must be an identifier or accessor expression");
        }
        nothing(to);
    }

    void assign_local(token op, int slot, const syntax_node& content)
    {
        if (op == token::assign)
            return into(content, slot);
        const int old = content.writes_locals ? take() : slot;
        move(old, slot);
        combine(op, old, content, slot);
    }

    // The value to store, where `read` puts the old one into a register first when there is an operator.
    template <typename Read>
    int changed(token op, const syntax_node& content, Read read)
    {
        if (op == token::assign)
            return operand(content);
        const int result = take();
        read(result);
        combine(op, result, content, result);
        return result;
    }

    void assign_variable(token op, const syntax_node& target, const syntax_node& content, int to)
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

    void assign_index(token op, const syntax_node& target, const syntax_node& content)
    {
        const syntax_node &owner = *target.parts[0], &name = *target.parts[1];
        const int a = operand(owner, name.writes_locals || content.writes_locals);
        const bool field = is_field(name);
        const int k = field ? this->name(name.content) : operand(name, content.writes_locals);
        const int v = changed(op, content, [&](int result) {
            emit(field ? operation::get_field : operation::get_index, result, a, k, -1);
            blame(owner);
        });
        emit(field ? operation::set_field : operation::set_index, a, v, k, -1);
        blame(owner);
    }

    void assign_property(token op, const syntax_node& function, const syntax_node& content, int to)
    {
        if (op == token::assign)
            return call_property(function, &content, to == nowhere ? take() : to);
        const int first = fresh(function);
        const int argument = take();
        move(argument, first);
        emit(operation::call, argument, 0, 0, argument);
        blame(function);
        combine(op, argument, content, argument);
        emit(operation::call, first, 1, 0, to == nowhere ? first : to);
        blame(function);
    }

    ref<script_file> file_;
    const dialect& language_;
    std::vector<enclosure> enclosures_;
};

ref<script_function> script_compile(const syntax_tree& tree, ref<script_environment> environment)
{
    auto file = make_ref<script_file>(std::move(environment));
    script_code& code = script_compiler(file, *tree.language).function(*tree.file);
    return make_ref<script_function>(file, code);
}
