#pragma once

// What screens have chosen in the room that ends: people, containers, goods. Called when a room ends, so that nothing of it is
// taken for something of the next one.
void ui_forget_selections();
