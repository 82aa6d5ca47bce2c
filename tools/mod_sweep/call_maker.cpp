/*
 * Writes calls of mod functions as script text and learns from the runner's verdict which
 * arguments a function takes. For one function, sweep() first guesses with make_up() until a few
 * argument lists have been accepted, then damages copies of those. Each call goes through
 * try_call(), which notes the texts, first arguments and new ids of accepted ones; later guesses,
 * also for other functions, draw on these. So the order in which functions are swept matters, and
 * the same seed gives the same calls only while the runner answers alike.
 */
#include "call_maker.h"

#include "core/text.h"

namespace {

// Ends the learning for a function that refuses whatever is guessed.
constexpr int most_guesses = 300;
constexpr std::size_t enough_accepted = 3, remembered = 8;
constexpr std::string_view fresh_id = "<fresh>";  // becomes another id in each call

// clang-format off
constexpr std::string_view known_texts =
    "makarov ak_74 ammo_9x18 bandage injector1 bread nail armor_bandit_1 backpack9 headset_lamp1 grenade_flash mod_scope_pu "
    "mod_laser_rosso mod_silencer_545x39_pbs mod_val_magazine_3 picture noise "
    "repair_weapon1_high roubles a9x18 barman bar wood_box bandit_rookie human Player Bandits igor_revenge equipment_1 english "
    "player enemy_rat mod_generic_solid create_event step_normal_event draw_normal_event cleanup_event weapon_fire npc_spawned "
    "item_acquired enter_hub s_solid snd_mp5 picture.png noise.ogg idle.script common scope magazine pistol forest no_item";

// Script expressions, put into a call as they stand; the words of known_texts get their quotes in
// the constructor.
constexpr std::string_view known_values[] = {
    "s_solid", "enemy_rat", "bandit_preset_rookie", "solid", "npc_parent", "player", "GetInstanceOfObject(\"player\")",
    "function (a) { a }", "[\"nail\", 1]", "[[\"nail\", 1]]", "[{item: \"nail\", quantity: 1}]", "[\"makarov\"]", "{a: 1}",
};

// What fits a parameter whose name begins so, parted by bars. The sweeper's init script provides the mod's own things.
constexpr std::pair<std::string_view, std::string_view> fitting_values[] = {
    {"function", "function (a) { a }"}, {"handler", "function (a) { a }"}, {"struct", "{a: 1}"}, {"array", R"([1, 2]|["enemy_rat"])"},
    {"sprite", R"("picture"|"s_solid"|s_solid)"}, {"image", R"("picture")"}, {"sound", R"("noise"|"snd_mp5")"},
    {"path", R"("picture.png"|"noise.ogg"|"idle.script")"}, {"csv", R"("idle.script")"},
    {"name", R"("picture"|"noise"|"item_acquired"|"npc_spawned"|<fresh>)"},
    {"event", R"("create_event"|"step_normal_event"|"draw_normal_event"|"cleanup_event"|"weapon_fire"|"bullet_spawn")"},
    {"type", R"(ScriptGet("type")()|"mod_generic_solid"|"pistol"|"scope"|"magazine"|DIALOGUE_TYPE_trade)"},
    {"other_type", R"(ScriptGet("type")())"}, {"system", R"(ScriptGet("system")())"}, {"emitter", R"(ScriptGet("emitter")())"},
    {"objective", R"(QuestObjectiveTypeCollect("nail", 1)|QuestObjectiveTypeKill(1, "Bandits"))"},
    {"object", "enemy_rat|bandit_preset_rookie|solid"}, {"item", R"("nail"|"makarov")"}, {"weapons", R"(["makarov", "ak_74"])"},
    {"weapon", R"("makarov")"}, {"source", R"("ak_74"|"bandit_rookie")"}, {"ammo", R"("ammo_9x18")"}, {"caliber", R"("a9x18")"},
    {"required_items", R"([["nail", 1]]|[{item: "nail", quantity: 1}])"}, {"output_item", R"(["bread", 1]|{item: "bread", quantity: 1})"},
    {"faction", R"("Bandits"|"Loners")"}, {"speaker", R"("bar")"}, {"trader", R"("barman")"}, {"quest", R"("igor_revenge")"},
    {"chest", R"("wood_box")"}, {"preset", R"("human")"}, {"rarity", R"("common")"}, {"position", R"("scope"|"magazine")"},
    {"rgb", "[1, 2, 3]"}, {"sizes", "[8, 8, 8, 8, 8, 8]"}, {"profile", R"("bandit")"}, {"training", R"("rookie")"},
    {"offsets", "do { let o = {x: 0, y: 0, linebreak_height: 20}; [o, o, o, o, o, o] }"},
    {"key", R"("a"|"b")"}, {"x", "player.x + 30|100"}, {"y", "player.y|100"},
};

// The 1 stands here twice and so is drawn twice as often as the others.
constexpr std::string_view ordinary_numbers[] = {"0", "1", "1", "2", "3", "10", "300", "true"};

// Each has to be a complete expression, or the whole call would fail to compile before the
// function sees it. The doubling loop makes a text of 4 * 2^12 = 16384 letters, and the two rings
// contain themselves.
constexpr std::string_view absurd_values[] = {
    "undefined", "NaN", "infinity", "-infinity", "Power(10, 300)", "-Power(10, 300)", "4294967296", "100000", "-1", "0", "0.001", "true",
    "\"\"", "\"nothing_of_the_sort\"", "\"../../gamedata_order.json\"", "\"/etc/hostname\"", "\"%s{0}\\n\\\"é\"",
    "do { let text = \"long\" let n = 0 while n < 12 { text += text n += 1 } text }",
    "[]", "{}", "[undefined, NaN, [], \"x\"]", "[[]]", "[{}]", "do { let ring = {} ring.me = ring; ring }", "do { let ring = [] ring[0] = ring; ring }",
    "function () { lost() }", "Min", "s_solid", "npc_parent", "ScriptGet(\"gone\")()", "GetInstanceOfObject(\"controller\")",
};
// clang-format on

std::string quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

std::vector<std::string> parameters_of(const mod_function& row)
{
    // Skips the name and its opening bracket, and cuts at the last closing one, so that a default
    // value may have brackets. From "f(a, b=1)" come "a" and "b=1": defaults stay attached, which
    // does no harm where only the beginning of a name is compared.
    const std::string_view list = row.signature.substr(row.name().size() + 1);
    return list.starts_with(')') ? std::vector<std::string>() : split(list.substr(0, list.rfind(')')), ", ");
}

bool makes_something(const mod_function& row)
{
    const auto has = [&](std::string_view word) { return row.name().find(word) != std::string_view::npos; };
    return has("Create") || has("Copy") || has("Load");
}

template <typename T> void remember(std::vector<T>& list, T item)
{
    // A ninth item pushes out the oldest.
    if (list.size() == remembered)
        list.erase(list.begin());
    list.push_back(std::move(item));
}

}

call_maker::call_maker(std::uint32_t seed) : dice_(seed), ids_(std::begin(known_values), std::end(known_values))
{
    for (const std::string_view text : split_words(known_texts))
        ids_.push_back(quoted(text));
}

std::string call_maker::plausible(std::string_view parameter)
{
    constexpr std::size_t own_choices = 12;
    // The first row that fits wins, so a longer name has to stand before its own beginning, as
    // "weapons" does before "weapon".
    const auto fitting = std::ranges::find_if(fitting_values, [&](const auto& row) { return parameter.starts_with(row.first); });
    if (fitting != std::end(fitting_values) && dice_.chance(85)) {
        const std::vector<std::string> choices = split(fitting->second, "|");
        return *dice_.pick(choices);
    }
    // Reached when no row fits, or in 15 of 100 cases although one does. From here 60 of 100 give
    // a number, 6 a new id (15 % of the other 40) and 34 something from ids_.
    if (dice_.chance(60))
        return std::string(*dice_.pick(ordinary_numbers));
    if (dice_.chance(15))
        return std::string(fresh_id);
    // New ids are added at the end, so the last 12 favour what calls have made. There are always
    // that many, since known_values alone has 13.
    const std::span<const std::string> choices = dice_.chance(30) ? std::span(ids_).last(own_choices) : std::span(ids_);
    return *dice_.pick(choices);
}

call_maker::argument_list call_maker::make_up(const mod_function& row)
{
    argument_list given;
    for (const std::string& parameter : parameters_of(row))
        given.push_back(plausible(parameter));
    // Without parameters there is no first argument to replace below.
    if (given.empty())
        return given;
    // A first parameter called id... always goes on to the choices below; another keeps its guess
    // in 60 of 100 cases.
    if (!parameters_of(row)[0].starts_with("id") && dice_.chance(60))
        return given;
    if (makes_something(row) && dice_.chance(50))
        given[0] = fresh_id;
    else if (dice_.chance(80))
        given[0] = *dice_.pick(!recent_.empty() && dice_.chance(40) ? recent_ : ids_);
    return given;
}

bool call_maker::try_call(const mod_function& row, const argument_list& given, const runner& run)
{
    const std::string id = quoted("swept_" + std::to_string(++fresh_ids_));
    // A copy, because the caller keeps the list with its placeholder: a repeated call then makes
    // another id instead of colliding with the first. Placeholders within one call all get the
    // same id.
    argument_list written = given;
    std::ranges::replace(written, std::string(fresh_id), id);
    const std::string call = std::string(row.name()) + "(" + join(written, ", ") + ")";
    if (!run(call))
        return false;

    // Only arguments that are texts themselves count, without their quotes; a text inside an array
    // isn't noted.
    for (const std::string& argument : written)
        if (argument.starts_with('"'))
            named_.insert(argument.substr(1, argument.size() - 2));
    if (!written.empty())
        remember(recent_, written[0]);
    // The lists differ only if a new id was put in. sweep() stores an accepted list after this
    // returns, so the first success still finds none stored and adds its id; once a list is
    // stored, no more are added and ids_ doesn't fill up with one function's makings.
    if (makes_something(row) && written != given && accepted_[row.name()].empty())
        ids_.push_back(id);
    return true;
}

std::vector<std::string> call_maker::never_accepted() const
{
    std::vector<std::string> names;
    for (const auto& [name, accepted] : accepted_)
        if (accepted.empty())
            names.emplace_back(name);
    return names;
}

void call_maker::sweep(const mod_function& row, int spoilt_calls, const runner& run)
{
    // This also makes the entry by which never_accepted() finds a function that refused
    // everything. The reference stays good while try_call() looks into the same map, as a std::map
    // doesn't move its entries. The key is a view, so the function's name has to outlive this
    // object.
    std::vector<argument_list>& accepted = accepted_[row.name()];
    try_call(row, {}, run);
    // Lists from an earlier sweep of the same function count too; with three of them no guessing
    // is left to do.
    for (int guess = 0; guess < most_guesses && accepted.size() < enough_accepted; ++guess)
        if (argument_list given = make_up(row); try_call(row, given, run))
            accepted.push_back(std::move(given));

    for (int call = 0; call < spoilt_calls; ++call) {
        // Starting from an accepted list and spoiling one place lets the call get past the tests
        // of the other arguments.
        argument_list given = accepted.empty() || dice_.chance(15) ? make_up(row) : *dice_.pick(accepted);
        // One argument too many; for an empty list this is the only way to spoil it.
        if (given.empty() || dice_.chance(3))
            given.emplace_back(*dice_.pick(absurd_values));
        else if (dice_.chance(10))
            given.resize(std::size_t(dice_.whole(0, std::ssize(given) - 1)));
        else
            *dice_.pick(given) = dice_.chance(80) ? std::string(*dice_.pick(absurd_values)) : plausible("");
        try_call(row, given, run);
    }
}
