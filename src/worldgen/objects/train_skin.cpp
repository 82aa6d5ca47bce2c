/*
 * Keeps one record of earned flags for all save slots, and the chosen skin in the current slot.
 * sync_train_skin_data() has to come first, since it fills the record; until then the public
 * functions do nothing or answer false, apart from debug mode and the plain lookups. Facts from
 * the running game and from slot files both become a story_so_far, so one table of conditions
 * serves both. Flags are only ever switched on. The running game's unlocks stay in memory until
 * train_skin_save() writes them.
 */
#include "worldgen/objects/train_skin.h"

#include "core/files.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "dialogue/end_game.h"
#include "engine/world/instance.h"
#include "foundation/game_databases.h"
#include "foundation/save_database.h"
#include "foundation/save_files.h"
#include "foundation/save_payload.h"
#include "game_ui/message_box.h"
#include "progression/achievements.h"
#include "quests/factions.h"
#include "quests/quest_state.h"
#include "world/debug_mode.h"

#include <algorithm>

namespace {

// clang-format off
constexpr point default_smoke[] = {{182, 45}, {164, 45}}, ga_smoke[] = {{121, 38}}, cc_smoke[] = {{147, 55}},
    scientist_smoke[] = {{81, 50}}, watcher_smoke[] = {{157, 36}}, end_smoke[] = {{142, 53}},
    good_end_smoke[] = {{150, 37}, {138, 37}, {125, 37}};
// The first row is the fallback for unknown ids and has to stay the one without a flag. The other
// flags must match those in `unlocks`, or their skins could not be earned.
constexpr train_skin skins[] = {
    {"train_skin_default", "s_train_prova", default_smoke, ""},
    {"train_skin_ga", "s_train_skin_ga", ga_smoke, "joined_ga"},
    {"train_skin_cc", "s_train_skin_cc", cc_smoke, "joined_cc"},
    {"train_skin_scientist", "s_train_skin_scientist", scientist_smoke, "scientist"},
    {"train_skin_watcher", "s_train_skin_watcher", watcher_smoke, "watcher"},
    {"train_skin_end_game", "s_train_skin_def3", end_smoke, "end_game"},
    {"train_skin_end_game_good", "s_train_skin_def4", good_end_smoke, "end_game_good"},
};
// clang-format on

// The facts that unlock skins, taken from the running game or from a slot's file.
struct story_so_far {
    int end_game_choice;
    std::string joined;
    bool has_the_crystal;
    double standing_with_scientists;
};

// Ending 37 earns both "end_game" and "end_game_good", because it also differs from -1. Any other
// ending, 0 included, earns just the first.
constexpr int no_ending = -1, secret_ending = 37;
constexpr double scientists_trust = 450;

// clang-format off
constexpr struct {
    std::string_view flag;
    bool (*is_earned)(const story_so_far&);
} unlocks[] = {
    {"end_game", [](const story_so_far& story) { return story.end_game_choice != no_ending; }},
    {"end_game_good", [](const story_so_far& story) { return story.end_game_choice == secret_ending; }},
    {"joined_ga", [](const story_so_far& story) { return story.joined == "Green Army"; }},
    {"joined_cc", [](const story_so_far& story) { return story.joined == "Crimson Corporation"; }},
    {"scientist", [](const story_so_far& story) { return story.standing_with_scientists >= scientists_trust; }},
    {"watcher", [](const story_so_far& story) { return story.has_the_crystal; }},
};
// clang-format on

run_state<ref<record>> unlocked;  // from flag to boolean; null until it is loaded
constinit kind_ref train_hub{"train_hub"};

ref<record> train_skin_struct()
{
    const auto fresh = make_ref<record>();
    for (const auto& unlock : unlocks)
        fresh->set(key(unlock.flag), false);
    return fresh;
}

// Needs a loaded record; the callers check that.
bool is_unlocked(std::string_view flag) { return (*unlocked)->get(key(flag)).truthy(); }

// True only when the flag changes from false to true, so a skin that was earned before isn't
// announced again.
bool train_skin_try_unlock(std::string_view flag, bool condition)
{
    if (!condition || is_unlocked(flag))
        return false;
    (*unlocked)->set(key(flag), true);
    return true;
}

// Unlocks all skins that the story has earned. True when one of them is new.
bool unlock_earned(const story_so_far& story)
{
    bool any = false;
    // The call stands to the left of ||, so it runs for each flag. The other way round, the first
    // new unlock would keep the rest from being tried.
    for (const auto& [flag, is_earned] : unlocks)
        any = train_skin_try_unlock(flag, is_earned(story)) || any;
    return any;
}

// From the file alone, so that neither the selected slot nor any file changes.
void unlock_from_slot(int slot)
{
    const read_payload_result saved = read_payload(read_file(db_path(slot_file_name(slot))).value_or(""), {"general"});
    // A slot that can't be read adds nothing, and the others are still gathered.
    if (!saved)
        return;
    const value general = saved.data->get("general");
    const value choice = general["end_game_choice"]["choice"];
    // A missing choice has to become -1, since 0 would count as an ending. The result is ignored,
    // so unlocks from slots bring no message.
    unlock_earned({.end_game_choice = choice.is_number() ? static_cast<int>(choice.whole()) : no_ending,
        .joined = std::string(general["factions"]["joined"].text()),
        .has_the_crystal = general["quest line"]["completed"]["the_crystal"].truthy(),
        .standing_with_scientists = general["factions"]["struct"]["Player"]["relationship"]["Scientists"].number()});
}

// The guard that train_skin_apply() itself doesn't have.
void apply_if_unlocked(std::string_view id)
{
    if (get_train_skin_appliable(id))
        train_skin_apply(id);
}

}

// The result refers to the constant table, so a train may keep its address.
const train_skin& find_train_skin(std::string_view id)
{
    const auto* found = find_in(skins, id, &train_skin::id);
    return found ? *found : skins[0];
}

// Goes through the table, so a stored id that no longer exists there reads as the default skin.
std::string get_train_skin_type() { return std::string(find_train_skin(db_read_ext("general", "train_skin", "skin").text()).id); }

sprite_id get_train_skin_sprite(std::string_view id) { return find_train_skin(id).sprite; }

bool get_train_skin_appliable(std::string_view id)
{
    if (general_debug())
        return true;
    // An unknown id is judged as the default skin, which needs no flag.
    const std::string_view flag = find_train_skin(id).flag;
    return *unlocked && (flag.empty() || is_unlocked(flag));
}

void train_skin_apply(std::string_view id)
{
    const train_skin& skin = find_train_skin(id);
    // Writes the id that was found, not the one passed in, so an unknown id is stored as the
    // default. Trains in the hub change at once, even sleeping ones.
    db_write_ext("general", "train_skin", "skin", skin.id);
    for (instance& train : each(train_hub, who::asleep_too))
        train.set_sprite(skin.sprite);
}

void sync_train_skin_data()
{
    // Copied, so that later unlocks change the record in memory and not the stored value. Without
    // a stored record all flags start as false.
    const value stored = db_read_ext("shared settings", "Train skin", "skin");
    *unlocked = stored.as_record() ? ref<record>(deep_copy(stored).as_record()) : train_skin_struct();
    // The slots are gathered once; the mark written below ends later calls here.
    if (db_read_ext("shared settings", "Train skin", "save sync", false).truthy())
        return;
    for (int slot = 1; slot <= save_slot_count; ++slot)
        unlock_from_slot(slot);
    db_open("shared settings");
    db_write("Train skin", "save sync", true);
    db_write("Train skin", "skin", deep_copy(*unlocked));
    db_close();
}

void train_skin_sync()
{
    if (!*unlocked)
        return;
    // Several skins earned at once share one message.
    if (unlock_earned({end_game_choice(), faction_joined().str(), quest_is_complete("the_crystal"),
            faction_get_rep(factions::player, factions::scientists)}))
        draw_text_with_box("You have unlocked a new train type.");
    // Asked even when nothing is new, because flags loaded from the settings or gathered from
    // slots don't pass through the branch above.
    skininthegame_achievement();
    railwaycollector_achievement();
}

bool train_skin_any_unlocked()
{
    return *unlocked && std::ranges::any_of(unlocks, [](const auto& unlock) { return is_unlocked(unlock.flag); });
}
bool train_skin_all_unlocked()
{
    return *unlocked && std::ranges::all_of(unlocks, [](const auto& unlock) { return is_unlocked(unlock.flag); });
}

void train_skin_save()
{
    // Before loading there is nothing to write, and the stored unlocks must not be replaced by
    // null.
    if (*unlocked)
        db_write_ext("shared settings", "Train skin", "skin", deep_copy(*unlocked));
}

function_table train_skin_functions()
{
    // Dialogue gets the guarded apply_if_unlocked(), not train_skin_apply().
    static constexpr ui_exposed_function rows[] = {
        {"NPCDialogueTrainSkinAplliable", call<get_train_skin_appliable>},
        {"NPCDialogueTrainSkinApply", call<apply_if_unlocked>},
        {"NPCDialogueTrainSkinSync", call<train_skin_sync>},
    };
    return rows;
}
