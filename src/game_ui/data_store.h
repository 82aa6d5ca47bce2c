#pragma once

// Clears the fields of `data` that name a person, container or stack which the player has chosen on a screen. Called when a
// room ends, as they mean nothing in the next one.
void ui_forget_selections();
