// Every gun skill, passive, perk, skill and module, played once without and once with it.

#include "probes.h"
#include "progression/gun_skills.h"
#include "progression/perks.h"
#include "progression/skills.h"
#include "training.h"

using namespace probe;

namespace {

using gift = std::function<void()>;

// Puts off the placing until play calls the returned gift, because the table is built before the
// test's lane exists. The default type is rifle since many probes arm an akm, which counts as one.
// Rows measured with another gun name its type instead, and the row "only for its type" places the
// skill on dmr to show that the akm then gains nothing.
gift placed(const char* skill, const char* weapon_type = "rifle")
{
    // Copies the two pointers and not the text behind them, so the arguments must outlive the
    // gift. The string literals in the table do. The key for the weapon type is made only when the
    // gift runs.
    return [=] { skill_place(skill, key(weapon_type)); };
}
// Whatever the mastery of rifles offers of them.
gift chosen_for_rifles(std::initializer_list<const char*> skills)
{
    // The list is copied into a vector because the array behind an initializer_list dies with the
    // expression that made it, while the gift runs much later. Each skill is placed only if the
    // rifle mastery offers it, so the row "both add up" also checks the offer: with both placed
    // the victim's pace is 0.7 * 0.7 = 0.49 of normal, with one it would stop at 0.7, and with
    // none it would not change. The last two cases fail the row.
    return [chosen = std::vector(skills)] {
        for (const char* skill : chosen)
            if (std::ranges::count(get_abilities(key("mastery_rifle"), 8), key(skill)) > 0)
                skill_place(skill, key("rifle"));
    };
}
// Raises the mastery of one weapon type and places no skill, so these rows measure what the rank
// gives by itself. A probe has to hold a gun of the same type to see it. The row "another's
// mastery" raises sniper, measures an akm and expects no change.
gift mastered(const char* weapon_type)
{
    return [=] { reach_mastery_rank(weapon_type, 9); };
}
// Grants the perk by its id. One perk may appear in several rows with different probes, as
// nightowl does for darkness, the player's own glow and the goggles, so each side of its effect is
// checked apart.
gift perk(const char* id)
{
    return [=] { skill_hunter_grant(key(id)); };
}
// Level 0 already counts as having the skill: the rows for jogger, loot_goblin and chef give level
// 0 and still expect a difference from the play without it. The level is a double, so a row can
// also give a part of a level, as fitness does with 3.9.
gift learnt(legacy_skill skill, double level)
{
    return [=] { skill_set_level(skill, level); };
}
// Unlike learnt, a level of 0 here means that the module is not built, and the row "gym, not yet
// built" expects the carry limit to stay as it was. Rows that give different levels of one module
// may expect different sizes of effect, as the kitchen does with 1 and 2.
gift built(base_component module, int level)
{
    return [=] { build_module(module, level); };
}

using outcome = std::function<bool(double without, double with)>;

// Compares the ratio of the two plays with a factor, which suits effects given in percent. A
// factor of 0 asks that the measure all but vanishes, as with harm by the player's own grenade.
outcome times(double factor)
{
    // A baseline of zero fails the row, since no ratio can be taken from it. Approx adds its
    // default scale of 1 to the larger magnitude, so the tolerance is wider than 1.5% of the
    // factor: for 1.25 it is about 0.015 * (1 + 1.25) = 0.034. For a factor of 0 it leaves room
    // for about 0.015 of the baseline.
    return [=](double without, double with) { return without != 0 && with / without == doctest::Approx(factor).epsilon(0.015); };
}
// Compares the difference of the two plays with a signed amount, so a loss is written as a
// negative number. It also works from a baseline of zero, where times cannot, as when a chest
// behind a wall goes from unseen to seen.
outcome plus(double amount)
{
    // Scale 0 makes the tolerance purely relative, 2% of the larger magnitude: plus(8) accepts
    // roughly 7.84 to 8.16. The default scale of 1 would allow about 0.02 more, and then a change
    // of nothing would pass for amounts as small as -0.0033. For the same reason plus(0) can never
    // hold, so rows that expect no change use stays.
    return [=](double without, double with) { return with - without == doctest::Approx(amount).scale(0).epsilon(0.02); };
}
// Used where only the direction is fixed. The comparison is strict, so a skill without any effect
// fails the row.
const outcome rises = [](double without, double with) { return with > without; };
const outcome falls = [](double without, double with) { return with < without; };
// Exact equality of doubles, so the probe has to give the very same number in two separate plays.
// A measure with chance or rounding noise in it has to be rounded first, as untold_health does
// with nearest_whole.
const outcome stays = [](double without, double with) { return with == without; };

// One row of the table: a gift, the probe that should feel it, and the relation expected between
// the two results. Several rows may share a probe and then share its baseline too.
struct effect {
    // Printed when the row fails, so it should tell apart rows that use the same probe or the same
    // gift.
    const char* what;
    // Called with no arguments and returns nothing, so it can act only on the state of the game,
    // which the probe then reads.
    gift give;
    // A plain function pointer and not a std::function, because its address is the key under which
    // the baseline is kept. Lambdas fit here only without captures, and two lambdas with the same
    // text are still two functions, each with a baseline of its own.
    double (*measure)(lane&);
    outcome expected;
};

// The member is a template argument and not a parameter, so each one gives a separate function
// with the signature and the address that a row needs. It reads at once and relies on the two
// frames that play has already stepped.
template <auto Member> double of_player(lane& in) { return in.self().*Member; }

// Like of_player, but puts an akm into the player's hands first, for members that depend on the
// gun held.
template <auto Member> double with_rifle(lane& in)
{
    take(in, "akm");
    return in.self().*Member;
}

using skill = legacy_skill;
using enum base_component;

// clang-format off
const effect effects[] = {
    {"run and gun",         placed("run_and_gun"),         run_while_aiming,         times(1.6)},
    {"fast hands",          placed("fast_hands"),          switch_frames,            falls},
    {"fast focus",          placed("fast_focus"),          [](lane& in) { return sway_left(in, "akm"); }, plus(-440)},
    {"phantom bullets",     placed("phantom_bullets"),     [](lane& in) { return shots_of_a_magazine(in, "akm"); }, rises},
    {"from a quick gun",    placed("phantom_bullets", "smg"), [](lane& in) { return shots_of_a_magazine(in, "vector"); }, rises},
    {"eye to the glass",    placed("reload_artist_scopes", "sniper"),         aims_while_reloading,  plus(1)},
    {"two at once",         placed("reload_artist_double_barrel", "shotgun"), double_barrel_frames,  falls},
    {"speed reload",        placed("reload_artist_speed_reload"),             hurried_reload_frames, falls},
    {"empowered backup",    placed("empowered_backup"),    damage_after_switch,      times(1.25)},
    {"first bullet",        placed("first_bullet"),        damage,                   times(1.35)},
    {"only the first",      placed("first_bullet"),        damage_in_a_burst,        stays},
    {"only for its type",   placed("first_bullet", "dmr"), damage,                   stays},
    {"suppressive fire",    placed("suppressive_fire"),    damage_in_a_burst,        times(1.2)},
    {"killer reload",       placed("killer_reload"),       reload_frames_after_kill, falls},
    {"steady sniper",       placed("steady_sniper", "sniper"),        scope_lag_after_hit,  falls},
    {"marksman awareness",  placed("marksman_awareness", "sniper"),   frames_to_open_scope, times(0)},
    {"crosshair myopia",    placed("crosshair_myopia"),               angle_of_careless_aim, rises},
    {"close quarters",      placed("close_quarters_training", "dmr"), shortest_range,       times(0.5)},
    {"shotgun master",      placed("shotgun_master", "shotgun"),      slug_range,           rises},
    {"improvised sniper",   placed("improvised_sniper"),   range_after_watching,     rises},
    {"emergency sprint",    placed("emergency_sprint"),    walk_after_switch,        times(1.25)},
    {"rolling start",       placed("rolling_start"),       walk_after_rest,          times(1.25)},
    {"impaler shot 1",      placed("impaler_shot_1"),      pace_of_victim,           times(0.7)},
    {"impaler shot 2",      placed("impaler_shot_2"),      pace_of_victim,           times(0.7)},
    {"both add up",         chosen_for_rifles({"impaler_shot_1", "impaler_shot_2"}), pace_of_victim, times(0.49)},
    {"prolonged vision",    placed("prolonged_vision"),    frames_seen_after_hit,    plus(120)},
    {"flank master",        placed("flank_master"),        damage_to_unaware,        times(1.3)},
    {"vital shooting",      placed("vital_shooting"),      damage_through_armour,    rises},
    {"armor no problem",    placed("armor_no_problem"),    damage_through_armour,    rises},
    {"point blank",         placed("point_blank"),         damage_through_armour,    rises},
    {"penetrating shot",    placed("penetrating_shot"),    damage_behind_a_kill,     rises},

    {"mastery: recoil",     mastered("rifle"),   with_rifle<&player::now_recoil>,    times(0.75)},
    {"mastery: accuracy",   mastered("rifle"),   with_rifle<&player::now_precision>, times(1.12)},
    {"mastery: reload",     mastered("rifle"),   reload_frames,                      falls},
    {"mastery: ergonomics", mastered("pistol"),  [](lane& in) { take(in, "makarov"); return in.self().now_ergo; }, times(1.15)},
    {"mastery: recovery",   mastered("smg"),     [](lane& in) { return sway_left(in, "mp5"); }, falls},
    {"mastery: near range", mastered("dmr"),     shortest_range,                     times(0.7)},
    {"mastery: far range",  mastered("shotgun"), slug_range,                         rises},
    {"mastery: scoped",     mastered("sniper"),  scoped_damage,                      times(1.15)},
    {"mastery: drag",       mastered("sniper"),  scope_lag,                          falls},
    {"mastery: opening",    mastered("sniper"),  frames_to_open_scope,               falls},
    {"another's mastery",   mastered("sniper"),  with_rifle<&player::now_recoil>,    stays},

    {"mule",                perk("mule"),             carry_limit,             plus(8)},
    {"mule, overloaded",    perk("mule"),             walk_overloaded,         rises},
    {"big hands",           perk("bighands"),         carry_limit,             plus(12)},
    {"big-boned",           perk("bigboned"),         armour_weight,           times(0.67)},
    {"eye for value",       perk("eyeforvalue"),      price_of_rifle,          times(1.15)},
    {"favour from traders", perk("favorfromtraders"), trader_goods,            rises},
    {"scrap lord",          perk("scraplord"),        scrap_of_rifle,          times(1.25)},
    {"loot goblin",         perk("lootgoblin"),       search_frames,           falls},
    {"sticky fingers",      perk("stickyfinger"),     [](lane& in) { return loot_of_many(in, "roubles"); }, rises},
    {"x-ray view",          perk("xrayview"),         chest_behind_wall,       plus(1)},
    {"doe-eyed",            perk("doeeyed"),          view_angle,              plus(25)},
    {"doe-eyed, ahead",     perk("doeeyed"),          view_ahead,              stays},
    {"night owl",           perk("nightowl"),         darkness,                times(0.67)},
    {"night owl, nearby",   perk("nightowl"),         own_glow,                times(1.3)},
    {"night owl, goggles",  perk("nightowl"),         night_vision_glow,       times(1.25)},
    {"stalker",             perk("stalker"),          anomaly_harm,            times(0.67)},
    {"gear lover, guns",    perk("gearlover"),        wear_by_a_shot,          times(0.67)},
    {"gear lover, armour",  perk("gearlover"),        armour_wear,             times(0.67)},
    {"no jam: chance",      perk("nojamthanks"),      [](lane&) { return weapon_jam_chance(20); }, times(0.5)},
    {"no jam: afterwards",  perk("nojamthanks"),      frames_safe_after_jam<input_action::fix_jam>, plus(1200)},
    {"no jam: reloaded",    perk("nojamthanks"),      frames_safe_after_jam<input_action::reload>,  plus(1200)},
    {"immortal",            perk("immortal"),         health_after_fatal_shot, plus(30)},
    {"adrenaline rush",     perk("adrenalinerush"),   walk_nearly_dead,        times(1.25)},
    {"field medic",         perk("fieldmedic"),       medicine_frames,         times(1 / 1.5)},
    {"field medic, told",   perk("fieldmedic"),       untold_medicine_frames,  stays},
    {"nudist, light",       perk("nudist"),           walk,                    rises},
    {"nudist, heavy",       perk("nudist"),           stamina_spent_in_armour, falls},
    {"marathon runner",     perk("marathonrunner"),   walk,                    times(1.12)},
    {"jogger",              perk("jogger"),           stamina_spent,           falls},
    {"grenades: reach",     perk("grenadeexpert"),    blast_beyond_its_reach,  rises},
    {"grenades: thrower",   perk("grenadeexpert"),    harm_by_own_grenade,     times(0)},
    {"grenades: flash",     perk("grenadeexpert"),    blinded,                 times(0)},
    {"bite immune",         perk("biteimmune"),       bitten_and_walk,         times(2)},

    {"Fitness",             learnt(skill::fitness, 3.9),    of_player<&player::stamina_max_total>, plus(6)},
    {"Jogger",              learnt(skill::jogger, 0),       stamina_spent,      falls},
    {"Mule",                learnt(skill::mule, 10),        carry_limit,        plus(11)},
    {"Sprinter, pace",      learnt(skill::sprinter, 10),    run,                times(1.15)},
    {"Sprinter, breath",    learnt(skill::sprinter, 10),    stamina_spent,      falls},
    {"Style",               learnt(skill::style, 10),       search_frames,      falls},
    {"Loot Goblin, walls",  learnt(skill::loot_goblin, 0),  chest_behind_wall,  plus(1)},
    {"Loot Goblin, loot",   learnt(skill::loot_goblin, 10), [](lane& in) { return loot_of_many(in, no_item); }, rises},
    {"Stealth, damage",     learnt(skill::stealth, 10),     damage_to_unaware,  times(1.3)},
    {"Stealth, detection",  learnt(skill::stealth, 10),     [](lane& in) -> double { return bystander(in).alert_player_max; }, times(2.5)},
    {"Scout",               learnt(skill::scout, 10),       frames_seen_in_passing, plus(14)},
    {"Charisma",            learnt(skill::charisma, 10),    price_of_rifle,     times(1.1)},
    {"Charm",               learnt(skill::charm, 10),       [](lane&) { return trader_full_shared_money(); }, times(2.1)},
    {"Storage",             learnt(skill::storage, 10),     trader_goods,       rises},
    {"Field medic",         learnt(skill::field_medic, 5),  medicine_frames,    times(1 / 1.7)},
    {"Field medic, told",   learnt(skill::field_medic, 5),  untold_health,      stays},
    {"Cooking",             learnt(skill::cooking, 5),      energy_of_own_meal, times(1.15)},
    {"Chef",                learnt(skill::chef, 0),         energy_of_own_meal, times(1.3)},
    {"Chef, told",          learnt(skill::chef, 0),         untold_energy_of_own_meal, stays},
    {"Nutritionist",        learnt(skill::nutritionist, 5), of_player<&player::hp_max>, plus(20)},

    {"infirmary, health",   built(med_station, 3),    of_player<&player::hp_max>,                  plus(10)},
    {"infirmary, healing",  built(med_station, 3),    change_of<&player::hp, 50>,                  plus(5 / 60.0)},
    {"infirmary, dose",     built(med_station, 3),    change_of<&player::radiation_accumulata, 1>, plus(-0.0033)},
    {"infirmary, bleeding", built(med_station, 3),    bleeding_hits,                               falls},
    {"kitchen, hunger",     built(kitchen, 2),        change_of<&player::energy, 80>,              times(0.7)},
    {"kitchen, thirst",     built(kitchen, 1),        change_of<&player::thirst, 80>,              times(0.85)},
    {"kitchen, starving",   built(kitchen, 2),        carry_limit_starving,                        plus(5)},
    {"recycling",           built(recycling, 2),      scrap_of_rifle,                              times(1.4)},
    {"gym, load",           built(gym, 2),            carry_limit,                                 plus(6)},
    {"gym, stamina",        built(gym, 1),            of_player<&player::stamina_max_total>,       plus(10)},
    {"gym, fatigue",        built(gym, 2),            fatigue_of_walking,                          falls},
    {"gym, not yet built",  built(gym, 0),            carry_limit,                                 stays},
    {"shooting range",      built(shooting_range, 2), damage_to_unaware,                           times(1.1)},
    {"forge",               built(forge, 2),          [](lane&) { return output_of("chest_material_2"); }, plus(20)},
    {"forge, in the field", built(forge, 3),          [](lane&) -> double { return scrapping_is_possible_here(); }, plus(1)},
    {"scavenger",           built(scavenger, 2),      [](lane&) { return output_of("chest_scav"); },   plus(50)},
    {"garden",              built(garden, 2),         [](lane&) { return output_of("chest_garden"); }, plus(12)},
    {"ammunition press",    built(ammo, 4),           [](lane&) { return output_of("chest_ammo"); },   plus(15)},
};
// clang-format on

double play(lane& in, const gift& give, double (*measure)(lane&))
{
    // Probes end with their input still held: raise_scope and run_while_aiming leave the right
    // button down, stamina_spent leaves shift down, and bursts never let go of the trigger.
    // Releasing here keeps one row from running or aiming in the next.
    feed_key(keys::shift, false);
    feed_button(buttons::left, false);
    feed_button(buttons::right, false);
    // The order matters. The fresh start has to clear what the row before was given, and the gift
    // has to come after it or it would be cleared as well. Both plays go through the same steps,
    // so the gift is the only difference between them.
    in.begin_anew();
    in.get_ready();
    give();
    // Two frames pass so that figures worked out frame by frame can follow the gift. The baseline
    // play steps them too, which keeps the timing of both equal.
    in.step(2);
    return measure(in);
}

}

// Plays each row once with its gift and compares that with a baseline taken from the same probe
// under an empty gift.
TEST_CASE("whatever the player has earned makes a difference in play")
{
    lane in;
    // Baselines by probe. The five rows that measure carry_limit, for example, need one play
    // without and five with, not ten.
    std::map<double (*)(lane&), double> unskilled;
    for (const effect& e : effects) {
        // Asks whether the entry exists and not whether it is zero, because zero is a proper
        // baseline, as for a chest that cannot be seen through a wall.
        if (!unskilled.contains(e.measure))
            unskilled[e.measure] = play(
                in, [] {}, e.measure);
        const double without = unskilled[e.measure], with = play(in, e.give, e.measure);
        // CHECK lets the loop go on after a failure, so one run reports every row that is off,
        // together with both numbers.
        CHECK_MESSAGE(e.expected(without, with), std::string(e.what), ": ", without, " without, ", with, " with");
    }
}
