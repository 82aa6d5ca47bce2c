/*
 * Follows what the player owns, wears, stores and can buy while mods come, change and go. The
 * tests put goods into the inventory, the stash or a trader's stock, load the slot again without
 * the mod or with another version of it, and compare the goods as text. Parts and rounds inside a
 * weapon count as goods of their own there, so nothing can vanish or double unnoticed when a
 * weapon is taken apart. The order is essential: belongings must be stored before the mod is
 * switched off.
 */
#include "customer.h"
#include "modder.h"

#include "core/data_formats.h"
#include "core/files.h"
#include "engine/world/frame.h"
#include "engine/world/rooms.h"
#include "foundation/game_databases.h"
#include "foundation/helpers.h"
#include "foundation/player_messages.h"
#include "foundation/save_files.h"
#include "game/saves/hub_savers.h"
#include "game/saves/save_slots.h"
#include "goods.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "inventory/traders/trader_stock.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/player.h"

#include <doctest/doctest.h>

TEST_CASE("belongings: mods count what the player owns, and nothing before a game is played")
{
    modder mods;
    // The script asks while it is being loaded, before a game is played. A wrong answer would call
    // nothing() and show up in the errors at the end.
    mods.add("test", R"(ItemCreate("ghost") if InventoryHasSpace("bread") or StashItemCount("bread") > 0 { nothing() })");
    customer game;
    game.give("ammo_9x18", 3);
    game.give("bread", 0, 1);
    const loot box = class_loot("ammo_pack_9x18", 1), locked_away = class_loot("rope", 1);
    box.set(loot_key::container_amount, 2);
    stash_set_page(0, ref<array>(new array{box.data()}));
    // Pages are counted from 0, so this is the first page that is still locked, and its rope must
    // not be counted.
    stash_set_page(stash_get_unlocked(), ref<array>(new array{locked_away.data()}));
    const auto holds = [&](const char* claim) { return mods.eval(claim).truthy(); };
    // The rounds inside a box count as well: 3 carried and 2 in the box make 5. The box is still
    // an item of its own, so no loose rounds exist in the stash.
    CHECK(holds(R"(InventoryAndStashItemCount("ammo_9x18") == 5 and StashItemCount("ammo_9x18") == 2)"));
    CHECK(holds(R"(InventoryItemExists("ammo_9x18") and !StashItemExists("ammo_9x18") and StashItemExists("ammo_pack_9x18"))"));
    CHECK(holds(R"(!InventoryItemExists("bread") and StashItemCount("rope") == 0 and InventoryItemCount("x") == 0)"));

    // With every free place taken by nails, only the started stack of 3 rounds has room left. If
    // the limit were 50, then 47 more would fit and 48 would not.
    while (inventory_check_for_space("nail"))
        inventory_add_item("nail", 1);
    CHECK(holds(R"(InventoryHasSpace("ammo_9x18", ItemGetStackLimit("ammo_9x18") - 3) and InventoryHasSpace("ghost", 0))"));
    CHECK(holds(R"(!InventoryHasSpace("ammo_9x18", ItemGetStackLimit("ammo_9x18") - 2) and !InventoryHasSpace("x", 0))"));
    game.go_out();
    inventory_remove_item("ammo_9x18", 1);
    // The stash still counts away from home: 2 rounds are carried and 2 lie in the box.
    CHECK(holds(R"(InventoryAndStashItemCount("ammo_9x18") == 4)"));
    CHECK(mods.errors() == "");
}

TEST_CASE("belongings: a save full of a mod's items loads and plays without the mod")
{
    modder mods;
    mods.add("arsenal", R"(
        WeaponCopy("gun", "akm") ItemCreateAmmo("dart", "a762x39") ItemArmorCreate("vest") ItemBackpackCreate("sack")
        ItemHeadsetCreate("lamp") ItemMedicalCreate("salve") WeaponModCreate("drum", "magazine")
        WeaponModCreate("rail", "handguard", 0, 0, 0, 0, 0, false, [], [["att_1", 0, 0]])
        WeaponSetFireMode("makarov", "burst"))");
    customer game;
    set_drawing(false);
    // A rifle of the game itself with parts of the mod. The grip belongs to the game but sits on a
    // place that only the mod's rail offers, and the rounds are the mod's too.
    const auto modded_rifle = [](const loot& rifle) {
        loot_weapon_mod_attach(rifle, "drum", key("magazine"));
        loot_weapon_mod_attach(rifle, "rail", key("handguard"));
        loot_weapon_mod_attach(rifle, "mod_foregrip_1", key("att_1"));
        rifle.set(loot_key::ammo_id, "dart");
        rifle.set_ammo_quantity(9);
        return rifle;
    };
    // What has to remain of such a rifle: the gun with its default parts, and the grip, which is
    // kept although its place is gone.
    const goods rifle_with_grip = [] {
        goods rifle;
        rifle.add(class_loot("akm", 1));
        rifle.add("mod_foregrip_1", 1);
        return rifle;
    }();
    for (const auto& [item, slot] : {std::pair{"gun", placement::weapon_1}, {"vest", placement::armor},
             {"sack", placement::backpack}, {"lamp", placement::headset}, {"salve", key("quick slot 1")}})
        game.wear(item, slot);
    loot_weapon_mod_attach(inventory_find_loot(placement::weapon_1), "drum", key("magazine"));
    inventory_find_loot(placement::weapon_1).set_ammo_quantity(250);
    game.wear("makarov", placement::weapon_2).set_ammo_quantity(5);
    modded_rifle(game.give("akm"));
    game.give("dart", 20, 0, 5);
    // The first stack is a gun that will disappear as a whole, the second a gun that stays and
    // only loses parts.
    stash_set_page(0, ref<array>(new array{class_loot("gun", 1).data(), modded_rifle(class_loot("akm", 1, 0, 64)).data()}));
    const trading_partner barman = trading_partner_of(game.walk_up_to("tradr_bar"));
    const loot on_sale = class_loot("salve", 1, 112, 160, 0, placement::other_side);
    loot_set_from_trader(on_sale, 0, key("medication_and_food"));
    // The trader's stock is stored with the slot too, so an item of the mod has to be cleared out
    // there as well.
    barman.counter->loot_array->push(on_sale.data());
    trader_store_stock(barman);
    save_hub_state();
    db_force_save("shared");

    bool started_again = false, is_faulty = false;
    SUBCASE("switched off by a refresh in the menu") {}
    SUBCASE("switched off between two starts of the game") { started_again = true; }
    SUBCASE("which has become faulty") { is_faulty = true; }
    go_to_room(menu_room);
    game.step(2);
    // The faulty script replaces the one that made the items, so they are missing although the mod
    // is still switched on.
    if (is_faulty)
        mods.add("arsenal", "NoSuchFunction()");
    else
        mods.switch_mod("arsenal", false);
    if (started_again) {
        game.start_again();
        game.enter_menu();
    } else {
        mods.load();
    }
    CHECK(mods.eval(R"(InventoryItemCount("makarov"))") == value(0));
    CHECK((mods.errors() != "") == is_faulty);
    // Read before the slot is loaded, to compare it with the backup, which has to hold the slot as
    // it was with the mod.
    const std::string complete_slot = read_file(db_path(slot_file_name(1))).value();
    REQUIRE(saveslot_load(1));
    REQUIRE(game.reach(hub_room));
    set_drawing(true);
    game.step(30);
    REQUIRE(oldest_warning());
    CHECK(oldest_warning()->ends_with(": arsenal"));
    const std::string kept = "backup/with_mods_" + md5(complete_slot).substr(0, 8) + "_" + slot_file_name(1);
    CHECK((read_file(db_path(kept)) == complete_slot));  // without the doubled brackets a failure would print both

    goods expected = rifle_with_grip, stashed;
    expected.add("makarov", 1);
    expected.add("ammo_9x18", 5);
    CHECK(goods_carried().text() == expected.text());
    stashed.add_all(stash_get_page(0));
    goods parts;  // of the two guns that are gone
    // Adding a gun also adds its default parts, so taking away the gun itself leaves just the
    // parts. They are doubled for the two copies, the one worn and the one in the stash. One
    // default magazine is taken off again because the worn gun had the drum in its place, and its
    // 250 rounds come back as ammo of the akm.
    parts.add(class_loot("akm", 1));
    parts.add("akm", -1);
    parts = parts + parts;
    parts.add(item_weapon_pos_get_default_id("akm", key("magazine")), -1);
    parts.add(item_weapon_get_ammo("akm"), 250);
    CHECK(stashed.text() == (rifle_with_grip + parts).text());
    // The mod had set this gun of the game to "burst", and without the mod its own mode is back.
    CHECK(inventory_find_loot(placement::weapon_2).weapon_fire_mode() == "semi_automatic");
    CHECK(loot_weapon_get_position_moddable(loot(stash_get_page(0)->at(0)), key("att_1")));

    game.open_stash();
    game.close();
    REQUIRE(game.trade_with("tradr_bar"));
    CHECK(game.stacks_in(placement::other_side).size() > 0);
    CHECK_FALSE(game.in_stock("salve"));
    game.close();
    game.go_out();
    game.come_home(true);
    CHECK(goods_carried().text() == expected.text());
    CHECK(mods.errors() == "");
}

TEST_CASE("belongings: a stored shop has room for goods whose picture a mod has enlarged since")
{
    const auto shop_with = [](const char* picture) {
        return join_text({R"(TraderCreate("cellar") TraderAddItem("cellar", "nail") TraderAddItem("cellar", "rope")
            NpcSetTraderId("barman", "cellar") ItemSetSpriteInventory("nail", ")",
            picture, "\")"});
    };
    modder mods;
    mods.add("shop", shop_with("s_item_bread"));
    customer game;
    REQUIRE(game.trade_with("tradr_bar"));
    game.close();
    go_to_room(menu_room);
    game.step(2);
    // The stored stock still has the places that suited the small picture. With the larger one the
    // nails would cover the rope unless the goods are laid out anew.
    mods.add("shop", shop_with("s_item_akm"));
    mods.load();
    REQUIRE(saveslot_load(1));
    REQUIRE(game.reach(hub_room));
    game.step(30);

    REQUIRE(game.trade_with("tradr_bar"));
    const std::vector<loot> goods = game.stacks_in(placement::other_side);
    REQUIRE(goods.size() == 2);
    const rectangle nails = game.element_of(goods[0])->local;
    // A cell is 16 wide, so a greater width shows that the new picture is in use.
    CHECK(nails.width() > 16);
    CHECK_FALSE(nails.overlaps(game.element_of(goods[1])->local));
    CHECK(mods.errors() == "");
}

TEST_CASE("belongings: the parts of a weapon that is gone are kept once, also where there is no room")
{
    customer game;
    bool pockets_are_full = false;
    SUBCASE("in the inventory when the stash is full") {}
    SUBCASE("on top of other things when that is full too") { pockets_are_full = true; }
    // Puts one nail into every cell, row by row: cell 0 lies at (0, 0), and cell inventory_columns
    // + 1 at (16, 16).
    const auto full_grid = [](key where) {
        const auto stacks = make_ref<array>();
        for (int cell = 0; cell < inventory_columns * inventory_rows; ++cell)
            stacks->push(
                class_loot("nail", 1, 16 * (cell % inventory_columns), 16 * (cell / inventory_columns), 0, where).data());
        return stacks;
    };
    for (int page = 0; page < stash_get_unlocked(); ++page)
        stash_set_page(page, full_grid(placement::other_side));
    if (pockets_are_full)
        inventory_get_items()->items = full_grid(placement::grid)->items;
    const loot gun = game.wear("akm", placement::weapon_1);
    gun.set_ammo_quantity(30);
    // Counted while the gun is still known, so its parts and the 30 rounds are included. Only the
    // gun itself is then taken off.
    goods expected = goods_carried() + goods_in_stash();
    expected.add("akm", -1);
    // An id that no item has stands for a weapon whose mod is gone.
    gun.set(loot_key::item, "gun_of_a_mod");

    // The first load takes the gun apart, and the second must find nothing left to take apart, or
    // the parts would double.
    for (int loads = 0; loads < 2; ++loads) {
        saveslot_reload();
        CHECK((goods_carried() + goods_in_stash()).text() == expected.text());
    }
    // With full pockets the rounds aren't in the inventory. As the total above still includes
    // them, they must lie in the stash, full as it is.
    CHECK(inventory_item_exists(item_weapon_get_ammo("akm")) != pockets_are_full);
}
