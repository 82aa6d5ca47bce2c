#pragma once
// The painted bays in which cars and buses stand on the city's squares.

struct paved_view;

void draw_parking_bays(const paved_view& seen);
