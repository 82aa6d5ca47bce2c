/*
 * Builds the speaker_def from which a dialogue is shown. lista_text() first records the story as
 * bits in a speaker_memory, and speaker_get() later turns a speaker id and that memory into
 * choices, questions and quests. Because the choices depend on the recorded bits and not on the
 * live story, they stay put during a conversation until someone renews the memory. Speakers of the
 * game come from the constant tables, those of mods from a list that can be changed at run time,
 * and quests that mods add during play are kept separately.
 */
#include "dialogue/speakers.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "core/log.h"
#include "core/random.h"
#include "core/text.h"
#include "dialogue/speaker_table.h"
#include "world/gamedata.h"
#include "world/location.h"

#include <algorithm>
#include <iterator>
#include <map>

namespace {

run_state<std::vector<mod_speaker>> created_by_mods;
slot_state<std::map<std::string, std::vector<std::string>, std::less<>>> quests_added_in_play;  // by speaker

// For each rumour, the number of the question that it answers. A loner has one rumour, and so one of these three questions.
constexpr int question_of_rumour[] = {1, 1, 1, 2, 2, 3, 3, 3, 3, 3};

constexpr const char* words_of_a_tailor = "npc.interaction.repair_armour_below_class_4";
bool repairs_armor(const dialogue_prompt& prompt) { return prompt.dia_type == "repair_armor"; }

// The number of the fact is the number of its bit, as in lista_text(): carries_letter is 7, so its
// mask is 128.
bool remembers(const speaker_memory& memory, story_fact fact) { return memory.facts >> int(fact) & 1; }

std::string words_of(const speaker_row& row, std::string_view what)
{
    return "speaker." + std::string(row.id) + "." + std::string(what);
}

void add_prompts(speaker_def& speaker, const speaker_row& row, const speaker_memory& memory)
{
    for (const std::string_view name : split_words(row.prompts)) {
        // The result is used without a test for the end, so each name in a speaker's row must
        // exist among the prompt rows.
        const prompt_row& prompt = *std::ranges::find(prompt_rows(), name, &prompt_row::name);
        speaker.prompts.push_back({std::string(prompt.label), std::string(prompt.type)});
    }
    for (const story_prompt_row& prompt : story_prompt_rows()) {
        if (prompt.speaker != row.id || !remembers(memory, prompt.when))
            continue;
        const std::string own = words_of(row, prompt.type);
        const std::string label = prompt.label.empty() ? own : std::string(prompt.label);
        // The answer is a language key. It stays empty for choices that act, and for the fixed
        // ones above, which npc_dialogue_get_answer_unique() then reports as "...".
        speaker.prompts.push_back({label, std::string(prompt.type), prompt.acts ? "" : own + "_answer"});
    }
}

void add_questions(speaker_def& speaker, const speaker_row& row, const speaker_memory& memory)
{
    const auto add = [&](const std::string& question, const std::string& answer) {
        // Both lists grow together, so that one position fits a question and its answer.
        speaker.question.push_back(words_of(row, "question_" + question));
        speaker.answer.push_back(words_of(row, "answer_" + answer));
    };
    for (int i = 1; i <= row.questions; ++i)
        add(std::to_string(i), std::to_string(i));
    for (const story_question_row& question : story_question_rows())
        if (question.speaker == row.id && remembers(memory, question.when))
            add(std::string(question.name), std::string(question.name));
    // The only speaker whose question and answer have different numbers. Rumour 4 answers question
    // 2 with "answer_5", as rumours count from 0 and the texts from 1. Its row has 0 fixed
    // questions, so this is the only one.
    if (row.id == "hunter_neutral")
        add(std::to_string(question_of_rumour[memory.rumour]), std::to_string(memory.rumour + 1));
}

speaker_def speaker_of_game(const speaker_row& row, const speaker_memory& memory)
{
    speaker_def speaker;
    speaker.is_a_trader = row.traits & speaker_row::trades;
    speaker.is_a_quest_giver = row.traits & speaker_row::gives_quests;
    speaker.speaker_move = row.traits & speaker_row::wanders;
    speaker.speaker_sprite_idle = row.idle;
    speaker.speaker_sprite_move = row.move;
    speaker.speaker_quest_max = row.offer_places;
    for (const std::string_view quest : split_words(row.first_offers))
        speaker.speaker_quest.emplace_back(quest);
    if (!(row.traits & speaker_row::no_greeting))
        speaker.text_hello = words_of(row, "hello");
    add_prompts(speaker, row, memory);
    add_questions(speaker, row, memory);

    // Comes last because it overrides what the row's traits and the usual greeting have set.
    if (row.id == "unknown_sewer")
        speaker.is_a_trader = remembers(memory, story_fact::secret_wish_made);
    else if (row.id == "tutorial_npc")
        speaker.text_hello = "tutorial.let_s_trade";
    return speaker;
}

speaker_def speaker_of_mod(const mod_speaker& made)
{
    speaker_def speaker;
    speaker.is_from_a_mod = true;
    speaker.text_hello = made.hello;
    speaker.prompts = made.choices;
    speaker.question = made.question;
    speaker.answer = made.answer;
    speaker.speaker_quest = made.quests;
    // Quests added in play follow the mod's own ones. The maximum and the quest giver flag are
    // derived afterwards, so they include both.
    if (const auto* added = find_in(*quests_added_in_play, made.id.view()))
        std::ranges::copy(*added, std::back_inserter(speaker.speaker_quest));
    speaker.speaker_quest_max = int(speaker.speaker_quest.size());
    speaker.is_a_quest_giver = !speaker.speaker_quest.empty();
    return speaker;
}

}

std::vector<mod_speaker>& mod_speakers() { return *created_by_mods; }

void mod_speaker_add_quest(mod_speaker& speaker, const std::string& quest)
{
    // Checks the combined list, so a quest known from either source isn't added twice. In the hub
    // or a raid it goes to the state of the slot, under the speaker's id; elsewhere it becomes
    // part of the speaker itself.
    if (!contains(speaker_of_mod(speaker).speaker_quest, quest))
        (is_in_hub_or_in_raid() ? (*quests_added_in_play)[speaker.id.str()] : speaker.quests).push_back(quest);
}

speaker_memory lista_text()
{
    speaker_memory memory;
    // Gives each fact one bit, starting with `always` at bit 0. The mask has room for 32 facts.
    for (int fact = 0; fact < int(story_fact::count); ++fact)
        memory.facts |= std::uint32_t(story_fact_holds(story_fact(fact))) << fact;
    memory.rumour = std::uint8_t(cosmetic_random().whole(0, std::ssize(question_of_rumour) - 1));
    return memory;
}

void speaker_looks_for_letter(speaker_memory& memory)
{
    constexpr std::uint32_t letter = 1u << int(story_fact::carries_letter);
    // Changes just this one bit. A full lista_text() would also renew the other facts and draw a
    // new rumour, which could change the dialogue in other places.
    memory.facts = story_fact_holds(story_fact::carries_letter) ? memory.facts | letter : memory.facts & ~letter;
}

int speaker_get_index(key speaker)
{
    const value index = gamedata("speakers").records->get(speaker)["index"];
    if (!index.is_number())
        trace_error("Speaker \"", speaker, "\" not recognised");
    return index.whole();
}

speaker_def speaker_get(key speaker, const speaker_memory& memory)
{
    // Answered before the check below, which would report an error for a speaker that isn't in the
    // game data.
    if (speaker == "no_speaker")
        return {};
    speaker_get_index(speaker);  // only to check that the speaker exists
    speaker_def found;
    // The game's own table is searched first, so a mod's speaker with the same id is never
    // reached. If neither has it, the result stays empty.
    if (const auto* row = find_in(speaker_rows(), speaker.view(), &speaker_row::id))
        found = speaker_of_game(*row, memory);
    else if (const auto* made = find_in(mod_speakers(), speaker, &mod_speaker::id))
        found = speaker_of_mod(*made);
    if (std::ranges::any_of(found.prompts, repairs_armor))
        found.text_repair = words_of_a_tailor;
    // One chance for each quest, in the same order. This has to wait until the list of quests is
    // final.
    found.speaker_quest_chance.assign(found.speaker_quest.size(), 1);
    return found;
}
