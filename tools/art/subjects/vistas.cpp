// Pictures that fill the screen: menu, loading, splash, title. Painted at 480 x 270 like the world and enlarged four times.

#include "after_raids.h"
#include "album.h"
#include "flames.h"
#include "landscapes.h"

namespace vistas {

namespace {

// Paints small canvases and enlarges them four times, so that one painted pixel becomes a block of
// 4 x 4. A landscape is fetched by name, the title may be laid over it, and the result is copied
// to the sprite's canvas. The views after a raid, the menu fire and the main menu's title skip the
// enlarging and go straight to the sprite's own size. The painters are registered as lambdas that
// carry the place or button state they need.
constexpr int menu_fire_frames = 24;

// One glyph to an entry, in the order of the word, 8 x 8 cells with # for metal. The loops in
// title count on seven entries of exactly this size: tripled, each gives the 24 x 24 pixels they
// scan.
constexpr std::string_view letters[] = {"##....##\n###..###\n########\n##.##.##\n##....##\n##....##\n##....##\n##....##",
    ".######.\n########\n##....##\n##....##\n##....##\n##....##\n########\n.######.",
    "#######.\n########\n##....##\n##...###\n#######.\n##.###..\n##..###.\n##...###",
    "##....##\n##....##\n##....##\n###..###\n.##..##.\n.######.\n..####..\n...##...",
    "...##...\n..####..\n.######.\n.##..##.\n###..###\n########\n##....##\n##....##",
    ".######.\n########\n##......\n#######.\n.#######\n......##\n########\n.######.",
    "########\n########\n...##...\n...##...\n...##...\n...##...\n...##...\n...##..."};

// MORVAST in worn steel with moss on its shoulders; the O is a lens that glows.
void title(canvas& c, int left, int top)
{
    canvas word(208, 56, 5);
    for (int i = 0; i < 7; ++i) {
        // The legend is empty because only the shape is used; the colours are chosen below.
        canvas letter = picture({}, letters[i]).scaled(3);
        for (int y = 0; y < 24; ++y)
            for (int x = 0; x < 24; ++x)
                if (letter.filled(x, y)) {
                    // Adding i * 27 moves each letter to another part of the noise, so that
                    // repeated shapes would not wear alike.
                    const double eaten = hills(x + i * 27, y, 6, 51) + 0.3 * hills(x + i * 27, y, 2, 52);
                    // Light falls from above, from step 6 at the top to 3 at the foot. At y = 5
                    // the step is 5: wear of 0.7 gives steel[5], 0.85 steel[4], 0.9 rust[4], and
                    // above 1.0 a hole.
                    const int step = y < 2 ? 6 : y < 10 ? 5 : y < 18 ? 4 : 3;
                    word.set(8 + i * 28 + x, 14 + y,
                        eaten > 1.0        ? clear
                            : eaten > 0.88 ? rust[step - 1]
                                           : steel[step - (eaten > 0.8)]);
                }
    }
    // Starts at y = 1 because each pixel is compared with the one above it.
    for (int x = 0; x < 208; ++x)  // moss hangs down from every upper edge
        for (int y = 1; y < 50; ++y)
            if (word.filled(x, y) && !word.filled(x, y - 1) && hills(x, y, 7, 53) > 0.52) {
                // A speck of 0.6 gives 1 + 2 = 3 pixels. Strokes are only 3 pixels thick, so a
                // drip of 4 can hang free below one.
                const int drip = 1 + int(speck(x, y, 54) * 4);
                for (int j = 0; j < drip; ++j)
                    word.set(x, y + j, moss[j ? 4 : 5]);
                // One drip to a column. An edge that fails the noise test does not end the search,
                // so moss may start on a lower stroke instead.
                break;
            }
    // The O covers x 36 to 59 and y 14 to 37, so this is its middle, and a radius of 6 fills its
    // hole. Painted after the moss, which would otherwise hang over the glass.
    word.disk(48, 26, 6, 6, violet[2]);
    word.disk(48, 26, 4.6, 4.6, violet[4]);
    word.disk(47, 25, 2.6, 2.6, violet[6]);
    word.outline();
    // Runs round the outline just drawn, as a softer second ring. The brass lines come afterwards
    // and so get neither.
    word.outline(with_alpha(ink, 170));
    word.box(8, 44, 192, 1, brass[5]);
    word.box(8, 45, 192, 1, brass[3]);
    c.draw(word, left, top);
}

// Buttons of the prompt on leaving speak without words: a star to remember the next part, a way out.
void prompt_button(canvas& c, bool star, bool pressed)
{
    // Whole division: sides that are not multiples of 4 would leave a bare strip at the right and
    // bottom.
    canvas small(c.width() / 4, c.height() / 4);
    const int w = small.width(), h = small.height();
    const ramp& border = pressed ? brass : gunmetal;
    small.box(1, 1, w - 2, h - 2, with_alpha(pressed ? mix(gunmetal[1], brass[1], 0.55) : gunmetal[1], 240));
    small.frame(1, 1, w - 2, h - 2, border[3]);
    small.box(1, 1, w - 2, 1, border[5]);
    small.box(1, 1, 1, h - 2, border[4]);
    const canvas sign = picture({{"w", pressed ? brass[6] : linen[6]}},
        star ? ".....ww.....\n.....ww.....\n....wwww....\nwwwwwwwwwwww\n.wwwwwwwwww.\n..wwwwwwww."
               ".\n..wwwwwwww..\n.wwww..wwww.\n.ww......ww."
             : "wwwww.......\nw.....ww....\nw......ww...\nw..wwwwwww..\nw..wwwwwwww.\nw..wwwwwww."
               ".\nw......ww...\nw.....ww....\nwwwww.......");
    // The door is 12 wide and sits in the middle. The star moves left to make room for two lines
    // standing for text, and the group runs from 34 left of the middle to 30 right of it.
    small.draw(sign, star ? w / 2 - 34 : w / 2 - 6, h / 2 - 6);
    if (star) {
        small.line(w / 2 - 14, h / 2 - 2, w / 2 + 30, h / 2 - 2, linen[6]);
        small.line(w / 2 - 14, h / 2 + 1, w / 2 + 18, h / 2 + 1, linen[5]);
    }
    small.outline();
    c.draw(small.scaled(4), 0, 0);
}

void enlarged(canvas& c, std::string_view place, bool with_title = false)
{
    canvas small = landscape(place);
    // A word 208 wide on a picture of 480 leaves 136 on either side.
    if (with_title)
        title(small, 136, 40);
    c.draw(small.scaled(4), 0, 0);
}

}

void draw(album& art)
{
    for (const std::string place : {"forest", "makeshift_camp", "industrial_area", "swamp", "mall", "city", "npp"}) {
        // Captured by value, so the lambda owns its string and does not lean on the loop variable.
        art.draw("s_loading_" + place, [place](canvas& c, int) { enlarged(c, place); });
        art.draw("s_result_" + place, [place](canvas& c, int frame) { c = view_after_raid(place, frame == 0); });
    }
    art.draw("s_menu_art", [](canvas& c, int) { enlarged(c, "menu"); });
    art.draw("s_menu_fire", [](canvas& c, int frame) {
        flames(c, 32, 84, 16, frame, menu_fire_frames);
        embers(c, 32, 84, 16, frame, menu_fire_frames);
    });
    art.draw("s_mv2_exit_english_background", [](canvas& c, int) {
        canvas small = landscape("npp");
        title(small, 128, 30);
        for (const int x : {340, 350}) {  // the second part
            small.box(x, 44, 6, 24, steel[5]);
            small.box(x, 44, 6, 2, steel[6]);
            small.box(x + 4, 44, 2, 24, steel[3]);
            small.frame(x - 1, 43, 8, 26, ink);
        }
        // Carries on the title's brass lines: those end at 128 + 8 + 192 = 328 and lie at 30 + 44
        // = 74.
        small.box(328, 74, 28, 1, brass[5]);
        small.box(328, 75, 28, 1, brass[3]);
        c.draw(small.scaled(4), 0, 0);
    });
    for (const bool pressed : {false, true}) {
        const std::string state = pressed ? "_pressed" : "";
        art.draw("s_mv2_exit_english_wishlist" + state, [pressed](canvas& c, int) { prompt_button(c, true, pressed); });
        art.draw("s_mv2_exit_english_exit" + state, [pressed](canvas& c, int) { prompt_button(c, false, pressed); });
    }
    art.draw("s_boot_splash", [](canvas& c, int) { enlarged(c, "forest", true); });
    art.draw("s_mv_title_main_menu", [](canvas& c, int) { title(c, 0, 0); });
    art.draw("s_title", [](canvas& c, int) {
        canvas small(225, 65);
        title(small, 8, 4);
        c.draw(small.scaled(4), 0, 0);
    });
    art.draw("s_menu_news", [](canvas& c, int) {
        canvas small(105, 150);
        // Dividing by 220 rather than 150 stops the darkening at about two thirds, so the foot
        // never reaches pure ink.
        small.each(0, 0, 105, 150, [](int, int y) { return with_alpha(mix(gunmetal[1], ink, y / 220.0), 232); });
        small.frame(0, 0, 105, 150, ink);
        small.frame(1, 1, 103, 148, gunmetal[3]);
        small.box(1, 1, 103, 1, lamp[4]);
        small.box(1, 14, 103, 1, gunmetal[3]);
        c.draw(small.scaled(4), 0, 0);
    });
}

}
