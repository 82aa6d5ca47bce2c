#pragma once
// A player in the hub of a new game, with empty pockets, and the hand movements of an inventory screen.

#include "inventory/placements.h"
#include "items/loot.h"
#include "running_game.h"
#include "world/location.h"

class container;

class looter : public running_game {
public:
    enum class pockets { empty, as_issued };
    explicit looter(display_mode display = display_mode::recorded, pockets start = pockets::empty);

    // New stacks. In a grid they lie at that cell.
    loot give(item_id item, double quantity = 1, int column = 0, int row = 0) const;
    loot wear(item_id item, key slot, double quantity = 1) const;
    container& put_chest(std::initializer_list<loot> stacks, const char* type = "wood_box");
    // Lays goods of every kind into a list until its grid is full, or it has so many more.
    static void fill(array& stacks, key placement, int most = 1000);

    void open_inventory();  // by its key
    void open_stash();
    void open(const container& chest);
    void close();  // by Escape

    // Places on the screen
    static uiClassCommon* element_of(const loot& stack);  // null when it isn't shown
    static point place_of(const loot& stack);
    static point place_of(key box);
    static point cell(key grid, double column, double row);  // the middle of it

    void move_pointer(point gui);
    void pick_up(const loot& stack);
    void drop_at(point gui);
    void drag(const loot& stack, point to);
    void quick_move(const loot& stack);
    void open_menu(const loot& stack);
    bool act(const loot& stack, const std::string& entry);  // false when its menu has no such entry

    void go_out();                                     // into the test room, with the inventory of a raid
    void leave_for(area_id area, std::uint32_t seed);  // a real raid, until the player is on foot
    void come_home(bool survived);

    bool was_told(std::string_view message) const;
};
