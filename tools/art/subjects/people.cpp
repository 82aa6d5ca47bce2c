// People. A look names a build, the clothes' colours, a head and what is worn over the jacket: a new armour is a row.

#include "album.h"
#include "figure.h"
#include "poses.h"

namespace people {

namespace {

using namespace wardrobe;
using enum build;

// clang-format off
const look looks[] = {
    {"pg1", plain, bare, rust, wool, olive, straps, leather},
    {"bandit_novice", lean, kerchief, wool, leather, wool, straps, khaki, crimson[4]},
    {"hunter", coated, plain_hood, khaki, khaki, olive, straps, leather},
    {"green_army", plain, helmet, olive, olive, olive, vest, moss},
    {"green_army_officer", coated, cap, olive, olive, olive, straps, leather, crimson[4]},
    {"barman", stout, bearded, rust, linen, wool, apron, crimson},
    {"medic", coated, bald, bark, linen, blue, nothing, linen, crimson[4]},
    {"networker", lean, cap, wool, blue, wool, straps, steel},
    {"capotreno", coated, cap, blue, blue, wool, nothing, brass, brass[4]},
    {"engineer", plain, respirator, stone, blue, blue, straps, leather, steel[3], brass},
    {"trader", stout, fur_hat, fur, rust, wool, vest, khaki, fur[5]},

    {"crimson", coated, crested_helmet, crimson, crimson, wool, vest, wool, steel[2], fire},
    {"crimson_officer", coated, beret, crimson, crimson, wool, straps, wool, brass[4], fire},
    {"scientist", coated, dome, linen, linen, linen, nothing, linen, lamp[3]},
    {"mercenary", heavy, bald, bark, wool, khaki, plates, khaki},
    {"gate_guard", heavy, combat_helmet, khaki, wool, khaki, plates, khaki, steel[2]},
    {"zombie", stooped, skull, water, wool, wool, straps, rust, clear, rot, water},
    {"unknown_sewer", robed, pointed_hood, water, water, wool, scarf, water, rust[3], rot},
    {"forest_trader", shaggy, hunter_hat, fur, moss, leather, vest, leather, rust[4]},
    {"junk_trader", stout, respirator, rust, khaki, wool, apron, rust, steel[3], brass},
    {"guide", coated, hunter_hat, khaki, olive, khaki, straps, leather, crimson[4]},
    {"ashford", coated, hunter_hat, wool, wool, wool, scarf, crimson, crimson[3]},
    {"calder", lean, bare, brass, crimson, wool, nothing, wool},
    {"reed", stout, cap, wool, crimson, wool, straps, wood},
    {"vance", lean, bare, wool, linen, linen, scarf, crimson, crimson[3]},
    {"vasko", stout, cap, steel, olive, olive, apron, leather},
    {"lvova", coated, bare, stone, linen, wool, scarf, lamp, lamp[3]},
    {"dealer", coated, hunter_hat, wool, leather, wool, nothing, wool},
    {"belov", shaggy, beret, blue, olive, olive, straps, khaki},
    {"viktor", coated, bearded, snow, khaki, wool, straps, leather},
    {"santa", stout, fur_hat, crimson, crimson, crimson, scarf, linen, linen[6]},
    {"tovmark", coated, bearded, wool, violet, blue, scarf, linen, linen[5]},

    {"arman", heavy, combat_helmet, rust, leather, wool, plates, rust, steel[2], fire},
    {"killa", heavy, combat_helmet, steel, wool, wool, plates, linen, steel[1], linen},
    {"phantom", shaggy, pointed_hood, moss, moss, olive, vest, pine, moss[2], rot},
    {"rotking", robed, crowned_skull, water, moss, wool, plates, rust, brass[4], fire, water},
    {"orel", stout, fur_hat, wool, leather, khaki, plates, khaki, fur[5]},
    {"lazar", lean, kerchief, crimson, leather, wool, plates, wool, crimson[3]},
    {"valentin", coated, top_hat, wool, wool, wool, scarf, crimson, crimson[4]},
    {"watcher_devil", robed, horned, violet, wool, violet, plates, violet, steel[1], fire},
    {"voss", heavy, wireless_helmet, blue, steel, steel, plates, brass, steel[1], fire},

    {"bandit_armoured", heavy, kerchief, wool, leather, wool, plates, wool, crimson[4]},
    {"watcher", robed, pointed_hood, violet, wool, wool, vest, violet, violet[5], fire},
    {"watcher_armoured", robed, pointed_hood, violet, wool, violet, plates, violet, linen[5], fire},
    {"watcher_cyclops", heavy, cyclops, violet, wool, violet, plates, violet, steel[2], fire},

    {"armor_bandit_1", lean, kerchief, leather, leather, wool, vest, wool, crimson[4]},
    {"armor_loner_0", plain, plain_hood, leather, khaki, wool, straps, leather},
    {"armor_loner_1", coated, plain_hood, khaki, leather, wool, vest, khaki},
    {"armor_loner_2", plain, respirator, khaki, khaki, wool, vest, leather, steel[3]},
    {"armor_loner_3", heavy, combat_helmet, khaki, khaki, wool, plates, leather, steel[2]},
    {"armor_loner_cyclops", heavy, cyclops, khaki, khaki, olive, plates, steel, steel[2], fire},
    {"armor_faction1_0", plain, helmet, olive, olive, olive, vest, moss},
    {"armor_faction1_1", heavy, combat_helmet, olive, olive, olive, plates, moss, steel[2], rot},
    {"armor_faction1_cyclops", heavy, cyclops, olive, olive, olive, plates, olive, steel[2], rot},
    {"armor_faction2_0", lean, beret, crimson, crimson, wool, vest, wool},
    {"armor_faction2_1", coated, crested_helmet, crimson, crimson, wool, plates, wool, steel[2], fire},
    {"armor_faction2_cyclops", heavy, cyclops, crimson, crimson, wool, plates, crimson, steel[2], fire},
    {"armor_arman", heavy, combat_helmet, rust, leather, wool, plates, rust, steel[2], fire},
    {"armor_boss_city", coated, top_hat, wool, wool, wool, plates, crimson, crimson[4]},
    {"armor_ghillie", shaggy, pointed_hood, moss, moss, olive, vest, birch, moss[3], rot},
    {"armor_horizon", plain, wireless_helmet, steel, steel, wool, plates, blue, steel[2], lamp},
    {"armor_horizon_boss", heavy, wireless_helmet, blue, steel, steel, plates, brass, steel[1], fire},
    {"armor_killa", heavy, combat_helmet, steel, wool, wool, plates, linen, steel[1], linen},
    {"armor_killa_2", heavy, crested_helmet, wool, crimson, wool, plates, linen, steel[1], fire},
    {"armor_lazar", lean, kerchief, crimson, leather, wool, plates, wool, crimson[3]},
    {"armor_natale", stout, fur_hat, crimson, crimson, crimson, scarf, linen, linen[6]},
    {"armor_orel", stout, fur_hat, wool, leather, khaki, plates, khaki, fur[5]},
    {"armor_police", heavy, helmet, blue, blue, wool, plates, wool},
    {"armor_rotking", robed, pointed_hood, water, moss, wool, plates, rust, rust[2], rot},
    {"armor_scientist_2", stout, dome, brass, brass, brass, straps, steel, steel[2], lamp},
    {"armor_un_2", plain, helmet, blue, khaki, khaki, plates, blue},
    {"armor_watcher_devil", robed, horned, violet, wool, violet, plates, violet, steel[1], fire},
};
// clang-format on

// Those who only lie about.
// clang-format off
const look fallen[] = {
    {"cc_standard_0", plain, beret, crimson, crimson, wool, vest, wool},
    {"cc_standard_1", plain, bare, wool, crimson, wool, vest, wool},
    {"cc_standard_2", plain, crested_helmet, crimson, crimson, wool, plates, wool, steel[2], steel},
    {"cc_standard_3", lean, kerchief, wool, crimson, wool, straps, wool},
    {"cc_cyclops", heavy, cyclops, crimson, crimson, wool, plates, crimson, steel[2], steel},
    {"pg_scientist_1", coated, bald, linen, linen, linen, nothing, linen, clear},
    {"pg_scientist_2", coated, dome, linen, linen, linen, nothing, linen, lamp[3]},
    {"pg_scientist_3", coated, bare, rust, linen, blue, nothing, linen, clear},
};
// clang-format on

// Two figures of the hub that wander.
const look wanderers[] = {{"guy2", stout, bearded, wool, khaki, blue, straps, leather},
    {"guy3", lean, bare, brass, violet, wool, scarf, linen, linen[5]}};

// Searches only looks, so the name has to stand in that table; the rows of fallen and wanderers
// are not found here. Should two rows share a name, the first one wins.
const look& look_of(std::string_view name)
{
    return *std::find_if(std::begin(looks), std::end(looks), [=](const look& l) { return l.name == name; });
}

// A clearing for the pages of help: three people in a row, four times as large as life.
void draw_row_of_three(canvas& c, const std::array<canvas, 3>& people)
{
    // Light is 1 in the middle at (120, 84) and falls off over an ellipse, 150 pixels across and
    // 80 down. Noise apart, the corner (0, 0) lies 1.32 away, which gives -0.32 and the darkest
    // moss. The noise frays the edges between the three tones.
    c.each(0, 0, 240, 135, [](int x, int y) {
        const double light = 1 - std::hypot((x - 120) / 150.0, (y - 84) / 80.0) + 0.25 * (hills(x, y, 9, 71) - 0.5);
        return light > 0.45 ? moss[3] : light > 0.1 ? moss[2] : moss[1];
    });
    // Each tuft is two strokes side by side, the second a pixel lower and in another tone. Its
    // place depends only on its number and fixed seeds, so the meadow is the same in both pages of
    // help.
    for (int i = 0; i < 70; ++i) {
        const int x = int(speck(i, 1, 72) * 236), y = int(speck(i, 2, 72) * 130);
        c.box(x, y, 1, 2, moss[4]);
        c.box(x + 1, y + 1, 1, 2, moss[3]);
    }
    // The patches are centred on x = 46, 120 and 194. A figure starts 32 pixels farther left,
    // which is eight of its own columns at four times the size. The patch comes first, so that the
    // feet stand on it.
    for (int i = 0; i < 3; ++i) {
        c.disk(46 + i * 74, 91, 24, 5, moss[1]);
        c.draw(people[i].scaled(4), 14 + i * 74, 12);
    }
}

// The same man in one's sights, from standing, walking and running.
void draw_aiming(canvas& c)
{
    // One target serves all three places, so that only the gap of the sights differs from one to
    // the next.
    const canvas target = standing_figure(look_of("bandit_novice"));
    draw_row_of_three(c, {target, target, target});
    const look& shooter = look_of("hunter");
    // The order sets which shooter stands below which sights: the index that widens the gap also
    // picks the figure. Frames 1 and 3 of the same run stand for walking and running.
    const std::array<canvas, 3> paces{standing_figure(shooter), running_figure(shooter, 1), running_figure(shooter, 3)};
    // The middles match those of draw_row_of_three, so a change of the spacing there has to be
    // made here too. The gap grows from 4 to 11 to 18 pixels.
    for (int i = 0; i < 3; ++i) {
        const int x = 46 + i * 74, y = 58, gap = 4 + i * 7, length = 7;
        // Ink goes first and white over it. Ink is 3 wide and reaches one pixel farther at each
        // end, so a dark rim is left around every white arm. Only the first pair names its type;
        // the list takes it from there.
        for (const auto& [tint, wide] : {std::pair{ink, 3}, {white, 1}}) {
            const int more = wide / 2;
            // For the first sights x is 46 and the gap 4: the white left arm covers columns 35 to
            // 41, the right one 51 to 57. The extra 1 on the right and below keeps both arms
            // equally far from the middle pixel.
            c.box(x - gap - length - more, y - more, length + 2 * more, wide, tint);
            c.box(x + gap + 1 - more, y - more, length + 2 * more, wide, tint);
            c.box(x - more, y - gap - length - more, wide, length + 2 * more, tint);
            c.box(x - more, y + gap + 1 - more, wide, length + 2 * more, tint);
        }
        // At twice the size, 16 pixels are again eight columns of the figure, which sets the
        // shooter under the middle of his sights.
        c.draw(paces[i].scaled(2), x - 16, 92);
    }
}

// Nothing, a vest, plates: the better it is, the fewer rounds go through.
void draw_armour_lesson(canvas& c)
{
    // The order has to go from the weakest protection to the strongest, since the loop below
    // lights one plate more for each place. The looks wear straps, a vest and plates.
    draw_row_of_three(c,
        {standing_figure(look_of("bandit_novice")), standing_figure(look_of("green_army")),
            standing_figure(look_of("gate_guard"))});
    for (int i = 0; i < 3; ++i)
        for (int plate = 0; plate < 3; ++plate) {
            // Three plates of 13 pixels, set 15 apart, take up 43 pixels. The first row runs from
            // 25 to 67, so its middle is 46, right below the person.
            const int x = 25 + i * 74 + plate * 15, y = 104;
            c.box(x, y, 13, 17, ink);
            // Place 0 has one bright plate, place 1 two and place 2 all three. The rest stay dark,
            // so that the full scale can still be seen.
            c.box(x + 1, y + 1, 11, 15, plate <= i ? steel[4] : gunmetal[1]);
            // Only a bright plate gets a light upper edge and a shade on its last two rows, which
            // lie within the ink frame.
            if (plate <= i) {
                c.box(x + 1, y + 1, 11, 1, steel[6]);
                c.box(x + 1, y + 14, 11, 2, steel[3]);
            }
        }
}

// The one cold, bright thing that only the player wears, over any armour: its end hangs, or flies behind.
void draw_scarf(canvas& c, int frame, bool flying)
{
    constexpr std::string_view hanging[] = {"....\n...4\n..45\n..4.\n..3.", "....\n...4\n.545\n.4..\n...."};
    constexpr std::string_view blown[] = {"55..\n.454\n...4", "....\n.554\n44.4", "..5.\n5444\n4..."};
    // The digits in the pictures are the indices of the tones in lamp, so a 4 is drawn in lamp[4].
    const legend silk{{"345", ramp{{lamp[3], lamp[4], lamp[5]}}}};
    // The comparison adds 0 or 1, so the scarf sinks by a pixel in the second half of the cycle:
    // from frame 2 when idle, from frame 3 on the run. That suits the four and six frames which
    // the figures have.
    const int neck = 8 + (frame >= (flying ? 3 : 2));
    // The tail goes first and is outlined alone. The band around the neck is drawn after the
    // outline and so gets none, and it covers the upper end of the tail.
    c.draw(picture(silk, flying ? blown[frame % 3] : hanging[frame % 2]), 1, neck - 2);
    c.outline();
    c.draw(picture(silk, "4555544\n...443."), 4, neck);
}

// What the game puts together for somebody with a gun in the hands, named after the plain sprite.
void draw_armed(album& art, const look& l, const std::string& plain, bool running)
{
    // The counts, six for a run and four for standing, are those of the plain sprites that moving
    // draws, so that an armed frame has a plain one with the same number. Whoever changes one has
    // to change the other.
    std::vector<canvas> frames;
    for (int frame = 0; frame < (running ? 6 : 4); ++frame)
        frames.push_back(armed_figure(l, frame, running));
    art.draw(plain + "_armed", frames).origin(8, 12).in("people");
    // The forearm does not depend on running: the same two pictures are stored under the idle name
    // and again under the run name. It has an origin of its own, apart from that of the body.
    art.draw(plain + "_forearm", std::vector{forearm(l, 0), forearm(l, 1)}).origin(2, 2).in("people");
}

// One cell is too short for a sprawling body: this one lies under a sheet.
void draw_shrouded(canvas& c, int frame)
{
    // Pointers stand in the array because it cannot hold references. The array itself is gone
    // after this line, but the ramp that it pointed to stays, so the reference remains good. Frame
    // 4 starts again with linen.
    const ramp& sheet = *std::array{&linen, &olive, &khaki, &paint}[std::size_t(frame % 4)];
    // The digits take their tones from the chosen sheet, so one drawing serves all four colours,
    // while the letters keep theirs on every sheet.
    const canvas body =
        with_edge(picture({{"0123456", sheet}, {"O", leather[4]}, {"o", leather[2]}, {"B", blood[3]}, {"s", skin[4]}}, R"(
......4554.45.
O..455555B4554
Oo4554445BB443
.o34443444B333
Oo33333s333222
oo.222.s22.2..
)"));
    // The height is counted from the bottom, which leaves one free row below the body whatever the
    // height of the canvas.
    c.draw(body, 0, c.height() - body.height() - 1, frame % 2);
}

// Several people thrown on a heap.
void draw_heap(canvas& c, int frame, int columns, int rows)
{
    // The pool comes first, so that the bodies lie on it. It spans 94 percent of the width.
    c.disk(c.width() / 2.0, c.height() - 5, c.width() * 0.47, 4.4, blood[1]);
    // A single column has to leave here: the spacing further down divides by columns - 1, which
    // would be zero.
    if (columns == 1)
        return draw_shrouded(c, frame);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            // Neighbours in a row are neighbours in fallen, and each frame starts three entries
            // later. In frame 2 of the 3x2 heap the back row takes 6, 7 and 0, the front row 0, 1
            // and 2. The remainder keeps the index inside the table when rows are added to it.
            const int who = (frame * 3 + row * 2 + column) % int(std::size(fallen));
            canvas person = fallen_figure(fallen[who], false);
            // The first body starts at the left edge and the last one 24 pixels before the right
            // edge; three columns put one halfway. Row 0 lies highest and is drawn first, so that
            // the front rows cover it. Every second column is two pixels higher, which breaks up
            // the line.
            c.draw(person, column * (c.width() - 24) / (columns - 1), c.height() - 15 - (rows - 1 - row) * 9 - column % 2 * 2,
                (frame + column) % 2);
        }
}

}

// Each table goes through its own loop and gets different sprites: looks get the full set,
// wanderers only stand and move, and fallen only lie dead. A person therefore belongs in the table
// whose sprites the game asks for.
void draw(album& art)
{
    art.draw("s_shadow", [](canvas& c, int) { c.disk(7, 3, 7, 3, white); });
    art.draw("s_tutorial_crosshair", [](canvas& c, int) { draw_aiming(c); });
    art.draw("s_tutorial_enemiesandarmor", [](canvas& c, int) { draw_armour_lesson(c); });
    art.draw("spr_slowed_star", picture({{"w", white}}, "..w\n..w\nwwwww\n.www\n.w.w"));
    art.draw("spr_skill_has_vision", picture({{"w", white}}, ".wwwww\nww###ww\nww#w#ww\nww###ww\n.wwwww"));

    // Stores four standing and six running frames for one look. The name of the second sprite is
    // passed in, because the people of looks run while the wanderers move.
    const auto moving = [&](const look& l, const std::string& run_name) {
        std::vector<canvas> idle, run;
        // The choice is made frame by frame: where own_pose has nothing for a frame, the common
        // standing figure fills in. A look may thus have a pose of its own for some frames only.
        for (int frame = 0; frame < 4; ++frame)
            idle.push_back(own_pose(l.name, frame).value_or(standing_figure(l, frame)));
        for (int frame = 0; frame < 6; ++frame)
            run.push_back(running_figure(l, frame));
        const std::string name = "s_" + std::string(l.name);
        art.draw(name + "_idle", idle);
        art.draw(name + run_name, run);
    };
    for (const look& l : looks) {
        moving(l, "_run");
        const std::string name = "s_" + std::string(l.name);
        art.draw(name + "_dead", fallen_figure(l));
        draw_armed(art, l, name + "_idle", false);
        draw_armed(art, l, name + "_run", true);
        // Frame 0 decides whether a look counts as having its own pose. Only then is there an
        // _idle_pose, and it is tied to the _idle that moving has drawn above.
        if (own_pose(l.name, 0))
            art.same(name + "_idle_pose", name + "_idle");
    }
    art.draw("s_player_scarf_idle", [](canvas& c, int frame) { draw_scarf(c, frame, false); });
    art.draw("s_player_scarf_run", [](canvas& c, int frame) { draw_scarf(c, frame, true); });
    for (const look& l : wanderers)
        moving(l, "_move");
    for (const look& l : fallen)
        art.draw("s_" + std::string(l.name) + "_dead", fallen_figure(l));

    // The name repeats the two numbers, columns first: 3x2 is three bodies across and two rows
    // deep.
    struct heap {
        std::string_view name;
        int columns, rows;
    };
    // The lambda holds its own copy of h and does not depend on the loop variable.
    for (const heap h : {heap{"1x1", 1, 1}, {"2x1", 2, 1}, {"3x2", 3, 2}})
        art.draw("s_bodies_" + std::string(h.name), [h](canvas& c, int frame) { draw_heap(c, frame, h.columns, h.rows); });
}

}

// Hands out a view of looks itself, which lasts as long as the program. The wanderers and the
// fallen are not in it.
std::span<const wardrobe::look> wardrobe::everybody() { return people::looks; }
