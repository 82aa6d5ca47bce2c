#pragma once
// The functions with which the dialogue screen asks about the NPC to whom the player talks. If the NPC doesn't exist, texts are
// empty and counts are 0. Texts are translated unless a comment says otherwise.

#include "core/value.h"
#include "engine/graphics/sprites.h"

#include <string>

class npc;

bool npc_dialogue_has_content(const npc& speaker);  // false when the player could only leave again

std::string npc_dialogue_get_name(instance_id who);
sprite_id npc_dialogue_get_sprite(instance_id who);  // for its portrait
std::string npc_dialogue_get_greeting(instance_id who);
std::string npc_dialogue_get_repair(instance_id who);

int npc_dialogue_get_prompt_count(instance_id who);
std::string npc_dialogue_get_prompt(instance_id who, value position);
std::string npc_dialogue_get_prompt_type(instance_id who, value position);
std::string npc_dialogue_get_answer_unique(instance_id who, std::string_view type);  // a language key

int npc_dialogue_get_question_count(instance_id who);
std::string npc_dialogue_get_question(instance_id who, value position);
std::string npc_dialogue_get_answer(instance_id who, value position);
