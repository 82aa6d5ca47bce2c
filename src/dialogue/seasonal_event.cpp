/*
 * Holds the milk flag per room and always reports Christmas as inactive.
 */
#include "dialogue/seasonal_event.h"

#include "core/lifetime.h"

namespace {

room_state<bool> given_milk;

}

bool christmas_active() { return false; }

void force_christmas_event_setting_on() {}

bool& santa2023_given_milk() { return *given_milk; }
