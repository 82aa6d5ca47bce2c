/*
 * Restocks the traders and renews the hub's quests and supplies. Outside the hub or during a trade
 * a stored flag puts off what can't be done yet, and time_restock_if_forced catches up later.
 */
#include "environment/time/restock.h"

#include "foundation/save_files.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/traders/trader_money.h"
#include "npc/actors/npc.h"
#include "progression/base_slots.h"
#include "quests/daily_quests.h"
#include "quests/quest_offers.h"
#include "world/families.h"
#include "world/gamedata.h"
#include "world/location.h"

namespace {

void forget_what_was_sold()
{
    db_open("general");
    db_write("traders", "money", trader_full_shared_money());
    for (const key npc_id : gamedata("npc").ids)
        db_section_delete(trader_section(npc_id));
    db_section_delete("Module preso");
    db_close();
}

void refresh_hub()
{
    // Groups the writes of the whole refresh.
    const db_batch batch;
    db_write_ext("general", "quest", "daily generated", false);
    generate_dailies();
    quest_line_update(true);
    for (instance& person : each(family::npc_parent, who::asleep_too)) {
        person.set_timer(npc::timer_quest_offers, 1);
        person.set_timer(npc::timer_supplies, 1);
    }
    base_slots_restock();
}

}

void time_restock_traders()
{
    if (!exists(family::controller, who::asleep_too))
        return;
    const bool waits = !is_in_hub() || ui_is_trading();
    db_write_ext("general", "restock", "force", waits);
    // Away from the hub the sales are forgotten at once and only the refresh waits; during a trade
    // both wait, so the stock doesn't change under the open screen.
    if (!ui_is_trading())
        forget_what_was_sold();
    if (!waits)
        refresh_hub();
}

void time_restock_if_forced()
{
    static constinit db_reader general{"general"};
    static const key restock{"restock"}, force{"force"};
    const value* forced = general.find(restock, force);
    // In the hub and without a trade nothing has to wait, so this call also clears the flag and
    // the restock isn't repeated.
    if (forced && forced->truthy() && is_in_hub() && !ui_is_trading())
        time_restock_traders();
}
