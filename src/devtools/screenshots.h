#pragma once

// At the end of every frame: F12, or Steam's own request, saves a screenshot below "screenshots/". Steam's library gets it too.
void screenshot_handle();
