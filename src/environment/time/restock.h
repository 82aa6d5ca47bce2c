#pragma once
// Each morning the traders get new goods and money, and there are new daily quests and products of the base.

// On a raid, everything that needs the hub waits until the player is back. While he trades, all of it waits.
void time_restock_traders();
void time_restock_if_forced();  // called in every frame, for a restock that had to wait
