/*
 * Appends instructions, constants and names to the code of the current function and hands out its
 * registers as a stack. `take` only raises `top_`; callers lower it to free registers. Each
 * instruction gets an origin at the same index, which `blame` can change until the next `emit`.
 */
#include "script/emitter.h"

#include <algorithm>

int script_emitter::take(int count)
{
    const int first = top_;
    top_ += count;
    if (top_ > most_function_registers)
        throw script_error(place_text(place_) + " -- too many values at once");
    // Keeps the peak, since `top_` falls again.
    code_->registers = std::max<std::uint32_t>(code_->registers, top_);
    return first;
}

int script_emitter::emit(operation op, int a, int b, int c, std::int32_t extra)
{
    // Operands below zero or above 65535 don't survive this; such values belong in `extra`.
    const auto brief = [](int operand) { return static_cast<std::uint16_t>(operand); };
    code_->instructions.push_back({op, brief(a), brief(b), brief(c), extra});
    code_->origins.push_back({place_, {}});
    return here() - 1;
}

void script_emitter::blame(const syntax_node& operand)
{
    script_origin& origin = code_->origins.back();
    origin.place = operand.place;
    if (operand.kind == syntax::self)
        origin.variable = key("self");
    else if (operand.kind == syntax::name || operand.kind == syntax::literal)
        origin.variable = key(to_text(operand.content));
}

void script_emitter::jump(operation op, script_label& to, int a, int b, int c)
{
    const int at = emit(op, a, b, c);
    // Distances count from the instruction after the jump: a jump at 10 back to 4 gets -7. A label
    // that has no position yet collects its jumps until `set` fills them in.
    if (to.position >= 0)
        code_->instructions[at].extra = to.position - (at + 1);
    else
        to.jumps.push_back(at);
}

void script_emitter::set(script_label& l)
{
    l.position = here();
    for (const std::int32_t at : l.jumps)
        code_->instructions[at].extra = l.position - (at + 1);
}

int script_emitter::constant(const value& v)
{
    // Only the latest constants are searched for the same one, as storing a constant twice costs little. NaN is never found.
    constexpr std::ptrdiff_t latest = 64;
    const auto same = [&](const value& other) {
        return other.type() == v.type()
            && ((v.is_number() && other.number() == v.number()) || (v.is_text() && other.text() == v.text()));
    };
    auto& all = code_->constants;
    const auto found = std::find_if(all.end() - std::min<std::ptrdiff_t>(all.size(), latest), all.end(), same);
    if (found != all.end())
        return static_cast<int>(found - all.begin());
    all.push_back(v);
    return static_cast<int>(all.size()) - 1;
}

int script_emitter::name(const value& text)
{
    const key k(text.as_text());
    auto& all = code_->names;
    const auto found = std::find(all.begin(), all.end(), k);
    if (found != all.end())
        return static_cast<int>(found - all.begin());
    // Checked only for a new name, so known ones still work when the list is full, and the index
    // stays below the limit of short operands.
    if (all.size() >= most_short_operands)
        throw script_error(place_text(place_) + " -- too many names");
    all.push_back(k);
    return static_cast<int>(all.size()) - 1;
}
