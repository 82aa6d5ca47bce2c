/*
 * Checks what changes the player's body: hunger, thirst, wounds and bleeding, things eaten,
 * applied, injected or thrown, death, and the factors from skills and base modules. Most cases put
 * an item into a quick slot, press its key, and either let the hands finish or break off with
 * fire(); then they compare the vitals and what is left in the inventory. The key '3' belongs to
 * the first quick slot and '4' to the second. The last case is plain calculation without a scene.
 */
#include "survivor.h"

#include "engine/world/camera.h"
#include "foundation/difficulty.h"
#include "game/raid/raid_result.h"
#include "game_ui/hud/speech_text.h"
#include "items/weapons.h"
#include "mods/mod_events.h"
#include "player/injectors.h"
#include "player/item_arms.h"
#include "progression/hub_base.h"
#include "progression/skill_factor_table.h"
#include "progression/skills.h"
#include "ui/layers.h"
#include "world/families.h"
#include "world/raid_tally.h"

using doctest::Approx;

TEST_CASE_FIXTURE(yard, "the body wears down at its rates, and the player says what hurts")
{
    me().energy = me().thirst = me().fatigue = 50;
    me().hp = 100;
    me().bleed = 1.5;
    me().wound = 45;
    step();
    // The wound is capped at 40 within one frame, and health is cut to what the wound leaves of
    // the maximum.
    CHECK(me().wound == 40);
    CHECK(me().hp == me().hp_max_total - 40);
    // Read after the first frame, so the health covers 359 frames of bleeding, 359 * 0.04 = 14.36,
    // while energy, thirst and fatigue cover all 360.
    const double hp = me().hp, rate = difficulty_get(difficulty::pro_hunger_thirst_rate);
    REQUIRE(speech_text_of(me()));
    CHECK(speech_text_of(me())->text_id == 38);
    step(359);  // a tenth of a minute
    CHECK(50 - me().energy == Approx(0.18 * rate));
    CHECK(50 - me().thirst == Approx(0.24 * rate));
    // Unlike hunger and thirst, tiredness doesn't depend on the difficulty's rate.
    CHECK(50 - me().fatigue == Approx(0.185));
    CHECK(hp - me().hp == Approx(359 * 0.04));

    // At 0.04 a frame this is used up in the third frame, well within the five.
    me().hp = 0.1;
    step(5);
    CHECK(me().state == player_state::dead);
    CHECK(raid_tally_now().last_damage_source == "bleed");
}

TEST_CASE_FIXTURE(yard, "a meal is eaten once or given back once")
{
    me().thirst = 30;
    in_quick_slot("water_bottle").set(loot_key::created_from_player, true);
    in_quick_slot("milk", 1, 1);
    hold('3', 1);
    press('4');  // the hands are busy from the first frame
    // The item leaves the inventory as soon as the eating begins, so breaking off has to put it
    // back.
    CHECK(inventory_get_total_of_item("water_bottle") == 0);
    CHECK(inventory_get_total_of_item("milk") == 1);
    CHECK(me().state == player_state::consumable_animation);
    CHECK(is_playing(item_consumable_get_sound("water_bottle")));
    fire();
    // The second shot finds nothing left to break off and must not give the bottle back again.
    fire();
    CHECK(me().state == player_state::move);
    CHECK_FALSE(is_playing(item_consumable_get_sound("water_bottle")));
    CHECK(me().thirst <= 30);
    CHECK(inventory_get_total_of_item("water_bottle") == 1);
    // With room in the bag the bottle lands in the grid, and it must keep its mark on the way.
    CHECK(inventory_find_loot(placement::grid).created_from_player());

    int told = 0;
    mods_listen("item_consumed", [&](auto) { ++told; });
    press('4');
    REQUIRE(finish_item());
    // The meal is over, so this shot must neither return the milk nor undo its effect.
    fire();
    CHECK(me().thirst == Approx(30 + item_consumable_get_thirst("milk")).epsilon(0.01));
    CHECK(inventory_get_total_of_item("milk") == 0);
    CHECK(told == 1);
    // The listener refers to a local variable and must be gone before the case ends.
    mods_forget_listeners();
}

TEST_CASE_FIXTURE(yard, "with a full bag a broken off meal goes back into its quick slot, not onto the ground")
{
    inventory_add_item("milk", 1);
    // Tries the larger kit first and closes the gaps with bandages, until neither fits. The found
    // milk goes in before that, as the stack the marked one must not join.
    while (inventory_check_for_space("medikit_long", 1) || inventory_check_for_space("bandage", 1))
        inventory_add_item(inventory_check_for_space("medikit_long", 1) ? "medikit_long" : "bandage", 1);
    const auto break_off = [&](item_id meal, bool cooked) {
        in_quick_slot(meal).set(loot_key::created_from_player, cooked);
        press('3');
        step(3);
        REQUIRE(me().arms_holder);
        fire();
        REQUIRE_FALSE(me().arms_holder);
        const bool is_back = player_loadout_get_item(me(), first_quick_slot_code) == meal;
        // Empties the slot again, so that the next meal starts from the same full bag.
        inventory_forget_stack(inventory_find_loot(loadout_slot(first_quick_slot_code).placement()));
        step(60);
        return is_back;
    };
    CHECK(break_off("water_bottle", false));
    CHECK(break_off("milk", true));  // it doesn't stack with the found one
}

TEST_CASE_FIXTURE(yard, "a bandage works over its time; a cancelled one is spent and stops no bleeding")
{
    const item_id bandage = "bandage_sterilizzata";
    const loot stack = in_quick_slot(bandage, 2);
    me().hp = 50;
    me().bleed = 1;
    press('3');
    // Stops a little short of half the duration, because fire() runs two frames more before the
    // health is read.
    step(int(item_med_get_duration(bandage) / 2) - 8);
    fire();
    CHECK(me().hp == Approx(50 + item_med_get_hp(bandage) / 2).epsilon(0.005));
    CHECK(me().bleed == 1);
    // Breaking off keeps the health gained so far but costs the bandage, unlike a meal, which
    // comes back.
    CHECK(stack.quantity() == 1);

    me().hp = 50;
    press('3');
    REQUIRE(finish_item());
    step();
    CHECK(me().hp == Approx(50 + item_med_get_hp(bandage)));
    CHECK(me().bleed == 0);
    // The second bandage was the last of the stack, so the slot must be empty and not hold a stack
    // of none.
    CHECK_FALSE(player_loadout_exists(me(), first_quick_slot_code));
}

TEST_CASE_FIXTURE(yard, "a grenade is thrown, or goes back into its slot")
{
    in_quick_slot("grenade_rgd5", 1, 1);
    press('4');
    step(3);
    // Three frames in, the grenade is still in the hand, so firing puts it away; on the second try
    // the throw is left to finish.
    fire();
    CHECK(player_loadout_get_item(me(), "quick slot 2") == "grenade_rgd5");
    CHECK_FALSE(exists(family::grenade_parent));
    press('4');
    REQUIRE(finish_item());
    CHECK(count(family::grenade_parent) == 1);
    CHECK(inventory_get_total_of_item("grenade_rgd5") == 0);
}

TEST_CASE_FIXTURE(yard, "an injection lasts its time, and a second one only begins it again")
{
    const auto strengthens = [](item_id id) { return item_fits_category(id, "injector") && item_inj_get_max_hp(id) > 0; };
    // Takes the first injector that raises the maximum health, whatever it is called; the item
    // data must contain one.
    const item_id injector = *std::ranges::find_if(item_ids(), strengthens);
    const double usual = me().hp_max;
    in_quick_slot(injector, 2);
    press('3');
    step(20);
    press('3');
    REQUIRE(injector_active().size() == 1);
    // 20 frames have passed since the first injection, so only a timer that began again can be
    // within 10 of the full duration.
    CHECK(injector_active()[0].timer > item_inj_get_duration(injector) - 10);
    // The bonus counts once, though two were injected.
    CHECK(me().hp_max == usual + item_inj_get_max_hp(injector));
    step(int(injector_active()[0].timer));
    CHECK(me().hp_max == usual);
}

TEST_CASE("death in the middle of anything leads to the result screen, and the body stays down")
{
    for (const int action : {int('3'), int('4'), int(keys::tab), int('J'), int('M'), int('R'), int('K')}) {
        CAPTURE(action);
        yard game;
        in_quick_slot("bandage_military");
        in_quick_slot("milk", 1, 1);
        // The pistol gets matching rounds but isn't loaded, so that R starts a reload.
        inventory_add_item(item_weapon_get_ammo(equip("makarov", placement::weapon_1).item()), 20);
        game.press(action);
        game.step(5);
        // Makes sure that the key really began something, as a reload leaves the state at move and
        // shows only in its own flag.
        REQUIRE((me().state != player_state::move || me().reloading));
        player_damage_local(1000);
        game.step(250);
        // A further hit and an attempt to set the state must neither raise the dead player nor
        // bring up a second result screen.
        player_damage_local(1);
        player_set_local_state(player_state::move);
        game.step();
        CHECK(me().state == player_state::dead);
        CHECK(me().hp < 0);
        CHECK(count(family::exit_screen) == 1);
        CHECK_FALSE(first_as<exit_screen>(family::exit_screen)->survived);
        // Whatever the key had opened must be closed, and the view back at its usual width.
        CHECK(uiDefaultOnion().layers().empty());
        CHECK(camera_view().width() == Approx(480));
    }
}

TEST_CASE("skills and modules make the factors")
{
    using skill = legacy_skill;
    const auto with = [](std::initializer_list<std::pair<skill, double>> learnt, sk factor) {
        skill_level_set levels;
        // Skills that aren't given stay at -1, which differs from level 0, itself a level that can
        // be passed in.
        levels.fill(-1);
        for (const auto& [which, level] : learnt)
            levels[int(which)] = level;
        return skill_factors_from(levels)[int(factor)];
    };
    CHECK(with({{skill::fitness, 2}, {skill::jogger, 3.9}}, sk::stamina) == 20);
    CHECK(with({{skill::cooking, 2.5}}, sk::cook_nutrition_food) == Approx(1.075));
    CHECK(with({{skill::cooking, 0}}, sk::cook_basic) == 0);
    CHECK(with({{skill::gunsmith, 2}, {skill::gear_lover, 1}}, sk::weapon_durability_loss) == Approx(0.69));

    skill_factor_set factors = default_skill_factors();
    // The bed with 0 and the gym with 3 leave the factors untouched, so the 0.7 at the end comes
    // from the med station alone.
    add_module_factors(factors, base_component::bed, 0);
    add_module_factors(factors, base_component::gym, 3);
    CHECK(factors == default_skill_factors());
    add_module_factors(factors, base_component::med_station, 3);
    CHECK(factors[int(sk::chance_bleeding)] == Approx(0.7));
}
