#pragma once
// Texts and the frames behind them, in the game's look.

#include "ui/widgets/text.h"

class class_ui_text : public uiClassText {
public:
    static constexpr std::string_view class_name = "class_ui_text";
    static void list_members(ui_class& members);
    class_ui_text();

    bool dropShadow = false;
    double outlineThickness = 0;  // sprite pixels, each 4 on the screen

protected:
    void draw();
};

// A text that is replaced by the button of an action while the player uses a gamepad.
class class_ui_text_action : public class_ui_text {
public:
    static constexpr std::string_view class_name = "class_ui_text_action";
    static void list_members(ui_class& members);
    class_ui_text_action();

    std::string gamepad_label = "interact";                         // the action's name
    double gamepad_label_offset_h = 0, gamepad_label_offset_v = 0;  // of the button, in sprite pixels

private:
    void draw_control();
};

// The version of the game. Its colour changes when the store or the cloud is out of reach.
class class_ui_version_text : public uiClassText {
public:
    static constexpr std::string_view class_name = "class_ui_version_text";
    class_ui_version_text();

private:
    void draw();
};

class class_ui_modal_back : public uiClassWidget {
public:
    static constexpr std::string_view class_name = "class_ui_modal_back";
    static void list_members(ui_class& members);
    class_ui_modal_back();

    sprite_id sprite{"s_hud_modal_background_9slice"};

private:
    void draw();
};
