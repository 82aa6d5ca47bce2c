// The end of the story: the switches of the power plant, the crystal, the wish and the credits.

#include "autopilot.h"
#include "core/clock.h"
#include "gunnery.h"

#include "core/text.h"
#include "dialogue/end_game.h"
#include "dialogue/speakers.h"
#include "dialogue/story_actions.h"
#include "engine/space/collision.h"
#include "game_ui/aim_cursor.h"
#include "inventory/inventory.h"
#include "npc/actors/last_crystal.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/perks.h"
#include "quests/factions.h"
#include "quests/last_quest.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "world/families.h"
#include "world/room_services.h"

#include <algorithm>

namespace {

constexpr int longest_scene = 9000;  // frames
constexpr std::string_view cartridge = "ammo_545x39_bt", code_word = "QUORVEN";

// Sleeping instances count too. Null means that there is no crystal: fight_the_crystal takes that
// as its end, but play_ending dereferences the result at once, so the crystal has to exist when
// the great door is open.
monsters::last_crystal* the_crystal()
{
    return first_as<monsters::last_crystal>(kind_by_name("enemy_crystal_violet_npp"), who::asleep_too);
}

bool wishes_are_offered() { return !this_room().interactions.list.empty(); }
bool credits_roll() { return uiDefaultOnion().LayerExists(key("end game credits")); }

// With hp_max at 100, 49 health counts and 50 does not. Bleeding counts only above 1, so a
// slighter bleed does not interrupt the fire.
bool is_badly_hurt() { return local_player()->hp < local_player()->hp_max / 2 || local_player()->bleed > 1; }

// Adds the loaded rounds to the carried ones, so that play_ending can take the difference as
// shots: 510 before and 400 after make 110. An empty slot gives 0.
double rounds_left()
{
    const loot weapon = player_loadout_get_loot(*local_player(), local_player()->weapon_slot_now);
    return weapon ? weapon.ammo_quantity() + inventory_get_total_of_item(weapon.ammo_id()) : 0;
}

// Adds only what is lacking: with 450 of 480 wanted it adds 30, with 500 it adds nothing and takes
// nothing away.
void top_up(std::string_view item, double wanted)
{
    if (const double lacking = wanted - inventory_get_total_of_item(item_id(item)); lacking > 0)
        inventory_add_item(item_id(item), lacking);
}

// Looks for the wish's effect on the world rather than for the choice itself. end_leave falls
// under the default, so for it check_ending_kept has only the stored choice to go by.
bool has_come_true(enum_p_int wish)
{
    switch (wish) {
    case enum_p_int::end_peace: return faction_get_rep(factions::player, factions::crimson) == 1000;
    case enum_p_int::end_rich: return local_player()->player_money >= 100'000'000;
    case enum_p_int::end_immortal: return skill_hunter_obtained(key("immortal"));
    case enum_p_int::end_resurrect: return !story_actions_done()[story_junk_trader_killed];
    default: return true;
    }
}

}

std::string ending_report::text() const
{
    return join_text({"the way took ", way.frames / frames_a_second, " s and ", way.shots, " shots, the crystal ",
        fight.frames / frames_a_second, " s, ", fight.shots, " shots, ", fight.treatments, " treatments",
        health_lost > 0 ? join_text({", ", std::round(health_lost), " health"}) : "", fight.survived ? "" : "; died there"});
}

void autopilot::skip_to_last_quest()
{
    for (const char* quest : {"gate_sewer", "kill_orel", "revelations", "watcher_headquarters"})
        quest_mark_complete(quest);
    // Replaces whatever the first slot held, and leaves the other fields of the quest at their
    // defaults.
    quest_slots()[0] = {.id = "last_quest"};
    quest_save();
    // The wish end_resurrect is proved by this flag being cleared again. Were it not set here,
    // has_come_true would pass without the wish having done anything.
    story_actions_done()[story_junk_trader_killed] = true;
    save_unique_action();
    for (npc& someone : each_npc())  // the conductor has a new stop
        if (someone.npc_id == "capotreno")
            someone.speaker_tables = lista_text();
}

void autopilot::equip_for_the_plant()
{
    // Emptying comes first, so that restock counts from what the new gear brings and not from
    // leftovers.
    empty_inventory();
    take_late_gear();
}

void autopilot::restock()
{
    top_up(cartridge, 480);
    top_up("medikit_2", 3);
}

void autopilot::take_late_gear()
{
    wear("backpack9", placement::backpack);
    dress_player("armor_loner_3");
    arm_player("ak_12", 1, item_id(cartridge));
    restock();
}

// Plays one raid from its start to the exit screen and measures the way and the fight apart. The
// wish is skipped after a death, but the exit screen is awaited in both cases.
ending_report autopilot::play_ending(ending_orders orders)
{
    ending_report result;
    // The way is walked hardy whatever orders.fight says. The manner asked for sets in only at the
    // crystal, so a mortal or unresisting run still gets that far.
    begin_raid({.hardy = true});
    open_the_great_door();
    // Moving the report out also clears it, so the treatments counted later belong to the fight
    // alone.
    result.way = std::exchange(report_, {});
    result.way.frames = int(frame_number() - raid_began_);

    restock();
    walk_to(*the_crystal(), the_crystal()->boss_intro_radius);
    orders_.hardy = orders.fight == ending_orders::hardy;
    const std::uint64_t fight_began = frame_number();
    const double rounds = rounds_left();
    result.health_lost = fight_the_crystal(orders.fight != ending_orders::unresisting);
    result.fight = report_;
    // report_.shots grows only in fire_at, and circle_and_fire does not go through it. The shots
    // are therefore taken from the rounds that are gone, which is why restock must not run between
    // the two counts.
    result.fight.shots = int(rounds - rounds_left());
    result.fight.frames = int(frame_number() - fight_began);
    result.fight.survived = !raid_is_over();
    // Puts the orders back to their defaults, so that the hardy order does not outlast the fight.
    orders_ = {};
    if (result.fight.survived)
        make_a_wish(orders.wish, orders.pauses);
    if (!until([] { return exists(family::exit_screen); }, longest_scene))
        trace_error("The raid's result never showed");
    return result;
}

// Only reads, so it can be asked both right after the raid and again once the saved game has been
// continued. Either form of a finished quest will do: all tasks done, or marked complete.
void autopilot::check_ending_kept(enum_p_int wish) const
{
    if (end_game_choice() != static_cast<int>(wish) || !has_come_true(wish))
        trace_error("The wish was lost");
    if (!quest_tasks_done("last_quest") && !quest_is_complete("last_quest"))
        trace_error("The last quest is still open");
}

void autopilot::walk_up_and_use(std::string_view kind, enum_p_int what)
{
    constexpr double arms_length = 12;
    const bool has_arrived = walk_to(the(kind), arms_length);
    // see_to_wounds may return with the hands still busy when a threat turns up. The outcome of
    // this wait is not looked at, as a failed interact below reports the trouble anyway.
    until([] { return !local_player()->arms_holder; });  // a treatment may still be under way
    if (!has_arrived || !interact(what, {}))
        trace_error(has_arrived ? "Could not use " : "No way to ", kind, " from ", local_player()->x(), ", ", local_player()->y(),
            " in the state ", player_state_name(local_player()->state));
}

// The purple switch comes last, as it lies in the door's own building.
void autopilot::open_the_great_door()
{
    // The numbers are places in last_quest_npp_switches(), not the order of the visits: red is
    // visited first, yet its flag is element 3.
    constexpr std::pair<std::string_view, int> switches[] = {{"red", 3}, {"green", 2}, {"blue", 0}, {"purple", 1}};
    constexpr int frames_to_slide = 60;
    for (const auto& [colour, objective] : switches) {
        // Switches thrown in an earlier raid stay thrown, so a second raid after a death at the
        // crystal goes straight to the door.
        if (last_quest_npp_switches()[objective])
            continue;
        restock();
        walk_up_and_use("quest_npp_switch_" + std::string(colour), enum_p_int::quest_interact);
        if (!last_quest_npp_switches()[objective])
            trace_error("The ", colour, " switch stays on");
        if (colour != "purple")
            walk_up_and_use("quest_npp_teleport_back_interactable", enum_p_int::npp_teleport_back);
    }
    walk_up_and_use("quest_npp_open_door", enum_p_int::npp_door);
    // Gives the door time to slide before play_ending looks for a way to the crystal.
    step(frames_to_slide);
}

// Shards turn slowly, so they miss whoever keeps walking across their way.
void autopilot::circle_and_fire(const npc& enemy, point centre)
{
    // The step along the circle is 2 long, the correction towards the radius at most 1. Straight
    // to the right of the centre and 114 away, the drift is -0.5, which is under the slack in
    // steer, so only the sideways key goes down; at 118 it is -1 and the key towards the centre
    // joins in.
    constexpr double radius = 110, on_target = 12;
    constexpr int frames_of_a_swing = 150, frames_of_a_burst = 30, frames_between_bursts = 40;
    const player& me = *local_player();
    const double outward = direction(centre, me.position());
    // The way round changes every 150 frames: frames 0 to 149 give 90 degrees, 150 to 299 give
    // -90.
    const double side = frame_number() / frames_of_a_swing % 2 == 0 ? 90 : -90;
    const double drift = std::clamp(radius - distance(centre, me.position()), -8.0, 8.0) / 8;
    steer(step_towards(outward + side, 2) + step_towards(outward, drift));
    aim(enemy.position());
    const bool is_aimed = distance(aim_cursor_position(), enemy.position()) < on_target;
    // In each 40 frames the trigger may be down for the first 30 and is up for the last 10. Frames
    // 80 to 109 fire, 110 to 119 do not.
    pull_trigger(is_aimed && frame_number() % frames_between_bursts < frames_of_a_burst);
    next_frame();
}

// The ghouls come first. Gives the health that was lost.
double autopilot::fight_the_crystal(bool resisting)
{
    constexpr double range = 200;
    // Keeps the crystal out of nearest_threat, which then names only other enemies. The loop below
    // deals with the crystal by itself.
    passed_over_.push_back(the_crystal()->id());
    double lost = 0, health = local_player()->hp;
    // Adds up each drop and ignores each gain: health going 100, 70, 90, 60 makes 60 lost, not 40.
    // Health below zero counts as zero, so a deadly blow adds no more than was left.
    const frame_function count = every_frame([&] {
        const double now = std::max<double>(0, local_player()->hp);
        lost += std::max(0.0, std::exchange(health, now) - now);
    });
    while (the_crystal() && !raid_is_over()) {
        const monsters::last_crystal& crystal = *the_crystal();
        const point here = local_player()->position();
        const npc* const ghoul = nearest_threat();
        if (!resisting || !crystal.boss_combat_started)
            next_frame();
        else if (see_to_weapon(true) || (!ghoul && is_badly_hurt() && see_to_wounds()))
            continue;
        else if (ghoul || (distance(here, crystal.position()) < range && !blocked(here, crystal.position(), family::solid)))
            circle_and_fire(ghoul ? *ghoul : crystal, crystal.position());
        else if (!walk_to(crystal, crystal.boss_intro_radius) && !raid_is_over())
            trace_error("No way to the crystal");
    }
    // The loop can end in the middle of a burst, with the trigger and the steering keys still
    // down.
    pull_trigger(false);
    // The counting function refers to variables of this call, so it must be stopped before they
    // go.
    stop_every_frame(count);
    steer({});
    return lost;
}

void autopilot::take_a_break()
{
    constexpr int a_while = 120;
    press(keys::escape);
    step(a_while);
    must_choose("resume");
    step(2);
    if (game_is_paused())
        trace_error("The pause never ended");
}

// Follows the final scene by what the game shows: the player put into the dummy state, then the
// wishes, then the credits. Each must come within longest_scene, and a pause can be tried after
// each of the first two and after the wish.
void autopilot::make_a_wish(enum_p_int wish, bool pauses)
{
    constexpr int frames_to_think = 240;
    const auto wait = [&](const std::function<bool()>& done, std::string_view what) {
        if (!until(done, longest_scene))
            trace_error("The scene never came to ", what);
        step(frames_to_think);
    };
    wait([] { return player_local_state_is(player_state::dummy); }, "its start");
    if (pauses)
        take_a_break();
    wait(wishes_are_offered, "the wishes");
    if (pauses)
        take_a_break();
    // This wish is typed letter by letter; the others are used like any interaction in the room.
    if (wish == enum_p_int::end_leave) {
        for (const char letter : code_word)
            press(letter);
    } else if (!interact(wish, {})) {
        trace_error("The wish is not on offer");
    }
    if (pauses)
        take_a_break();
    wait(credits_roll, "the credits");
}
