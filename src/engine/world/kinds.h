#pragma once
// Kinds: the named rows that instances are made from. Hundreds of them share a handful of C++ classes.
//
//     constexpr kind_row rows[] = {
//         {.name = "npc_parent", .behaviour = class_of<npc>},
//         {.name = "npc_wolf", .parent = "npc_parent", .sprite = "s_wolf_idle"},
//     };
//     add_kinds(rows);

#include "engine/graphics/sprites.h"

#include <array>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct instance_class;  // made by class_of<T>(), see instance.h

// Kinds are numbered from 0 without gaps, in the order of their registration. As a value it is an asset.
struct kind_id {
    std::int32_t index = -1;
    explicit operator bool() const { return index >= 0; }
    operator asset_id() const { return {static_cast<std::uint32_t>(asset_category::kind), index}; }
    friend bool operator==(kind_id, kind_id) = default;
};

// What a row leaves out is taken from its parent. A kind without a parent is visible, at depth 0 and not persistent.
struct kind_row {
    std::string_view name = {};
    std::string_view parent = {};
    std::string_view sprite = {};  // "none" takes the parent's away
    std::string_view mask = {};    // a sprite; without one the kind's own sprite is the mask
    std::optional<double> depth = {};
    std::optional<bool> visible = {};
    std::optional<bool> persistent = {};  // survives room changes
    std::optional<bool> barrier = {};     // a wall: keeps answering geometry queries while asleep
    const instance_class& (*behaviour)() = nullptr;
};

// A parent has to stand before its children, in the same table or an earlier one. A name that is taken is a fatal error,
// and so is an unknown parent.
void add_kinds(std::span<const kind_row> rows);

struct kind_facts {
    std::string name;
    kind_id parent;
    sprite_id sprite, mask;  // without a mask the sprite is the mask
    double depth = 0;
    bool visible = true, persistent = false, barrier = false;
    const instance_class* behaviour = nullptr;
};
const kind_facts& facts_of(kind_id kind);  // of no kind: an empty row
int kind_count();
kind_id kind_by_name(std::string_view name);  // none when unknown: the caller reports it
kind_id kind_of_value(const value& v);        // an asset of this category or a name

// Three different questions, none a substitute for another.
inline bool is_exactly(kind_id kind, kind_id other) { return kind == other; }
bool is_a(kind_id kind, kind_id ancestor);     // the ancestor itself or a descendant
bool parent_is(kind_id kind, kind_id parent);  // its direct parent

// Names a kind in C++, and looks it up again only after kinds were added or forgotten:
//     inline constinit kind_ref solid{"solid"};
// A name that isn't registered gives "no kind" and is logged once, as tests may leave out kinds that they don't need.
class kind_ref {
public:
    constexpr explicit kind_ref(const char* name) : name_(name) {}
    operator kind_id() const { return generation_ == current_generation ? id_ : look_up(); }
    operator asset_id() const { return kind_id(*this); }
    const char* name() const { return name_; }

private:
    friend struct kind_register;
    kind_id look_up() const;
    static std::uint32_t current_generation;  // moves on when kinds are added or forgotten

    const char* name_;
    mutable kind_id id_;
    mutable std::uint32_t generation_ = 0;
};

// The kinds that a query looks for, with their descendants: one (`solid`), several (`{solid, npc_parent}`) or `all_kinds`.
class kind_filter {
public:
    struct every_kind {};
    static constexpr std::size_t limit = 8;

    constexpr explicit kind_filter(every_kind) : all_(true) {}
    kind_filter(kind_id kind) { add(kind); }
    kind_filter(const kind_ref& kind) { add(kind); }
    kind_filter(std::initializer_list<kind_id> kinds)
    {
        for (kind_id k : kinds)
            add(k);
    }
    explicit kind_filter(std::span<const kind_id> kinds)
    {
        for (kind_id k : kinds)
            add(k);
    }
    void add(kind_id kind);  // "no kind" adds nothing; more than `limit` kinds are a fatal error

    std::span<const kind_id> kinds() const { return {kinds_.data(), count_}; }
    bool all() const { return all_; }
    bool has(kind_id kind) const;

private:
    std::array<kind_id, limit> kinds_{};
    std::uint32_t count_ = 0;
    bool all_ = false;
};
inline constexpr kind_filter all_kinds{kind_filter::every_kind{}};

void forget_kinds();  // for a fresh start and for tests; no instance may be left
