#include "customer.h"
#include "goods.h"

#include "core/json.h"
#include "core/random.h"
#include "engine/input/input_feed.h"
#include "environment/time/restock.h"
#include "foundation/difficulty.h"
#include "foundation/save_database.h"
#include "game/menu/leaving.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/inventory.h"
#include "inventory/prices.h"
#include "inventory/scrapping.h"
#include "inventory/traders/trader_data.h"
#include "inventory/traders/trader_money.h"
#include "inventory/traders/trader_stock.h"
#include "items/item_getters.h"
#include "items/weapon_modding.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "player/interact/screen_actions.h"
#include "player/player.h"
#include "progression/hub_base.h"
#include "progression/skill_factors.h"
#include "ui/state.h"
#include "world/gamedata.h"

#include <doctest/doctest.h>

#include <cmath>

namespace {

// All that a deal may change. What is laid out still belongs to its owner.
struct accounts {
    goods of_player, of_trader;
    double money, purse;
};

accounts accounts_with(const npc& trader)
{
    goods stock = goods_of(customer::stacks_in(placement::buy));
    stock.add_all(trader.loot_array);
    return {goods_carried() + goods_in_stash() + goods_lying_about(), stock, customer::money(), trader_money_all()};
}

}

TEST_CASE("trade: goods and money change by exactly the deals that were done")
{
    customer game;
    random_source dice(7);
    looter::fill(*inventory_get_items(), placement::grid);
    game.money() = 6000;
    const npc& barman = game.walk_up_to("tradr_bar");
    std::map<std::string, int> seen;
    const auto click_one_of = [&](key grid) {
        std::vector<loot> stacks = game.stacks_in(grid);
        if (const loot* const stack = dice.pick(stacks))
            grid == placement::grid || grid == placement::sell ? game.quick_move(*stack) : game.click(game.place_of(*stack));
    };

    for (int turn = 0; turn < 700; ++turn) {
        CAPTURE(turn);
        if (!ui_is_trading())
            REQUIRE((game.talk() && game.choose("trade")));
        accounts expected = accounts_with(barman);
        const int action = int(dice.whole(0, 19));
        if (action < 7) {
            click_one_of(placement::other_side);
        } else if (action < 9) {
            click_one_of(placement::grid);
        } else if (action < 11) {
            click_one_of(action == 9 ? placement::buy : placement::sell);
        } else if (action < 13) {
            game.choose("page " + trader_pages_get_alias(int(dice.whole(0, 6))).str());
        } else if (action < 17) {
            const goods bought = goods_of(game.stacks_in(placement::buy)), sold = goods_of(game.stacks_in(placement::sell));
            const double gain = ui_trader_calculate_deal_value().net_value_for_player;
            const bool too_dear = game.money() + gain < 0;
            game.step();
            CHECK(game.find("deal rim")->visible() == (!too_dear && (bought + sold).text() != ""));
            game.choose("deal button");
            const bool done = game.stacks_in(placement::buy).empty() && game.stacks_in(placement::sell).empty();
            ++seen[done ? "deal" : too_dear ? "too dear" : "no room"];
            if (done)
                expected = {expected.of_player + bought - sold, expected.of_trader - bought, expected.money + gain,
                    expected.purse - gain};
        } else if (action == 17) {
            game.money() = expected.money = double(dice.whole(0, 30000));
        } else {
            const bool restocks = action == 19 && dice.chance(30);
            if (restocks)
                time_restock_traders();
            game.close();
            game.step(4);
            if (restocks) {
                ++seen["restock"];
                expected.of_trader = accounts_with(barman).of_trader;
                expected.purse = trader_full_shared_money();
            }
            REQUIRE((goods_carried() + goods_in_stash()).text() == goods_in_save(game.file("save_shared_1.dat")).text());
        }
        const accounts now = accounts_with(barman);
        REQUIRE((now.of_player - expected.of_player).text() == "");
        REQUIRE((now.of_trader - expected.of_trader).text() == "");
        REQUIRE(now.money == expected.money);
        REQUIRE(now.purse == expected.purse);
    }
    for (const char* outcome : {"deal", "too dear", "no room", "restock"})
        CHECK_MESSAGE(seen[outcome] > 0, std::string(outcome));
}

TEST_CASE("trade: a click takes half a stack or one, and a return goes back to its cells")
{
    customer game;
    REQUIRE((game.trade_with("tradr_bar") && game.choose("page ammo")));
    const loot rounds = game.in_stock("ammo_9x18");
    const double half = item_get_stack_max("ammo_9x18") / 2;
    rounds.set_quantity(half + 3);
    const point shelf = game.place_of(rounds);
    game.click(shelf);
    CHECK(rounds.quantity() == 3);
    feed_key(keys::control, true);
    game.double_click(shelf);
    feed_key(keys::control, false);
    CHECK(rounds.quantity() == 1);
    game.click(shelf);
    CHECK_FALSE(game.in_stock("ammo_9x18"));

    game.click(game.place_of(game.stacks_in(placement::buy).front()));
    CHECK(rounds.quantity() == half);
    CHECK(game.place_of(rounds) == shelf);

    rounds.set(loot_key::min_level, 1001);
    game.click(shelf);
    CHECK(game.was_told("Sold from a reputation of 1001"));
    CHECK(rounds.quantity() == half);
}

TEST_CASE("trade: goods that no longer fit into \"You sell\" or \"You buy\" say so")
{
    customer game;
    looter::fill(*inventory_get_items(), placement::grid);
    REQUIRE(game.trade_with("tradr_bar"));
    for (const loot& stack : game.stacks_in(placement::grid))
        game.quick_move(stack);
    CHECK(game.was_told("ui.not_enough_inventory_space"));

    game.log.clear();
    const loot water = game.in_stock("water_bottle");
    water.set_quantity(100);
    for (int clicks = 0; clicks < 20; ++clicks)
        game.click(game.place_of(water));
    CHECK(game.was_told("ui.not_enough_inventory_space"));
    CHECK(water.quantity() + double(game.stacks_in(placement::buy).size()) == 100);
}

TEST_CASE("trade: a gamepad that buys the last of something offers none of the player's things for sale")
{
    using enum pad_button;
    customer game;
    game.give("makarov", 1, 6, 0);  // beside the trader's goods
    REQUIRE(game.trade_with("tradr_bar"));
    game.in_stock("water_bottle").set_quantity(1);
    game.press(up);
    for (const std::size_t purchases : {1, 2}) {
        game.press(south);
        CHECK(game.stacks_in(placement::buy).size() == purchases);
    }
    for (int presses = 0; presses < 20 && !game.stacks_in(placement::buy).empty(); ++presses) {
        const uiClassCommon* const focus = ui_inventory_root()->hover.get();
        const bool in_basket = focus->parent()->identifier == value(placement::buy);
        game.press(in_basket ? south : presses % 2 ? left : down);
    }
    REQUIRE(game.stacks_in(placement::buy).empty());
    game.press(south);
    CHECK(game.stacks_in(placement::sell).empty());
}

TEST_CASE("trade: a gamepad that takes the last offer back doesn't offer it again")
{
    using enum pad_button;
    customer game;
    const loot rope = game.give("rope"), nail = game.give("nail", 1, 4, 4);
    REQUIRE(game.trade_with("tradr_bar"));
    game.quick_move(rope);
    REQUIRE(rope.placement() == placement::sell);
    game.press(up);
    uiHoverSet(*ui_inventory_root(), game.element_of(rope), false);
    for (int presses = 0; presses < 3; ++presses)
        game.press(south);
    CHECK(game.stacks_in(placement::sell).empty());
}

TEST_CASE("trade: what was laid out but not paid for is the trader's again when the window is closed")
{
    customer game;
    REQUIRE(game.trade_with("tradr_bar"));
    const std::string before = goods_of(game.stacks_in(placement::other_side)).text();
    const std::string section = trader_section(ui_trading_partner().npc_id);
    const value page = uiGetData().get("trader_page");
    game.click(game.place_of(game.in_stock("water_bottle")));
    REQUIRE(game.stacks_in(placement::buy).size() == 1);
    game_close();
    const value saved = json_parse(game.file("save_shared_1.dat")).content["data"]["general"][section]["items"];
    std::vector<loot> on_that_page;
    for (const value& stack : saved.as_array()->items)
        if (stack["page"] == page)
            on_that_page.emplace_back(stack);
    CHECK(goods_of(on_that_page).text() == before);
}

TEST_CASE("trade: an offer taken back into a bag that has filled up meanwhile is not lost in the bunker")
{
    customer game;
    const loot rope = game.give("rope"), pistol = game.give("makarov", 1, 2, 0);
    pistol.set_ammo_quantity(5);
    const double stack = item_get_stack_max("knife");
    while (inventory_check_for_space("knife", stack))
        inventory_add_item("knife", stack);
    REQUIRE(game.trade_with("tradr_bar"));
    game.quick_move(rope);
    REQUIRE(game.act(pistol, "Unload"));
    REQUIRE(pistol.ammo_quantity() == 0);
    game.close();
    CHECK(goods_in_stash().text() == "1 rope; ");
}

TEST_CASE("trade: a box isn't sold together with the cartridges in it")
{
    customer game;
    const loot box = game.give("ammo_pack_9x18");
    box.set(loot_key::container_amount, 500);
    REQUIRE(game.trade_with("tradr_bar"));
    game.quick_move(box);
    game.choose("deal button");
    CHECK(game.was_told("item.scrap.empty_first"));
    CHECK(inventory_get_total_of_item("ammo_9x18") == 500);
    box.set(loot_key::container_amount, 0);
    game.choose("deal button");
    CHECK(goods_carried().text() == "");
}

TEST_CASE("trade: a gamepad comes to the deal below the trader's goods, and beside a page without any")
{
    using enum pad_button;
    customer game;
    REQUIRE(game.trade_with("tradr_bar"));
    const auto open_and_push = [&](const char* page, std::initializer_list<pad_button> ways) {
        REQUIRE(game.choose(page));
        for (const pad_button way : ways)
            game.press(way);
        return game.hovered();
    };
    CHECK(open_and_push("page rifle", {left}) == "deal button");
    CHECK(game.stacks_in(placement::other_side).empty());
    CHECK(open_and_push("page medication_and_food", {left, down, down, down, down}) == "deal button");
    open_and_push("page medication_and_food", {left});
    CHECK(ui_inventory_root()->hover.get()->parent()->identifier == value(placement::other_side));
}

TEST_CASE("trade: mods hear of a whole deal, and on a raid the trader pays from his own purse")
{
    customer game;
    game.go_out();
    const loot pistol = game.give("makarov");
    npc& trader = *as_npc(&create(kind_by_name("junk_trader"), {100, 100}));
    game.step(4);
    const double money = game.money(), shared = trader_money_all();
    REQUIRE(player_action_open_trader(trader.id()));
    game.step(2);
    game.quick_move(pistol);
    const double price = ui_trader_calculate_deal_value().player_sale_value;
    REQUIRE(price > 0);

    trader.money_trader = price - 1;
    game.choose("deal button");
    CHECK(game.was_told("Trader does not have enough roubles"));

    double money_seen_by_mod = 0;
    mods_listen("item_removed", [&](std::span<const value>) { money_seen_by_mod = game.money(); });
    trader.money_trader = price;
    game.choose("deal button");
    mods_forget_listeners();
    CHECK(money_seen_by_mod == money + price);
    CHECK(goods_carried().text() == "");
    CHECK(db_read_ext("general", "junk_trader_trader", "money") == value(0));
    CHECK(trader_money_all() == shared);
}

TEST_CASE("trade: rounds and scrap that come in go to the bag, and not to what is on offer")
{
    customer game;
    const loot pistol = game.give("makarov"), rounds = game.give("ammo_9x18", 10, 2, 0);
    const loot scrap = game.give("scrap_material", 10, 3, 0), phone = game.give("smartphone", 1, 4, 0);
    pistol.set_ammo_quantity(8);
    REQUIRE(game.trade_with("tradr_bar"));
    for (const loot& offered : {rounds, scrap})
        game.quick_move(offered);
    REQUIRE(game.act(pistol, "Unload"));
    REQUIRE(game.act(phone, "Scrap"));
    CHECK(goods_of(game.stacks_in(placement::sell)).text() == "10 ammo_9x18; 10 scrap_material; ");
    CHECK(goods_of(game.stacks_in(placement::grid)).units["ammo_9x18"] == 8);
}

TEST_CASE("trade: an offer that no longer fits into the bag lies at the player's feet, and he is told so")
{
    customer game;
    game.go_out();
    const loot rope = game.give("rope");
    npc& trader = *as_npc(&create(kind_by_name("junk_trader"), local_player()->position()));
    game.step(4);
    REQUIRE(player_action_open_trader(trader.id()));
    game.quick_move(rope);
    REQUIRE(rope.placement() == placement::sell);
    while (inventory_check_for_space("mosin") || inventory_check_for_space("nail"))
        inventory_add_item(inventory_check_for_space("mosin") ? "mosin" : "nail", 1);
    destroy(trader, farewell::quiet);  // he may be shot meanwhile
    game.close();
    CHECK(goods_lying_about().text() == "1 rope; ");
    CHECK(game.was_told("inventory.full.at_feet"));
}

TEST_CASE("trade: a death gives back exactly what the player set out with, and leaves him the money for what he sold")
{
    customer game;
    base_module_set_level(base_component::forge, 3);
    const loot rifle = game.wear("mosin", placement::weapon_1);
    loot_weapon_mod_attach(rifle, "mod_scope_pu", key("scope"));
    rifle.set_ammo_quantity(5);
    game.give("ak_74", 1, 0, 0).set_durability(10);
    game.give("ak_74", 1, 0, 3).set_durability(95);
    game.give("ammo_9x18", 50, 0, 6);
    game.give("ammo_pack_9x18", 1, 1, 6).set(loot_key::container_amount, 40);
    game.give("smartphone", 2, 4, 6);
    game.give("bread", 3, 5, 6);
    const std::string set_out_with = json_write_compact(inventory_get_items());
    game.leave_for(area_id::forest, 1);
    const loot found = class_loot("ammo_9x18", 40, 0, 0, 0, placement::other_side);
    const auto carried = [&](item_id item) {
        const auto stacks = game.stacks_in(placement::grid);
        return *std::ranges::find_if(stacks, [&](const loot& stack) { return stack.item() == item; });
    };

    inventory_remove_item("ammo_9x18", 50);  // shot off
    game.open(game.put_chest({found}));
    game.quick_move(found);
    REQUIRE(game.act(inventory_find_loot(placement::weapon_1), "Detach scope"));
    REQUIRE(game.act(inventory_find_loot(placement::weapon_1), "Unload"));
    REQUIRE(game.act(carried("smartphone"), "Scrap"));
    REQUIRE(game.act(carried("bread"), "Consume"));
    REQUIRE(game.until([] { return !local_player()->arms_holder; }));

    npc& trader = *as_npc(&create(kind_by_name("junk_trader"), local_player()->position()));
    game.step(4);
    trader.money_trader = 1e6;
    const double money = game.money();
    REQUIRE(player_action_open_trader(trader.id()));
    game.step(2);
    REQUIRE(game.act(carried("ammo_pack_9x18"), "Use"));
    for (const loot& stack : game.stacks_in(placement::grid))
        game.quick_move(stack);
    const double price = ui_trader_calculate_deal_value().player_sale_value;
    REQUIRE(price > 0);
    game.choose("deal button");
    REQUIRE(game.stacks_in(placement::sell).empty());
    game.come_home(false);
    CHECK(json_write_compact(inventory_get_items()) == set_out_with);
    CHECK(game.money() == money + price);
}

TEST_CASE("trade: a scaled quantity that is whole is not rounded up once more")
{
    const customer game;
    const ref<record> entry(new record{{"item", "bandage"}, {"quantity", 5}});
    const key trader("of_five_bandages");
    gamedata("traders").records->set(trader, ref<record>(new record{{"items", ref<array>(new array{entry})}}));
    difficulty_set("trade_item_amount", 3);
    sk_k_set(sk::trader_sell_more_items, 1.6);
    CHECK(loot(trader_unpack_to_loot_array(trader, false, true)->at(0)).quantity() == 24);
    gamedata("traders").records->erase(trader);
}

TEST_CASE("trade: all goods find room on their pages, and under no preset does buying, scrapping and selling pay")
{
    const customer game;
    for (const char* preset : {"rookie", "standard", "survivor", "hunter"}) {
        difficulty_reset_all(preset);
        for (const key trader : gamedata("traders").ids) {
            goods stocked;
            stocked.add_all(trader_unpack_to_loot_array(trader, false, true));
            for (int entry = 0; entry < trader_item_get_count(trader); ++entry) {
                const loot ware =
                    class_loot(trader_item_get_id(trader, entry), 1);  // scrap is rounded up: one at a time pays best
                INFO(std::string(preset), " ", trader.str(), " ", ware.item().str());
                if (trader_item_get_chance(trader, entry) == 100 && trader_item_get_quest(trader, entry).empty())
                    CHECK(stocked.units.contains(ware.item().str()));
                const double price = loot_get_value_diff_multiplier(ware);
                CHECK(loot_get_value_sell(ware) < price);
                if (!item_can_be_scrapped(ware.item()))
                    continue;
                const key kind = item_get_scrap(ware.item());
                const double yield = std::max(scrap_get_quantity(kind, ware), 1.0);
                CHECK(loot_get_value_sell(class_loot(scrap_get_item(kind), yield)) <= std::floor(price));
            }
        }
    }
}
