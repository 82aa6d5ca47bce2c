#pragma once
// A slot of the inventory screen, which takes a single stack of its category.

#include "ui/widgets/drag_and_drop.h"

class class_ui_item;

class class_ui_item_slot : public uiClassDnDTarget {
public:
    static constexpr std::string_view class_name = "class_ui_item_slot";
    class_ui_item_slot();

    bool AutoPlace(class_ui_item& element);  // puts the stack into the slot; false when that isn't empty
    void Draw(double x, double y, bool drag_pass) override;

private:
    bool CanReceiveDrag();
    void draw();
};
