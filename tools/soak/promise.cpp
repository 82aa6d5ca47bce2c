/*
 * Puts together the goods that a slot may hold, writes them as JSON behind a heading, reads such a
 * line back and compares it with what is found. Money and finished raids travel as two more
 * entries among the goods, so one comparison covers everything owned.
 */
#include "promise.h"

#include "customer.h"

#include "core/json.h"
#include "core/log.h"
#include "progression/statistics.h"

#include <algorithm>

namespace {

const std::string money = "(money)", raids = "(raids)";
constexpr std::string_view heading = "Promise: ";

value record_of(const goods& some)
{
    const ref<record> units = make_ref<record>();
    for (const auto& [item, count] : some.units)
        units->set(key(item), count);
    return units;
}

goods goods_from(const value& units)
{
    goods some;
    for (const record::member& unit : units.as_record()->members())
        some.units[unit.name.str()] = unit.content.number();
    return some;
}

double count_of(const goods& some, const std::string& item) { return some.units.contains(item) ? some.units.at(item) : 0; }

// Subtracting goods would leave out the money and the raids, which are no items.
std::string difference(goods found, const goods& promised)
{
    // An item that is promised but missing is created here at 0 and goes negative: 3 promised and
    // none found gives -3. Items that match come to 0 and are erased, so an empty text means no
    // difference.
    for (const auto& [item, count] : promised.units)
        found.units[item] -= count;
    std::erase_if(found.units, [](const auto& unit) { return unit.second == 0; });
    return found.text();
}

}

goods holdings()
{
    goods owned = goods_carried() + goods_in_stash();
    owned.units[money] = customer::money();
    owned.units[raids] = stat_get_value("tot_hunt");
    return owned;
}

goods with_money(goods owned, double more)
{
    owned.units[money] += more;
    return owned;
}

goods with_one_more_raid(goods owned)
{
    ++owned.units[raids];
    return owned;
}

std::string promise::line() const
{
    const ref<array> list = make_ref<array>();
    for (const outcome& one : outcomes)
        list->push(ref<record>(new record{{"owned", record_of(one.owned)}, {"stock", record_of(one.most_in_stock)}}));
    return std::string(heading) + json_write_compact(ref<record>(new record{{"stage", int(now)}, {"outcomes", list}}));
}

std::optional<promise> promise::from_line(std::string_view line)
{
    if (!line.starts_with(heading))
        return std::nullopt;
    const value told = json_parse(line.substr(heading.size())).content;
    // The stage travels as its number, so writer and reader must agree on the order of the enum.
    promise made{.now = stage(told["stage"].whole()), .outcomes = {}};
    for (const value& one : told["outcomes"].as_array()->items)
        made.outcomes.push_back({goods_from(one["owned"]), goods_from(one["stock"])});
    return made;
}

void promise::check(const goods& owned, const goods& in_stock) const
{
    std::string misfits;
    // The first outcome that fits ends the check, and an empty list fits nothing. The stock is an
    // upper limit: with at most 4 promised, 6 on the shelf is a misfit of 2, while 3 passes, as
    // does an item that isn't named.
    for (const outcome& one : outcomes) {
        std::string misfit = difference(owned, one.owned);
        for (const auto& [item, most] : one.most_in_stock.units)
            if (count_of(in_stock, item) > most)
                misfit += join_text({count_of(in_stock, item) - most, " ", item, " on the barman's shelf; "});
        if (misfit.empty())
            return;
        misfits += "[" + misfit + "] ";
    }
    trace_error("The slot differs from each state that it may hold, by ", misfits);
}
