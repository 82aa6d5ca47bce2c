#pragma once
// Elements that can be pressed. A screen sets the input that they answer to (`captureClick`, `captureCast`) and what a press
// does (`click`).

#include "ui/widgets/widget.h"

class uiClassButton : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "uiClassButton";
    static void list_members(ui_class& members);
    uiClassButton();
    bool keeps_hover() const override { return focusable; }  // a row of the settings, for example, is held like a slider

    bool enabled = true;  // false only draws it grey: it can still be pressed
    std::optional<double> hoverAlpha = 0.25;
    colour fillColor = black;
    std::optional<colour> borderColor;       // when unset, `color`
    double borderSize = 1;                   // above 1 a band inside, else a line
    value sprite_color, hover_invert_color;  // for the game's buttons, which derive from this one

protected:
    void draw_face();
    void note_press(const value& button);
    void note_release(const value& button);
    colour shown_color() const { return enabled ? blended(color) : ui_dark_grey; }

    // Chooses by the button's state. A held button without a value of its own looks as when it is hovered, and a hovered one
    // without a value as at rest.
    template <typename T> T now(const std::optional<T>& when_held, const std::optional<T>& when_hovered, const T& otherwise) const
    {
        const bool held = GetButton();
        if (held && when_held)
            return *when_held;
        return (held || GetHover()) && when_hovered ? *when_hovered : otherwise;
    }
};

class uiClassTextButton : public uiClassButton {
public:
    static constexpr std::string_view class_name = "uiClassTextButton";
    static void list_members(ui_class& members);
    uiClassTextButton();

    const std::string& label() const { return label_; }
    void set_label(const value& text);  // in the player's language
    std::string font = "default";       // the name of a design font
    double margin = 0;
    void UpdateSize();

private:
    void draw();

    std::string label_ = "???";
};

// Lists the members that describe a button's picture, under the names that screens use.
template <typename Button> void ui_list_picture(ui_class& members)
{
    members.bind<Button>(
        "sprite", [](Button& b) { return b.sprite(); },
        [](Button& b, const value& v) {
            sprite_id sprite;
            read_field(v, sprite);
            b.set_sprite(sprite);
        });
    members.add<&Button::image>("image");
    members.add<&Button::hoverSprite>("hoverSprite");
    members.add<&Button::hoverImage>("hoverImage");
    members.add<&Button::hoverColor>("hoverColor");
    members.add<&Button::heldSprite>("heldSprite");
    members.add<&Button::heldImage>("heldImage");
    members.add<&Button::heldColor>("heldColor");
    members.add<&Button::heldAlpha>("heldAlpha");
    members.add<&Button::stretch>("stretch");
}

// Has a look of its own while it is hovered and while it is held.
class uiClassSpriteButton : public uiClassButton {
public:
    static constexpr std::string_view class_name = "uiClassSpriteButton";
    static void list_members(ui_class& members);
    uiClassSpriteButton();

    sprite_id sprite() const { return sprite_; }
    void set_sprite(sprite_id sprite);  // makes the button as large as the sprite
    double image = 0;
    std::optional<sprite_id> hoverSprite, heldSprite;
    std::optional<double> hoverImage, heldImage;
    std::optional<colour> hoverColor = rgb(255, 255, 0), heldColor = rgb(0, 255, 0);
    std::optional<double> heldAlpha;  // like hoverAlpha not changed by animations
    bool stretch = false;

private:
    void draw();

    sprite_id sprite_;
};
