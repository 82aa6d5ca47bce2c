#pragma once

// True in the developers' mode, which Ctrl+Alt+P switches: weapons neither wear out nor run empty, all
// maps are unlocked, and the HUD shows readouts for debugging.
bool& general_debug();
