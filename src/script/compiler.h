#pragma once
// Compiles syntax trees. Locals become registers and the game's names constants, so a running script needn't look them up.
//
// Most functions put the value of a node into the register `to`; `nowhere` means that nobody needs the value. They write `to`
// last, so it may be a local that the expression reads. `fresh` tells that `to` is the topmost register and holds nothing yet,
// so it may hold intermediate results too.

#include "script/emitter.h"

class script_compiler : private script_emitter {
public:
    script_compiler(ref<script_file> file, const dialect& language) : file_(std::move(file)), language_(language) {}

    script_code& function(const syntax_node& n);

private:
    static constexpr int nowhere = -1;

    // A block around the current node that `break`, `continue` or `return` may have to leave.
    enum class around { loop, with, build };
    struct enclosure {
        around kind;
        script_label* next;
        script_label* end;
        int result;  // register of the value, or of the state of `with`
    };

    void body(const syntax_node& block);
    void into(const syntax_node& n, int to, bool fresh = false);
    void expression(const syntax_node& n, int to, bool fresh);
    void nothing(int to)
    {
        if (to != nowhere)
            emit(operation::undefined, to);
    }

    // These return a value that is known while the script is compiled: a literal, or a name that the game exposes. Else null.
    const value* exposed(const syntax_node& n) const;
    const value* known(const syntax_node& n) const { return n.kind == syntax::literal ? &n.content : exposed(n); }
    const value* known_number(const syntax_node& n) const;
    static bool is_comparison(token op) { return op >= token::equal && op <= token::less_equal; }
    static bool is_field(const syntax_node& name) { return name.kind == syntax::literal && name.content.is_text(); }

    // These return a register that holds the node's value. For a local, `operand` returns the local's own register unless `copy`
    // is set. `fresh` always takes a new one. `first_operand` copies a local that the second operand may change.
    int operand(const syntax_node& n, bool copy = false);
    int fresh(const syntax_node& n);
    int first_operand(const syntax_node& first, const syntax_node& second, int to, bool fresh);
    // Returns a register for intermediate results: `to` itself where that is allowed, else a new one.
    int workplace(int to, bool fresh) { return fresh && to == top_ - 1 ? to : take(); }

    // Blocks and control flow: compiler.cpp
    void block(const syntax_node& n, int to, bool fresh);
    void declare(const syntax_node& n, int to);
    void if_else(const syntax_node& n, int to, bool fresh);
    void loop(const syntax_node& n, int to);
    void with(const syntax_node& n, int to);
    void build(const syntax_node& n, int to);
    void match(const syntax_node& n, int to);
    void leave(const syntax_node& n);
    void branch(const syntax_node& n, bool sense, script_label& to);  // jumps when the truth of the node is `sense`
    void compare(const syntax_node& n, bool sense, script_label& to);

    // Values, calls and assignments: compiler_expressions.cpp
    void load(const value& v, int to);
    void variable(const syntax_node& n, int to);
    void array(const syntax_node& n, int to, bool fresh);
    void record(const syntax_node& n, int to, bool fresh);
    void function_literal(const syntax_node& n, int to);
    void truth(const syntax_node& n, int to);
    void binary(const syntax_node& n, int to, bool fresh);
    void combine(token op, int a, const syntax_node& right, int to);  // R[to] = R[a] op right
    void prefix(const syntax_node& n, int to);
    void index(const syntax_node& n, int to, bool fresh);

    int callee(const syntax_node& n, int owner, int to);
    int owner(const syntax_node& n, bool copy);
    void call(const syntax_node& n, int to);
    void piped(const syntax_node& n, int to);
    void call_property(const syntax_node& function, const syntax_node* content, int to);

    [[noreturn]] void bad_target(const syntax_node& target, const char* reason) const;
    void assign(const syntax_node& n, int to);
    void assign_local(token op, int slot, const syntax_node& content);
    void assign_variable(token op, const syntax_node& target, const syntax_node& content, int to);
    void assign_index(token op, const syntax_node& target, const syntax_node& content);
    void assign_property(token op, const syntax_node& function, const syntax_node& content, int to);
    template <typename Read> int changed(token op, const syntax_node& content, Read read);

    ref<script_file> file_;
    const dialect& language_;
    std::vector<enclosure> enclosures_;
};
