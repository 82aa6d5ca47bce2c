#pragma once

void screenshot_handle();  // at the end of every frame: F12 saves a screenshot below "screenshots/"
