#pragma once
// The grids of inventory screens. A grid's identifier is the placement of its stacks, such as "player inventory".

#include "items/loot.h"
#include "ui/widgets/grid_inventory.h"

class class_ui_item;

class class_ui_inventory : public uiClassDnDInventory {
public:
    static constexpr std::string_view class_name = "class_ui_inventory";
    static void list_members(ui_class& members);
    class_ui_inventory();

    colour backgroundColor = rgb(88, 88, 88), gridLineColor = rgb(70, 70, 70), highlightColor = white;
    double gridLineThickness = 4, highlightAlpha = 0.4;

    void PopulatePreview(const array& stacks);      // shows each stack at its own place
    void PopulateTaskRewards(const array& stacks);  // shows each in the first free place, and hides it when there is none

    double GetLootWeight() const;               // of one unit of each stack
    double GetLootTotalWeight() const;          // of all units
    double GetLootValue() const;                // of all stacks; traders give less for some items, such as backpacks
    double GetLootValueSell() const;            // what a trader pays for all of it
    double GetLootValueDiffMultiplier() const;  // what a trader asks for all of it

    std::optional<point> HandleDnD(uiClassCommon& dragged, bool probe) override;
    void Draw(double x, double y, bool drag_pass) override;

private:
    // The effect of dropping a stack: it is laid onto these cells, joined with another stack, or mounted on a weapon.
    struct inventory_drop_result {
        rectangle cells;
        loot mergeTarget = {}, attachTarget = {};
        bool mergeContainer = false;
        key attachPos = {};
        bool posFree = false;
    };
    std::optional<inventory_drop_result> test_drop(uiClassCommon& dragged, bool preview);
    bool may_take(const loot& stack);
    bool takes_category(const loot& stack) const;
    static void meet(inventory_drop_result& result, const loot& carried, const loot& lying);

    void receive(const value& dragged);
    static void merge(const loot& carried, const inventory_drop_result& onto);
    static void attach(const loot& carried, const inventory_drop_result& onto);
    void split(class_ui_item& carried, const rectangle& cells);

    double sum(double (*of)(const loot&)) const;
    void step();
    void keep_pad_on_a_stack();
    void label_deal_button();
    std::optional<rectangle> cells_aimed_at();
    void draw();

    std::optional<point> mouse_on_nothing_;  // the mouse's place in the last frame; none when it pointed at an element
};
