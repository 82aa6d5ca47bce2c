#pragma once
// Stacks that can be pointed at and clicked, but not carried: goods of a trader, recipes, rewards, previews.

#include "game_ui/inventory/loot_look.h"
#include "ui/widgets/button.h"

class uiClassDnDInventory;

// The base of them all. It shows a stack that belongs to another list. A derived class may add the effect of a click.
class class_ui_loot_button_shared : public uiClassButton {
public:
    static constexpr std::string_view class_name = "__class_ui_loot_button_shared";
    static void list_members(ui_class& members);
    class_ui_loot_button_shared();

    const loot& stack() const { return stack_; }
    virtual void set_stack(const loot& stack);  // the property "loot"; shows it unturned, at its own place
    void SetRotatedSize(double rotation);
    bool AutoPlace(uiClassDnDInventory& inventory);  // destroys the button when there is no room

    bool highlightTracked = false, highlightReward = false;

protected:
    std::optional<colour> pointer_highlight() const;  // while it is hovered or pressed
    void draw_stack(std::optional<colour> highlight) const;

    loot stack_;
    double shown_rotation_ = 0;

private:
    std::optional<colour> highlight() const;
    void draw();

    loot_tooltip_timer tooltip_;
};

class class_ui_loot_preview : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_preview";
    void set_stack(const loot& stack) override;
};

// A reward on the open page of a quest. A click chooses it, which only counts when the quest can be handed in.
class class_ui_loot_reward : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_reward";
    class_ui_loot_reward();

private:
    void choose();
};
