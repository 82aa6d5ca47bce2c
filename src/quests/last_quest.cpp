#include "quests/last_quest.h"

#include "quests/quest_state.h"

std::array<bool, 4> last_quest_npp_switches()
{
    if (quest_is_complete("last_quest"))
        return {true, true, true, true};
    std::array<bool, 4> turned_off{};
    if (const class_quest_state* const slot = quest_find_slot("last_quest"))
        for (std::size_t i = 0; i < turned_off.size(); ++i)
            turned_off[i] = slot->amount_now[i] >= 1;
    return turned_off;
}
