#pragma once
// A player in the hub who talks to people and trades with them.

#include "looter.h"

class npc;

class customer : public looter {
public:
    using looter::looter;

    npc& walk_up_to(std::string_view kind);  // the first of that kind
    npc& meet(const char* speaker);          // somebody new with that speaker, at the player's side
    bool talk();                             // by the key, to whoever is near
    bool trade_with(std::string_view kind);
    void leave_talk();

    // On the page of a giver's offers. The first two are true when the log shows it.
    bool accept(const std::string& id);
    bool turn_in(const std::string& id);
    bool choose_offer(const std::string& id);
    bool shows_all_rewards(const std::string& id);  // of the chosen offer

    static bool is_talking();
    static std::string words();  // what the speaker is saying
    static double& money();

    loot in_stock(item_id item) const;  // on the open page
    static std::vector<loot> stacks_in(key grid);
};
