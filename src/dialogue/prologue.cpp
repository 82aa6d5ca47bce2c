#include "dialogue/prologue.h"

#include "core/log.h"
#include "engine/world/instance.h"

void prologue_try_tutorial_jam(player&) { NOT_BUILT("the prologue's jam"); }
void prologue_note_deal() { NOT_BUILT("the prologue's deal"); }

ref<array> prologue_chest_from_loadout(bool)
{
    NOT_BUILT("the prologue's containers");
    return make_ref<array>();
}

bool prologue_companion_exists()
{
    static constinit kind_ref companion{"prologue_npc"};
    return exists(companion, who::asleep_too);
}

void prologue_marker_added() { NOT_BUILT("the prologue"); }
