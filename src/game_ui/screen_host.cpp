// Answers the questions that the framework of the screens has for the game.

#include "game_ui/screen_host.h"

#include "engine/system/window.h"
#include "foundation/language.h"
#include "game_ui/input_mapping.h"
#include "game_ui/inventory/loot_look.h"
#include "game_ui/inventory/trade_screen.h"
#include "game_ui/widgets/widgets.h"
#include "inventory/carry_weight.h"
#include "items/item_getters.h"
#include "mods/mod_folder.h"
#include "mods/mod_reports.h"
#include "player/input/gamepad.h"
#include "player/input/key_bindings.h"
#include "progression/gun_skills.h"
#include "progression/masteries.h"
#include "progression/player_skills.h"
#include "ui/element.h"
#include "ui/state.h"

#include <algorithm>

namespace {

constexpr int quick_slots = 9;

class screen_host final : public ui_host {
public:
    // Fills `shared_slots` first, since `centred_elements` starts as a copy of it: "quick slot 1"
    // to "quick slot 9", followed by the two perk elements.
    screen_host()
    {
        for (int i = 1; i <= quick_slots; ++i)
            shared_slots.push_back("quick slot " + std::to_string(i));
        centred_elements = shared_slots;
        centred_elements.insert(centred_elements.end(), {"perk_skill", "perk_select_button"});
    }

    std::string translate(std::string_view text) override { return language_get_string(text); }
    ref<record> languages() override { return language_get_records(); }
    bool may_own_mod(const std::string& folder) override { return mod_may_be_own(folder); }
    ui_font resolve_font(std::string_view design_font) override
    {
        const language_font font = language_font_of(design_font);
        return {font.font, font.offset, font.line_height};
    }

    bool plays_videos() override { return window_mode() == display_mode::window && !is_steamdeck(); }
    bool using_pad() override { return !last_input_keyboard(); }
    point pad_stick() override
    {
        using enum gamepad_input;
        const auto pushed = [](gamepad_input way) { return gamepad_get(way).decimal; };
        // Opposite directions are subtracted, so right and down are positive, and a stick pushed
        // 0.75 to the left gives x = -0.75.
        return {pushed(left_right) - pushed(left_left), pushed(left_down) - pushed(left_up)};
    }
    point pad_scrolling() override
    {
        using enum input_action;
        const auto held = [](input_action way) { return double(gamepad_get(way).value); };
        return {held(navigation_right) - held(navigation_left), held(navigation_down) - held(navigation_up)};
    }
    bool take_cancel() override
    {
        const bool pressed = gamepad_get(input_action::cancel).pressed || kb_pressed(input_action::cancel);
        if (pressed) {
            // Resetting the action and swallowing held input keeps the same press from being
            // answered a second time by other code that asks for it.
            reset_action(input_action::cancel);
            ui_swallow_held_input();
        }
        return pressed;
    }

    bool pad_may_carry() override { return !ui_is_trading(); }
    bool merge_stacks(uiClassCommon& element, uiClassCommon& onto) override
    {
        const loot moving = ui_element_loot(element), lying = ui_element_loot(onto);
        // A stack dropped onto itself has to be refused here, or its quantity would be raised and
        // then lowered on the same loot.
        if (!moving || !lying || moving == lying || !loot_stacks_with(lying, moving) || item_is_null(moving.item()))
            return false;
        // With a maximum of 60, 50 lying and 30 moving, the room is 10, so 10 move, 20 stay behind
        // and the result is false. An overfull stack gives negative room, which the clamp turns
        // into 0, and a lying quantity of 0 or less takes nothing.
        const double room = lying.quantity() > 0 ? item_get_stack_max(lying.item()) - lying.quantity() : 0;
        const double moved = std::clamp(room, 0.0, moving.quantity());
        lying.set_quantity(lying.quantity() + moved);
        loot_decrement(moving, moved, false);  // also takes the stack out of the inventory when nothing is left of it
        if (moving.quantity() <= 0)
            element.Destroy();
        // From here on only the local handles are used, because `element` may already be
        // destroyed.
        mods_inventory_transfer(moving.item(), moved, moving.placement(), lying.placement());
        return moving.quantity() <= 0;
    }
    mastery mastery_of(std::string_view name, int pip) override
    {
        const key skill(name);
        return {player_skills().get_value(skill), get_mastery_final_pip_dec(skill), bool(gun_skill_on_pip(skill, pip))};
    }
    void placed(uiClassCommon& element) override
    {
        // An element without loot has no rotation to store, but the weight is checked after it
        // too.
        if (const loot stack = ui_element_loot(element))
            stack.set(loot_key::rotation, element.Get(key("rotation")));
        inventory_check_weight();
    }
};

}

void start_up_screens()
{
    // The framework has to run before the game's widgets are added to it.
    start_up_ui(std::make_unique<screen_host>());
    add_game_widgets();
}
