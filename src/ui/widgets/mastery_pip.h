#pragma once
// One rank of a weapon's mastery: filled when the player has it, filling while it is the next one.

#include "ui/widgets/button.h"
#include "ui/widgets/shapes.h"

class uiClassMasteryPipButton : public uiClassSpriteButton {
public:
    static constexpr std::string_view class_name = "uiClassMasteryPipButton";
    static void list_members(ui_class& members);
    uiClassMasteryPipButton();

    std::string mastery;
    int level = 0;

private:
    void draw();
};

class uiClassMasteryPipSprite : public uiClassSprite {
public:
    static constexpr std::string_view class_name = "uiClassMasteryPipSprite";
    static void list_members(ui_class& members);
    uiClassMasteryPipSprite();

    std::string mastery;
    int level = 0;

private:
    void draw();
};
