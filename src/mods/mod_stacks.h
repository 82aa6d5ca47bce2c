#pragma once
// Stacks that come back from a script. The game takes sound copies, which no script can change afterwards.

#include "core/value.h"

ref<record> mods_sound_attachments(const value& given);  // what is no attachment leaves its position empty
ref<array> mods_sound_stacks(const value& given);        // without those of unknown items, which are logged

ref<array> mods_sound_goods(const value& given);  // for a trader: each on its page, laid out anew

// Tells mods of a container's new content, and gives the content as they want it.
ref<array> mods_offer_loot(instance_id container, key type, const ref<array>& stacks);
