#pragma once
// The code that script functions are compiled to. Values lie in numbered registers: first the parameters, then the locals and
// the intermediate results.

#include "script/script.h"

// R is a register, K a constant, N a name. Where the list doesn't say what `extra` is, it holds the distance of a jump from the
// next instruction, or the place at which a member was found last.
// clang-format off
#define SCRIPT_OPERATIONS(X) \
    X(move)             /* R[a] = R[b] */ \
    X(constant)         /* R[a] = K[extra] */ \
    X(undefined)        /* R[a] = undefined */ \
    X(boolean)          /* R[a] = b */ \
    X(self)             /* R[a] = self */ \
    X(function)         /* R[a] = a new function of code extra */ \
    X(array)            /* R[a] = [R[b]... c of them] */ \
    X(append)           /* R[a] gets R[b]... c more */ \
    X(record)           /* R[a] = {} */ \
    X(entry)            /* R[a] gets R[b] as N[c] */ \
    X(entry_at)         /* R[a] gets R[b] under the key R[c] */ \
    X(get_variable)     /* R[a] = the file's N[c] */ \
    X(set_variable)     /* the file's N[c] = R[a] */ \
    X(get_bare)         /* R[a] = N[c] of self */ \
    X(set_bare)         /* N[c] of self = R[a]; R[a] becomes what that yields */ \
    X(get_field)        /* R[a] = R[b].N[c] */ \
    X(set_field)        /* R[a].N[c] = R[b] */ \
    X(get_index)        /* R[a] = R[b][R[c]] */ \
    X(set_index)        /* R[a][R[c]] = R[b] */ \
    X(get_method)       /* R[a] = the function N[c] of R[b], to be called */ \
    X(get_method_at)    /* R[a] = the function R[c] of R[b], to be called */ \
    X(add) X(subtract) X(multiply) X(divide) X(whole_divide) X(remainder)       /* R[a] = R[b] op R[c] */ \
    X(add_k) X(subtract_k) X(multiply_k) X(divide_k) X(whole_divide_k) X(remainder_k)   /* R[a] = R[b] op K[c], a number */ \
    X(binary)           /* R[a] = R[b] op R[c], op in extra */ \
    X(negate) X(plus) X(invert) X(complement)       /* R[a] = op R[b] */ \
    X(jump) \
    X(jump_if)          /* when the truth of R[a] is c */ \
    X(jump_equal) X(jump_less) X(jump_less_equal)   /* when the truth of R[a] op R[b] is c */ \
    X(jump_equal_k)     /* with K[b], anything */ \
    X(jump_less_k) X(jump_less_equal_k) X(jump_greater_k) X(jump_greater_equal_k)   /* with K[b], a number */ \
    X(call)             /* R[extra] = R[a](b arguments from R[a + 1]) with R[c - 1] as self, the file's when c is 0 */ \
    X(construct)        /* R[extra] = new R[a](b arguments from R[a + 1]) */ \
    X(check_function)   /* R[a] has to be one */ \
    X(give)             /* leaves the function with R[a] */ \
    X(break_out)        /* no loop here: looks for one around the call, with R[a] as its value */ \
    X(continue_out) \
    X(left_build)       /* notes that a build block ends early */ \
    X(with_begin)       /* R[a] = those to visit, R[a + 1] = place among them, R[a + 2] = self */ \
    X(with_next)        /* self = the next one; jumps when there is none */ \
    X(with_end)         /* self = R[a + 2] */
// clang-format on

enum class operation : std::uint16_t {
#define X(name) name,
    SCRIPT_OPERATIONS(X)
#undef X
};

constexpr int most_function_registers = 20000;

struct instruction {
    operation op;
    std::uint16_t a, b, c;
    std::int32_t extra;
};

// A block that catches a `break` or `continue` from a call inside it. A build block catches errors as well.
struct script_region {
    std::int32_t begin, end;  // instructions, the end excluded
    std::int32_t break_to, continue_to;
    std::int32_t result;  // register of the loop's value, -1 when it is unused
    bool builds;          // a build block; after anything that it catches, the function goes on at break_to
};

// Where an instruction stands in the text. When its operand is a variable, errors name that too.
struct script_origin {
    script_place place;
    key variable;
};

struct script_code {
    std::vector<instruction> instructions;
    std::vector<value> constants;
    std::vector<key> names;
    std::vector<script_region> regions;  // inner ones first
    std::vector<script_origin> origins;  // one for each instruction
    std::uint32_t parameters = 0, registers = 0;
    script_file* file = nullptr;
    double started = 0;               // milliseconds; when the outermost call that runs began
    std::uint32_t started_depth = 0;  // that call's index among all that are running
};
