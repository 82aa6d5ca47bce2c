/*
 * Runs the final scene from its start to the end of the raid. It begins either with a fade after
 * the boss or when the player comes close to the encounter; then come a speech, the choices, the
 * answer to a wish, and the credits. The timers of the encounter and flags on the fades lead from
 * one step to the next. The flags in `scene` last for the room and keep a step from starting
 * twice, while the wishes in `state` belong to the slot and are saved.
 */
#include "dialogue/end_game.h"

#include "combat/bullets/npc_damage.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/weapon_in_hand.h"
#include "core/find.h"
#include "core/lifetime.h"
#include "dialogue/story_actions.h"
#include "engine/graphics/draw.h"
#include "engine/input/input.h"
#include "engine/world/camera.h"
#include "engine/world/sleep.h"
#include "environment/effects/particle_registry.h"
#include "environment/light/fog_of_war.h"
#include "foundation/save_database.h"
#include "game_ui/hud/screen_fades.h"
#include "game_ui/hud/speech_text.h"
#include "game_ui/inventory/screen.h"
#include "player/camera.h"
#include "player/item_arms.h"
#include "player/local_player.h"
#include "player/movement.h"
#include "player/player.h"
#include "player/player_steps.h"
#include "progression/achievements.h"
#include "progression/perks.h"
#include "quests/factions.h"
#include "quests/quest_state.h"
#include "ui/layers.h"
#include "ui/state.h"
#include "world/families.h"
#include "world/location.h"
#include "world/room_exits.h"
#include "world/room_services.h"
#include "worldgen/objects/extraction_point.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

// Also what a save without a choice is read as, so no wish may have this code.
constexpr int no_choice = -1;

struct end_game_state {
    int choice = no_choice;
    std::vector<int> earlier;  // all wishes before `choice`, in the same scene or in an earlier ending
};
slot_state<end_game_state> state;

struct last_scene {
    // `transition_active` covers the time from the fade to the start of the dialogue. `started`
    // keeps the scene from being started again, and `credits_begun` ends the listening for the
    // code word.
    bool transition_active = false, started = false, credits_begun = false;
    point target;               // the place where the encounter will appear
    std::string end_game_text;  // the letters of the code word that the player has typed
    bool end_game_good_done = false;
    handle<> exit;  // an extraction point that exists during the credits
};
room_state<last_scene> scene;

constinit kind_ref encounter_kind{"quest_end_game"}, spawner_kind{"quest_end_game_spawner"};
constinit kind_ref choices_kind{"interact_end_game_options"}, fade_kind{"hud_white_fade"};

// In capitals, because its letters are used directly as key codes.
constexpr std::string_view code_word = "QUORVEN", credits_layer = "end game credits";
constexpr double riches = 100000000, best_standing = 1000;
// Where the player is put and the camera looks, relative to the encounter.
constexpr point before_the_encounter{0, 48};

// A speech is a run of lines from dialogue/npc_texts.cpp, given by the numbers of the first and the last one.
struct speech {
    int first, last;
};
// The first number starts a speech, and final_encounter::on_step() watches for the last one to
// know that it is over. A change to the texts has to keep both right.
constexpr speech knowing_opening{236, 247}, plain_opening{251, 254}, wish_granted{261, 262}, word_spoken{281, 284};

// Returns null when the player is dead. The timers and fades of the scene ask this, so it stops at his death.
player* living_player()
{
    player* const who = local_player();
    return who && who->hp > 0 && who->state != player_state::dead ? who : nullptr;
}

// Returns the fade so that the caller can set the flag for what follows it.
hud_white_fade& fade_to_black(const player& who, double step, double hold_frames)
{
    auto& fade = create_as<hud_white_fade>(fade_kind, who.position());
    fade.depth = -10000;
    fade.fade_color = black;
    fade.alpha_amount = step;
    fade.timer_full_white = hold_frames;
    return fade;
}

// Takes control from the player and turns him and the camera to the encounter. It tests everything
// before it changes anything, so a false result leaves him as he was.
bool player_quest_prepare_end_game_cutscene()
{
    player* const who = living_player();
    const instance* const encounter = first(encounter_kind);
    if (!who || !encounter)
        return false;
    // Closed before the state is set below, so that `dummy` replaces whatever state the closing
    // leaves.
    if (who->state == player_state::inventory || who->state == player_state::pda)
        ui_pda_close();
    player_stop_using_item(*who);
    player_cancel_reload(*who);
    who->state = player_state::dummy;
    player_stand_still(*who);
    player_put_out_head_lamp(*who);
    night_vision() = false;
    who->bleed = 0;  // the scene is long, and the player can't use a bandage in it
    who->weapon_holder->is_visible = false;
    who->weapon_pointing_direction = direction(who->position(), encounter->position());
    camera_set_mode(camera_mode::end_game);
    if (player_camera* const camera = the_camera())
        camera->set_position(encounter->position() + before_the_encounter);
    return true;
}

// After the boss the preparation has already run once behind the fade, and it runs again here. Its
// result tells whether the scene can still go on.
bool player_quest_start_end_game_cutscene(double delay)
{
    if (!player_quest_prepare_end_game_cutscene())
        return false;
    // record_choice() has stopped this timer in that case, and setting it again would start the
    // opening over the answer.
    if (!scene->end_game_good_done)  // not if the player has typed the code word during the fade
        set_timers(encounter_kind, final_encounter::timer_opening, delay);
    scene->started = true;
    return true;
}

// Removes all NPCs and grenades, since the player can't fight in the scene. The noise of the last fight attracts the Watchers,
// who come through the open door.
void clear_the_stage()
{
    // Wakes the sleeping ones first, so that the deletion reaches them too.
    wake_kind(family::npc_parent);
    npc_delete(family::npc_parent);
    destroy_all(family::grenade_parent);
}

// Stores a wish and lets the encounter answer it. Its timers are stopped, so that it does nothing else meanwhile.
void record_choice(enum_p_int choice, speech answer)
{
    // Puts the new wish in place and moves the old one, if any, to the list. Going from -1 to 2
    // adds nothing; going from 2 to 4 adds 2.
    if (const int before = std::exchange(end_game_choice(), static_cast<int>(choice)); before != no_choice)
        state->earlier.push_back(before);
    // Saved before the answer is spoken, so the wish counts even if the player quits during the
    // speech.
    end_game_save_choice();
    draw_npc_text(encounter_kind, answer.first);
    // Removes the options, so that no second wish can be chosen during the answer.
    destroy_all(choices_kind);
    for (instance& encounter : each(encounter_kind))
        for (const int timer : {final_encounter::timer_opening, final_encounter::timer_choices, final_encounter::timer_ending})
            encounter.stop_timer(timer);
}

// True when the last letters are the beginning of the code word. The first letter alone doesn't count: it may be the interact
// key, and then the player could not choose any wish.
bool is_carrying_the_word_on(std::string_view text)
{
    // Compares the end of the text with each beginning of two letters or more: "EQU" ends with
    // "QU" and counts, "QUE" doesn't.
    for (std::size_t length = 2; length <= code_word.size(); ++length)
        if (text.ends_with(code_word.substr(0, length)))
            return true;
    return false;
}

// Creates an extraction point for its light only. It never counts down.
void end_game_create_extraction_point(const player& who)
{
    auto& exit = create_as<extraction_point>(extraction_point_kind, who.position());
    exit.timer_exit_max = 120;
    exit.draw_timer = exit.draw_smoke = false;
    exit.uscito = true;
    scene->exit = exit;
}

void begin_credits(player& who)
{
    // From here on the code word is ignored and end_game_finish_credits() may act.
    scene->credits_begun = true;
    end_game_create_extraction_point(who);
    who.state = player_state::dummy;
    fade_to_black(who, 0.05, 30).end_game_credits_on_full_fade = true;
    ironman_achievement();
}

// Ends the raid and undoes what the scene set up: the camera mode, the view and the extraction
// point. The player stays in the state `start`.
void end_game_create_exit_screen(player& who)
{
    player_set_local_state(player_state::start);
    the_exits().end_raid(raid_end::story_told);
    tutorial_achievement();
    camera_set_mode(camera_mode::player);
    set_camera(camera_view().left, camera_view().top, 480, 270);
    player_put_out_head_lamp(who);
    // Stops the culling timer.
    set_controller_timer(timer_culling, timer_never);
    // Outside the prologue, this ending counts as the first extraction.
    if (!map_is(area_id::prologue))
        story_actions_done()[story_first_extraction] = true;
    destroy(scene->exit);
}

}

// A reference, so that loading and choosing write through it too.
int& end_game_choice() { return state->choice; }

// Wishes add up: a later one doesn't take back what an earlier one unlocked.
bool end_game_has_wished(enum_p_int wish)
{
    const int code = static_cast<int>(wish);
    return end_game_choice() == code || contains(state->earlier, code);
}

void load_end_game_choice()
{
    *state = {};
    // The fallback is given twice: for a missing entry and for one that isn't a number.
    end_game_choice() = db_read_ext("general", "end_game_choice", "choice", no_choice).whole(no_choice);
    const value earlier = db_read_ext("general", "end_game_choice", "earlier");
    for (std::size_t i = 0; i < earlier.size(); ++i)
        state->earlier.push_back(earlier.at(i).whole(no_choice));
    if (end_game_choice() == static_cast<int>(enum_p_int::end_leave))
        shadowofzazuz_achievement();
}

// Writes the whole list each time, so it replaces the saved one. Both writes have to stay between
// opening and closing the database.
void end_game_save_choice()
{
    db_open("general");
    db_write("end_game_choice", "choice", end_game_choice());
    db_write("end_game_choice", "earlier", make_ref<array>(value_list(state->earlier.begin(), state->earlier.end())));
    db_close();
}

void final_encounter::on_step()
{
    constexpr int vortex_every = 4, glow_every = 6, silence_after_speech = 30;
    ++age_;
    // The age spaces out the effects: the vortex comes at steps 4, 8, 12, the glow at 6, 12, 18,
    // and the halo at every step.
    if (age_ % vortex_every == 0)
        create_particle(particle_slot::end_vortex, position(), 2);
    if (age_ % glow_every == 0)
        burst_particles(particle_slot::end_glow, square_around(position(), 2), 1);
    burst_particles(particle_slot::end_halo, square_around(position(), 2), 1);

    // The timer is set again at each step in which the last line is reported, so the 30 count from
    // the last of these steps. Either opening leads to the choices, and either answer to the
    // credits.
    if (speech_text_shown(knowing_opening.last) || speech_text_shown(plain_opening.last))
        set_timer(timer_choices, silence_after_speech);
    if (speech_text_shown(wish_granted.last) || speech_text_shown(word_spoken.last))
        set_timer(timer_ending, silence_after_speech);
}

void final_encounter::on_timer(int number)
{
    player* const who = living_player();
    // The timer isn't set again, so the scene stops here when the player is dead.
    if (!who)
        return;
    switch (number) {
    case timer_opening:
        // The opening depends on the quest "revelations", which also decides whether the code word
        // is accepted.
        draw_npc_text(encounter_kind, (quest_is_complete("revelations") ? knowing_opening : plain_opening).first);
        return;
    case timer_choices: create(choices_kind, who->position()); return;
    case timer_ending: return begin_credits(*who);
    default: return instance::on_timer(number);
    }
}

// Returns whether the transition began. It refuses a second start and a dead player.
bool end_game_start_boss_transition(point boss)
{
    const player* const who = living_player();
    if (scene->transition_active || scene->started || !who)
        return false;
    // The marker may be asleep far from the player, so sleeping ones are searched too. Without a
    // marker the encounter takes the place of the boss.
    const instance* const marker = first(spawner_kind, who::asleep_too);
    scene->transition_active = true;
    scene->target = marker ? marker->position() : boss;
    fade_to_black(*who, 0.035, 30).end_game_boss_transition = true;
    return true;
}

// Sets the stage behind the black fade. The preparation comes after the encounter and the player
// have their places, because it aims the weapon and the camera by them.
void end_game_boss_transition_spawn()
{
    player* const who = living_player();
    if (!who)
        return;
    clear_the_stage();
    wake_kind(encounter_kind);
    // Moves an encounter that is already in the room, so that there aren't two.
    if (instance* const encounter = first(encounter_kind))
        encounter->set_position(scene->target);
    else
        create(encounter_kind, scene->target);
    who->set_position(scene->target + before_the_encounter);
    // The player has jumped to another place, so culling and fog have to be worked out for it
    // soon.
    set_controller_timer(timer_culling, 2);
    fog_of_war_rebuild(3);
    player_quest_prepare_end_game_cutscene();
    // Set here already, because the player now stands 48 from the encounter, within the 96 at
    // which player_quest_trigger_end_game() would start the scene itself.
    scene->started = true;
}

void end_game_boss_transition_start_dialogue()
{
    scene->transition_active = false;
    if (player_quest_start_end_game_cutscene(1))
        return;
    // The scene couldn't start, for example because the encounter is gone. A living player gets
    // his controls, weapon and camera back, and the scene may be started later.
    scene->started = false;
    if (player* const who = living_player()) {
        who->state = player_state::move;
        who->weapon_holder->is_visible = true;
        camera_set_mode(camera_mode::player);
    }
}

void player_quest_trigger_end_game()
{
    constexpr double reach = 96, delay = 60;
    const instance* const encounter = first(encounter_kind);
    const player* const who = local_player();
    // `started` makes repeated calls harmless while the player stays near. Whether he is alive is
    // tested by the preparation.
    if (encounter && who && !scene->started && distance(who->position(), encounter->position()) < reach)
        player_quest_start_end_game_cutscene(delay);
}

void end_game_choose(enum_p_int wish)
{
    // Comes before the effects and applies to every wish, including those without a case below.
    record_choice(wish, wish_granted);
    switch (wish) {
    case enum_p_int::end_peace:
        for (const faction_id other : {factions::green_army, factions::crimson, factions::loners, factions::scientists})
            faction_set_rep(factions::player, other, best_standing);
        break;
    case enum_p_int::end_rich:
        // Never lowers the money: 5000 becomes 100000000, and a richer player keeps what he has.
        if (player* const who = local_player())
            who->player_money = std::max<double>(who->player_money, riches);
        break;
    case enum_p_int::end_immortal: skill_hunter_grant(key("immortal")); break;
    case enum_p_int::end_resurrect:
        // Both traders count as not killed again. This has its own save, since record_choice()
        // stores just the wish.
        story_actions_done()[story_junk_trader_killed] = story_actions_done()[story_forest_trader_killed] = false;
        save_unique_action();
        break;
    default: break;
    }
}

// Returns true when a letter typed in this frame carries the word on, so that the caller can tell
// typing from other uses of the key.
bool end_game_listen_for_code_word()
{
    if (scene->end_game_good_done || scene->credits_begun || !quest_is_complete("revelations"))
        return false;
    std::string& text = scene->end_game_text;
    const std::size_t length_before = text.size();
    // Other keys are ignored and don't interrupt the word: Q, X, U still gives "QU". A wrong
    // letter out of the word itself does interrupt it.
    for (const char letter : code_word)
        if (key_pressed(letter))
            text += letter;
    // Searches the whole text, so stray letters before the word do no harm.
    if (text.find(code_word) != std::string::npos) {
        // Ends the listening and keeps a scene that is still fading in from starting its opening.
        scene->end_game_good_done = true;
        shadowofzazuz_achievement();
        record_choice(enum_p_int::end_leave, word_spoken);
    }
    return text.size() > length_before && is_carrying_the_word_on(text);
}

void end_game_create_credits()
{
    player* const who = living_player();
    if (!who)
        return;
    who->state = player_state::dummy;
    uiClassOnion& screens = uiDefaultOnion();
    // A layer left from before is removed, so the credits start from the beginning.
    if (screens.LayerExists(key(credits_layer)))
        screens.LayerDelete(key(credits_layer));
    screens.LayerAddTop("ZU_vuvudad/ui/end_game_credits.ui", key(credits_layer));
    record& shared = uiGetData();
    shared.set("end_game_credits_active", true);
    shared.set("end_game_credits_finished", false);
    // The credits end at once if their screen can't be opened.
    shared.set("end_game_credits_finish_requested", !screens.LayerExists(key(credits_layer)));
}

void end_game_finish_credits()
{
    record& shared = uiGetData();
    // The first call clears the active flag, so further calls do nothing.
    if (!scene->credits_begun || !shared.get("end_game_credits_active").truthy())
        return;
    shared.set("end_game_credits_active", false);
    shared.set("end_game_credits_finished", true);
    uiDefaultOnion().LayerDelete(key(credits_layer));
    if (player* const who = living_player()) {
        // Starts fully black, which hides the change of camera and view made next.
        fade_to_black(*who, 0.06, 20).alpha = 1;
        end_game_create_exit_screen(*who);
    }
}
