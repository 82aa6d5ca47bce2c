/*
 * Keeps the table of kinds, in which a kind's index is its position. `add_kinds()` starts each row
 * from a copy of its parent's entry, then numbers the families, which turns `is_a()` into a range
 * check. It and `forget_kinds()` finish by making every `kind_ref` look its name up again and
 * having the instance lists rebuilt. Sprites are remembered by name, and `facts_of()` finds them
 * again when the sprite register has changed.
 */
#include "engine/world/kinds.h"

#include "core/find.h"
#include "core/log.h"
#include "core/text_map.h"
#include "engine/world/world_parts.h"

namespace {
struct kind_entry {
    kind_facts facts;
    kind_links links;
    std::string sprite_name, mask_name;
};

struct {
    std::vector<kind_entry> kinds;
    text_map<kind_id> by_name;
    unsigned sprites_seen = 0;  // the revision of the sprite register that the numbers belong to
} kind_table;

sprite_id named_sprite(const std::string& name) { return name.empty() || name == "none" ? no_sprite : sprite_id(name); }

void find_sprites(kind_entry& kind)
{
    kind.facts.sprite = named_sprite(kind.sprite_name);
    kind.facts.mask = named_sprite(kind.mask_name);
}

// Numbers the kinds a second time, so that each kind and all its descendants have consecutive numbers.
void number_families()
{
    auto& kinds = kind_table.kinds;
    // Sizes are summed from the back, so a kind's own size is complete before it is added to its
    // parent's. Take A, B under A, C alone and D under A: A has size 3 and gets 0 to 2, B gets 1,
    // C gets 3 and D gets 2.
    std::vector<std::int32_t> family_size(kinds.size(), 1), next(kinds.size());
    for (std::size_t i = kinds.size(); i-- > 0;)  // children come after their parents
        if (const kind_id parent = kinds[i].facts.parent)
            family_size[parent.index] += family_size[i];
    std::int32_t next_root = 0;
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        const kind_id parent = kinds[i].facts.parent;
        // The next free number within the parent's range, or among the kinds without a parent.
        // Adding the whole family size leaves room for this kind's descendants.
        std::int32_t& place = parent ? next[parent.index] : next_root;
        kinds[i].links.family = {place, place + family_size[i] - 1};
        next[i] = place + 1;
        place += family_size[i];
    }
}

void add_kind(const kind_row& row)
{
    const std::string name(row.name);
    if (kind_table.by_name.contains(name))
        trace_error("Two kinds are named ", name, ".");
    const kind_id id{static_cast<std::int32_t>(kind_table.kinds.size())};
    kind_entry kind;
    if (!row.parent.empty()) {
        const kind_id parent = kind_by_name(row.parent);
        if (!parent)
            trace_error("The kind ", name, " has an unknown parent: ", row.parent);
        // Takes over everything, including the sprite names, the behaviour and the lineage. The
        // parent's name comes along too and is replaced below.
        kind = kind_table.kinds[parent.index];
        kind.facts.parent = parent;
    }
    kind.facts.name = name;
    // The lineage starts with the kind itself and ends with its oldest ancestor: for kind 1 under
    // kind 0 it is 1, 0.
    kind.links.lineage.insert(kind.links.lineage.begin(), id.index);
    // "none" isn't empty, so it replaces the inherited name and then gives no sprite.
    if (!row.sprite.empty())
        kind.sprite_name = row.sprite;
    if (!row.mask.empty())
        kind.mask_name = row.mask;
    kind.facts.depth = row.depth.value_or(kind.facts.depth);
    kind.facts.visible = row.visible.value_or(kind.facts.visible);
    kind.facts.persistent = row.persistent.value_or(kind.facts.persistent);
    kind.facts.barrier = row.barrier.value_or(kind.facts.barrier);
    // The row's class comes first, then the parent's, then plain `instance`.
    if (row.behaviour)
        kind.facts.behaviour = &row.behaviour();
    else if (!kind.facts.behaviour)
        kind.facts.behaviour = &class_of<instance>();
    find_sprites(kind);
    kind_table.by_name.emplace(name, id);
    kind_table.kinds.push_back(std::move(kind));
}
}

// Starts above the 0 of a new `kind_ref`, so that its first use looks the name up.
std::uint32_t kind_ref::current_generation = 1;

struct kind_register {
    static void has_changed() { ++kind_ref::current_generation; }
};

void add_kinds(std::span<const kind_row> rows)
{
    kind_table.sprites_seen = sprite_revision();
    for (const kind_row& row : rows)
        add_kind(row);
    // Renumbers all kinds, not just the new ones: a family's range may change with each call,
    // while an index stays.
    number_families();
    kind_register::has_changed();
    kinds_have_changed();
}

void forget_kinds()
{
    kind_table.kinds.clear();
    kind_table.by_name.clear();
    kind_register::has_changed();
    kinds_have_changed();
    forget_kind_handlers();
}

// The reference points into the table's vector, so it must not be kept across `add_kinds()`, which
// may move the entries.
const kind_facts& facts_of(kind_id kind)
{
    static const kind_facts none;
    if (kind_table.sprites_seen != sprite_revision()) {
        kind_table.sprites_seen = sprite_revision();
        // Only kinds whose sprite number no longer leads to the stored name are looked up again.
        for (kind_entry& k : kind_table.kinds)
            if (sprite_name(k.facts.sprite) != k.sprite_name || sprite_name(k.facts.mask) != k.mask_name)
                find_sprites(k);
    }
    return kind.index >= 0 && kind.index < kind_count() ? kind_table.kinds[kind.index].facts : none;
}

const kind_links& links_of(kind_id kind)
{
    static const kind_links none;
    return kind.index >= 0 && kind.index < kind_count() ? kind_table.kinds[kind.index].links : none;
}

int kind_count() { return static_cast<int>(kind_table.kinds.size()); }

kind_id kind_by_name(std::string_view name)
{
    const kind_id* found = find_in(kind_table.by_name, name);
    return found ? *found : kind_id{};
}

kind_id kind_of_value(const value& v)
{
    if (v.is_text())
        return kind_by_name(v.text());
    const asset_id asset = v.asset();
    return is_asset(asset, asset_category::kind) && asset.index < kind_count() ? kind_id{asset.index} : kind_id{};
}

// A descendant's first number lies within its ancestor's range: with A at 0 to 2, D at 2 is one of
// A's and C at 3 isn't. The test of `kind` keeps "no kind" out, whatever numbers the empty row
// has.
bool is_a(kind_id kind, kind_id ancestor) { return links_of(ancestor).family.has(links_of(kind).family.first) && kind; }

bool parent_is(kind_id kind, kind_id parent) { return parent && facts_of(kind).parent == parent; }

kind_id kind_ref::look_up() const
{
    // A failed search is remembered as well, so an unknown name isn't searched again until the
    // kinds change.
    id_ = kind_by_name(name_);
    generation_ = current_generation;
    if (!id_ && first_time(std::string("no kind ") + name_))
        trace("No kind is named ", name_, ".");
    return id_;
}

void kind_filter::add(kind_id kind)
{
    if (!kind)
        return;
    if (count_ == limit)
        trace_error("A question names more than ", limit, " kinds.");
    kinds_[count_++] = kind;
}

// A filter without kinds matches nothing, unless it is the one for all.
bool kind_filter::has(kind_id kind) const
{
    return all_ || std::any_of(kinds_.begin(), kinds_.begin() + count_, [&](kind_id k) { return is_a(kind, k); });
}
