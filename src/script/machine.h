#pragma once
// Runs compiled functions. One machine serves all scripts; calls from script to script stay inside it and cost no native
// stack.

#include "script/code.h"

struct script_machine {
    // A call that is running. `next` is up to date whenever anything outside the inner loop is at work.
    struct frame {
        script_code* code = nullptr;
        value* registers = nullptr;
        instruction* next = nullptr;
        bool timed = false;  // its start is known, see time_new_calls
    };

    script_machine();

    value run(script_function& function, arguments given);
    script_file* running_file() const { return top_->code ? top_->code->file : nullptr; }
    script_place running_place() const;
    void excuse_time(double waited);  // milliseconds

    [[noreturn]] void stop(const std::string& problem) const;
    void look_at_memory(std::size_t wanted = 0) const;  // before so many more bytes are taken
    void count_work(std::size_t bytes);

private:
    value* room_for_call(const void* native_frame);
    value run_call(script_function& function, arguments given);
    value execute(frame* entry);
    void enter(script_code& code, value* registers, std::uint32_t given);
    void leave_failed(bool error);
    void clear_registers(const frame& f) const;

    // After an error or a loop signal, finds the innermost block that catches it and goes on there. False when neither `entry`
    // nor a call inside it has such a block.
    bool resume(frame* entry, const script_loop_signal* signal, const char* text);
    const script_region* region_around(const frame& f, bool signal) const;

    void time_new_calls(double now);
    void look_at_time();
    std::size_t memory_charged() const;

    void log(const std::string& problem) const;
    [[noreturn]] void fail(const std::string& problem, const value& got) const;
    [[noreturn]] void leave_outer_loop(bool again, const value& content) const;
    const script_origin& running_origin() const;
    std::string place() const;
    const dialect& language() const { return top_->code->file->environment().language; }
    script_host* host() const { return top_->code->file->environment().host; }

    // The work that the inner loop leaves to operations.cpp.
    double number(const value& v) const;
    value combined(token op, const value& a, const value& b);
    bool less(const value& a, const value& b, bool or_equal) const;
    value member(const value& owner, key name) const;
    value set_member(const value& owner, key name, const value& content);  // gives what `Set` yields
    value method(const value& owner, key name) const;
    value element(const value& owner, const value& name) const;
    void set_element(const value& owner, const value& name, const value& content);
    std::size_t place_in(const value& name) const;
    key key_of(const value& name) const;
    value call_game(const instruction& i);
    value construct(const instruction& i);
    void begin_with(value* state) const;
    bool next_with(value* state) const;

    std::vector<value> registers_;
    std::vector<frame> frames_;  // the first has no code: it stands for the game, which calls the scripts
    frame* top_;
    const char* native_stack_ = nullptr;  // where the outermost call began

    int turns_left_ = 0;  // calls and turns of loops until the time is checked again
    int pace_ = 1;
    double looked_at_ = 0;
    script_environment* payer_ = nullptr;  // the environment of the outermost call; its memory limit counts
    std::size_t memory_before_ = 0;        // bytes of all values when the outermost call began
};
