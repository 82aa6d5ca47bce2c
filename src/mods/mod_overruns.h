#pragma once
// Stops functions of mods that have exceeded the limit of time or memory several times. Otherwise an endless loop in a step
// script would take a second for each instance in every frame, and the player could not even reach the menu to disable the mod.

#include "core/value.h"

constexpr int most_overruns = 3;  // after so many, the function is not called again

void mods_note_overrun(const ref<function>& code);
bool mods_is_given_up(const function& code);  // true when the function must not be called until the next load
void mods_forget_overruns();
