#pragma once
// The winter holiday.

bool christmas_active();
bool& santa2023_given_milk();  // in this room
