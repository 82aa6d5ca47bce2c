#pragma once
// The tables of the game's own speakers. A speaker is the role that an NPC has in a dialogue. Its texts are in the language
// files, under the keys "speaker.ID.hello", "speaker.ID.question_1", "speaker.ID.answer_1" and so on.

#include <span>
#include <string_view>

enum class story_fact {
    always,
    green_army_recruits,
    crimson_recruits,
    spy_report_due,
    crimson_bunker_news_due,
    port_talk_due,
    orel_alive,
    carries_letter,
    bridge_open,
    machinery_done,
    crystal_sought,
    crystal_scientist_met,
    hunts_igor_as_friend,
    hunts_igor_as_stranger,
    revelations_done,
    secret_wish_made,
    last_quest_under_way,
    count,
};
bool story_fact_holds(story_fact fact);

struct speaker_row {
    enum trait { trades = 1, gives_quests = 2, wanders = 4, no_greeting = 8 };

    std::string_view id;
    int traits;
    int offer_places;
    std::string_view prompts;  // names of `prompt_row`s, separated by blanks
    int questions;
    std::string_view first_offers = {};
    const char *idle = "s_vuoto", *move = "s_vuoto";
};

// A choice that has the same text and the same effect for all speakers.
struct prompt_row {
    std::string_view name, type, label;
};

// A choice that a speaker only has while a fact of the story is true. It comes after the speaker's fixed choices. Without a
// `label`, its text is "speaker.ID.TYPE". The answer is "speaker.ID.TYPE_answer", unless `acts` says that the choice does
// something instead.
struct story_prompt_row {
    std::string_view speaker, type;
    story_fact when;
    std::string_view label = {};
    bool acts = false;
};

// A question that a speaker only has while a fact of the story is true. It comes after the fixed ones. Its text is
// "speaker.ID.question_NAME".
struct story_question_row {
    std::string_view speaker, name;
    story_fact when;
};

std::span<const speaker_row> speaker_rows();
std::span<const prompt_row> prompt_rows();
std::span<const story_prompt_row> story_prompt_rows();
std::span<const story_question_row> story_question_rows();
