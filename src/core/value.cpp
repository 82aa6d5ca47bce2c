/*
 * Manages the shared objects behind values, finds record members by key, and compares, prints,
 * copies and merges values. Releasing the last reference leads to destroy(), which deletes from a
 * queue; the destructor then empties the witness that weak references look at. Interning gives a
 * spelling one permanent text, so records can compare keys by address, one by one or, above 12
 * members, through a hash index. That index holds places in the member list and has to follow its
 * changes. The witness table, the delete queue and the key table are shared by the whole program.
 */
#include "core/value.h"

#include "core/find.h"
#include "core/json.h"
#include "core/value_memory.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>
#include <new>
#include <set>
#include <unordered_map>

namespace {

// Not destroyed either, because objects held by static variables may still look up their witness
// while the program ends.
auto& witnesses()
{
    static auto& table = *new std::unordered_map<const counted*, void*>;
    return table;
}

}

// The witness leaves the table, is set to null, and loses the reference that the table held. If
// weak references are left, the last of them deletes it.
counted::~counted()
{
    if (!watched_)
        return;
    const auto found = witnesses().find(this);
    auto* w = static_cast<witness*>(found->second);
    witnesses().erase(found);
    w->object = nullptr;
    unwatch(w);
}

// The first call makes a witness with a count of 1, which stands for the table; `weak` adds its
// own on top. So the count stays above 0 while the object lives, and later calls get the same
// witness.
counted::witness* counted::watch() const
{
    void*& place = witnesses()[this];
    if (!watched_)
        place = new witness{this, 1};
    watched_ = true;
    return static_cast<witness*>(place);
}

void counted::unwatch(witness* w)
{
    if (w && --w->references == 0)
        delete w;
}

// Objects without references wait in a list to be deleted, one after the other. Scripts may nest records to any depth, so
// that deleting them by recursion could overflow the stack. The list is never destroyed, because static variables still
// release their objects when the program ends.
void counted::destroy() const noexcept
{
    static auto& falling = *new std::vector<const counted*>;
    static bool running = false;
    falling.push_back(this);
    // A delete may release further objects and come back here. The nested call just queues its
    // object for the outer loop, so the stack doesn't grow with the depth.
    if (running)
        return;
    running = true;
    while (!falling.empty()) {
        const counted* object = falling.back();
        falling.pop_back();
        delete object;
    }
    running = false;
}

namespace {

std::uint32_t hash_text(std::string_view text) { return static_cast<std::uint32_t>(std::hash<std::string_view>()(text) >> 7); }

// All keys that were ever used. They are never freed, as static variables everywhere hold them. Each hash is stored beside
// its pointer, so that a search seldom has to read the text of another key.
class intern_table {
public:
    template <typename Make> const shared_text* find_or_add(std::string_view content, Make make)
    {
        // Keeps at least half of the slots free, so that a probe ends. It has to come before
        // place(), as growing moves the slots. The first key makes 4096 slots, and the 2049th
        // makes 16384.
        if ((count_ + 1) * 2 > slots_.size())
            grow();
        const std::uint32_t hash = hash_text(content);
        slot* s = place(hash, [&](const slot& taken) { return taken.text->view() == content; });
        if (!s->text) {
            *s = {make(), hash};
            ++count_;
        }
        return s->text;
    }

    bool has(std::string_view content)
    {
        const auto same = [&](const slot& taken) { return taken.text->view() == content; };
        // An empty table has no slot to probe.
        return !slots_.empty() && place(hash_text(content), same)->text;
    }

private:
    struct slot {
        const shared_text* text = nullptr;
        std::uint32_t hash = 0;
    };

    template <typename Same> slot* place(std::uint32_t hash, Same same)
    {
        // The mask works as a remainder because the number of slots is a power of two: 4096, then
        // four times as many at each growth.
        std::size_t i = hash & (slots_.size() - 1);
        while (slots_[i].text && !(slots_[i].hash == hash && same(slots_[i])))
            i = (i + 1) & (slots_.size() - 1);
        return &slots_[i];
    }

    void grow()
    {
        // The stored hashes give the new places without reading the texts. The old keys differ
        // from each other, so the search below accepts no match and takes the first free slot.
        const auto old = std::exchange(slots_, std::vector<slot>(std::max<std::size_t>(4096, slots_.size() * 4)));
        for (const slot& s : old)
            if (s.text)
                *place(s.hash, [](const slot&) { return false; }) = s;
    }

    std::vector<slot> slots_;
    std::size_t count_ = 0;
};

intern_table& interned_texts()
{
    static auto& texts = *new intern_table;
    return texts;
}

}

bool is_known_key(std::string_view name) { return interned_texts().has(name); }

shared_text* shared_text::make(std::string_view content, std::string_view more)
{
    const std::size_t length = content.size() + more.size();
    // One block holds the object and, right behind it, its characters without a closing zero.
    // free_text has to give back the same size, which it works out from length_.
    auto* text = new (small_allocate(sizeof(shared_text) + length)) shared_text;
    text->length_ = static_cast<std::uint32_t>(length);
    char* characters = reinterpret_cast<char*>(text + 1);
    std::copy(more.begin(), more.end(), std::copy(content.begin(), content.end(), characters));
    return text;
}

const shared_text* shared_text::intern(std::string_view content)
{
    return interned_texts().find_or_add(content, [&] {
        shared_text* text = make(content);
        // An interned text is its own key. The reference it is made with belongs to the table and
        // isn't released, so the text stays.
        text->key_ = text;
        return text;
    });
}

const shared_text* shared_text::interned() const
{
    if (!key_)
        key_ = intern(view());
    return key_;
}

void shared_text::free_text(const shared_text* text) noexcept
{
    small_free(const_cast<shared_text*>(text), sizeof(shared_text) + text->length_);
}

value value::joined(std::string_view a, std::string_view b)
{
    value result;
    // make() returns a text with one reference, which the result takes over without a retain.
    result.bits_.text = shared_text::make(a, b);
    result.type_ = value_type::text;
    return result;
}

int value::whole(int otherwise) const
{
    if (!is_number() && !is_boolean())
        return otherwise;
    // Casting NaN or a number outside int is undefined, and clamp doesn't catch NaN. 3e9 gives
    // 2147483647, and -2.7 gives -2.
    if (std::isnan(bits_.number))
        return otherwise;
    constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(bits_.number, least, most));
}

value value::operator[](key name) const
{
    const record* r = as_record();
    return r ? r->get(name) : value();
}

// The type is checked first, as making a key interns the name for good.
value value::operator[](std::string_view name) const { return is_record() ? (*this)[key(name)] : value(); }

value value::at(std::size_t index) const
{
    const array* a = as_array();
    return a ? a->at(index) : value();
}

std::size_t value::size() const
{
    if (const array* a = as_array())
        return a->size();
    const record* r = as_record();
    return r ? r->size() : 0;
}

void array::set(std::size_t index, value v)
{
    if (index >= items.size())
        items.resize(index + 1);
    items[index] = std::move(v);
}

// Up to this number of members, comparing one key after the other is faster than a hash table.
constexpr std::size_t few_members = 12;

// A hash table that finds the place of a member by the address of its key. A slot holds the place + 1, or 0 when it is free.
// At most half of the slots are in use.
struct record::index {
    std::vector<std::uint32_t> slots;

    // Returns the slot of the member or the free slot where it belongs, so it serves both
    // searching and adding. The multiplication spreads the addresses, and the shift picks the
    // better mixed bits. The free half of the slots makes the probe end.
    std::uint32_t& slot(key name, const member_list& members)
    {
        const std::size_t mask = slots.size() - 1;
        std::size_t i = (reinterpret_cast<std::uintptr_t>(name.text()) * 0x9e3779b97f4a7c15u >> 32) & mask;
        while (slots[i] && members[slots[i] - 1].name != name)
            i = (i + 1) & mask;
        return slots[i];
    }
};

// Defined here because deleting index_ needs the complete type.
record::record() = default;
record::~record() = default;

record::record(std::initializer_list<std::pair<std::string_view, value>> members)
{
    members_.reserve(members.size());
    // With set(), a name that is listed twice keeps its first place and takes the last value.
    for (const auto& [name, content] : members)
        set(key(name), content);
}

int record::position(key name) const
{
    // A free slot holds 0 and so gives -1, the same as a failed search below.
    if (index_)
        return static_cast<int>(index_->slot(name, members_)) - 1;
    const auto found = std::find_if(members_.begin(), members_.end(), [&](const member& m) { return m.name == name; });
    return found == members_.end() ? -1 : static_cast<int>(found - members_.begin());
}

void record::set(key name, value v)
{
    if (value* old = find(name))
        *old = std::move(v);
    else
        append_new(name, std::move(v));
}

void record::append_new(key name, value v)
{
    const std::string_view spelling = name.view();
    if (spelling.size() == 3 && (spelling == "Get" || spelling == "Set"))
        flags_ |= accessors;
    // Comes before the indexing, which stores the new size: that is the place of this member + 1.
    members_.push_back({name, std::move(v)});
    if (members_.size() <= few_members)
        return;
    // The 13th member makes an index of 64 slots, as 52 is rounded up. It lasts up to 32 members;
    // the 33rd would need 66 and brings 256.
    if (!index_ || members_.size() * 2 > index_->slots.size())
        build_index();
    else
        index_->slot(name, members_) = members_.size();
}

void record::build_index()
{
    index_ = std::make_unique<index>();
    index_->slots.resize(std::bit_ceil(members_.size() * 4));
    for (std::size_t i = 0; i < members_.size(); ++i)
        index_->slot(members_[i].name, members_) = i + 1;
}

bool record::erase(key name)
{
    const auto place = std::find_if(members_.begin(), members_.end(), [&](const member& m) { return m.name == name; });
    if (place == members_.end())
        return false;
    const member removed = std::move(*place);  // deleted at the end of the function, when the record is consistent again
    members_.erase(place);
    // The members behind the erased one have moved down by one, so the stored places no longer
    // fit. The index is made anew, or left out when 12 or fewer remain.
    index_.reset();
    if (members_.size() > few_members)
        build_index();
    return true;
}

void record::clear()
{
    // Holds the contents until the function ends, so they are released when the record is already
    // empty.
    const auto removed = std::move(members_);
    members_.clear();
    index_.reset();
}

bool operator==(const value& a, const value& b)
{
    if (a.type() != b.type()) {
        const bool numbers = (a.is_number() || a.is_boolean()) && (b.is_number() || b.is_boolean());
        return numbers && std::abs(a.number() - b.number()) < 0.00001;
    }
    switch (a.type()) {
    case value_type::undefined: return true;
    case value_type::boolean:
    // The exact test is for infinities, whose difference is NaN and would fail the second test.
    // NaN equals nothing, not even itself.
    case value_type::number: return a.number() == b.number() || std::abs(a.number() - b.number()) < 0.00001;
    case value_type::instance: return a.instance() == b.instance();
    case value_type::asset: return a.asset() == b.asset();
    case value_type::text: return a.text() == b.text();
    case value_type::array: return a.as_array() == b.as_array();
    case value_type::record: return a.as_record() == b.as_record();
    case value_type::function: return a.as_function() == b.as_function();
    }
    return false;
}

std::string_view type_name(const value& v)
{
    switch (v.type()) {
    case value_type::undefined: return "undefined";
    case value_type::boolean: return "bool";
    case value_type::number: return "number";
    case value_type::instance: return "instance";
    case value_type::asset: return "asset";
    case value_type::text: return "string";
    case value_type::array: return "array";
    case value_type::record: return "struct";
    case value_type::function: return "function";
    }
    return "undefined";
}

void append_text(std::string& out, const value& v)
{
    switch (v.type()) {
    case value_type::text: out += v.text(); return;
    case value_type::undefined: out += "undefined"; return;
    case value_type::boolean: out += v.boolean() ? '1' : '0'; return;
    case value_type::array:
    case value_type::record: out += json_write_compact(v); return;
    case value_type::function: out += "function"; return;
    case value_type::instance: out += std::to_string(v.instance().id); return;
    case value_type::asset: out += std::to_string(v.asset().index); return;
    case value_type::number: break;
    }
    const double number = v.number();
    if (std::isnan(number)) {
        out += "NaN";
    } else if (std::isinf(number)) {
        out += number < 0 ? "-infinity" : "infinity";
    } else {
        // Enough for the largest double, which has 309 digits before the point.
        char digits[400];
        const bool whole = number == std::trunc(number);
        const double shown = number == 0 ? 0.0 : number;  // without the sign of -0
        const auto end = std::to_chars(digits, std::end(digits), shown, std::chars_format::fixed, whole ? 0 : 2);
        out.append(digits, end.ptr);
    }
}

std::string to_text(const value& v)
{
    std::string out;
    append_text(out, v);
    return out;
}

namespace {

// Copies without recursion, so the depth doesn't matter. An array or a record that has several references is copied only
// once, even when it holds itself. Others can't be met a second time, so `done_` doesn't list them.
class copier {
public:
    // For an array or a record, makes an empty one and queues it for fill(). The caller can store
    // it at once, as the contents arrive later in the same object. A record of a derived class
    // comes out as a plain record with its stored members.
    value copy(const value& v)
    {
        if (!v.is_array() && !v.is_record())
            return v;
        const counted* original = v.is_array() ? static_cast<const counted*>(v.as_array()) : v.as_record();
        const bool may_return = original->references() > 1;
        // In [r, r] the first r is copied and listed, and the second gets that same copy, so the
        // sharing is kept.
        if (may_return)
            if (const value* known = find_in(done_, original))
                return *known;
        const value made = v.is_array() ? value(make_ref<array>()) : value(make_ref<record>());
        if (may_return)
            done_.emplace(original, made);
        // The address stays valid: it is that of the caller's value or of an element in the
        // original, which copying doesn't change.
        waiting_.push_back({&v, made});
        return made;
    }

    void fill()
    {
        while (!waiting_.empty()) {
            // Moved out before the loops, because copy() adds to waiting_ and may move its
            // elements.
            const auto [original, made] = std::move(waiting_.back());
            waiting_.pop_back();
            if (const array* a = original->as_array()) {
                made.as_array()->items.reserve(a->size());
                for (const value& item : a->items)
                    made.as_array()->push(copy(item));
            } else {
                made.as_record()->reserve(original->size());
                for (const auto& member : original->as_record()->members())
                    made.as_record()->append_new(member.name, copy(member.content));
            }
        }
    }

private:
    struct pair {
        const value* original;
        value made;
    };
    std::unordered_map<const counted*, value> done_;
    std::vector<pair> waiting_;
};

}

value deep_copy(const value& v)
{
    copier c;
    const value result = c.copy(v);
    c.fill();
    return result;
}

// Merges without recursion and each pair of records only once, as records may hold themselves or nest deeper than the stack is.
void deep_merge(record& into, const record& from)
{
    std::vector<std::pair<record*, const record*>> waiting{{&into, &from}};
    std::set<std::pair<record*, const record*>> seen;
    value_list held;  // a merge may drop the last reference to a record that still waits
    while (!waiting.empty()) {
        const auto [target, source] = waiting.back();
        waiting.pop_back();
        // Merging a record into itself would change nothing. The set stops rings, which would
        // bring the same pair back without end.
        if (target == source || !seen.emplace(target, source).second)
            continue;
        for (const auto& member : source->members()) {
            const value old = target->get(member.name);
            if (old.is_record() && member.content.is_record()) {
                waiting.emplace_back(old.as_record(), member.content.as_record());
                // Both stay held until the end, so the plain pointers in `waiting` remain valid
                // and no address in `seen` can pass to a new record.
                held.insert(held.end(), {old, member.content});
            } else {
                // Copied, so that a later change inside this content in `from` doesn't show in
                // `into`. A key that `into` lacks comes here too.
                target->set(member.name, deep_copy(member.content));
            }
        }
    }
}
