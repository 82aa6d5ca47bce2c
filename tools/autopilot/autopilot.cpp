/*
 * Plays one raid from its orders to its report, and guards each wait against a raid that ends too
 * soon. `play_raid` clears the state of the last raid, loots until enough containers are done or
 * the tries run out, then bleeds to death or walks to an exit, and `await_result` fills in the
 * report. Death or the result screen can come in any frame, so the loops ask `raid_is_over` before
 * they touch the player again. Frames that are waited out here go through `next_frame`, which
 * throws when the game or the raid has run on too far.
 */
#include "autopilot.h"

#include "core/clock.h"
#include "core/find.h"
#include "core/text.h"
#include "engine/world/frame.h"
#include "game/raid/raid_result.h"
#include "game_ui/inventory/screen.h"
#include "inventory/containers/container.h"
#include "inventory/inventory.h"
#include "player/player.h"
#include "world/families.h"
#include "world/raid_tally.h"
#include "worldgen/objects/extraction_point.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr int frames_a_minute = 3600, longest_raid = 40 * frames_a_minute;

// The log has no levels, so a fault is known by its words.
constexpr std::string_view signs_of_a_fault[] = {"error", "warning", "fail", "unknown", "missing ", "missing:", "damaged",
    "invalid", "refuse", "can't", "cannot", "could not", "not found", "there is no", " has no ", "no kind", "no font", "no item",
    "no room", "no surface", "no layer"};

// The line is lowered before the search, so a new sign has to be written in small letters or it
// will never match. "Message: " is tested before that and so must match in case. The id is cut out
// because it contains "unknown", which is itself a sign.
bool tells_of_a_fault(std::string line)
{
    if (line.starts_with("Message: "))
        return false;
    line = replace_all(line, "unknown_sewer", "");  // a person's id
    // `std::tolower` is undefined for negative values, which a plain char can hold for bytes
    // beyond ASCII, hence the unsigned parameter.
    std::ranges::transform(line, line.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return std::ranges::any_of(signs_of_a_fault, [&](std::string_view sign) { return line.find(sign) != std::string::npos; });
}

bool lies_in_an_anomaly(const container& chest) { return chest.tipo.view().starts_with("cristallo"); }

const exit_screen* result_screen() { return first_as<exit_screen>(family::exit_screen, who::asleep_too); }

}

std::string raid_report::text() const
{
    return join_text({value(survived ? "came home" : "died of " + cause_of_death), " after ", frames / frames_a_second,
        " s: ", containers, " containers, ", shots, " shots, ", reloads, " reloads, ", treatments, " treatments"});
}

autopilot::autopilot(display_mode display) : customer(display, pockets::as_issued) { call_the_nurse(); }

void autopilot::start_again()
{
    // The restart drops the nurse along with the other functions of every frame, so she is called
    // again afterwards. Without the base's name this would call itself.
    running_game::start_again();
    call_the_nurse();
    next_treatment_ = 0;
}

void autopilot::call_the_nurse()
{
    // She is registered for good but acts only while the orders say hardy. `raid_is_over` also
    // covers a missing player, so it has to come before the dereference.
    nurse_ = every_frame([this] {
        if (!orders_.hardy || raid_is_over())
            return;
        player& me = *local_player();
        me.wound = me.radiation_accumulata = 0;
        me.hp = me.hp_max = me.hp_max_total;
    });
}

// The nurse holds `this`, and must not run once the pilot is gone.
autopilot::~autopilot() { stop_every_frame(nurse_); }

std::string autopilot::first_fault() const
{
    const auto fault = std::ranges::find_if(log, tells_of_a_fault);
    return fault == log.end() ? "" : *fault;
}

void check_log(autopilot& pilot)
{
    // On a fault the log is left as it is, so a second call throws the same line again.
    if (const std::string fault = pilot.first_fault(); !fault.empty())
        throw fatal_error(fault);
    pilot.log = std::vector<std::string>();
}

// True as well when there is no player at all; the null test has to stand before the look at his
// state.
bool autopilot::raid_is_over() const { return result_screen() || !local_player() || local_player()->state == player_state::dead; }

void autopilot::next_frame()
{
    step();
    if (game_has_ended())
        trace_error("The game has ended");
    // Counted from `begin_raid`: 40 * 3600 = 144,000 frames still pass, one more throws.
    if (is_in_raid() && frame_number() - raid_began_ > longest_raid)
        trace_error("The raid never ended");
}

void autopilot::close_inventory()
{
    constexpr int most_tries = 100;
    for (int tries = 0; ui_inventory_root() && !raid_is_over(); ++tries) {
        // Reached only after a hundred steps back have left the inventory open.
        if (tries == most_tries)
            trace_error("The inventory doesn't close");
        go_back();
    }
}

void autopilot::begin_raid(raid_orders orders)
{
    orders_ = orders;
    report_ = {};
    passed_over_.clear();
    opponent_ = {};
    raid_began_ = frame_number();
}

raid_report autopilot::play_raid(raid_orders orders)
{
    constexpr int tries_a_container = 10;  // in the city the nearest ones lie inside, a long way round
    begin_raid(orders);
    // Each turn tries one container at most, and failures count as tries: for 3 containers it
    // gives up after 30.
    for (int tries = 0;
         tries < tries_a_container * orders.containers && report_.containers < orders.containers && !raid_is_over(); ++tries)
        loot_something();
    if (orders.doomed && !raid_is_over()) {
        // Hardy goes first, or the nurse would fill the health up again before the bleeding could
        // kill.
        orders_.hardy = false;
        local_player()->bleed = 1;
        local_player()->hp = 1;
    } else {
        extract();
    }
    return await_result();
}

raid_report autopilot::await_result()
{
    if (!until(result_screen))
        trace_error("The raid's result never showed");
    // All of this is read while the result still shows. The cause of death is filled in for a
    // survivor too, though `text` leaves it out.
    report_.survived = result_screen()->survived;
    const killer_record& killer = raid_tally_now().who_killed_player;
    report_.cause_of_death = killer.show ? killer.npc_id : raid_tally_now().last_damage_source;
    report_.frames = int(frame_number() - raid_began_);
    report_.carried_at_end = goods_carried();
    // Clearing the orders also puts the nurse to rest until the next raid.
    orders_ = {};
    return report_;
}

// Gives ids and not references, because things may vanish during the walk; callers look each one
// up again. It needs a living player, and equal distances keep the order in which they were found.
std::vector<instance_id> autopilot::nearest_first(kind_id kind)
{
    std::vector<std::pair<double, instance_id>> found;
    for (const instance& thing : each(kind, who::asleep_too))
        found.emplace_back(distance(thing.position(), local_player()->position()), thing.id());
    std::ranges::stable_sort(found, {}, [](const auto& entry) { return entry.first; });
    std::vector<instance_id> ids;
    for (const auto& entry : found)
        ids.push_back(entry.second);
    return ids;
}

void autopilot::loot_something()
{
    constexpr double arms_length = 14;
    constexpr int places_worth_a_look = 60'000;
    for (const instance_id id : nearest_first(family::chest_general)) {
        const container* const chest = handle<container>(id).living();
        if (!chest || chest->already_looted || lies_in_an_anomaly(*chest) || contains(passed_over_, id))
            continue;
        // Noted before the walk, so that a container without a way to it is not tried again in
        // this raid.
        passed_over_.push_back(id);
        if (walk_to(*chest, arms_length, places_worth_a_look) && interact(enum_p_int::loot, id) && ui_inventory_root())
            empty_open_container();
        return;
    }
}

// A hit may close the screen at any moment.
void autopilot::empty_open_container()
{
    constexpr double load_to_spare = 1;
    ++report_.containers;
    const goods before = goods_carried();
    for (const loot& stack : stacks_in(placement::other_side)) {
        // A stack can't be judged until it has been seen, which takes frames, and in those the
        // screen may close.
        while (element_of(stack) && !stack.seen() && !raid_is_over())
            next_frame();
        if (raid_is_over() || !element_of(stack))
            break;
        const double weight = item_get_weight(stack.item(), stack) * stack.quantity();
        // With a limit of 30, a stack of 2 is taken at a load of 26.5 but left at 27, since the
        // sum has to stay below 29.
        if (local_player()->player_weight + weight < local_player()->max_weight - load_to_spare
            && inventory_check_for_space(stack.item(), stack.quantity()))
            quick_move(stack);
    }
    close_inventory();
    report_.looted = report_.looted + goods_carried() - before;
}

void autopilot::extract()
{
    constexpr double in_the_smoke = 64;
    if (raid_is_over())
        return;
    std::vector<instance_id> exits = nearest_first(extraction_point_kind);
    if (orders_.long_way)
        std::ranges::reverse(exits);
    for (const instance_id id : exits) {
        const instance* const exit = handle<>(id).living();
        if (!exit || !walk_to(*exit, in_the_smoke))
            continue;
        // `see_to_dangers` passes frames of its own when it returns true, so a further frame is
        // stepped only when it had nothing to do.
        while (!raid_is_over())
            if (!see_to_dangers())
                next_frame();
    }
    if (!raid_is_over())
        trace_error("No way to an exit from ", local_player()->x(), ", ", local_player()->y());
}

void autopilot::come_home()
{
    constexpr point button{960, 900};
    for (int clicks = 0; clicks < 10 && result_screen(); ++clicks)
        click(button);
    // The room alone is not enough: the player must also be free to move before keys have any
    // effect.
    if (!reach(hub_room) || !until([] { return player_local_state_is(player_state::move); }))
        trace_error("The result never let the player go home");
    step(10);
}
