#pragma once
// Texts on screens. A text is measured whenever a screen sets its label, font, margin or wrapping, and its element gets that
// size.

#include "ui/host.h"
#include "ui/widgets/widget.h"

// "left", "center" or "centre", "right"; "top", "middle", "bottom". Another word stops the game.
horizontal ui_horizontal(const value& name);
vertical ui_vertical(const value& name);
std::string_view ui_name_of(horizontal place);
std::string_view ui_name_of(vertical place);

// Two members `hAlign` and `vAlign`, as screens see them.
template <typename Widget> void ui_list_alignment(ui_class& members)
{
    members.bind<Widget>(
        "hAlign", [](Widget& w) { return value(ui_name_of(w.hAlign)); },
        [](Widget& w, const value& v) { w.hAlign = ui_horizontal(v); });
    members.bind<Widget>(
        "vAlign", [](Widget& w) { return value(ui_name_of(w.vAlign)); },
        [](Widget& w, const value& v) { w.vAlign = ui_vertical(v); });
}

class uiClassText : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "uiClassText";
    static void list_members(ui_class& members);
    uiClassText();

    const std::string& label() const { return label_; }
    void set_label(const value& text);  // in the player's language, unless `translateLabel` is off
    void retranslate() { set_label(value(source_)); }
    bool translateLabel = true;
    std::string font = "default";  // the name of a design font
    double margin = 0;
    bool wrap = false;
    double wrapWidth = 999999;

    // Which part of the text lies on the element's centre.
    horizontal hAlign = horizontal::centre;
    vertical vAlign = vertical::middle;

    void UpdateSize();  // after one of the above was changed directly

protected:
    void draw_label() { draw_lines(blended(color)); }
    void draw_lines(colour tint, point shift = {});
    virtual std::string broken(const std::string& label) const;  // the text with its line breaks

private:
    std::string source_ = "???";  // the label before its translation
    std::string label_ = source_, lines_ = label_;
};

// A text in a box, with a line from it to what it is about.
class uiClassTextBoxed : public uiClassText {
public:
    static constexpr std::string_view class_name = "uiClassTextBoxed";
    static void list_members(ui_class& members);
    uiClassTextBoxed();

    std::optional<point> line_point;  // on the screen

private:
    void draw();
    std::string broken(const std::string& label) const override;  // always at `wrapWidth`
};

void ui_retranslate_open_screens();  // after a change of the language
