#pragma once
// Accounts for the player's goods. What the player owns or could pick up is counted before and after a moment of play, and
// whatever appeared or vanished has to be explained by something that could happen in that moment.

#include "goods.h"

goods goods_owned();  // carried, in the stash and lying about, and the money

class account {
public:
    void open();
    void allow(const std::string& event, const goods& change);  // it happens once or not at all
    void expect(const goods& change);                           // it happens
    void expect_total(const goods& total);                      // and none of the events so far

    bool close();  // false when the events don't explain the change
    std::vector<std::string> happened;
    goods unexplained;

private:
    struct event {
        std::string name;
        goods change;
    };
    bool explains(const goods& change, std::size_t from);

    goods before_;
    std::vector<event> allowed_;
};
