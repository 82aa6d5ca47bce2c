#pragma once

void achievement_step();                // a look at what has been achieved, every three seconds
void welcometozazuzcity_achievement();  // on leaving for the city
