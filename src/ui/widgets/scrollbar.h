#pragma once
// A slider that shows and changes the position of a scroll box.

#include "ui/widgets/scroll_box.h"
#include "ui/widgets/slider.h"

class uiClassScrollbar : public uiClassSlider {
public:
    static void list_members(ui_class& members);

    uiClassScrollBox* binding() const { return static_cast<uiClassScrollBox*>(binding_.get()); }
    void bind(const value& box);

protected:
    explicit uiClassScrollbar(bool upright);

private:
    uiClassScrollBox::scroll& scroll() const { return upright_ ? binding()->scroll_y : binding()->scroll_x; }
    value follow();
    void scroll_to(const value& position);

    ui_reference binding_;
    double own_push_ = 0;  // the `pushIncrement` that follows the range, unless a screen sets its own
};

class uiClassHorizontalScrollbar : public uiClassScrollbar {
public:
    static constexpr std::string_view class_name = "uiClassHorizontalScrollbar";
    uiClassHorizontalScrollbar() : uiClassScrollbar(false) {}
};

class uiClassVerticalScrollbar : public uiClassScrollbar {
public:
    static constexpr std::string_view class_name = "uiClassVerticalScrollbar";
    uiClassVerticalScrollbar() : uiClassScrollbar(true) {}
};
