#pragma once
// Pictures for developers, to look at the art. None of them goes into the game.

#include "album.h"

// Writes FOLDER/SUBJECT.png for every subject that has drawn something, or for one: its sprites with their names, enlarged.
void write_contact_sheets(const album& art, const std::string& folder, std::string_view only = {});
void write_palette(const std::string& path);
