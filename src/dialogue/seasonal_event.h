#pragma once
// The winter holiday. It is out of season, whatever the setting "community_event" says; the hub's holiday lights don't depend on
// it.

bool christmas_active();
void force_christmas_event_setting_on();  // at every start; out of season it leaves the setting as it is
bool& santa2023_given_milk();             // in this room
