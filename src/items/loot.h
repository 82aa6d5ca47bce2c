#pragma once
// One stack of one item, wherever it lies: a plain record that lists, screens, saves and mods share by reference. `loot` is a
// view of it; copying the view copies no stack.
//
//     loot stack = class_loot("bandage", 3);
//     stacks->push(stack.data());
//     stack.set_quantity(2);                     // seen by every holder of the record

#include "items/item_id.h"

#include <optional>

// Names of the members, as saves have them.
namespace loot_key {
inline const key item("item"), quantity("quantity"), durability("durability");
inline const key x("x"), y("y"), rotation("rotation"), placement("placement");
inline const key ammo_id("ammo_id"), ammo_quantity("ammo_quantity"), weapon_fire_mode("weapon_fire_mode"), jammed("jammed");
inline const key mods("mods"), container_amount("container_amount"), seen("seen"), created_from_player("created_from_player");
inline const key min_level("min_level"), page("page");
}

class loot {
public:
    loot() = default;  // no stack: reads give the defaults, `data` is empty
    loot(ref<record> stack) : stack_(std::move(stack)) {}
    explicit loot(const value& stack) : stack_(stack.as_record()) {}

    explicit operator bool() const { return bool(stack_); }
    const ref<record>& data() const { return stack_; }
    friend bool operator==(const loot& a, const loot& b) = default;  // the same stack, not an equal one

    item_id item() const
    {
        const value* id = find(loot_key::item);
        return id && id->is_text() ? item_id(*id) : no_item;
    }
    double quantity() const { return number(loot_key::quantity); }
    double durability() const { return number(loot_key::durability, 100); }
    key placement() const { return text(loot_key::placement); }  // empty when it lies nowhere
    double x() const { return number(loot_key::x); }             // px of the inventory sprite, 16 a cell
    double y() const { return number(loot_key::y); }
    double rotation() const { return number(loot_key::rotation); }  // 0 or 90
    bool seen() const { return flag(loot_key::seen, true); }
    bool created_from_player() const { return flag(loot_key::created_from_player); }
    double container_amount() const { return number(loot_key::container_amount); }

    key ammo_id() const { return text(loot_key::ammo_id); }
    double ammo_quantity() const { return number(loot_key::ammo_quantity); }
    key weapon_fire_mode() const { return text(loot_key::weapon_fire_mode); }
    bool jammed() const { return flag(loot_key::jammed); }
    ref<record> mods() const
    {
        const value* found = find(loot_key::mods);
        return ref<record>(found ? found->as_record() : nullptr);
    }

    void set(key name, value content) const { stack_->set(name, std::move(content)); }
    void set_quantity(double quantity) const { set(loot_key::quantity, quantity); }
    void set_durability(double durability) const { set(loot_key::durability, durability); }
    void set_placement(key placement) const { set(loot_key::placement, value_of(placement)); }
    void set_ammo_quantity(double rounds) const { set(loot_key::ammo_quantity, rounds); }
    void set_jammed(bool jammed) const { set(loot_key::jammed, jammed); }
    void move_to(double x, double y, double rotation) const;

private:
    const value* find(key name) const { return stack_ ? std::as_const(*stack_).find(name) : nullptr; }
    double number(key name, double otherwise = 0) const
    {
        const value* v = find(name);
        return v ? v->number(otherwise) : otherwise;
    }
    bool flag(key name, bool otherwise = false) const
    {
        const value* v = find(name);
        return v ? v->boolean(otherwise) : otherwise;
    }
    key text(key name) const
    {
        const value* v = find(name);
        return v ? item_id(*v) : key();
    }

    ref<record> stack_;
};

// A new stack. Weapons come empty and with their usual attachments, containers without content.
loot class_loot(item_id item = no_item, double quantity = 0, double x = 0, double y = 0, double rotation = 0, key placement = {},
    double durability = 100);

struct weapon_load {
    std::optional<value> ammo_id = {}, ammo_quantity = {};  // anything but a text and a number is fatal
    key fire_mode = {};
    ref<record> mods = {};  // belongs to the stack from here on
    bool jammed = false;
};
void loot_add_weapon_data(const loot& stack, const weapon_load& load = {});  // empty members get the weapon's usual values
void loot_set_from_chest(const loot& stack, bool seen = false, double durability = 100, bool created_from_player = false);

// True when units of that item may join the stack. Food that the player cooked is kept apart from food that was found.
bool loot_stacks_with(const loot& stack, item_id item, bool cooked);
bool loot_stacks_with(const loot& stack, const loot& other);

void loot_clear(const loot& stack);      // the stack stays in its list, but is empty
loot loot_duplicate(const loot& stack);  // the copy shares nothing with the stack

constexpr double most_in_container = 99999;

// Takes `count` units off a stack. An empty stack leaves the inventory and its screen, unless it is a container. Returns
// whether units are left, which is always true for a container, or nothing when `count` is 0. Pass false for `fire_events` when
// the units only move to another stack.
std::optional<bool> loot_decrement(const loot& stack, double count = 1, bool fire_events = true);
std::optional<bool> loot_decrement_container_amount(const loot& stack, double count = 1);

double loot_get_worn_factor(const loot& stack);         // the factor on its weight while it is worn
bool loot_get_autoscrap(const loot& stack);             // may be scrapped without asking
double item_get_weight(item_id id, const loot& stack);  // of one unit where it lies; a container counts as full
