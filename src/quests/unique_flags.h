#pragma once
// Flags for the quests of an older, numbered table. No quest sets them any more, but some scenes still read them.

bool& quest_unique_done(int number);  // 0 to 176
