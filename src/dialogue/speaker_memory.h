#pragma once

#include <cstdint>

// All that makes one owner's speakers differ from another's. See lista_text().
struct speaker_memory {
    std::uint32_t facts = 0;  // a bit for each `story_fact` that held
    std::uint8_t rumour = 0;  // which one a loner tells
};
