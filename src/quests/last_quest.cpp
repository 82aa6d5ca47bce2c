#include "quests/last_quest.h"

#include "core/log.h"
#include "quests/quest_state.h"

std::array<bool, 4> last_quest_npp_switches()
{
    if (quest_is_complete("last_quest"))
        return {true, true, true, true};
    NOT_BUILT("the switches of the last quest while it is held");
    return {};
}
