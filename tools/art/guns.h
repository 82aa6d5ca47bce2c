#pragma once
// The parts of weapons and of their attachments. Everything is measured from the bore: the line that the bullet takes.
// No part has an ink edge, because the game draws one around the whole weapon.

#include "canvas.h"

// A flat piece: its upper edge catches the light, its lower edge is dark.
void plate(canvas& c, const std::vector<spot>& corners, const ramp& colours, int dark = 2, int light = 5);
void barrel(canvas& c, double from, double to, double bore, int thickness, const ramp& colours = gunmetal);

enum class stock_kind { none, solid, skeleton, folded, telescopic, thumbhole, classic };
// `x` is where it meets the receiver.
void draw_stock(canvas& c, stock_kind kind, double x, double bore, double length, const ramp& colours);

enum class magazine_kind { none, curved, straight, tall, slim, deep, swept, drum, box, helical };
// `x` is the middle of the well, `y` its lower edge.
void draw_magazine(canvas& c, magazine_kind kind, double x, double y, double length, const ramp& colours);

void draw_grip(canvas& c, double x, double y, const ramp& colours);
void draw_handguard(canvas& c, double from, double to, double bore, const ramp& colours, bool rails = false);
void draw_scope(canvas& c, double x, double y, double length, const ramp& colours = gunmetal);  // stands on `y`
// The ring has the colour of the boxes that its cartridges come in.
void draw_silencer(
    canvas& c, double x, double bore, double length, int thickness, const ramp& ring, const ramp& colours = gunmetal);
const ramp& box_colour(std::string_view cartridge);  // see subjects/supplies.cpp
