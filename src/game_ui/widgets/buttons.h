#pragma once
// Buttons in the game's look. All of them play a sound when the pointer reaches them and when they are clicked. A screen that
// sets its own `enter` or `click` has to call CallInherited() there to keep the sound.

#include "ui/widgets/button.h"
#include "ui/widgets/text.h"

// A text. While the pointer is on it, a bar is drawn behind it and the text turns black.
class class_ui_text_button : public uiClassButton {
public:
    static constexpr std::string_view class_name = "class_ui_text_button";
    static void list_members(ui_class& members);
    class_ui_text_button();

    std::string label = "???", font;
    std::optional<int> input_action;  // the action whose gamepad button is drawn beside the text
    value input_image_index;          // not used, but screens may set it
    bool oversize = false;            // counts when the element's block in the screen file ends

private:
    void finish_building();
    void draw();

    double x_scale_ = 2.8, y_scale_ = 2.6;  // of the background sprite; x grows with the text
};

// A text with a background, as large as the text needs. The screen decides whether it is on or off.
class class_ui_toggle_button : public uiClassButton {
public:
    static constexpr std::string_view class_name = "class_ui_toggle_button";
    static void list_members(ui_class& members);
    class_ui_toggle_button();

    const std::string& label() const { return label_; }
    void set_label(const value& text);
    bool translateLabel = true;
    double marginH = 10, marginV = 2;
    std::string font;
    bool wrap = false;
    double wrapWidth = 999999;
    horizontal hAlign = horizontal::centre;
    vertical vAlign = vertical::middle;
    colour backgroundColor = white;
    double backgroundAlpha = 0;
    std::optional<int> input_action;
    value input_image_index = 0;  // not used, but screens may set it

    virtual void UpdateSize();

protected:
    colour draw_background() const;  // returns the colour for the label or the icon on it
    void draw_label(colour tint) const;
    void draw() { draw_label(draw_background()); }

private:
    std::string label_ = "???";
};

// An entry of a context menu. That menu is a layer of its own, which the gamepad's "cancel" closes.
class class_ui_context_menu_button : public class_ui_toggle_button {
public:
    static constexpr std::string_view class_name = "class_ui_context_menu_button";
    class_ui_context_menu_button();

private:
    void draw();
};

// A toggle button that shows a sprite while it has no label.
class class_ui_icon_toggle_button : public class_ui_toggle_button {
public:
    static constexpr std::string_view class_name = "class_ui_icon_toggle_button";
    static void list_members(ui_class& members);
    class_ui_icon_toggle_button();

    sprite_id sprite() const { return sprite_; }
    void set_sprite(sprite_id sprite);
    double image = 0;
    std::optional<sprite_id> heldSprite, hoverSprite;
    std::optional<double> heldImage, hoverImage, heldAlpha;
    std::optional<colour> heldColor = rgb(0, 255, 0), hoverColor = rgb(255, 255, 0);
    bool stretch = false;

    void UpdateSize() override;

private:
    bool shows_icon() const { return label().empty() && sprite_exists(sprite_); }
    void draw();

    sprite_id sprite_;
};

class class_ui_sprite_button : public uiClassSpriteButton {
public:
    static constexpr std::string_view class_name = "class_ui_sprite_button";
    class_ui_sprite_button();
};
