/*
 * Plays a round through the game's own screens and records it as a script that another process can
 * replay. After the restart in rehearse() a listener notes each fed input with its frame number,
 * while stash, trade, raid and the way home follow in that order. Among the inputs expect() notes
 * promises, widened before a step that changes the slot and narrowed once the change must be
 * saved. check_slot() later continues the slot and holds it against such a promise.
 */
#include "rehearser.h"

#include "sittings.h"

#include "core/files.h"
#include "core/json.h"
#include "engine/input/feed_listener.h"
#include "foundation/difficulty.h"
#include "foundation/game_databases.h"
#include "foundation/save_files.h"
#include "game/saves/hub_savers.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/carry_weight.h"
#include "inventory/inventory.h"
#include "inventory/pre_raid_backup.h"
#include "inventory/traders/trader_stock.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "player/loadout.h"
#include "player/player.h"

namespace {

constexpr std::string_view barman = "tradr_bar";

goods stock_in_save(const std::string& file_text, key trader)
{
    goods stock;
    stock.add_all(json_parse(file_text).content["data"]["general"][trader_section(trader)]["items"]);
    return stock;
}

goods at_risk()
{
    // Copied because removing the gambled items changes the array, and the player still carries
    // them. What is carried minus what is left in the copy is what the departure puts at risk.
    const value kept = deep_copy(inventory_get_items());
    loot_array_remove_gambled_items(*kept.as_array());
    goods safe;
    safe.add_all(kept);
    return goods_carried() - safe;
}

goods goods_in(key grid)
{
    goods found;
    for (const loot& stack : customer::stacks_in(grid))
        found.add(stack);
    return found;
}

bool bars_the_train(const loot& stack) { return item_fits_category(stack.item(), "container"); }

bool may_be_moved(const loot& stack)
{
    constexpr double heaviest = 1;  // kg
    return !bars_the_train(stack) && item_get_weight(stack.item(), stack) * stack.quantity() <= heaviest;
}

// Weight doesn't count in the hub, but an overloaded player can't take a step on the raid.
void lighten_the_load()
{
    constexpr double share_of_the_limit = 0.7;
    value_list& carried = inventory_get_items()->items;
    // From the back, so that an erased stack doesn't shift those still to come. The weight is
    // worked out anew each time because a removal lowers it: with a limit of 50, stacks from the
    // grid go while more than 35 is carried.
    for (std::size_t i = carried.size(); i-- > 0;) {
        inventory_check_weight();
        const bool is_heavy = local_player()->player_weight > share_of_the_limit * local_player()->max_weight;
        if (is_heavy && loot(carried[i]).placement() == placement::grid)
            carried.erase(carried.begin() + std::ptrdiff_t(i));
    }
}

}

rehearser::rehearser(std::string_view preset)
{
    difficulty_reset_all(preset);
    save_hub_state();
    start_again();
}

void rehearser::continue_game()
{
    log.clear();
    draw_now_and_then();
    enter_menu();
    if (!choose("continue") || !reach(hub_room) || !until([] { return player_local_state_is(player_state::move); }))
        trace_error("The game could not be continued");
    step(10);
    check_log(*this);
}

void rehearser::check_slot(const promise& made)
{
    // Read before the game continues, as the running game may write the file and change the stock.
    const std::string saved = read_file(db_path(slot_file_name(1))).value_or("");
    continue_game();
    made.check(holdings(), stock_in_save(saved, as_npc(first(kind_by_name(barman), who::asleep_too))->npc_id));
}

// Not by keys: many raids end in a kill and bring nothing home, so there would soon be nothing to trade or to lose.
void rehearser::take_supplies(std::uint32_t seed)
{
    constexpr int stacks_wanted = 10;
    constexpr double pocket_money = 20000, percent_frail = 35, rested = 90;
    continue_game();
    dice_.seed(seed);
    if (!player_loadout_get_loot(*local_player(), placement::weapon_1))
        wear("makarov", placement::weapon_1);
    array& carried = *inventory_get_items();
    fill(carried, placement::grid, stacks_wanted - int(carried.size()));
    std::erase_if(carried.items, [](const value& stack) { return bars_the_train(loot(stack)); });
    lighten_the_load();
    money() = std::max(money(), pocket_money);

    player& me = *local_player();
    const bool frail = dice_.chance(percent_frail);  // and so likely to die on the raid
    me.hp = frail ? 1 : me.hp_max;
    me.thirst = frail ? 0 : rested;
    me.energy = me.fatigue = rested;  // hunger would lower the load that can be carried
    me.radiation_accumulata = 0;
    save_hub_state();
}

std::string rehearser::rehearse(std::uint32_t seed)
{
    dice_.seed(seed);
    start_again();     // the game takes MORVAST_SEED at its start
    note("pad 0 up");  // plugs one in, as `running_game` has
    note("drawing off");
    // Set after start_again(), which plugs the pad in before anyone listens; hence the pad line
    // noted by hand above.
    set_feed_listener([this](const std::string& line) { note(line); });
    continue_game();
    move_goods();
    make_deals();
    go_on_a_raid();
    check_log(*this);
    return script_;
}

// The real program counts its frames from 0, and so waits a little longer for the first key.
void rehearser::note(const std::string& line) { script_ += std::to_string(frame_number()) + " " + line + "\n"; }

void rehearser::expect(stage now, std::vector<promise::outcome> outcomes)
{
    note("say " + promise{now, std::move(outcomes)}.line());
}

void rehearser::move_goods()
{
    constexpr int moves = 8;
    constexpr double arms_length = 20;
    expect(stage::stash, {{holdings()}});
    const instance& chest = *first(kind_by_name("chest_player"), who::asleep_too);
    if (!walk_to(chest, arms_length) || !interact(enum_p_int::stash, {}))
        trace_error("No way to the stash");
    for (int move = 0; move < moves; ++move) {
        // Even moves take from the chest and odd ones from the player, at most 4 each. holdings()
        // counts both sides together, so the one promise stays true throughout.
        const std::vector<loot> stacks = stacks_in(move % 2 ? placement::grid : placement::other_side);
        if (const loot* const stack = dice_.pick(stacks); stack && may_be_moved(*stack))
            quick_move(*stack);
    }
    close_inventory();
    talk_to(barman);
}

void rehearser::make_deals()
{
    constexpr int deals = 3;
    expect(stage::trader, {{holdings()}});
    must_choose("trade");
    must_choose("page ammo");
    for (int deal = 0; deal < deals; ++deal)
        make_a_deal();
    close_inventory();
}

// Now and then the goods are left lying on the table. Only a change of money is written at once.
void rehearser::make_a_deal()
{
    constexpr double percent_struck = 80;
    constexpr int until_deferred_saves = 210;
    const goods before = holdings();
    const std::vector<loot> own = stacks_in(placement::grid), shelf = stacks_in(placement::other_side);
    if (const loot* const stack = dice_.pick(own))
        quick_move(*stack);
    if (const loot* const stack = dice_.pick(shelf))
        click(place_of(*stack));
    if (!dice_.chance(percent_struck))
        return;

    const goods sold = goods_in(placement::sell), bought = goods_in(placement::buy);
    goods stock, left;
    stock.add_all(ui_trading_partner().counter->loot_array);
    // An item of which the counter keeps none gets a limit of 0, where leaving it out would mean
    // no limit at all.
    for (const auto& [item, count] : bought.units)
        left.units[item] = stock.units[item];
    const double gain = ui_trader_calculate_deal_value().net_value_for_player;
    const goods after = with_money(before - sold + bought, gain);
    // A kill may come before or after the deal is saved, so both states are allowed until the
    // outcome is certain. With 20000 in hand and a gain of -300, the second one has 19700.
    expect(stage::trader, {{before}, {after, left}});
    must_choose("deal button");
    // A swap of equal worth is saved later, so these frames must pass before the old state is
    // ruled out.
    if (gain == 0)
        step(until_deferred_saves);
    // Both grids empty means that the deal went through; goods still on the table mean that it
    // didn't, and then the old state must hold.
    if (stacks_in(placement::sell).empty() && stacks_in(placement::buy).empty())
        expect(stage::trader, {{after, left}});
    else
        expect(stage::trader, {{before}});
}

void rehearser::go_on_a_raid()
{
    constexpr double percent_skipped = 50;
    constexpr int frames_of_counting = 240, frames_of_rest = 60;
    const goods at_home = holdings(), departed = at_home - at_risk();
    const double money_at_home = money();
    expect(stage::departure, {{at_home}, {departed}});
    depart(area_id::forest, std::nullopt);

    expect(stage::raid, {{departed}});
    const bool survived = play_raid({.containers = 2}).survived;

    // The raid isn't counted yet at this point, hence one more. After a death the goods are those
    // left at the departure, and the money changes by what came or went since: 20000 at home and
    // 20500 now adds 500.
    const goods back = with_one_more_raid(survived ? holdings() : with_money(departed, money() - money_at_home));
    expect(stage::result, {{departed}, {back}});
    if (!dice_.chance(percent_skipped)) {
        step(frames_of_counting);
        // By now the result must be saved. When the counting is skipped, this promise waits until
        // after come_home().
        expect(stage::result, {{back}});
        step(frames_of_rest);
    }
    come_home();
    expect(stage::result, {{back}});
    step(10);
    note("say " + std::string(end_of_round));
}
