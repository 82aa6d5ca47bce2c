/*
 * Runs functions written in a script on one shared machine and keeps, for each file, what self and
 * bare names mean while they run. The selves of a file are a stack: push_self and pop_self move
 * its top, and a saved_script_scope sets a new bottom, so a nested call can't pop the selves of
 * the calls around it. Where script_function::call and script_call_for replace the self, they open
 * such a scope first.
 */
#include "script/script.h"

#include "core/clock.h"
#include "script/host_calls.h"
#include "script/machine.h"
#include "script/running_place.h"
#include "script/waiting.h"

namespace {

// Built when the first script runs; its registers take some megabytes.
script_machine& machine()
{
    static script_machine the_machine;
    return the_machine;
}

}

script_file::script_file(ref<script_environment> environment, std::string name)
    : environment_(std::move(environment)), name_(std::move(name)), variables_(make_ref<record>()), globals_(make_ref<record>()),
      selves_(1)
{
    std::erase_if(environment_->files_, [](const weak<script_file>& file) { return !file.alive(); });
    environment_->files_.emplace_back(this);
    if (!environment_->language.names_are_members)
        set_self(variables_);
}

// Destroying codes_ needs the whole script_code, which the header only declares.
script_file::~script_file() = default;

void script_file::forget()
{
    // Functions among the variables hold their file, so clearing them may drop its last reference.
    const ref<script_file> alive(this);
    variables_->clear();
    set_globals(make_ref<record>());
    set_self({});
}

void script_environment::forget_files()
{
    // The list is emptied first, so whatever forget() sets off can't change the one being walked.
    for (const weak<script_file>& file : std::exchange(files_, {}))
        if (const ref<script_file> alive = file.lock())
            alive->forget();
}

void script_file::set_self(value self)
{
    // Entries below bottom_ belong to scopes further out and stay. With bottom_ 2 and four
    // entries, two go and the new self becomes the third.
    selves_.resize(bottom_);
    selves_.push_back(self);
    base_self_ = self;
    self_ = std::move(self);
}

void script_file::push_self(value self)
{
    selves_.push_back(self);
    self_ = std::move(self);
}

void script_file::pop_self()
{
    if (selves_.size() > bottom_ + 1)
        selves_.pop_back();
    self_ = selves_.back();
}

saved_script_scope::saved_script_scope(script_file& file)
    : file_(file), self_(file.self_), base_self_(file.base_self_), globals_(file.globals_), bottom_(file.bottom_),
      top_(file.selves_.size())
{
    // With three selves, bottom_ becomes 3 and a copy of the current self goes there, so pop_self
    // has an entry to fall back on.
    file.bottom_ = top_;
    file.selves_.push_back(file.self_);
}

saved_script_scope::~saved_script_scope()
{
    // Also drops selves that were still pushed when an error ended the call.
    file_.selves_.resize(top_);
    file_.bottom_ = bottom_;
    file_.self_ = std::move(self_);
    file_.base_self_ = std::move(base_self_);
    file_.globals_ = std::move(globals_);
}

script_function::script_function(ref<script_file> file, script_code& code) : file_(std::move(file)), code_(code)
{
    flags_ |= written_in_script;
}

// A mod's function that the game calls sees its file's variables as self, also when the file is inside a `with` just now.
value script_function::call(const value&, arguments given)
{
    // Declared before the scope, so the file outlives it even if the script drops this function
    // meanwhile.
    const ref<script_file> file = file_;
    if (file->environment().language.names_are_members)
        return machine().run(*this, given);
    const saved_script_scope around(*file);
    file->set_self(file->variables());
    return machine().run(*this, given);
}

void script_while_waiting(const std::function<void()>& wait)
{
    const double began = milliseconds();
    wait();
    machine().excuse_time(milliseconds() - began);
}

value script_call_for(function& callback, const value& self, arguments given)
{
    if (!callback.is_script())
        return callback.call(callback.bound_self.is_undefined() ? self : callback.bound_self, given);
    const ref<script_file> file(&static_cast<script_function&>(callback).file());
    const saved_script_scope around(*file);
    // Without a self, bare names get a fresh record and not what the file used last.
    const value scope = self.is_undefined() ? value(make_ref<record>()) : self;
    file->set_self(scope);
    file->set_globals(scope);
    return machine().run(static_cast<script_function&>(callback), given);
}

script_file* running_script() { return machine().running_file(); }
script_place running_script_place() { return machine().running_place(); }

void script_raise(const std::string& problem) { machine().stop(problem); }
void script_count_work(std::size_t bytes) { machine().count_work(bytes); }

void script_need_memory(std::size_t bytes)
{
    if (running_script())
        machine().look_at_memory(bytes);
}
