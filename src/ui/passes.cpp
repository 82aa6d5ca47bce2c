// The passes over the elements in each frame: stepping, drawing, and the animation with which screens open.

#include "core/find.h"
#include "ui/work.h"

#include "engine/graphics/draw.h"

namespace {

// Children may come, go and change their order while they are visited: each is visited once, and new ones wait for the next pass.
template <typename Visit> void visit_children(std::vector<ui_element>& children, bool& dropped, Visit visit)
{
    // The snapshots of all levels of the tree share one stack, so that a pass allocates nothing.
    static std::vector<ui_element> snapshots;
    // Remembers the height of the stack and cuts it back on leaving, also when a callback throws.
    // It has to be set up before the children are pushed.
    struct snapshot {
        const std::size_t first = snapshots.size();
        ~snapshot() { snapshots.resize(first); }
    } const own;

    dropped = std::erase_if(children, [](const ui_element& child) { return child->destroyed(); }) > 0;
    // The copies hold references, so a child that is removed or destroyed during its own visit
    // stays alive until the pass over this level ends.
    snapshots.insert(snapshots.end(), children.begin(), children.end());
    // Indices are used because nested visits push onto the same vector and may move its storage.
    // `end` is read once; by the time a nested visit returns, its entries are gone again.
    for (std::size_t i = own.first, end = snapshots.size(); i < end; ++i) {
        uiClassCommon& child = *snapshots[i];
        const std::size_t place = i - own.first;
        // The same place is tried first, which is cheap while nothing has changed. If A of A, B, C
        // leaves during its visit, place 1 holds C, and only the search still finds B.
        const bool still_here = (place < children.size() && children[place] == snapshots[i]) || contains(children, snapshots[i]);
        if (still_here && !child.destroyed())
            visit(child);
    }
}

rectangle placed(const rectangle& local, double x, double y)
{
    return {x + local.left, y + local.top, x + local.right, y + local.bottom};
}

void draw_links(const uiClassCommon& element)
{
    struct link {
        ui_side side;
        colour tint;
        double dx, dy;
    };
    // Opposite directions are shifted to opposite sides, so that a link and its way back appear as
    // two arrows 8 apart and don't cover each other.
    static constexpr link links[] = {{ui_side::right, rgb(255, 0, 0), 0, -4}, {ui_side::up, rgb(0, 255, 0), -4, 0},
        {ui_side::left, rgb(0, 255, 255), 0, 4}, {ui_side::down, rgb(255, 0, 255), 4, 0}};
    const draw_scope scope;
    for (const ui_element& child : element.children())
        for (const link& l : links)
            if (const uiClassCommon* target = child->neighbour(l.side)) {
                const point from = child->drawn.centre(), to = target->drawn.centre();
                drawing().colour = l.tint;
                draw_arrow(from + point{l.dx, l.dy}, to + point{l.dx, l.dy}, 10);
            }
}

}

void uiClassCommon::BuildIn()
{
    if (CallbackExists(ui_slot::build_in)) {
        building_ = true;
        build_time_ = 0;
        Call(ui_slot::build_in, 0);
    }
    // The list is read again in each round, as a callback may change it, and the temporary
    // reference keeps the child alive during the call.
    for (std::size_t i = 0; i < children_.size(); ++i)
        ui_element(children_[i])->BuildIn();
}

void uiClassCommon::build_in_tick()
{
    if (!building_)
        return;
    // BuildIn has already passed 0, so the ticks pass 1, 2 and so on. With a length of 3, the
    // third tick passes 3 and then calls BuildFinish.
    Call(ui_slot::build_in, ++build_time_);
    if (build_time_ >= buildInLength)
        BuildFinish();
}

void uiClassCommon::perform_init()
{
    // The flag is set before the call, so an `init` that leads back here doesn't run twice.
    if (!std::exchange(init_performed_, true))
        Call(ui_slot::init);
}

void uiClassCommon::step_self(double x, double y, bool run_callbacks)
{
    const ui_open_scope open(*this);
    // Runs before the placing, so an offset changed by the build callback counts in this very
    // step.
    if (run_callbacks)
        build_in_tick();
    world = placed(local, x + animXOffset, y + animYOffset);
    if (!run_callbacks)
        return;
    if (active_)
        perform_init();
    init_performed_ = true;  // an element that is inactive in its first step never runs `init`
    // Asked again, because `init` may have switched the element off.
    if (active_)
        Call(ui_slot::step);
}

void uiClassCommon::step_children(double x, double y, bool run_callbacks)
{
    bool dropped = false;
    visit_children(children_, dropped, [&](uiClassCommon& child) { child.Step(x, y, run_callbacks); });
    if (dropped)
        show_children_to_scripts();
}

void uiClassCommon::Step(double x, double y, bool run_callbacks)
{
    step_self(x, y, run_callbacks);
    // Children are placed from the world corner, so step_self must come first.
    step_children(world.left, world.top, run_callbacks);
}

// Something dragged is left out of the normal pass, and its children with it, because false ends
// the descent. In the drag pass it sits at `drag_offset` without the animation offsets.
bool uiClassCommon::place_for_drawing(double x, double y, bool drag_pass)
{
    if (dragging_ && !drag_pass)
        return false;
    drawn = dragging_ ? placed(local, drag_offset.x, drag_offset.y) : placed(local, x + animXOffset, y + animYOffset);
    return true;
}

bool uiClassCommon::draw_self(double x, double y, bool drag_pass)
{
    if (!place_for_drawing(x, y, drag_pass))
        return false;
    // Comes before the test of `visible_`, so the outlines of hidden elements show too.
    if (ui_debug().show_skeleton) {
        const draw_scope scope;
        drawing().colour = white;
        drawing().alpha = 1;
        draw_rectangle(drawn.left, drawn.top, drawn.right, drawn.bottom, true);
    }
    if (visible_ && CallbackExists(ui_slot::draw)) {
        const ui_open_scope open(*this);
        Call(ui_slot::draw);
    }
    // True even for a hidden element: `visible_` silences its own callback, and the children are
    // still visited.
    return true;
}

void uiClassCommon::draw_children(double x, double y, bool drag_pass)
{
    bool dropped = false;
    visit_children(children_, dropped, [&](uiClassCommon& child) { child.Draw(x, y, drag_pass); });
    if (dropped)
        show_children_to_scripts();
    // Drawn last, when the children have their `drawn` rectangles for this pass, so the arrows lie
    // on top.
    if (ui_debug().show_navigation)
        draw_links(*this);
}

void uiClassCommon::Draw(double x, double y, bool drag_pass)
{
    if (draw_self(x, y, drag_pass))
        draw_children(drawn.left, drawn.top, drag_pass);
}

bool uiClassCommon::draw_end_self(double x, double y, bool drag_pass)
{
    if (!place_for_drawing(x, y, drag_pass))
        return false;
    if (visible_ && CallbackExists(ui_slot::draw_end)) {
        const ui_open_scope open(*this);
        Call(ui_slot::draw_end);
    }
    return true;
}

void uiClassCommon::draw_end_children(double x, double y, bool drag_pass)
{
    for (std::size_t i = 0; i < children_.size(); ++i)
        ui_element(children_[i])->Draw_End(x, y, drag_pass);
}

void uiClassCommon::Draw_End(double x, double y, bool drag_pass)
{
    if (draw_end_self(x, y, drag_pass))
        draw_end_children(drawn.left, drawn.top, drag_pass);
}

void uiClassCommon::ScrollParentToSelf()
{
    if (uiClassCommon* above = parent())
        above->ScrollTo(*this);
}

// The nearest scroll box above answers.
void uiClassCommon::ScrollTo(uiClassCommon& below)
{
    if (uiClassCommon* above = parent())
        above->ScrollTo(below);
}
