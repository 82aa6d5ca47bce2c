// The register of instances: ids, the lists by kind and by phase, and how instances begin and end.

#include "engine/world/instance.h"

#include "engine/space/space.h"
#include "engine/world/layers.h"
#include "engine/world/world_parts.h"

#include <algorithm>
#include <iterator>

namespace {
// An id becomes a place by subtracting `first_instance_id`. The quotient by this size picks the
// page and the remainder the slot, so place 5000 is slot 904 of page 1.
constexpr std::uint64_t page_size = 4096;

// The instances of successive ids. Ids grow for the whole run, so a page is freed once all its instances are gone.
struct id_page {
    std::array<instance*, page_size> objects{};
    // Has to equal the number of slots that aren't null, as the page is freed when it reaches 0.
    // The page's place in `pages` then stays behind as a null pointer, so that later pages keep
    // their index.
    int living = 0;
};

struct {
    std::uint64_t next_id = first_instance_id;
    std::vector<std::unique_ptr<id_page>> pages;
    // Has `kind_count() + 1` lists once it is filled. The index is `kind_id::index`, so an
    // instance is in the list of its own kind, in those of its ancestors and in the last one.
    std::vector<kind_members> members;  // by kind; the last one has everybody
    std::array<age_list, phase_lists> phases;
    std::vector<instance*> destroyed;               // freed at the end of the frame
    std::vector<std::vector<instance*>> snapshots;  // lists of walks that have ended, for the next ones to use again
} instances;

// Makes the lists on first use, so it has to run before `instances.members` is indexed anywhere.
kind_members& all_members()
{
    if (instances.members.empty())
        instances.members.resize(kind_count() + 1);
    return instances.members.back();
}

// Visits everybody's list first, which also makes sure that the lists exist, then one list for
// each index in the lineage. `enter()` and `leave()` both go this way, which keeps the counts of a
// family balanced.
template <typename Visit> void each_family(const instance& i, Visit visit)
{
    visit(all_members());
    for (const std::int32_t kind : links_of(i.kind()).lineage)
        visit(instances.members[kind]);
}

// Bit n of the result means that the instance belongs in `phases[n]`. Collisions get their bit
// from the kind's rules and not only from the handlers of its class.
std::uint32_t phases_of(const instance& i)
{
    return facts_of(i.kind()).behaviour->handlers | std::uint32_t(has_collision_rules(i.kind())) << collision_phase;
}

template <typename Visit> void each_phase_of(const instance& i, Visit visit)
{
    // Each round handles the lowest set bit and then clears it: 0b10100 gives phase 2, then phase
    // 4, then ends. The loop condition also keeps 0 from `__builtin_ctz`, which has no defined
    // result for it.
    for (std::uint32_t phases = phases_of(i); phases; phases &= phases - 1)
        visit(instances.phases[__builtin_ctz(phases)]);
}

void enter(instance& i)
{
    const std::uint64_t place = i.id().id - first_instance_id;
    // Pages are only ever appended, as ids grow.
    if (place / page_size >= instances.pages.size())
        instances.pages.resize(place / page_size + 1);
    auto& page = instances.pages[place / page_size];
    // Besides a new page, this can be one that was freed when its last instance left while new ids
    // still fall into it.
    if (!page)
        page = std::make_unique<id_page>();
    page->objects[place % page_size] = &i;
    ++page->living;

    const bool barrier = facts_of(i.kind()).barrier;
    each_family(i, [&](kind_members& family) {
        // `active` loses an instance while it sleeps, `living` keeps it until it leaves.
        for (age_list* const list : {&family.active, &family.living}) {
            list->add(i);
            list->tidy_if_grown();
        }
        ++(barrier ? family.barriers : family.others);
    });
    each_phase_of(i, [&](age_list& phase) { phase.add(i); });
}

void leave(instance& i)
{
    // The state changes first, so that whatever looks at the instance during the steps below
    // already finds it gone.
    core_of(i).state = instance_core::life::gone;
    const std::uint64_t place = i.id().id - first_instance_id;
    auto& page = instances.pages[place / page_size];
    page->objects[place % page_size] = nullptr;
    if (--page->living == 0)
        page.reset();

    const bool barrier = facts_of(i.kind()).barrier;
    each_family(i, [&](kind_members& family) {
        family.active.remove(i);
        family.living.remove(i);
        --(barrier ? family.barriers : family.others);
    });
    // The phase lists aren't searched for this instance. Its pointer may stay in them until their
    // next `members()`, which is why `free_destroyed()` calls that for every phase before it
    // deletes anything.
    each_phase_of(i, [&](age_list& phase) { phase.forget_sleepers(); });
    leave_space(i);
    // From here on the id finds nothing, but references and running walks can still touch the
    // object until `free_destroyed()`.
    instances.destroyed.push_back(&i);
}

// Shared by all ways to create. Id, kind and place are set before the instance enters any list, as
// `enter()` reads them, and the given fields before `on_create()`, so that the handler sees them.
// The handler may already end the instance. The returned reference then still points to memory,
// but its id finds nothing.
instance& make(kind_id kind, point place, const ref<record>& fields, double depth, int layer)
{
    if (!kind)
        trace_error("An instance of no kind was asked for at ", place.x, ", ", place.y, ".");
    const kind_facts& facts = facts_of(kind);
    // The register owns the object from here on, through plain pointers; `free_destroyed()`
    // deletes it.
    instance& made = *facts.behaviour->make().release();
    instance_core& core = core_of(made);
    core.id = {instances.next_id++};
    core.kind = kind;
    // With both equal, a new instance doesn't appear to have moved.
    core.place = core.previous = place;
    core.sprite = facts.sprite;
    core.mask = facts.mask;
    core.layer = layer;
    made.depth = depth;
    made.visible = facts.visible;
    made.persistent = facts.persistent;
    enter(made);
    enter_space(made);
    join_motion(made);
    if (fields)
        for (const record::member& field : fields->members())
            set_field(made, field.name, field.content);
    made.on_create();
    return made;
}

// No kind gives an empty span, unless everybody is asked for. The span looks into the list's own
// storage, so it must not be held while instances are created, destroyed or woken.
std::span<const age_list::entry> ask(kind_id kind, who seen)
{
    if (!kind && kind != everybody)
        return {};
    kind_members& family = members_of(kind);
    return seen == who::active ? family.active.members() : family.living.members();
}

// Runs the last handlers of an instance and removes it, also when one of them throws. Its memory is
// freed at the end of the frame.
void end(instance& i, farewell how)
{
    // Makes `destroy()` and `clean_up_instances()` pass over an instance whose handlers are
    // running, which would otherwise end it a second time.
    core_of(i).ending = true;
    // Its destructor calls `leave()` after the handlers, so during them the instance can still be
    // found by its id and is still in the lists.
    struct leaving {
        instance& who;
        ~leaving() { leave(who); }
    } const afterwards{i};
    if (how == farewell::full)
        i.on_destroy();
    i.on_clean_up();
}
}

// Entries before `ordered_` are sorted by id without duplicates; the rest are late ones in any
// order. After one late entry all further ones count as late too: with 1, 2, 5 in order, adding 3
// and then 9 leaves `ordered_` at 3.
void age_list::add(instance& i)
{
    // A new instance has the highest id, so the order stays. One that wakes up may break it until `members()` sorts the list.
    const bool in_order = ordered_ == entries_.size() && (entries_.empty() || entries_.back().id < i.id().id);
    entries_.push_back({i.id().id, &i});
    ordered_ += in_order;
}

// Blanks the entry instead of erasing it, so nothing moves and the binary search still works on
// the ids. `members()` closes the holes later. Both parts are searched, as an instance that slept
// and woke can be in each.
void age_list::remove(const instance& i)
{
    // Late entries are searched one by one. Beyond this many, sorting them in first is worth it.
    // `ordered_end` has to be taken after that, as sorting changes the vector and `ordered_`.
    constexpr std::size_t many = 64;
    if (entries_.size() - ordered_ > many)
        members();
    const std::uint64_t id = i.id().id;
    const auto ordered_end = entries_.begin() + ordered_;
    const auto found =
        std::lower_bound(entries_.begin(), ordered_end, id, [](const entry& e, std::uint64_t id) { return e.id < id; });
    if (found != ordered_end && found->id == id) {
        found->object = nullptr;
        holes_ = true;
    }
    for (auto late = ordered_end; late != entries_.end(); ++late)
        if (late->id == id) {
            late->object = nullptr;
            holes_ = true;
        }
}

// Does the work that `add()`, `remove()` and falling asleep put off, and returns the entries
// sorted by id, without holes or duplicates. When nothing is pending it costs two comparisons. The
// reference is to the list itself, which later calls change.
const std::vector<age_list::entry>& age_list::members()
{
    if (stale_ || holes_) {
        const bool check = stale_;
        // A hole has no object, so that is tested first. Whether the others are active is only
        // asked after sleepers were to be forgotten.
        const auto leaves = [check](const entry& e) { return !e.object || (check && !e.object->is_active()); };
        const auto ordered_end = entries_.begin() + ordered_;
        const auto kept_end = std::remove_if(entries_.begin(), ordered_end, leaves);
        const auto late_end = std::remove_if(ordered_end, entries_.end(), leaves);
        ordered_ = kept_end - entries_.begin();
        // Moves the late entries down to the end of the ordered ones. From 1, 2, hole, 5 in order
        // and 3, hole behind them comes 1, 2, 5, 3 with `ordered_` at 3; the merge below then
        // makes it 1, 2, 3, 5.
        entries_.erase(std::move(ordered_end, late_end, kept_end), entries_.end());
        stale_ = holes_ = false;
    }
    if (ordered_ != entries_.size()) {
        const auto by_id = [](const entry& a, const entry& b) { return a.id < b.id; };
        const auto middle = entries_.begin() + ordered_;
        std::sort(middle, entries_.end(), by_id);
        std::inplace_merge(entries_.begin(), middle, entries_.end(), by_id);
        // An instance that fell asleep and woke up since the last call is listed twice.
        const auto same = [](const entry& a, const entry& b) { return a.id == b.id; };
        entries_.erase(std::unique(entries_.begin(), entries_.end(), same), entries_.end());
        ordered_ = entries_.size();
    }
    return entries_;
}

// `all_members()` is called for a real kind too, because it creates the lists that are indexed
// next. No kind gives the list of all instances.
kind_members& members_of(kind_id kind)
{
    kind_members& all = all_members();
    return kind ? instances.members[kind.index] : all;
}

age_list& phase_members(int phase) { return instances.phases[phase]; }

void kinds_have_changed()
{
    // The lists are in the order of the kinds, and the last one holds all instances. It has to move
    // behind those of the new kinds.
    std::vector<kind_members> before = std::move(instances.members);
    instances.members.clear();
    instances.members.resize(kind_count() + 1);
    // Without lists there were no instances either, so there is nothing to carry over.
    if (before.empty())
        return;
    instances.members.back() = std::move(before.back());
    before.pop_back();
    // Kinds keep their index when others are added. Going from 2 kinds to 5, lists 0 and 1 stay
    // where they were and the last one moves from 2 to 5. After all kinds are forgotten the
    // minimum is 0 and none is kept.
    std::move(before.begin(), before.begin() + std::min<std::size_t>(before.size(), kind_count()), instances.members.begin());
    renumber_space();
}

// Finds sleeping instances and those whose last handlers are running. Null means that the id was
// never given out or that `leave()` has run for it.
instance* find_instance(instance_id id)
{
    const std::uint64_t place = id.id - first_instance_id;  // smaller ids wrap to huge numbers
    if (place / page_size >= instances.pages.size())
        return nullptr;
    const auto& page = instances.pages[place / page_size];
    return page ? page->objects[place % page_size] : nullptr;
}

// Narrower than the opposite of `is_gone()`: a sleeping instance neither exists in this sense nor
// is gone.
bool exists(instance_id id)
{
    const instance* i = find_instance(id);
    return i && i->is_active();
}

bool is_gone(instance_id id) { return !find_instance(id); }

// Layer -1 stands for no layer.
instance& create(kind_id kind, point at, const ref<record>& fields) { return make(kind, at, fields, facts_of(kind).depth, -1); }

instance& create(kind_id kind, point at, double depth, const ref<record>& fields) { return make(kind, at, fields, depth, -1); }

instance& create_on(std::string_view layer, kind_id kind, point at, const ref<record>& fields)
{
    const int found = layer_by_name(layer);
    if (found < 0)
        trace_error("There is no layer ", layer, " for an instance of ", facts_of(kind).name, ".");
    // The depth is the layer's, not the one in the kind's facts.
    return make(kind, at, fields, layer_depth(found), found);
}

// An id that finds nothing, or an instance already ending, is passed over, so destroying twice
// does no harm.
void destroy(instance_id id, farewell how)
{
    if (instance* i = find_instance(id); i && !core_of(*i).ending)
        end(*i, how);
}

void destroy_all(kind_id kind, farewell how)
{
    // Each one goes through `destroy()`, which skips those that a handler of an earlier one has
    // ended in the meantime.
    for (instance& i : each(kind, who::asleep_too))
        destroy(i, how);
}

void set_asleep(instance& i, bool asleep)
{
    instance_core& core = core_of(i);
    // A gone instance must not get back into any list, and a repeated call must not add it twice.
    if (core.state == instance_core::life::gone || (core.state == instance_core::life::asleep) == asleep)
        return;
    core.state = asleep ? instance_core::life::asleep : instance_core::life::active;
    space_sleeps(i, asleep);
    if (asleep) {
        if (core.timers)
            stop_timers_of(i);
        // Only marks the lists; the entry goes at their next `members()`. If the instance wakes
        // before that, its old entry is still there beside the new one.
        each_family(i, [](kind_members& family) { family.active.forget_sleepers(); });
        each_phase_of(i, [](age_list& phase) { phase.forget_sleepers(); });
    } else {
        if (core.timers)
            start_timers_of(i);
        each_family(i, [&](kind_members& family) {
            family.active.add(i);
            family.active.tidy_if_grown();
        });
        each_phase_of(i, [&](age_list& phase) { phase.add(i); });
        // The motion lists drop sleepers when they next run, so a woken instance has to join
        // again.
        join_motion(i);
    }
}

// The order matters: the motion and phase lists may still hold pointers to gone instances and look
// at them while tidying, so both are tidied before the first delete. The kind lists need nothing,
// as `leave()` has blanked their entries.
void free_destroyed()
{
    while (!instances.destroyed.empty()) {
        drop_gone_movers();
        for (age_list& phase : instances.phases)
            phase.members();
        for (const instance* i : std::exchange(instances.destroyed, {}))  // a destructor may end further instances
            delete i;
    }
}

// Clean-up handlers may create instances, which then have to be cleaned up too. The limit is for one
// that always creates another.
void clean_up_instances(bool persistent_too)
{
    constexpr int most_rounds = 8;
    bool any = true;
    // Ends early after a round that found nobody to end.
    for (int round = 0; any && round < most_rounds; ++round) {
        any = false;
        for (instance& i : each(everybody, who::asleep_too))
            if ((persistent_too || !i.persistent) && !core_of(i).ending) {
                end(i, farewell::quiet);
                any = true;
            }
    }
    for (kind_members& family : instances.members) {
        family.active.tidy();
        family.living.tidy();
    }
}

bool exists(kind_id kind, who seen) { return !ask(kind, seen).empty(); }
int count(kind_id kind, who seen) { return static_cast<int>(ask(kind, seen).size()); }

// Index 0 is the oldest, as the lists are sorted by id. An index outside the list gives null.
instance* nth(kind_id kind, int index, who seen)
{
    const auto members = ask(kind, seen);
    return index >= 0 && std::size_t(index) < members.size() ? members[index].object : nullptr;
}

instance* first(kind_id kind, who seen) { return nth(kind, 0, seen); }

// Compares squared distances, which gives the same order without a root: a way of 3, 4 counts as
// 25. At equal distance the older one wins. Null when nobody but `except` is there.
instance* nearest(kind_id kind, point to, const instance* except, who seen)
{
    instance* best = nullptr;
    double least = 0;
    for (const age_list::entry& member : ask(kind, seen)) {
        const point way = member.object->position() - to;
        const double squared = way.x * way.x + way.y * way.y;
        if (member.object != except && (!best || squared < least)) {
            best = member.object;
            least = squared;
        }
    }
    return best;
}

// Copies the pointers, so that the body of a loop may create and destroy instances while the lists
// change. A vector from an earlier walk comes with its capacity, and nested walks each take their
// own.
instance_walk::instance_walk(kind_id kind, who seen) : seen_(seen)
{
    if (!instances.snapshots.empty()) {
        members_ = std::move(instances.snapshots.back());
        instances.snapshots.pop_back();
    }
    for (const age_list::entry& member : ask(kind, seen))
        members_.push_back(member.object);
}

instance_walk::~instance_walk()
{
    // Clearing keeps the capacity, which is the point of handing the vector back.
    members_.clear();
    instances.snapshots.push_back(std::move(members_));
}

void set_timers(kind_id kind, int number, double frames)
{
    for (instance& i : each(kind))
        i.set_timer(number, frames);
}
