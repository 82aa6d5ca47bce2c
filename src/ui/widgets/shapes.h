#pragma once
// The plain widgets that screens are put together from.

#include "ui/widgets/widget.h"

class uiClassRectangle : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "uiClassRectangle";
    static void list_members(ui_class& members);
    uiClassRectangle();

    colour fillColor = white, borderColor = white;
    double fillAlpha = 0.1, borderAlpha = 1;

private:
    void draw();
};

// Groups and places what lies in it.
class uiClassBox : public uiClassRectangle {
public:
    static constexpr std::string_view class_name = "uiClassBox";
    uiClassBox();
};

// As large as its sprite, until it is given another size.
class uiClassSprite : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "uiClassSprite";
    static void list_members(ui_class& members);
    uiClassSprite();

    sprite_id sprite() const { return sprite_; }
    void set_sprite(sprite_id sprite);
    double image = 0;  // the frame
    bool stretch = false;

private:
    void draw();

    sprite_id sprite_;
};

class uiClassHorizontalProgressBar : public uiClassSprite {
public:
    static constexpr std::string_view class_name = "uiClassHorizontalProgressBar";
    static void list_members(ui_class& members);
    uiClassHorizontalProgressBar();

    double filled = 0;  // 0 to 1
    colour colour_inside = white, colour_outside = black;
    double border = 4;

private:
    void draw();
};
