#pragma once
// Values that are set by moving a handle: with the pointer, or in steps with the pad.

#include "ui/widgets/button.h"

class uiClassSlider : public uiClassButton {
public:
    static void list_members(ui_class& members);

    std::optional<double> current;  // `value` to screens
    double valueMin = 0, valueMax = 1;
    double valueIncrement = 0.00001;                  // the distance between two values, counted from `valueMin`
    double pushIncrement = 0.05;                      // how much a push of the pad changes the value
    double handlePosition = 0;                        // 0 to 1
    std::optional<double> handleWidth, handleHeight;  // when unset, as thick as the slider and a tenth as long
    rectangle handle;                                 // relative to the slider's corner

    // Moves the handle to the value, or, with `from_handle`, sets the value by the handle. Tells `onValueChange` a new value.
    void UpdateHandle(bool from_handle);
    bool is_upright() const { return upright_; }
    rectangle pointer_area() const override;
    bool keeps_hover() const override { return !upright_; }

protected:
    explicit uiClassSlider(bool upright);
    void follow_source();  // before each draw
    const bool upright_;

private:
    double along(point p) const { return upright_ ? p.y : p.x; }
    double track() const { return upright_ ? height() - *handleHeight : width() - *handleWidth; }
    rectangle world_handle() const { return ui_moved(handle, world.left, world.top); }
    value can_grab(bool by_pad) const;
    void finish_building();
    void grab(const value& button);
    void hold(const value& button, const value& by_pad);
    void push(const value& direction);
    void draw();

    std::optional<double> reported_;
    double grabbed_at_ = 0;  // the pointer's distance from the handle's beginning
};

class uiClassHorizontalSlider : public uiClassSlider {
public:
    static constexpr std::string_view class_name = "uiClassHorizontalSlider";
    uiClassHorizontalSlider() : uiClassSlider(false) {}
};

class uiClassVerticalSlider : public uiClassSlider {
public:
    static constexpr std::string_view class_name = "uiClassVerticalSlider";
    uiClassVerticalSlider() : uiClassSlider(true) {}
};
