/*
 * Draws actions by weight, performs them with fed mouse, keyboard and pad input, and compares the
 * goods before and after each one. run() is the loop: it recovers, draws from the table by the
 * present situation, opens the books, acts and checks. The actions share the dice, the short list
 * of steps for the report, and fault_, in which they leave what they notice themselves. An action
 * may leave a button down or a screen open on purpose, so the next one must cope with any state it
 * finds.
 */
#include "rummager.h"

#include "core/text.h"
#include "crafting/crafting.h"
#include "crafting/workbench_screens.h"
#include "engine/input/input_feed.h"
#include "engine/world/frame.h"
#include "foundation/save_files.h"
#include "game/menu/pause.h"
#include "game_ui/inventory/item.h"
#include "game_ui/inventory/item_slot.h"
#include "game_ui/inventory/loot_buttons.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/inventory.h"
#include "inventory/inventory_screen.h"
#include "inventory/stash_pages.h"
#include "player/input/key_bindings.h"
#include "player/player.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/widgets/button.h"
#include "world/location.h"

#include <algorithm>

namespace {

// A longer history would need no other change; note() drops the oldest step once this many are
// kept.
constexpr std::size_t steps_told = 12;  // before a fault

// Goes depth first and takes the element itself into account, so a button inside another button is
// found as well.
void find_buttons(uiClassCommon& element, std::vector<ui_element>& found)
{
    if (dynamic_cast<uiClassButton*>(&element))
        found.emplace_back(&element);
    for (const ui_element& child : element.children())
        find_buttons(*child, found);
}

}

// clang-format off
const rummager::action rummager::actions[] = {
    // The weights: afoot, at the inventory, at another screen, with busy hands.
    {"open bag", {14}, &rummager::open_inventory},
    {"open stash or chest", {30}, &rummager::open_stash_or_chest},
    {"open new chest", {15}, &rummager::open_new_chest},
    {"trader", {35}, &rummager::visit_trader},
    {"workbench", {8}, &rummager::visit_workbench},
    {"hand in", {3}, &rummager::hand_in},
    {"abandon", {3}, &rummager::abandon},
    {"carry", {0, 30}, &rummager::carry},
    {"send across", {0, 14}, &rummager::send_across},
    {"menu", {0, 28}, &rummager::use_menu},
    {"button", {0, 5, 60}, &rummager::press_a_button},
    {"deal", {0, 6}, &rummager::deal},
    {"work", {0, 0, 20}, &rummager::work},
    {"pad", {0, 16, 20}, &rummager::use_pad},
    {"several keys", {4, 4, 4, 10}, &rummager::press_keys_together},
    {"quick slot", {8, 0, 0, 4}, &rummager::use_quick_slot},
    {"trigger", {25, 0, 0, 30}, &rummager::pull_trigger},
    {"wait", {1, 0.5, 1, 50}, &rummager::wait},
    {"close", {0, 4, 4}, &rummager::leave_screen},
    {"pause", {0.5, 0.3, 0.3, 2}, &rummager::pause_game},
    {"hit", {0.5, 0.5, 0.5, 2}, &rummager::be_hit},
    {"save", {1, 0.5, 0.5, 2}, &rummager::read_save},
    {"raid", {1, 0.2, 0.2, 1}, &rummager::set_out_or_come_home},
    {"die", {2, 0.8, 0, 4}, &rummager::die},
    {"quit", {0.5, 0.12, 0.1, 0.7}, &rummager::quit},
};
// clang-format on

rummager::rummager(std::uint32_t seed) : dice_(seed)
{
    // The game's own random numbers get the same seed as the dice, so that one seed settles both
    // what is done and what the game draws in answer.
    game_random().seed(seed);
    increase_storage_slot(2);
    fill(*inventory_get_items(), placement::grid, 20);
    settle_in();
}

// Without an inventory screen this is false, whatever else is open. With one, a layer other than
// the inventory, tooltip and npc layers counts as a menu.
bool rummager::menu_is_open()
{
    return ui_inventory_root() && std::ranges::any_of(uiDefaultOnion().layers(), [](const ui_layer& layer) {
        return layer->name != inventory_layer && layer->name != "tooltip" && layer->name != "npc";
    });
}

// The order decides: a stack in the hand counts before the inventory it was taken from, and the
// inventory before any other modal screen. The result is the index into an action's weights.
rummager::situation rummager::now()
{
    if (local_player()->arms_holder)
        return with_busy_hands;
    if (ui_inventory_root())
        return at_inventory;
    return uiDefaultOnion().HasModal() ? at_other_screen : afoot;
}

std::string rummager::run(int count)
{
    for (int number = 0; number < count; ++number) {
        recover();
        if (is_talking() && !ui_inventory_root())
            leave_talk();  // talks are about more than goods
        // The situation is taken once for the whole draw. Weights left out of the table are zero:
        // "open bag" has {14} and can be drawn only afoot, "carry" has {0, 30} and only at the
        // inventory.
        const action& chosen = *dice_.pick_weighted(actions, [moment = now()](const action& one) { return one.weight[moment]; });
        note(chosen.name);
        // Draws during actions 0, 16, 32 and so on; the others run without drawing.
        set_drawing(number % 16 == 0);
        log.clear();
        // Opened after recover() and leave_talk(), so that what those two change isn't held
        // against the action.
        open_books();
        (this->*chosen.take)();
        // Stops at the first fault. The report has the action's number, counted from 0, and up to
        // twelve steps, the latest last.
        if (const std::string fault = check(); !fault.empty())
            return "action " + std::to_string(number) + ": " + fault + "\n  after " + join(steps_, ", ");
    }
    set_drawing(true);
    return {};
}

void rummager::note(const std::string& step)
{
    steps_.push_back(step);
    if (steps_.size() > steps_told)
        steps_.erase(steps_.begin());
}

// Hands

point rummager::somewhere()
{
    // Needs an open inventory. 15% of points fall anywhere on the screen, a quarter of the
    // remaining 85% (about 21%) on a slot, and the other 64% in a grid. When there are no slots,
    // their share goes to the grids too.
    if (dice_.chance(15))
        return {dice_.real(1920), dice_.real(1080)};
    if (dice_.chance(25)) {
        const std::vector<ui_element> slots = uiFindAllType(*ui_inventory_root(), class_ui_item_slot::class_name);
        if (!slots.empty())
            return (*dice_.pick(slots))->world.centre();
    }
    const key other = ui_is_trading() && dice_.chance(70) ? placement::sell : placement::other_side;
    // cell() gives the middle of a cell, so -0.5 is the outer edge of the first one. The ranges
    // span eight columns and eleven rows, with points on the borders between cells.
    return cell(dice_.chance(50) ? placement::grid : other, dice_.real(-0.5, 7.5), dice_.real(-0.5, 10.5));
}

point rummager::some_stack()
{
    // When trading, 30% of the picks look only among what is offered for sale; a missing offer
    // grid falls back to the whole screen.
    uiClassCommon* const offer = ui_is_trading() && dice_.chance(30) ? ui_inventory_root()->Find(placement::sell) : nullptr;
    const std::vector<ui_element> stacks = uiFindAllType(offer ? *offer : *ui_inventory_root(), class_ui_item::class_name);
    // The scatter of up to 20 pixels each way makes grabs off the centre, some of which may miss a
    // small stack.
    return stacks.empty() ? somewhere()
                          : ui_centre_on_screen(**dice_.pick(stacks)) + point{dice_.real(-20, 20), dice_.real(-20, 20)};
}

// Press and release get a frame each; fed together, they would both be there before the game
// looked.
void rummager::click_quickly(point at, int button)
{
    move_pointer(at);
    wait_for_mouse();
    feed_button(button, true);
    step();
    feed_button(button, false);
    step();
}

// Now and then the hand is still closed when the next thing happens.
void rummager::carry()
{
    if (menu_is_open())
        return press_a_button();
    move_pointer(some_stack());
    feed_button(buttons::left, true);
    step();
    // The screen may have gone in that frame, and somewhere() and some_stack() can't do without
    // it. The button stays down then.
    if (!ui_inventory_root())
        return;
    if (dice_.chance(25))
        hold(kb_now(input_action::inventory_rotate_item), 1);
    move_pointer(dice_.chance(35) ? some_stack() : somewhere());
    if (dice_.chance(5))
        return;
    // A quarter of the drops happen with Control held. It is released a frame after the button, so
    // that the game sees both together.
    feed_key(keys::left_control, dice_.chance(25));
    feed_button(buttons::left, false);
    step();
    feed_key(keys::left_control, false);
    step();
}

void rummager::send_across()
{
    feed_key(keys::left_control, true);
    click_quickly(some_stack());
    feed_key(keys::left_control, false);
}

void rummager::use_menu()
{
    if (menu_is_open())
        press_a_button();
    else
        click_quickly(some_stack(), buttons::right);
}

// Rather a thing, or what uses one, than the many buttons around them.
ui_element rummager::some_button()
{
    std::vector<ui_element> shown, best;
    find_buttons(*uiDefaultOnion().GetTopLayer()->root, shown);
    std::ranges::copy_if(shown, std::back_inserter(best), [](const ui_element& one) {
        return one->identifier == "Use" || one->identifier == "Consume" || dynamic_cast<class_ui_loot_button_shared*>(one.get());
    });
    // Looks at the uppermost layer alone. When there are things to use, half of the picks are
    // among them and half among all the buttons; with no button at all, the result is null.
    const ui_element* const chosen = dice_.pick(!best.empty() && dice_.chance(50) ? best : shown);
    return chosen ? *chosen : ui_element();
}

void rummager::press_a_button()
{
    const ui_element chosen = some_button();
    if (!chosen)
        return;
    note("\"" + to_text(chosen->identifier) + "\"");
    // Asked before the click, because the click may close the menu and so change the answer.
    const bool may_fill_offer = !menu_is_open() || chosen->identifier == "Collect";
    const goods offered = goods_of(stacks_in(placement::sell));
    click_quickly(ui_centre_on_screen(*chosen));
    // Only growth is a fault. If two bandages were on offer and three are after a click in a menu,
    // one unit more is reported; if one is left, nothing is.
    const goods more = goods_of(stacks_in(placement::sell)) - offered;
    if (!may_fill_offer && std::ranges::any_of(more.units, [](const auto& unit) { return unit.second > 0; }))
        fault_ = "the offer grew by " + more.text();
}

// With what that takes.
void rummager::work()
{
    // With no recipe selected there is nothing to bring materials for, so any button will do.
    const loot entry = ui_crafting_selection();
    if (!entry)
        return press_a_button();
    for (const loot& material : loot_get_crafting_requirement_items(entry))
        bring(material.item(), material.quantity());
    choose("craft");
}

// The hand lets go first, so that it is known what is on offer.
void rummager::deal()
{
    feed_button(buttons::left, false);
    step(2);
    // Asked after the release, since those two frames may have ended the trade or opened a menu.
    if (!ui_is_trading() || menu_is_open())
        return;
    // Has to come before the click: afterwards the offer it is reckoned from may be gone.
    foresee_deal();
    choose("deal button");
}

// One press an action where a press may do more than move goods, so that it is known what it did.
void rummager::use_pad()
{
    using enum pad_button;
    // Repeats are the weights: south is 4 of 16, each direction 2 of 16. East is 1 of 16 and then
    // mostly skipped, which leaves it about 2%.
    static constexpr pad_button presses[] = {
        south, south, south, south, up, down, left, right, up, down, left, right, west, north, right_shoulder, east};
    const auto is_simple = [] { return ui_inventory_root() && !menu_is_open() && !ui_is_trading(); };
    // The first round takes place anywhere; up to five more follow while a plain inventory is
    // open. A skipped press uses up its round.
    for (int i = 0; i == 0 || (i < 6 && is_simple()); ++i) {
        const pad_button button = *dice_.pick(presses);
        if (button == east && dice_.chance(70))
            continue;
        feed_pad_button(0, button, true);
        step();
        feed_pad_button(0, button, false);
        step(2);
    }
}

// In the same frame, and a hit with them.
void rummager::press_keys_together()
{
    const int choices[] = {keys::escape, kb_now(input_action::inventory), kb_now(input_action::qs1), kb_now(input_action::qs2),
        kb_now(input_action::interact), kb_now(input_action::reload)};
    // A menu without buttons gives null, and the pointer goes to a stack instead.
    if (const ui_element entry = menu_is_open() ? some_button() : ui_element())
        move_pointer(ui_centre_on_screen(*entry));
    else if (ui_inventory_root())
        move_pointer(some_stack());
    feed_button(buttons::left, true);
    feed_button(buttons::right, dice_.chance(40));
    step();
    feed_button(buttons::left, false);
    feed_button(buttons::right, false);
    // Both may turn out to be the same key.
    const int first = *dice_.pick(choices), second = *dice_.pick(choices);
    note(std::string(key_map(first)) + " and " + std::string(key_map(second)));
    feed_key(first, true);
    feed_key(second, true);
    feed_pad_button(0, pad_button::south, dice_.chance(30));
    // The hit is this call, the same one that be_hit() makes.
    if (dice_.chance(30))
        autoclose_inventory();
    step();
    feed_key(first, false);
    feed_key(second, false);
    feed_pad_button(0, pad_button::south, false);
    step(2);
    // Escape may have paused the game. It has to run on, so that the last two frames settle
    // everything before the check.
    game_unpause();
    step(2);
}

void rummager::use_quick_slot()
{
    static constexpr input_action slots[] = {input_action::qs1, input_action::qs2, input_action::qs3, input_action::qs4};
    hold(kb_now(*dice_.pick(slots)), 2);
}

void rummager::pull_trigger()
{
    feed_button(buttons::left, true);
    step(3);
    feed_button(buttons::left, false);
    step(2);
    if (dice_.chance(40))
        hold(kb_now(input_action::reload), 1);
}

void rummager::wait() { step(int(dice_.whole(1, 200))); }
void rummager::leave_screen() { hold(dice_.chance(50) ? keys::escape : kb_now(input_action::inventory), 1); }

// By Escape, unless that closes a screen.
void rummager::pause_game()
{
    // Lets go of a carried stack first, so that Escape meets an empty hand. If it did pause the
    // game, the next line ends that.
    feed_button(buttons::left, false);
    close();
    game_unpause();
    step(2);
}

void rummager::be_hit()
{
    autoclose_inventory();
    step(2);
}

// As if the program ended now.
void rummager::read_save()
{
    if (!is_in_hub())
        return;
    // Written out first, so that the file read below is as new as the goods it is compared with.
    db_force_save_flush_soft();
    // Carried and stashed goods are summed before the comparison, so it doesn't matter in which of
    // the two a stack is saved. Any difference left over is a fault.
    const goods missing = goods_carried() + goods_in_stash() - goods_in_save(file("save_shared_1.dat"));
    if (!missing.units.empty())
        fault_ = "the save lacks " + missing.text();
}
