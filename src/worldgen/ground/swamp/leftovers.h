#pragma once
// What fishermen have left on the swamp's land: boats, hay ricks, beehives and more, with the same box for all of them.

class map_generator;

void tell_leftovers_apart(const map_generator& map);  // so that no view shows two alike
