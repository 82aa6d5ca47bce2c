// Frames, buttons and grounds of the screens. Nine-slices are in screen pixels; grey ones are tinted by the game.

#include "album.h"

namespace widgets {

namespace {

// Paints the frames, buttons, bars and backgrounds of the screens. controls hands the album a
// lambda for each small sprite, and grounds does the same for whole screens of 480 by 270, built
// from a wall and a list of fields. Bordered boxes share two helpers: thirds paints 12 by 12 px
// directly, while panel builds a miniature at quarter size and enlarges it. panel therefore wants
// a square canvas whose side divides by 4, as a remainder would stay unpainted.
void panel(canvas& c, const ramp& border, rgba ground, bool rivets)
{
    const int w = c.width() / 4;
    canvas small(w, w);
    small.box(0, 0, w, w, ground);
    small.frame(0, 0, w, w, ink);
    small.frame(1, 1, w - 2, w - 2, border[3]);
    small.box(1, 1, w - 2, 1, border[5]);
    // Painted after the top strip, so the pixel they share, 1, 1, ends as border[4].
    small.box(1, 1, 1, w - 2, border[4]);
    small.frame(2, 2, w - 4, w - 4, with_alpha(ink, 140));
    if (rivets)
        for (const int x : {3, w - 4})
            for (const int y : {3, w - 4})
                small.set(x, y, border[5]);
    // Must follow the frames, which would fill the corners again. Each pixel cleared here becomes
    // a notch of 4 by 4 px after scaling.
    for (const int x : {0, w - 1})
        for (const int y : {0, w - 1})
            small.set(x, y, clear);
    c.draw(small.scaled(4), 0, 0);
}

// Built like a panel but without the scaling, so its lines stay one pixel thin. The three text
// boxes that use it differ only in the border's ramp.
void thirds(canvas& c, const ramp& border)
{
    c.box(0, 0, 12, 12, gunmetal[1]);  // opaque: a message may lie over the hints
    c.frame(0, 0, 12, 12, ink);
    c.frame(1, 1, 10, 10, border[3]);
    c.box(1, 1, 10, 1, border[5]);
    for (const int x : {0, 11})
        for (const int y : {0, 11})
            c.set(x, y, clear);
}

void controls(album& art)
{
    art.draw("s_hud_modal_background_9slice",
        [](canvas& c, int) { panel(c, gunmetal, with_alpha(mix(gunmetal[1], gunmetal[2], 0.5), 246), true); });
    art.draw("s_hud_pda_modal_background_9slice",
        [](canvas& c, int) { panel(c, paint, with_alpha(mix(paint[0], ink, 0.3), 246), false); });
    art.draw("s_hud_slider_bar_9slice_thick", [](canvas& c, int) { panel(c, steel, gunmetal[2], false); });
    art.draw("s_hud_slider_bar_9slice_thin", [](canvas& c, int) {
        // Frames with sides of 24, 22, 20 and 18 add up to a border 4 px wide and leave the 16 by
        // 16 px in the middle unpainted.
        for (int i = 0; i < 4; ++i)  // tinted: greys only
            c.frame(i, i, 24 - 2 * i, 24 - 2 * i, i < 2 ? white : steel[4]);
    });
    art.draw("s_hud_checkbox_9slice", [](canvas& c, int) { panel(c, steel, ink, false); });
    art.draw("s_context_menu_9slice", [](canvas& c, int) { panel(c, gunmetal, gunmetal[1], false); });
    art.draw("s_menu_card_9slice", [](canvas& c, int frame) {  // at rest, pointed at, chosen
        const rgba cold = with_alpha(gunmetal[1], 235), warm = with_alpha(mix(gunmetal[1], brass[1], 0.55), 245);
        // Frames 1 and 2 share the warm ground; only the brass border tells a card pointed at from
        // a chosen one.
        panel(c, frame == 1 ? brass : gunmetal, frame ? warm : cold, false);
    });
    art.draw("s_pda_hover_frame_9slice", [](canvas& c, int) {
        c.frame(0, 0, 24, 24, lamp[4]);
        c.frame(1, 1, 22, 22, lamp[4]);
        c.frame(2, 2, 20, 20, lamp[4]);
        c.frame(3, 3, 18, 18, lamp[4]);
    });
    art.draw("s_box_testo_pop_up", [](canvas& c, int) { thirds(c, steel); });
    art.draw("s_box_prologue", [](canvas& c, int) { thirds(c, brass); });
    art.draw("s_box_testo2", [](canvas& c, int) { thirds(c, violet); });
    art.draw("s_button_background", [](canvas& c, int) {  // tinted: greys only
        c.each(0, 0, 64, 16, [](int x, int y) {
            // The order of the tests settles the corners: four single pixels are clear, then top
            // and bottom take the full width, and the sides get what is left. Pixel 0, 1 is
            // therefore white and not the shade of the left side.
            return (x < 1 || x > 62) && (y < 1 || y > 14) ? clear
                                                          : hex(y < 2      ? 0xffffff
                                                                  : y > 13 ? 0x8c9298
                                                                  : x < 2  ? 0xe6e9ec
                                                                  : x > 61 ? 0xa2a8ae
                                                                           : 0xc9ced2);
        });
        for (const int x : {3, 60})
            c.box(x, 7, 1, 2, hex(0x7a8088));
    });
    art.draw("s_hud_slider_point", [](canvas& c, int selected) {  // the selected one is tinted: greys only
        const rgba body = selected ? hex(0xe6e9ec) : steel[5], light = selected ? white : steel[6],
                   dark = selected ? hex(0x9aa0a6) : steel[3];
        c.box(0, 0, 6, 14, ink);
        c.box(1, 1, 4, 12, body);
        c.box(1, 1, 4, 1, light);
        // Starts at y 2, so that the light in row 1 keeps its full width.
        c.box(4, 2, 1, 11, dark);
        c.box(1, 12, 4, 1, dark);
        for (const int y : {5, 7, 9})
            c.box(2, y, 2, 1, dark);
    });
    art.draw(
        "s_hud_inv_stat", [](canvas& c, int frame) { frame ? c.frame(0, 0, 52, 5, steel[4]) : c.box(0, 0, 52, 5, gunmetal[1]); });
    art.draw("s_hud_skills_pip_filled", [](canvas& c, int) {
        c.box(0, 0, 8, 8, ink);
        c.box(1, 1, 6, 6, white);
        c.box(1, 6, 6, 1, hex(0xb8bdc2));
    });
    art.draw("s_hud_skills_pip_empty", [](canvas& c, int) {
        c.frame(0, 0, 8, 8, ink);  // hollow: progress shows through
        c.frame(1, 1, 6, 6, hex(0xb8bdc2));
    });
    art.draw("s_pda_skill_level", [](canvas& c, int frame) {
        c.box(0, 0, 6, 8, ink);
        c.box(1, 1, 4, 6, frame ? lamp[5] : gunmetal[2]);
        c.box(1, 1, 4, 1, frame ? lamp[6] : gunmetal[3]);
    });
    art.draw("s_pda_panel_9slice", [](canvas& c, int lit) {  // at rest, chosen
        c.box(0, 0, 24, 24, lit ? paint[4] : paint[2]);
        c.box(4, 4, 16, 16, lit ? paint[2] : paint[0]);
    });
    art.draw("s_pda_dial", [](canvas& c, int) {  // under the needle: calm on the left, deadly on the right
        c.disk(33, 33, 33, 33, ink);
        c.disk(33, 33, 32, 32, stone[6]);
        for (int tick = 0; tick <= 12; ++tick) {
            // Half a circle in 12 steps of 15 degrees. The minus signs put tick 0 on the left, 6
            // at the top and 12 on the right; every third tick begins at 23 instead of 27 and so
            // is longer.
            const double turn = tick * 3.14159265358979 / 12, inner = tick % 3 == 0 ? 23 : 27;
            const double dx = -std::cos(turn), dy = -std::sin(turn);
            c.line(32.5 + dx * inner, 32.5 + dy * inner, 32.5 + dx * 30, 32.5 + dy * 30,
                tick < 4       ? moss[3]
                    : tick < 8 ? brass[3]
                               : crimson[3]);
        }
        c.box(1, 37, 64, 1, ink);
    });
    art.draw("s_pda_counter", [](canvas& c, int) {
        c.polygon({{0, 2.5}, {24, 1}, {24, 4}}, crimson[5]);
        c.disk(28, 2.5, 3, 2.5, gunmetal[4]);
        c.box(24, 2, 2, 1, crimson[3]);
        c.set(28, 2, steel[6]);
    });
    for (const std::string pda : {"", "_pda"}) {
        art.draw("s_hud_testo_barra" + pda, [](canvas& c, int) {
            c.box(0, 0, 5, 40, gunmetal[1]);
            c.box(2, 1, 1, 38, gunmetal[3]);
        });
        // The lambda keeps its own copy of pda, since the loop's string ends with each turn.
        art.draw("s_hud_testo_cursore" + pda, [pda](canvas& c, int) {
            c.box(0, 0, 5, 8, ink);
            c.box(1, 1, 3, 6, pda.empty() ? steel[5] : lamp[4]);
        });
    }
    art.draw("s_mv_menu_bar", [](canvas& c, int) {
        // Full strength up to x 60, then an even fade: x 90 gives 30 / 60, alpha 127, and the last
        // pixel 1 / 60, alpha 4.
        c.each(
            0, 0, 120, 2, [](int x, int y) { return with_alpha(steel[y ? 4 : 6], int(255 * std::min(1.0, (120 - x) / 60.0))); });
    });
    art.draw("s_menu_empty_crate", [](canvas& c, int) {
        c.polygon({{8, 10}, {1, 15}, {5, 18}, {11, 12}}, wood[3]);  // the lid's halves hang down at both sides
        c.polygon({{32, 10}, {39, 15}, {35, 18}, {29, 12}}, wood[2]);
        c.box(8, 6, 24, 8, wood[2]);
        c.box(9, 7, 22, 7, wood[0]);
        // The order makes the depth: the front covers the last row of the dark inside, and boards
        // and posts go over the front.
        c.box(8, 13, 24, 14, wood[3]);
        c.box(8, 13, 24, 1, wood[5]);
        for (const int y : {17, 22})
            c.box(8, y, 24, 1, wood[1]);
        for (const int x : {9, 29})
            c.box(x, 14, 2, 13, wood[4]);
        c.outline();
    });
    art.draw("s_loading_bar", [](canvas& c, int frame) {
        c.box(0, 0, 240, 6, ink);
        c.box(1, 1, 238, 4, frame ? lamp[4] : gunmetal[1]);
        c.box(1, 1, 238, 1, frame ? lamp[6] : gunmetal[2]);
    });
    art.draw("s_result_glow", [](canvas& c, int) {  // both ends, and between them what is repeated; tinted
        c.each(0, 0, 48, 32, [](int x, int y) {
            constexpr double steps = 4;
            // beyond is 0 for x 16 to 31, so these columns are alike and can be repeated without a
            // seam; off is 0 for y 11 to 20.
            const double beyond = std::max({16 - (x + 0.5), x + 0.5 - 32, 0.0}), off = std::max(std::abs(y - 15.5) - 5, 0.0);
            const double light = std::max(1 - std::hypot(beyond / 15, off / 10.5), 0.0);
            // Smooths the light and rounds it to quarters, which leaves five strengths. At x 7 in
            // the middle rows beyond is 8.5, light 0.43 and the smoothed value 0.40, which rounds
            // to 0.5.
            return white_alpha(std::round(light * light * (3 - 2 * light) * steps) / steps);
        });
    });
    art.draw("s_hud_quickbar_slot", [](canvas& c, int) {
        c.box(1, 1, 14, 14, with_alpha(gunmetal[1], 190));
        c.frame(0, 0, 16, 16, gunmetal[3]);
        c.box(0, 0, 16, 1, gunmetal[5]);
        for (const int x : {0, 15})
            for (const int y : {0, 15})
                c.set(x, y, clear);
    });
    art.draw("s_hud_item_visto", [](canvas& c, int) {
        // The stripes repeat every 8 px, and 16 is a multiple of that, so copies side by side join
        // without a break.
        c.each(0, 0, 16, 16, [](int x, int y) { return (x + y) % 8 < 3 ? white_alpha(0.5) : white_alpha(0.16); });
    });
}

// Grounds of the older screens: a dark wall with sunken fields.
void grounds(album& art)
{
    struct field {
        int x, y, w, h;
    };
    const auto ground = [&](const std::string& name, std::vector<field> fields) {
        art.draw(name, [fields](canvas& c, int) {
            c.each(0, 0, 480, 270, [](int x, int y) {
                // The share of ink grows from 0.25 in the middle to about 0.63 at 0, 0.
                // Whole-number division gives each block of 3 by 2 px one speck value, so the
                // grains have that size.
                return mix(gunmetal[1], ink,
                    0.25 + 0.35 * std::hypot((x - 240) / 300.0, (y - 135) / 180.0) + (speck(x / 3, y / 2, 5) < 0.03 ? -0.12 : 0));
            });
            for (const field& f : fields) {
                c.box(f.x, f.y, f.w, f.h, mix(gunmetal[1], gunmetal[2], 0.75));
                c.frame(f.x, f.y, f.w, f.h, gunmetal[3]);
                c.box(f.x, f.y + f.h - 1, f.w, 1, gunmetal[4]);
                // Lies in rows y - 3 and y - 2 with one row of wall below it, so a field needs
                // three rows free above.
                c.box(f.x, f.y - 3, 24, 2, lamp[4]);
            }
        });
    };
    // Each layout keeps 16 px free at the sides and 20 above and below: here 324 + 140 = 464 = 480
    // - 16, and 20 + 230 = 250 = 270 - 20.
    ground("s_hud_inv", {{16, 20, 130, 230}, {160, 20, 150, 230}, {324, 20, 140, 230}});
    ground("s_hud_inv_trading", {{16, 20, 180, 230}, {210, 60, 60, 150}, {284, 20, 180, 230}});
    ground("s_hud_inv_storage", {{16, 20, 212, 230}, {252, 20, 212, 230}});
    ground("s_hud_craft_2", {{16, 20, 120, 230}, {150, 20, 180, 230}, {344, 20, 120, 230}});
    ground("s_hud_item_spawn", {{16, 20, 100, 230}, {130, 20, 334, 230}});
    ground("s_hud_mod", {{16, 20, 448, 120}, {16, 156, 448, 94}});
}

}

void draw(album& art)
{
    controls(art);
    grounds(art);
}

}
