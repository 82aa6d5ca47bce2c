#include "quests/quest_state.h"

#include "core/log.h"

#include <utility>

namespace {

constexpr int most_objectives = 7;
bool load_version_has_changed = false;                 // kept until quests are loaded

ref<array> filled(const value& content) { return ref<array>(new array(value_list(most_objectives, content))); }

}

void quest_load() { NOT_BUILT("quest state"); }

bool quest_is_complete(std::string_view)
{
    NOT_BUILT("quest state");
    return false;
}

value quest_get_next(std::string_view)
{
    NOT_BUILT("quest database");
    return {};
}

value quest_get_kill_list(std::string_view)
{
    NOT_BUILT("kill lists of quests");
    return {};
}

ref<record> class_quest_state()
{
    return ref<record>(new record{{"id", ""}, {"notifica", false}, {"giver", "dummy"}, {"state", ""},
        {"amount_now", filled(0)}, {"notifica_sub", filled(false)}});
}

void quest_set_load_version_has_changed() { load_version_has_changed = true; }
bool quest_take_load_version_has_changed() { return std::exchange(load_version_has_changed, false); }
