#pragma once
// The end of the story: from the death of the last boss, through the wish and the credits, to the raid's result.

#include "engine/world/instance.h"
#include "world/interactions.h"

int& end_game_choice();                     // the last wish, as a number of `enum_p_int`; -1 when there was none
bool end_game_has_wished(enum_p_int wish);  // true when it was ever made; a later wish doesn't undo an earlier one
void load_end_game_choice();                // reads the wishes from the slot
void end_game_save_choice();

// The anomaly that speaks to the player at the end and grants his wish. Its kind is `quest_end_game`.
class final_encounter : public instance {
public:
    enum timer : int { timer_opening, timer_choices, timer_ending };

    void on_step() override;
    void on_timer(int number) override;

private:
    int age_ = 0;  // frames
};

// Starts the fade to black that leads from the last fight to the encounter. Returns false when the fade or the scene has begun
// already, or the player is dead.
bool end_game_start_boss_transition(point boss);
void end_game_boss_transition_spawn();           // called while the screen is black
void end_game_boss_transition_start_dialogue();  // called when the fade is over

void player_quest_trigger_end_game();   // begins the last scene when the player is near the encounter
void end_game_choose(enum_p_int wish);  // stores and grants the wish, and removes the choices
// Call this in every frame of the scene. It returns true when the player has just typed another letter of the code word. That
// key must not do anything else then.
bool end_game_listen_for_code_word();

void end_game_create_credits();
void end_game_finish_credits();
