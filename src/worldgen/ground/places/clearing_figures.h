#pragma once
// What lies in the middle of clearings, in the order of `s_floor_clearing`, which has two quarters of each.

namespace clearing_figures {

enum figure { sun, house, garden, labyrinth, turntable, basin, fountain, honeycomb };

}
