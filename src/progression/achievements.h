#pragma once

void nothingbutjunk_achievement();          // after each casing of the player's
void welcometomorvast_achievement();        // on dying
void allthatforadropofblood_achievement();  // on beginning a treatment; it counts with 10 hit points or fewer
void blacksmith_achievement();              // on crafting
void pirateradio_achievement();             // on switching the radio on
void deaddrop_achievement();                // on opening the phantom stash
void shadowofzazuz_achievement();           // for the secret ending
void hoardersparadise_achievement();        // on finding 1000 units in one container

// After each turn-in: they count once their quests are done.
void eyeforaneye_achievement();
void lastorders_achievement();
void downwiththesickness_achievement();

void achievement_step();                // every frame; it looks at what has been achieved on every 181st call
void welcometozazuzcity_achievement();  // on leaving for the city
void unlocknpp_achievement();           // on entering the power plant
void tutorial_achievement();            // on every extraction; only the prologue's counts
