// balance PAGE.md
// Writes the tables of docs/balance.md anew from the game data, each between its two marks. Run it in content/, after a build.

#include "combat/bullets/armor.h"
#include "combat/bullets/glance.h"
#include "core/clock.h"
#include "core/data_formats.h"
#include "core/files.h"
#include "core/find.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/world/frame.h"
#include "foundation/helpers.h"
#include "items/item_getters.h"
#include "items/item_lookups.h"
#include "items/weapons.h"
#include "page.h"
#include "scene.h"
#include "shots_to_kill.h"
#include "world/gamedata.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <iostream>
#include <map>

namespace {

// Sixty frames a second for sixty seconds.
constexpr double frames_a_minute = 3600;
// Classes 0 to 6, where 0 stands for no armour.
constexpr int armor_classes = 7;

// What is left of a bullet's damage on average, behind intact armour: see the page.
double average_share(double penetration, int armor_class)
{
    // Without armour every bullet passes. The 100 is armour in full condition.
    const double pass = armor_class ? armor_pass_chance(penetration, armor_class, 100) : 1;
    // The two outcomes weighed by their chances: a bullet that passes keeps its share, one that is
    // stopped still does a tenth. With a pass chance of 0 this gives 0.1, which the ammunition
    // table prints as 10.
    return pass * armor_passed_share(pass) + (1 - pass) * 0.1;
}

std::string name_of(key item)
{
    // clang-format off
    static const std::map<std::string, std::string> names = [] {
        // Read once, on the first call. The second column holds the text's key and the third the
        // English; shorter rows are skipped. If the file can't be read the map stays empty, and
        // every item is shown by its id.
        std::map<std::string, std::string> texts;
        for (const std::vector<std::string>& row : parse_csv(read_file("ZU_vuvudad/texts/english.csv").value_or("")))
            if (row.size() > 2)
                texts[row[1]] = row[2];
        return texts;
    }();
    // clang-format on
    const std::string* const found = find_in(names, item_get(item).basic.name.str());
    return found ? *found : item.str();
}

// Sorted upwards by whatever `order` returns for an item; a pair sorts by its first part, then by
// its second. Items that come out equal may stand in any order.
std::vector<key> items_of(std::string_view category, auto order)
{
    std::vector<key> items;
    for (const key id : gamedata("item").ids)
        if (item_fits_category(id, category))
            items.push_back(id);
    std::ranges::sort(items, {}, order);
    return items;
}

// At most two decimals, without trailing zeros. -0.001 rounds to -0, and adding 0.0 makes that a
// plain 0. From a million on, {:g} rounds to six digits and may change to an exponent.
std::string number(double x) { return fmt::format("{:g}", std::round(x * 100) / 100 + 0.0); }  // and never "-0"

// Types stay in the order of the game data, and within a type the cheapest comes first. A weapon
// whose type isn't listed there is left out of the tables.
std::vector<key> weapons_by_type()
{
    std::vector<key> sorted;
    for (const key type : gamedata("weapon_types").ids)
        for (const key id : items_of("weapon", [](key k) { return item_get_value(k); }))
            if (item_weapon_get_type(id) == type)
                sorted.push_back(id);
    return sorted;
}

double full_range(key weapon) { return npc_ai_effective_range(weapon, 0, 0, 0, 0).ok_max; }

std::string weapons()
{
    std::vector<std::vector<std::string>> rows;
    // The rate of fire is stored as frames between shots, so it is turned round: 6 frames give
    // 3600 / 6 = 600 rounds a minute. The cells must keep the order of the headings below.
    for (const key id : weapons_by_type())
        rows.push_back({name_of(id), item_weapon_get_type(id).str(), caliber_get_name(item_weapon_get_caliber(id)),
            number(item_weapon_get_damage(id)), number(std::round(frames_a_minute / item_weapon_get_rate_of_fire(id))),
            number(item_weapon_get_magazine(id)), number(item_weapon_get_precisione(id)), number(item_weapon_get_ergo(id)),
            number(item_weapon_get_recoil(id)), number(full_range(id)), number(item_get_value(id))});
    return table({{"weapon", false}, {"type", false}, {"calibre", false}, {"damage"}, {"rounds a minute"}, {"magazine"},
                     {"accuracy"}, {"handling"}, {"recoil"}, {"full to, px"}, {"roubles"}},
        rows);
}

std::string kills()
{
    constexpr double near = 40, far = 300;
    // An empty answer means that no number of shots will do, and is written as a word.
    const auto shots = [](key weapon, int armor_class, double range) {
        const std::optional<double> needed = shots_to_kill(weapon, armor_class, range);
        return needed ? fmt::format("{:.1f}", *needed) : "never";
    };
    std::vector<std::vector<std::string>> rows;
    for (const key id : weapons_by_type()) {
        // Two thirds of the full range, so 200 gives 133. It is rounded before use, so the
        // distance shown is the very one reckoned with.
        const double best = std::round(full_range(id) * 2 / 3);
        rows.push_back({name_of(id), number(best)});
        // Fills the columns from \"bare\" to \"6\", so armor_classes and the headings have to
        // change together.
        for (int armor = 0; armor < armor_classes; ++armor)
            rows.back().push_back(shots(id, armor, best));
        rows.back().push_back(shots(id, 0, near));
        rows.back().push_back(shots(id, 0, far));
    }
    return table({{"weapon", false}, {"at px"}, {"bare"}, {"class 1"}, {"2"}, {"3"}, {"4"}, {"5"}, {"6"}, {"bare, 40 px"},
                     {"bare, 300 px"}},
        rows);
}

std::string ammunition()
{
    std::vector<std::vector<std::string>> rows;
    for (const key caliber : gamedata("caliber").ids) {
        std::vector<key> rounds = caliber_ammo_data(caliber);
        // Weakest first within each calibre; the calibres themselves keep the order of the data.
        std::ranges::sort(rounds, {}, [](key k) { return item_ammo_get_pen(k); });
        for (const key id : rounds) {
            rows.push_back({name_of(id), number(item_ammo_get_pen(id)), fmt::format("{:+g}", item_ammo_get_damage(id))});
            // Begins at class 1, as this table has no column for bare skin.
            for (int armor = 1; armor < armor_classes; ++armor)
                rows.back().push_back(fmt::format("{:.0f}", 100 * average_share(item_ammo_get_pen(id), armor)));
            rows.back().push_back(fmt::format("{:+g}", item_ammo_get_recoil(id)));
            rows.back().push_back(fmt::format("{:g}", item_ammo_get_dur(id)));
            rows.back().push_back(number(item_get_value(id)));
        }
    }
    return table({{"round", false}, {"penetration"}, {"damage %"}, {"class 1"}, {"2"}, {"3"}, {"4"}, {"5"}, {"6"}, {"recoil %"},
                     {"wear"}, {"roubles"}},
        rows);
}

std::string armor()
{
    std::vector<std::vector<std::string>> rows;
    // By class, and by price within a class.
    for (const key id : items_of("armor", [](key k) { return std::pair(item_armor_get_class(k), item_get_value(k)); }))
        rows.push_back({name_of(id), number(item_armor_get_class(id)), number(item_get(id).basic.weight),
            fmt::format("{:.0f}", 100 * item_armor_get_pierce(id)), number(item_armor_get_anomaly(id)),
            number(item_armor_get_radiation(id)), number(item_get_value(id))});
    return table({{"armour", false}, {"class"}, {"kg"}, {"bites %"}, {"anomalies %"}, {"radiation"}, {"roubles"}}, rows);
}

std::string medicine()
{
    std::vector<std::vector<std::string>> rows;
    // The sign of the radiation is turned, so what the item takes away shows as a positive number;
    // number() keeps a zero from becoming \"-0\". The duration is kept in frames and shown in
    // seconds.
    for (const key id : items_of("medication", [](key k) { return item_get_value(k); }))
        rows.push_back({name_of(id), number(item_med_get_hp(id)), number(item_med_get_bleed(id)), number(item_med_get_wound(id)),
            number(-item_med_get_radiation(id)), fmt::format("{:.1f}", item_med_get_duration(id) / frames_a_second),
            number(item_get_value(id))});
    return table({{"medicine", false}, {"health"}, {"bleeding"}, {"wounds"}, {"radiation"}, {"seconds"}, {"roubles"}}, rows);
}

std::string loadouts()
{
    std::vector<std::vector<std::string>> rows;
    for (const key id : gamedata("loadouts").ids) {
        const value loadout = gamedata("loadouts").records->get(id);
        double worth = 0, weight = 0;
        std::string weapon;
        for (std::size_t i = 0; i < loadout["items"].size(); ++i) {
            const key item(loadout["items"].at(i)["id"].text());
            // An entry without a stack counts as one. A stack of 30 worth 10 each adds 300 to the
            // worth, and the weight grows likewise.
            const double amount = loadout["items"].at(i)["stack"].number(1);
            worth += amount * item_get_value(item);
            weight += amount * item_get(item).basic.weight;
            // With several weapons in a loadout, the last one is named.
            if (item_fits_category(item, "weapon"))
                weapon = name_of(item);
        }
        rows.push_back({id.str(), weapon, number(loadout["starting_money"].number()), number(worth), number(weight)});
    }
    return table({{"loadout", false}, {"weapon", false}, {"money"}, {"things, roubles"}, {"kg"}}, rows);
}

}

int main(int count, char** words)
{
    // A missing file, an empty one and a wrong number of words all end the same way, with the
    // usage line and exit code 2, before anything is written.
    std::string page = count == 2 ? read_file(words[1]).value_or("") : "";
    if (page.empty()) {
        std::cerr << "balance PAGE.md\n";
        return 2;
    }
    set_log_echo(false);
    const std::string open_ground(30, '.');
    // Not named again, but it has to be built before the tables are made and stay in scope until
    // they are done.
    scene lane(concat(open_ground, "\n", open_ground, "\n.P\n", open_ground, "\n", open_ground));
    set_drawing(false);
    // The first of each pair is the name of the table's marks in the page, so a table renamed here
    // must be renamed there.
    constexpr std::pair<const char*, std::string (*)()> tables[] = {{"weapons", weapons}, {"kills", kills},
        {"ammunition", ammunition}, {"armour", armor}, {"medicine", medicine}, {"loadouts", loadouts}};
    // A table without marks is only reported: the others are still replaced, and the exit code
    // doesn't show it. All changes are made in memory and written in one go at the end, so an
    // error on the way leaves the file as it was.
    for (const auto& [name, make] : tables)
        if (!replace_between_marks(page, name, make()))
            std::cerr << "The page has no place for " << name << '\n';
    return write_file(words[1], page) ? 0 : 1;
}
