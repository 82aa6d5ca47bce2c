/*
 * Plays out conversations and trades by keys and dialogue choices, and reads the outcome from the
 * UI data, the open screen and the quest log. walk_up_to() or meet() first brings player and
 * speaker together, then talk() opens the dialogue that the choices need. Quest offers are looked
 * up through the partner named in the UI data, so they can be found only while somebody is being
 * talked to.
 */
#include "customer.h"

#include "engine/space/collision.h"
#include "game_ui/inventory/loot_look.h"
#include "game_ui/inventory/screen.h"
#include "game_ui/inventory/trade_screen.h"
#include "npc/actors/npc.h"
#include "player/interact/interact.h"
#include "player/player.h"
#include "quests/quest_database.h"
#include "quests/quest_dialogue.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/families.h"

#include <algorithm>

namespace {

instance_id partner() { return uiGetData().get("npc_instance").instance(); }

}

npc& customer::walk_up_to(std::string_view kind)
{
    npc* const found = as_npc(first(kind_by_name(kind), who::asleep_too));
    if (!found)
        trace_error("Nobody of the kind \"", kind, "\" is here");
    // Offsets from the npc, tried in this order. For an npc at (100, 200) whose first side is
    // blocked, the player lands at (88, 200). If all four are blocked he is put on the npc's own
    // position.
    constexpr point sides[] = {{0, 15}, {-12, 0}, {12, 0}, {0, -12}};
    const auto is_free = [&](point side) {
        return !overlap_at(*local_player(), found->position() + side, {family::solid, family::solid_can_see});
    };
    const point* const side = std::ranges::find_if(sides, is_free);
    player_arrive_at(*local_player(), found->position() + (side == std::end(sides) ? point{} : *side));
    step(10);
    return *found;
}

npc& customer::meet(const char* speaker)
{
    constexpr double room = 24;  // so that talk() reaches nobody else
    if (const instance* const other = nearest(family::npc_parent, local_player()->position());
        other && distance(other->position(), local_player()->position()) < room)
        player_arrive_at(*local_player(), other->position() + point{0, 2 * room});
    // Read after the possible move above, so the stranger appears beside the new place.
    const point place = local_player()->position();
    npc& stranger = *as_npc(&create(kind_by_name("engineer"), place + point{10, 0}));
    stranger.npc_speaker_id = key(speaker);
    step(4);
    return stranger;
}

bool customer::talk()
{
    press('F');
    return is_talking();
}

bool customer::trade_with(std::string_view kind)
{
    walk_up_to(kind);
    // Each step needs the one before it: without a dialogue there is no trade to choose.
    return talk() && choose("trade") && ui_is_trading();
}

void customer::leave_talk()
{
    // Nested pages take more than one step back. The limit ends the loop even if the dialogue
    // stays open.
    for (int i = 0; i < 3 && is_talking(); ++i)
        choose("back");
}

bool customer::choose_offer(const std::string& id)
{
    // Offers are chosen by position: an id that is second in the partner's list gives "offer 1".
    // An id that isn't offered clicks nothing.
    for (int i = 0; i < npc_dialogue_get_quest_count(partner()); ++i)
        if (npc_dialogue_get_quest_id(partner(), i) == id)
            return choose("offer " + std::to_string(i));
    return false;
}

bool customer::accept(const std::string& id) { return choose_offer(id) && choose("accept") && quest_is_active(id); }

bool customer::shows_all_rewards(const std::string& id)
{
    step(3);
    const uiClassCommon* const grid = find("reward inventory");
    // The count catches a missing reward, the centres catch one drawn outside the grid. The quest
    // must be defined.
    return grid && grid->children().size() == quest_definition(id)->reward->size()
        && std::ranges::all_of(
            grid->children(), [&](const ui_element& one) { return grid->world.contains(one->world.centre()); });
}

bool customer::turn_in(const std::string& id)
{
    if (!choose_offer(id) || !shows_all_rewards(id))
        return false;
    // shows_all_rewards() has already found this grid.
    click(find("reward inventory")->children().back()->world.centre());
    return choose("turn in") && !quest_is_active(id);
}

bool customer::is_talking() { return uiDefaultOnion().LayerExists(key("npc")); }
std::string customer::words() { return std::string(uiGetData().get("npc_says").text()); }
double& customer::money() { return local_player()->player_money; }

loot customer::in_stock(item_id item) const
{
    for (const loot& stack : stacks_in(placement::other_side))
        if (stack.item() == item)
            return stack;
    return {};
}

std::vector<loot> customer::stacks_in(key grid)
{
    // Stays empty when no screen is open or it has no such grid.
    std::vector<loot> stacks;
    if (const uiClassCommon* const box = ui_inventory_root() ? ui_inventory_root()->Find(grid) : nullptr)
        for (const ui_element& element : box->children())
            stacks.push_back(ui_element_loot(*element));
    return stacks;
}
