/*
 * Turns the shared table of tuning keys into rows that can be looked up by name at run time. Each
 * row joins a key's type, fallback and range with two function pointers that read or write the
 * matching member of a tuning. The rows are built once, on the first call of tuning_groups, and
 * lookups return pointers into them.
 */
#include "ai/profile/tuning_keys.h"

#include "ai/profile/value_checks.h"
#include "core/find.h"

namespace ai {
namespace {

using accepts = tuning_key::accepts;

template <auto Group, auto Member> double read_member(const tuning& from) { return from.*Group.*Member; }

// Amounts travel as double, and the cast restores the member's own type: 1 becomes true for a
// switch, and 2.7 becomes 2 for an int.
template <auto Group, auto Member> void write_member(tuning& into, double amount)
{
    auto& member = into.*Group.*Member;
    member = static_cast<std::remove_reference_t<decltype(member)>>(amount);
}

struct key_row {
    const char* name;
    accepts type;
    double fallback, lowest, highest;
    double (*read)(const tuning&);
    void (*write)(tuning&, double);
};

tuning_group group_of(const char* name, std::span<const key_row> rows)
{
    tuning_group group{key(name), {}};
    for (const key_row& row : rows)
        group.keys.push_back({key(row.name), row.type, row.fallback, row.lowest, row.highest, row.read, row.write});
    return group;
}

std::vector<tuning_group> list_groups()
{
    std::vector<tuning_group> groups;
    // clang-format off
#define AI_KEY(name, type, fallback, lowest, highest) \
    {#name, accepts::type, fallback, lowest, highest, read_member<place, &keys::name>, write_member<place, &keys::name>},
// Each group gets a block of its own, so that the names keys, place and rows can be used again for
// the next one.
#define AI_GROUP(group) { \
    using keys = tuning::group##_tuning; \
    constexpr auto place = &tuning::group; \
    static constexpr key_row rows[] = {
#define AI_GROUP_END(group) }; groups.push_back(group_of(#group, rows)); }
#define AI_SWITCH(name, fallback) AI_KEY(name, yes_or_no, fallback, 0, 1)
#define AI_WHOLE(name, fallback, lowest, highest) AI_KEY(name, whole, fallback, lowest, highest)
#define AI_NUMBER(name, fallback, lowest, highest) AI_KEY(name, number, fallback, lowest, highest)
// The lowest value 0 is itself refused, because takes() asks for an exclusive lower bound for this
// type.
#define AI_POSITIVE(name, fallback, highest) AI_KEY(name, positive, fallback, 0, highest)
#include "ai/profile/tuning_table.h"
#undef AI_KEY
    // clang-format on
    return groups;
}

}

bool tuning_key::takes(const value& given) const
{
    if (type == accepts::yes_or_no)
        return given.is_boolean();
    return __ai_profile_between(given, lowest, highest, type == accepts::whole, type == accepts::positive);
}

const tuning_key* tuning_group::find(key wanted) const { return find_in(keys, wanted, &tuning_key::name); }

void tuning_group::reset(tuning& into) const
{
    for (const tuning_key& row : keys)
        row.write(into, row.fallback);
}

std::span<const tuning_group> tuning_groups()
{
    static const std::vector<tuning_group> groups = list_groups();
    return groups;
}

const tuning_group* find_tuning_group(key name) { return find_in(tuning_groups(), name, &tuning_group::name); }

}
