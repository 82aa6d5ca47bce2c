#pragma once
// The morning's new goods, money, daily quests and products of the base.

// What needs the hub waits for the return from a raid; all of it waits for an open trade screen to close.
void time_restock_traders();
void time_restock_if_forced();  // makes up for a restock that had to wait; the hub's clock asks in every frame
