#pragma once
// Functions of mods that keep running into the limit of time or memory. An endless loop in a step script would else take a second
// for each instance in each frame, and the player could not even reach the menu to switch the mod off.

#include "core/value.h"

constexpr int most_overruns = 3;

void mods_note_overrun(const ref<function>& code);
bool mods_is_given_up(const function& code);  // until the next load
void mods_forget_overruns();
