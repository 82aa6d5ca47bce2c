// The element's side of input: what it captures and accepts, and how the element under the pointer or in a direction is found.

#include "core/find.h"
#include "ui/work.h"

#include <algorithm>
#include <cmath>

namespace {

// Edges included.
bool reaches(const rectangle& area, point p)
{
    return area.left <= p.x && p.x <= area.right && area.top <= p.y && p.y <= area.bottom;
}

}

// State

void uiClassCommon::ButtonStateSet(key button, bool held)
{
    std::erase(held_buttons_, button);
    if (held)
        held_buttons_.push_back(button);
}

bool uiClassCommon::GetButton(key button) const { return button ? contains(held_buttons_, button) : !held_buttons_.empty(); }

uiClassCommon* uiClassCommon::GetHoverStruct()
{
    const uiClassRoot* top = root();
    return top ? top->hover.get() : nullptr;
}

uiClassCommon* uiClassCommon::GetDraggedStruct()
{
    const uiClassRoot* top = root();
    return top ? top->dragged.get() : nullptr;
}

// Links for the pad

void uiClassCommon::NavigationLink(ui_side side, uiClassCommon* target, bool overwrite)
{
    if (target && (overwrite || !target->neighbour(opposite(side))))
        target->set_neighbour(opposite(side), this);
    set_neighbour(side, target);
}

// Buttons

namespace {

void add_names(std::vector<key>& names, const value& given)
{
    const auto add = [&](const value& v) {
        if (const key name(to_text(v)); !contains(names, name))
            names.push_back(name);
    };
    if (const array* list = given.as_array())
        std::for_each(list->items.begin(), list->items.end(), add);
    else if (!given.is_undefined())
        add(given);
}

}

void uiClassCommon::capture_click(const value& names) { add_names(click_buttons_, names); }
void uiClassCommon::capture_cast(const value& names) { add_names(cast_buttons_, names); }

bool uiClassCommon::agrees_to_capture(const std::vector<key>& names, key button, bool by_pad)
{
    return contains(names, button)
        && (!CallbackExists(ui_slot::button_can_capture) || Call(ui_slot::button_can_capture, button, by_pad).truthy());
}

bool uiClassCommon::CanCaptureClick(key button, bool by_pad) { return agrees_to_capture(click_buttons_, button, by_pad); }
bool uiClassCommon::CanCaptureCast(key button, bool by_pad) { return agrees_to_capture(cast_buttons_, button, by_pad); }

bool uiClassCommon::CanCaptureClickAnyEver() const
{
    return !click_buttons_.empty() && CallbackCategoryExists(static_cast<int>(ui_slot::button_start));
}

ui_element uiClassCommon::FindCaptureCast(key button, bool by_pad)
{
    const ui_element alive(this);
    if (active_ && !building_ && CanCaptureCast(button, by_pad))
        return alive;
    for (std::size_t i = 0; i < children_.size(); ++i)
        if (ui_element found = ui_element(children_[i])->FindCaptureCast(button, by_pad))
            return found;
    return {};
}

// Hover and drop

bool uiClassCommon::CanHover(const value& by_pad)
{
    return CallbackCategoryExists(static_cast<int>(ui_slot::hover))
        && (!CallbackExists(ui_slot::can_hover) || Call(ui_slot::can_hover, by_pad).truthy());
}

bool uiClassCommon::CanReceiveDnD(uiClassCommon& dragged) { return Call(ui_slot::dnd_can_receive, value(&dragged)).truthy(); }

// True when the element would take what is dragged, and when nothing is dragged.
bool uiClassCommon::takes(const ui_reference& dragged)
{
    const ui_element carried = dragged.lock();
    return !carried || CanReceiveDnD(*carried);
}

value uiClassCommon::OnReceiveDnD(uiClassCommon& dragged) { return Call(ui_slot::dnd_on_receive, value(&dragged)); }
value uiClassCommon::OnPlaceDnD(uiClassCommon* target) { return Call(ui_slot::dnd_on_place, value(target)); }

// Narrows the clip to the element. True when searches skip it with its children: it is clipped away or in its build-in animation.
bool uiClassCommon::hides(rectangle& clip) const
{
    clip = {std::max(clip.left, world.left), std::max(clip.top, world.top), std::min(clip.right, world.right),
        std::min(clip.bottom, world.bottom)};
    return building_ || clip.left >= clip.right || clip.top >= clip.bottom;
}

// Finds the element under the pointer. The point is tested last, so that every drop target is asked whether it would take the
// dragged element: that is how it learns that something is carried past it.
ui_element uiClassCommon::HoverSearch(const hover_question& asked, rectangle clip)
{
    const rectangle around = clip;
    if (this == asked.dragged.get() || hides(clip))
        return {};
    ui_element found;
    if (active_ && visible_) {
        const ui_open_scope open(*this);
        if (CanHover(asked.by_pad) && takes(asked.dragged) && reaches(around, asked.at) && reaches(pointer_area(), asked.at))
            found = ui_element(this);
    }
    for (std::size_t i = 0; i < children_.size(); ++i)
        if (ui_element below = ui_element(children_[i])->HoverSearch(asked, clip_children_ ? clip : around))
            found = std::move(below);
    return found;
}

// Finds the first element that can be hovered, breadth first, wherever it lies on the screen. Hidden elements and those in
// their build-in animation are left out: the pad would find and lose them again in every frame, with a sound each time.
ui_element uiClassCommon::HoverSearchFirst(bool by_pad)
{
    // Asked every frame while a pad finds nothing, so the list keeps its memory.
    ui_changed<std::vector<ui_element>> spare(ui().waiting, {});
    std::vector<ui_element>& waiting = spare.before();
    waiting.assign(1, ui_element(this));
    for (std::size_t i = 0; i < waiting.size(); ++i) {
        const ui_element next = waiting[i];
        if (!next->active_ || next->building_)
            continue;
        const ui_open_scope open(*next);
        if (next->visible_ && next->CanHover(by_pad))
            return next;
        waiting.insert(waiting.end(), next->children_.begin(), next->children_.end());
    }
    return {};
}

bool uiClassCommon::in_skipped_group(const value& group) const
{
    if (group.is_undefined())
        return false;
    const auto is_skipped = [&group](const value& name) {
        const auto& shared = uiHost().shared_slots;
        return name == group || contains(shared, name);
    };
    return is_skipped(identifier) || (!hoverGroup.is_undefined() && is_skipped(hoverGroup));
}

bool uiClassCommon::holds(const uiClassCommon* element) const
{
    while (element && element != this)
        element = element->parent();
    return element != nullptr;
}

void uiClassCommon::HoverSearchInDirection(const direction_question& asked, candidate& best, rectangle clip)
{
    const rectangle around = clip;
    if (this == asked.dragged.get() || hides(clip))
        return;
    if (active_ && visible_ && this != asked.current) {
        const ui_open_scope open(*this);
        if ((CanCaptureClickAnyEver() || CanHover({})) && takes(asked.dragged) && !in_skipped_group(asked.group_to_skip))
            if (const double distance = HoverFreeSearchDistance(asked.from, asked.towards); distance < best.distance)
                best = {ui_element(this), distance};
    }
    // From inside a scroll box a push also leads to what it will have to scroll to.
    const bool narrows = clip_children_ && !holds(asked.current);
    for (std::size_t i = 0; i < children_.size(); ++i)
        ui_element(children_[i])->HoverSearchInDirection(asked, best, narrows ? clip : around);
}

void uiClassCommon::HoverFreeSearchDebug(const direction_question& asked, std::vector<candidate>& found, rectangle clip)
{
    const rectangle around = clip;
    if (this == asked.dragged.get() || hides(clip))
        return;
    if (active_ && visible_ && this != asked.current && CanCaptureClickAnyEver() && !in_skipped_group(asked.group_to_skip))
        if (const double distance = HoverFreeSearchDistance(asked.from, asked.towards); distance < HUGE_VAL)
            found.push_back({ui_element(this), distance});
    for (const ui_element& child : children_)
        child->HoverFreeSearchDebug(asked, found, clip_children_ ? clip : around);
}

namespace {

constexpr double reach = 10000;  // px that a push looks ahead

// Narrows the part of the line that lies between two edges; false when nothing of it is left.
bool cross(double from, double step, double low, double high, double& enter, double& leave)
{
    if (step == 0)
        return low < from && from < high;
    const auto [near, far] = std::minmax({(low - from) / step, (high - from) / step});
    if (far <= enter || near >= leave)
        return false;
    enter = std::max(enter, near);
    leave = std::min(leave, far);
    return enter < leave;
}

}

// For an element that the line ahead crosses, the distance in pixels. For one beside the line it is a number that grows the
// farther ahead and the farther to the side the element lies.
double uiClassCommon::HoverFreeSearchDistance(point from, point towards) const
{
    double enter = 0, leave = 1;
    if (cross(from.x, towards.x * reach, world.left, world.right, enter, leave)
        && cross(from.y, towards.y * reach, world.top, world.bottom, enter, leave))
        return enter * reach;

    const double dx = std::clamp(from.x, world.left, std::max(world.left, world.right)) - from.x;
    const double dy = std::clamp(from.y, world.top, std::max(world.top, world.bottom)) - from.y;
    const double ahead = towards.x * dx + towards.y * dy;
    const double aside = towards.y * dx - towards.x * dy;
    return ahead <= 0 ? HUGE_VAL : 20 * std::sqrt(ahead + 2 * std::abs(aside));
}
