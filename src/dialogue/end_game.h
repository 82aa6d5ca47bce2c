#pragma once
// The end of the story: from the death of the last boss, through the wish and the credits, to the raid's result.

#include "engine/world/instance.h"
#include "world/interactions.h"

int& end_game_choice();                     // the interaction that was chosen last, -1 before
bool end_game_has_wished(enum_p_int wish);  // ever: a later wish takes nothing back
void load_end_game_choice();                // from the slot
void end_game_save_choice();

// The kind `quest_end_game`: the anomaly that speaks and grants the wish.
class final_encounter : public instance {
public:
    enum timer : int { timer_opening, timer_choices, timer_ending };

    void on_step() override;
    void on_timer(int number) override;

private:
    int age_ = 0;  // frames
};

// A fade to black that leads from the fight to the encounter. False when that or the scene is under way already.
bool end_game_start_boss_transition(point boss);
void end_game_boss_transition_spawn();           // behind that fade
void end_game_boss_transition_start_dialogue();  // after it

void player_quest_trigger_end_game();   // begins the last scene when the player has come near enough
void end_game_choose(enum_p_int wish);  // records it, grants it and takes the other choices away
// In every frame of the scene. True when a key has just carried the word on, and so means nothing else.
bool end_game_listen_for_code_word();

void end_game_create_credits();
void end_game_finish_credits();
