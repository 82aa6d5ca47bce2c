#pragma once
// The framework's state: what is being built, stepped or drawn right now. In the game only the framework's own files include
// this.

#include "script/script.h"
#include "ui/layers.h"
#include "ui/state.h"

// An open element: the next one that is made becomes its child.
struct ui_opened {
    ui_element element;
    ref<script_file> script;  // the script whose `self` it became, if any
};

struct ui_running_callback {
    uiClassCommon* element;
    int place;
    const value *first, *second;
};

struct ui_state {
    std::unique_ptr<ui_host> host;
    ref<record> data = make_ref<record>();
    ref<script_environment> names;
    ref<uiClassOnion> default_onion;
    ui_debug_flags debug{};

    std::vector<ui_opened> open;          // the innermost last
    std::vector<ref<uiClassRoot>> roots;  // the one at work last
    ref<uiClassOnion> onion;              // stepped or drawn now
    key layer;
    const ui_running_callback* callback = nullptr;

    ui_element replaced;              // the next element that is made takes its place
    ref<uiClassRoot> refilled;        // the next `build UiRoot` opens this root instead of making one
    std::vector<ui_element> waiting;  // memory that HoverSearchFirst uses again
    bool executes_file = false;       // elements that are opened become the script's self
};
ui_state& ui();

// When it ends, elements and roots that were opened meanwhile are open no more, also after an error.
class ui_open_scope {
public:
    ui_open_scope() : count_(ui().open.size()), roots_(ui().roots.size()) {}
    explicit ui_open_scope(uiClassCommon& element) : ui_open_scope() { ui().open.push_back({ui_element(&element), {}}); }
    ~ui_open_scope()
    {
        if (ui().open.size() > count_)
            leave_above(count_);
        if (ui().roots.size() > roots_)
            ui().roots.resize(roots_);
    }
    ui_open_scope(const ui_open_scope&) = delete;
    ui_open_scope& operator=(const ui_open_scope&) = delete;

    // Drops the innermost ones until so many are left.
    static void leave_above(std::size_t count);

private:
    std::size_t count_, roots_;
};

// Makes uiCurrentRoot() return `root` while it lives, so that callbacks find the tree that they belong to.
class ui_root_scope {
public:
    explicit ui_root_scope(uiClassRoot& root) { ui().roots.emplace_back(&root); }

private:
    ui_open_scope balanced_;
};

// Gives a variable another content for a while.
template <typename T> class ui_changed {
public:
    ui_changed(T& variable, T content) : variable_(variable), before_(std::exchange(variable, std::move(content))) {}
    ~ui_changed() { variable_ = std::move(before_); }
    T& before() { return before_; }
    ui_changed(const ui_changed&) = delete;
    ui_changed& operator=(const ui_changed&) = delete;

private:
    T& variable_;
    T before_;
};

// An error in a script of a screen: logged once with its file, and the game goes on.
void ui_report_script_error(const script_error& error, const script_file& file);
void ui_forget_files();
void ui_add_basic_functions();
void ui_add_framework_functions();
void ui_add_widgets();
