/*
 * Turns the raw record of an item into the typed structs that the game reads. `compile_item` reads
 * "basic" first, because its category decides which parts are needed, and then `compile_part`
 * fills the optional parts one after another. The `read` overload of a part names its fields to a
 * `field_reader`, which picks a `convert` by the type of the field, and then brings odd values
 * into range. Gaps are gathered in one text for the log, while `complete` records whether the item
 * may be offered. The table "weapon_glance_stats" has to be loaded before, or the range types go
 * unchecked.
 */
#include "items/item_compiler.h"

#include "core/text.h"
#include "mods/mod_assets.h"
#include "world/gamedata.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

// The parts that an item of each category must have. Medicine and grenades only use the sound of their part "consumable", so
// the rest of that may be missing.
struct category_part {
    std::string_view category, part;
    // With false, neither a missing part nor gaps in its fields are reported, and the item still
    // counts as complete.
    bool whole = true;
};
// clang-format off
constexpr category_part category_parts[] = {
    {"ammo", "ammo"}, {"armor", "armor"}, {"backpack", "backpack"}, {"cassette", "cassette"}, {"consumable", "consumable"},
    {"container", "container"}, {"documents", "document"}, {"grenade", "consumable", false}, {"grenade", "grenade"},
    {"headset", "headset"}, {"injector", "injector"}, {"key", "key"}, {"medication", "consumable", false}, {"medication", "medicine"},
    {"repair_armor", "repair"}, {"repair_weapon", "repair"}, {"upgrade_base_kit", "base_upgrade"}, {"w_mod", "weapon_mod"},
    {"weapon", "weapon"},
};
// clang-format on

struct repair_label {
    std::string_view label;
    double condition_min, condition_max, condition_gain;
};
// clang-format off
constexpr repair_label repair_labels[] = {
    {"{weapon low}", 0, 60, 35},
    {"{weapon high}", 60, 100, 12},
    {"{armor low}", 0, 60, 30},
    {"{armor high}", 60, 100, 15},
};
// clang-format on

constexpr double standard_bullet_speed = 20;

// Limits for numbers that cost time by their size: a bullet for each pellet, a test against walls for each pixel walked.
constexpr int most_pellets = 100;
// A factor. Fields that hold percentages have to be converted before they are compared with it.
constexpr double fastest_pace = 10;                           // times the usual
constexpr double widest_blast = 1000, farthest_mount = 1000;  // px

// NaN has to be caught before the clamp, which would let it through because every comparison with
// it is false. Infinity needs no such test: it ends at the limit. With the usual limit 5e9 becomes
// 1e8, and -5e9 becomes -1e8.
double amount(const value& v, double otherwise = 0, double limit = largest_item_amount)
{
    const double number = v.number(otherwise);
    return std::isnan(number) ? otherwise : std::clamp(number, -limit, limit);
}

// The stand-in takes the place of a type that the glance table lacks.
key known_glance_type(key type, std::string_view stand_in)
{
    // An empty table can't tell a wrong type from a right one, so then every type is kept.
    const record& types = *gamedata("weapon_glance_stats").records;
    return types.has(type) || types.size() == 0 ? type : key(stand_in);
}

// Screens show or compare these values, so each of them has to be a text.
key as_text(const value& v) { return key(v.is_text() || v.is_number() ? to_text(v) : ""); }

// The present value of the field is passed as the default, so a value that can't be read leaves
// what item_parts.h has set.
void convert(const value& v, double& field) { field = amount(v, field); }
// The cast can't overflow, since `amount` stays within 1e8 and an int reaches about 2.1e9.
// Fractions are cut off: 2.9 becomes 2.
void convert(const value& v, int& field) { field = static_cast<int>(amount(v, field)); }
void convert(const value& v, bool& field) { field = v.boolean(field); }
// Unlike the numbers, this overwrites the default even when the value is neither text nor number;
// the field is then empty.
void convert(const value& v, key& field) { field = as_text(v); }
void convert(const value& v, value& field) { field = v; }
// Keeps both the name and the asset. Which of them counts is decided when the sound is converted
// to an asset_id.
void convert(const value& v, named_sound& field) { field = {item_id(v), v.asset()}; }
void convert(const value& v, std::optional<bool>& field) { field = v.boolean(); }
void convert(const value& v, std::optional<double>& field)  // a text leaves it empty
{
    if (v.is_number())
        field = amount(v);
}
// Appends to what the field holds, so it expects a fresh part. An element that can't be read stays
// in the list with the default of its type, which keeps the positions of the others.
template <typename T> void convert(const value& v, std::vector<T>& field)
{
    for (std::size_t i = 0; i < v.size(); ++i)
        convert(v.at(i), field.emplace_back());
}

// Reads the fields of one part, in calls that can be chained. The call operator notes a missing
// field if the part has to be whole, while `may` passes over it. It only refers to the part and to
// the text of gaps, so both must outlive it.
class field_reader {
public:
    field_reader(const value& part, bool whole, std::string& lacking) : part_(part), whole_(whole), lacking_(lacking) {}

    template <typename T> field_reader& operator()(std::string_view name, T& field)
    {
        // A missing field is left untouched. Its name goes into the list with a space before it,
        // and `compile_part` cuts off the first of these.
        if (const value* v = find(name))
            convert(*v, field);
        else if (whole_)
            lacking_ += " " + std::string(name);
        return *this;
    }
    template <typename T> field_reader& may(std::string_view name, T& field)
    {
        if (const value* v = find(name))
            convert(*v, field);
        return *this;
    }
    // The game's data name a sprite. Mods may also write the sprite itself.
    field_reader& operator()(std::string_view name, sprite_id& field, sprite_map map)
    {
        // Reading into a raw value first lets the plain overload note a gap. A sprite that is
        // missing or unknown then ends as "s_vuoto", so the default of the field is not kept here.
        value v;
        (*this)(name, v);
        field = v.is_asset() ? sprite_id(v.asset()) : mods_find_sprite(map, item_id(v));
        if (!field)
            field = sprite_by_name("s_vuoto");
        return *this;
    }

    // Only the game's own sprites are looked up by their name.
    field_reader& own_sprite(std::string_view name, sprite_id& field)
    {
        value v;
        (*this)(name, v);
        field = v.is_asset() ? sprite_id(v.asset()) : sprite_by_name(v.text());
        if (!field)
            field = sprite_by_name("s_vuoto");
        return *this;
    }

    // The raw value, for reads that depend on its type. It notes no gap, so a field that must be
    // there has to be read by the call operator as well.
    value get(std::string_view name) const { return part_[name]; }

private:
    // Null for a missing name and also for a part that is no record. So a needed part that is
    // absent can be read like any other and keeps its defaults.
    const value* find(std::string_view name) const
    {
        const record* const members = part_.as_record();
        return members ? members->find(key(name)) : nullptr;
    }

    const value& part_;
    bool whole_;
    std::string& lacking_;
};

// Reads a colour from six hexadecimal digits, or from the same as a number. They begin with red, which the
// colours of the engine end with.
colour read_colour(const value& v)
{
    // "FF8000" and the number 16744448 both give red 255, green 128 and blue 0. Negative numbers
    // are raised to 0 first, because their conversion to an unsigned type is undefined. Text
    // without hexadecimal digits at its start gives 0, which is black.
    const auto front_red = v.is_text() ? std::strtoul(std::string(v.text()).c_str(), nullptr, 16)
                                       : static_cast<unsigned long>(std::max(amount(v), 0.0));
    return rgb(front_red >> 16 & 255, front_red >> 8 & 255, front_red & 255);
}

// Visits nothing if the value is no record, so callers need not test for a missing field.
template <typename Visit> void each_member(const value& v, Visit visit)
{
    if (const record* members = v.as_record())
        for (const record::member& member : members->members())
            visit(member.name, member.content);
}

void read(field_reader& in, basic_part& p)
{
    in("category", p.category)("name", p.name)("description", p.description)("value", p.value)("weight", p.weight)(
        "stack_max", p.stack_max)("scrap", p.scrap)("quest_item", p.quest_item);
    in.may("can_be_sold", p.can_be_sold);
    // Data with 0 or less would describe a stack that can't hold even one unit.
    p.stack_max = std::max(p.stack_max, 1);
}

void read(field_reader& in, ammo_part& p)
{
    in("caliber", p.caliber)("damage", p.damage)("pen", p.pen)("acc", p.acc)("recoil", p.recoil)("dur", p.dur)(
        "number", p.number)("eff_range", p.eff_range)("shell", p.shell);
    p.number = std::min(p.number, most_pellets);
    // The word may also stand in the data itself. It comes out unchanged, whether or not the table
    // has an entry for it.
    p.eff_range = known_glance_type(p.eff_range, "{use_weapon}");
}

void read(field_reader& in, armor_part& p)
{
    in("class", p.armor_class)("pierce", p.pierce)("anomaly", p.anomaly)("radiation", p.radiation)("dur_damage", p.dur_damage);
    in.may("firearm", p.firearm);  // the armour of mods has none
    in("s_idle", p.s_idle, sprite_map::armor)("s_run", p.s_run, sprite_map::armor)("s_dead", p.s_dead, sprite_map::armor);
}

void read(field_reader& in, backpack_part& p)
{
    in("weight", p.weight)("ergonomic", p.ergonomic)("movement_speed", p.movement_speed);
    // A percentage on top of the usual pace: -100 is a standstill, and 100 * (10 - 1) = 900 is ten
    // times the usual.
    p.movement_speed = std::clamp(p.movement_speed, -100.0, 100 * (fastest_pace - 1));
    in.may("tier", p.tier);
    in("sprite_game", p.sprite_game, sprite_map::backpack);
}

void read(field_reader& in, base_upgrade_part& p) { in("id", p.id)("lvl_req", p.lvl_req); }
void read(field_reader& in, cassette_part& p) { in("radio_track_id", p.radio_track_id); }
void read(field_reader& in, container_part& p) { in("item_id", p.item_id); }
void read(field_reader& in, document_part& p) { in("reputation", p.reputation); }
void read(field_reader& in, key_part& p) { in("single_use", p.single_use); }

void read(field_reader& in, consumable_part& p)
{
    in("energy", p.energy)("thirst", p.thirst)("fatigue", p.fatigue)("radiation", p.radiation)("sound", p.sound);
    in("animation", p.animation, sprite_map::consumable_animation);
    in.may("consume_function", p.consume_function);
}

void read(field_reader& in, grenade_part& p)
{
    in.own_sprite("animation", p.animation);
    in("throw_min", p.throw_min)("throw_max", p.throw_max)("throw_type", p.throw_type)("fuse_time", p.fuse_time)(
        "detonation_type", p.detonation_type)("detonation_duration", p.detonation_duration)("damage_max", p.damage_max)(
        "damage_min", p.damage_min)("radius_max_damage", p.radius_max_damage)("radius_min_damage", p.radius_min_damage);
    // Keeps the greatest throw above zero, whatever the data say.
    p.throw_max = std::max(p.throw_max, 1.0);
    // Both radii are cut to 1000 px, so a radius of 5000 counts as 1000.
    p.radius_max_damage = std::min(p.radius_max_damage, widest_blast);
    p.radius_min_damage = std::min(p.radius_min_damage, widest_blast);
}

void read(field_reader& in, headset_part& p)
{
    in("type", p.type)("red", p.red)("green", p.green)("blue", p.blue)("brightness", p.brightness)("contrast", p.contrast)(
        "gamma", p.gamma)("grain", p.grain);
    in.may("light_id", p.light_id);
}

void read(field_reader& in, injector_part& p)
{
    in("duration", p.duration)("max_hp", p.max_hp)("stamina_max", p.stamina_max)("rad_def", p.rad_def)(
        "bleed_immune", p.bleed_immune)("max_weight", p.max_weight)("hunger", p.hunger)("thirst", p.thirst)(
        "hp_regen", p.hp_regen)("stamina_regen", p.stamina_regen)("rad_regen", p.rad_regen)("hunger_regen", p.hunger_regen)(
        "thirst_regen", p.thirst_regen)("bleed_rec", p.bleed_rec);
    // Replaces what the chain above has stored: here the truth of the raw value counts, whatever
    // its type. The field stays in the chain so that a gap is noted.
    p.bleed_immune = in.get("bleed_immune").truthy();
}

void read(field_reader& in, medicine_part& p)
{
    in("hp", p.hp)("radiation", p.radiation)("wound", p.wound)("bleed", p.bleed)("duration", p.duration)("can_move", p.can_move)(
        "speed_multiplier", p.speed_multiplier);
    in.own_sprite("animation", p.animation);
    // A factor, not a percentage as for backpacks, so it is compared with the pace as it stands.
    p.speed_multiplier = std::clamp(p.speed_multiplier, 0.0, fastest_pace);
}

void read(field_reader& in, repair_part& p)
{
    // Reads one condition, which is a number or a label. The number is read first; if the raw
    // value is one of the labels, the column that `standard` points to replaces it. So "{weapon
    // high}" gives 60 as condition_min, 100 as condition_max and 12 as condition_gain. The three
    // fields are looked up separately and may bear different labels.
    const auto read_condition = [&](std::string_view name, double& field, double repair_label::*standard) {
        in(name, field);
        const value label = in.get(name);
        for (const repair_label& each : repair_labels)
            if (label.text() == each.label)
                field = each.*standard;
    };
    read_condition("condition_min", p.condition_min, &repair_label::condition_min);
    read_condition("condition_max", p.condition_max, &repair_label::condition_max);
    read_condition("condition_gain", p.condition_gain, &repair_label::condition_gain);
    in.may("caliber", p.caliber).may("armor_class", p.armor_class);
}

void read(field_reader& in, weapon_part& p)
{
    in("type", p.type)("type_effective_range", p.type_effective_range)("type_effective_range_recoil",
        p.type_effective_range_recoil)("caliber", p.caliber)("ammo", p.ammo)("damage", p.damage)("ergo", p.ergo)(
        "precisione", p.precisione)("recoil", p.recoil)("rate_of_fire", p.rate_of_fire)("reload_time", p.reload_time)(
        "reload_type", p.reload_type)("fire_mode", p.fire_mode)("magazine", p.magazine)("moddable", p.moddable)(
        "bullet_obj", p.bullet_obj)("bullet_speed", p.bullet_speed)("sound", p.sound)("sound_mag_in", p.sound_mag_in)(
        "sound_mag_out", p.sound_mag_out)("sound_cocking", p.sound_cocking)("damage_glance_flat", p.damage_glance_flat)(
        "default_extend_view", p.default_extend_view)("mult_eff_range_aiming", p.mult_eff_range_aiming)(
        "recover_from_mouse_movement", p.recover_from_mouse_movement)("scope_glance_flat_amount", p.scope_glance_flat_amount);
    // The word is no number, so it is replaced after the chain has read the field.
    if (in.get("bullet_speed").text() == "{standard}")
        p.bullet_speed = standard_bullet_speed;
    // `as_text` accepts numbers too, so a number in the data would pass for the id of an item
    // here, and for a calibre below. Only a text counts as either. `compile_item` makes the same
    // test and marks such a weapon as incomplete.
    if (!in.get("ammo").is_text())
        p.ammo = no_item;
    if (!in.get("caliber").is_text())
        p.caliber = {};
    // Covers a missing field as well as one that is neither text nor number.
    if (!p.bullet_obj)
        p.bullet_obj = key("bullet_regular");
    p.type_effective_range = known_glance_type(p.type_effective_range, "rifle");
    p.type_effective_range_recoil = known_glance_type(p.type_effective_range_recoil, "rifle");
    p.rate_of_fire = std::max(p.rate_of_fire, 1.0);
    // Each member is a mount, named by its position. One without a default attachment gets
    // `no_item`, and its offsets are kept within 1000 px on either side. The list grows from empty
    // at each compilation, because `compile_part` makes a new part; otherwise `item_set` would
    // double the mounts.
    each_member(in.get("mods"), [&](key position, const value& mount) {
        const item_id default_id = mount["default_id"];
        p.mods.push_back({position, default_id ? default_id : no_item, mount["needed"].truthy(),
            amount(mount["x"], 0, farthest_mount), amount(mount["y"], 0, farthest_mount)});
    });
}

void read(field_reader& in, weapon_mod_part& p)
{
    in("type", p.type)("position", p.position)("weapon_all", p.weapon_all)("acc", p.acc)("damage", p.damage)("ergo", p.ergo)(
        "recoil", p.recoil)("reload_speed", p.reload_speed)("magazine_size", p.magazine_size)("value", p.value)(
        "scope_optic", p.scope_optic)("scope_image", p.scope_image, sprite_map::weapon_scopes)(
        "scope_extend_view", p.scope_extend_view)("scope_glance_mouse_dis_mult", p.scope_glance_mouse_dis_mult)(
        "scope_mult_eff_range", p.scope_mult_eff_range)("silencer_sound", p.silencer_sound);
    // Neither a negative size nor one above what a weapon may hold gets through.
    p.magazine_size = std::clamp(p.magazine_size, 0, most_in_weapon);
    // While the player looks through an optic, everything but its picture is black, so an optic needs one.
    if (const sprite_id usual = sprite_by_name("s_scope_pu");
        p.scope_optic && usual && p.scope_image == sprite_by_name("s_vuoto"))
        p.scope_image = usual;
    // An attachment for all weapons gets this one entry as its list. Its "weapon_id" is not read
    // then, so its absence is not reported.
    if (p.weapon_all)
        p.weapon_id = {key("all weapons")};
    else
        in("weapon_id", p.weapon_id);
    each_member(in.get("handguard"), [&](key position, const value& point) {
        p.handguard.push_back({position, amount(point["x"], 0, farthest_mount), amount(point["y"], 0, farthest_mount)});
    });
}

void read(field_reader& in, laser_part& p)
{
    // Read through `get`, so a missing colour is not noted; it counts as 0, which is black.
    p.color = read_colour(in.get("color"));
    in("sprite", p.sprite, sprite_map::ingame);
}

void read(field_reader& in, torch_part& p)
{
    p.color = read_colour(in.get("color"));
    in("scale", p.scale)("sprite", p.sprite, sprite_map::ingame)("alpha_togliere", p.alpha_togliere)(
        "alpha_mettere", p.alpha_mettere);
}

// Returns the row for which an item needs that part, or null. A laser or a torch also needs a
// part that is named after its type.
const category_part* needed_part(const item_definition& item, std::string_view name)
{
    // Only its `whole` matters to the caller. The empty names match nothing, as this row is not in
    // the table that is searched.
    static constexpr category_part beside_attachment{"w_mod", ""};
    // Needs `item.basic` of this compilation, so "basic" has to be read before any part.
    for (const category_part& each : category_parts)
        if (each.part == name && item.basic.category == each.category)
            return &each;
    // If the "type" of the weapon_mod is "laser", a question for the part "laser" ends here. The
    // type is taken from the raw record, so it doesn't matter whether the weapon_mod part has been
    // compiled yet.
    return item.data->get("weapon_mod")["type"].text() == name ? &beside_attachment : nullptr;
}

// A part that is present is always read, needed or not. One that is absent and not needed stays
// empty. One that is absent but needed is created with its defaults, so that getters find it and
// don't stop the game.
template <typename Part> void compile_part(item_definition& item, std::optional<Part>& part, std::string& lacking)
{
    // On a second compilation the record may have lost the part, and the old one must not survive.
    part.reset();
    const value data = item.data->get(Part::part_name);
    const category_part* const needed = needed_part(item, Part::part_name);
    if (!data.is_record() && !needed)
        return;
    std::string lacking_here;
    // Fields are only reported for a part that is there. If the whole part is missing, its name
    // says enough.
    field_reader in(data, data.is_record() && needed && needed->whole, lacking_here);
    read(in, part.emplace());
    // `needed` can't be null here: without a record and without a need the function has already
    // returned.
    if (!data.is_record() && needed->whole) {
        item.complete = false;
        lacking += std::string(" .") + Part::part_name;
    } else if (!lacking_here.empty()) {
        // Gives, for instance, " .ammo (pen dur)". Gaps in the fields are only reported; they
        // don't make the item incomplete.
        lacking += std::string(" .") + Part::part_name + " (" + lacking_here.substr(1) + ")";
    }
}

// A sprite that a mod registered for the item comes first, then the one from the record, given as
// an asset or as a name of the game's own. "s_item_undefined" stands for what can't be found.
sprite_id picture(sprite_map map, key item, const value& name)
{
    if (const sprite_id of_item = mods_find_sprite(map, item))
        return of_item;
    const sprite_id own = name.is_asset() ? sprite_id(name.asset()) : sprite_by_name(name.text());
    return own ? own : sprite_by_name("s_item_undefined");
}

}

// May run again on the same item, so each result is set afresh. The caller must have set `id` and
// `data`, since the parts are read from the record and the sprites are looked up by the id.
std::string compile_item(item_definition& item)
{
    std::string lacking;
    const value basic = item.data->get("basic");
    // The starting value. The steps after it can only turn it to false, never back to true.
    item.complete = basic.is_record();
    item.basic = {};
    field_reader in(basic, true, lacking);
    read(in, item.basic);
    // Runs through the tuple from first to last, so the gaps are listed in the order of its types.
    std::apply([&](auto&... part) { (compile_part(item, part, lacking), ...); }, item.parts);
    // No table may offer a weapon that can't be loaded, or ammunition that fits none.
    if (const value weapon = item.data->get("weapon"); item.basic.category == "weapon")
        item.complete &= weapon["ammo"].is_text() && weapon["caliber"].is_text();
    // Asks the raw record, because in the compiled part a number has already become a text.
    if (item.basic.category == "ammo")
        item.complete &= item.data->get("ammo")["caliber"].is_text();
    item.sprite_ingame = picture(sprite_map::ingame, item.id, basic["sprite_ingame"]);
    item.sprite_inv = picture(sprite_map::inventory, item.id, basic["sprite_inv"]);
    return lacking;
}
