// Items that come in families: cartridges and their boxes, keys, books, kits, scrap. A family is one drawing; its members
// differ by colour, size and mark.

#include "album.h"
#include "guns.h"
#include "joinery.h"

#include <algorithm>

namespace supplies {

namespace {

// Paints the small pictures of whole families of items, reading shape, colours and marks from
// words inside each item's name. The function draw at the end goes through the families by name
// prefix and hands each name, as an id, to the family's painter. Loose cartridges and their boxes
// look up the same table through calibre_of and ask tip_of for the load, so the two agree. Some
// choices compare ramps by address, so ramps have to be passed on by reference and not copied.
bool has(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }

// --- cartridges

// How loose cartridges come, which tells calibres of one length apart.
enum class packing { row, pair, spilt, tray, clip, belt };

// Sizes are in pixels, and the bullet stands on top of the body. The second cartridge of a row or
// pair stands at foot 14, so body and bullet together may not exceed 14 there: 50bmg with 9 + 5
// just reaches row 0.
struct calibre {
    std::string_view id, bore, length;  // the two lines on its boxes; the length only where the bore is shared
    int width, body, bullet;
    bool shoulder;
    const ramp& metal;  // of the case
    const ramp& box;
    packing loose;
};
using enum packing;
// clang-format off
const calibre calibres[] = {
    {"9x18",    "9",   "x18", 3, 5,  3, false, rust,    rust,    spilt},
    {"9x19",    "9",   "x19", 3, 6,  3, false, brass,   blue,    tray},
    {"9x39",    "9",   "x39", 4, 7,  5, true,  stone,   wool,    pair},
    {"45",      "45",  "",    4, 6,  3, false, brass,   leather, pair},
    {"57x28",   "57",  "",    3, 6,  4, true,  linen,   lamp,    row},
    {"762x25",  "762", "x25", 3, 6,  4, true,  wood,    linen,   row},
    {"545x39",  "545", "",    3, 8,  4, true,  olive,   olive,   row},
    {"556x45",  "556", "",    3, 9,  4, true,  brass,   khaki,   tray},
    {"762x39",  "762", "x39", 4, 8,  4, true,  rust,    brass,   row},
    {"762x51",  "762", "x51", 4, 9,  4, true,  brass,   paint,   belt},
    {"762x54R", "762", "54R", 4, 9,  5, true,  brick,   brick,   clip},
    {"50bmg",   "50",  "",    5, 9,  5, true,  brass,   steel,   pair},
    {"50_bmg",  "50",  "",    5, 9,  5, true,  brass,   steel,   pair},
    {"127x55",  "127", "",    5, 7,  6, true,  steel,   violet,  pair},
    {"12x70",   "12",  "",    5, 12, 0, false, brass,   crimson, pair},
};
// clang-format on

const calibre& calibre_of(std::string_view id)
{
    // The underscore keeps short ids from matching inside longer ones: ammo_545x39_bt contains 45
    // but not _45. The first row that fits wins.
    const auto found = std::find_if(
        std::begin(calibres), std::end(calibres), [&](const calibre& k) { return has(id, "_" + std::string(k.id)); });
    // An id without a known calibre falls back to the first row, 9x18, so callers get a valid
    // reference in any case.
    return found == std::end(calibres) ? calibres[0] : *found;
}

// The tip tells the load: copper plain, black or green against armour, blue subsonic, open soft.
const ramp& tip_of(std::string_view id)
{
    // Only the end of the id counts, which keeps _ps and _pst apart; a load word with more text
    // behind it is not seen.
    for (const std::string_view hard : {"_ap", "_bp", "_pst", "_pbm", "_snb", "_m61", "_m995", "_ss190"})
        if (id.ends_with(hard))
            return gunmetal;
    // The last choice, rust, stands for the plain load. As cartridge_box recognises it by address,
    // no special load may return it.
    return id.ends_with("_m856a1") ? moss
        : id.ends_with("_bt")      ? rot
        : id.ends_with("_ps")      ? linen
        : id.ends_with("_sub")     ? blue
        : id.ends_with("chemical") ? rot
        : id.ends_with("horizon")  ? violet
                                   : rust;
}

// The foot is the first row below the cartridge: the case fills foot - body to foot - 1, and the
// bullet the rows above.
void cartridge(canvas& c, int x, int foot, const calibre& k, std::string_view id)
{
    // A shell has no bullet, so it is finished here. With a foot of 14 and a body of 12, the hull
    // takes rows 2 to 10 and the brass 11 to 13.
    if (k.id == "12x70") {
        const ramp& hull = has(id, "slug") ? moss : crimson;
        c.tube(x, foot - k.body, k.width, k.body - 3, hull, 2, 5);
        c.tube(x, foot - 3, k.width, 3, brass, 2, 6);
        if (id.ends_with("_ap"))
            c.tube(x, foot - k.body, k.width, 2, gunmetal, 1, 4);
        return;
    }
    const ramp& tip = tip_of(id);
    const int neck = k.shoulder ? 1 : 0;
    c.tube(x, foot - k.body, k.width, k.body, k.metal, 2, 6);
    // The shoulder is cut out of the top two rows of the case, on the right only if the case is
    // wider than 3, since a case of 3 must keep two columns for the bullet.
    if (neck) {
        c.box(x, foot - k.body, 1, 2, clear);
        c.set(x, foot - k.body, clear);
        c.set(x, foot - k.body + 1, clear);
        if (k.width > 3) {
            c.set(x + k.width - 1, foot - k.body, clear);
            c.set(x + k.width - 1, foot - k.body + 1, clear);
        }
    }
    // This is what the shoulder has left: cases of 3, 4 and 5 carry bullets of 2, 2 and 3. A
    // straight case keeps its full width.
    const int width = std::max(2, k.width - (k.width > 3 ? 2 * neck : neck));
    c.tube(x + neck, foot - k.body - k.bullet, width, k.bullet, tip, 2, 5);
    // Clearing one corner makes the point. A hollow point then paints the whole top row dark, that
    // corner included, so it has to come second.
    c.set(x + neck, foot - k.body - k.bullet, clear);
    if (id.ends_with("_hp"))
        c.box(x + neck, foot - k.body - k.bullet, width, 1, ink);
    c.box(x, foot - 1, k.width, 1, k.metal[1]);
}

void cartridges(canvas& c, const std::string& id)
{
    const calibre& k = calibre_of(id);
    // A step includes a gap of one, and the + 1 takes the last gap off before centring. For the
    // belt of 762x51 the step is 5 and left is (16 - 15 + 1) / 2 = 1, so the gaps fall on columns
    // 5 and 10, where the belt's x % 5 darkens it.
    const int count = k.loose == pair || k.loose == spilt ? 2 : 3, step = k.width + 1, left = (16 - count * step + 1) / 2;
    const int foot = k.loose == spilt ? 10 : 15;
    for (int i = 0; i < count; ++i)
        cartridge(c, left + i * step, foot - (k.loose == row || k.loose == pair ? i % 2 : 0), k, id);
    if (k.loose == spilt) {
        // The function cartridge only draws upright, so the third one gets a canvas of its own and
        // is laid over the other two once turned.
        canvas lying(16, 16);
        cartridge(lying, 11, 13, k, id);
        c.draw(lying.turned(3), 0, 0);
    } else if (k.loose == tray) {
        // Drawn after the cartridges, so that the front of the tray hides their lower ends.
        c.box(1, 11, 13, 4, k.box[3]);
        c.box(1, 11, 13, 1, k.box[5]);
    } else if (k.loose == clip) {
        c.box(1, 13, 14, 2, steel[4]);
        c.box(1, 13, 14, 1, steel[6]);
    } else if (k.loose == belt)
        c.each(1, 9, 14, 3, [](int x, int y) { return steel[y == 9 ? 4 : x % 5 == 0 ? 1 : 2]; });
    c.outline();
}

// The colour of the box tells the calibre, that of the lid the load.
void cartridge_box(canvas& c, const std::string& id)
{
    const calibre& k = calibre_of(id);
    const ramp& card = has(id, "slug") ? moss : k.box;
    // Pale cards need dark lettering. A bore of one or two signs without a length gets the narrow
    // box: 45 is 11 wide, 545 is 14.
    const bool pale = &card == &linen || &card == &brass, narrow = k.length.empty() && k.bore.size() < 3;
    const int left = narrow ? 2 : 1, width = narrow ? 11 : 14;
    c.box(left, 3, width, 12, card[pale ? 5 : 3]);
    c.box(left + width - 1, 3, 1, 12, card[pale ? 3 : 2]);
    const ramp& tip = tip_of(id);
    // The order of the tests matters. A plain 9x18 has a rust tip on a rust box and must stop at
    // the plain lid, while a blue tip on the blue 9x19 box goes on to brass.
    const rgba lid = id.ends_with("_hp") ? crimson[4]
        : &tip == &rust                  ? card[pale ? 6 : 5]
        : &tip == &card                  ? brass[5]  // blue on blue would be the plain load's
                                         : tip[&tip == &gunmetal ? 2 : 5];
    c.box(left, 1, width, 2, lid);
    // The count of rounds covers the lower right, so what tells the calibre from the others stands on top.
    const std::string_view headline = k.length.empty() ? k.bore : k.length;
    c.text(left + (width - canvas::text_width(headline)) / 2, 3 + k.length.empty(), headline, pale ? card[0] : linen[6]);
    // One line of text leaves room for a lying cartridge. In the narrow box its case takes columns
    // 3 to 7 and its bullet 8 to 10; where the bullet is 0, the card's light step takes that
    // place.
    if (k.length.empty()) {
        c.box(left + 1, 11, width - 6, 2, brass[5]);
        c.box(left + width - 5, 11, 3, 2, k.bullet ? rust[5] : card[5]);
    } else {
        c.text(left + 1, 9, k.bore, card[pale ? 2 : 5]);
    }
    c.outline();
}

// --- keys, books, kits

void key_picture(canvas& c, const std::string& id)
{
    const ramp* metals[] = {&brass, &steel, &rust};
    const ramp* tags[] = {&crimson, &blue, &moss, &linen, &violet, &brass};
    // One seed makes both choices, and dividing by 3 first lets any metal meet any tag. A seed of
    // 10 gives steel (10 % 3 = 1) and linen (10 / 3 % 6 = 3). Words in the id overrule it.
    const std::uint32_t seed = seed_of(id);
    const ramp& metal = has(id, "rovinata") ? rust : *metals[seed % 3];
    const ramp& tag = has(id, "blue") ? blue
        : has(id, "green")            ? moss
        : has(id, "violet")           ? violet
        : has(id, "doc_room")         ? crimson
        : has(id, "passage")          ? linen
                                      : *tags[seed / 3 % 6];
    if (has(id, "elevator") || has(id, "laboratory") || has(id, "tech")) {  // new ones have a plastic head and a flat bit
        c.box(7, 5, 8, 3, metal[5]);
        c.box(7, 7, 8, 1, metal[3]);
        for (int x = 8; x < 14; x += 2)
            c.box(x, 8, 1, 1 + x / 2 % 2, metal[4]);
        side_box(c, 1, 3, 7, 7, tag);
        c.box(3, 5, 2, 2, ink);
        c.outline();
        return;
    }
    c.disk(5, 5, 3.6, 3.6, metal[4]);
    c.disk(5, 5, 1.6, 1.6, clear);
    for (int y = 4; y < 7; ++y) {
        c.set(4, y, clear);
        c.set(5, y, clear);
    }
    c.line(7, 7, 13, 13, metal[5], 2);
    c.box(12, 10, 2, 1, metal[4]);
    c.box(9, 12, 2, 2, metal[3]);
    c.box(1, 9, 4, 5, tag[4]);
    c.box(1, 9, 4, 1, tag[5]);
    c.set(3, 10, ink);
    c.outline();
}

// A sign of what something is about, 8 x 8.
void draw_sign(canvas& c, int x, int y, std::string_view about, rgba colour)
{
    // Rows are parted by line breaks, and m marks a coloured pixel. A sign may be up to 8 x 8;
    // smaller ones are centred, so one of 7 x 4 moves 0 across and 2 down.
    struct sign {
        std::string_view word, lines;
    };
    static constexpr sign signs[] = {{"cardio", ".mm.mm.\nmmmmmmm\nmmmmmmm\n.mmmmm.\n..mmm..\n...m..."},
        {"charisma", ".mmmmm.\nmmmmmmm\nmmmmmmm\n.mmmmm.\n..mm...\n.m....."}, {"cook", "mmmmmm.\nmmmmmmm\nmmmmmm.\n.mmmm.."},
        {"kitchen", "mmmmmm.\nmmmmmmm\nmmmmmm.\n.mmmm.."}, {"food", "..mm...\n.mmmm..\nmmmmmm.\nmmmmmm.\n.mmmm.."},
        {"gunsmith", "mmmmmmm\nmmmm...\n.mm....\nmm....."}, {"workshop", "mm.....\nmmm..mm\n.mmmmmm\n..mmm..\n.mm.mm.\nmm...mm"},
        {"weapon", "mmmmmmm\nmmmm...\n.mm....\nmm....."}, {"medicine", "..mm..\n..mm..\nmmmmmm\nmmmmmm\n..mm..\n..mm.."},
        {"med", "..mm..\n..mm..\nmmmmmm\nmmmmmm\n..mm..\n..mm.."},
        {"infirmary", "..mm..\n..mm..\nmmmmmm\nmmmmmm\n..mm..\n..mm.."},
        {"shooting", "..mmm..\n.m...m.\nm..m..m\nm.mmm.m\nm..m..m\n.m...m.\n..mmm.."},
        {"style", "m.....m\nmmm.mmm\n.mmmmm.\n..mmm..\n..mmm.."},
        {"armor", "mm...mm\nmmmmmmm\nmmmmmmm\n.mmmmm.\n.mmmmm.\n.mmmmm."},
        {"ammo", "m..m..m\nm..m..m\nmm.mm.mm\nmm.mm.mm\nmm.mm.mm"}, {"bed", "m......\nm.mm...\nmmmmmmm\nmmmmmmm\nm.....m"},
        {"forge", "mmmmmmm\n.mmmmm.\n...m...\n..mmm..\n.mmmmm."}, {"garden", "..m.m..\n.mm.mm.\n..mmm..\n...m...\n.mmmmm."},
        {"gym", "m.....m\nmmmmmmm\nmmmmmmm\nm.....m"}, {"recycling", "..mmm..\n.m...m.\nm.....m\n.mm.mm.\n..mmm.."},
        {"scav", ".mmm...\nm...m..\nm...m..\n.mmm...\n....mm.\n.....mm"},
        {"storage", "mmmmmmm\nm.....m\nmmmmmmm\nm..m..m\nmmmmmmm"}, {"material", "..mmm..\n.mm.mm.\nmm...mm\n.mm.mm.\n..mmm.."}};
    // The first word of the table that occurs in the name decides, wherever it stands there.
    // Without any, the sign is an exclamation mark.
    for (const sign& s : signs)
        if (has(about, s.word)) {
            const canvas drawn = picture({{"m", colour}}, s.lines);
            c.draw(drawn, x + (8 - drawn.width()) / 2, y + (8 - drawn.height()) / 2);
            return;
        }
    c.box(x + 3, y + 1, 2, 4, colour);
    c.box(x + 3, y + 6, 2, 1, colour);
}

void book_picture(canvas& c, const std::string& id)
{
    // Covers and order run in parallel, so a new book needs the same place in both, and the bound
    // of the loop must grow with them.
    const ramp* covers[] = {&crimson, &violet, &rust, &steel, &lamp, &olive, &blue};
    constexpr std::string_view order[] = {"cardio", "charisma", "cooking", "gunsmith", "medicine", "shooting", "style"};
    int which = 0;
    // The search ends at 6 without testing for style, so the last cover also serves unknown books
    // and the index stays in range.
    while (which < 6 && !has(id, order[which]))
        ++which;
    const ramp& r = *covers[which];
    side_box(c, 1, 4, 13, 24, r);
    c.box(1, 4, 3, 24, r[2]);
    c.box(1, 27, 14, 2, linen[5]);
    c.box(1, 29, 14, 1, r[2]);
    c.box(14, 5, 1, 24, linen[4]);
    draw_sign(c, 5, 8, id, linen[6]);
    c.box(6, 19, 6, 1, r[6]);
    c.box(6, 21, 4, 1, r[6]);
    if (id.ends_with("_r")) {  // the one that makes one forget
        c.line(4, 25, 12, 6, brass[5]);
        c.box(10, 24, 4, 4, brass[5]);
        c.box(11, 25, 2, 2, brass[3]);
    }
    c.outline();
}

void kit(canvas& c, const std::string& id, const ramp& colours, rgba mark)
{
    c.box(10, 3, 12, 2, steel[5]);
    c.box(10, 4, 2, 4, steel[4]);
    c.box(20, 4, 2, 4, steel[3]);
    c.box(2, 7, 28, 5, colours[5]);
    c.box(2, 7, 28, 1, colours[6]);
    side_box(c, 2, 12, 28, 16, colours);
    c.box(2, 12, 28, 1, colours[1]);
    c.box(9, 13, 14, 12, colours[2]);
    // The panel is 14 x 12, so margins of 3 and 2 centre the sign.
    draw_sign(c, 12, 15, id, mark);
    clasps(c, 10, {6, 24});
    // The id still has its base_ in front, so it is not empty here. An ending of 3 gives bars at
    // rows 24, 21 and 18; an ending other than 1 to 4 gives none.
    const char last = id.back();
    for (int i = 0; i < (last >= '1' && last <= '4' ? last - '0' : 0); ++i)  // its level
        c.box(4, 24 - i * 3, 3, 2, brass[5]);
    c.outline();
}

// Parts for the bunker: each module has a colour.
const ramp& module_colour(std::string_view id)
{
    constexpr std::pair<std::string_view, const ramp*> modules[] = {{"ammo", &olive}, {"bed", &linen}, {"forge", &rust},
        {"garden", &moss}, {"gym", &wool}, {"infirmary", &lamp}, {"kitchen", &brass}, {"recycling", &paint},
        {"scavenger", &khaki}, {"shooting", &steel}, {"storage", &wood}, {"workshop", &blue}};
    // The first name found wins. Unknown modules share the workshop's blue.
    for (const auto& [name, colour] : modules)
        if (has(id, name))
            return *colour;
    return blue;
}

void scrap_heap(canvas& c, const std::string& id)
{
    if (has(id, "food")) {  // an open tin and a bone
        c.tube(1, 4, 8, 10, steel, 2, 6);
        c.tube(1, 6, 8, 5, crimson, 2, 5);
        c.disk(5, 4, 4, 1.6, steel[6]);
        c.disk(5, 4.2, 2.8, 1, rust[3]);
        c.line(10, 12, 13, 8, linen[5], 2);
        for (const auto& [x, y] : {std::pair{9, 12}, {10, 13}, {13, 7}, {14, 8}})
            c.box(x, y, 2, 2, linen[6]);
        c.outline();
        return;
    }
    const ramp& main = has(id, "ammo") ? brass
        : has(id, "armor")             ? olive
        : has(id, "med")               ? linen
        : has(id, "weapon")            ? gunmetal
                                       : wood;
    const ramp& other = has(id, "med") ? crimson : steel;
    constexpr struct {
        int x, y, w, h;
    } parts[] = {{5, 4, 5, 4}, {2, 7, 5, 4}, {8, 7, 6, 4}, {4, 10, 5, 4}, {9, 11, 4, 3}, {1, 12, 4, 2}};
    // Later parts cover earlier ones, so the table runs from back to front. Parts 1 and 4 take the
    // second colour.
    for (int i = 0; i < 6; ++i) {
        const ramp& r = i % 3 == 1 ? other : main;
        c.box(parts[i].x, parts[i].y, parts[i].w, parts[i].h, r[4]);
        c.box(parts[i].x, parts[i].y, parts[i].w, 1, r[6]);
        c.box(parts[i].x, parts[i].y + parts[i].h - 1, parts[i].w, 1, r[2]);
    }
    c.outline();
}

void scrap_case(canvas& c, const std::string& id)
{
    crate(c, 7,
        has(id, "med")          ? linen
            : has(id, "weapon") ? gunmetal
            : has(id, "armor")  ? olive
            : has(id, "food")   ? rust
            : has(id, "ammo")   ? moss
                                : wood);
    // The heap has fixed coordinates, so it is drawn on a small canvas and then moved into the
    // crate. Cutting off the 10 signs of container_ leaves the scrap_ id that scrap_heap also gets
    // from draw.
    canvas heap(16, 16);
    scrap_heap(heap, id.substr(10));
    c.draw(heap, 8, 12);
    c.outline();
}

}

void draw(album& art)
{
    // Dropping the 7 signs of s_item_ leaves an id that starts with its family. The painter keeps
    // copies, as the name belongs to the loop.
    const auto draw = [&](std::string_view start, auto how) {
        for (const std::string& name : art.undrawn("s_item_" + std::string(start)))
            art.draw(name, [id = name.substr(7), how](canvas& c, int) { how(c, id); });
    };
    // Packs come before loose cartridges because their names begin with ammo_ as well; the other
    // way round, the second painter would claim them.
    draw("ammo_pack_", cartridge_box);
    draw("ammo_", cartridges);
    draw("key_", key_picture);
    draw("book_", book_picture);
    draw("base_", [](canvas& c, const std::string& id) { kit(c, id, module_colour(id), linen[6]); });
    draw("scrap_", scrap_heap);
    draw("container_scrap_", scrap_case);
}

}

// The name needs an underscore before its calibre, as in ammo_9x19. A bare 9x19 finds nothing and
// gets the colour of the first row.
const ramp& box_colour(std::string_view cartridge) { return supplies::calibre_of(cartridge).box; }
