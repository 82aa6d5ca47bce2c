/*
 * Looks up parts of an NPC's dialogue for the screen. Apart from the name and the sprite, each
 * query builds a complete speaker_def from the NPC's speaker id and its stored speaker_tables,
 * takes one piece of it and drops the rest. Nothing is cached, so a position stays meaningful
 * between calls as long as speaker_tables doesn't change. Without an NPC, speaker_of() hands out
 * an empty speaker, which makes counts 0 and lookups by position fail.
 */
#include "dialogue/queries.h"

#include "core/find.h"
#include "dialogue/speakers.h"
#include "foundation/language.h"
#include "npc/actors/npc.h"

#include <algorithm>

namespace {

constexpr const char* no_answer = "...";

const npc* find_npc(instance_id who) { return handle<npc>(who).living(); }

speaker_def speaker_of(instance_id who)
{
    const npc* const found = find_npc(who);
    return found ? speaker_get(found->npc_speaker_id, found->speaker_tables) : speaker_def{};
}

// Returns a pointer into `list`, so callers keep their speaker_def in a local variable until they
// have copied the text. The range is tested on the double, because converting a negative one to
// size_t is undefined. With 3 entries, 2.9 gives the last one, while 3 and -0.5 give null.
template <typename Entry> const Entry* entry_at(const std::vector<Entry>& list, const value& position)
{
    const double index = position.number(-1);
    return index >= 0 && index < double(list.size()) ? &list[std::size_t(index)] : nullptr;
}

}

bool npc_dialogue_has_content(const npc& who)
{
    const speaker_def speaker = speaker_of(who.id());
    // These three types don't count by themselves: "question" needs a question in the list and
    // "task" needs a quest giver. The speaker "standard_no_question" has "back question task" but
    // neither of those, so the result is false.
    const auto does_something = [](const dialogue_prompt& prompt) {
        return prompt.dia_type != "back" && prompt.dia_type != "question" && prompt.dia_type != "task";
    };
    return !speaker.question.empty() || speaker.is_a_quest_giver || std::ranges::any_of(speaker.prompts, does_something);
}

std::string npc_dialogue_get_name(instance_id who) { return find_npc(who) ? language_get_string(find_npc(who)->npc_name) : ""; }
sprite_id npc_dialogue_get_sprite(instance_id who) { return find_npc(who) ? find_npc(who)->sprite_idle : "s_vuoto"; }
std::string npc_dialogue_get_greeting(instance_id who) { return language_get_string(speaker_of(who).text_hello); }
std::string npc_dialogue_get_repair(instance_id who) { return language_get_string(speaker_of(who).text_repair); }
int npc_dialogue_get_prompt_count(instance_id who) { return int(speaker_of(who).prompts.size()); }
int npc_dialogue_get_question_count(instance_id who) { return int(speaker_of(who).question.size()); }

std::string npc_dialogue_get_prompt(instance_id who, value position)
{
    const speaker_def speaker = speaker_of(who);
    const dialogue_prompt* const prompt = entry_at(speaker.prompts, position);
    return prompt ? language_get_string(prompt->text) : "";
}

std::string npc_dialogue_get_prompt_type(instance_id who, value position)
{
    const speaker_def speaker = speaker_of(who);
    const dialogue_prompt* const prompt = entry_at(speaker.prompts, position);
    return prompt ? prompt->dia_type : "";
}

std::string npc_dialogue_get_answer_unique(instance_id who, std::string_view type)
{
    // Tested separately because an empty speaker would otherwise end in "...", which is meant for
    // an NPC who has no answer to this type.
    if (!find_npc(who))
        return "";
    const speaker_def speaker = speaker_of(who);
    const auto* prompt = find_in(speaker.prompts, type, &dialogue_prompt::dia_type);
    return !prompt || prompt->dia_type_answer.empty() ? no_answer : prompt->dia_type_answer;
}

std::string npc_dialogue_get_question(instance_id who, value position)
{
    const speaker_def speaker = speaker_of(who);
    const std::string* const question = entry_at(speaker.question, position);
    return question ? language_get_string(*question) : "";
}

std::string npc_dialogue_get_answer(instance_id who, value position)
{
    if (!find_npc(who))
        return "";
    const speaker_def speaker = speaker_of(who);
    // Questions and answers are parallel lists, so the position of a question also finds its
    // answer.
    const std::string* const answer = entry_at(speaker.answer, position);
    return answer ? language_get_string(*answer) : no_answer;
}
