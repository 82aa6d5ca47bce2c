#pragma once

// Clears the fields of `data` that name a person, container or stack which the player has chosen on a screen. Called when a
// room ends and when the menu opens, as they mean nothing there.
void ui_forget_selections();
