#pragma once

#include "game_ui/inventory/loot_buttons.h"

// A trader's goods. In the stock it shows the trader's own stack, and a click lays some of it out to be bought; there it shows a
// copy, and a click puts that back.
class class_ui_loot_trader : public class_ui_loot_button_shared {
public:
    static constexpr std::string_view class_name = "class_ui_loot_trader";
    static void list_members(ui_class& members);
    class_ui_loot_trader();

    static void show_in_stock(const ref<array>& stock, const loot& stack);  // when its page is open

    bool CanBuy() const;  // by the player's reputation
    void put_back();

private:
    void click();
    void lay_out();
    void hand_on_focus();
    std::optional<colour> highlight();
    void draw();

    ref<array> stock_;
    loot in_stock_;  // the stack that it shows, or was taken from
};
