#pragma once
// What a slot may hold if the program dies now. The player writes it down before each step that changes what is owned, from what
// that step should do, and never from what the game has saved. It travels as a line of the log.

#include "goods.h"

#include <optional>
#include <string>
#include <vector>

// What is carried and what is in the stash, with the money and the number of finished raids as two more sorts of goods.
goods holdings();
goods with_money(goods owned, double more);
goods with_one_more_raid(goods owned);

enum class stage { stash, trader, departure, raid, result };
constexpr std::string_view stage_names[] = {"stash", "trader", "departure", "raid", "result"};

struct promise {
    struct outcome {
        goods owned;
        goods most_in_stock = {};  // of the barman, for the items that it names: what was bought must have left the shelf
    };

    stage now = stage::stash;
    std::vector<outcome> outcomes;

    std::string line() const;
    static std::optional<promise> from_line(std::string_view line);  // nothing for any other line

    void check(const goods& owned, const goods& in_stock) const;  // throws `fatal_error` unless one of the outcomes fits
};
