// The rummager's ways between one screen and the next.

#include "rummager.h"

#include "engine/input/input_feed.h"
#include "foundation/settings.h"
#include "game/menu/leaving.h"
#include "game_ui/inventory/screen.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "items/item_getters.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "progression/hub_base.h"
#include "progression/skill_factors.h"
#include "quests/quest_database.h"
#include "quests/quest_offers.h"
#include "quests/quest_progress.h"
#include "quests/quest_state.h"
#include "returning.h"
#include "training.h"
#include "ui/layers.h"
#include "world/families.h"
#include "world/location.h"

namespace {

// What is worn counts as something else than a new one.
goods specimens_owned()
{
    std::vector<ref<array>> lists = stash_get_unlocked_pages();
    lists.push_back(inventory_get_items());
    goods found;
    for (const ref<array>& list : lists)
        for (const value& entry : list->items)
            if (const loot stack(entry); stack.quantity() > 0)
                found.count(stack.item().str() + (stack.durability() < 100 ? " at " + to_text(stack.durability()) + " %" : ""),
                    stack.quantity());
    return found;
}

}

void rummager::settle_in()
{
    settings_set("close_inv", true);
    settings_set("bunker_animation", dice_.chance(50));
    for (int module = 0; module < base_module_count(); ++module)
        base_module_set_level(base_component(module), 3);
    build_module(base_component::workshop, 3);  // repairs nothing without a place in the base
    recover();
}

void rummager::recover()
{
    player& who = *local_player();
    who.hp = who.hp_max;
    who.energy = who.thirst = who.fatigue = 50;
    who.wound = who.bleed = who.radiation_accumulata = 0;
}

void rummager::open_stash_or_chest()
{
    if (is_in_hub() && dice_.chance(50))
        return open_stash();
    const auto* const old = dynamic_cast<container*>(nearest(family::chest_general, local_player()->position()));
    if (!old)
        return;
    if (old->tipo == "discard" && container_get_items(*old)->items.empty())
        fault_ = "a heap of nothing lies about";
    open(*old);
}

void rummager::open_new_chest()
{
    const container& chest = put_chest({});
    const ref<array> stacks = container_get_items(chest);
    fill(*stacks, placement::other_side, int(dice_.whole(0, 25)));
    for (const value& entry : stacks->items) {
        const loot stack(entry);
        stack.set(loot_key::seen, dice_.chance(90));
        if (item_get_stack_max(stack.item()) == 1)
            stack.set_durability(double(dice_.whole(10, 100)));
    }
    goods found;
    found.add_all(stacks);
    books_.expect(found);
    open(chest);
}

npc& rummager::find_trader()
{
    const kind_id kind = kind_by_name(is_in_hub() ? "tradr_bar" : "junk_trader");
    if (!exists(kind, who::asleep_too)) {
        as_npc(&create(kind, local_player()->position()))->can_be_damaged = false;  // nor leave a body to be looted
        step(4);
    }
    return *as_npc(first(kind, who::asleep_too));
}

void rummager::visit_trader()
{
    npc& trader = find_trader();
    trader.money_trader = 100'000;
    bring("bread", 2);  // which may be eaten off the table
    trade_with(facts_of(trader.kind()).name);
}

void rummager::visit_workbench()
{
    if (!is_in_hub())
        return;
    if (dice_.chance(50)) {
        bring("makarov", 1, double(dice_.whole(0, 99)));
        open_workbench("repair_gear");
        pick("makarov");
        return;
    }
    for (const char* part : {"ak_74", "mod_foregrip_1", "mosin", "mod_scope_pu"})
        bring(part, 1);
    open_workbench("mod_weapons");
    if (dice_.chance(60))
        pick(dice_.chance(50) ? "ak_74" : "mosin");  // to the screen of its attachments
}

// Nothing, where there is no room: it would be squeezed in over other stacks.
void rummager::bring(item_id item, double quantity, double durability)
{
    if (!inventory_check_for_space(item, quantity))
        return;
    const goods before = goods_owned();
    inventory_add_item(item, quantity, durability);
    books_.expect(goods_owned() - before);
}

// The trader asks for some of what is carried, and pays at once.
void rummager::hand_in()
{
    constexpr const char* errand = "errand";
    const value_list& carried = inventory_get_items()->items;
    const loot asked(carried.empty() ? value() : *dice_.pick(carried));
    if (!asked || asked.quantity() <= 0 || item_get_stack_max(asked.item()) == 1)  // nothing that is taken with what is on it
        return;
    if (!quest_definition(errand))
        quest_add({.id = errand, .money = 700});
    quest_def& quest = *quest_definition(errand);
    quest.objective = {quest_create_collect(asked.item(), double(dice_.whole(1, std::int64_t(asked.quantity()))))};
    *quest.reward = {{"bandage", 2}};
    goods reward, change;
    reward.add("bandage", 2);
    change.add(asked.item(), -quest.objective.front().amount_max);
    change.count("money", nearest_whole(quest.money * sk_k(sk::increase_quest_reward)));

    npc& giver = find_trader();
    const std::string name = giver.npc_id.str();
    quest_withdraw_offer(name, "mr_junk_ring");  // on a raid he has a single place
    quest_withdraw_offer(name, errand);
    quest_assign_new(name, errand);
    quest_slots().back() = {.id = errand, .giver = name};
    quest_items_recount();
    giver.set_timer(npc::timer_quest_offers, 1);
    step(2);
    walk_up_to(facts_of(giver.kind()).name);
    if (talk() && choose("task") && turn_in(errand)) {
        books_.expect(change + reward);
        if (is_in_raid())
            rewards_ = rewards_ + reward;
        ++done["handed in"];
    }
    quest_slots().back() = {};
    leave_talk();
}

// Finds something that only daily quests ask for. Every other time it stays with the player; otherwise he abandons such a quest,
// and with it all that he has found so far.
void rummager::abandon()
{
    constexpr const char* found = "quest_dcm_sawmill_1";
    bring(found, 1);
    if (!is_in_hub() || dice_.chance(50))
        return;
    goods change;
    change.add(found, -inventory_and_stash_get_total_of_item(found));
    quest_slots().front() = {.id = daily_quest_id(0)};
    press('J');
    for (const char* button : {"pda.page.tasks", "abandon", "abandon"})
        choose(button);
    close();
    if (quest_slots().front().id.empty()) {
        books_.expect(change);
        ++done["abandoned"];
    }
    quest_slots().front() = {};
}

void rummager::close_everything()
{
    feed_button(buttons::left, false);
    if (ui_inventory_root())
        ui_inventory_close_all();
    uiDefaultOnion().Clear();
    step(2);
}

// What lies about stays behind.
void rummager::set_out_or_come_home()
{
    if (is_in_hub())
        return set_out();
    close_everything();  // no exit takes somebody who looks into a bag
    books_.expect(goods() - goods_lying_about());
    come_home(true);
    recover();
}

// With a loaded weapon, and rounds to load it again.
void rummager::set_out()
{
    constexpr int different_maps = 7;
    close_everything();
    const loot worn = inventory_find_loot(placement::weapon_1);
    const loot gun = worn ? worn : wear("makarov", placement::weapon_1);
    gun.set_ammo_quantity(item_weapon_get_magazine(gun.item()));
    bring(gun.ammo_id(), 10);
    at_departure_ = goods_owned() - goods_lying_about();
    condition_at_departure_ = specimens_owned();
    rewards_ = {};
    leave_for(area_id::forest, std::uint32_t(dice_.whole(1, different_maps)));
    destroy_all(family::npc_parent, farewell::quiet);  // nobody else takes or drops anything
    step(2);
    recover();
    books_.expect_total(at_departure_ + goods_lying_about());
    ++done["raids"];
}

// Gives back what departure kept, however it was used meanwhile. Money stays.
void rummager::die()
{
    if (!is_in_raid())
        return;
    goods total = at_departure_ + rewards_;
    total.units["money"] = money();
    local_player()->hp = 0;
    step(3);
    come_home(false);
    recover();
    books_.expect_total(total);
    ++done["deaths"];
    if (const goods others = specimens_owned() - condition_at_departure_; !(others == rewards_))
        fault_ = "other specimens came back: " + others.text();
}

// A raid is lost by it, but not what was owned.
void rummager::quit()
{
    const goods total = is_in_raid() ? at_departure_ : goods_owned() - goods_lying_about();
    note(is_in_raid() ? "on a raid" : "in the hub");
    if (dice_.chance(50))
        exit_to_main_menu();
    else
        game_close();
    continue_after_crash(*this);
    settle_in();
    books_.expect_total(total);
    ++done["quits"];
}
