/*
 * Starts a new game through the menu and plays its prologue to the choice of difficulty and the
 * bunker. The director keeps a numbered stage; each lesson does what the stage asks and then waits
 * for the next, so neither the lessons nor the steps in them can change places. An impatient run
 * does some things earlier or leaves them out. With by_pad set, the gamepad's way is taken where
 * it differs from the mouse's. A step that gets nowhere ends in trace_error, which names the stage
 * or the thing under the pointer.
 */
#include "autopilot.h"

#include "dialogue/prologue_director.h"
#include "engine/input/input_feed.h"
#include "game_ui/inventory/screen.h"
#include "inventory/inventory.h"
#include "items/item_getters.h"
#include "player/player.h"
#include "world/seeds.h"

#include <algorithm>

namespace {

using stage = prologue_director::stage;

}

void autopilot::begin_with_prologue(const std::string& loadout, std::uint32_t seed)
{
    start_again();
    enter_menu();
    // Set before the choices, the last of which begins the game.
    set_next_raid_seed(seed);
    for (const char* choice : {"new game", "slot 2", loadout.c_str(), "begin"})
        must_choose(choice);
    if (!until(the_prologue, 3000))
        trace_error("The new game never came to the prologue");
    // The log and the raid's clock start here, so that the time in the menus isn't part of the
    // raid.
    log.clear();
    raid_began_ = frame_number();
}

// Returns as soon as the stage is reached or passed, so a stage that was skipped doesn't hold it
// up. This relies on the stages being numbered in the order they are played. Call it only while
// the prologue exists.
void autopilot::wait_for_stage(int wanted)
{
    constexpr int frames_of_patience = 6000;
    steer({});
    // Dangers are seen to while waiting. The patience is counted in turns of the loop, and a turn
    // spent on a danger counts as one.
    for (int frames = 0; the_prologue()->state < wanted; ++frames) {
        if (frames > frames_of_patience)
            trace_error("The prologue stays in stage ", the_prologue()->state);
        if (!see_to_dangers())
            next_frame();
    }
    steer({});
    next_frame();  // in which a gate opens
}

// A hit may close the screen, so it takes more than one try.
void autopilot::take_all_from(std::string_view kind)
{
    constexpr int most_tries = 5;
    for (int tries = 0; tries < most_tries; ++tries) {
        // Any of the three may fail, the last when the screen has already closed again; each costs
        // one try and starts over with the walk.
        if (!walk_to(the(kind), 14) || !interact(enum_p_int::loot, the(kind).id()) || !ui_inventory_root())
            continue;
        for (const loot& stack : stacks_in(placement::other_side))
            if (element_of(stack))
                send_across(stack);
        // Read before the inventory is closed, while there is still something to read. The screen
        // has to be there as well, since a closed one might also show no stacks.
        const bool is_empty = ui_inventory_root() && stacks_in(placement::other_side).empty();
        close_inventory();
        if (is_empty)
            return;
    }
    trace_error("Could not empty ", kind, " from ", local_player()->x(), ", ", local_player()->y());
}

void autopilot::play_prologue(bool impatient)
{
    learn_to_load(impatient);
    learn_to_heal(impatient);
    learn_to_trade();
    learn_to_read_the_map();
    pass_the_anomalies(impatient);
    // Whether the walk succeeded isn't asked: if it didn't, the stage doesn't come and the wait
    // below says so.
    walk_to(the("green_army_prologue"), 32);
    wait_for_stage(stage::player_go_to_extraction);
    play_raid({.containers = 0});
    leave_the_prologue();
}

void autopilot::learn_to_load(bool impatient)
{
    // The impatient run goes to the chest from the introduction on, without waiting to be told to
    // grab a gun.
    wait_for_stage(impatient ? stage::npc_introduction : stage::npc_grab_a_gun);
    take_all_from("chest_prologue_equipment");
    // The weapon has to be in hand before the reload stage, or the tap below would have nothing to
    // load.
    take_up_a_weapon();
    wait_for_stage(stage::reload_gun);
    tap(input_action::reload);
    wait_for_stage(stage::player_look_for_medical_box);
}

void autopilot::learn_to_heal(bool impatient)
{
    take_all_from("chest_prologue_medication");
    wait_for_stage(stage::player_go_back_to_npc);
    walk_to(the("prologue_npc"), 16);
    wait_for_stage(stage::player_give_medkit);
    interact(enum_p_int::give_medkit, the("prologue_npc").id());
    if (impatient)  // out of the companion's sight while he speaks
        walk_to(the("chest_prologue_medication"), 32);
    walk_to(the("prologue_npc"), 16);
    wait_for_stage(stage::player_heal);

    until([] { return !local_player()->reloading; });  // which keeps the inventory shut
    tap(input_action::inventory);
    step(10);
    // The test also does the deed: use comes last, after the category and the health have been
    // checked. As none_of stops at the first true, one medkit is used and the others are kept.
    const auto heals = [&](const loot& stack) {
        return item_fits_category(stack.item(), "medication") && item_med_get_hp(stack.item()) > 0 && use(stack);
    };
    if (std::ranges::none_of(stacks_in(placement::grid), heals))
        trace_error("No medkit could be used; the pointer is on \"", hovered(), "\"");
    close_inventory();
    wait_for_stage(stage::player_trade);
}

void autopilot::learn_to_trade()
{
    talk_to("prologue_npc");
    must_choose("trade");
    // Every stack of water bottles goes across, which is the player's side of the deal.
    for (const loot& stack : stacks_in(placement::grid))
        if (stack.item() == "water_bottle")
            send_across(stack);
    // The gamepad moves its pointer one element at a time, so it is pushed down until it rests on
    // the button, eight times at most. With the mouse this loop does nothing.
    for (int pushes = 0; by_pad && pushes < 8 && hovered() != "deal button"; ++pushes)
        press(pad_button::down);
    must_choose("deal button");
    close_inventory();
    if (is_talking())
        must_choose("back");
    wait_for_stage(stage::player_open_device);
}

void autopilot::learn_to_read_the_map()
{
    tap(input_action::device);
    must_choose("pda.page.map");
    wait_for_stage(stage::player_add_marker);
    if (by_pad) {
        tap(input_action::inventory_quick_move);
    } else {
        point_at(point{800, 500});
        // The button stays down for one whole step. Pressed and released within the same frame,
        // the click could go unnoticed.
        feed_button(buttons::right, true);
        step();
        feed_button(buttons::right, false);
    }
    wait_for_stage(stage::player_look_for_letter);
    // The device may be on an inner page, so it can take two steps back to close it; the state is
    // asked before each.
    for (int pages = 0; pages < 2 && player_local_state_is(player_state::pda); ++pages)
        go_back();
}

void autopilot::pass_the_anomalies(bool impatient)
{
    take_all_from("chest_prologue_letter");
    wait_for_stage(stage::player_looted_body);
    if (impatient)
        return;
    walk_to(*nth(kind_by_name("prologue_anomaly_box"), 3, who::asleep_too), 8);  // in the middle of the path
    wait_for_stage(stage::player_throw_bolt_towards_anomaly);
    // Those asleep are looked at too, as the fire may be too far off to be awake.
    const instance& fire = *nearest(kind_by_name("anomaly_fire"), local_player()->position(), nullptr, who::asleep_too);
    walk_to(fire, 64);
    // Stops once the director has noticed a throw. Each try aims for 30 frames and leaves the bolt
    // 120 to land, so ten of them take about 1500 frames besides the throws themselves. If none
    // counts, the wait at the end fails.
    for (int throws = 0; throws < 10 && the_prologue()->state < stage::player_has_thrown_bolt; ++throws) {
        for (int frames = 0; frames < 30; ++frames) {
            aim(fire.position());
            next_frame();
        }
        throw_bolt();
        step(120);
    }
    wait_for_stage(stage::player_avoid_anomalies);
}

void autopilot::leave_the_prologue()
{
    for (int clicks = 0; clicks < 10 && !is_in_hub(); ++clicks) {
        // The hub may come up during these 70 frames, so it is looked for again before the click,
        // which would otherwise land in the hub.
        step(70);
        if (is_in_hub())
            break;
        if (by_pad)
            press(pad_button::south);
        else
            click({960, 900});
    }
    must_choose("continue");
    step(5);
    // Checked before must_choose moves the pointer, since afterwards it would be on \"standard\"
    // in any case.
    if (by_pad && hovered() != "standard")
        trace_error("The gamepad doesn't begin on the game's difficulty, but on \"", hovered(), "\"");
    must_choose("standard");
    if (!until([] { return is_in_hub() && player_local_state_is(player_state::move); }))
        trace_error("The prologue never led to the bunker");
}
