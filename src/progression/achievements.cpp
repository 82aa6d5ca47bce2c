/*
 * Unlocks achievements by id. Most wrappers pass an id, and some a condition, to earn(), which
 * goes on to steam_set_achievement_flagged() only when the condition holds and the platform
 * reports the achievement as locked. From there the platform unlocks it, or, where achievements
 * aren't available, a message shows the id. Game events call some wrappers directly, while
 * achievement_step() polls those in periodic_checks and also retries a message that had to wait.
 */
#include "progression/achievements.h"

#include "core/lifetime.h"
#include "engine/world/frame.h"
#include "foundation/difficulty.h"
#include "game_ui/message_box.h"
#include "inventory/inventory.h"
#include "inventory/stash_pages.h"
#include "platform/platform.h"
#include "player/player.h"
#include "progression/masteries.h"
#include "quests/factions.h"
#include "quests/quest_state.h"
#include "ui/state.h"
#include "world/location.h"
#include "worldgen/objects/train_skin.h"

#include <algorithm>
#include <set>

namespace {

constexpr int achievement_update_rate = 180;  // frames between two passes
// Both bounds count: exactly 1,000,000 earns heavypockets, and exactly 10 earns rockbottom.
constexpr double fortune = 1'000'000, pittance = 10;
constexpr double milk_to_carry = 44;
constexpr int casings_to_eject = 1000;
constexpr double last_hit_points = 10;
constexpr double best_standing = 1000, assistants_standing = 450;

// clang-format off
constexpr const char* boss_armours[] = {
    "armor_rotking", "armor_killa", "armor_ghillie", "armor_horizon_boss", "armor_boss_city", "armor_arman", "armor_orel",
    "armor_lazar", "armor_watcher_devil"};

// Ids of quests. lastorders_achievement() needs all six to be complete, so one open quest holds it
// back.
constexpr std::string_view last_orders[] = {
    "the_crystal", "underground_extraction", "stilysh_one_part_2", "machinery", "bowel_problems", "the_guide"};

// A check without arguments is polled only if it stands here. Each one runs again in every pass,
// also after it was earned, and relies on earn() to stop there.
constexpr void (*periodic_checks[])() = {
    crystalclear_achievement2, innerdeity_achievement2, heavypockets_achievement, rockbottom_achievement, milkrun_achievement,
    eyeforaneye_achievement, lastorders_achievement, downwiththesickness_achievement, bestfriends_achievement,
    signalfound_achievement, corporateclimber_achievement, noteasybeinggreen_achievement, intotheunknown_achievement,
    labassisntant_achievement, fashionshow_achievement};
// clang-format on

run_state<std::set<std::string>> achievement_qa_tracking;  // the ids that were shown because there is no store
room_state<int> achievement_update_timer;

// The latest name waits while another message is shown, as that message may never come again.
struct note {
    // Empty when nothing waits. There is room for one name, so a newer one replaces it.
    std::string waiting;
    std::uint64_t shown_in = 0;  // frame
};
run_state<note> latest;

void show_note(std::string text)
{
    // The second test lets several names through in one frame. The first of them opens the box,
    // after which message_box_shown() alone would hold back the others.
    const bool may_show = !message_box_shown() || latest->shown_in == frame_number();
    if (may_show) {
        latest->shown_in = frame_number();
        draw_text_with_box(text);
        text.clear();
    }
    // Stores an empty text after a name was shown, which ends the retries of achievement_step(),
    // or else the name that has to wait.
    latest->waiting = std::move(text);
}

// The caller has worked out the condition before this runs. The platform is asked only if it
// holds, so a check that fails costs no query.
void earn(std::string_view id, bool condition = true)
{
    if (condition && !platform_achievement_is_unlocked(std::string(id)))
        steam_set_achievement_flagged(id);
}

// False without a player, who would otherwise count as having neither money nor health.
template <typename Condition> bool holds_for_player(Condition condition)
{
    const player* const who = local_player();
    return who && condition(*who);
}

// Either place is enough, so a set that is split between the inventory and the stash counts as
// owned.
bool is_owned(item_id item) { return inventory_item_exists(item) || stash_item_exists(item); }
double standing_with(faction_id faction) { return faction_get_rep(factions::player, faction); }

}

void steam_stat_increment(std::string_view name) { platform_stat_increment(std::string(name), 1); }

// Doesn't make the test of earn() for an unlocked achievement, so a direct call always reaches the
// platform if there is one. Without it the set does that job: emplace() reports true only for a
// new id, so a condition that holds in every pass shows its name once.
void steam_set_achievement_flagged(std::string_view id)
{
    if (platform_achievements_available())
        platform_achievement_unlock(std::string(id));
    else if (achievement_qa_tracking->emplace(id).second)
        show_note("Achievement: " + std::string(id));
}

void achievement_step()
{
    // show_note() takes its text by value and so works on a copy. It can overwrite the waiting
    // name without losing the one that it is showing.
    if (!latest->waiting.empty())
        show_note(latest->waiting);
    // The counter is compared before it is raised. Calls 1 to 180 see 0 to 179 and return; call
    // 181 sees 180, sets it back to 0 and runs the pass.
    if ((*achievement_update_timer)++ < achievement_update_rate)
        return;
    *achievement_update_timer = 0;
    // Shares the pace of the checks. The two achievements for the train's looks aren't in
    // periodic_checks, so the loop below doesn't test them.
    train_skin_sync();
    for (const auto check : periodic_checks)
        check();
}

// From here to innerdeity_achievement(), earn() runs with its default condition of true: the call
// itself is the proof, and a repeated call ends at the test for an unlocked achievement.
void welcometomorvast_achievement() { earn("welcometomorvast"); }
void blacksmith_achievement() { earn("blacksmith"); }
void pirateradio_achievement() { earn("pirateradio"); }
void deaddrop_achievement() { earn("deaddrop"); }
void onemanstrash_achievement() { earn("onemanstrash"); }
void hoardersparadise_achievement() { earn("hoardersparadise"); }
void unlocknpp_achievement() { earn("unlocknpp"); }
void shadowofzazuz_achievement() { earn("shadowofzazuz"); }
void aliensexist_achievement() { earn("aliensexist"); }

void lostinthewoods_achievement() { earn("lostinthewoods"); }
void canispeaktothemanager_achievement() { earn("canispeaktothemanager"); }
void campereliminated_achievement() { earn("campereliminated"); }
void abigwin_achievement() { earn("abigwin"); }
void waycleared_achievement() { earn("waycleared"); }
void madedevilcry_achievement() { earn("madedevilcry"); }
void expandyourhorizons_achievement() { earn("expandyourhorizons"); }
void mybloodyvalentine_achievement() { earn("mybloodyvalentine"); }
void beataroundthebush_achievement() { earn("beataroundthebush"); }
// The id is longer than the name of the function. The platform gets the id, so the two must not be
// brought into line by changing the text here.
void hailtotherotking_achievement() { earn("hailtotherotkingbaby"); }
void crystalclear_achievement() { earn("crystalclear"); }
void innerdeity_achievement() { earn("innerdeity"); }

void nothingbutjunk_achievement()
{
    // "At least" keeps it within reach if the call at exactly 1000 didn't unlock it: the casing
    // after that tries again.
    earn("nothingbutjunk", holds_for_player([](const player& who) { return who.shell_shot_count >= casings_to_eject; }));
}

void allthatforadropofblood_achievement()
{
    // 10 hit points still earn it, 10.5 don't.
    earn("allthatforadropofblood", holds_for_player([](const player& who) { return who.hp <= last_hit_points; }));
}

void welcometozazuzcity_achievement()
{
    // Looks at the destination that was chosen on the map. The stored number is turned into an
    // area_id to compare it.
    earn("welcometozazuzcity", area_id(uiGetData().get("map_selected").whole()) == area_id::city);
}

void tutorial_achievement() { earn("tutorialcompleted", map_is(area_id::prologue)); }
void ironman_achievement() { earn("ironman", difficulty_get(difficulty::hardcore_perma_death) != 0); }

void maxedoutpistol_achievement() { earn("maxedoutpistol", mastery_is_at_top("pistol")); }
void maxedoutsmg_achievement() { earn("maxedoutsmg", mastery_is_at_top("smg")); }
void maxedoutshotgun_achievement() { earn("maxedoutshotgun", mastery_is_at_top("shotgun")); }
void maxedoutrifle_achievement() { earn("maxedoutrifle", mastery_is_at_top("rifle")); }
void maxedoutdmr_achievement() { earn("maxedoutdmr", mastery_is_at_top("dmr")); }
void maxedoutsniper_achievement() { earn("maxedoutsniper", mastery_is_at_top("sniper")); }

void skininthegame_achievement() { earn("skininthegame", train_skin_any_unlocked()); }
void railwaycollector_achievement() { earn("railwaycollector", train_skin_all_unlocked()); }

void eyeforaneye_achievement() { earn("eyeforaneye", quest_is_complete("igor_revenge")); }
// Stops at the first quest that isn't complete.
void lastorders_achievement() { earn("lastorders", std::ranges::all_of(last_orders, quest_is_complete)); }
void downwiththesickness_achievement() { earn("downwiththesickness", quest_is_complete("radiation_effect")); }
// Shares its id with crystalclear_achievement(), so whichever comes first unlocks it and the other
// then finds it unlocked.
void crystalclear_achievement2() { earn("crystalclear", quest_is_complete("outer_deity")); }
void innerdeity_achievement2() { earn("innerdeity", quest_is_complete("last_quest")); }
void signalfound_achievement() { earn("signalfound", quest_is_complete("battery_camera")); }
void corporateclimber_achievement() { earn("corporateclimber", quest_is_complete("the_war_cc")); }
void noteasybeinggreen_achievement() { earn("noteasybeinggreen", quest_is_complete("the_war_ga")); }
void intotheunknown_achievement() { earn("intotheunknown", quest_is_complete("revelations")); }

void heavypockets_achievement()
{
    earn("heavypockets", holds_for_player([](const player& who) { return who.player_money >= fortune; }));
}

void rockbottom_achievement()
{
    earn("rockbottom", holds_for_player([](const player& who) { return who.player_money <= pittance; }));
}

// The total has to be carried at the moment of a pass; the stash isn't asked here, unlike in
// is_owned().
void milkrun_achievement() { earn("milkrun", inventory_get_total_of_item("milk") >= milk_to_carry); }
// All nine armours must be owned in the same pass. One that was given away before the last was
// found is missing.
void fashionshow_achievement() { earn("fashionshow", std::ranges::all_of(boss_armours, is_owned)); }

void bestfriends_achievement()
{
    // One of the four factions is enough. The standing must equal 1000, so 999 doesn't count. If
    // several qualify, the later calls find the achievement unlocked or its id already in the set.
    for (const faction_id faction : {factions::loners, factions::green_army, factions::crimson, factions::scientists})
        earn("bestfriends", standing_with(faction) == best_standing);
}

// Takes 450 and anything above, so scientists at 1000 satisfy this check and that of bestfriends.
void labassisntant_achievement() { earn("labassisntant", standing_with(factions::scientists) >= assistants_standing); }
