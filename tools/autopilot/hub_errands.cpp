/*
 * Does what lies between two raids: healing, eating, trading, and setting out again. The errands
 * work through the dialogues and screens as a player would, choosing lines by name, and a line
 * that is not there ends in a reported error. depart picks up a weapon if there is none, sets the
 * seed, finds the way to the area that the quests allow and then boards, returning once the player
 * can move in the raid.
 */
#include "autopilot.h"

#include "dialogue/map_travel.h"
#include "game/raid/departure.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/inventory.h"
#include "inventory/prices.h"
#include "items/item_getters.h"
#include "npc/actors/npc.h"
#include "player/loadout.h"
#include "player/player.h"
#include "quests/quest_state.h"
#include "world/seeds.h"
#include "worldgen/map_generator.h"
#include "worldgen/raid_map.h"

namespace {

constexpr int frames_of_patience = 6000;

loot first_weapon() { return player_loadout_get_loot(*local_player(), placement::weapon_1); }

// Keeps what cannot be traded, medicine, and cartridges for the first weapon. All else in the grid
// is sold by trade.
bool is_worth_keeping(const loot& stack)
{
    return !item_can_be_traded(stack.item()) || item_fits_category(stack.item(), "medication")
        || stack.item() == item_id(first_weapon().ammo_id());
}

}

std::string trade_report::text() const { return join_text({"sold for ", earned, ", bought for ", spent}); }

void autopilot::talk_to(std::string_view kind)
{
    constexpr double speaking_distance = 16;
    const instance& host = the(kind);
    const bool has_arrived = walk_to(host, speaking_distance);
    if (!has_arrived || !interact(enum_p_int::talk, host.id()) || !is_talking())
        trace_error(has_arrived ? "No talk with " : "No way to ", kind, " at ", host.x(), ", ", host.y(), " from ",
            local_player()->x(), ", ", local_player()->y());
}

// Whatever can be worn or held goes into its free slot.
void autopilot::take_up_a_weapon()
{
    // A filled first slot ends the matter, so backpacks and armor are put on only when the weapon
    // is missing too.
    if (first_weapon())
        return;
    tap(input_action::inventory);
    step(2);
    for (const loot& stack : stacks_in(placement::grid))
        for (const char* category : {"weapon", "backpack", "armor"})
            if (item_fits_category(stack.item(), category))
                send_across(stack);
    go_back();
}

void autopilot::depart(area_id area, std::optional<std::uint32_t> seed)
{
    take_up_a_weapon();
    // The seed has to be set before the journey is chosen, as the map is made from it.
    if (seed)
        set_next_raid_seed(*seed);
    // The power plant has a line of its own while the last quest is under way. An area that the
    // conductor's map does not offer yet is entered directly.
    if (area == area_id::power_plant && check_quest_in_corso("last_quest") == 1) {
        talk_to("capotreno");
        must_choose("go_to_npp");
    } else if (npc_dialogue_map_is_unlocked(area)) {
        talk_to("capotreno");
        must_choose("choose_map");
        must_choose("stop " + std::to_string(int(area)));
        must_choose("go");
    } else {
        go_to_map(area);
    }
    board();
}

// Waits twice, for the map to be finished and for the player to be free to move, so that the raid
// can be played as soon as this returns.
void autopilot::board()
{
    if (!until([] { return raid_map() && raid_map()->state >= map_generator::waiting_for_player; }, frames_of_patience))
        trace_error("The map was never finished");
    press(keys::space);
    press(keys::space);  // skips the ride
    if (!until([] { return raid_is_playable() && player_local_state_is(player_state::move); }, frames_of_patience))
        trace_error("The player never came into the raid");
}

trade_report autopilot::run_errands()
{
    if (local_player()->hp < local_player()->hp_max_total || local_player()->radiation_accumulata > 0) {
        talk_to("trader_medic");
        for (const char* line : {"heal", "wounds", "health", "radiation", "back", "back"})
            must_choose(line);
    }
    talk_to("tradr_bar");
    for (const char* line : {"barman_refill", "food", "drink", "back", "trade"})
        must_choose(line);
    const trade_report deals = trade();
    close_inventory();
    return deals;
}

trade_report autopilot::trade()
{
    constexpr double rounds_for_a_raid = 150;
    // Goods and money are noted before the sale, after it and at the end. With 500, 700 and 550 in
    // money, 200 was earned and 150 spent.
    const goods brought = goods_carried();
    const double money_brought = money();
    for (const loot& stack : stacks_in(placement::grid))
        if (!is_worth_keeping(stack))
            quick_move(stack);
    must_choose("deal button");
    const goods kept = goods_carried();
    const double money_after_sale = money();

    must_choose("page ammo");
    const item_id cartridge = first_weapon().ammo_id();
    // Buys one stack at a time until 150 rounds are reached, so it may overshoot: from 140 a stack
    // of 30 leads to 170. It also stops when the trader has none left or something still lies in
    // the buying grid.
    while (
        in_stock(cartridge) && inventory_get_total_of_item(cartridge) < rounds_for_a_raid && stacks_in(placement::buy).empty()) {
        const double before = inventory_get_total_of_item(cartridge);
        click(place_of(in_stock(cartridge)));
        must_choose("deal button");
        // A deal that brought no rounds, for want of money for instance, would otherwise be tried
        // for ever.
        if (inventory_get_total_of_item(cartridge) == before)
            break;
    }
    return {.sold = brought - kept,
        .bought = goods_carried() - kept,
        .earned = money_after_sale - money_brought,
        .spent = money_after_sale - money()};
}
