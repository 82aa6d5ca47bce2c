/*
 * Checks the item getters, the lists of items and the rules for attachments against the small test
 * data. Each case builds its own item_data, which loads everything anew before the calls are made.
 * Some cases read or change single definitions; others fill a record of mounted attachments and
 * pass it, with a weapon's id, to the functions that work out the weapon's final values. The
 * expected numbers come from the data files, so a change there has to be matched here.
 */
#include "items/item_data.h"

#include "core/random.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/item_lookups.h"
#include "items/mod_container.h"
#include "items/weapons.h"
#include "mods/mod_assets.h"

#include <doctest/doctest.h>

TEST_CASE("getters give an item's own values, or the default of their guard")
{
    item_data data;
    CHECK(item_ammo_get_pen("ap") == 60);
    CHECK(item_ammo_get_damage("no_item") == 0);
    CHECK(item_ammo_get_caliber("pistol") == "not_ammo");
    CHECK(item_ammo_get_acc("pistol") == 0);
    CHECK(item_armor_get_class("vest") == 3);
    CHECK(item_armor_get_class("pistol") == 0);
    CHECK(item_weapon_get_damage("fmj") == 0);
    CHECK(item_weapon_get_ammo("fmj") == "no_item");
    CHECK(item_weapon_get_bullet_speed("pistol") == 20);
    CHECK(item_weapon_get_damage_glance_flat("pistol") == 0.4);
    CHECK(item_weapon_get_default_extend_view("pistol") == 1.5);
    CHECK(item_mod_get_type("no_item") == "not_a_mod");
    CHECK(item_mod_get_magazine_size("no_item") == 1);
    CHECK(item_mod_get_weapon_array("scope")[0] == "all weapons");
    CHECK(item_mod_get_laser_color("laser") == rgb(255, 128, 0));
    CHECK(item_repair_get_condition_gain("kit") == 12);
    CHECK(item_repair_caliber_fits_weapon("kit", "pistol"));
    CHECK_FALSE(item_repair_caliber_fits_weapon("kit", "fmj"));
    CHECK(item_inj_get_hp_regen("shot_now") == 600);  // an injection of no length works in one frame
    CHECK(item_get_category("no_item") == "none");
    // Above, no_item and items of the wrong kind got defaults. An id that no item has is fatal,
    // and so is asking a pistol for a backpack's weight.
    CHECK(is_fatal([] { item_get_name("unheard_of"); }));
    CHECK(is_fatal([] { item_backpack_get_weight("pistol"); }));
}

TEST_CASE("items that are broken are logged, and nothing offers them")
{
    item_data data;
    CHECK(data.logged("Item \"nothing_at_all\" is left out"));
    CHECK(data.logged("Item \"named_by_no_file\" is left out"));
    CHECK(data.logged("Item \"broken_ammo\" lacks .ammo"));
    CHECK(data.logged("\"odd_mount\" can't be mounted at \"foregrip\""));
    CHECK_FALSE(item_exists_in_db("nothing_at_all"));
    CHECK(item_ids().front() == "ammo_crate");
    CHECK(caliber_ammo_data(key("a9x18")) == std::vector{key("ap"), key("fmj")});
    CHECK(item_debug_spawner_data().at("weapon") == std::vector{key("carbine")});
    // An item that was logged as broken can still be asked for its values.
    CHECK(item_ammo_get_pen("broken_ammo") == 25);
}

TEST_CASE("a mod's change compiles that definition again")
{
    item_data data;
    item_set("ap", "ammo", "pen", 75);
    CHECK(item_ammo_get_pen("ap") == 75);
    item_set("pistol", "consumable", "sound", "snd_x");
    CHECK(item_part<consumable_part>("pistol").sound.name == "snd_x");

    // The copy gives the new id a record of its own, so the color set next isn't written into the
    // one of "laser".
    item_add(key("laser_red"), ref<record>(deep_copy(item_get_struct("laser")).as_record()));
    item_set("laser_red", "laser", "color", 255);
    // 255 fills just the lowest byte of the number, and that byte is blue.
    CHECK(item_mod_get_laser_color("laser_red") == rgb(0, 0, 255));
    item_lookups_build_after_mods();
    CHECK(item_ids().back() == "laser_red");

    mods_register_sprite(sprite_map::inventory, key("ap"), sprite_by_name("s_long"));
    // Registering a sprite is no item_set, so the definition is compiled by hand before the getter
    // is asked.
    item_compile("ap");
    CHECK(item_get_sprite_inv("ap") == sprite_by_name("s_long"));
}

TEST_CASE("attachments fit weapons and positions")
{
    item_data data;
    // The two ids may come in either order.
    CHECK(item_is_compatible("carbine", "scope"));
    CHECK(item_is_compatible("scope", "carbine"));
    CHECK_FALSE(item_is_compatible("scope", "pistol"));  // it has no place for one
    CHECK(item_mod_fits_weapon("laser", "pistol"));
    CHECK(item_is_compatible("fmj", "pistol"));
    CHECK_FALSE(item_is_compatible("fmj", "ap"));
    CHECK_FALSE(mod_moddable_in_raid("barrel_short"));
    CHECK(mod_moddable_in_raid("laser"));
}

TEST_CASE("what is mounted changes a weapon")
{
    item_data data;
    const ref<record> mods = loot_mod_cont_create();
    CHECK(mods->size() == 11);
    // A new container has all 11 positions but nothing mounted, and the carbine can't fire until
    // its default parts are copied in.
    CHECK_FALSE(item_weapon_can_fire("carbine", mods));
    loot_mod_cont_copy_from_default(*mods, "carbine");
    CHECK(item_weapon_can_fire("carbine", mods));
    CHECK(item_weapon_get_modded_magazine_size("carbine", mods) == 8);
    CHECK(item_weapon_get_modded_brake_pos("carbine", mods) == point{46, 10});

    loot_mod_cont_set(*mods, key("magazine"), "mag_30");
    loot_mod_cont_set(*mods, key("handguard"), "guard");
    loot_mod_cont_set(*mods, key("brake"), "silencer");
    const class_weapon_stats stats = item_weapon_get_modded_stats("carbine", mods);
    CHECK(stats.ergo == 100);
    CHECK(stats.recoil == 300);
    CHECK(stats.reload_time == 75);
    CHECK(item_weapon_get_modded_silenced("carbine", mods));
    CHECK(loot_mod_cont_get_value(mods) == 600);

    // The same record given to the pistol changes nothing: mag_30 and the silencer are still in
    // it, but the size stays 8 and the shot stays loud.
    CHECK(item_weapon_get_modded_magazine_size("pistol", mods) == 8);
    CHECK_FALSE(item_weapon_get_modded_silenced("pistol", mods));

    // The look follows from what is mounted, not from which record holds it, so a duplicate gives
    // the same number and taking off the brake gives another.
    const std::uint64_t look = item_weapon_look("carbine", mods);
    CHECK(item_weapon_look("carbine", loot_mod_cont_duplicate(*mods)) == look);
    loot_mod_cont_delete(*mods, key("brake"));
    CHECK(item_weapon_look("carbine", mods) != look);

    // Written past loot_mod_cont_set, as a save might hold it: an attachment that no longer exists
    // and a position that is absent. The first reads as no_item, and neither keeps the weapon from
    // firing.
    mods->set("scope", "of_a_mod_now_off");
    mods->erase("grip");
    CHECK(loot_mod_cont_get(mods, key("scope")) == "no_item");
    CHECK(item_weapon_can_fire("carbine", mods));
}

TEST_CASE("the attachments of people follow their level and their seed")
{
    item_data data;
    const class_weapon_possible_mods& possible = item_possible_mod_data("carbine");
    // Places in the list of positions by which tickets are asked for.
    const std::size_t magazine = 4, brake = 6;
    const auto count = [](const class_weapon_random_mods& drawn, std::size_t position, item_id id) {
        return std::count(drawn.tickets(position).begin(), drawn.tickets(position).end(), id);
    };
    const class_weapon_random_mods second = possible.Generate(2), best = possible.Generate(5);
    // An id stands in the list once for each of its tickets, so counting it gives its weight in
    // the draw. At level 2 mag_30 has none and an empty brake has 10; at level 5 it is 6 and 0.
    CHECK(count(second, magazine, "mag_8") == 6 + 1);
    CHECK(count(second, magazine, "mag_30") == 0);
    CHECK(count(second, brake, no_item) == 10);
    CHECK(count(best, magazine, "mag_30") == 6);
    CHECK(count(best, brake, no_item) == 0);

    const auto armed = [&](std::uint32_t seed) {
        const ref<record> mods = loot_mod_cont_create();
        // Seeded before both Generate and ChooseAll, so the whole draw depends on the seed alone.
        game_random().seed(seed);
        possible.Generate(3).ChooseAll(mods);
        CHECK_FALSE(loot_mod_cont_exists(mods, key("att_2")));
        return to_text(mods);
    };
    bool differ = false;
    for (std::uint32_t seed = 0; seed < 20; ++seed) {
        CHECK(armed(seed) == armed(seed));
        // Two neighbouring seeds may well draw the same parts; it is enough that one pair of the
        // 20 differs.
        differ |= armed(seed) != armed(seed + 1);
    }
    CHECK(differ);
}
