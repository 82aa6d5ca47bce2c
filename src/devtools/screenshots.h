#pragma once

void screenshot_handle();                          // at the end of every frame: F12 saves the picture below "screenshots/"
