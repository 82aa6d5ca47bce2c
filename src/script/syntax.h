#pragma once
// A script's text as a tree, ready to be compiled.

#include "script/dialect.h"
#include "script/errors.h"

#include <deque>
#include <string_view>
#include <vector>

// The kinds of nodes. The comments name the parts of a node, or the field that holds its content.
enum class syntax : std::uint8_t {
    literal,  // content
    array,    // elements
    record,   // key, value, key, value...
    block,    // statements; its value is that of the last
    declare,  // local; initial value or nothing
    if_else,  // condition, block, condition, block... and the else block, if there is one
    loop,     // condition, block
    with,     // condition, block
    build,    // opening function, block
    match,    // value, then case value or null, block, case...
    leave,    // return, break or continue (op), with a value or nothing
    both,     // `a and b`
    either,   // `a or b`
    binary,
    prefix,  // op, operands
    assign,  // target, value; op is the operator before the "=", or `assign`
    call,
    construct,  // callee, arguments...
    piped,      // argument, callee: the argument comes first
    index,      // container, key
    property,   // function
    local,
    name,
    self,
    function,  // block; locals are its parameters
};

struct syntax_local {
    int slot = -1;
};

struct syntax_node {
    syntax kind;
    token op = token::other;
    bool writes_locals = false;  // something inside changes a local, so operands before it have to be copied
    std::uint16_t depth = 1;
    script_place place;
    value content;  // literal, or the name as text
    syntax_local* local = nullptr;
    std::vector<syntax_node*> parts;
    std::vector<syntax_local*> parameters;
};

struct syntax_tree {
    const dialect* language;
    syntax_node* file;  // a function without parameters
    std::deque<syntax_node> nodes;
    std::deque<syntax_local> locals;
};
