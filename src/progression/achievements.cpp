#include "progression/achievements.h"

#include "core/log.h"
#include "worldgen/objects/train_skin.h"

void nothingbutjunk_achievement() { NOT_BUILT("achievements"); }
void welcometomorvast_achievement() { NOT_BUILT("achievements"); }
void allthatforadropofblood_achievement() { NOT_BUILT("achievements"); }
void deaddrop_achievement() { NOT_BUILT("achievements"); }
void hoardersparadise_achievement() { NOT_BUILT("achievements"); }
void eyeforaneye_achievement() { NOT_BUILT("achievements"); }
void lastorders_achievement() { NOT_BUILT("achievements"); }
void downwiththesickness_achievement() { NOT_BUILT("achievements"); }
void shadowofzazuz_achievement() { NOT_BUILT("achievements"); }

void achievement_step()
{
    NOT_BUILT("achievements");
    train_skin_sync();
}

void welcometozazuzcity_achievement() { NOT_BUILT("achievements"); }
void blacksmith_achievement() { NOT_BUILT("achievements"); }
void pirateradio_achievement() { NOT_BUILT("achievements"); }
void unlocknpp_achievement() { NOT_BUILT("achievements"); }
void tutorial_achievement() { NOT_BUILT("achievements"); }
