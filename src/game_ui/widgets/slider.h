/*
 * Declares a slider and a scrollbar that take their behaviour from the framework; their
 * constructors install a private draw() of their own as the drawing callback.
 */
#pragma once
// The framework's slider and scrollbar in the game's look.

#include "ui/widgets/scrollbar.h"

class class_ui_horizontal_slider : public uiClassHorizontalSlider {
public:
    static constexpr std::string_view class_name = "class_ui_horizontal_slider";
    class_ui_horizontal_slider();

private:
    void draw();
};

class class_ui_vertical_scrollbar : public uiClassVerticalScrollbar {
public:
    static constexpr std::string_view class_name = "class_ui_vertical_scrollbar";
    class_ui_vertical_scrollbar();

private:
    void draw();
};
