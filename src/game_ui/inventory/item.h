#pragma once
// A stack that the player can pick up, turn, drop, send to the other side and open a menu on.

#include "game_ui/inventory/loot_look.h"
#include "ui/widgets/drag_and_drop.h"

class class_ui_item : public uiClassDnD {
public:
    static constexpr std::string_view class_name = "class_ui_item";
    static void list_members(ui_class& members);
    class_ui_item();

    const loot& stack() const { return stack_; }
    void set_stack(const loot& stack);  // the property "loot"; the element takes the stack's place and size
    void SetRotatedSize(double rotation);
    double shown_rotation() const { return drag_rotation_.value_or(stack_.rotation()); }
    void settle();  // shows the stack as it is turned: exactly on its cells, or in the middle of a slot and made to fit it

    void quick_move_sort();  // moves the stack into a free slot for its category, or to the other side

private:
    void hover();
    void press(const value& button);
    void hold(const value& button, const value& by_pad);
    void click(const value& button);
    void let_go(const value& button);
    void placed(const value& target);
    void step();

    void turn();
    void put_back_by_pad();
    void search();
    bool equip();
    key quick_move_destination() const;
    void open_context_menu() const;

    void draw();
    void draw_unseen() const;
    std::optional<colour> highlight();
    void draw_overlay();

    loot stack_;
    double search_timer_ = 0;
    std::optional<double> drag_rotation_;  // only set while the player holds the stack
    double picture_scale_ = 4;
    bool quick_move_ = false;  // the current press moves the stack to the other side, and doesn't pick it up
    loot_tooltip_timer tooltip_;
};

// The element that was pressed last; null once it is gone.
class_ui_item* ui_item_last_pressed();
// True when a grid has merged, mounted, split or refused the dropped stack, and not taken its element. The element then keeps
// its old placement. The controller clears this in every end step.
bool& ui_item_drag_skip_placement();

// Gives the gamepad's focus to the stack that is nearest to a point of the screen. With a `placement`, only stacks there count.
// Returns false when there is no stack.
bool hover_to_local_item(uiClassRoot& screen, point near, key placement = {});

bool ui_element_has_category(const uiClassCommon& element, item_id item);  // true when its `category` lists the item's category
