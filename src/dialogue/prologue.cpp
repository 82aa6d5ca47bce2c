/*
 * Passes events from the rest of the game on to the prologue's director, and packs the chosen
 * loadout into two containers. The event functions look the director up at each call and act only
 * in the stages that their event belongs to, so a call at another time changes nothing. The
 * packing needs no director and makes its stacks anew for each call.
 */
#include "dialogue/prologue.h"

#include "dialogue/prologue_director.h"
#include "foundation/save_database.h"
#include "inventory/inventory_target.h"
#include "inventory/loadouts.h"
#include "inventory/placements.h"
#include "items/item_getters.h"
#include "items/loot_grid.h"
#include "items/weapons.h"
#include "player/loadout.h"
#include "player/player.h"
#include "world/location.h"

#include <algorithm>

namespace {

using stage = prologue_director::stage;

// A repeated event doesn't prolong the stage, because `start_timer` leaves the count as it is.
void end_stage(stage which, int frames)
{
    if (prologue_director* const story = the_prologue(); story && story->state == which)
        story->start_timer(frames);
}

// The grid only finds out what fits; `stacks` is the result. A stack is added to it only when the
// grid has taken it, so the two stay in step.
struct packed_chest {
    bool put(const loot& stack)
    {
        if (!loot_grid_put(grid, stack))
            return false;
        stacks->push(stack.data());
        return true;
    }

    class_loot_grid grid{inventory_columns, inventory_rows};
    ref<array> stacks = make_ref<array>();
};

// A weapon without a kind of ammunition doesn't count as a gun.
bool can_be_fired(const loot& stack) { return item_exists(item_weapon_get_ammo(stack.item())); }

// Returns the stacks of the chosen loadout. If a mod has left no gun in it, a pistol is added, because the lessons need one.
// Viktor gives the player the rounds for it.
std::vector<loot> issued_stacks()
{
    std::vector<loot> stacks = loadout_make_stacks(item_id(db_read_ext(inventory_target_db(), "loadout", "id", "equipment_1")));
    if (std::ranges::none_of(stacks, can_be_fired))
        stacks.insert(stacks.begin(), class_loot("makarov", 1));
    return stacks;
}

}

void prologue_try_tutorial_jam(player& shooter)
{
    prologue_director* const story = the_prologue();
    if (!story || story->tutorial_jam_fired || !map_is(area_id::prologue))
        return;
    // The stage after these two is `player_clear_jam`. If no shot jams the gun here, that stage
    // finds nothing to clear and starts its timer at once.
    if (story->state != stage::player_look_for_medical_box && story->state != stage::player_loot_medical_box)
        return;
    if (player_loadout_get_fire_mode(shooter, shooter.weapon_slot_now) == "bolt_action" || !prologue_bandit_is_near())
        return;
    player_loadout_set_jammed(shooter.weapon_slot_now, true);
    story->tutorial_jam_fired = true;
}

void prologue_note_deal()
{
    if (prologue_director* const story = the_prologue(); story && story->state == stage::player_trade)
        story->deal_done = true;
}

// Always packs both containers, because a stack that doesn't fit into its own goes into the other one.
ref<array> prologue_chest_from_loadout(bool equipment)
{
    packed_chest chest, medical_box;
    std::vector<loot> left_over;
    for (const loot& stack : issued_stacks()) {
        // This item goes into neither container.
        if (stack.item() == "med_wound_1")
            continue;
        stack.set_placement(placement::other_side);
        loot_set_from_chest(stack, true, 100, true);
        if (!(item_get_category(stack.item()) == "medication" ? medical_box : chest).put(stack))
            left_over.push_back(stack);
    }
    // This waits until each stack has tried its own container, so an overflow takes no room from
    // stacks that belong there.
    for (const loot& stack : left_over)
        if (!medical_box.put(stack) && !chest.put(stack))
            trace("No room for ", stack.item(), " in the prologue");
    return equipment ? chest.stacks : medical_box.stacks;
}

bool prologue_companion_exists()
{
    static constinit kind_ref companion{"prologue_npc"};
    return exists(companion, who::asleep_too);
}

bool prologue_is_black()
{
    static constinit kind_ref way_there{"jump_to_prologue"};
    const prologue_director* const story = the_prologue();
    // The comparison is exact, because the alpha starts at 1 and the first step of the fade
    // already makes it 0.99.
    return exists(way_there) || (story && story->screen_alpha == 1);
}

void prologue_marker_added() { end_stage(stage::player_add_marker, 5); }
void prologue_map_opened() { end_stage(stage::player_open_map, 5); }
void prologue_bolt_found_anomaly() { end_stage(stage::player_throw_bolt_towards_anomaly, 30); }
