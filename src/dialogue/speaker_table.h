#pragma once
// The game's own speakers. Their words stand in the language tables as "speaker.ID.hello", "speaker.ID.question_1",
// "speaker.ID.answer_1" and so on.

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
    std::string_view prompts;  // names of `prompt_row`s, parted by blanks
    int questions;
    std::string_view first_offers = {};
    const char *idle = "s_vuoto", *move = "s_vuoto";
};

// A prompt that reads and acts the same for all who have it.
struct prompt_row {
    std::string_view name, type, label;
};

// A prompt of the story, after the speaker's fixed ones: "speaker.ID.TYPE" unless it has a label, answered by
// "speaker.ID.TYPE_answer" unless it acts.
struct story_prompt_row {
    std::string_view speaker, type;
    story_fact when;
    std::string_view label = {};
    bool acts = false;
};

// A question after the speaker's fixed ones: "speaker.ID.question_NAME".
struct story_question_row {
    std::string_view speaker, name;
    story_fact when;
};

std::span<const speaker_row> speaker_rows();
std::span<const prompt_row> prompt_rows();
std::span<const story_prompt_row> story_prompt_rows();
std::span<const story_question_row> story_question_rows();
