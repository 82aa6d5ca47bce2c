/*
 * Checks how weapons that scripts create, copy and configure behave once they are held, fired and
 * taken apart. A case builds a modded_lane from a script or an example folder, or runs further
 * scripts in it through game.mods.eval. The cases that shoot put a gun in the player's hands with
 * arm_player, pull the trigger, and then read ammunition, bullets and sounds. The loot handle that
 * arm_player returns names that one gun, so its magazine, attachments and wear can still be read
 * after the shot. Script failures gather in game.mods.errors(), which several cases compare at
 * their end.
 */
#include "modded_lane.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/shoot.h"
#include "combat/weapons/weapon_lights.h"
#include "crafting/recipes.h"
#include "engine/graphics/images.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/item_lookups.h"
#include "items/loot_grid.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "items/weapons.h"

using doctest::Approx;

TEST_CASE("weapons: a mod's weapon with a mod's attachments handles as it set")
{
    modded_lane game(R"(
        WeaponCreate("gun", "dmr", true, "dart", "darts") ItemCreateAmmo("dart", "darts", 0, 50, 0.015, "{use_weapon}", 3)
        WeaponSetDamage("gun", 20) WeaponSetRateOfFire("gun", 17) WeaponSetReloadTime("gun", 70) WeaponSetPrecision("gun", 80)
        WeaponSetErgonomics("gun", 30) WeaponSetRecoil("gun", 10) WeaponSetSounds("gun", "snd_mosin")
        WeaponModCreate("drum", "magazine") WeaponModMagazineConfigure("drum", -5, 77, 12)
        WeaponModCreate("rail", "handguard", 1, 4, 0, 2, 0, false, ["gun"], [["att_2", 3, 4]])
        WeaponModCreate("dot", "laser") WeaponModLaserConfigure("dot", [255, 0, 0])
        WeaponModCreate("can", "silencer") WeaponModSilencerConfigure("can", "snd_sil_45_1")
        WeaponModCreate("glass", "scope") SpriteLoad("reticle", "gun.png") WeaponModScopeConfigure("glass", true, 1, 2, 3, "reticle")
        WeaponSetWeaponModData("gun", "magazine", "drum") WeaponSetWeaponModData("gun", "handguard", "rail", false, 20, 10)
        WeaponSetWeaponModData("gun", "brake", "no_item", false) WeaponSetWeaponModData("gun", "scope", "glass", false)
        WeaponTypeGlanceConfigure("dmr", "eff_range", [[0, 1], [100, 0]]))");
    player& self = game.self();
    const loot gun = arm_player("gun");
    game.step(2);
    CHECK(gun.ammo_quantity() == 77);
    // The weapon's own numbers plus those of its default parts: damage 20 + 4 and precision 80 + 1
    // from the rail, ergonomics 30 - 5 from the drum, recoil 10 + 2 from the rail, reload time 70
    // + 12 from the drum.
    CHECK(std::array{self.now_damage, self.now_precision, self.now_ergo, self.now_recoil, self.now_reload_time}
        == std::array{24.0, 81.0, 25.0, 12.0, 82.0});
    // Halfway between the configured points [0, 1] and [100, 0] the curve gives 0.5.
    CHECK(glance_effective_range("dart", "gun", 50) == 0.5);
    CHECK(sprite_info(item_mod_get_scope_image("glass")).width == 48);
    game.mods.eval(R"(WeaponModCreate("lens", "scope") WeaponModScopeConfigure("lens", true))");
    CHECK(item_mod_get_scope_image("lens") != sprite_id("s_vuoto"));  // the player would see nothing but black
    // The rail was created with a list that names "gun" alone. The dot came without a list, and so
    // fits a weapon it never mentions.
    CHECK_FALSE(item_mod_fits_weapon("rail", "akm"));
    CHECK(item_mod_fits_weapon("dot", "akm"));

    game.trigger(true);
    game.frames_until([&] { return game.shots() == 1; });
    CHECK(is_playing(sound_by_name("snd_mosin")));
    // The dart's 50 percent raises 24 to 36, and its last argument, 3, divides that, so one bullet
    // carries 12.
    CHECK(get_field(*first(family::bullet_parent), key("damage")).number() == Approx(24 * 1.5 / 3));
    // The trigger stays down since the first shot, so the wait for the second is the rate of fire
    // itself, counted in frames.
    CHECK(game.frames_until([&] { return game.shots() == 2; }) == 17);
    game.trigger(false);

    // The gun has this place because its rail opens "att_2"; without the rail the dot would have
    // nowhere to go.
    REQUIRE(loot_weapon_get_position_moddable(gun, key("att_2")));
    REQUIRE(loot_weapon_mod_add(gun, game.carry("dot"), key("att_2")));
    REQUIRE(loot_weapon_mod_add(gun, game.carry("can"), key("brake")));
    player_action_toggle_laser();
    game.fire(1);
    CHECK(is_playing(sound_by_name("snd_sil_45_1")));
    CHECK(laser_ray_of(self, 1).value().tint == rgb(255, 0, 0));

    REQUIRE(loot_weapon_mod_remove(gun, key("magazine")));
    CHECK_FALSE(item_weapon_can_fire("gun", gun.mods()));
    // Three of the 77 darts were fired, two with the trigger held and one with the silencer on.
    // The other 74 go back to the inventory with the magazine.
    CHECK(inventory_get_total_of_item("dart") == 74);
    CHECK(game.mods.errors() == "");
}

TEST_CASE("weapons: scripts run in order and go with a copy, also one made in the middle of a game")
{
    // The nail's name serves as a log: note() appends a word to it, and the test reads the whole
    // afterwards. The first added script calls a function that doesn't exist, so it fails after
    // leaving its word.
    modded_lane game(R"(
        note = function (word) { ItemSetName("nail", ItemGetName("nail") + word) }
        ItemSetName("nail", ">")
        WeaponAddScript("akm", "weapon_fire", function () { note("first ") nothing() })
        WeaponSetScript("akm", "weapon_fire", function () { note("replaced ") })
        WeaponSetScript("akm", "weapon_fire", function (shooter) { note(if shooter.hp > 0 { "single " } else { "?" }) })
        WeaponAddScript("akm", "weapon_fire", function () { note("second ") })
        WeaponAddScript("akm", "bullet_spawn", function (bullet) { note(bullet.weapon_used + " ") }))");
    // The copy is made before the set script is taken from "akm", so "twin" has to keep "single".
    game.mods.eval(R"(WeaponCopy("twin", "akm") WeaponSetScript("akm", "weapon_fire"))");
    arm_player("twin");
    game.fire(1);
    // The bullet's script comes first, then the script that was set, then the added ones in their
    // order. Setting replaces what was set before but leaves the added ones alone, and the failure
    // in "first" doesn't keep "second" from running.
    CHECK(item_get_name("nail") == ">twin single first second ");
    CHECK(game.mods.errors().starts_with("Mod \"test\" failed to run the \"weapon_fire\" weapon event."));
    CHECK_NOTHROW(item_possible_mod_data("twin"));  // as for an NPC that is given one
}

TEST_CASE("weapons: a copy takes the parts of its source, until a mod gives a part other weapons")
{
    modded_lane game(R"(
        guns = ["ak_74", "sister"]
        WeaponModCreate("drum", "magazine", 0, 0, 0, 0, 0, false, guns)
        WeaponModCreate("strap", "stock", 0, 0, 0, 0, 0, false, "ak_74")
        WeaponCopy("twin", "ak_74") WeaponCopy("sister", "ak_74") WeaponCopy("daughter", "twin")
        ItemSetName("nail", String(ArrayLength(guns))))");
    CHECK(item_get_name("nail") == "2");  // the mod's own list stays as it wrote it
    // The two weapons of the list plus "twin" and "daughter". "sister" was listed before it
    // existed, and being copied doesn't enter it twice.
    CHECK(item_mod_get_weapon_array("drum").size() == 4);
    for (const char* part : {"mod_ak74_barrel_1", "mod_silencer_545x39", "drum", "strap"})
        for (const char* copy : {"twin", "sister", "daughter"})
            CHECK_MESSAGE(item_mod_fits_weapon(part, copy), part << " on " << copy);
    CHECK_FALSE(item_mod_fits_weapon("strap", "akm"));

    // A new list replaces the old one whole, so "twin", which came in by being copied, drops out
    // unless it is named.
    game.mods.eval(R"(WeaponModCompatibleWeaponsConfigure("drum", ["ak_74", "sister"]))");
    CHECK(item_mod_fits_weapon("drum", "sister"));
    CHECK_FALSE(item_mod_fits_weapon("drum", "twin"));
    game.mods.eval(R"(WeaponModCompatibleWeaponsConfigure("drum", "twin"))");
    CHECK(item_mod_fits_weapon("drum", "twin"));
    CHECK_FALSE(item_mod_fits_weapon("drum", "ak_74"));
    CHECK(game.mods.errors() == "");

    // What is no list reads as the one weapon with the empty id.
    game.mods.eval(R"(WeaponModCompatibleWeaponsConfigure("strap", {akm: true}) ItemCreate("") WeaponCopy("odd", ""))");
    // The struct was read as a single entry, and copying that weapon adds "odd" as the second.
    CHECK(item_mod_get_weapon_array("strap").size() == 2);
}

TEST_CASE("weapons: a script may take the gun in the middle of a shot, and only that gun wears")
{
    modded_lane game(R"(WeaponSetScript("akm", "weapon_fire", function (shooter) {
        shooter.weapon_slot_now = 2
        shooter.arma_now = "no_item"
    }))");
    // The pistol lies in slot 2, where the script switches to in the middle of the shot. Code that
    // looked up the current slot again after the event would take the round or the wear from the
    // wrong gun.
    const loot pistol = arm_player("makarov", 2), rifle = arm_player("akm");
    game.fire(1);
    CHECK(rifle.ammo_quantity() == item_weapon_get_magazine("akm") - 1);
    CHECK(rifle.durability() < 100);
    CHECK(pistol.durability() == 100);
}

TEST_CASE("weapons: the example's nail gun can be crafted, and every fifth nail since the reload is hot")
{
    modded_lane game("", "../examples/nail_gun");
    REQUIRE(game.mods.errors() == "");
    for (const char* output : {"nail_gun", "nail_strip"})
        CHECK(std::ranges::count(crafting_recipes(), item_id(output), &crafting_recipe::output) == 1);
    CHECK(loot_get_footprint("nail_gun").width == 3);

    const loot gun = arm_player("nail_gun");
    game.carry("nail_strip", 50);
    // Three nails before the reload tell a count that restarts from one that runs on: without the
    // restart the second nail afterwards would be the hot one, as 3 + 2 = 5.
    game.fire(3);
    game.press('R');
    REQUIRE(game.until([&] { return !game.self().reloading; }));
    CHECK(gun.ammo_quantity() == 30);
    for (int nail = 1; nail <= 5; ++nail) {
        // The last nail has to be gone first, or the lookup below could find it instead of the new
        // one.
        REQUIRE(game.bullets_land());
        game.fire(1);
        CHECK(get_field(*first(family::bullet_parent), key("damage")).number() == Approx(nail == 5 ? 36 : 18).epsilon(0.01));
    }
    CHECK(game.mods.errors() == "");
}

TEST_CASE("weapons: a mod's own picture is drawn in the hand as large as its author planned")
{
    modded_lane game;
    const image rifle = make_image(90, 20);
    // The picture must be on disk before the script below loads it.
    REQUIRE(save_image(game.mods.folder_of("test") + "/rifle.png", rifle.width, rifle.height, rifle.pixels.get()));
    game.mods.eval(R"(SpriteLoad("rifle", "rifle.png") WeaponCopy("own", "mosin") ItemSetSpriteIngame("own", "rifle")
        WeaponCopy("borrowed", "mosin") ItemSetSpriteIngame("borrowed", "s_item_mosin_game"))");
    CHECK(weapon_scale("own") == 0.4);
    CHECK(weapon_scale("borrowed") == weapon_scale("mosin"));
    // Keeps the two cases apart: if the game's own rifle were also drawn at 0.4, the checks above
    // couldn't tell a mod's picture from a borrowed one.
    CHECK(weapon_scale("mosin") < 0.3);
}
