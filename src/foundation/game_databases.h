#pragma once
// The databases of the game and the folder that their files lie in.
//
// "shared" is the selected slot: a group of "general" (progress and world), "pre_raid" (what the player carries in the hub),
// "chest" (the stash) and "ftue" (guidance), beside the sections "difficulty" and "audio" of its own.
// "shared settings" follows the player through the cloud, "local settings" stays on the machine.
// "raid" and "all loot" live in memory: what is carried on a raid, and what its containers hold.

#include <string>

constexpr int save_slot_count = 3;
std::string slot_file_name(int slot);

// Called before the first room: forgets all databases and chooses the save folder of the player's account.
void db_init();

void setup_save_databases();
