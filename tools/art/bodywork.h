#pragma once
// What cars, lorries and buses are made of, and what has become of it. All of them point to the right.

#include "album.h"

enum class wear { abandoned, plundered, burnt };

// The last step of a drawing: closes the gap below it, makes it as dull as a street, draws the edge, and lets grass grow at both
// ends, since no wheel has turned for years.
void set_down(canvas& c);
// The sky lies on the upper and left edge of what is painted, so that one knows its outline in the shade and at dusk.
void light_roof_edge(canvas& c);

// Sheet metal that faces the viewer: light above, dark and eaten by rust below.
void flank(canvas& c, int x, int y, int width, int height, const ramp& colours, wear how);
// Sheet metal that faces the sky, with round corners. Rust, moss and leaves have settled on it.
void hood(canvas& c, int x, int y, int width, int depth, const ramp& colours, wear how);
void glass(canvas& c, const std::vector<spot>& corners, wear how);
void glass(canvas& c, int x, int y, int width, int height, wear how);
// A pane that leans back, and so mirrors the sky.
void windscreen(canvas& c, const std::vector<spot>& corners, wear how);

// A wheel in its arch. It stands on `foot`; air is left only in the tyres of what was abandoned.
void axle(canvas& c, double x, int foot, double radius, wear how);
void tyre(canvas& c, double x, int foot, double radius, bool flat);
// Somebody wanted the wheel: a stack of bricks stands in its place, below a body that ends at `sill`.
void stand_on_bricks(canvas& c, int x, int sill, int foot, double radius);

// Of what lies on its side: one sees the whole wheel from above, at the far edge.
void upturned_wheel(canvas& c, double x, double y, double radius);

// Lets everything from the column `from` on hang lower and lower, as after a broken axle.
void sink(canvas& c, int from, double slope);

// A bonnet that stands open, with its hinge at `x`, `y`, over what is left of the engine.
void raised_bonnet(canvas& c, int x, int y, int width, int depth, const ramp& colours);
// A suitcase that was searched: it lies open, and one sees nothing but its lining.
void searched_case(canvas& c, int x, int foot, int width, const ramp& colours, const ramp& lining);

void blacken(canvas& c);
// Ivy lies along the roof, thickest at `tree`, and hangs down over the side in tongues. On some it blossoms.
void overgrow(canvas& c, int tree);

// Draws what has happened to a vehicle `since` it stopped.
template <typename Look> void draw_its_fate(canvas& c, const Look& look)
{
    for (const auto happened : look.since)
        if (happened)
            happened(c, look);
    if (look.how == wear::burnt)
        blacken(c);
}

// Draws a picture for each row of `looks`. Under the name `mirrored` the same ones point to the left.
template <typename Look, std::size_t Count>
sheet& fleet(album& art, std::string_view name, const Look (&looks)[Count], void (*draw)(canvas&, const Look&),
    std::string_view mirrored = {})
{
    sheet& drawn = art.draw_each(name, looks, draw);
    if (mirrored.empty())
        return drawn;
    art.draw_each(mirrored, looks, [draw](canvas& c, const Look& look) {
        draw(c, look);
        c = c.mirrored();
    });
    return drawn;
}
