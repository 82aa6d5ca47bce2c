#pragma once
// Does at random everything that can be done with goods, by real input: on inventory screens, with traders and quest givers, at
// the workbench, on raids, in death and on the way out of the game. Holds the game to one law: nothing is created or lost, but by
// the actions that say so.

#include "account.h"
#include "craftsman.h"

#include "core/random.h"

class rummager : public craftsman {
public:
    explicit rummager(std::uint32_t seed);

    // Empty while the law holds; else what was done and what went wrong.
    std::string run(int actions);

    std::map<std::string, int> done;  // what came of it, and how often

private:
    enum situation { afoot, at_inventory, at_other_screen, with_busy_hands, situation_count };
    struct action {
        const char* name;
        double weight[situation_count];
        void (rummager::*take)();
    };
    static const action actions[];
    static situation now();

    // law.cpp
    void open_books();
    void foresee_deal();
    void foresee_menu(const loot& stack);
    std::string check();

    // rummager.cpp
    static bool menu_is_open();
    void note(const std::string& step);

    void carry();
    void send_across();
    void use_menu();
    void press_a_button();
    void deal();
    void work();
    void use_pad();
    void press_keys_together();
    void use_quick_slot();
    void pull_trigger();
    void wait();
    void leave_screen();
    void pause_game();
    void be_hit();
    void read_save();

    point somewhere();
    point some_stack();
    ui_element some_button();  // null when the uppermost screen has none
    void click_quickly(point at, int button = buttons::left);

    // errands.cpp
    void settle_in();  // in a game that was just begun or continued
    void recover();
    void open_stash_or_chest();
    void open_new_chest();
    npc& find_trader();
    void visit_trader();
    void visit_workbench();
    void hand_in();
    void abandon();
    void set_out_or_come_home();
    void set_out();
    void die();
    void quit();
    void close_everything();
    void bring(item_id item, double quantity, double durability = 100);

    random_source dice_;
    account books_;
    double benefit_before_ = 0;
    goods at_departure_, condition_at_departure_;  // the first with stash and money
    goods rewards_;                                // of this raid
    std::vector<std::string> steps_;
    std::string fault_;
};
