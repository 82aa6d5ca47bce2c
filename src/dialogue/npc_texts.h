#pragma once
// The texts that people say above their heads (game_ui/hud/speech_text.h). Code, quests and mods know each by its number. A
// text may have a next one, which the first instance of `next_speaker` says afterwards. So several texts make a conversation.

#include <string_view>

struct speech_manner {
    double speed;  // characters a frame
    int timer;     // frames that the finished line stays
    bool needs_sight = true;
    bool suppress_prompts = true;  // no prompts are shown while the player says it
    double draw_offset_y = -24;    // from the speaker's position to the top of the line; above 0 it is below him
};

struct npc_text_def {
    int id;
    speech_manner manner;
    std::string_view lines;              // language keys, separated by blanks. One is chosen; a repeated key is more likely
    std::string_view next_speaker = {};  // a kind; empty ends the conversation
    int next = id + 1;
};

const npc_text_def* npc_text(int id);  // null for an unknown number
