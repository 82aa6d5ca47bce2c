/*
 * Lets mods create speakers and fill them with greetings, choices, questions and quests. A new
 * speaker is entered in three places that have to agree: the records and the id list of the
 * "speakers" table, and mod_speakers, which holds what the speaker says. The calls that change one
 * resolve their first argument to a key and then look it up in mod_speakers, which keeps the
 * game's own speakers out of reach. forget_speakers takes the entries out of all three again.
 */
#include "core/find.h"
#include "dialogue/speaker_table.h"
#include "dialogue/speakers.h"
#include "foundation/helpers.h"
#include "mods/api/misuse.h"
#include "mods/mod_errors.h"
#include "mods/mod_warnings.h"
#include "npc/actors/npc.h"
#include "npc/actors/npc_dealings.h"
#include "world/gamedata.h"

namespace {

// Counts the whole table, the game's own speakers included.
constexpr std::size_t most_speakers = 1000;

gamedata_table& speakers() { return gamedata("speakers"); }

// Returns none for an unknown speaker, and reports it.
key speaker_by_id(const value& id)
{
    if (speakers().records->has(id_in(id)))
        return id_in(id);
    mods_trace_error(concat("Speaker \"", id, "\" not recognised"));
    return {};
}

// A number is compared with the stored indexes first. If none matches, it is passed on as an id,
// so that the failure is reported in the same way as for an unknown name.
key speaker_by_id_or_index(const value& speaker)
{
    if (speaker.is_number())
        for (const auto& [id, entry] : speakers().records->members())
            if (entry["index"] == speaker)
                return id;
    return speaker_by_id(speaker);
}

// Returns null for the game's own speakers, which mods can't change.
mod_speaker* made_by_a_mod(key id)
{
    if (mod_speaker* found = find_in(mod_speakers(), id, &mod_speaker::id))
        return found;
    // An empty key means that the search for the speaker has already failed and been reported, so
    // a second message would only mislead.
    if (id)
        mods_warn(concat("the game's own speaker \"", id, "\" can't be changed"));
    return nullptr;
}

mod_speaker* addressed(arguments given) { return made_by_a_mod(speaker_by_id_or_index(argument(given, 0))); }

value speaker_exists(const value&, arguments given) { return speakers().records->has(id_in(argument(given, 0))); }

// The checks all come before the first change, so a refused call leaves the table as it was.
value create_speaker(arguments given)
{
    const key id = required_id(argument(given, 0), "the ID of a speaker");
    // The number of records becomes the new index: with 40 speakers present, the next one gets 40.
    // The last index that can be given out is 999, because the limit is tested with >=.
    const std::size_t index = speakers().records->size();
    if (speakers().records->has(id) || id.view() == "no_speaker")
        throw mod_misuse{concat("tried to create a speaker that already exists, \"", id, "\"")};
    if (index >= most_speakers)
        throw mod_misuse{concat("tried to create more than ", most_speakers, " speakers, \"", id, "\"")};
    const value entry = ref<record>(new record{{"index", index}});
    speakers().records->set(id, entry);
    speakers().ids.push_back(id);
    mod_speakers().push_back({.id = id});
    // A copy, so that a script that changes the answer doesn't change the index in the table.
    return deep_copy(entry);
}

value get_index(const value&, arguments given)
{
    // Takes ids only, since a caller who has the index needn't ask for it.
    const key id = speaker_by_id(argument(given, 0));
    return id ? value(speaker_get_index(id)) : value();
}

// A type is known when either of the two prompt tables has a row for it.
bool leads_somewhere(std::string_view type)
{
    return contains(prompt_rows(), type, &prompt_row::type) || contains(story_prompt_rows(), type, &story_prompt_row::type);
}

value add_choice(arguments given)
{
    if (mod_speaker* const speaker = addressed(given)) {
        const std::string type = required_text(argument(given, 1), "the type of a dialogue choice");
        // Only a warning: the choice is added all the same.
        if (!leads_somewhere(type))
            mods_warn(concat("a dialogue choice of the type \"", type, "\" leads nowhere"));
        speaker->choices.push_back({required_text(argument(given, 2), "the words of a dialogue choice"), type});
    }
    return {};
}

value add_question(arguments given)
{
    if (mod_speaker* const speaker = addressed(given)) {
        const std::string question = required_text(argument(given, 1), "a question");
        // Both texts are read before either list grows. If the answer is missing and required_text
        // throws, the question hasn't been added yet, and the two lists keep the same length, with
        // each answer at the index of its question.
        speaker->answer.push_back(required_text(argument(given, 2), "an answer"));
        speaker->question.push_back(question);
    }
    return {};
}

value add_hello(arguments given)
{
    if (mod_speaker* const speaker = addressed(given))
        speaker->hello = required_text(argument(given, 1), "a greeting");
    return {};
}

value set_moves(const value&, arguments given)
{
    if (mod_speaker* const speaker = addressed(given))
        speaker->moves = argument(given, 1).truthy();
    return {};
}

value add_quest(arguments given)
{
    // Unlike the other calls that change a speaker, this one doesn't look up a number as an index.
    if (mod_speaker* const speaker = made_by_a_mod(speaker_by_id(argument(given, 0)))) {
        mod_speaker_add_quest(*speaker, required_text(argument(given, 1), "the ID of a quest"));
        mods_expect(mod_subject::quest, given[1]);
        // NPCs that already exist have to load their offers again to learn of the new quest.
        // Sleeping ones are included, as they would otherwise wake with the old offers.
        for (npc& someone : each_npc(who::asleep_too))
            if (someone.npc_speaker_id == speaker->id)
                npc_load_quest_offers(someone);
    }
    return {};
}

void forget_speakers()
{
    // The exchange empties mod_speakers at once, and the loop runs over the list that was taken
    // out. Erasing the records also lowers the count from which create_speaker takes its next
    // index.
    for (const mod_speaker& speaker : std::exchange(mod_speakers(), {})) {
        speakers().records->erase(speaker.id);
        std::erase(speakers().ids, speaker.id);
    }
}

// clang-format off
constexpr mod_function speaker_functions[] = {
    {"SpeakerExists(id)", "True when there is such a speaker.", speaker_exists},
    {"SpeakerCreate(id)", "Makes a speaker with nothing to say, and answers `{index}`.", reporting_misuse<create_speaker>},
    {"SpeakerGetIndex(id)", "The speaker's number, which may stand for its id wherever the argument is called `speaker`.", get_index},
    {"SpeakerAddHello(speaker, text)", "The greeting; it replaces an earlier one.", reporting_misuse<add_hello>},
    {"SpeakerAddDialogueChoice(speaker, type, text)", "Something that the player can say. `type` is one of the `DIALOGUE_TYPE_` constants, and says what follows.", reporting_misuse<add_choice>},
    {"SpeakerAddQuestion(speaker, question, answer)", "A question, shown behind the choice of `DIALOGUE_TYPE_question`.", reporting_misuse<add_question>},
    {"SpeakerAddQuest(id, quest)", "A quest, offered behind the choice of `DIALOGUE_TYPE_task` until it is turned in. One that is added in play is offered until the player leaves that game: add it again at every \"enter_hub\".", reporting_misuse<add_quest>},
    {"SpeakerSetMoves(speaker, moves)", "Has no effect in the game: whether somebody walks about is a matter of the NPC's definition.", set_moves},
};
// clang-format on

}

extern constexpr mod_api_family speakers_api{"Speakers",
    "A speaker is what an NPC has to say; `NpcSetSpeaker` gives it to one. Texts are language keys or plain words. The game's own "
    "speakers can't be changed. The player is offered a talk only when there is a question, a quest or a service.",
    speaker_functions, forget_speakers};
