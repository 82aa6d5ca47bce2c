#pragma once
// The Christmas event. It is switched off at present, whatever the setting "community_event" says. The holiday lights in the
// hub don't depend on it.

bool christmas_active();
void force_christmas_event_setting_on();  // called at every start; does nothing while the event is switched off
bool& santa2023_given_milk();             // true when the player has given Santa Claus milk in this room
