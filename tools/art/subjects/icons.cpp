// Icons of pages, skills, weather and base modules: one symbol each, on a plate whose colour tells the family.

#include "album.h"

namespace icons {

namespace {

// 10 x 10 at most. w is the symbol, v its shadow.
struct symbol {
    // The id is what the tables of rows below refer to; lines has one text row per pixel row. v
    // becomes the colour of the plate, so it reads as a hole in the symbol.
    std::string_view id, lines;
};
// clang-format off
const symbol symbols[] = {
    {"ammo", "..w..w..\n.www.www\n.www.www\n.www.www\n.vvv.vvv\n.www.www\n.www.www"},
    {"armor", "ww....ww\nwww..www\nwwwwwwww\n.wwvvww.\n.wwvvww.\n.wwwwww.\n..wwww.."},
    {"bag", "..wwww..\n..w..w..\nwwwwwwww\nwwvwwvww\nwwwwwwww\nwwwwwwww\n.wwwwww."},
    {"box", "wwwwwwww\nwvvvvvvw\nwwwwwwww\nwwvwwvww\nwwwwwwww\nwwwwwwww"},
    {"scope", "..wwww..\n.w.ww.w.\nw..ww..w\nwwwwwwww\nwwwwwwww\nw..ww..w\n.w.ww.w.\n..wwww.."},
    {"handguard", "w.w.w.w.w.\nwwwwwwwwww\nwvvwvvwvvw\nwvvwvvwvvw\nwwwwwwwwww\nw.w.w.w.w."},
    {"magazine", "wwww....\nwvvw....\nwwww....\n.wwww...\n.wvvww..\n..wwww..\n...wwww."},
    {"cross", "...ww...\n...ww...\n...ww...\nwwwwwwww\nwwwwwwww\n...ww...\n...ww...\n...ww..."},
    {"pistol", "wwwwwwwww\nwwwwwwwww\nwwww.w...\n.www.....\n.www.....\nwww......"},
    {"rifle", "......w...\nwwwwwwwwww\nwwwwwwww..\nww.w.ww...\nw.ww..ww..\n..w....w.."},
    {"shotgun", "wwwwwwwwww\nwwwwwwwwww\n...wvvvw..\nwwwww.....\nwww......."},
    {"sniper", "..wwww....\n...ww.....\nwwwwwwwwww\nwwww......\nww.w......"},
    {"stock", "wwwwwwwww\nwwwwwwww.\nww..www..\nwww.ww...\nwwwww....\nwww......"},
    {"blank", "wwwwwwww\nw......w\nw......w\nw......w\nw......w\nw......w\nw......w\nwwwwwwww"},
    {"bin", "..wwww..\nwwwwwwww\n.wvwvww.\n.wvwvww.\n.wvwvww.\n.wwwwww."},
    {"food", "..w.ww..\n...ww...\n.wwwwww.\nwwwwwwww\nwwwwwwww\nwwwwwwww\n.wwwwww."},
    {"cog", "w..ww..w\n.wwwwww.\n.ww..ww.\nww....ww\nww....ww\n.ww..ww.\n.wwwwww.\nw..ww..w"},
    {"key", ".www....\nww.ww...\nw...wwww\nww.wwwww\n.www.w.w"},
    {"grenade", "..www...\n...ww.w.\n..wwww..\n.wwwwww.\n.wvwwvw.\n.wwwwww.\n..wwww.."},
    {"gem", "..wwwwww..\n.wwwwwwww.\nwvvvvvvvvw\nwwwwwwwwww\n.wwwwwwww.\n..wwwwww..\n...wwww...\n....ww...."},
    {"syringe", "......ww\n.....www\n...www..\n..wvww..\n.wvww...\n.www....\nw......."},
    {"bed", "w.......\nwww.....\nw.wwwwww\nwwwwwwww\nwwwwwwww\nw......w"},
    {"anvil", "wwwwwwww\n.wwwwww.\n...ww...\n...ww...\n..wwww..\n.wwwwww."},
    {"plant", "..w..w..\n.www.ww.\n..ww.w..\n...www..\n...ww...\n.wwwwww.\n..wwww.."},
    {"weights", "w......w\nww....ww\nwwwwwwww\nwwwwwwww\nww....ww\nw......w"},
    {"pot", ".w..w...\n..w..w..\nwwwwwwww\nwwwwwwww\n.wwwwww.\n.wwwwww."},
    {"arrows", "..www...\n.w...w..\nw...wwww\nw....ww.\nww...w..\n.w..w...\n..ww...."},
    {"glass", ".www....\nw...w...\nw...w...\nw...w...\n.wwww...\n....www.\n.....www"},
    {"target", "..wwww..\n.w....w.\nw..ww..w\nw.wwww.w\nw..ww..w\n.w....w.\n..wwww.."},
    {"hammer", ".wwwww..\nwwwwwww.\n...ww...\n...ww...\n...ww...\n...ww...\n...ww..."},
    {"sun", "...ww...\nw.wwww.w\n..wwww..\nwwwwwwww\nwwwwwwww\n..wwww..\nw.wwww.w\n...ww..."},
    {"cloud", "...www..\n.wwwwww.\nwwwwwwww\nwwwwwwww\n.wwwwww."},
    {"heart", ".ww..ww.\nwwwwwwww\nwwwwwwww\n.wwwwww.\n..wwww..\n...ww..."},
    {"boot", ".www....\n.www....\n.www....\n.wwwww..\n.wwwwwww\nwwwwwwww"},
    {"eye", "..wwww..\n.wwvvww.\nwwvvvvww\n.wwvvww.\n..wwww.."},
    {"skull", ".wwwwww.\nwwwwwwww\nwvvwwvvw\nwvvwwvvw\nwwwwwwww\n.wwwwww.\n.wvwvww."},
    {"star", "...ww...\n...ww...\nwwwwwwww\n.wwwwww.\n..wwww..\n.ww..ww.\nw......w"},
    {"shield", "wwwwwwww\nwwvwwwww\nwwvwwwww\nwwwwwwww\n.wwwwww.\n..wwww..\n...ww..."},
    {"clock", "..wwww..\n.w....w.\nw..w...w\nw..www.w\nw......w\n.w....w.\n..wwww.."},
    {"bolt", "....ww..\n...ww...\n..wwwww.\n....ww..\n...ww...\n..w....."},
    {"moon", "..www...\n.ww.....\nww......\nww......\nww....w.\n.wwwwww.\n..wwww.."},
    {"coin", "..wwww..\n.wwvvww.\nwwvwwwww\nwwvwwwww\n.wwvvww.\n..wwww.."},
    {"hand", "..w.w...\n.wwwww..\n.wwwwww.\nwwwwwww.\nwwwwwww.\n.wwwww.."},
    {"bullet", "......ww\n.....www\n....www.\n...www..\n..www...\n.www....\nww......"},
    {"cartridge", "..ww..\n.wwww.\n.wwww.\n.vvvv.\n.wwww.\n.wwww.\n.wwww.\n.wwww.\nwwwwww"},
    {"reload", "..wwww..\n.w....w.\nw......w\nw...w..w\n....ww.w\n..wwwww.\n....ww..\n....w..."},
    {"fist", ".wwwww..\nwwwwwww.\nwvwvwvw.\nwwwwwwww\nwwwwwwww\n.wwwwww.\n..wwww.."},
    {"two bullets", "....ww..ww\n...www.www\n..www.www.\n.www.www..\nwww.www...\nww..ww...."},
    {"pierced", "...ww...\n...ww...\n...ww.w.\nwwwvvwww\nwwwvvwww\n...ww.w.\n...ww...\n...ww..."},
    {"ghost", "..wwww..\n.wwwwww.\nwwvwwvww\nwwvwwvww\nwwwwwwww\nwwwwwwww\nw.ww.ww."},
    {"runner", "....ww..\n....ww..\n.wwww...\nw.www.w.\n..wwwww.\n..www...\n.ww..ww.\nww....w."},
    {"forward", "w...w...\nww..ww..\n.ww..ww.\n..ww..ww\n.ww..ww.\nww..ww..\nw...w..."},
    {"burst", "w..w..w\n.w.w.w.\n..www..\nwwwwwww\n..www..\n.w.w.w.\nw..w..w"},
    {"spectacles", "wwww.wwww\nw..www..w\nw..w.w..w\n.ww...ww."},
    {"shells", "www.www\nwww.www\nwww.www\nwww.www\nvvv.vvv\nwww.www\nwww.www"},
    {"compass", "..wwww..\n.w...ww.\nw..www.w\nw..www.w\nw.www..w\nw.ww...w\n.w....w.\n..wwww.."},
    {"magnet", "www..www\nvvv..vvv\nwww..www\nwww..www\nwwwwwwww\n.wwwwww.\n..wwww.."},
    {"scales", "....w....\n.wwwwwww.\n.w..w..w.\nwww.w.www\nwww.w.www\n....w....\n..wwwww.."},
    {"fangs", "wwwwwwww\nwwwwwwww\n.ww..ww.\n.ww..ww.\n.ww..ww.\n..w..w.."},
    {"hood", "...ww...\n..wwww..\n.wwwwww.\n.wvvvvw.\nwwvvvvww\nwwwvvwww\nwwwwwwww"},
    {"leaf", "....wwww\n..wwwwww\n.wwwwvw.\n.wwwvww.\n.wwvwww.\n.wvwww..\nww......"},
    {"flag", "wwwwww..\nwwwwwwww\nwwwwww..\nw.......\nw.......\nw.......\nw......."},
    {"bone", ".ww.....\nwwww....\nwwwww...\n.wwwww..\n..wwwww.\n...wwwww\n....wwww\n.....ww."},
};
// clang-format on

std::string_view find(std::string_view id)
{
    // An id that is not in the table gives no error but the first symbol, the one for ammo. A
    // misspelt row therefore shows cartridges, and moving another entry to the front changes that
    // fallback.
    for (const symbol& s : symbols)
        if (s.id == id)
            return s.lines;
    return symbols[0].lines;
}

// Everything is laid out for 16 by 16 pixels, whatever the size of the canvas. The plate comes
// first and the symbol over it, and round chooses the shape of the plate.
void plate_icon(canvas& c, std::string_view symbol_id, const ramp& ground, rgba colour, bool round)
{
    if (round) {
        c.disk(8, 8, 7.6, 7.6, ground[1]);
        c.disk(8, 8, 6.8, 6.8, ground[3]);
        // The inner disk is smaller and moved up and to the left, so the bright rim is wider at
        // the lower right: about 1.2 pixels there against 0.4 on the left.
        c.disk(7.6, 7.4, 6, 5.8, ground[2]);
    } else {
        c.box(0, 0, 16, 16, ground[1]);
        c.frame(1, 1, 14, 14, ground[3]);
        c.box(1, 1, 14, 1, ground[4]);
        // Comes after the frame and the bright top line, and starts at 2 so that one pixel of each
        // border stays visible.
        c.box(2, 2, 12, 12, ground[2]);
    }
    // v takes ground[2], which is also the inner colour of both plates; change one and the holes
    // in the symbols show up as spots.
    const canvas drawn = picture({{"w", colour}, {"v", ground[2]}}, find(symbol_id));
    // Integer division puts an odd leftover pixel on the right or below. The pistol is 9 by 6 and
    // so lands at 3, 5, with 3 free pixels on its left and 4 on its right.
    c.draw(drawn, (16 - drawn.width()) / 2, (16 - drawn.height()) / 2);
}

// Ties the end of a sprite's name to the id of a symbol. Several rows may share one symbol, and as
// sprites are registered by name, the order of rows has no effect.
struct row {
    std::string_view name, symbol;
};

const row trade_pages[] = {{"ammo", "ammo"}, {"equipment", "armor"}, {"general", "bag"}, {"hand_scope", "scope"},
    {"handguard_grip", "handguard"}, {"magazine", "magazine"}, {"medication_and_food", "cross"}, {"pistol_smg", "pistol"},
    {"rifle", "rifle"}, {"shotgun", "shotgun"}, {"sniper_rifle", "sniper"}, {"stock", "stock"}};
// medication and ammo borrow the symbols of the trade pages; the khaki or paint plate tells the
// two sets apart.
const row stash_pages[] = {{"blank", "blank"}, {"medication", "cross"}, {"ammo", "ammo"}, {"ammo_2", "cartridge"},
    {"junk", "bin"}, {"food", "food"}, {"scrap", "cog"}, {"armor", "armor"}, {"weapon", "rifle"}, {"key", "key"},
    {"grenade", "grenade"}, {"valuable", "gem"}, {"injector", "syringe"}};
const row modules[] = {{"ammo", "ammo"}, {"bed", "bed"}, {"forge", "anvil"}, {"garden", "plant"}, {"gym", "weights"},
    {"kitchen", "pot"}, {"med_station", "cross"}, {"recycling", "arrows"}, {"scav", "glass"}, {"shooting", "target"},
    {"storage", "box"}, {"workshop", "hammer"}};
const row masteries[] = {{"dmr", "scope"}, {"pistol", "pistol"}, {"rifle", "rifle"}, {"shotgun", "shotgun"}, {"smg", "magazine"},
    {"sniper", "sniper"}};

// By what they are about.
// clang-format off
const row gun_skills[] = {
    {"armor_no_problem", "armor"},
    {"close_quarters_training", "fist"},
    {"crosshair_myopia", "spectacles"},
    {"emergency_sprint", "bolt"},
    {"empowered_backup", "pistol"},
    {"fast_focus", "target"},
    {"fast_hands", "hand"},
    {"first_bullet", "bullet"},
    {"flank_master", "arrows"},
    {"impaler_shot_1", "pierced"},
    {"impaler_shot_2", "two bullets"},
    {"improvised_sniper", "hammer"},
    {"killer_reload", "skull"},
    {"marksman_awareness", "star"},
    {"penetrating_shot", "shield"},
    {"phantom_bullets", "ghost"},
    {"point_blank", "burst"},
    {"prolonged_vision", "clock"},
    {"reload_artist_double_barrel", "shotgun"},
    {"reload_artist_scopes", "scope"},
    {"reload_artist_speed_reload", "reload"},
    {"rolling_start", "forward"},
    {"run_and_gun", "runner"},
    {"shotgun_master", "shells"},
    {"steady_sniper", "sniper"},
    {"suppressive_fire", "ammo"},
    {"vital_shooting", "heart"},
};
// These share the prefix s_skill_ with gun_skills, so a name may stand in just one of the two
// tables.
const row perks[] = {
    {"adrenalinerush", "heart"},
    {"bigboned", "armor"},
    {"bighands", "hand"},
    {"biteimmune", "fangs"},
    {"doeeyed", "eye"},
    {"explorer", "compass"},
    {"eyeforvalue", "coin"},
    {"favorfromtraders", "scales"},
    {"fieldmedic", "cross"},
    {"gearlover", "cog"},
    {"grenadeexpert", "grenade"},
    {"immortal", "skull"},
    {"jogger", "runner"},
    {"lootgoblin", "glass"},
    {"marathonrunner", "boot"},
    {"mule", "bag"},
    {"nightowl", "moon"},
    {"nojamthanks", "reload"},
    {"nudist", "leaf"},
    {"scout", "flag"},
    {"scraplord", "arrows"},
    {"stalker", "hood"},
    {"stickyfinger", "magnet"},
    {"xrayview", "bone"},
};
// clang-format on

// Sky on the left of the device's set, the plain set has no ground.
void weather(canvas& c, const std::string& what, bool plain)
{
    // With plain set the ground stays empty and the caller adds an outline instead.
    if (!plain) {
        c.box(0, 0, 16, 16, paint[0]);
        c.frame(0, 0, 16, 16, paint[2]);
    }
    // Looks for a word anywhere in the name, so rad_rain_2 answers to both rad and rain. The
    // checks below rely on their order because of this.
    const auto has = [&](std::string_view word) { return what.find(word) != what.npos; };
    // The name must not be empty and has to end in a digit: rain_3 gives 3. Sun, fog and cloud
    // ignore the value.
    const int strength = what.back() - '0';
    if (has("sun")) {
        c.disk(8, 8, 4, 4, brass[5]);
        c.disk(7, 7, 2.4, 2.4, brass[6]);
        // Eight rays, an eighth of a turn apart (0.785 is about a quarter of pi), from 5.4 to 6.8
        // pixels out. That leaves a gap around the disk of radius 4.
        for (int i = 0; i < 8; ++i)
            c.line(8 + std::cos(i * 0.785) * 5.4, 8 + std::sin(i * 0.785) * 5.4, 8 + std::cos(i * 0.785) * 6.8,
                8 + std::sin(i * 0.785) * 6.8, brass[5]);
        return;
    }
    // rad is asked first so that radioactive rain gets its own green cloud and not the steel of
    // common rain.
    const ramp& cloud = has("rad") ? rot : has("snow") || has("fog") ? linen : steel;
    if (has("fog")) {
        // Four bars at 4, 7, 10 and 13. Odd rows move 2 to the right, and y / 6 darkens them
        // downwards: shades 5, 4, 4 and 3.
        for (int y = 4; y < 14; y += 3)
            c.box(2 + y % 2 * 2, y, 11, 2, cloud[5 - y / 6]);
        return;
    }
    c.disk(6, 6, 3.4, 3, cloud[5]);
    c.disk(10, 5.4, 3.6, 3.6, cloud[5]);
    c.box(2, 6, 12, 3, cloud[4]);
    c.box(3, 9, 10, 1, cloud[3]);
    // A mere cloud is finished here; what follows is for things that fall from it.
    if (has("cloud"))
        return;
    // One drop or flake more than the strength: rain_1 has two, at 4 and 7. The fourth at strength
    // 3 would sit too far right, so the whole row moves by one, to 3, 6, 9 and 12. Every second
    // one hangs lower, which breaks up the line.
    for (int i = 0; i < strength + 1; ++i) {
        const int x = 4 + i * 3 - (strength > 2);
        if (has("snow"))
            c.box(x, 11 + i % 2 * 2, 2, 2, white);
        else
            c.line(x + 1, 10 + i % 2, x, 13 + i % 2, has("rad") ? rot[6] : lamp[5]);
    }
}

}

void draw(album& art)
{
    // The lambda may hold r by reference, because it refers to an element of a constant table that
    // outlives the loop.
    for (const row& r : trade_pages)
        art.draw("s_trade_" + std::string(r.name), [&r](canvas& c, int) { plate_icon(c, r.symbol, khaki, linen[6], false); });
    for (const row& r : stash_pages)
        art.draw("s_stash_" + std::string(r.name), [&r](canvas& c, int) { plate_icon(c, r.symbol, paint, linen[6], false); });
    // Masteries and gun skills have round plates, perks and pages square ones, so the families
    // differ in shape as well as in colour.
    for (const row& r : masteries)
        art.draw("s_mastery_" + std::string(r.name), [&r](canvas& c, int) { plate_icon(c, r.symbol, rust, brass[6], true); });
    for (const row& r : modules)
        art.draw("s_pda_base_" + std::string(r.name), [&r](canvas& c, int) {
            // plate_icon draws at 16 pixels only, so the icon is made on a canvas of its own and
            // enlarged three times, to 48 by 48.
            canvas small(16, 16);
            plate_icon(small, r.symbol, blue, linen[6], false);
            c.draw(small.scaled(3), 0, 0);
        });
    // Crimson and round, against moss and square for the perks below, although both are named
    // s_skill_.
    for (const row& r : gun_skills)
        art.draw("s_skill_" + std::string(r.name), [&r](canvas& c, int) { plate_icon(c, r.symbol, crimson, linen[6], true); });
    for (const row& r : perks)
        art.draw("s_skill_" + std::string(r.name), [&r](canvas& c, int) { plate_icon(c, r.symbol, moss, linen[6], false); });
    // what is a string made anew in each pass, so both lambdas copy it; a reference would dangle
    // after the pass, unlike r in the loops above.
    for (const std::string what : {"sun_1", "cloud_1", "rain_1", "rain_2", "rain_3", "rad_rain_1", "rad_rain_2", "rad_rain_3",
             "fog_1", "snow_1", "snow_2"}) {
        art.draw("s_weather_" + what, [what](canvas& c, int) {
            weather(c, what, true);
            // Without a plate the pale clouds and flakes need this edge to stand out. The version
            // for the device has its dark ground and goes without.
            c.outline();
        });
        art.draw("s_weather_pda_" + what, [what](canvas& c, int) { weather(c, what, false); });
    }
    // For developers.
    for (const std::string name : {"s_test_inv", "s_test", "s_object215", "s_object2151", "s_camera_test"})
        art.draw(name, [](canvas& c, int) {
            c.frame(0, 0, 16, 16, violet[5]);
            c.line(0, 0, 15, 15, violet[4]);
            c.line(15, 0, 0, 15, violet[4]);
        });
    art.draw("s_bullet_collision_debug2", [](canvas& c, int) {
        c.box(0, 1, 3, 1, crimson[5]);
        c.box(1, 0, 1, 3, crimson[5]);
    });
}

}
