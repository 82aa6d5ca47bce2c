/*
 * Provides one callable constant for each readable field of an item. An `item_getter` holds a
 * pointer to the field, a guard and a default; a call finds the definition, takes the part out of
 * it and returns the field, or the default where the guard allows. An `injection_rate` is called
 * in the same way but divides a total by the duration. The constants hold no item data, so a call
 * sees the latest compilation of the item.
 */
#pragma once
// Getters for the values of item definitions, which are named as in the data:
//
//     item_ammo_get_pen("ammo_9x18_fmj")         // the field, in its own type
//
// Weapons and attachments have headers of their own beside this one.

#include "core/log.h"
#include "items/item_definitions.h"

#include <algorithm>
#include <span>
#include <type_traits>

// Says what a getter does with an id that can't have the field. Without a guard the game stops.
enum class item_guard {
    // Both an unknown id and an item without the part end the game.
    none,
    // Only covers the absence of an item. An item that exists but lacks the part still stops the
    // game.
    no_item,   // the null ids give the default
    // Needs a `guard_category` in the part, with which the category of the item is compared.
    category,  // the null ids and the items of other categories give the default
    logged,    // as `no_item`, and an item without the part gives the default and a line in the log
};

// Maps the type of a field to the type that its getter returns. Most are returned as they are.
template <typename Field> struct item_answer {
    using type = Field;
};
// The caller gets a sound that can be played: the conversion of `named_sound` takes its own asset
// or looks the name up.
template <> struct item_answer<named_sound> {
    using type = asset_id;
};
// A view into the definition instead of a copy of the list. It must not be kept across a new
// compilation of the item, which destroys the part and its list.
template <typename T> struct item_answer<std::vector<T>> {
    using type = std::span<const T>;
};

// The part and the type of the field are deduced from the member pointer, so the constants below
// need no template arguments. Defaults for keys and sprites are held as plain text and only turned
// into a key or a sprite during the call, which lets the getters be constexpr.
template <typename Part, typename Field> struct item_getter {
    using answer = typename item_answer<Field>::type;
    using fallback = std::conditional_t<std::is_same_v<Field, key> || std::is_same_v<Field, sprite_id>, const char*, answer>;

    Field Part::*field;
    item_guard guard = item_guard::none;
    // When left out, this is zero, false or an empty answer, depending on the type.
    fallback otherwise = {};

    answer operator()(item_id id) const
    {
        // Comes first, because the lookups further down stop the game for an id that is not there.
        if (guard != item_guard::none && !item_exists(id))
            return get_default();
        // The test for `guard_category` lets the template compile for parts that have none. For
        // these the guard "category" would act like `no_item`.
        if constexpr (requires { Part::guard_category; })
            if (guard == item_guard::category)
                return answer_from(item_part_of_category<Part>(id));
        // What is left needs the part: `item_part` ends the game without it. For example,
        // `item_ammo_get_pen` gives its default for a null id but stops at an armour that has no
        // ammo part.
        if (guard != item_guard::logged)
            return item_part<Part>(id).*field;
        // The one guard that reports a missing part and goes on, so a null pointer may reach
        // `answer_from`.
        const Part* const part = item_get(id).template part<Part>();
        if (!part)
            trace("Item \"", id, "\" has no .", Part::part_name, " data");
        return answer_from(part);
    }

private:
    answer answer_from(const Part* part) const { return part ? answer(part->*field) : get_default(); }
    answer get_default() const
    {
        // Without a text the answer is an empty key or sprite. The test is needed because a
        // string_view can't be made from a null pointer.
        if constexpr (std::is_same_v<fallback, const char*>)
            return otherwise ? answer(std::string_view(otherwise)) : answer();
        else
            return otherwise;
    }
};

// The data give the total effect of an injection over its whole duration. This returns the effect in one frame.
struct injection_rate {
    double injector_part::*total;
    // Has no guard, so the id must belong to an item with an injector part.
    double operator()(item_id id) const
    {
        const injector_part& injector = item_part<injector_part>(id);
        // A total of 300 over a duration of 600 gives 0.5 a frame. A duration below 1 counts as 1,
        // which avoids a division by zero and gives the whole total in one frame.
        return injector.*total / std::max(injector.duration, 1.0);
    }
};

// These need no guard against a missing part, since every definition has a basic one. Only an
// unknown id stops the game.
inline constexpr item_getter item_get_description{&basic_part::description};
inline constexpr item_getter item_get_value{&basic_part::value};
inline constexpr item_getter item_get_stack_max{&basic_part::stack_max};
inline constexpr item_getter item_get_scrap{&basic_part::scrap};
inline constexpr item_getter item_get_quest_item{&basic_part::quest_item};
inline constexpr item_getter item_get_can_be_sold{&basic_part::can_be_sold};

// The default is a word, not an empty key, because a weapon without a calibre has an empty one and
// the two would compare as equal.
inline constexpr item_getter item_ammo_get_caliber{&ammo_part::caliber, item_guard::category, "not_ammo"};
// With the null ids these give their defaults, so a caller may pass the ammunition of a weapon
// that has none.
inline constexpr item_getter item_ammo_get_damage{&ammo_part::damage, item_guard::no_item};
inline constexpr item_getter item_ammo_get_pen{&ammo_part::pen, item_guard::no_item};
// Differs from its neighbours: an item without an ammo part is logged here and gives 0.
inline constexpr item_getter item_ammo_get_acc{&ammo_part::acc, item_guard::logged};
inline constexpr item_getter item_ammo_get_recoil{&ammo_part::recoil, item_guard::no_item};
inline constexpr item_getter item_ammo_get_dur{&ammo_part::dur, item_guard::no_item};
inline constexpr item_getter item_ammo_get_number{&ammo_part::number, item_guard::no_item};
inline constexpr item_getter item_ammo_get_eff_range{&ammo_part::eff_range, item_guard::no_item};
inline constexpr item_getter item_ammo_get_shell{&ammo_part::shell, item_guard::no_item};

// Callers may pass whatever is worn, even nothing; all but armour gives the default.
inline constexpr item_getter item_armor_get_class{&armor_part::armor_class, item_guard::category};
inline constexpr item_getter item_armor_get_firearm{&armor_part::firearm, item_guard::category};
inline constexpr item_getter item_armor_get_pierce{&armor_part::pierce, item_guard::category};
inline constexpr item_getter item_armor_get_anomaly{&armor_part::anomaly, item_guard::category};
inline constexpr item_getter item_armor_get_radiation{&armor_part::radiation, item_guard::category};
inline constexpr item_getter item_armor_get_dur_damage{&armor_part::dur_damage, item_guard::category};
// The three sprites have names as defaults, so a figure without armour still has something to
// show.
inline constexpr item_getter item_armor_get_s_idle{&armor_part::s_idle, item_guard::category, "s_pg1_idle"};
inline constexpr item_getter item_armor_get_s_run{&armor_part::s_run, item_guard::category, "s_pg1_run"};
inline constexpr item_getter item_armor_get_s_dead{&armor_part::s_dead, item_guard::category, "s_pg1_dead"};

// A null id stands for no backpack and changes nothing, as the numbers are 0. Any other id must
// have a backpack part.
inline constexpr item_getter item_backpack_get_weight{&backpack_part::weight, item_guard::no_item};
inline constexpr item_getter item_backpack_get_ergonomic{&backpack_part::ergonomic, item_guard::no_item};
inline constexpr item_getter item_backpack_get_movement_speed{&backpack_part::movement_speed, item_guard::no_item};
inline constexpr item_getter item_backpack_get_tier{&backpack_part::tier, item_guard::no_item};
// The same sprite that the compiler puts in for one it can't find.
inline constexpr item_getter item_backpack_get_sprite{&backpack_part::sprite_game, item_guard::no_item, "s_vuoto"};

inline constexpr item_getter item_base_upgrade_get_id{&base_upgrade_part::id};
inline constexpr item_getter item_base_upgrade_get_lvl_req{&base_upgrade_part::lvl_req};
inline constexpr item_getter item_cassette_get_radio_track_id{&cassette_part::radio_track_id};
// Gives the key "no_item" for a null id and for an item that is no container; the second is also
// logged.
inline constexpr item_getter item_container_get_item_id{&container_part::item_id, item_guard::logged, "no_item"};
inline constexpr item_getter item_document_get_reputation{&document_part::reputation};
inline constexpr item_getter item_get_key_single_use{&key_part::single_use};

inline constexpr item_getter item_consumable_get_energy{&consumable_part::energy};
inline constexpr item_getter item_consumable_get_thirst{&consumable_part::thirst};
inline constexpr item_getter item_consumable_get_fatigue{&consumable_part::fatigue};
inline constexpr item_getter item_consumable_get_radiation{&consumable_part::radiation};
inline constexpr item_getter item_consumable_get_animation{&consumable_part::animation};
// Works for medicine and grenades as well: the compiler gives them a consumable part even if their
// data have none.
inline constexpr item_getter item_consumable_get_sound{&consumable_part::sound};

inline constexpr item_getter item_grenade_get_animation{&grenade_part::animation, item_guard::category};
inline constexpr item_getter item_grenade_get_throw_min{&grenade_part::throw_min, item_guard::category};
// Compiled grenades have at least 1 here, but the default for any other item is 0, so check the
// item before dividing by it.
inline constexpr item_getter item_grenade_get_throw_max{&grenade_part::throw_max, item_guard::category};
inline constexpr item_getter item_grenade_get_throw_type{&grenade_part::throw_type, item_guard::category};
inline constexpr item_getter item_grenade_get_fuse_time{&grenade_part::fuse_time, item_guard::category};
inline constexpr item_getter item_grenade_get_detonation_type{&grenade_part::detonation_type, item_guard::category};
inline constexpr item_getter item_grenade_get_detonation_duration{&grenade_part::detonation_duration, item_guard::category};
inline constexpr item_getter item_grenade_get_damage_max{&grenade_part::damage_max, item_guard::category};
inline constexpr item_getter item_grenade_get_damage_min{&grenade_part::damage_min, item_guard::category};
inline constexpr item_getter item_grenade_get_radius_max_damage{&grenade_part::radius_max_damage, item_guard::category};
inline constexpr item_getter item_grenade_get_radius_min_damage{&grenade_part::radius_min_damage, item_guard::category};

// The headset getters have no guard, so the caller has to know that there is a headset before it
// asks.
inline constexpr item_getter item_headset_get_type{&headset_part::type};
inline constexpr item_getter item_headset_get_light_id{&headset_part::light_id};
inline constexpr item_getter item_headset_get_red{&headset_part::red};
inline constexpr item_getter item_headset_get_green{&headset_part::green};
inline constexpr item_getter item_headset_get_blue{&headset_part::blue};
inline constexpr item_getter item_headset_get_brightness{&headset_part::brightness};
inline constexpr item_getter item_headset_get_contrast{&headset_part::contrast};
inline constexpr item_getter item_headset_get_gamma{&headset_part::gamma};
inline constexpr item_getter item_headset_get_grain{&headset_part::grain};

// The values down to thirst are returned as the data give them, not divided by the duration.
inline constexpr item_getter item_inj_get_duration{&injector_part::duration};
inline constexpr item_getter item_inj_get_max_hp{&injector_part::max_hp};
inline constexpr item_getter item_inj_get_stamina_max{&injector_part::stamina_max};
inline constexpr item_getter item_inj_get_rad_def{&injector_part::rad_def};
inline constexpr item_getter item_inj_get_bleed_immune{&injector_part::bleed_immune};
inline constexpr item_getter item_inj_get_max_weight{&injector_part::max_weight};
inline constexpr item_getter item_inj_get_hunger{&injector_part::hunger};
inline constexpr item_getter item_inj_get_thirst{&injector_part::thirst};
// From here on the answers are for one frame. Adding them up over the duration gives the total in
// the data.
inline constexpr injection_rate item_inj_get_hp_regen{&injector_part::hp_regen};
inline constexpr injection_rate item_inj_get_stamina_regen{&injector_part::stamina_regen};
inline constexpr injection_rate item_inj_get_rad_regen{&injector_part::rad_regen};
inline constexpr injection_rate item_inj_get_hunger_regen{&injector_part::hunger_regen};
inline constexpr injection_rate item_inj_get_thirst_regen{&injector_part::thirst_regen};
inline constexpr injection_rate item_inj_get_bleed_rec{&injector_part::bleed_rec};

inline constexpr item_getter item_med_get_hp{&medicine_part::hp};
inline constexpr item_getter item_med_get_radiation{&medicine_part::radiation};
inline constexpr item_getter item_med_get_wound{&medicine_part::wound};
inline constexpr item_getter item_med_get_bleed{&medicine_part::bleed};
inline constexpr item_getter item_med_get_duration{&medicine_part::duration};
inline constexpr item_getter item_med_get_can_move{&medicine_part::can_move};
// Lies between 0 and 10, as the compiler limits it.
inline constexpr item_getter item_med_get_speed_multiplier{&medicine_part::speed_multiplier};
inline constexpr item_getter item_med_get_animation{&medicine_part::animation};

// The labels of the data are already replaced by their numbers, so the three conditions can be
// compared at once.
inline constexpr item_getter item_repair_get_condition_min{&repair_part::condition_min};
inline constexpr item_getter item_repair_get_condition_max{&repair_part::condition_max};
inline constexpr item_getter item_repair_get_condition_gain{&repair_part::condition_gain};
inline constexpr item_getter item_repair_get_caliber_array{&repair_part::caliber};
// The data may leave this out without a line in the log; the answer is then the default of the
// part.
inline constexpr item_getter item_repair_get_armor_class{&repair_part::armor_class};
