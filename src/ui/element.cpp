// The basics of an element: its place in the tree, its flags and its end. Its rectangles are in geometry.cpp, its steps and its
// drawing in passes.cpp, the search for the element under the pointer in search.cpp, and its names for scripts in members.cpp.

#include "ui/files.h"
#include "ui/work.h"

#include <algorithm>

// Holds an extra reference until uiCreate releases it, so that constructors may put the element into values.
uiClassCommon::uiClassCommon() : class_(&ui_class::of<uiClassCommon>()), type_(class_->name())
{
    tops_.fill(-1);
    computes_members(true);
    retain();
}

uiClassCommon::~uiClassCommon() = default;

ui_reference::ui_reference(uiClassCommon* element) : element_(element) {}

uiClassCommon* ui_element_in(const value& v) { return dynamic_cast<uiClassCommon*>(v.as_record()); }

std::string uiClassCommon::toString() const { return to_text(identifier); }

// Tree

int uiClassCommon::ChildFindIndex(const uiClassCommon* child) const
{
    const auto found =
        std::find_if(children_.begin(), children_.end(), [child](const ui_element& e) { return e.get() == child; });
    return found == children_.end() ? -1 : static_cast<int>(found - children_.begin());
}

uiClassCommon* uiClassCommon::ChildPrevious(const uiClassCommon* child) const
{
    const int place = ChildFindIndex(child);
    return place > 0 ? children_[place - 1].get() : nullptr;
}

uiClassCommon* uiClassCommon::ChildNext(const uiClassCommon* child) const
{
    const int place = ChildFindIndex(child);
    return place >= 0 && place + 1 < static_cast<int>(children_.size()) ? children_[place + 1].get() : nullptr;
}

uiClassCommon& uiClassCommon::FindRoot()
{
    uiClassCommon* top = this;
    while (uiClassCommon* above = top->parent())
        top = above;
    return *top;
}

uiClassRoot* uiClassCommon::root()
{
    uiClassCommon& top = FindRoot();
    return top.is_root_ ? static_cast<uiClassRoot*>(&top) : nullptr;
}

uiClassCommon* uiClassCommon::Find(const value& wanted)
{
    if (identifier == wanted)
        return this;
    for (const ui_element& child : children_)
        if (uiClassCommon* found = child->Find(wanted))
            return found;
    return nullptr;
}

void uiClassCommon::FindType(std::vector<ui_element>& found, key type)
{
    if (type_ == type)
        found.emplace_back(this);
    for (const ui_element& child : children_)
        child->FindType(found, type);
}

void uiClassCommon::add_child(uiClassCommon& child, bool silent)
{
    const ui_element before(child.parent());
    children_.emplace_back(&child);
    child.parent_ = ref<uiClassCommon>(this);
    show_children_to_scripts();
    if (silent)
        return;
    child.Call(ui_slot::parent_changed, value(this), value(before));
    Call(ui_slot::children_changed);
}

void uiClassCommon::remove_child(uiClassCommon& child)
{
    std::erase_if(children_, [&](const ui_element& e) { return e.get() == &child; });
    show_children_to_scripts();
    Call(ui_slot::children_changed);
}

void uiClassCommon::ParentChange(uiClassCommon* new_parent)
{
    const ui_element alive(this), target(new_parent);
    for (const uiClassCommon* above = new_parent; above; above = above->parent())
        if (above == this)
            return trace("UI: \"", toString(), "\" can't move into itself");
    if (const ui_element old{parent()})
        old->remove_child(*this);
    if (target)
        target->add_child(*this, false);
}

void uiClassCommon::ChildrenClear()
{
    const ui_element alive(this);
    for (const ui_element& child : std::vector(children_))
        child->Destroy();
    children_.clear();
    show_children_to_scripts();
    Call(ui_slot::children_changed);
}

// Scripts keep the list that they were given, so it follows the tree; what they write into it doesn't reach the tree.
void uiClassCommon::show_children_to_scripts()
{
    if (shown_children_)
        shown_children_->items.assign(children_.begin(), children_.end());
}

ref<array> uiClassCommon::children_for_scripts()
{
    if (!shown_children_) {
        shown_children_ = make_ref<array>();
        show_children_to_scripts();
    }
    return shown_children_;
}

// Flags

void uiClassCommon::set_active(bool yes)
{
    if (std::exchange(active_, yes) && !yes)
        lose_input();
}

void uiClassCommon::set_visible(bool yes)
{
    if (std::exchange(visible_, yes) && !yes)
        lose_input();
}

void uiClassCommon::lose_input()
{
    if (!parent() && !is_root_)
        return;  // still under construction
    uiClassRoot* top = root();
    if (!top) {
        const uiClassCommon& above = FindRoot();
        return uiTrace("Warning! Root element \"" + above.toString() + "\" for \"" + toString() + "\" is the wrong type ("
            + std::string(above.GetType()) + ")");
    }
    const ui_element alive(this);
    if (top->hover.get() == this)
        uiHoverSet(*top, nullptr, false);
    if (top->capture.element.get() == this)
        uiCaptureSet(*top, nullptr);
}

void uiClassCommon::SetVisibleWithChildren(bool yes)
{
    for (const ui_element& child : children_) {
        if (passes_visibility_on_)
            child->visible_ = yes;
        child->SetVisibleWithChildren(yes);
    }
}

// End

void uiClassCommon::Destroy()
{
    if (destroyed_)
        return;
    const ui_element alive(this);
    DestroyInner();
    ParentChange(nullptr);
}

// Hover, capture and dragging point to nothing from here on, so no callback runs.
void uiClassCommon::DestroyInner()
{
    destroyed_ = true;
    active_ = visible_ = false;
    for (const ui_element& child : children_)
        if (!child->destroyed_)
            child->DestroyInner();
}

void uiClassCommon::ReplaceFromFile(const std::string& path)
{
    uiTrace("Reloading \"" + toString() + "\" (file = \"" + path + "\")");
    const ui_element alive(this);
    const ref<uiClassRoot> top(root());
    std::optional<ui_root_scope> at_work;
    if (top)
        at_work.emplace(*top);
    {
        const ui_changed now(ui().replaced, alive);
        uiFileExecute(path);
    }
    // When this element is still in its place, the file has failed before it made anything.
    if (uiClassCommon* above = parent(); above && above->ChildFindIndex(this) >= 0)
        return;
    Destroy();
}
