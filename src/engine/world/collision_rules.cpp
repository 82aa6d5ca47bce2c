// The collision handlers, each for a pair of kinds.

#include "core/find.h"
#include "engine/space/collision.h"
#include "engine/world/world_parts.h"

#include <unordered_map>

namespace {
using pair_handler = void (*)(instance& self, instance& other);
struct pair_rule {
    kind_id other;
    pair_handler body;
};

struct {
    std::unordered_map<int, std::vector<pair_rule>> pairs;
    std::unordered_map<int, std::vector<pair_rule>> inherited;  // by kind, with those of its parents; made when asked for
    hit_list meetings;
} collision_rules;

const std::vector<pair_rule>& rules_of(kind_id kind)
{
    if (const auto* known = find_in(collision_rules.inherited, kind.index))
        return *known;
    std::vector<pair_rule>& rules = collision_rules.inherited[kind.index];
    for (const int ancestor : links_of(kind).lineage)
        if (const auto* own = find_in(collision_rules.pairs, ancestor))
            for (const pair_rule& rule : *own)
                if (!contains(rules, rule.other, &pair_rule::other))
                    rules.push_back(rule);
    return rules;
}

// Finds the instances of `other` that `self` touches. When there are only a few of them they are tested one by one. In a horde
// that is faster than asking the spatial index, whose cells are full of the horde itself.
void find_meetings(const instance& self, kind_id other)
{
    constexpr int few = 4;
    const int candidates = count(other);
    if (candidates > few)
        return hits_at(self, self.position(), other, collision_rules.meetings);
    collision_rules.meetings.clear();
    for (int i = 0; i < candidates; ++i)
        if (instance* const candidate = nth(other, i); candidate != &self && overlaps(self, *candidate))
            collision_rules.meetings.push_back({candidate, 0});
}
}

void on_collision(kind_id self, kind_id other, pair_handler body)
{
    if (count(self, who::asleep_too) > 0)
        trace_error("Collisions of ", facts_of(self).name, " must be named before there are any.");
    collision_rules.pairs[self.index].push_back({other, body});
    collision_rules.inherited.clear();
}

bool has_collision_rules(kind_id kind) { return !collision_rules.pairs.empty() && !rules_of(kind).empty(); }

void run_collisions()
{
    each_in_phase(collision_phase, [](instance& self) {
        for (const pair_rule& rule : rules_of(self.kind())) {
            find_meetings(self, rule.other);
            for (const hit& meeting : collision_rules.meetings)
                if (self.is_active() && meeting.object->is_active())
                    rule.body(self, *meeting.object);
        }
    });
}

void forget_kind_handlers() { collision_rules = {}; }
