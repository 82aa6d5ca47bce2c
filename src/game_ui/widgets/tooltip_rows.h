#pragma once
// The rows of an item's tooltip: a label, and a meter or a value beside it.

#include "ui/widgets/widget.h"

class class_ui_tooltip_row : public uiClassWidget {
public:
    static void list_members(ui_class& members);
    class_ui_tooltip_row();

    std::string label = "???", font;

protected:
    virtual void fit_height();
    void draw_cell(double x, const std::string& text, colour tint) const;  // begins at x, in the vertical middle of the row
};

class class_ui_tooltip_meter : public class_ui_tooltip_row {
public:
    static constexpr std::string_view class_name = "class_ui_tooltip_meter";
    static void list_members(ui_class& members);
    class_ui_tooltip_meter();

    double amount = 100, valueMax = 100;  // screens call the first `value`
    bool inverse = false;                 // the smaller the value, the fuller the meter; at 0 it is empty
    value valueLabel = "";

private:
    void draw();
};

class class_ui_tooltip_text : public class_ui_tooltip_row {
public:
    static constexpr std::string_view class_name = "class_ui_tooltip_text";
    static void list_members(ui_class& members);
    class_ui_tooltip_text();

    value amount = 0;  // screens call it `value`
    value valueLabel = "???";
    bool colorize = false, inverse = false;  // green above 0 and red below, or the other way round
    bool addPlusSign = false;
    bool collapsible = false;  // the row takes no room while its value is 0

private:
    bool collapsed() const;
    void fit_height() override;
    void draw();
};
