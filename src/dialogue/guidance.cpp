/*
 * Runs the unfinished lessons for the local player, one table of them per step, and lets each
 * speak a hint when its conditions hold. The lessons share one record of flags and frame counters
 * that belongs to the room; a lesson runs until its flag is set, by itself, by another lesson or
 * by an event such as a talk or a departure. The record must be filled from the slot before it can
 * be saved back, and both directions walk the same table of named fields.
 */
#include "dialogue/guidance.h"

#include "core/lifetime.h"
#include "dialogue/prologue_director.h"
#include "foundation/save_database.h"
#include "foundation/settings.h"
#include "game_ui/hud/speech_text.h"
#include "items/item_definitions.h"
#include "npc/actors/npc.h"
#include "npc/data/npc_definitions.h"
#include "player/input/gamepad.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/statistics.h"
#include "quests/factions.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_services.h"
#include "worldgen/objects/train.h"
#include "worldgen/raid_map.h"

#include <algorithm>
#include <utility>

namespace {

constinit kind_ref barman_head{"tradr_head"}, conductor{"capotreno"};
constinit kind_ref any_speech{"npc_draw_text"};

// The state of this quest ends the barman's lesson and also chooses what the conductor says and
// what is said after the first raid.
constexpr std::string_view first_quest = "first_step_1";

// The numbers of the hints in dialogue/npc_texts.cpp.
enum hint : int {
    barman_calls = 187,
    see_barman = 188,
    ask_for_task = 189,
    way_out = 190,
    conductor_no_task = 191,
    conductor_no_gun = 192,
    conductor_ready = 193,
    no_gun_1 = 194,
    no_rounds_1 = 195,
    no_gun_2 = 196,
    no_rounds_2 = 197,
    no_gun_3 = 198,
    no_rounds_3 = 199,
    first_death = 200,
    first_task_done = 201,
    see_doctor = 202,
    overloaded = 204,
    out_of_breath = 206,
    bleeding = 208,
    worn_gun = 212,
    worn_gun_icon = 216,
    scroll = 220
};

// The progress of the hints. A flag is set when its hint was given or its lesson is over.
struct guidance {
    // A part's flag stops a whole lesson, while flags such as these three for the barman stop
    // single hints inside one.
    bool part1_complete = false, barman_called = false, reminded_of_barman = false, spoken_to_barman = false;
    bool part2_complete = false, part3_complete = false;
    bool part4_complete = false, gun_check_1 = false, gun_check_2 = false, gun_check_3 = false;
    bool durability_shown = false, scroll_shown = false;
    bool part5_complete = false, player_hurt = false, player_radiation = false, player_quest = false;
    bool part6_complete = false, carrying_too_much = false, out_of_energy = false, bleeding = false;
    int frames_without_barman = 0, frames_back_home = 0;

    // These aren't saved, and start again in every room.
    bool loaded = false;
    bool conductor_far = false;
    int frames_since_train = 0, frames_since_nagging = 0;
};
room_state<guidance> progress;

// The name by which the slot and mods know a flag or a number of frames.
struct named_field {
    const char* name;
    // An entry sets either the flag or the frames. Both accessors turn to the frames when the flag
    // is null, so one of the two must be there.
    bool guidance::*flag;
    int guidance::*frames = nullptr;

    value get() const { return flag ? value(*progress.*flag) : value(*progress.*frames); }
    void set(const value& content) const
    {
        if (flag)
            *progress.*flag = content.truthy();
        else
            *progress.*frames = static_cast<int>(content.number());
    }
};

// clang-format off
constexpr named_field saved_fields[] = {
    {"part1_complete",                           &guidance::part1_complete},
    {"part1_barman_player_walks_away",           &guidance::barman_called},
    {"part1_barman_player_takes_too_long",       &guidance::reminded_of_barman},
    {"part1_barman_player_takes_too_long_timer", nullptr, &guidance::frames_without_barman},
    {"part1_barman_player_spoken_to_barman",     &guidance::spoken_to_barman},
    {"part2_complete",                           &guidance::part2_complete},
    {"part3_complete",                           &guidance::part3_complete},
    {"part4_complete",                           &guidance::part4_complete},
    {"part4_player_no_bullets_1",                &guidance::gun_check_1},
    {"part4_player_no_bullets_2",                &guidance::gun_check_2},
    {"part4_player_no_bullets_3",                &guidance::gun_check_3},
    {"durability_shown",                         &guidance::durability_shown},
    {"scroll_shown",                             &guidance::scroll_shown},
    {"part5_complete",                           &guidance::part5_complete},
    {"part5_player_hurt",                        &guidance::player_hurt},
    {"part5_player_radiation",                   &guidance::player_radiation},
    {"part5_player_quest",                       &guidance::player_quest},
    {"part5_delay_timer",                        nullptr, &guidance::frames_back_home},
    {"part6_complete",                           &guidance::part6_complete},
    {"part6_carrying_too_much",                  &guidance::carrying_too_much},
    {"part6_out_of_energy",                      &guidance::out_of_energy},
    {"part6_bleeding",                           &guidance::bleeding},
};

// The rows stand in rising order of frames since the train left. Each has its own flag, so a check
// that was used up in an earlier room isn't made again, though the count of frames restarts there.
constexpr struct {
    int after_frames;
    bool guidance::*done;
    hint unarmed, unloaded;
} gun_checks[] = {
    {300,  &guidance::gun_check_1, no_gun_1, no_rounds_1},
    {1000, &guidance::gun_check_2, no_gun_2, no_rounds_2},
    {1600, &guidance::gun_check_3, no_gun_3, no_rounds_3},
};
// clang-format on

void ftue_produce_dialogue(speaker_ref speaker, hint text)
{
    if (settings_get(setting::display_ftue))
        draw_npc_text(speaker, text);
}

// The flag is set whatever the display setting says, so a hint that came due while hints were off
// doesn't turn up later when they are switched on.
void use_up(bool& flag, speaker_ref speaker, hint text)
{
    flag = true;
    ftue_produce_dialogue(speaker, text);
}

bool raid_is_in_view() { return is_in_raid() && !exists(family::loading_map); }

// True only while the train is in the state of leaving. The gun lesson counts its frames behind
// this test, so its clock stands still in any other state or while the map loads.
bool train_has_left()
{
    const raid_train* const train = raid_is_in_view() ? the_train() : nullptr;
    return train && train->state == train_state::leaving;
}

bool speech_is_visible()
{
    for (const instance& text : each(any_speech))
        if (text.visible)
            return true;
    return false;
}

// True when the player is too far from the barman. After the prologue the distance is so small that the barman
// calls him at once.
bool has_walked_away_from_barman(const player& self)
{
    // The barman is found even while he is asleep. Without a barman in the room the answer is
    // false, and the call stays available for later.
    static constinit kind_ref barman{"tradr_bar"};
    const instance* const caller = first(barman, who::asleep_too);
    // At a distance of 50, the player has walked away when the reach is 2, but not when it is 70.
    const double reach = db_read_ext("general", "prologue", "play", false).truthy() ? 2 : 70;
    return caller && distance(self.position(), caller->position()) > reach;
}

void lead_to_barman(guidance& now, const player& self)
{
    constexpr int frames_of_patience = 480, frames_between_nagging = 450;
    if (!now.barman_called && is_in_hub() && has_walked_away_from_barman(self))
        use_up(now.barman_called, barman_head, barman_calls);

    // A player who has left the hub or has a raid map needs no reminder, so it counts as given and
    // won't come later.
    if (!is_in_hub() || raid_map())
        now.reminded_of_barman = true;
    // The count grows only while the reminder is still open, because the increment comes second.
    // The hint falls on frame 481, since 480 isn't greater than 480. The count is saved, so it
    // goes on after a change of room.
    if (!now.reminded_of_barman && ++now.frames_without_barman > frames_of_patience)
        use_up(now.reminded_of_barman, self, see_barman);

    now.part1_complete = quest_is_active(first_quest) || quest_is_complete(first_quest);
    // The order of the tests matters: the nagging count grows only after the player has spoken to
    // the barman and while the quest is neither active nor complete. It passes at 450.
    if (now.part1_complete || !now.spoken_to_barman || ++now.frames_since_nagging < frames_between_nagging)
        return;
    // Reset before the look at other speech. If something is being said just now, this round is
    // dropped and the next one comes 450 frames later, not in the next frame.
    now.frames_since_nagging = 0;
    if (!speech_is_visible())
        ftue_produce_dialogue(barman_head, ask_for_task);
}

// When speech is in the way, the flag stays unset and the hint is tried again in the next frame.
void point_to_way_out(guidance& now, const player& self)
{
    constexpr double near_the_way_out = 670;  // y
    // While a map loads, the player is in its corner, where `y` is small as well.
    if (self.y() < near_the_way_out && !is_out_of_world(self.state) && !speech_is_visible())
        use_up(now.part2_complete, self, way_out);
}

// Nothing in here ends this lesson; the first departure does. Until then the conductor greets at
// each new approach.
void greet_at_train(guidance& now, const player& self)
{
    // The two distances keep the conductor from repeating himself at the edge. A player who comes
    // from 130 to 89 is greeted; stepping back to 100 and returning brings nothing, since only a
    // gap above 125 arms the greeting again.
    constexpr double far_away = 125, close_by = 90;
    const instance* const greeter = first(conductor, who::asleep_too);
    if (!greeter)
        return;
    const double gap = distance(self.position(), greeter->position());
    if (gap > far_away)
        now.conductor_far = true;
    if (gap >= close_by)
        return;
    // Whoever stands at the train has found the way out, so that hint is no longer needed.
    now.part2_complete = true;
    // Reads and clears the mark in one step, so one approach gives one greeting. A player who
    // enters the room nearby must first go far away.
    if (!std::exchange(now.conductor_far, false))
        return;
    if (!quest_is_active(first_quest))
        ftue_produce_dialogue(conductor, conductor_no_task);
    else
        ftue_produce_dialogue(conductor, self.arma_now == no_item ? conductor_no_gun : conductor_ready);
}

void check_gun(guidance& now, const player& self)
{
    if (!train_has_left())
        return;
    ++now.frames_since_train;
    for (const auto& check : gun_checks) {
        // The frame test must come first, or the exchange would mark all three checks as done in
        // the first frame. A check counts as done even if the gun turns out to be loaded: at frame
        // 301 the first row looks once and is then finished.
        if (now.frames_since_train <= check.after_frames || std::exchange(now.*check.done, true))
            continue;
        // The ammunition matters only with something in hand, and an empty gun that is being
        // reloaded brings no hint.
        if (self.arma_now == no_item)
            ftue_produce_dialogue(self, check.unarmed);
        else if (player_loadout_get_ammo(self, self.weapon_slot_now) <= 0 && !self.reloading)
            ftue_produce_dialogue(self, check.unloaded);
    }
    // The last row has the highest limit, so the lesson ends with it, at frame 1601.
    now.part4_complete = now.gun_check_3;
}

// Relies on the order of the director's states: the looted body and whatever is declared after it
// count as near the end. Without a director the answer is false.
bool prologue_nears_its_end()
{
    const prologue_director* const story = the_prologue();
    return story && story->state >= prologue_director::player_looted_body;
}

void teach_durability(guidance& now, const player& self)
{
    constexpr double worn = 70;
    if (!now.part4_complete || !raid_is_in_view() || item_get_category(self.arma_now) != "weapon")
        return;
    // A durability of 70 brings the hint, 71 doesn't, unless the prologue nears its end; then it
    // comes for a gun in any condition.
    if (player_loadout_get_durability(self, self.weapon_slot_now) <= worn || prologue_nears_its_end())
        use_up(now.durability_shown, self, settings_get(setting::show_durability) ? worn_gun_icon : worn_gun);
}

// Humans count whatever their melee damage is; other creatures need some.
bool can_hurt(const npc& who) { return who.is_a(family::npc_human_parent) || npc_get_damage_melee(who.npc_id) > 0; }

// Rabbits and crows are hostile by their faction, but no reason to keep silent.
bool enemy_is_near(const player& self)
{
    constexpr double near = 300;
    for (const npc& other : each_npc())
        if (distance(self.position(), other.position()) < near
            && get_relation(other.faction, factions::player) == relation::hostile && can_hurt(other))
            return true;
    return false;
}

void teach_scrolling(guidance& now, const player& self)
{
    // The search through all NPCs stands last, so it runs only when the cheaper tests have passed.
    // If one test fails, the flag stays unset and the lesson waits for a better moment.
    if (last_input_keyboard() && raid_is_in_view() && self.state == player_state::move && !speech_is_visible()
        && this_room().interactions.list.size() > 1 && !enemy_is_near(self))
        use_up(now.scroll_shown, self, scroll);
}

void welcome_home(guidance& now, const player& self)
{
    constexpr int frames_to_settle = 200;
    // The count starts only in the hub after exactly one raid, because the increment comes last.
    // It passes on frame 201.
    if (!is_in_hub() || stat_get_value("tot_hunt") != 1 || ++now.frames_back_home <= frames_to_settle)
        return;
    // Ends the lesson even when no case below applies, so a healthy survivor with open tasks hears
    // nothing, now or later.
    now.part5_complete = true;
    // Only the first case that fits is spoken: death before tasks, tasks before health. With 100
    // as the maximum, 49 health points lead to the doctor and 50 don't.
    if (stat_get_value("tot_hunt_survived") == 0)
        ftue_produce_dialogue(conductor, first_death);
    else if (quest_tasks_done(first_quest))
        ftue_produce_dialogue(self, first_task_done);
    else if (self.hp < self.hp_max / 2)
        ftue_produce_dialogue(self, see_doctor);
}

// Gives one warning at a time, because a second one would replace the first before the player has read it.
void warn_of_load_and_blood(guidance& now, const player& self)
{
    // With a total stamina of 100 and a maximum weight of 40, the warning about breath needs a
    // stamina below 10 and a load above 28. A tired player with a light load isn't warned.
    constexpr double breathless = 0.1, heavy = 0.7, bleeds_badly = 0.5;
    if (train_has_left() && !speech_text_of(self.id())) {
        if (!now.carrying_too_much && self.player_weight > self.max_weight)
            use_up(now.carrying_too_much, self, overloaded);
        else if (!now.out_of_energy && self.stamina < breathless * self.stamina_max_total
            && self.player_weight > heavy * self.max_weight)
            use_up(now.out_of_energy, self, out_of_breath);
        else if (!now.bleeding && self.bleed > bleeds_badly && !exists(family::bullet_parent))
            use_up(now.bleeding, self, bleeding);
    }
    now.part6_complete = now.carrying_too_much && now.out_of_energy && now.bleeding;
}

// clang-format off
constexpr struct {
    // The order is that of the calls within a frame. The gun checks stand before the durability
    // lesson, which reads their flag.
    bool guidance::*is_over;
    void (*step)(guidance&, const player&);
} lessons[] = {
    {&guidance::part1_complete,   lead_to_barman},
    {&guidance::part2_complete,   point_to_way_out},
    {&guidance::part3_complete,   greet_at_train},
    {&guidance::part4_complete,   check_gun},
    {&guidance::durability_shown, teach_durability},
    {&guidance::scroll_shown,     teach_scrolling},
    {&guidance::part5_complete,   welcome_home},
    {&guidance::part6_complete,   warn_of_load_and_blood},
};
// clang-format on

}

void ftue_list_fields(field_table& fields)
{
    const auto add = [&](const named_field& field) {
        // The lambdas hold their own copy of the field, because the entries added singly below are
        // temporaries that are gone after the call.
        fields.compute<player>(
            std::string("ftue_") + field.name, [field](const player&) { return field.get(); },
            [field](player&, const value& content) { field.set(content); });
    };
    std::ranges::for_each(saved_fields, add);
    add({"part3_conductor_far", &guidance::conductor_far});
    add({"part4_train_timer", nullptr, &guidance::frames_since_train});
}

// Replaces the whole record before reading, so the unsaved counters start at zero, and marks it as
// loaded, without which nothing is saved.
void initialise_ftue()
{
    *progress = {.loaded = true};
    for (const named_field& field : saved_fields)
        field.set(db_read_ext("ftue", "ftue", field.name, 0));
}

void save_ftue()
{
    if (!progress->loaded)  // without a player in this room, the progress was never read
        return;
    db_open("ftue");
    // The names are the keys in the slot. Renaming one in the table would lose the progress stored
    // under the old name.
    for (const named_field& field : saved_fields)
        db_write("ftue", field.name, field.get());
    db_close();
}

void player_step_ftue()
{
    const player* const self = local_player();
    // Leaving here also halts the lessons' counters, so time spent in a screen doesn't use up the
    // player's patience.
    if (!self || !is_in_hub_or_in_raid() || uiDefaultOnion().HasInputReceiver())  // nobody would see a hint behind a screen
        return;
    guidance& now = *progress;
    for (const auto& lesson : lessons)
        if (!(now.*lesson.is_over))
            lesson.step(now, *self);
}

void ftue_talking_to_npc(const npc& speaker)
{
    if (speaker.npc_id != "barman")
        return;
    // The call and the reminder have served their purpose and count as given. The third flag
    // starts the nagging about a task.
    progress->barman_called = true;
    progress->reminded_of_barman = true;
    progress->spoken_to_barman = true;
}

void ftue_first_departure() { progress->part3_complete = true; }
