#pragma once
// What people offer in a talk. Everybody who can be talked to has a speaker id, and remembers how the story stood when that was
// last looked at:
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
    std::string dia_type = {};         // what the dialogue screen does with it
    std::string dia_type_answer = {};  // of a prompt that only gets an answer
};

struct speaker_def {
    bool is_a_trader = false, is_a_quest_giver = false;
    bool is_from_a_mod = false;
    sprite_id speaker_sprite_idle, speaker_sprite_move;  // for the figures of the hub that are no NPCs
    bool speaker_move = false;
    int speaker_quest_max = 0;               // places for offers
    std::vector<std::string> speaker_quest;  // the first offers
    std::vector<int> speaker_quest_chance;   // their weights
    std::string text_hello, text_repair;
    std::vector<dialogue_prompt> prompts;
    std::vector<std::string> question, answer;
};

speaker_memory lista_text();                            // the story as it stands now
void speaker_looks_for_letter(speaker_memory& memory);  // at the beginning of a talk: the guest may have stowed it, or brought it

// An unknown speaker is fatal. "no_speaker" has nothing to say and no index.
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

// Once each. A quest that is added in play is on offer in that game only: another may not have got so far.
void mod_speaker_add_quest(mod_speaker& speaker, const std::string& quest);
