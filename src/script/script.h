#pragma once
// The small language of screens and mods. A file is read and compiled once and run many times:
//
//     ref<script_function> file = script_compile(*script_parse(text, screen_dialect), environment);
//     value root = file->call({}, {});
//
// All three raise script_error. Calls nested too deeply and loops that run too long raise it too, so no script can stop the
// game. docs/scripting.md describes the language.

#include "script/environment.h"
#include "script/errors.h"
#include "script/parser.h"

struct script_code;
class script_function;

// The state that all functions of one file share: the object that bare names and `self` mean, and a mod file's variables.
class script_file final : public counted {
public:
    script_file(ref<script_environment> environment, std::string name);
    ~script_file() override;

    // While a screen's file runs, its self changes as `build` blocks open and close elements. `reset_self` goes back to the one
    // that `set_self` set last.
    void set_self(value self);
    void set_globals(value globals) { globals_ = std::move(globals); }
    void push_self(value self);
    void pop_self();
    void reset_self() { self_ = base_self_; }

    const value& self() const { return self_; }
    const value& caller() const { return self_.is_undefined() ? globals_ : self_; }  // self of the functions it calls

    const ref<record>& variables() const { return variables_; }  // of a mod's file; empty for screens
    void forget();                                               // variables and selves, see script_environment::forget_files

    script_environment& environment() const { return *environment_; }
    const std::string& name() const { return name_; }  // of a screen's file: stands before its errors in the log

private:
    friend class saved_script_scope;
    friend struct script_machine;
    friend class script_compiler;

    ref<script_environment> environment_;
    std::string name_;
    ref<record> variables_;
    value self_, base_self_, globals_;
    std::vector<value> selves_;  // pushed ones, from bottom_ on; the entry at the bottom is never popped
    std::size_t bottom_ = 0;
    std::vector<std::unique_ptr<script_code>> codes_;
};

// Saves the selves and globals of a file, and restores them in its destructor. Scopes of one file have to nest.
class saved_script_scope {
public:
    explicit saved_script_scope(script_file& file);
    ~saved_script_scope();
    saved_script_scope(const saved_script_scope&) = delete;
    saved_script_scope& operator=(const saved_script_scope&) = delete;

private:
    script_file& file_;
    value self_, base_self_, globals_;
    std::size_t bottom_, top_;
};

// A function written in a script. The file as a whole is one too: calling it runs its statements and gives the value of the
// last. For any caller, bare names and `self` are those of its file.
class script_function final : public function {
public:
    script_function(ref<script_file> file, script_code& code);
    value call(const value& self, arguments given) override;

    script_file& file() const { return *file_; }
    script_code& code() const { return code_; }

private:
    ref<script_file> file_;
    script_code& code_;
};

ref<script_function> script_compile(const syntax_tree& tree, ref<script_environment> environment, std::string name = "a script");

// Calls a callback for its element: `self` becomes the self and the globals of the callback's file for this one call, and
// afterwards the file has its old ones again. A function of the game just gets `self`.
value script_call_for(function& callback, const value& self, arguments given);

// The file whose function is executing now, null when none is. Functions of the game push and pop selves on it.
script_file* running_script();
