/*
 * Runs accepting and turning in a quest while the player talks to an NPC. The partner and the
 * chosen place come from uiGetData(), and the offer list of that NPC turns them into a quest id.
 * Both actions make all their checks first and change the log, inventory and save only afterwards.
 * A turn-in goes through settle, which pays, takes the goods, empties the slot, renews the offers
 * and stores the result. Mod events are held back meanwhile, so that mods don't act on a
 * half-finished change.
 */
#include "quests/quest_dialogue.h"

#include "core/find.h"
#include "core/text.h"
#include "crafting/crafting_modes.h"
#include "crafting/recipes.h"
#include "crafting/tracking.h"
#include "dialogue/speakers.h"
#include "foundation/difficulty.h"
#include "foundation/language.h"
#include "foundation/save_files.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "inventory/pre_raid_backup.h"
#include "items/item_definitions.h"
#include "mods/held_events.h"
#include "mods/mod_events.h"
#include "npc/actors/npc.h"
#include "player/loadout.h"
#include "player/local_player.h"
#include "player/player.h"
#include "player/vitals.h"
#include "progression/achievements.h"
#include "progression/experience.h"
#include "progression/skill_factors.h"
#include "progression/statistics.h"
#include "quests/quest_database.h"
#include "quests/quest_offers.h"
#include "quests/quest_progress.h"
#include "quests/quest_storage.h"
#include "ui/building.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/debug_mode.h"
#include "world/room_services.h"

#include <algorithm>

namespace {

constinit kind_ref message_box{"draw_something"}, conductor{"capotreno"};

// Null as well when the instance is something other than an NPC.
npc* person(instance_id id) { return dynamic_cast<npc*>(find_instance(id)); }
instance_id partner() { return uiGetData().get("npc_instance").instance(); }
// Without a choice this is -1, for which npc_dialogue_get_quest_id gives an empty id.
int chosen_place() { return uiGetData().get("npc_quest_index").whole(-1); }
std::string chosen_quest() { return npc_dialogue_get_quest_id(partner(), chosen_place()); }

void show_offers(uiClassRoot* screen = uiCurrentRoot())
{
    constexpr std::pair<const char*, const char*> frames[] = {{"top left frame", "ZU_vuvudad/ui/empty.ui"},
        {"left frame", "ZU_vuvudad/ui/npc_left_quest_selection.ui"}, {"right frame", "ZU_vuvudad/ui/empty.ui"}};
    for (const auto& [name, file] : frames)
        if (uiClassCommon* const frame = uiFindRelaxed(screen, name))
            frame->ReplaceFromFile(file);
}

// Without the items that no game data defines any more.
quest_reward_list known_items(quest_reward_list entries)
{
    std::erase_if(entries, [](const class_quest_reward& entry) { return !item_exists_in_db(entry.item); });
    return entries;
}

// The quest's initial items, and those rewards of an earlier quest that it needs and the player has lost.
quest_reward_list given_on_accepting(const quest_def& quest)
{
    quest_reward_list given = quest.initial_item;
    // Each entry is judged by itself and given in full: with an amount of 2 and only 1 left, the
    // player gets 2 more.
    std::ranges::copy_if(quest.earlier_reward, std::back_inserter(given),
        [](const class_quest_reward& entry) { return inventory_and_stash_get_total_of_item(entry.item) < entry.amount; });
    return known_items(std::move(given));
}

void give_initial_item(const class_quest_reward& given)
{
    inventory_add_item(given.item, given.amount);
    const std::string text =
        replace_all(language_get_string("item.item_added_to_inventory"), "[ITEM_NAME]", item_get_name(given.item));
    draw_text_with_box(replace_all(text, "[ITEM_QUANTITY]", to_text(given.amount)), false);
}

// An item is only paid if it is an entry of the quest's own list, whatever the screen's fields hold. When the player takes the
// money alone, the quantity is a sum of roubles on top. If the field of the item is still set, the quantity belongs to that item,
// and nothing is added.
std::optional<class_quest_reward> chosen_reward(const quest_def& quest)
{
    const item_id item = uiGetData().get("reward_item");
    const double quantity = uiGetData().get("reward_item_quantity").number();
    if (uiGetData().get("reward_only_cash").truthy())
        return class_quest_reward{"roubles", item ? 0 : quantity};
    // Entries that no longer exist are dropped first. If that leaves none, the quest can still be
    // turned in, for money and experience alone.
    const quest_reward_list rewards = known_items(*quest.reward);
    if (rewards.empty())
        return class_quest_reward{"roubles", 0};
    std::optional<class_quest_reward> chosen;
    // The first entry of the item is taken, and a later one replaces it only if its amount fits
    // exactly. With entries of 1 and 3, a quantity of 3 picks the second, while a quantity of 5
    // stays with the first.
    for (const class_quest_reward& entry : rewards)
        if (entry.item == item && (!chosen || entry.amount == quantity))
            chosen = entry;
    return chosen;
}

// The log counts the stash on a raid too, but a giver out there can only be handed what is carried.
bool goods_are_at_hand(const quest_def& quest)
{
    return std::ranges::all_of(quest.objective, [&](const quest_objective& goods) {
        // Objectives for the same item are added up, as take_goods removes each of them: 3 and 5
        // of one item need 8. One at a time, 5 would seem enough for both.
        double asked = 0;
        for (const quest_objective& other : quest.objective)
            asked += other.is_handed_over() && other.item == goods.item ? other.amount_max : 0;
        // An item that nobody has to hand over has a sum of 0 and passes.
        return asked <= 0
            || asked <= (is_in_hub() ? inventory_and_stash_get_total_of_item : inventory_get_total_of_item)(goods.item);
    });
}

void take_goods(const quest_def& quest)
{
    for (const quest_objective& goods : quest.objective)
        if (goods.is_handed_over())
            inventory_and_stash_remove_item(goods.item, goods.amount_max);
    inventory_clean_up_empty_items();
    player_loadout_update();
}

void pay(const quest_def& quest, const class_quest_reward& reward)
{
    const double bonus = sk_k(sk::increase_quest_reward);
    // Rounded once, after all factors: 1000 roubles with a bonus of 1.1 and a difficulty factor of
    // 0.5 give 550. Experience takes the bonus but no difficulty factor.
    const double xp = nearest_whole(quest.experience * bonus);
    const double money = nearest_whole(quest.money * bonus * difficulty_get(difficulty::pro_quest_money));
    destroy_all(message_box);
    if (player* const who = local_player()) {
        const std::string paid = replace_all(language_get_string("quest.reward.paid"), "[MONEY]", to_text(money));
        draw_text_with_box(replace_all(paid, "[EXPERIENCE]", to_text(xp)), false);
        who->player_money += money;
    }
    if (is_in_raid()) {  // the quest stays turned in after a death, and the next one may need its reward
        // Adds the pay to the stored sum instead of storing player_money, which would also save
        // whatever else the player gained on this raid.
        db_write_ext("raid", "stats", "money", db_read_ext("raid", "stats", "money").number() + money);
        // This goes into the backup from before the raid; the copy that the player carries now is
        // added further down.
        inventory_backup_add_item(reward.item, reward.amount);
    }
    experience().xp += xp;
    if (xp > 0)
        mods_perform_event("experience_gained", xp, "quest");
    stat_add_value("tot_money", money);
    if (reward.amount > 0)
        inventory_add_item(reward.item, reward.amount);
    faction_add_rep(factions::player, quest.faction, nearest_whole(quest.reputation * difficulty_get(difficulty::pro_quest_rep)));
    if (quest.daily) {
        stat_increment("tot_daily_quests_completed");
        steam_stat_increment("dailyquestscompleted");
    }
}

// In the hub, stores pay, goods and log in one write. On a raid it stores only that
// the quest was turned in, as the pay outlasts a death, too.
void keep_turn_in(std::string_view id)
{
    if (!is_in_hub())
        return quest_store_turn_in(id);
    quest_save();
    faction_save();
    save_player_status();
    save_exp();
    save_stat();
    db_force_save("shared");
}

// Goes over sleeping NPCs too, as a finished quest can change the offers of others than the giver.
void renew_offers(npc& giver)
{
    giver.speaker_tables = lista_text();
    for (npc& someone : each_npc(who::asleep_too)) {
        if (someone.quest_max <= 0)
            continue;
        const speaker_def speaker = speaker_get(someone.npc_speaker_id);
        quest_offers_mend(someone.npc_id.view(), speaker);  // a place is free now, and others may have offered the same quest
        // Read after the mending, or the NPC would keep the list from before it.
        someone.quest_array = quest_offers(someone.npc_id.view(), speaker);
    }
}

// Expects that the caller has checked goods, reward and space, as nothing here can refuse. The
// batch spans all steps, so their writes belong together.
void settle(const quest_def& quest, const class_quest_reward& reward, class_quest_state& slot, npc& giver)
{
    const db_batch batch;
    pay(quest, reward);
    take_goods(quest);
    // Emptying the slot wipes its id, which the steps below still need, so it is moved out first.
    const std::string id = std::exchange(slot, {}).id;
    item_tracking_reset();
    quest_withdraw_offer(giver.npc_id.view(), id);
    quest_complete(id);
    quest_line_update();
    renew_offers(giver);
    // Comes last, so that the save has the pay, the emptied slot and the completed quest.
    keep_turn_in(id);
}

}

int npc_dialogue_get_quest_count(instance_id giver)
{
    const npc* const speaker = person(giver);
    return speaker && speaker->quest_max > 0 ? int(speaker->quest_array->size()) : 0;
}

std::string npc_dialogue_get_quest_id(instance_id giver, int index)
{
    const npc* const speaker = person(giver);
    return speaker && index >= 0 ? std::string(speaker->quest_array->at(index).text()) : "";
}

const class_quest_state* npc_dialogue_find_slot(instance_id giver, int index)
{
    const std::string id = npc_dialogue_get_quest_id(giver, index);
    // The giver has to match too, since another NPC may offer a quest that is already held. A
    // filled id means that person(giver) was found, so it is not null here.
    for (const class_quest_state& slot : quest_slots())
        if (!id.empty() && slot.id == id && slot.giver == person(giver)->npc_id.view())
            return &slot;
    return nullptr;
}

const class_quest_state* npc_dialogue_current_slot() { return quest_find_slot(chosen_quest()); }

bool npc_dialogue_get_quest_state_current_is_active()
{
    const class_quest_state* const slot = npc_dialogue_current_slot();
    return slot && !slot->completed;
}

bool npc_dialogue_get_quest_state_current_is_completed() { return quest_tasks_done(chosen_quest()); }

// Accepting works on a raid as well, but is written to the save here only in the hub.
void npc_dialogue_quest_accept()
{
    const quest_def* const quest = quest_definition(chosen_quest());
    // A daily quest may be accepted although its id counts as complete; a fixed one may not.
    if (!quest || npc_dialogue_find_slot(partner(), chosen_place()) || (!quest->daily && quest_is_complete(quest->id)))
        return draw_text_with_box("You already have this quest!");
    if (faction_get_rep(factions::player, quest->faction) < quest->rep_min)
        return draw_text_with_box(
            replace_all(language_get_string("ui.reputation_level_required"), "[REPUTATION_MINIMUM]", to_text(quest->rep_min)),
            false);
    // A free place of the log is one with an empty id.
    class_quest_state* const slot = find_in(quest_slots(), "", &class_quest_state::id);
    if (!slot)
        return draw_text_with_box("You have reached the max task limit!");
    // Space is checked for the whole list at once and before the slot is filled, so a refusal
    // leaves no quest without its items.
    const quest_reward_list given = given_on_accepting(*quest);
    if (!given.empty() && !inventory_check_for_space_for_quest(to_value(given)))
        return draw_text_with_box("Not enough inventory space!");

    // Declared outside the batch's block, so the events are let go only after the batch has ended
    // and the offers are drawn.
    const held_mod_events events;
    {
        const db_batch batch;
        *slot = {.id = quest->id, .giver = person(partner())->npc_id.str()};
        item_tracking_reset();
        if (quest->id == "last_quest")  // the conductor has a new stop
            for (npc& host : each_npc(conductor, who::asleep_too))
                host.speaker_tables = lista_text();
        draw_text_with_box(
            replace_all(language_get_string("quest.quest_accepted"), "[QUEST_NAME]", language_get_string(quest->name)), false);
        std::ranges::for_each(given, give_initial_item);
        if (is_in_hub()) {
            quest_save();
            set_controller_timer(timer_quest_items, 1);
        }
        mods_perform_event("quest_accepted", quest->id, slot->giver);
    }
    show_offers();
}

// Debug mode skips the checks for completion, giver and goods, but still needs a held quest, a
// valid reward and space for it.
void npc_dialogue_quest_turn_in()
{
    // Kept as a copy, because settle empties the slot and renews the list that the id was read
    // from.
    const std::string id = chosen_quest();
    {
        const held_mod_events events;
        class_quest_state* const slot = quest_find_slot(id);
        const quest_def* const quest = quest_definition(id);
        if (!slot || !quest)
            return draw_text_with_box("You have not accepted this task yet!");
        npc& giver = *person(partner());
        // Has to run before completed is read below, so that the answer rests on the items held at
        // this moment.
        quest_items_recount();
        if (!general_debug() && (!slot->completed || slot->giver != giver.npc_id.view()))
            return draw_text_with_box("You have not completed this task yet!");
        if (!general_debug() && !goods_are_at_hand(*quest))
            return draw_text_with_box("quest.goods_not_carried");
        const std::optional<class_quest_reward> reward = chosen_reward(*quest);
        if (!reward)
            return draw_text_with_box("You have to choose an item as your reward!");
        // The goods are still in the inventory at this point, so the room that they will free
        // doesn't count.
        if (reward->amount > 0 && !inventory_check_for_space(reward->item, reward->amount))
            return draw_text_with_box("Not enough inventory space!");

        settle(*quest, *reward, *slot, giver);
        lista_craft();
        crafting_initialize();
        // Otherwise the next turn-in would start with this quest's choice.
        npc_dialogue_forget_reward();
    }  // now the mods hear of it, and may have another quest for the list
    // This one quest ends the talk: its layer is closed and the player can move again, instead of
    // seeing the list.
    if (id != "igor_supplies")
        return show_offers();
    if (uiClassOnion* const screens = uiOnionCurrent())
        screens->LayerDelete(uiOnionCurrentLayer());
    player_set_local_state(player_state::move);
}

void npc_dialogue_offers_changed(const npc& giver)
{
    uiClassRoot* const talk = uiLayerGetRoot(key("npc"));
    uiClassCommon* const page = uiFindRelaxed(talk, "left frame");
    // Redraws only while the left frame shows a list of offers and the talk is with this giver.
    // The root is fetched by its name, as another layer may be on top.
    if (page && page->Get(key("offers")).is_array() && partner() == giver.id())
        show_offers(talk);
}

void npc_dialogue_forget_reward()
{
    uiGetData().set("reward_item", value());
    uiGetData().set("reward_item_quantity", 0);
    uiGetData().set("reward_only_cash", false);
}
