/*
 * Puts finished sprites together into views that can be judged by eye, and writes them as
 * pictures. Most views fill a stage with ground, things and lights and take the canvas that
 * finish() returns under an ambient colour; the armoury and the inventory draw straight onto a
 * canvas instead. The clearing is made twice, by day and at dusk, and the dusk one gets the
 * player's display laid over it. Positions are fixed by hand, so things that belong together, such
 * as a barrel and its firelight, have to be moved together.
 */
#include "scenes.h"

#include "binder.h"
#include "stage.h"

namespace {

// Day and dusk share this one arrangement, and only the ambient colour and the three lights
// differ. lay_hud puts its aim and its marks on the two bandits by fixed numbers, so whoever moves
// a bandit has to move those as well.
canvas clearing(const album& art, rgba ambient, bool lit)
{
    stage s(art, 6);
    s.rock(0, 0, 32, 3);
    s.rock(0, 0, 4, 12);
    s.rock(26, 0, 6, 8);
    // Ground is given in cells, whereas the things added further down stand at pixels.
    s.water(24, 13, 8, 7);
    s.lay_water();
    s.floor("dirt", 9, 8, 12, 3);
    s.floor("dirt", 12, 11, 4, 6, 0.8);
    s.floor("grass_forest_2", 5, 13, 5, 3, 0.6);
    s.floor("foglie", 19, 5, 4, 3, 0.6);
    s.grass("forest", 0.35);
    s.grass("forest_tall", 0.05);
    constexpr struct {
        int x, y, frame;
    } trees[] = {{95, 92, 0}, {132, 76, 3}, {86, 150, 5}, {300, 70, 2}, {345, 92, 1}, {392, 150, 7}, {372, 178, 0}, {30, 232, 2},
        {68, 262, 1}, {118, 268, 4}, {330, 262, 6}, {408, 66, 4}};
    for (const auto& t : trees)
        s.add({"s_tree", t.x, t.y, t.frame});
    s.add({"s_house_dark", 168, 128, 0});
    s.add({"s_pg1_idle", 226, 214, 0, false, true, 0, "ak_74"});
    s.add({"s_bandit_novice_run", 296, 160, 1, true, true, 0, "makarov"});
    s.add({"s_bandit_novice_idle", 262, 138, 0, true, true, 0, "mosin"});
    s.add({"s_green_army_idle", 150, 190, 0, false, true, 0, "ak_101"});
    s.add({"s_hunter_run", 186, 236, 2, false, true, 0, "svd"});
    s.add({"s_barrel", 278, 148, 0});
    if (lit) {
        // The fire's light lies 8 pixels right of the barrel's position and 12 above it.
        s.light({286, 136, 120, fire[4]});
        s.light({200, 120, 40, fire[4]});
        s.light({226, 210, 60, white});
    }
    return s.finish(ambient);
}

// Everybody side by side, at work and under their packs.
canvas crowd(const album& art)
{
    stage s(art, 6);
    // Pack, body and arms are separate sprites that share one position. They are added in this
    // order, and an empty name leaves the pack or the arms out.
    const auto stand = [&](const std::string& who, int x, int y, int frame, const std::string& what = "", int what_frame = 0,
                           const std::string& pack = "") {
        if (!pack.empty())
            s.add({"s_item_" + pack + "_game", x, y, 0, false, false});
        s.add({who, x, y, frame});
        if (!what.empty())
            s.add({"s_arms_" + what, x, y, what_frame, false, false});
    };
    const std::string arms[] = {"eat", "eat_can", "eat_mre", "drink", "drink_juice", "drink_cola", "smoke", "med1", "med_bandage",
        "med_long", "med_wound_1", "grenade_rgd", "guitar", "scientist_working"};
    // Each kind of arms appears twice in its column, with its frame 4 above and its frame 8 below.
    for (int i = 0; i < int(std::size(arms)); ++i)
        for (int row = 0; row < 2; ++row)
            stand("s_pg1_idle", 20 + i * 32, 30 + row * 30, 0, arms[i], row ? 8 : 4);
    const std::string packs[] = {"", "backpack_un", "backpack9", "backpack_santa"};
    int place = 0;
    for (const auto& [name, sheet] : art.sheets())
        if (name.ends_with("_idle") && sheet.group == "people") {
            // Nineteen stand in a row, 25 pixels apart. Number 21 comes to x = 16 + 2 * 25 = 66
            // and y = 96 + 28 = 124, with frame 1 and the first real pack. One in four goes
            // without a pack, as the list begins with an empty name.
            stand(name, 16 + place % 19 * 25, 96 + place / 19 * 28, place % 4, "", 0, packs[std::size_t(place % 4)]);
            ++place;
        }
    place = 0;
    // Sheets that only point to another one would show the same weapon again, and mounted parts
    // are no weapons of their own, so both are passed over.
    for (const auto& [name, sheet] : art.sheets())
        if (sheet.subject == "weapons" && sheet.same_as.empty() && name.find("_mod_") == name.npos) {
            // The name is handed on without its first seven characters, so "s_item_ak_74" becomes
            // "ak_74", the form in which the other scenes name a weapon. substr throws if a name
            // is shorter than that.
            s.add({place % 2 ? "s_hunter_idle" : "s_green_army_idle", 18 + place % 13 * 36, 208 + place / 13 * 24, 0,
                place % 13 > 9, true, 0, name.substr(7)});
            ++place;
        }
    return s.finish(white);
}

// Weapons with everything mounted, as the workbench shows them.
canvas armoury(const album& art)
{
    // `parts` pairs the name of a mounting point on the weapon with the part that goes there. An
    // empty list shows the weapon bare. Both names have to exist, the point among the weapon's own
    // points and the part as a sheet in the album.
    struct build {
        std::string weapon;
        std::vector<std::pair<std::string, std::string>> parts;
    };
    const build builds[] = {{"ak_74", {}},
        {"ak_74",
            {{"stock", "ak74_stock_uas"}, {"handguard", "ak74_handguard_hexagon"}, {"magazine", "ak74_magazine_60"},
                {"scope", "scope_kobra"}, {"brake", "silencer_545x39"}, {"att_1", "foregrip_1"}}},
        {"m4a1",
            {{"stock", "ar15_stock_tactical_desert"}, {"handguard", "ar15_handguard_qd_rail"}, {"magazine", "ar15_magazine_60"},
                {"scope", "scope_mrs"}, {"att_3", "foregrip_2"}, {"att_2", "torch_1"}}},
        {"svd", {{"stock", "svd_stock_3"}, {"handguard", "svd_handguard_2"}, {"scope", "scope_pso"}}},
        {"mosin", {{"scope", "scope_pu"}}}, {"mosin", {{"stock", "mosin_stock_2"}, {"scope", "scope_pu"}}},
        {"mp5",
            {{"stock", "mp5_stock_2"}, {"handguard", "mp5_handguard_2"}, {"magazine", "mp5_magazine_2"}, {"scope", "scope_mrs"}}},
        {"as_val", {{"handguard", "val_handguard_1"}, {"magazine", "val_magazine_3"}, {"scope", "scope_pso"}}},
        {"m1a",
            {{"handguard", "m1a_handguard_ghillie"}, {"magazine", "m1a_magazine_30"}, {"scope", "scope_leupold"},
                {"brake", "silencer_762x51_ghillie"}, {"att_1", "foregrip_1"}}},
        {"rpk",
            {{"stock", "rpk_stock"}, {"grip", "rpk_grip"}, {"handguard", "rpk_handguard_1"}, {"magazine", "rpk_magazine"},
                {"scope", "scope_mrs"}}},
        {"makarov", {{"brake", "silencer_9x18"}}}, {"ak_74u_1", {{"handguard", "ak74u_handguard_2"}, {"scope", "scope_kobra"}}}};
    // Twelve builds fill three rows of four. A fourth row would begin at 130 and end at 166, below
    // the edge of this canvas, so a thirteenth build needs a taller one.
    canvas result(480, 160);
    result.box(0, 0, 480, 160, stone[1]);
    int place = 0;
    for (const build& b : builds) {
        const sheet& weapon = *art.find("s_item_" + b.weapon);
        // Weapon and parts come together on a canvas of their own, so that the outline can run
        // round the whole. The weapon is moved by 2 pixels to leave room for it.
        canvas whole(112, 36);
        whole.draw(weapon.frames[0], 2, 2);
        for (const auto& [where, part] : b.parts) {
            const auto point =
                std::find_if(weapon.points.begin(), weapon.points.end(), [&](const auto& p) { return p.first == where; });
            const sheet& mounted = *art.find("s_item_mod_" + part + "_game");
            // The part's origin is laid on the weapon's point: with a point at 30 and an origin at
            // 4 the part begins at 2 + 30 - 4 = 28. A part that borrows its picture from another
            // sheet still keeps its own origin, which is why only the frames come from the sheet
            // in `same_as`.
            whole.draw((mounted.same_as.empty() ? mounted : *art.find(mounted.same_as)).frames[0],
                2 + point->second[0] - mounted.origin_x, 2 + point->second[1] - mounted.origin_y);
        }
        // Only now, with the last part in place, or outlines would run between the parts.
        whole.outline();
        result.draw(whole, 4 + place % 4 * 118, 4 + place / 4 * 42);
        ++place;
    }
    return result;
}

// Two rooms above are joined by a gap in the wall between them, and two passages lead down into a
// long hall with a way out at the bottom. The map has one character for each cell of 16 pixels and
// 32 to a row. Furniture stands at pixels, so a change to the map does not move it.
canvas bunker(const album& art)
{
    stage s(art, 6);
    s.rooms({"################################", "################################", "################################",
                "####..........###..........#####", "####..........###..........#####", "####..........###..........#####",
                "####.......................#####", "####..........###..........#####", "########..############..########",
                "########..############..########", "###..........................###", "###..........................###",
                "###..........................###", "###..........................###", "################..##############",
                "################..##############", "################..##############"},
        0, 67);
    for (const int x : {6, 11, 19, 24}) {
        s.detail(4 * 32 + 29, x, 1);
        s.detail(4 * 32 + 30, x, 2);
        // The light sits at the middle of its cell: column 6 gives 6 * 16 + 8 = 104. It shares the
        // column with the details above, so lamp and glow stay together.
        s.light({x * 16 + 8.0, 40, 80, lamp[5]});
    }
    for (const int x : {5, 13, 20, 26}) {
        s.detail(4 * 32 + 29, x, 8);
        s.light({x * 16 + 8.0, 150, 80, lamp[5]});
    }
    s.detail(4 * 32 + 23, 8, 1);
    s.detail(4 * 32 + 24, 8, 2);
    s.detail(1024 + 1, 21, 2);
    s.detail(1024 + 7, 22, 1);
    s.detail(24 * 32, 9, 11);
    s.detail(24 * 32 + 12, 20, 12);
    s.detail(24 * 32 + 8, 5, 12);
    s.detail(24 * 32 + 8, 6, 12);
    const auto stand = [&](const std::string& name, int x, int foot, int frame = 0) { s.add({name, x, foot, frame}); };
    stand("s_shop_barman_scaffale", 66, 52);
    stand("s_shop_barman_scaffale", 98, 52);
    stand("s_bancone_hub", 66, 92);
    stand("s_barman_idle", 104, 66);
    stand("s_bar_chair", 72, 110);
    stand("s_bar_chair", 106, 110);
    stand("s_hunter_idle", 126, 102, 1);
    stand("s_table_big", 170, 118);
    stand("s_chair_dx", 156, 120);
    stand("s_radio_hub", 140, 50);
    stand("s_frigo", 200, 54);
    stand("s_letto_castello", 274, 92);
    stand("s_letto", 312, 84);
    stand("s_chest_player", 368, 66);
    stand("s_table_workbench_hub", 386, 72);
    stand("s_chest_cabinet", 418, 112);
    stand("s_pg1_idle", 362, 92, 0);
    stand("s_letto_medic_vuoto", 52, 204);
    stand("s_letto_medic_persona", 82, 204);
    stand("s_shop_medic_scaffale", 112, 174);
    stand("s_medic_idle", 126, 194, 1);
    stand("s_comodino_medic", 150, 178);
    stand("s_barrel", 236, 210);
    // This is the fire in the barrel above, 8 pixels to its right and 14 higher.
    s.light({244, 196, 90, fire[4]});
    stand("s_green_army_idle", 210, 200);
    stand("s_networker_idle", 268, 206, 1);
    stand("s_quest_tabellone", 284, 176);
    stand("s_shop_faction1", 350, 184);
    stand("s_green_army_officer_idle", 366, 173);
    stand("s_gun_scaffale", 394, 176);
    stand("s_chest_weapon_box_common", 420, 214);
    stand("s_cassa_armi_1", 436, 192);
    return s.finish(hex(0x6a7282));
}

// As the player sees it: bars, cartridges, quick slots, the aim.
void lay_hud(const album& art, canvas& view)
{
    // Follows `same_as` by one step only, so a sheet may borrow from one that has frames itself,
    // but not from another borrower. What comes back is a reference into the album, not a copy.
    const auto frame = [&](const std::string& name, int number = 0) -> const canvas& {
        const sheet* s = art.find(name);
        return (s->same_as.empty() ? s : art.find(s->same_as))->frames[std::size_t(number)];
    };
    const canvas& fill = frame("s_hp_bar", 1);
    view.box(28, 7, 39, 12, gunmetal[1]);
    view.box(28, 23, 39, 5, gunmetal[1]);
    // The bars are filled by repeating a single column of the full picture, 27 times here and 34
    // times below, over a ground 39 pixels wide. The empty frame goes on last and covers the ends.
    for (int x = 0; x < 27; ++x)
        view.draw(fill.part(24, 2, 1, 12), 29 + x, 7);
    for (int x = 0; x < 34; ++x)
        view.draw(fill.part(24, 18, 1, 5), 29 + x, 23);
    view.draw(frame("s_hp_bar"), 5, 5);
    int x = 5;
    for (const std::string icon : {"status_hunger", "status_thirst", "status_rad", "bleed_icon"}) {
        // A copy, because the album's own icon must keep its white.
        canvas c = frame("s_" + icon);
        // x stands in for the number of the icon: 5, 22, 39 and 56 give brass, linen, rot and
        // crimson.
        c.recolour(white, x == 5 ? brass[5] : x < 30 ? linen[5] : x < 50 ? rot[5] : crimson[5]);
        view.draw(c, x, 34);
        x += 17;
    }
    // The comparison serves as the frame number: the first eight cartridges use frame 1 and the
    // other 22 use frame 0.
    for (int i = 0; i < 30; ++i)
        view.draw(frame("s_ammo_counter_small", i < 8), 5, 60 + i * 3);
    view.draw(frame("s_item_ammo_545x39"), 4, 152);
    view.draw(frame("s_hud_fire_mode_auto"), 22, 156);
    const std::string quick[] = {
        "s_item_bandage", "s_item_medikit_1", "s_item_injector1", "s_item_grenade_f1", "s_item_bread", "s_item_knife"};
    for (int i = 0; i < 6; ++i) {
        view.draw(frame("s_hud_quickbar_slot"), 188 + i * 18, 250);
        // Icons of larger things are cut to their upper left 16 x 16 pixels, or they would run
        // over the next slot.
        view.draw(frame(quick[i]).part(0, 0, 16, 16), 188 + i * 18, 250);
        view.text(190 + i * 18, 243, std::to_string(i + 1), linen[5]);
    }
    // The aim's middle lies at 296, 140, on the running bandit of the clearing, whose feet are at
    // 296, 160. Both marks below sit 3 pixels left of a bandit's position and 16 above it.
    view.draw(frame("s_cursor", 8), 296 - 12, 140 - 12);
    view.draw(frame("s_spot_enemies", 1), 259, 122);
    view.draw(frame("s_spot_enemies", 1), 293, 144);
}

// Fills two areas of 8 x 12 cells with a choice of things and puts worn equipment at fixed places
// on the left. The background is copied from the album, so drawing into it leaves the sheet as it
// is.
canvas inventory(const album& art)
{
    canvas view = art.find("s_hud_inv")->frames[0];
    struct area {
        int x, y, columns, rows;
    };
    for (const area a : {area{165, 32, 8, 12}, {329, 32, 8, 12}})
        for (int j = 0; j < a.rows; ++j)
            for (int i = 0; i < a.columns; ++i)
                view.frame(a.x + i * 16, a.y + j * 16, 17, 17, with_alpha(gunmetal[3], 120));
    // Whole cells, first free place, the largest first.
    std::vector<const sheet*> things;
    for (const auto& [name, s] : art.sheets())
        if (name.starts_with("s_item_") && !name.ends_with("_game") && s.same_as.empty()
            && speck(int(seed_of(name) & 0xffff), 4) < 0.17 && s.width % 16 == 0 && s.height % 16 == 0)
            things.push_back(&s);
    // Large things find no room once small ones are scattered about, so they go first. Stable
    // sorting keeps things of equal area in the album's order, and the picture stays the same from
    // run to run.
    std::stable_sort(
        things.begin(), things.end(), [](const sheet* a, const sheet* b) { return a->width * a->height > b->width * b->height; });
    for (const area a : {area{165, 32, 8, 12}, {329, 32, 8, 12}}) {
        grid<char> taken(a.columns, a.rows, 0, 0);
        std::vector<const sheet*> left;
        for (const sheet* s : things) {
            const int w = s->width / 16, h = s->height / 16;
            bool placed = false;
            // Cells are tried row by row. The bounds let a thing two cells wide begin in columns 0
            // to 6 of 8, and `placed` ends both loops. The grid takes its last cell inclusively,
            // hence the - 1.
            for (int j = 0; j + h <= a.rows && !placed; ++j)
                for (int i = 0; i + w <= a.columns && !placed; ++i)
                    if (!taken.holds(i, j, i + w - 1, j + h - 1, 1)) {
                        taken.fill(i, j, i + w - 1, j + h - 1, 1);
                        placed = true;
                        view.draw(s->frames[0], a.x + i * 16, a.y + j * 16);
                    }
            if (!placed)
                left.push_back(s);
        }
        // What found no place in the first area is tried in the second, still the largest first.
        // Whatever remains after that is not shown.
        things = left;
    }
    view.draw(art.find("s_item_armor_loner_3")->frames[0].scaled(2), 32, 30);
    view.draw(art.find("s_item_ak_74")->frames[0], 40, 140);
    view.draw(art.find("s_item_makarov")->frames[0], 40, 180);
    view.draw(art.find("s_item_backpack9")->frames[0], 88, 186);
    return view;
}

canvas winter(const album& art)
{
    stage s(art, 6);
    s.water(0, 10, 9, 10);
    s.lay_water();
    const char* kinds[] = {"snow_1", "snow_1", "snow_2", "snow_3"};
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x)
            if (hills(x, y, 5, 91) + 0.3 * speck(x, y, 92) > 0.5 && (x > 10 || y < 9))
                s.floor(kinds[int(speck(x, y, 93) * 4)], x, y, 1, 1);
    s.grass("forest_snow_low", 0.25);
    s.grass("forest_snow_medium", 0.1);
    constexpr struct {
        int x, y, frame;
    } trees[] = {{40, 90, 0}, {96, 70, 2}, {180, 96, 3}, {330, 84, 1}, {380, 110, 5}, {430, 90, 0}, {300, 250, 7}, {450, 240, 2},
        {230, 268, 1}};
    for (const auto& t : trees)
        s.add({"s_tree_snow", t.x, t.y, t.frame});
    s.add({"s_tree_dead_snow", 160, 220, 0});
    s.add({"s_tree_distrutto_snow", 360, 200, 0});
    s.add({"s_rock_big", 200, 180, 2});
    s.add({"s_house_dark2", 232, 120});
    s.add({"s_pg1_run", 250, 190, 1, false, true, 0, "akm"});
    s.add({"s_wolf_brown_move", 330, 168, 1, true});
    s.add({"s_wolf_brown_move", 352, 184, 4, true});
    s.add({"s_wolf_brown_idle", 316, 196, 0, true});
    return s.finish(hex(0xd8e4ff));
}

canvas halt(const album& art)
{
    stage s(art, 6);
    s.rock(0, 0, 32, 2);
    s.floor("dirt2", 0, 3, 32, 4);
    // Five tiles of 96 pixels make up the full width of 480, and so do the five pieces of road
    // below. The sixth piece of road hangs under the third and leads out at the lower edge.
    for (int x = 0; x < 5; ++x)
        s.big_tile("ts_railroad", 1, x * 96, 32);
    s.big_tile("ts_road_forest", 1, 0, 160);
    s.big_tile("ts_road_forest", 12, 96, 160);
    s.big_tile("ts_road_forest", 10, 192, 160);
    s.big_tile("ts_road_forest", 13, 288, 160);
    s.big_tile("ts_road_forest", 1, 384, 160);
    s.big_tile("ts_road_forest", 5, 192, 256);
    s.floor("concrete", 14, 8, 5, 2);
    s.grass("forest", 0.35);
    s.add({"s_train_prova", 330, 88, 0, false, true, 0});
    s.add({"s_car_all", 70, 214, 1});
    s.add({"s_car_all", 330, 206, 13});
    s.add({"s_car_all", 400, 236, 4, true});
    s.add({"s_truck", 128, 216, 0});
    std::vector<std::array<int, 2>> ring;
    for (int x = 1; x < 9; ++x) {
        ring.push_back({x, 7});
        // The lower side ends at column 6, and the loop below adds only rows 8 and 9, so the yard
        // stays open at its lower right corner. Both branches have to be of type void, as
        // push_back is.
        x < 7 ? ring.push_back({x, 10}) : void();
    }
    for (int y = 8; y < 10; ++y) {
        ring.push_back({1, y});
        ring.push_back({8, y});
    }
    s.fence("wood_big", ring);
    // This run meets a crossing piece at its right end, and the next one turns a corner, so that
    // more than straight pieces can be seen.
    s.fence("concrete1", {{21, 8}, {22, 8}, {23, 8}, {24, 8}, {24, 9}, {24, 7}});
    s.fence("military", {{26, 8}, {27, 8}, {28, 8}, {29, 8}, {26, 9}});
    s.add({"s_wolf_brown_move", 60, 146, 2});
    s.add({"s_boar_idle", 100, 150});
    s.add({"s_ghoul_move", 430, 172, 1, true});
    s.add({"s_pg1_run", 262, 134, 1});
    s.add({"s_capotreno_idle", 238, 126, 0, true});
    s.add({"s_bandit_novice_run", 372, 166, 3, true});
    s.add({"s_rabbit_move", 30, 258, 2});
    s.add({"s_crow_idle", 300, 240});
    s.add({"s_crow_eat", 314, 246, 1});
    s.add({"s_tree", 440, 150, 3});
    s.add({"s_tree_dead", 20, 170, 0});
    s.add({"s_bush", 300, 160, 1});
    s.add({"s_rock_big", 120, 264, 1});
    s.add({"s_tree_distrutto", 390, 262, 0});
    s.add({"s_tree", 470, 268, 0});
    return s.finish(hex(0xeae6e0));
}

}

// Views are enlarged last, because their coordinates count the small pixels.
void write_scenes(const album& art, const std::string& folder)
{
    write_png(folder + "/scene_clearing_day.png", clearing(art, white, false).scaled(3));
    write_png(folder + "/scene_crowd.png", crowd(art).scaled(3));
    write_png(folder + "/scene_armoury.png", armoury(art).scaled(3));
    write_png(folder + "/scene_winter.png", winter(art).scaled(3));
    write_png(folder + "/scene_bunker.png", bunker(art).scaled(3));
    write_png(folder + "/scene_halt.png", halt(art).scaled(3));
    canvas dusk = clearing(art, hex(0x59608c), true);
    // The display goes on after the clearing is finished, so the dusk does not darken it.
    lay_hud(art, dusk);
    write_png(folder + "/scene_clearing_dusk.png", dusk.scaled(3));
    write_png(folder + "/scene_inventory.png", inventory(art).scaled(3));
}
