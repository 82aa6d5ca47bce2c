#include "quests/quest_state.h"

#include "core/lifetime.h"
#include "core/log.h"
#include "world/room_services.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int most_objectives = 7;

struct quest_log {
    quest_log()
    {
        for (int slot = 0; slot < quest_slot_count; ++slot)
            slots->push(class_quest_state());
    }

    ref<array> slots = make_ref<array>();
    bool load_version_has_changed = false;  // kept until quests are loaded
};
slot_state<quest_log> state;

ref<array> filled(const value& content) { return ref<array>(new array(value_list(most_objectives, content))); }

}

void quest_load() { NOT_BUILT("quest state"); }
void quest_save() { NOT_BUILT("quest state"); }
void quest_line_update() { NOT_BUILT("quest state"); }
void complete_base_building_quest() { NOT_BUILT("the quest for building the base"); }

bool npc_dialogue_get_quest_state_current_is_completed()
{
    NOT_BUILT("quests in dialogues");
    return false;
}

void quest_items_recount() { NOT_BUILT("quest items"); }

const ref<array>& quest_slots() { return state->slots; }

value quest_definition(std::string_view)
{
    NOT_BUILT("quest database");
    return {};
}

bool quest_is_active(std::string_view id)
{
    return !id.empty() && std::ranges::any_of(*quest_slots(), [&](const value& slot) { return slot["id"].text() == id; });
}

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

void quest_assign_new(std::string_view, std::string_view) { NOT_BUILT("offers of quests"); }

double quest_objective_place::progress() const { return quest_slots()->at(slot)["amount_now"].at(index).number(); }

void quest_objective_place::fulfil() const
{
    set_progress(1);
    set_controller_timer(timer_quest_items, 1);
}

void quest_objective_place::set_progress(double amount) const
{
    if (array* const amounts = quest_slots()->at(slot)["amount_now"].as_array())
        amounts->set(index, amount);
}

quest_objective_place quest_objective_at(int slot, int index)
{
    const value id = quest_slots()->at(slot)["id"];
    return {slot, index, id.text().empty() ? value() : quest_definition(id.text())["objective"].at(index)};
}

std::vector<quest_objective_place> quest_objectives_of_type(std::string_view type)
{
    std::vector<quest_objective_place> found;
    for (int slot = 0; slot < quest_slot_count; ++slot) {
        const value id = quest_slots()->at(slot)["id"];
        const value objectives = id.text().empty() ? value() : quest_definition(id.text())["objective"];
        for (int index = 0; index < static_cast<int>(objectives.size()); ++index)
            if (objectives.at(index)["type"].text() == type)
                found.push_back({slot, index, objectives.at(index)});
    }
    return found;
}

value quest_get_kill_list(std::string_view)
{
    NOT_BUILT("kill lists of quests");
    return {};
}

ref<record> class_quest_state()
{
    return ref<record>(new record{{"id", ""}, {"notifica", false}, {"giver", "dummy"}, {"state", ""}, {"amount_now", filled(0)},
        {"notifica_sub", filled(false)}});
}

void quest_set_load_version_has_changed() { state->load_version_has_changed = true; }
bool quest_take_load_version_has_changed() { return std::exchange(state->load_version_has_changed, false); }

void complete_quest(std::string_view, int) { NOT_BUILT("quests"); }
