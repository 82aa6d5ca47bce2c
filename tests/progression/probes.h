/*
 * Stages short scenes on a firing lane and reduces each to one double, so that two plays can be
 * compared. A scene arms or dresses the player, sets up walls, targets or containers, feeds input,
 * lets frames pass and then returns a distance, a number of frames, an amount of damage or a
 * member of the player. Larger probes are put together from smaller ones and often call them only
 * for the state they leave. They do not tidy up: keys may stay held and targets may stay standing,
 * so the caller has to release the input and begin the lane anew before each probe.
 */
#pragma once
// Small pieces of play, each of which ends in one number that a skill should change.

#include "../combat/firing_lane.h"
#include "combat/bullets/glance.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/scope.h"
#include "combat/weapons/trigger.h"
#include "combat/weapons/weapon_lights.h"
#include "crafting/crafting.h"
#include "crafting/crafting_modes.h"
#include "engine/graphics/recording.h"
#include "environment/hazards/anomalies.h"
#include "environment/light/fog_of_war.h"
#include "environment/light/light_controller.h"
#include "inventory/carry_weight.h"
#include "inventory/containers/chest_types.h"
#include "inventory/containers/container.h"
#include "inventory/containers/loot_generation.h"
#include "inventory/inventory.h"
#include "inventory/prices.h"
#include "inventory/scrapping.h"
#include "inventory/traders/trader_money.h"
#include "inventory/traders/trader_stock.h"
#include "items/armed_weapon.h"
#include "items/item_definitions.h"
#include "items/item_getters.h"
#include "items/loot_accessors.h"
#include "items/weapons.h"
#include "npc/actors/bites.h"
#include "player/equipment.h"
#include "player/input/key_bindings.h"
#include "player/item_use.h"
#include "player/line_of_sight.h"
#include "player/loadout.h"
#include "world/gamedata.h"
#include "world/kind_register.h"

namespace probe {

using lane = firing_lane;

// After the push it refreshes the loaded items and the weight, so that a probe can use the item or
// feel its load at once.
inline loot carry(item_id item, double quantity = 1, key where = placement::grid)
{
    const loot stack = class_loot(item, quantity, 0, 0, 0, where);
    inventory_get_items()->push(stack.data());
    player_init_load_items();
    inventory_check_weight();
    return stack;
}

// Arms the first slot and lets two frames pass, so callers can read figures such as now_damage
// straight afterwards.
inline loot take(lane& in, item_id weapon, item_id ammo = no_item)
{
    const loot gun = arm_player(weapon, 1, ammo);
    in.step(2);
    return gun;
}

// Moving

inline double walked(lane& in, bool running = false, int frames = 20)
{
    // Measures along x only, the way that D leads. Shift is set either way, so an earlier run
    // cannot turn a walk into a run.
    const double from = in.self().x();
    feed_key(keys::shift, running);
    in.hold('D', frames);
    return in.self().x() - from;
}
inline double walk(lane& in) { return walked(in); }
inline double run(lane& in) { return walked(in, true); }

inline double stamina_spent(lane& in)
{
    // Starting from a fixed 50 keeps the result apart from gifts that change the maximum.
    in.self().stamina = 50;
    walked(in, true, 60);
    return 50 - in.self().stamina;
}

inline double stamina_spent_in_armour(lane& in)
{
    dress_player("armor_killa");
    return stamina_spent(in);
}

inline double run_while_aiming(lane& in)
{
    take(in, "akm");
    // The button stays down while run adds shift, so the player tries to do both at once.
    feed_button(buttons::right, true);
    return run(in);
}

inline double walk_after_rest(lane& in)
{
    take(in, "akm");
    // The player stands still for 70 frames first, since the bonus under test has to be earned by
    // resting.
    in.step(70);
    return walk(in);
}

inline double walk_overloaded(lane& in)
{
    carry("armor_killa", 20);
    return walk(in);
}

inline double fatigue_of_walking(lane& in)
{
    carry("armor_killa");
    const double before = in.self().fatigue;
    walk(in);
    return before - in.self().fatigue;
}

inline double bitten_and_walk(lane& in)
{
    instance& ghoul = create(kind_by_name("enemy_ghoul"), in.self().position());
    in.until([&] { return in.self().hit; }, 600);
    // The ghoul goes before the walk is measured, so that it can neither block the player nor bite
    // again.
    destroy(ghoul, farewell::quiet);
    return walk(in);
}

// The shooter is made for one shot and removed once the bullet has landed, so probes may call this
// many times without enemies piling up.
inline void get_shot(lane& in, double damage)
{
    npc& enemy = put_target(in.self().position() + point{0, 40});
    enemy.faction = factions::bandits;
    shoot_at(enemy, in.self(), damage);
    in.bullets_land();
    destroy(enemy, farewell::quiet);
}

inline double walk_nearly_dead(lane& in)
{
    in.self().hp = 20;
    // Health is lowered before the shot, so the hit finds the player nearly dead already. The
    // damage is kept tiny so that he lives to walk.
    get_shot(in, 1);
    return walk(in);
}

// Changing weapons and reloading

inline double switch_frames(lane& in)
{
    take(in, "makarov");
    // The rifle goes into the second slot and is the gun being drawn, because the skills tested
    // are placed on rifles.
    arm_player("akm", 2);
    in.press('2');
    return in.frames_until([&] { return !in.self().switching_weapon; });
}

inline double walk_after_switch(lane& in)
{
    // Called for its effect: the walk begins in the frame in which the switch ends.
    switch_frames(in);
    return walk(in);
}

inline double damage_after_switch(lane& in)
{
    switch_frames(in);
    in.step(2);
    return in.self().now_damage;
}

inline double reloaded_in(lane& in, item_id weapon, bool pressing_again = false)
{
    const loot gun = take(in, weapon);
    // A first press of R needs only an empty gun. The hurried reload keeps 5 rounds in it and
    // presses R a second time while the first reload is running.
    gun.set_ammo_quantity(pressing_again ? 5 : 0);
    carry(gun.ammo_id(), 30);
    in.press('R');
    if (pressing_again)
        in.press('R');
    return in.frames_until([&] { return !in.self().reloading; });
}
inline double reload_frames(lane& in) { return reloaded_in(in, "akm"); }
inline double hurried_reload_frames(lane& in) { return reloaded_in(in, "akm", true); }
inline double double_barrel_frames(lane& in) { return reloaded_in(in, "toz34"); }

// Shooting

inline double damage(lane& in)
{
    take(in, "akm");
    return in.self().now_damage;
}

inline double damage_in_a_burst(lane& in)
{
    take(in, "akm");
    in.trigger(true);
    // Long enough for several shots, so the damage read belongs to a later bullet than the first.
    in.step(70);
    return in.self().now_damage;
}

inline double shots_of_a_magazine(lane& in, item_id weapon)
{
    take(in, weapon);
    in.trigger(true);
    // The trigger stays down for 300 frames and the probe carries no spare ammunition, so more
    // shots than in the baseline mean rounds that cost nothing.
    in.step(300);
    return in.shots();
}

inline double wear_by_a_shot(lane& in)
{
    const loot gun = take(in, "akm");
    in.tap_trigger();
    // Counts on a new gun having a durability of 100, as armour_wear does for armour.
    return 100 - gun.durability();
}

// The way of clearing the jam is a template argument, so each way gives a probe of its own. The
// key is looked up through the current bindings. Rounds in the gun and in the bag make a reload
// possible, and the timer is read as soon as the jam is gone.
template <input_action ClearedBy> double frames_safe_after_jam(lane& in)
{
    const loot gun = take(in, "akm");
    gun.set_jammed(true);
    gun.set_ammo_quantity(5);
    carry(gun.ammo_id(), 30);
    in.press(kb_now(ClearedBy));
    in.until([&] { return !gun.jammed(); });
    return in.self().nojamthanks_timer;
}

// With the default hp the target survives the 40 damage and can be examined afterwards. Callers
// that pass 10 want a kill and do not use the returned reference.
inline npc& hit_target(lane& in, double hp = target_hp)
{
    take(in, "akm");
    npc& target = put_target(in.ahead(100));
    target.hp = hp;
    shoot_at(in.self(), target, 40);
    in.bullets_land();
    return target;
}
inline double damage_to_unaware(lane& in) { return damage_taken(hit_target(in)); }

inline double pace_of_victim(lane& in)
{
    const npc& target = hit_target(in);
    in.step();
    return target.current_move_speed_multiplier;
}

inline double reload_frames_after_kill(lane& in)
{
    hit_target(in, 10);
    return reload_frames(in);
}

inline double damage_behind_a_kill(lane& in)
{
    // Stands 40 further along the same line and is put there before the shot, so only a bullet
    // that goes on through the killed target can reach it.
    const npc& behind = put_target(in.ahead(140) + point{0, 1});
    hit_target(in, 10);
    return damage_taken(behind);
}

inline double frames_seen_after_hit(lane& in)
{
    const npc& target = hit_target(in);
    in.step(20);
    // A wall at 40 cuts the view of the target at 100. The frames until it has faded tell how long
    // the hit keeps it visible.
    create(family::solid, in.ahead(40) - point{0, 48}).set_scale(1, 6);
    return in.frames_until([&] { return target.alpha <= 0; });
}

inline double frames_seen_in_passing(lane& in)
{
    const auto put_wall = [&]() -> instance& {
        instance& wall = create(family::solid, in.ahead(40) - point{0, 48});
        wall.set_scale(1, 6);
        return wall;
    };
    // The first wall hides the target from the start. Taking it away for 20 frames gives a short
    // glimpse, and the second wall starts the count of how long that lasts.
    instance& first = put_wall();
    const npc& passer = put_target(in.ahead(100));
    in.step(60);
    destroy(first, farewell::quiet);
    in.step(20);
    put_wall();
    return in.frames_until([&] { return passer.alpha <= 0; });
}

// The best of some shots by the trigger, after the aim has rested on the target. Its share is that of the armour's pass chance.
inline double damage_through_armour(lane& in)
{
    const loot gun = take(in, "akm");
    npc& target = put_target(in.ahead(100), "armor_loner_3");
    double best = 0;
    for (int shot = 0; shot < 8; ++shot) {
        // Target, armour and gun are made whole before each shot, so wear from one does not change
        // the next and the best is taken among equal chances.
        target.hp = target_hp;
        target.armor_dur = 100;
        gun.set_durability(100);
        for (int frame = 0; frame < 60; ++frame)
            in.aim_at(target.position());
        in.step(50);
        in.tap_trigger();
        in.bullets_land();
        best = std::max(best, damage_taken(target));
    }
    return best;
}

// Aiming

inline double sway_left(lane& in, item_id weapon)
{
    take(in, weapon);
    in.aim_at(put_target(in.ahead(100)).position());
    in.step(60);
    // Set high enough that neither play should reach zero within the two frames, or the difference
    // would be cut short. A difference of 440 over two frames means 220 more recovered in each.
    in.self().recoil_from_movement = 1500;
    in.step(2);
    return in.self().recoil_from_movement;
}

inline range_curve reach_of(item_id weapon, item_id ammo)
{
    // The lookup takes the ammunition first and the weapon second, the other way round from this
    // function. Its result is dereferenced, so the pair must have a curve.
    return glance_effective_range_get_mastery(*glance_return_range_array(ammo, weapon));
}

inline double shortest_range(lane& in)
{
    const range_curve curve = reach_of("svd", take(in, "svd").ammo_id());
    // Finds the first point with full effect. The factor has to be exactly 1 somewhere on the
    // curve.
    return std::ranges::find(curve, 1.0, &range_point::factor)->distance;
}

inline double slug_range(lane& in) { return reach_of("toz34", take(in, "toz34", "ammo_12x70_slug").ammo_id()).back().distance; }

inline double range_after_watching(lane& in)
{
    const loot gun = take(in, "akm");
    in.aim_at(put_target(in.ahead(100)).position());
    // The aim rests on the target for 90 frames before the curve is read, because the longer range
    // comes from watching.
    in.step(90);
    return reach_of("akm", gun.ammo_id()).back().distance;
}

inline double angle_of_careless_aim(lane& in)
{
    const loot gun = take(in, "akm");
    return glance_angle(gun.ammo_id(), "akm", 30, 150, glance_get_mouse_dis_max(item_weapon_get_type_effective_range("akm")));
}

// Leaves the right button held, so the player goes on aiming in the probes built on this.
inline loot raise_scope(lane& in)
{
    const loot gun = take(in, "mosin");
    loot_mod_cont_set(*gun.mods(), key("scope"), "mod_scope_pu");
    feed_button(buttons::right, true);
    in.step(3);
    return gun;
}

inline double frames_to_open_scope(lane& in)
{
    raise_scope(in);
    // Counts from after the three frames of raise_scope. A scope that is open by then gives 0,
    // which is what the row "marksman awareness" expects.
    return in.frames_until([] { return scope_view()->animation_pos == 1; });
}

inline double scoped_damage(lane& in)
{
    raise_scope(in);
    return in.self().now_damage;
}

inline double scope_lag(lane& in)
{
    raise_scope(in);
    in.step(100);
    // Once the scope has had 100 frames to open, it is pushed 50 away from the aim point. What
    // remains after ten frames is its lag.
    scope_view()->set_position(aim_point() + point{0, 50});
    in.step(10);
    return distance(scope_view()->position(), aim_point());
}

inline double scope_lag_after_hit(lane& in)
{
    take(in, "mosin");
    shoot_at(in.self(), put_target(in.ahead(100)), 40);
    in.bullets_land();
    return scope_lag(in);
}

inline double aims_while_reloading(lane& in)
{
    const loot gun = raise_scope(in);
    gun.set_ammo_quantity(0);
    carry(gun.ammo_id(), 5);
    in.press('R');
    // Gives 1 or 0, so plus(1) holds only if aiming ends in the play without the skill and lasts
    // in the one with it.
    return in.self().reloading && in.self().aiming;
}

// The body

inline double health_after_fatal_shot(lane& in)
{
    get_shot(in, 10000);
    // Cut off at zero, so that a death counts as 0 however large the damage was, and the perk's 30
    // shows as exactly 30.
    return std::max(0.0, player_get_local_hp());
}

inline double armour_wear(lane& in)
{
    const loot armour = dress_player("armor_killa");
    get_shot(in, 20);
    return 100 - armour.durability();
}

inline double anomaly_harm(lane& in)
{
    dress_player("armor_loner_1");
    const double before = in.self().hp;
    anomaly_damage(20);
    return before - in.self().hp;
}

inline double bleeding_hits(lane& in)
{
    int bled = 0;
    // A single hit either bleeds or does not, so 150 are counted to make a lower chance show.
    // Health, wound and bleeding are reset each time, or one bleeding hit would be counted again
    // with the next.
    for (int shot = 0; shot < 150; ++shot) {
        in.self().hp = 100;
        in.self().wound = in.self().bleed = 0;
        get_shot(in, 80);
        bled += in.self().bleed > 0;
    }
    return bled;
}

inline double medicine_frames(lane& in)
{
    in.self().hp = 50;
    player_use_item(carry("bandage"));
    // arms_holder is set for as long as the medicine is being used, so its end marks the end of
    // the treatment.
    return in.frames_until([&] { return !in.self().arms_holder; });
}

// By how much the medicine's tooltip is wrong.
inline double untold_medicine_frames(lane& in) { return medicine_frames(in) - loot_med_get_duration(class_loot("bandage", 1)); }
inline double untold_health(lane& in)
{
    in.self().hp = 10;
    const loot kit = carry("medikit_2");
    player_use_item(kit);
    in.until([&] { return !in.self().arms_holder; });
    // What was healed less what the item promises with the share gained. Rounding drops the small
    // amounts that change during the treatment, as stays allows no difference at all.
    return nearest_whole(in.self().hp - 10 - item_med_get_hp(kit.item()) * loot_get_share_gained(kit));
}

inline double energy_of_own_meal(lane& in)
{
    in.self().energy = 10;
    carry("bread_rotten", 2);
    crafting_craft(crafting_mode_get_loot_array("food").front());
    // The meal is taken from the end of the inventory, so crafting has to put its product there.
    player_use_item(loot(inventory_get_items()->items.back()));
    in.until([&] { return !in.self().arms_holder; });
    return in.self().energy - 10;
}

// By how much the workbench is wrong about the meal.
inline double untold_energy_of_own_meal(lane& in)
{
    const double eaten = energy_of_own_meal(in);
    const loot recipe = crafting_mode_get_loot_array("food").front();
    return nearest_whole(eaten - item_consumable_get_energy(recipe.item()) * loot_get_share_gained(recipe));
}

// What a vital gains in a second, from that start.
template <auto Vital, int Start> double change_of(lane& in)
{
    in.self().*Vital = Start;
    // Sixty frames are one second, so a figure per minute is divided by 60: 5 health a minute
    // becomes 0.083, and 0.2 radiation a minute becomes 0.0033.
    in.step(60);
    return in.self().*Vital - Start;
}

inline double carry_limit(lane&) { return inventory_calculate_max_weight(no_item); }

inline double carry_limit_starving(lane& in)
{
    in.self().energy = 1;
    in.step(2);
    return carry_limit(in);
}

inline double armour_weight(lane& in)
{
    dress_player("armor_killa");
    inventory_check_weight();
    return in.self().player_weight;
}

inline void blast(lane& in, point where, item_id grenade_item = "grenade_f1")
{
    // The grenade has to count as the player's own, since the perk under test concerns his
    // grenades.
    grenade_create(grenade_item, where, 90, 1, 0.01).thrown_by_player = true;
    in.until([] { return !exists(family::grenade_parent); });
}

inline double harm_by_own_grenade(lane& in)
{
    const double before = in.self().hp;
    // At 0.8 of the radius the player is well inside the blast, so the baseline is a real loss of
    // health.
    blast(in, in.ahead(item_grenade_get_radius_min_damage("grenade_f1") * 0.8));
    return before - in.self().hp;
}

inline double blinded(lane& in)
{
    blast(in, in.ahead(20), "grenade_flash");
    return exists(kind_by_name("hud_effect_flash"));
}

inline double blast_beyond_its_reach(lane& in)
{
    // The blast is 200 ahead and the target a tenth of the radius beyond its edge, so only a wider
    // reach can hurt it.
    const npc& target = put_target(in.ahead(200 + item_grenade_get_radius_min_damage("grenade_f1") * 1.1));
    blast(in, in.ahead(200));
    return damage_taken(target);
}

// Seeing

inline double view_angle(lane& in)
{
    create(kind_by_name("fog_setup"), in.self().position());
    in.step(3);
    return field_of_view().angle_fow;
}

inline double view_ahead(lane& in)
{
    view_angle(in);
    int seen = 0;
    // Tests the line of sight point by point to the right. The limit of 500 ends the loop where
    // nothing blocks the view.
    while (seen < 500 && player_line_of_sight(in.self().position() + point{double(seen), 0}))
        ++seen;
    return seen;
}

inline double darkness(lane&)
{
    auto& light = *first_as<light_controller>(kind_by_name("light_controller"));
    light.darkness_now = 0.9;
    return light.darkness_seen();
}

// How wide the first sprite of that name is drawn at night.
inline double width_of_glow(lane& in, std::string_view sprite)
{
    first_as<light_controller>(kind_by_name("light_controller"))->darkness_now = 0.9;
    set_drawing(true);
    record_drawing(true);
    in.step(2);
    const auto glow = std::ranges::find(recorded(), sprite, &drawn::name);
    // A sprite that was not drawn counts as width 0, and a zero baseline then fails the row.
    const double width = glow == recorded().end() ? 0 : glow->area.width();
    record_drawing(false);
    return width;
}
inline double own_glow(lane& in) { return width_of_glow(in, "s_glow_general"); }

inline double night_vision_glow(lane& in)
{
    const auto is_goggles = [](item_id item) {
        return item_fits_category(item, "headset") && item_headset_get_type(item) == "night_vision";
    };
    // Wears the first headset of that type among all items. The category is checked before the
    // type is asked for, so other items are never treated as headsets.
    carry(*std::ranges::find_if(item_ids(), is_goggles), 1, placement::headset);
    player_action_toggle_headset();
    return width_of_glow(in, "s_glow_night_vision");
}

inline double chest_behind_wall(lane& in)
{
    create(family::solid, in.ahead(40) - point{0, 48}).set_scale(1, 6);
    const container& chest = container_create(in.ahead(100), key("safe"));
    in.step(80);
    return chest.alpha;
}

inline const npc& bystander(lane& in)
{
    const auto& person = create_as<npc>(kind_by_name("bandit_preset_rookie"), in.ahead(500));
    in.step(20);
    return person;
}

// Goods

inline double loot_of_many(lane& in, item_id only)
{
    double found = 0;
    for (int i = 0; i < 60; ++i) {
        const ref<array> contents = container_generate_contents(container_create(in.ahead(300), key("safe")));
        // With no_item each stack counts as 1, whatever its size; otherwise the quantities of that
        // one item are added up. A stack of 300 roubles gives 1 or 300.
        for (const value& v : contents->items)
            found += only == no_item ? 1 : loot(v).item() == only ? loot(v).quantity() : 0;
    }
    return found;
}

inline double search_frames(lane& in)
{
    const container& chest = container_create(in.ahead(4), key("safe"));
    in.step(5);
    const loot hidden = class_loot("bandage", 1, 0, 0, 0, placement::other_side);
    hidden.set(loot_key::seen, false);
    // Replaces the chest's own contents with one hidden item, so the search does not depend on
    // chance. The probe sees the end of it through hidden, which therefore has to share its data
    // with the stack in the chest.
    container_set_items(chest, make_ref<array>(value_list{hidden.data()}));
    in.press('F');
    return in.frames_until([&] { return hidden.seen(); });
}

inline double output_of(std::string_view kind) { return chest_get_item_count_max(key(record_of(kind_by_name(kind)))); }

inline double trader_goods(lane&)
{
    double goods = 0;
    // Adds up the stock of the first trader in the table by quantity, so larger stacks count as
    // well as more of them.
    const ref<array> stock = trader_unpack_to_loot_array(gamedata("traders").ids.front(), false, true);
    for (const value& v : stock->items)
        goods += loot(v).quantity();
    return goods;
}

inline double price_of_rifle(lane&) { return loot_get_value_sell(class_loot("akm", 1)); }
inline double scrap_of_rifle(lane&) { return scrap_get_quantity(item_get_scrap("barret_m82"), class_loot("barret_m82", 1)); }

}
