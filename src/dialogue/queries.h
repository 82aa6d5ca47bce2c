#pragma once
// What the dialogue screen asks about the NPC that is talked to. Without the NPC a text is empty and a count 0. Texts come
// translated unless it says otherwise.

#include "core/value.h"
#include "engine/graphics/sprites.h"

#include <string>

class npc;

bool npc_dialogue_has_content(const npc& speaker);  // more to offer than a way back

std::string npc_dialogue_get_name(instance_id who);
sprite_id npc_dialogue_get_sprite(instance_id who);  // for a portrait
std::string npc_dialogue_get_greeting(instance_id who);
std::string npc_dialogue_get_repair(instance_id who);

int npc_dialogue_get_prompt_count(instance_id who);
std::string npc_dialogue_get_prompt(instance_id who, value position);
std::string npc_dialogue_get_prompt_type(instance_id who, value position);
std::string npc_dialogue_get_answer_unique(instance_id who, std::string_view type);  // a language key

int npc_dialogue_get_question_count(instance_id who);
std::string npc_dialogue_get_question(instance_id who, value position);
std::string npc_dialogue_get_answer(instance_id who, value position);
