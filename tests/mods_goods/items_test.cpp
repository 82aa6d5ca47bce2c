/*
 * Runs small mod scripts against a started game and then looks for their effect in the error log,
 * the item tables, the inventory and the player. Each test builds its own modded_lane, whose init
 * script makes the items, and goes on by evaluating more script or by having the player carry,
 * wear, throw and consume them. Reading game.mods.errors() also empties it, so a check sees what
 * was reported since the previous reading, and its place among the calls matters. Many expected
 * numbers are a starting value set by the test plus the amount given in the script.
 */
#include "modded_lane.h"

#include "combat/weapons/grenade.h"
#include "combat/weapons/weapon_lights.h"
#include "environment/light/light.h"
#include "foundation/helpers.h"
#include "inventory/carry_weight.h"
#include "inventory/prices.h"
#include "inventory/using_items.h"
#include "items/item_lookups.h"
#include "items/loot_grid.h"
#include "items/weapons.h"
#include "player/injectors.h"
#include "player/item_use.h"

using doctest::Approx;

// Two kinds of misuse are told apart: calls that report and let the script continue, and calls
// that end it because the item exists but lacks the data of the setter's category.
TEST_CASE("items: misuse is reported, writes nothing, and the script goes on")
{
    // "hollow" claims the category "weapon" but is made with ItemCreate, so it has no weapon data.
    // That lets WeaponGetDamage find the item and still fail on it, which is another report than
    // the one for an unknown id.
    modded_lane game(R"(ItemCreate("hollow", "weapon") WeaponModCreate("sight", "scope"))");
    const auto tried = [](const char* what, const char* id) {
        return concat("Mod \"test\" tried to ", what, ", \"", id, "\"\n");
    };
    // clang-format off
    const std::pair<const char*, std::string> cases[] = {
        {R"(ItemCreate("bread"))", tried("create an item that already exists", "bread")},
        {R"(ItemKeyCreate("hollow"))", tried("create an item that already exists", "hollow")},
        {R"(ItemCreateAmmo("no_item"))", tried("create an item with an id that no item can have", "no_item")},
        {R"(CaliberCreate("a9x18"))", tried("create a caliber that already exists", "a9x18")},
        {R"(ItemSetWeight("x", 1))", tried("modify an item that doesn't exist", "x")},
        {R"(ItemSetSpriteIngame("x", "s_vuoto"))", tried("modify an item that does not exists", "x")},
        {R"(ItemGetName("x"))", "Item \"x\" not recognised\n"},
        {R"(WeaponGetDamage("x"))", "Item \"x\" not recognised\n"},
        {R"(WeaponGetDamage("hollow"))", "Item \"hollow\" has no .weapon data\n"},
        {R"(WeaponCopy("akm", "x"))", tried("create a weapon that already exists", "akm")},
        {R"(WeaponCopy("y", "x"))", tried("copy an item that doesn't exists", "x")},
        {R"(WeaponModCreate("sight"))", tried("create a weapon mod that already exists", "sight")},
        {R"(WeaponSetDamage("x", 1))", tried("modify a weapon that doesn't exist", "x")},
        {R"(WeaponSetWeaponModData("x", "scope"))", tried("modify a weapon mod that doesn't exist", "x")},
        {R"(WeaponSetMagazineModCapacity("x"))", tried("modify a weapon magazine that doesn't exist", "x")},
        {R"(WeaponSetMagazineModCapacity("bread"))", tried("modify a weapon mod that is not a weapon mod, must use \"WeaponModCreate()\"", "bread")},
        {R"(WeaponModLaserConfigure("x"))", tried("modify a weapon mod that doesn't exists", "x")},
        {R"(WeaponModMagazineConfigure("sight", 1, 2, 3))", tried("configure a weapon mod as a magazine that is not a magazine", "sight")},
        {R"(WeaponTypeGlanceConfigure("bow", "mouse_dis_max", 1))", tried("modify a weapon glance type that doesn't exist", "bow")},
        {R"(WeaponAddScript("akm", "jam"))", tried("add a weapon script event that doesn't exist for the item, \"akm\", the invalid event provided was", "jam")},
    };
    // clang-format on
    const unsigned revision = item_revision();
    // The comparison with undefined is part of the script, so a truthy result proves both that the
    // call gave undefined and that the script lived on to compare it. The report must match whole,
    // so a second message for the same mistake would fail too.
    for (const auto& [call, report] : cases) {
        CAPTURE(std::string(call));
        CHECK(game.mods.eval(concat(call, " == undefined")).truthy());
        CHECK(game.mods.errors() == report);
    }
    // Each of these items exists but is of the wrong category for the call, unlike the unknown ids
    // above.
    for (const char* call : {R"(ItemMedicalSetDuration("backpack9", 5))", R"(WeaponSetDamage("bread", 5))",
             R"(WeaponSetScript("bread", "weapon_fire"))", R"(WeaponModScopeConfigure("bread"))"}) {
        // The trailing 1 would be the result of the script if it got that far, so an undefined
        // result shows that the call stopped it.
        CHECK(game.mods.eval(concat(call, " 1")).is_undefined());  // these end the script
        CHECK(game.mods.errors().find("has no .") != std::string::npos);
    }
    // A write to an item would have changed the revision, so one comparison at the end covers all
    // the calls above.
    CHECK(item_revision() == revision);
}

// The setters take values as they come, even "heavy" for a weight and 0 for a stack limit. The
// first half reads them back through script, the second half asks the game's own code what it
// makes of them.
TEST_CASE("items: what is stored is read back, and the game plays with what makes sense of it")
{
    modded_lane game(R"(
        SpriteLoad("s_item_bread", "gun.png")
        ItemCreate("idol") ItemSetName("idol", "ui.stash") ItemSetWeight("idol", "heavy") ItemSetStackLimit("idol", 0)
        ItemSetPriceValue("idol", 700) ItemSetSpriteInventory("idol", "s_item_bread")
        ItemCreateAmmo("z_dart", "darts") ItemCreateAmmo("a_dart", "darts") ItemKeyCreate("pass") ItemBackpackCreate("sack")
        WeaponCreate("bare") WeaponSetScript("bare", "weapon_fire"))");
    // Each claim is one script expression that has to be truthy. Among them are getters asked
    // about a wrong type, a wrong category or undefined, which must answer quietly, because the
    // log is checked to be empty at the end.
    for (const char* claim : {R"(GameGetVersion() == "1.4.2" and ModApiGetVersion() == 3)", R"(ItemGetName("idol") == "Stash")",
             R"(ItemGetWeight("idol") == "heavy" and ItemGetStackLimit("idol") == 0)", R"(ItemSetDescription("idol", "Old"))",
             R"(ItemGetCategory("idol") == "none" and ItemGetCategory(5) == "none" and ItemGetCategory("pass") == "key")",
             R"(ItemCanBeSold("idol") and !ItemIsQuestItem("idol") and !ItemExists(undefined))", R"(CaliberExists("darts"))",
             R"(WeaponGetDamage("z_dart") == 0 and WeaponGetCaliber("bread") == undefined and !WeaponIsModdable("bread"))",
             R"(WeaponGetDamage("bare") == WeaponGetDamage("ak_74") and WeaponIsModdable("bare") == undefined)",
             R"(ItemGetName("bare") == "No Name" and WeaponGetWeaponType("bare") == "rifle")"}) {
        CAPTURE(std::string(claim));
        CHECK(game.mods.eval(claim).truthy());
    }
    CHECK(inventory_add_item("idol", 2));
    // The stored limit of 0 works as one to a stack: two idols end up as two stacks.
    CHECK(inventory_get_items()->size() == 2);
    CHECK(loot_get_value(loot(inventory_get_items()->at(0))) == 700);
    // The footprint follows from the inventory sprite given to the idol, so it is three cells wide
    // without any size being set.
    CHECK(loot_get_footprint("idol").width == 3);
    // Ammunition made without a sprite falls back to the placeholder one.
    CHECK(item_get_sprite_inv("z_dart") == sprite_id("s_item_undefined"));
    // The order is that of creation, not of the alphabet, which is why z_dart is made before
    // a_dart.
    CHECK(caliber_ammo_data(key("darts")) == std::vector{key("z_dart"), key("a_dart")});
    // New items are appended to the spawner's groups, so the mod's own comes last; a key is listed
    // under "book" and a backpack under "equipment".
    CHECK(item_debug_spawner_data().at("book").back() == "pass");
    CHECK(item_debug_spawner_data().at("equipment").back() == "sack");
    CHECK(game.mods.errors() == "");
}

TEST_CASE("items: medicine, food, injectors and kits of a mod do to the player what it set")
{
    // The injector's numbers are chosen for the loop further down: a plain effect gets its place
    // in injector_effect plus one, and a rate gets ten times that, such as 20 for the second
    // effect and 130 for the thirteenth.
    modded_lane game(R"(
        ItemMedicalCreate("salve", 20) ItemMedicalSetDuration("salve", 40) ItemMedicalSetWound("salve", 8)
        ItemMedicalSetRadiation("salve", -6) ItemMedicalSetBleed("salve", 1)
        ItemConsumableCreate("soup") ItemConsumableSetEnergy("soup", 11) ItemConsumableSetThirst("soup", 12)
        ItemConsumableSetFatigue("soup", 13) ItemConsumableSetRadiation("soup", 14)
        SpriteLoad("spoon", "gun.png", 3) ItemConsumableSetAnimation("soup", "spoon")
        ItemInjectorCreate("shot") ItemInjectorSetDuration("shot", 10) ItemInjectorSetMaxHp("shot", 1) ItemInjectorSetHpRegen("shot", 20)
        ItemInjectorSetBleedRec("shot", 30) ItemInjectorSetBleedImmune("shot", true) ItemInjectorSetStaminaMax("shot", 5)
        ItemInjectorSetStaminaRegen("shot", 60) ItemInjectorSetMaxWeight("shot", 7) ItemInjectorSetRadRegen("shot", 80)
        ItemInjectorSetRadDef("shot", 9) ItemInjectorSetHunger("shot", 10) ItemInjectorSetHungerRegen("shot", 110)
        ItemInjectorSetThirst("shot", 12) ItemInjectorSetThirstRegen("shot", 130)
        ItemArmorCreate("vest") ItemArmorSetClass("vest", 3) ItemArmorRepairCreate("patch", 0, false, false, false)
        ItemArmourRepairCreate("wrong_patch", 0, true, true, true, false) ItemWeaponRepairCreate("oil", 1, ["a762x39"]))");
    player& self = game.self();
    // The starting values lie away from both ends, so that a gain or a loss is not cut off by a
    // limit.
    self.hp = 50;
    self.wound = self.radiation_accumulata = 10;
    self.energy = self.thirst = self.fatigue = 50;
    REQUIRE(player_use_item(game.carry("salve")));
    // The arms holder exists for as long as the item is in use, so its disappearance marks the end
    // of the 40 frames that were set.
    CHECK(game.frames_until([&] { return !self.arms_holder; }) == Approx(40).epsilon(0.05));
    // Health goes from 50 to 70 by the 20 of the creator, the wound from 10 to 2 and the radiation
    // from 10 to 4. The margins leave room for what else changes these values during the use.
    CHECK(self.hp == Approx(70).epsilon(0.02));
    CHECK(self.wound == Approx(2).epsilon(0.1));
    CHECK(self.radiation_accumulata == Approx(4).epsilon(0.1));

    REQUIRE(player_use_item(game.carry("soup")));
    // Three frames at 15 a second last 0.2 seconds, at half speed 0.4, which is 24 steps at 60 a
    // second.
    CHECK(game.frames_until([&] { return !self.arms_holder; }) == 24);  // three frames at 15 a second, played at half speed
    CHECK(self.energy == Approx(61).epsilon(0.005));
    CHECK(self.thirst == Approx(62).epsilon(0.005));
    CHECK(self.fatigue == Approx(63).epsilon(0.005));
    // The soup's 14 is added to the 4 that the salve left, so this number depends on the order of
    // the two.
    CHECK(self.radiation_accumulata == Approx(18).epsilon(0.03));

    REQUIRE(player_use_item(game.carry("shot")));
    // One step lets the shot take effect before its factors are read.
    game.step();
    // Rates are stored in tenths: the 20 of the health regeneration must come out as 2, the 110 of
    // the hunger regeneration as 11. Immunity to bleeding is a flag and comes out as 1. A setter
    // that wrote to a neighbouring effect would show as a wrong number.
    for (int effect = 0; effect < int(injector_effect::count); ++effect)
        CHECK(injector_factor(injector_effect(effect))
            == (injector_effect(effect) == injector_effect::bleed_immune ? 1 : effect + 1));
    // The duration of 10 frames has then run out, and the effect must be gone from the list and
    // not merely be idle.
    game.step(10);
    CHECK(injector_active().empty());

    // Both are worn before the kits are used, since the kits are given no target and have to find
    // the vest and the rifle themselves.
    const loot vest = dress_player("vest"), rifle = arm_player("akm");
    vest.set_durability(20);
    rifle.set_durability(70);
    for (const char* kit : {"wrong_patch", "patch", "oil"})
        loot_action_use_now(game.carry(kit));
    // Only one of the two armour kits may count: 20 plus 30 gives 50. The rifle goes from 70 to 82
    // by the oil.
    CHECK(vest.durability() == 50);
    CHECK(rifle.durability() == 82);
    // A kit that does not fit the vest must not be used up by the attempt.
    CHECK(inventory_item_exists("wrong_patch"));
    CHECK(game.mods.errors() == "");
}

TEST_CASE("items: what a mod made is worn and thrown as it set")
{
    // The name "body" is loaded a second time, with two frames, after the vest has already been
    // given it. The vest must follow the name to the newer picture.
    modded_lane game(R"(
        ItemArmorCreate("vest") ItemArmorCreate("twin") SpriteLoad("body", "gun.png")
        ItemArmorSetSpriteIdle("vest", "body") SpriteLoad("body", "gun.png", 2) ItemArmorSetSpriteIdle("twin", "body")
        ItemBackpackCreate("sack") ItemBackpackSetWeight("sack", 33) ItemBackpackSetMovementSpeed("sack", 100)
        ItemHeadsetCreate("goggles") ItemHeadsetSetType("goggles", "night_vision") ItemHeadsetSetVisionValues("goggles", 0.1, 0.2)
        ItemHeadsetCreate("lamp") ItemHeadsetSetLightID("lamp", "headset_lamp_2")
        ItemGrenadeCreate("bomb") ItemGrenadeSetThrowMax("bomb", 70) ItemGrenadeSetThrowType("bomb", "GRENADE_throw_no_bounce")
        ItemGrenadeSetDamageMax("bomb", 333) ItemGrenadeSetRadiusMaxDamage("bomb", 20) ItemGrenadeSetRadiusMinDamage("bomb", 25))");
    player& self = game.self();
    dress_player("vest");
    game.step();
    CHECK(sprite_info(self.sprite()).frames == 2);  // the last registration of the name

    // The bomb flies 70 pixels at most. The near target at 75 is then 5 from the blast, inside the
    // radius of 20 for full damage; the far one at 115 is 45 away, beyond the outer radius of 25.
    const npc &near = put_target(game.ahead(75)), &far = put_target(game.ahead(115));
    REQUIRE(player_use_item(game.carry("bomb")));
    CHECK(game.until([&] { return damage_taken(near) > 0; }, 200));
    CHECK(damage_taken(near) == 333);
    CHECK(damage_taken(far) == 0);

    // Gives the way covered downwards in ten frames, so the same walk can be compared with and
    // without the pack.
    const auto walk = [&] {
        const double from = self.y();
        game.hold('S', 10);
        return self.y() - from;
    };
    const double usual = walk();
    game.carry("sack", 1, placement::backpack);
    // A movement speed of 100 is a percentage on top of the usual pace, hence twice the distance.
    CHECK(walk() == Approx(2 * usual).epsilon(0.1));
    CHECK(inventory_calculate_max_weight("sack") == inventory_calculate_max_weight(no_item) + 33);

    const loot lamp = game.carry("lamp", 1, placement::headset);
    REQUIRE(player_action_toggle_headset());
    CHECK(get_field(self.torch_holder.id(), key("light_id")) == value("headset_lamp_2"));
    // Takes the lamp out again, so that the goggles have the headset slot to themselves at the
    // next toggle.
    inventory_forget_stack(lamp);
    game.carry("goggles", 1, placement::headset);
    REQUIRE(player_action_toggle_headset());
    CHECK(night_vision());
    // Two vision values were given. The second is the green, and the gamma, which was left out,
    // reads as 1.
    CHECK(item_headset_get_green("goggles") == 0.2);
    CHECK(item_headset_get_gamma("goggles") == 1);
    CHECK(game.mods.errors() == "");
}

// The functions write the bread count they see into the price and the weight of the nail, which
// shows when each of them ran.
TEST_CASE("items: a consume function runs for the inventory's action only, and its failure spoils no meal")
{
    // The call of the unknown nothing() comes after the price is written, so the price proves that
    // the function ran up to its failure.
    modded_lane game(R"(
        ItemConsumableSetEvent("bread", function () { ItemSetPriceValue("nail", InventoryItemCount("bread")) nothing() })
        EventAssignFunction("item_consumed", function () { ItemSetWeight("nail", InventoryItemCount("bread")) }))");
    const loot bread = game.carry("bread", 3);
    REQUIRE(player_use_item(bread));
    REQUIRE(game.hands_are_free());
    // Eating through the player has taken one of the three breads, and the failing function would
    // have left a report had it run.
    CHECK(game.mods.errors() == "");
    loot_action_consume_now(bread);
    // The consume function still saw 2 breads, so it runs before the bread is taken; the
    // item_consumed function saw 1, so it runs after, in spite of the failure between them.
    CHECK(item_get_value("nail") == 2);
    CHECK(item_get_weight("nail") == 1);
    CHECK(game.mods.errors().starts_with("Mod \"test\" failed to run the \"consume\" event on item \"bread\".\n"));
}
