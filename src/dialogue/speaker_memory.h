#pragma once

#include <cstdint>

// The state of the story for which an NPC's dialogue was built. See lista_text().
struct speaker_memory {
    std::uint32_t facts = 0;  // one bit for each `story_fact`, set when it was true
    std::uint8_t rumour = 0;  // the number of the rumour that a loner tells
};
