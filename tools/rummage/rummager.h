#pragma once
// Does everything that can be done on inventory screens, at random and by real input, and holds the game to one law: nothing is
// created or lost, but by the actions that say so.

#include "goods.h"
#include "looter.h"

#include "core/random.h"

class rummager : public looter {
public:
    explicit rummager(std::uint32_t seed);

    // Empty while the law holds; else what was done and what went wrong.
    std::string run(int actions);

    std::map<std::string, int> done;  // how often each action was taken, and each outcome seen

private:
    struct action {
        const char* name;
        double weight;
        void (rummager::*take)();
    };
    static const action actions[];

    std::string check(const goods& before, const loot& in_menu);
    bool is_announced(const goods& change, const loot& in_menu);

    void open_something();
    void carry();
    void send_across();
    void use_menu();
    void press_a_button();
    void use_pad();
    void leave_screen();
    void pause_game();
    void be_hit();
    void end_raid_or_leave();
    void read_save();

    point somewhere();
    point some_stack();
    void click_quickly(point at, int button = buttons::left);
    void pick_from_top_layer();

    random_source dice_;
    goods expected_change_;  // by what the rummager itself brought in or gave up in this action
    std::string fault_;
};
