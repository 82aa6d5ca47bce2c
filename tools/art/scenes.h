#pragma once
// Small views put together from the finished sprites, as the game would show them, to judge the pictures side by side.

#include "album.h"

// Writes FOLDER/scene_NAME.png for each, 480 x 270 three times as large.
void write_scenes(const album& art, const std::string& folder);
