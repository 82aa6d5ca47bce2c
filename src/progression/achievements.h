#pragma once
// Reports achievements and statistics to the store, which keeps them; the game stores neither. Each function below unlocks its
// achievement if it is still locked and its condition, where it has one, holds.

#include <string_view>

void steam_stat_increment(std::string_view name);  // by 1

// Unlocks an achievement in the store. Without a store it shows the player its name instead,
// once in a run. alias_map.csv leads from the id to the text.
void steam_set_achievement_flagged(std::string_view id);

// Called in every frame of a played room. Every 181st call checks what the player reaches over time.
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

// These have no condition either. They belong to the kills that are listed in kills.cpp.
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

void nothingbutjunk_achievement();          // called for each casing that the player ejects; earned by the thousandth in a room
void allthatforadropofblood_achievement();  // called when a treatment begins; earned with 10 hit points or fewer
void welcometozazuzcity_achievement();      // called at every departure; earned when the city was chosen
void tutorial_achievement();                // called at every extraction; only the prologue's earns it
void ironman_achievement();                 // called at the end of the story; earned with permanent death

// Called after ranks were worked out. Earned by the highest rank.
void maxedoutpistol_achievement();
void maxedoutsmg_achievement();
void maxedoutshotgun_achievement();
void maxedoutrifle_achievement();
void maxedoutdmr_achievement();
void maxedoutsniper_achievement();

// Called whenever the game has checked which looks of the train are unlocked. The first is earned by any of them, the second by
// all.
void skininthegame_achievement();
void railwaycollector_achievement();

// Called after each turn-in and by achievement_step(). Earned once their quests are done.
void eyeforaneye_achievement();
void lastorders_achievement();
void downwiththesickness_achievement();

// Called by achievement_step() alone.
void crystalclear_achievement2();  // the same achievement, earned by the quest when somebody else made the kill
void innerdeity_achievement2();    // likewise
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
