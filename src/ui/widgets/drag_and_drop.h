#pragma once
// Things that the player carries from one place to another, and a place that takes one of them.

#include "ui/widgets/button.h"

class uiClassDnDInventory;

// Follows the pointer while "action" is held on it. By pad it is picked up and put down with a press each.
class uiClassDnD : public uiClassButton {
public:
    static constexpr std::string_view class_name = "uiClassDnD";
    static void list_members(ui_class& members);
    uiClassDnD();
    bool keeps_hover() const override { return false; }  // the pointer has to find the places that it is carried over

    // Puts the element into a free place of the grid. True when it lies there, false when all of it was merged into other
    // stacks, nothing when there is no room.
    std::optional<bool> AutoPlace(uiClassDnDInventory& target, bool merge = true, bool rotate = false);
    void SetDragOffset();

    double rotation = 0;  // 0 or 90; the code that turns it also swaps its sides

private:
    void begin_drag(const value& button);
    void end_drag(const value& button);
};

class uiClassDnDTarget : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "uiClassDnDTarget";
    uiClassDnDTarget();

private:
    void receive(const value& dragged);
    void draw();
};
