#pragma once
// When the store's achievements are earned and its statistics grow. The game keeps nothing of either: that is the store's
// business. Each function below unlocks its achievement if it is still locked and its condition, where it has one, holds.

#include <string_view>

void steam_stat_increment(std::string_view name);  // by 1

// Without a store the player is shown its name instead, once in a run. alias_map.csv leads from the id to the text.
void steam_set_achievement_flagged(std::string_view id);

// In every frame of a played room. Every 181st call looks at what builds up over time.
void achievement_step();

// These have no condition: the caller knows the moment.
void welcometomorvast_achievement();  // dying
void blacksmith_achievement();        // crafting
void pirateradio_achievement();       // switching the radio on
void deaddrop_achievement();          // opening the phantom stash
void onemanstrash_achievement();      // being greeted by the junk trader
void hoardersparadise_achievement();  // having 1000 units in one container
void unlocknpp_achievement();         // entering the power plant
void shadowofzazuz_achievement();     // the secret ending
void aliensexist_achievement();       // registered with the stores, but nothing earns it

// Nor have these, for the kills that kills.cpp lists.
void lostinthewoods_achievement();
void canispeaktothemanager_achievement();
void campereliminated_achievement();
void abigwin_achievement();
void waycleared_achievement();
void madedevilcry_achievement();
void expandyourhorizons_achievement();
void mybloodyvalentine_achievement();
void beataroundthebush_achievement();
void hailtotherotking_achievement();
void crystalclear_achievement();
void innerdeity_achievement();

void nothingbutjunk_achievement();          // after each casing of the player's; the thousandth in a room counts
void allthatforadropofblood_achievement();  // on beginning a treatment; it counts with 10 hit points or fewer
void welcometozazuzcity_achievement();      // on every departure; it counts when the city was chosen
void tutorial_achievement();                // on every extraction; only the prologue's counts
void ironman_achievement();                 // at the end of the story; it counts with permanent death

// After ranks were worked out: they count at the highest.
void maxedoutpistol_achievement();
void maxedoutsmg_achievement();
void maxedoutshotgun_achievement();
void maxedoutrifle_achievement();
void maxedoutdmr_achievement();
void maxedoutsniper_achievement();

// After the looks of the trains were unlocked: one of them, and all.
void skininthegame_achievement();
void railwaycollector_achievement();

// After each turn-in, and from achievement_step(): they count once their quests are done.
void eyeforaneye_achievement();
void lastorders_achievement();
void downwiththesickness_achievement();

// From achievement_step() alone.
void crystalclear_achievement2();  // by the quest, when somebody else made the kill
void innerdeity_achievement2();    // the same
void signalfound_achievement();
void corporateclimber_achievement();
void noteasybeinggreen_achievement();
void intotheunknown_achievement();
void heavypockets_achievement();
void rockbottom_achievement();
void milkrun_achievement();
void fashionshow_achievement();
void bestfriends_achievement();
void labassisntant_achievement();
