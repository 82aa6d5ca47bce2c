#include "progression/progress.h"

#include "core/log.h"

double player_xp()
{
    NOT_BUILT("experience");
    return 0;
}

int player_xp_level()
{
    NOT_BUILT("experience");
    return 0;
}

std::vector<numbered_level> skill_levels()
{
    NOT_BUILT("skills");
    return {};
}

std::vector<numbered_level> base_module_levels()
{
    NOT_BUILT("hub base");
    return {};
}

std::vector<base_slot> base_slots()
{
    NOT_BUILT("hub base");
    return {};
}

void stat_reset_all_values() { NOT_BUILT("statistics"); }

ref<record> statistics()
{
    NOT_BUILT("statistics");
    return make_ref<record>();
}
