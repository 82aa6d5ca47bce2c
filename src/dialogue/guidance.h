#pragma once
// Spoken hints for new players. Most of them come only once in a save slot. With the setting "display_ftue" off, they count as
// given without being shown. (FTUE stands for "first-time user experience".)

class field_table;
class npc;

void ftue_list_fields(field_table& fields);  // makes the progress known to mods, as fields of the local player
void initialise_ftue();                      // reads the progress from the slot; called whenever a player is created
void player_step_ftue();
void ftue_talking_to_npc(const npc& speaker);
void save_ftue();
void ftue_first_departure();  // call it when the player leaves for a raid
