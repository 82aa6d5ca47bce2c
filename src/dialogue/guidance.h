#pragma once
// Spoken hints for a newcomer, most of them once a slot. With the setting "display_ftue" off they are used up unseen.

class field_table;
class npc;

void ftue_list_fields(field_table& fields);  // mods know the progress as fields of the local player
void initialise_ftue();                      // from the slot, with each new player
void player_step_ftue();
void ftue_talking_to_npc(const npc& speaker);
void save_ftue();
void ftue_first_departure();  // the player has left for a raid
