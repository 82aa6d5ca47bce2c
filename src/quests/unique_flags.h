#pragma once
// Whether a quest of the older, numbered table is done. Some scenes still ask; no quest of today sets a flag.

bool& quest_unique_done(int number);  // 0 to 176
