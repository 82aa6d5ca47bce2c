#pragma once
// Everything that is said in a speech text (game_ui/hud/speech_text.h), by the number that code, quests and mods know it by.
// A conversation is a run of entries: when one has been read, the next is said by the first instance of its speaker's kind.

#include <string_view>

struct speech_manner {
    double speed;  // characters a frame
    int timer;     // frames that the finished line stays
    bool needs_sight = true;
    bool suppress_prompts = true;  // of the player, while the player says it
    double draw_offset_y = -24;    // of the line's top edge
};

struct npc_text_def {
    int id;
    speech_manner manner;
    std::string_view lines;              // language keys, parted by blanks; one is picked, and a repeated one more often
    std::string_view next_speaker = {};  // a kind; empty ends the conversation
    int next = id + 1;
};

const npc_text_def* npc_text(int id);  // null for a number that was never given out
