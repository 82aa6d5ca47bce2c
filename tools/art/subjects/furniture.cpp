// Furniture of homes, bars, offices, shops and the bunker.

#include "album.h"
#include "ironwork.h"
#include "joinery.h"

namespace furniture {

namespace {

// `name` lacks the prefix `s_`, which `draw` puts in front. The colours are a reference, so a row
// has to name a ramp that lives as long as the tables do. `legs` is false for counters, chests and
// other pieces that are closed down to the floor.
struct table_row {
    std::string_view name;
    const ramp& colours;
    on_table what;
    bool legs;
};
// clang-format off
const table_row tables[] = {
    {"table_small", wood, on_table::nothing, true},
    {"table_big", wood, on_table::meal, true},
    {"table_b", linen, on_table::nothing, true},
    {"table_g", brass, on_table::meal, true},
    {"table_v", moss, on_table::nothing, true},
    {"table_w", linen, on_table::meal, true},
    {"table_burgo", crimson, on_table::meal, true},
    {"table_ita", wood, on_table::bottles, true},
    {"table_kitchen_1x1", wood, on_table::nothing, true},
    {"table_kitchen_1x2", wood, on_table::meal, true},
    {"table_kitchen_2x1", wood, on_table::bottles, true},
    {"table_office_big", steel, on_table::computer, true},
    {"table_office_h", steel, on_table::papers, true},
    {"table_post_office", wood, on_table::papers, false},
    {"table_school_1", khaki, on_table::nothing, true},
    {"table_school_2", khaki, on_table::papers, true},
    {"table_work_small_h", wood, on_table::tools, true},
    {"table_work_small_v", wood, on_table::tools, true},
    {"table_workbench", steel, on_table::tools, false},
    {"table_workbench_hub", wood, on_table::weapons, false},
    {"ammo_table", wood, on_table::tools, true},
    {"infirmary_table_1", linen, on_table::medicine, true},
    {"recycling_table", steel, on_table::cloth, true},
    {"forge_table_h", steel, on_table::tools, true},
    {"forge_table_v", steel, on_table::tools, true},
    {"shooting_table", wood, on_table::weapons, true},
    {"workshop_1", wood, on_table::weapons, false},
    {"workshop_2_sopra", steel, on_table::tools, false},
    {"workshop_2_sotto", steel, on_table::nothing, false},
    {"bar_table", wood, on_table::bottles, true},
    {"bar_table_h", wood, on_table::bottles, true},
    {"bar_table_vdx", wood, on_table::meal, true},
    {"bar_table_vsx", wood, on_table::bottles, true},
    {"bar_tavolino", wood, on_table::nothing, true},
    {"pizza_table", crimson, on_table::meal, true},
    {"risto_table_1", linen, on_table::meal, true},
    {"risto_table_2", linen, on_table::bottles, true},
    {"risto_table_3", linen, on_table::nothing, true},
    {"gio_tavolo", wood, on_table::cloth, true},
    {"comodino_2", wood, on_table::nothing, false},
    {"comodino_medic", linen, on_table::nothing, false},
    {"bar_bancone", wood, on_table::bottles, false},
    {"bar_counter", wood, on_table::nothing, false},
    {"bar_counter_kaffelund", rust, on_table::meal, false},
    {"gio_bancone", wood, on_table::cloth, false},
    {"pizza_bancone", brick, on_table::meal, false},
    {"kitchen_counter_2", linen, on_table::nothing, false},
    {"kitchen_counter_3", linen, on_table::meal, false},
    {"kitchen_counter_v", linen, on_table::nothing, false},
    {"piano_metal", steel, on_table::nothing, false},
    {"piano_wood_dark", bark, on_table::nothing, false},
    {"piano_wood_light", wood, on_table::nothing, false},
    {"cassa_market", steel, on_table::robbed_till, false},
    {"cassa_market_sx", steel, on_table::robbed_till, false},
    {"cassa_burgo", crimson, on_table::robbed_till, false},
    {"cassa_gelateria", lamp, on_table::robbed_till, false},
    {"gio_cassa", wood, on_table::robbed_till, false},
    {"garden_1_sopra", wood, on_table::plants, false},
    {"garden_1_sotto", wood, on_table::plants, false},
    {"shop_armor1", olive, on_table::cloth, false},
    {"shop_faction1", olive, on_table::weapons, false},
    {"shop_trader_faction1", olive, on_table::weapons, false},
    {"shop_barman_trader", wood, on_table::bottles, false},
    {"shop_medic_trader", linen, on_table::medicine, false},
    {"shop_quest", wood, on_table::papers, false},
    {"shop_ice_cream", lamp, on_table::meal, false},
    {"shop_sushi", crimson, on_table::meal, false},
    {"crimson_traders", crimson, on_table::weapons, false},
};
// clang-format on

struct shelf_row {
    // Works like `table_row`: the name without its prefix, and a reference to a lasting ramp. Left
    // and right variants have rows of their own even where they look the same.
    std::string_view name;
    const ramp& frame;
    on_shelf what;
};
// clang-format off
const shelf_row shelves[] = {
    {"scaffale_work_v", steel, on_shelf::tools},
    {"scaffale_scatole_h", steel, on_shelf::boxes},
    {"scaffale_libri_metallo_h", steel, on_shelf::last_books},
    {"scaffale_bread", wood, on_shelf::bread},
    {"scaffale_brikko", steel, on_shelf::last_food},
    {"scaffale_carne_aperto", linen, on_shelf::meat},
    {"scaffale_carne_chiuso", lamp, on_shelf::meat},
    {"scaffale_carne_chiuso_lungo", lamp, on_shelf::meat},
    {"scaffale_market", steel, on_shelf::last_food},
    {"scaffale_market_v", steel, on_shelf::last_food},
    {"scaffale_scarpe_dx", wood, on_shelf::shoes},
    {"scaffale_scarpe_sx", wood, on_shelf::shoes},
    {"bib_scaffale", wood, on_shelf::last_books},
    {"gio_scaffale", wood, on_shelf::boxes},
    {"bar_scaffale_1", wood, on_shelf::bottles},
    {"bar_scaffale_2", bark, on_shelf::bottles},
    {"shop_barman_scaffale", wood, on_shelf::bottles},
    {"shop_medic_scaffale", linen, on_shelf::nothing},
    {"kitchen_shelve_v1_left", wood, on_shelf::last_food},
    {"kitchen_shelve_v1_right", wood, on_shelf::last_food},
    {"kitchen_shelve_v2_left", wood, on_shelf::bottles},
    {"kitchen_shelve_v2_right", wood, on_shelf::bottles},
    {"infirmary_decor", linen, on_shelf::medicine},
    {"ripiano_office_h", steel, on_shelf::last_books},
    {"ripiano_office_v", steel, on_shelf::last_books},
    {"trader_junk", rust, on_shelf::tools},
};
// clang-format on

struct cupboard_row {
    // The same scheme for whatever has a front: cupboards, sinks, arms chests, cartons and the
    // bin. `what` alone decides how the front looks.
    std::string_view name;
    const ramp& colours;
    front_kind what;
};
// clang-format off
const cupboard_row cupboards[] = {
    {"mobile_alto_cassetti_1", wood, front_kind::drawers_gone},
    {"mobile_alto_cassetti_2", wood, front_kind::door_gone},
    {"mobile_alto_libri", wood, front_kind::fallen_books},
    {"mobile_alto_vetro", wood, front_kind::glass},
    {"mobile_alto_vuoto", wood, front_kind::empty},
    {"mobile_alto2_cassetti_1", bark, front_kind::drawers_gone},
    {"mobile_alto2_cassetti_2", bark, front_kind::door_gone},
    {"mobile_alto2_vetro", bark, front_kind::glass},
    {"mobile_alto2_vuoto", bark, front_kind::empty},
    {"mobile_basso", wood, front_kind::door_gone},
    {"mobile_basso_cassetti", wood, front_kind::drawers_gone},
    {"mobile_basso_cassetto", leather, front_kind::drawers_gone},
    {"mobile_basso_lavello", wood, front_kind::sink},
    {"mobile_basso_libri", wood, front_kind::fallen_books},
    {"mobile_basso2_cassetti", bark, front_kind::drawers_gone},
    {"mobile_wood", bark, front_kind::door_gone},
    {"mobile_wood_big", leather, front_kind::door_gone},
    {"mobile_1x1_random", khaki, front_kind::drawers_gone},
    {"mobile_2x1_random", wood, front_kind::drawers_gone},
    {"cabinet_work", steel, front_kind::door_gone},
    {"shooting_locket", steel, front_kind::doors},
    {"gio_comodino", violet, front_kind::drawers_gone},
    {"lavello", steel, front_kind::sink},
    {"lavandino_small", linen, front_kind::sink},
    {"lavandino_big", linen, front_kind::sink},
    {"cassa_armi_1", olive, front_kind::emptied_arms},
    {"cassa_armi_2", olive, front_kind::drawers_gone},
    {"cassa_armi_3", moss, front_kind::emptied_arms},
    {"cassa_armi_4", khaki, front_kind::emptied_arms},
    {"cassa_armi_5", steel, front_kind::emptied_arms},
    {"scatola_scarpe_1", crimson, front_kind::carton},
    {"scatola_scarpe_2", blue, front_kind::carton},
    {"scatola_scarpe_3", brass, front_kind::carton},
    {"scatola_scarpe_sx", moss, front_kind::carton},
    {"scatola_scarpe_dx", rust, front_kind::carton},
    {"scatola_scarpe_dravik_sx", linen, front_kind::carton},
    {"scatola_scarpe_dravik_dx", wool, front_kind::carton},
    {"recycling_bin", moss, front_kind::waste},
};
// clang-format on

// People live out of them, or left in a hurry. Digits are the case, `d` is its lining, `a` and `b` are clothes.
constexpr std::string_view suitcases[] = {
    R"(
.555555555555.
.5dddddddddd4.
.5dddddddddd4.
.5ddddddaadd4.
.666666666666.
.5dddddddddd4.
.5dddaadddbb4.
.55555aa55bb5.
.44444a44bb44.
.33333333b333.
)",
    R"(
.666666666666.
.4dddddddddd3.
.4ddbbdddddd3.
.555bb5555555.
.444444444444.
.343334433343.
)",
    R"(
..66666666666.
..5ddddddddd4.
..5ddddddddd4.
.5dddddddddd4.
.5dddddddddd4.
.5daaddddbbd4.
.666aa666b664.
.555a55555b44.
.444444444443.
.333333333333.
)",
};

// It lies open and empty on a trunk.
void open_suitcase(canvas& c, int frame)
{
    const ramp& colours = *std::array{&leather, &blue, &wood}[std::size_t(frame)];
    const ramp& below = *std::array{&wood, &leather, &olive}[std::size_t(frame)];
    // Height of the trunk's front. The straps and the place of the suitcase are derived from it.
    constexpr int high = 9;
    cuboid(c, 1, c.height() - 1, 14, 4, high, below, 4);
    for (const int x : {3, 11})
        c.box(x, c.height() - high - 1, 2, high, below[1]);
    const canvas suitcase = picture({{"0123456", colours}, {"d", wool[2]}, {"a", linen[4]}, {"b", crimson[3]}}, suitcases[frame]);
    // The lower edge of the suitcase touches the front of the trunk. On a canvas 32 high the front
    // begins at row 22, so a suitcase of ten rows is drawn from row 12 to 21.
    c.draw(suitcase, 1, c.height() - high - 1 - suitcase.height());
    c.outline(leather[0]);
}

// `state` 0 is a whole bench, 1 has lost half of its middle board, and 2 has a blanket on it. The
// parts are measured from the right and lower edges of the canvas, so the bench fits several
// sizes.
void plain_bench(canvas& c, int state)
{
    const int w = c.width(), h = c.height();
    for (const int x : {3, w - 5}) {
        // The left leg is a shade lighter than the right one, as the light comes from the left.
        c.box(x, h - 7, 2, 6, steel[x < 9 ? 4 : 3]);
        c.box(x - 1, h - 2, 4, 1, steel[2]);
    }
    c.box(4, h - 6, w - 8, 4, wood[1]);  // a box for toys or brooms below its seat
    c.box(4, h - 6, w - 8, 1, wood[0]);
    for (int board = 0; board < 3; ++board) {
        // The boards are two rows high and touch each other, at h - 13, h - 11 and h - 9. The
        // upper row of each is lit, which is all that separates them.
        const int y = h - 13 + board * 2;
        const int right = state == 1 && board == 1 ? w / 2 : w - 1;  // one has broken off
        c.box(1, y, right - 1, 2, wood[4]);
        c.box(1, y, right - 1, 1, wood[5]);
    }
    c.box(1, h - 7, w - 2, 1, wood[2]);
    // Fills the gap of the broken board with dark wood, or one would see through the bench. It
    // starts at w / 2, right where the remaining half ends, in the row of the middle board.
    if (state == 1)
        c.box(w / 2, h - 11, w / 2 - 1, 2, wood[1]);
    if (state == 2)  // somebody slept here
        c.each(4, h - 14, w - 12, 8, [&](int x, int y) {
            // The limit lies between h - 8 and h - 6, so only the last row, h - 7, is cut, and
            // just where the noise is below a half. That frays the hem. The left end is light, and
            // the rest changes between two shades in patches.
            return y > h - 8 + 2 * hills(x, 0, 4, c.seed()) ? clear : wool[x < 9 ? 5 : 3 + (hills(x, y, 4, c.seed()) > 0.5)];
        });
    c.outline();
}

void stool(canvas& c, int)
{
    c.line(5, 14, 3, 22, steel[5]);
    c.line(10, 14, 12, 22, steel[3]);
    c.box(7, 14, 2, 7, steel[3]);
    c.box(4, 19, 8, 1, steel[4]);
    // The same disc twice, the dark one a row lower, gives the seat its thickness. It comes after
    // the legs to hide their upper ends.
    c.disk(8, 13.5, 5, 3, rust[2]);
    c.disk(8, 12.5, 5, 2.6, rust[4]);
    c.box(6, 11, 3, 1, rust[5]);
    c.outline();
}

// A sick soldier on a folding bed, narrow enough for five to stand side by side with a gap between them.
void camp_bed(canvas& c, int who)
{
    constexpr std::string_view heads[] = {R"(
lpphhhhhhppl
lphhhhhhhhpl
lphsssssshpl
lpssEssEsspl
lppsssssSppl
lllSssSSllll
)",
        R"(
lppbbbbbbppl
lpbbbbbbbbpl
lpBBBBBBBBpl
lpssEssEsspl
lppssssSsppl
lllSsSSSllll
)",
        R"(
lpphhhhppppl
lphhhhhhsppl
lphhhhhssspl
lphhhhsEsspl
lpphhhssSppl
llllhSSSllll
)",
        R"(
lppppppppppl
lppphhhhpppl
lpphhhhhhppl
lphhssssshpl
lphsEssEsspl
5555sssS5554
)",
        R"(
lppppphhhppl
lppsshhhhhpl
lpssshhhhhpl
lpsEsshhhhpl
lppSssshhppl
llllSSShllll
)"};
    // The second blanket has a hand on it, drawn in the colours of skin.
    constexpr std::string_view blankets[] = {R"(
666666666665
555555555554
455555544433
455555444433
445554444332
444554443332
444444433332
344455443322
345555543322
334554433222
222222222222
)",
        R"(
666666666665
555555555554
45ss55544433
45sS55444433
44ss55444332
444ss5443332
444444433332
344445544322
344455554322
333445543222
222222222222
)"};
    const ramp* const wool_of[] = {&olive, &khaki, &wool, &khaki, &olive};
    const rgba hair_of[] = {bark[3], bark[3], rust[3], stone[4], bark[1]};
    // Heads and blankets share one legend, because the fourth head has the blanket drawn up to his
    // chin and uses its digits. The second wears a bandage and has no hair to be seen, so his
    // entry in `hair_of` doesn't show.
    const legend colours{{"0123456", *wool_of[who]}, {"l", linen[3]}, {"p", linen[5]}, {"h", hair_of[who]}, {"s", skin[5]},
        {"S", skin[3]}, {"E", skin[2]}, {"b", linen[6]}, {"B", linen[4]}};
    // The parts are stacked without gaps: a board of 2 rows, 6 rows of head, 11 of blanket and a
    // board of 2 again, thus the offsets 2, 8 and 19. A picture with another number of rows shifts
    // all that follows it.
    const int x = 6, top = c.height() - 24;
    c.box(x, top, 12, 2, wood[4]);
    c.box(x, top, 12, 1, wood[5]);
    c.draw(picture(colours, heads[who]), x, top + 2);
    // The comparison gives 0 or 1 and so serves as an index: the second and the fifth soldier have
    // the blanket with the hand.
    c.draw(picture(colours, blankets[who == 1 || who == 4]), x, top + 8);
    c.box(x, top + 19, 12, 2, wood[3]);
    c.box(x, top + 19, 12, 1, wood[5]);
    for (const int leg : {x, x + 10})
        c.box(leg, top + 21, 2, 2, wood[2]);
    c.outline();
}

constexpr std::string_view toppled_chair = R"(
......66......
......5444444.
......52....2.
......54......
......54......
......5444444.
6666665222222.
4444444.......
2222222.......
)";

// The chair is as people left it: in `state` 1 with a coat, in 2 slit open by somebody who looked for money, in 3 on its back.
// Chairs of bars are still in use, and have no other state than 0.
void abandoned_chair(canvas& c, const ramp& colours, facing way, int state)
{
    const int h = c.height();
    // A fallen chair replaces the upright one altogether, so it is finished and left here. Only a
    // chair facing left is mirrored; the other three directions look the same on the floor.
    if (state == 3) {
        const canvas fallen = picture({{"0123456", colours}}, toppled_chair);
        c.draw(fallen, 1, h - 1 - fallen.height(), way == facing::left);
        c.outline();
        return;
    }
    // The coat and the slit are drawn over a finished chair, so they depend on where `chair` puts
    // the back and the seat.
    chair(c, colours, way);
    if (state == 1) {
        // The colour of the coat is drawn by lot from the canvas's own random numbers.
        const ramp& coat = *std::array{&olive, &leather, &blue}[std::size_t(c.random_whole(0, 2))];
        const bool from_its_side = way == facing::left || way == facing::right;
        // The coat hangs over the back. From the side the back is narrow and lies opposite to
        // where the chair faces: at column 9 for left and 3 for right. From the front or behind
        // the coat is eight wide.
        const int x = way == facing::left ? 9 : way == facing::right ? 3 : 4, width = from_its_side ? 4 : 8;
        // The coat lies five rows lower on a chair that faces away.
        const int top = way == facing::up ? h - 14 : h - 19;
        c.box(x, top, width, 8, coat[3]);
        c.box(x, top, width, 2, coat[5]);
        // A dark column on the right side, below the lit shoulders, gives the coat some body.
        c.box(x + width - 1, top + 2, 1, 6, coat[2]);
    }
    if (state == 2) {
        const int y = way == facing::up ? h - 10 : h - 11;
        c.line(6, y, 9, y + 2, ink);
        // The stuffing shows at the lower end of the slit.
        c.box(7, y + 2, 2, 1, linen[5]);
    }
}

void seats(album& art)
{
    // Reads the direction from the end of the name. A name with none of these endings faces down,
    // which is also what a plain `s_chair` gets.
    const auto way_of = [](std::string_view name) {
        const auto ends = [name](std::string_view word) { return name.ends_with(word); };
        return ends("_dx") || ends("_right")               ? facing::right
            : ends("_sx") || ends("_left")                 ? facing::left
            : ends("_su") || ends("_up") || ends("_retro") ? facing::up
                                                           : facing::down;
    };
    // The first family whose prefix fits wins, so `s_chair` has to stay behind the longer ones
    // that begin with it, or all of them would turn out in wood. The underscore at the end of
    // `s_chair_g_` keeps other names that go on after the g out of the brass family.
    const std::pair<std::string_view, const ramp*> families[] = {{"s_chair_b", &linen}, {"s_chair_g_", &brass},
        {"s_chair_v", &moss}, {"s_chair_office", &wool}, {"s_chair_school", &khaki}, {"s_chair", &wood}, {"s_bar_chair", &rust}};
    // The stool is drawn before the loop, because its name would also fit the family `s_chair`.
    art.draw("s_chair_work", stool);
    // Goes through names that have no drawing yet and picks those with a known beginning. Names
    // that fit nothing are passed over here.
    for (const std::string& name : art.undrawn("s_")) {
        if (name.starts_with("s_divano") || name.starts_with("s_poltrona")) {
            // The letter after `s_` tells sofas from armchairs: d for `s_divano`, p for
            // `s_poltrona`. The lambda keeps its own copy of the name, so it doesn't depend on the
            // loop's variable.
            art.draw(name, [=](canvas& c, int) { sofa(c, name[2] == 'd' ? brick : moss, way_of(name)); });
            continue;
        }
        if (name.starts_with("s_bed_") || name.starts_with("s_bed2_")) {
            // The character at index 5 is the 2 of `s_bed2_`, or the underscore of `s_bed_`.
            art.draw(name, [=](canvas& c, int) { bed(c, wood, name[5] == '2' ? blue : brick, way_of(name)); });
            continue;
        }
        for (const auto& [family, colours] : families)
            if (name.starts_with(family)) {
                // The frame number is the state of the chair. `colour` copies the pointer out of
                // the structured binding under a name of its own, which a lambda can hold without
                // trouble.
                art.draw(name, [=, colour = colours](canvas& c, int state) { abandoned_chair(c, *colour, way_of(name), state); });
                break;
            }
    }
    struct bed_row {
        std::string_view name;
        const ramp& frame;
        const ramp& blanket;
        bool occupied;
    };
    // The first entry names its type so that the list's type can be deduced; the others follow it.
    // The list is gone after the loop, so each lambda copies its row. The references in that copy
    // still point to the ramps, not to the row.
    for (const bed_row& b : {bed_row{"letto", wood, olive, false}, {"letto_2", steel, khaki, false},
             {"letto_normal", wood, blue, false}, {"letto_medic_vuoto", steel, lamp, false},
             {"letto_medic_persona", steel, lamp, true}, {"letto_medic_persona_elicottero", steel, olive, true}})
        art.draw("s_" + std::string(b.name), [b](canvas& c, int) { bed(c, b.frame, b.blanket, facing::down, b.occupied); });
    art.draw("s_letto_branda_quest_elicottero", camp_bed);
    art.draw("s_letto_castello", [](canvas& c, int) {  // two bunks, one above the other
        // The lower bunk is at 33 and the upper at 19. `y > 20` therefore means the lower one,
        // which lies in the shade of the other and takes darker colours throughout.
        for (const int y : {33, 19}) {
            c.box(4, y, 24, 9, linen[y > 20 ? 3 : 4]);
            c.box(12, y, 16, 9, olive[y > 20 ? 2 : 4]);
            c.box(12, y, 2, 9, olive[y > 20 ? 3 : 5]);
            c.box(6, y + 2, 4, 6, linen[y > 20 ? 4 : 6]);
            c.box(4, y + 9, 24, 2, steel[3]);
        }
        // The shadow between the bunks fills the three rows from the upper frame, which ends at
        // 29, to the lower mattress.
        c.box(4, 30, 24, 3, ink);
        // Posts stand at 3 and 27. The one at 22 is shorter and starts at row 28: together with
        // the right post it makes the ladder, whose rungs follow below.
        for (const int x : {3, 22, 27})
            c.box(x, x == 22 ? 28 : 17, 2, x == 22 ? 19 : 30, steel[x > 9 ? 3 : 5]);
        for (int y = 32; y < 46; y += 4)
            c.box(23, y, 5, 1, steel[5]);
        c.outline();
    });
}

// --- kitchens, bathrooms, screens

void appliance(canvas& c, const ramp& colours, char what)
{
    const int w = c.width(), h = c.height();
    crate(c, 4, colours);
    switch (what) {
    case 'o':
        // The round door sits at 62 hundredths of the height, which leaves room for the controls
        // above. The smaller disc on top leaves a steel ring.
        c.disk(w / 2.0, h * 0.62, 4.6, 4.6, steel[5]);
        c.disk(w / 2.0, h * 0.62, 3.4, 3.4, lamp[2]);
        c.box(3, 7, 4, 1, steel[3]);
        break;  // washes
    case 'b':
        // The oven's door fills most of the lower half: on a canvas 32 high it covers rows 15 to
        // 26, with the handle at 13. The canvas has to be more than 8 high for the door to have
        // any height.
        c.box(3, h / 2 - 1, w - 6, h / 2 - 4, ink);
        c.box(3, h / 2 - 3, w - 6, 1, steel[6]);
        c.box(4, 2, 3, 2, ink);
        c.box(w - 7, 2, 3, 2, ink);
        break;  // bakes
    case 'f':
        // The seam between the two doors, with a handle above and one below it. On a canvas 48
        // high the seam is at 20, the upper handle starts at 9 and the lower at 23.
        c.box(2, h / 3 + 4, w - 4, 1, colours[2]);
        c.box(w - 5, 9, 1, 4, steel[2]);
        c.box(w - 5, h / 3 + 7, 1, 6, steel[2]);
        break;  // cools
    case 'w':
        c.box(4, 1, w - 8, 6, lamp[4]);
        c.box(5, 11, w - 10, 4, steel[2]);
        c.box(6, 9, 1, 2, crimson[4]);
        c.box(9, 9, 1, 2, blue[4]);
        break;  // gives water
    default: break;
    }
    c.outline();
}

// From the side the bowl moves one pixel to the right and gets a little wider, while the cistern
// and the foot stay where they are.
void toilet(canvas& c, bool from_side)
{
    c.box(4, 4, 8, 7, linen[4]);
    c.box(4, 4, 8, 2, linen[6]);
    c.disk(from_side ? 9 : 8, 14, from_side ? 5 : 4.4, 4, linen[5]);
    c.disk(from_side ? 9 : 8, 13.6, 3, 2.4, lamp[3]);
    c.box(5, 17, 6, 5, linen[3]);
    c.outline();
}

// `x` and `y` are the upper left corner of the casing; the glass begins two pixels inside. The
// caller draws the outline, so several screens can share one.
void screen(canvas& c, int x, int y, int width, int height, bool alive)
{
    side_box(c, x, y, width, height, wool);
    c.box(x, y, width, 1, wool[5]);
    c.box(x + 2, y + 2, width - 4, height - 4, alive ? lamp[3] : ink);
    // Lines of text in every other row. Their length comes from noise: for a width of 30 a value
    // of 0.5 gives 13 pixels. With a width of 10 all are 3 long, and narrower screens would make
    // the factor negative. `x` takes part in the noise, so screens side by side can differ.
    if (alive)
        for (int j = y + 3; j < y + height - 3; j += 2)
            c.box(x + 3, j, 3 + int(speck(j, x, 2) * (width - 10)), 1, lamp[5]);
    else
        c.line(x + 3, y + height - 4, x + width - 5, y + 3, lamp[2]);
}

// `variant` is where in the list of cloths the rail begins, and must not be negative.
void rail_of_clothes(canvas& c, int variant)
{
    const int w = c.width(), h = c.height();
    c.box(1, 4, w - 2, 1, steel[5]);
    c.box(2, 4, 1, h - 6, steel[4]);
    c.box(w - 3, 4, 1, h - 6, steel[3]);
    const ramp* cloth[] = {&crimson, &blue, &khaki, &linen, &moss};
    // A garment is three wide with a dark right column. The colour repeats after five and the
    // length after three, so the same pair comes back only after fifteen. Variant 2 begins with
    // khaki, 13 rows long.
    for (int x = 3, i = variant; x < w - 4; x += 3, ++i) {
        c.box(x, 6, 3, 11 + i % 3, (*cloth[i % 5])[4]);
        c.box(x + 2, 6, 1, 11 + i % 3, (*cloth[i % 5])[2]);
    }
    c.outline();
}

void household(album& art)
{
    // Shortens the many drawings that have no use for a frame number, and adds the prefix to the
    // name. The function is copied into the lambda, so callers may pass a temporary.
    const auto one = [&](const char* name, std::function<void(canvas&)> how) {
        art.draw("s_" + std::string(name), [how](canvas& c, int) { how(c); });
    };
    struct appliance_row {
        const char* name;
        const ramp* colours;
        char what;
    };
    // The letter is the case in `appliance`, and similar devices share one: the dryer uses the
    // front of the washing machine, the dishwasher that of the fridge. Each lambda copies its row,
    // since the list ends with the loop.
    for (const appliance_row row : {appliance_row{"lavatrice", &linen, 'o'}, {"lavatrice_2", &snow, 'o'},
             {"asciugatrice", &paint, 'o'}, {"forno", &steel, 'b'}, {"forno_piccolo", &rust, 'b'}, {"oven", &linen, 'b'},
             {"lavastoviglie", &snow, 'f'}, {"piano_cottura", &steel, 'b'}, {"frigo", &linen, 'f'}, {"frigo_2", &steel, 'f'},
             {"frigo_3", &paint, 'f'}, {"water_dispenser", &linen, 'w'}})
        one(row.name, [row](canvas& c) { appliance(c, *row.colours, row.what); });
    one("caldaia", [](canvas& c) {
        c.tube(4, 4, 16, 35, rust, 1, 5);
        c.disk(12, 4, 8, 3, rust[5]);
        c.disk(12, 20, 3.4, 3.4, linen[6]);
        c.line(12, 20, 14, 18, crimson[4]);
        c.box(8, 30, 8, 5, ink);
        c.box(10, 32, 4, 2, fire[4]);
        c.outline();
    });
    // The flue comes first, so that the top plate covers its lower end. The fire is drawn over the
    // dark opening for the same reason.
    one("stufa_1", [](canvas& c) {
        c.tube(9, 1, 5, 12, gunmetal, 1, 4);
        side_box(c, 3, 13, 18, 16, gunmetal);
        c.box(3, 12, 18, 2, gunmetal[5]);
        c.box(7, 18, 10, 7, ink);
        c.box(8, 21, 8, 3, fire[4]);
        c.box(10, 20, 4, 2, fire[5]);
        for (const int x : {4, 18})
            c.box(x, 29, 2, 2, gunmetal[3]);
        c.outline();
    });
    one("heating_radiator", [](canvas& c) {
        // Four ribs, each with a lit left column. The pipe is drawn across them afterwards.
        for (int x = 2; x < 14; x += 3) {
            c.box(x, 11, 2, 11, linen[4]);
            c.box(x, 11, 1, 11, linen[6]);
        }
        c.box(1, 13, 14, 1, linen[3]);
        c.outline();
    });
    // The same radiator seen along the wall: the ribs lie one behind the other, lit on top and
    // dark below.
    one("heating_radiator_v", [](canvas& c) {
        for (int y = 6; y < 22; y += 3) {
            c.box(6, y, 4, 2, linen[5]);
            c.box(6, y + 1, 4, 1, linen[3]);
        }
        c.outline();
    });
    // Only the name that ends in `_v` gets the view from the side.
    for (const char* name : {"water_h", "water_v", "gabinetto_lato"})
        one(name, [side = std::string_view(name).ends_with("_v")](canvas& c) { toilet(c, side); });
    for (const char* name : {"specchio_small", "specchio_big"})
        one(name, [](canvas& c) {
            // Frame, glass and glint are measured from the size of the canvas, so one function
            // fits both mirrors.
            const int w = c.width(), h = c.height();
            c.box(2, 2, w - 4, h - 3, wood[4]);
            c.box(3, 3, w - 6, h - 5, lamp[4]);
            c.line(5, h - 8, w - 7, 5, lamp[6], 2);
            c.outline();
        });
    one("lamp_apartment_1", [](canvas& c) {
        c.polygon({{4, 9}, {6, 2}, {10, 2}, {12, 9}}, fire[5]);
        c.box(5, 8, 7, 1, fire[4]);
        c.box(7, 9, 2, 12, steel[4]);
        c.box(5, 21, 6, 1, steel[3]);
        c.outline();
    });
    one("wall_lamp", [](canvas& c) {
        c.box(4, 5, 8, 2, steel[5]);
        c.box(5, 7, 6, 4, lamp[6]);
        c.box(5, 10, 6, 1, lamp[5]);
        c.outline(steel[0]);
    });
    // The television is broken and shows a dark glass; the two monitors still run.
    for (const char* name : {"tv_2", "monitor", "shooting_range_monitor"})
        one(name, [alive = std::string_view(name) != "tv_2"](canvas& c) {
            const int w = c.width(), h = c.height();
            // The casing ends at h - 7, exactly where the stand begins.
            screen(c, 1, h - 21, w - 2, 14, alive);
            c.box(w / 2 - 3, h - 7, 6, 5, wool[2]);
            c.outline();
        });
    one("monitor_tanti", [](canvas& c) {
        // Two rows of three. The modulo gives the column and the division the row, so screen 4 is
        // at (11, 13). Number 2, at the upper right, is the one that has failed.
        for (int i = 0; i < 6; ++i)
            screen(c, 1 + i % 3 * 10, 2 + i / 3 * 11, 10, 10, i != 2);
        c.box(2, 24, 28, 3, wool[2]);
        c.outline();
    });
    one("mobile_2x1_tv", [](canvas& c) {
        side_box(c, 1, 18, 30, 8, wood);
        screen(c, 6, 3, 20, 15, false);
        c.outline();
    });
    // The comparison counts as 0 or 1 and is doubled, so the second rail starts two cloths later
    // than the first.
    for (const char* name : {"vestiti_appesi", "vestiti_appesi_2"})
        one(name, [variant = std::string_view(name).ends_with("2") * 2](canvas& c) { rail_of_clothes(c, variant); });
    one("vestiti_cassa", [](canvas& c) {
        crate(c, 6, wood);
        c.box(3, 2, 5, 4, crimson[4]);
        c.box(8, 3, 5, 3, blue[4]);
        c.outline();
    });
    one("vestiti_sciolti", [](canvas& c) {
        c.disk(6, 19, 5, 3, blue[3]);
        c.disk(11, 20, 4, 2.4, crimson[3]);
        c.disk(8, 17, 3, 2, linen[4]);
        c.outline();
    });
    one("scarpe", [](canvas& c) {
        cuboid(c, 1, 23, 14, 6, 6, wood, 4);
        for (const int x : {3, 9}) {
            c.box(x, 12, 5, 3, leather[3]);
            c.box(x, 10, 3, 2, leather[4]);
            c.box(x, 15, 5, 1, linen[5]);
        }
        c.outline();
    });
    // The number of frames follows the list of pictures, as `open_suitcase` has nothing to show
    // beyond it.
    art.draw("s_valigia", open_suitcase).count(int(std::size(suitcases)));
    // The first crate has no number in its name, the others run from 1 to 4. `i` also picks the
    // fruit, so its list needs five entries. The name is a temporary, but `one` makes its own
    // string of it before the statement ends.
    for (int i = 0; i < 5; ++i)
        one((i ? "cassa_frutta_" + std::to_string(i) : "cassa_frutta").c_str(), [i](canvas& c) {
            const ramp* fruit[] = {&crimson, &brass, &moss, &rust, &birch};
            side_box(c, 1, 15, 14, 7, wood);
            c.box(1, 18, 14, 1, wood[2]);
            // The fruit is drawn over the crate and heaped above its edge. Odd columns lie one row
            // lower, which breaks up the line.
            for (int x = 2; x < 13; x += 3) {
                c.disk(x + 1.5, 13 + x % 2, 2, 2, (*fruit[i])[4]);
                c.set(x + 1, 12 + x % 2, (*fruit[i])[6]);
            }
            c.outline();
        });
    one("cassa_water", [](canvas& c) {
        // The bottles come before the crate, whose front then hides their lower ends.
        for (int x = 2; x < 13; x += 4) {
            c.box(x, 8, 3, 8, lamp[4]);
            c.box(x + 1, 6, 1, 2, blue[4]);
        }
        side_box(c, 1, 15, 14, 7, wood);
        c.outline();
    });
    one("school_blackboard_1", [](canvas& c) {
        c.box(1, 2, 30, 18, wood[4]);
        c.box(2, 3, 28, 15, pine[2]);
        c.line(5, 8, 14, 6, linen[5]);
        c.line(5, 12, 20, 12, linen[4]);
        c.line(20, 6, 26, 10, linen[4]);
        c.box(4, 20, 2, 7, wood[3]);
        c.box(26, 20, 2, 7, wood[2]);
        c.outline();
    });
    one("quest_tabellone", [](canvas& c) {
        c.box(1, 2, 46, 26, wood[4]);
        c.box(3, 4, 42, 22, wood[2]);
        // Nine notes, five to a row: number 6 hangs at column 13 and row 16. Numbers 2 and 6 are
        // brass, the others change between two shades of linen. Each has a red pin in its upper
        // edge.
        for (int i = 0; i < 9; ++i) {
            c.box(5 + i % 5 * 8, 6 + i / 5 * 10, 6, 7, i % 4 == 2 ? brass[5] : linen[5 + i % 2]);
            c.set(8 + i % 5 * 8, 6 + i / 5 * 10, crimson[5]);
        }
        c.box(2, 28, 44, 7, wood[2]);  // a closed foot, so that its shadow begins at it
        c.box(2, 28, 44, 1, wood[1]);
        c.outline();
    });
    // The frame number is passed on as the state of the bench, while `s_gio_panchina` is whole in
    // each frame.
    art.draw("s_panchina_2", plain_bench);
    art.draw("s_gio_panchina", [](canvas& c, int) { plain_bench(c, 0); });
    one("panchina_mall_cerchio", [](canvas& c) {
        // Two equal discs, one two rows below the other, make the thickness of the ring. The
        // planter covers its middle, and the bush goes on in three steps, smaller and lighter
        // towards the upper left.
        c.disk(24, 26, 22, 12, wood[3]);
        c.disk(24, 24, 22, 12, wood[5]);
        c.disk(24, 24, 13, 7, stone[3]);
        c.disk(24, 20, 11, 9, moss[3]);
        c.disk(21, 17, 8, 6, moss[4]);
        c.disk(18, 14, 4, 3, moss[5]);
        c.outline();
    });
    one("junk_friend", [](canvas& c) {
        c.ball(8, 7, 4, 4, linen, 0.4, 0.9);
        c.box(6, 6, 1, 1, ink);
        c.box(9, 6, 1, 1, ink);
        c.box(6, 9, 5, 1, crimson[3]);
        c.box(4, 11, 8, 9, rust[3]);
        c.box(3, 12, 10, 2, rust[4]);
        c.box(7, 20, 2, 3, wood[3]);
        c.outline();
    });
}

}

// Works through the tables first and then calls the two functions for everything that needs more
// than a row. A new piece that fits one of the tables needs only a line there.
void draw(album& art)
{
    // The lambdas hold references to rows, which is possible because the tables last as long as
    // the program. In a local list such as those in `seats` and `household`, rows have to be
    // copied.
    for (const table_row& t : tables)
        art.draw("s_" + std::string(t.name), [&t](canvas& c, int) { table(c, t.colours, t.what, t.legs); });
    for (const shelf_row& s : shelves)
        art.draw("s_" + std::string(s.name), [&s](canvas& c, int) { shelf(c, s.frame, s.what); });
    for (const cupboard_row& b : cupboards)
        art.draw("s_" + std::string(b.name), [&b](canvas& c, int) { cupboard(c, b.colours, b.what); });
    seats(art);
    household(art);
}

}
