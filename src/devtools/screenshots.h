#pragma once

// Call this at the end of every frame. When the player has pressed F12 or Steam asks for it, it saves a screenshot below
// "screenshots/". On Steam, it is also added to the player's library.
void screenshot_handle();
