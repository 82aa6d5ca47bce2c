/*
 * Compares the goods now with the expected stock, and searches the allowed events for a set that
 * adds up to the difference.
 */
#include "account.h"

#include "player/vitals.h"

goods goods_owned()
{
    goods all = goods_carried() + goods_in_stash() + goods_lying_about();
    all.count("money", player_money());
    return all;
}

void account::open() { expect_total(goods_owned()); }

// An event that changes nothing is dropped, as it could never help to explain a change.
void account::allow(const std::string& event, const goods& change)
{
    if (!change.units.empty())
        allowed_.push_back({event, change});
}

void account::expect(const goods& change) { before_ = before_ + change; }

void account::expect_total(const goods& total)
{
    before_ = total;
    allowed_.clear();
}

bool account::close()
{
    happened.clear();
    unexplained = goods_owned() - before_;
    return explains(unexplained, 0);
}

// Several events may have come together.
bool account::explains(const goods& change, std::size_t from)
{
    if (change.units.empty())
        return true;
    // Tries each event at most once and backtracks: with +1, +5 and +2 allowed, a change of +3 is
    // found as +1 and +2.
    for (std::size_t i = from; i < allowed_.size(); ++i)
        if (explains(change - allowed_[i].change, i + 1)) {
            happened.push_back(allowed_[i].name);
            return true;
        }
    return false;
}
