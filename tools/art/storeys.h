#pragma once
// Fronts that were cast in panels, storey by storey and bay by bay, and what forty years without heating have done to them.

#include "facades.h"

#include <string_view>

constexpr int storey_height = 24;

enum class pattern { plain, bands, chequered, columns, zigzag, steps };

struct panel_front {
    const ramp &wall, &accent, &trim;
    pattern painted = pattern::plain;
    // The front from left to right, a letter a bay. What is left over at both ends stays blank.
    //   w window   W double window   l loggia   b balcony   s stairs   g stairs behind glass bricks   . blank panel
    //   1 2 3 mosaics: atom, rocket, sea
    std::string_view bays;
    int burnt_bay = -1, burnt_storey = 0;  // a fire began there and took the flats around and above it
};

// The far edge and the eaves of a house of panels. Under its eaves stand as many storeys as leave room for a roof.
constexpr int panel_roof_far = 36;
int panel_eaves(const canvas& house);

// From `eaves` down to the lower edge of the canvas. The bay that has its door at `door_at` gets a real one, all others are
// bricked up.
void draw_panels(canvas& c, int eaves, const panel_front& look, int door_at = -1);

// Of a shop: smashed, boarded up or behind a shutter.
void display_window(canvas& c, int x, int y, int width, int height, const ramp& frame);
const ramp& shop_colours(std::uint32_t number);
// A shop of the ground floor, 28 px high, with its name over the window.
void shop_front(canvas& c, int x, int foot, int width, std::string_view name, const ramp& colours);
