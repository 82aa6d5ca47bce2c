#pragma once

#include "game_ui/inventory/loot_buttons.h"

// A stack of a trader's goods. In the trader's stock it shows the stack itself, and a click lays out a part of it to be bought.
// That part is shown by another such button, and a click on it puts the part back.
class class_ui_loot_trader : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_trader";
    static void list_members(ui_class& members);
    class_ui_loot_trader();

    static void show_in_stock(const ref<array>& stock, const loot& stack);  // does nothing unless its page is open

    bool CanBuy() const;  // true when the player's reputation is high enough
    void put_back();

private:
    void click();
    void lay_out();
    void hand_on_focus();
    std::optional<colour> highlight();
    void draw();

    ref<array> stock_;
    loot in_stock_;  // the trader's stack that this button shows, or from which its part was taken
};
