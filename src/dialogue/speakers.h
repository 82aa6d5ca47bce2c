#pragma once
// The dialogue of each speaker: his choices, questions and quests. Everybody to whom the player can talk has a speaker id. He
// also stores the state of the story for which his dialogue was last built:
//
//     barman.speaker_tables = lista_text();
//     for (const dialogue_prompt& prompt : speaker_get(barman.npc_speaker_id, barman.speaker_tables).prompts) ...

#include "core/value.h"
#include "dialogue/speaker_memory.h"
#include "engine/graphics/sprites.h"

#include <string>
#include <vector>

// Texts are language keys.
struct dialogue_prompt {
    std::string text;
    std::string dia_type = {};         // tells the dialogue screen what the choice does
    std::string dia_type_answer = {};  // what the speaker answers, if anything
};

struct speaker_def {
    bool is_a_trader = false, is_a_quest_giver = false;
    bool is_from_a_mod = false;
    sprite_id speaker_sprite_idle, speaker_sprite_move;  // for people of the hub who are no NPCs
    bool speaker_move = false;
    int speaker_quest_max = 0;               // how many quests he can offer at a time
    std::vector<std::string> speaker_quest;  // the quests that he offers first
    std::vector<int> speaker_quest_chance;   // their weights
    std::string text_hello, text_repair;
    std::vector<dialogue_prompt> prompts;
    std::vector<std::string> question, answer;
};

speaker_memory lista_text();  // returns the present state of the story
// Updates whether the player carries the prologue's letter. Called at the beginning of each dialogue.
void speaker_looks_for_letter(speaker_memory& memory);

// Both end the game with an error for an unknown speaker. "no_speaker" has an empty dialogue, but no index.
int speaker_get_index(key speaker);
speaker_def speaker_get(key speaker, const speaker_memory& memory = {});

// A speaker that a mod has created. Texts are language keys or plain words.
struct mod_speaker {
    key id;
    std::string hello = {};
    std::vector<dialogue_prompt> choices = {};
    std::vector<std::string> question = {}, answer = {}, quests = {};
    bool moves = false;
};
std::vector<mod_speaker>& mod_speakers();  // in the order of their creation

// Adds a quest, unless the speaker has it already. If a mod does this during play, the speaker offers the quest only in that
// saved game, because the story may not be so far in another one.
void mod_speaker_add_quest(mod_speaker& speaker, const std::string& quest);
