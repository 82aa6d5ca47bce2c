#include "quests/quest_offers.h"

#include "core/find.h"
#include "dialogue/speakers.h"
#include "foundation/save_files.h"
#include "inventory/inventory_target.h"
#include "mods/mod_events.h"
#include "npc/data/npc_definitions.h"
#include "progression/achievements.h"
#include "progression/statistics.h"
#include "quests/quest_database.h"
#include "quests/quest_state.h"

#include <algorithm>

namespace {

// True for a quest that was removed with its mod, or turned in to another giver with the same speaker. Daily quests come again.
bool is_over(const value& offered)
{
    const std::string_view id = offered.text();
    return !id.empty() && !is_daily_quest_id(id) && (!quest_definition(id) || (quest_is_complete(id) && !quest_is_active(id)));
}

class offer_list {
public:
    offer_list(std::string_view npc_id, const speaker_def& speaker, std::string database = inventory_target_db())
        : database_(std::move(database)), name_(std::string(npc_id) + "_quest")
    {
        const value stored = db_read_ext(database_, "NPC", name_);
        // The list keeps its length even if a mod has given the NPC another speaker with fewer places, so that the quests that
        // he has offered can still be turned in to him.
        for (int i = 0; i < std::max<int>(speaker.speaker_quest_max, stored.size()); ++i) {
            const bool is_first_offer = stored.is_undefined() && i < std::ssize(speaker.speaker_quest);
            ids->push(is_first_offer ? speaker.speaker_quest[i] : stored.at(i).text());
        }
        is_stored = !stored.is_undefined();
    }

    bool has(std::string_view id) const { return contains(ids->items, value(id)); }
    void store() const { db_write_ext(database_, "NPC", name_, deep_copy(ids)); }

    void add(std::string_view id) const
    {
        if (value* free = find_in(ids->items, value(""))) {
            *free = id;
            store();
        }
    }

    // Mods may have been added, changed or removed since the list was stored, and may have given the NPC another speaker.
    // Quests that nobody can take any more lose their places, and the speaker's own quests fill the free ones.
    void follow_mods(const speaker_def& speaker) const
    {
        if (std::ranges::count_if(ids->items, is_over) > 0) {
            std::ranges::replace_if(ids->items, is_over, value(""));
            store();
        }
        for (const std::string& id : speaker.speaker_quest)
            if (quest_definition(id) && !quest_is_complete(id) && !has(id))
                add(id);
    }

    const ref<array> ids = make_ref<array>();
    bool is_stored = false;

private:
    std::string database_, name_;
};

// An NPC that doesn't exist, such as one of a removed mod, has no places for quests.
speaker_def speaker_of(std::string_view npc_id)
{
    return npc_get_exists(npc_id) ? speaker_get(npc_get_speaker_id(npc_id, true)) : speaker_def();
}

bool gives(std::string_view npc_id, std::string_view quest_id)
{
    const speaker_def speaker = speaker_of(npc_id);
    return (speaker.is_a_quest_giver || speaker.is_from_a_mod) && offer_list(npc_id, speaker).has(quest_id);
}

// A mod may have renamed the giver of a quest that is under way, or put somebody else in his place.
void take_over_quests(std::string_view npc_id, const offer_list& offers)
{
    for (class_quest_state& slot : quest_slots())
        if (!slot.id.empty() && slot.giver != npc_id && offers.has(slot.id) && !gives(slot.giver, slot.id))
            slot.giver = npc_id;
}

bool is_new(std::string_view quest_id) { return !quest_is_complete(quest_id) && !quest_is_active(quest_id); }

void offer(const class_next_quest& next)
{
    if (const offer_list offers(next.npc_id, speaker_of(next.npc_id)); !offers.has(next.id))
        offers.add(next.id);
}

void offer_follow_ups(const quest_def& quest, bool restock)
{
    if (!quest_is_complete(quest.id))
        return;
    for (const class_next_quest& next : quest.quest_next)
        if (is_new(next.id) || (quest.daily && restock))
            offer(next);
}

}

ref<array> quest_offers(std::string_view npc_id, const speaker_def& speaker)
{
    const offer_list offers(npc_id, speaker);
    if (npc_id != "daily_quest_giver")
        return offers.ids;
    // Each daily quest has the place of its number.
    const ref<array> sorted = make_ref<array>();
    for (int i = 0; i < speaker.speaker_quest_max; ++i)
        sorted->push(i < daily_quest_count && offers.has(daily_quest_id(i)) ? daily_quest_id(i) : "");
    return sorted;
}

void quest_offers_mend(std::string_view npc_id, const speaker_def& speaker)
{
    const offer_list offers(npc_id, speaker);
    offers.follow_mods(speaker);
    if (!offers.is_stored)
        offers.store();
    take_over_quests(npc_id, offers);
}

bool quest_has_offers(std::string_view npc_id)
{
    const ref<array> ids = offer_list(npc_id, speaker_def()).ids;
    return std::ranges::any_of(ids->items, [](const value& id) { return !id.text().empty(); });
}

void quest_assign_new(std::string_view npc_id, std::string_view quest_id)
{
    offer_list(npc_id, speaker_of(npc_id)).add(quest_id);
}

void quest_withdraw_offer(std::string_view npc_id, std::string_view quest_id)
{
    for (const std::string& database : {inventory_target_db(), std::string("pre_raid")}) {
        const offer_list offers(npc_id, speaker_of(npc_id), database);
        std::ranges::replace(offers.ids->items, value(quest_id), value(""));
        offers.store();
    }
}

void quest_line_update(bool restock)
{
    const db_batch batch;
    for (const quest_def& quest : quest_database())
        offer_follow_ups(quest, restock);
    for (const std::optional<quest_def>& daily : daily_quests())
        if (daily)
            offer_follow_ups(*daily, restock);
    // No quest leads to an army's first one, and the leader's list may have been full on joining.
    if (const auto [leader, first_quest] = faction_first_offer(); !first_quest.empty() && is_new(first_quest))
        offer({std::string(first_quest), std::string(leader)});
}

void quest_complete(std::string_view quest_id)
{
    quest_mark_complete(quest_id);
    stat_increment("tot_quests_completed");
    steam_stat_increment("questscompleted");
    eyeforaneye_achievement();
    lastorders_achievement();
    downwiththesickness_achievement();
    mods_perform_event("quest_completed", quest_id);
}
