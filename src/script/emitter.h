#pragma once
// Writes the code of one function: hands out registers, keeps constants and names once, and fills in jumps.

#include "script/code.h"

#include <vector>

struct script_label {
    std::vector<std::int32_t> jumps;  // instructions that jump here, filled in when the position is known
    std::int32_t position = -1;
};

class script_emitter {
protected:
    static constexpr std::size_t most_short_operands = 65000;

    // Registers are taken and given back like a stack: the code that takes some puts top_ back.
    int take(int count = 1);

    int emit(operation op, int a = 0, int b = 0, int c = 0, std::int32_t extra = 0);
    void move(int to, int from)
    {
        if (to != from)
            emit(operation::move, to, from);
    }
    std::int32_t here() const { return static_cast<std::int32_t>(code_->instructions.size()); }

    // Errors of the last instruction name this operand and its place.
    void blame(const syntax_node& operand);

    void jump(operation op, script_label& to, int a = 0, int b = 0, int c = 0);
    void jump(script_label& to) { jump(operation::jump, to); }
    void set(script_label& l);

    int constant(const value& v);
    int name(const value& text);

    script_code* code_ = nullptr;
    script_place place_;  // in the text, of what is being compiled
    int top_ = 0;         // the first register that is free
};
