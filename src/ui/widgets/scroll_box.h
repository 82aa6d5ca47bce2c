#pragma once
// A window onto its children, which are drawn into a surface of its size. Screens set how far it scrolls.

#include "engine/graphics/surfaces.h"
#include "ui/element.h"

class uiClassScrollBox : public uiClassCommon {
public:
    static constexpr std::string_view class_name = "uiClassScrollBox";
    static void list_members(ui_class& members);
    uiClassScrollBox() : uiClassScrollBox(ways{true, false, pad_scrolling::directions}) {}

    // How far the content is moved to the left or up, and the limits of that. Screens may set `at` beyond the limits; the next
    // scrolling brings it back.
    struct scroll {
        double at = 0, min = 0, max = 0;
        void move_to(double wanted) { at = std::clamp(wanted, min, std::max(min, max)); }
    };
    scroll scroll_x, scroll_y;
    bool draggableX = false, draggableY = false;
    bool mouseWheelScrollEnabled = true;
    double mouseWheelScrollAmount = 66;  // px a notch

    void Step(double x, double y, bool run_callbacks) override;
    void Draw(double x, double y, bool drag_pass) override;
    void Draw_End(double x, double y, bool drag_pass) override;
    void ScrollTo(uiClassCommon& below) override;

protected:
    enum class pad_scrolling : std::uint8_t { none, directions, directions_on_the_right, stick };
    struct ways {
        bool by_wheel, by_dragging;
        pad_scrolling by_pad;
    };
    explicit uiClassScrollBox(ways w);
    void DestroyInner() override;

private:
    void scroll_by_wheel();
    void scroll_along(uiClassRoot& top);
    ui_element next_from(uiClassRoot& top, const uiClassCommon& element, point way);
    void pan();
    void scroll_by(point directions);
    void take_input(uiClassRoot& top);
    void begin_drag();
    void drag();
    point scroll_that_shows(const uiClassCommon& below) const;
    bool shows(const uiClassCommon& below) const { return scroll_that_shows(below) == point{scroll_x.at, scroll_y.at}; }
    bool reveal(const uiClassCommon& below);

    const ways ways_;
    owned_surface surface_;
    point drag_start_;
    ui_reference shown_;          // the element last brought into view, while the pad points at it
    bool cross_is_free_ = false;  // the cross was let go since the screen opened
};

// A scroll box whose range follows its children.
class uiClassScrollBoxSettings : public uiClassScrollBox {
public:
    static constexpr std::string_view class_name = "uiClassScrollBoxSettings";
    uiClassScrollBoxSettings();

private:
    void follow_content();
};

// A scroll box that the pad moves only while its pointer is in the right part of the screen.
class uiClassScrollBoxQuests : public uiClassScrollBox {
public:
    static constexpr std::string_view class_name = "uiClassScrollBoxQuests";
    uiClassScrollBoxQuests() : uiClassScrollBox(ways{true, false, pad_scrolling::directions_on_the_right}) {}
};

class uiClassScrollBoxCredits : public uiClassScrollBox {
public:
    static constexpr std::string_view class_name = "uiClassScrollBoxCredits";
    uiClassScrollBoxCredits() : uiClassScrollBox(ways{false, true, pad_scrolling::none}) {}
};

class uiClassScrollBoxMap : public uiClassScrollBox {
public:
    static constexpr std::string_view class_name = "uiClassScrollBoxMap";
    uiClassScrollBoxMap() : uiClassScrollBox(ways{false, true, pad_scrolling::stick}) {}
};
