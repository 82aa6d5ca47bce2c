#pragma once
// Checks the stacks of items that scripts hand to the game. The game uses corrected copies, so no script can change them later.

#include "core/value.h"

ref<record> mods_sound_attachments(const value& given);  // a position stays empty when its value is no attachment
ref<array> mods_sound_stacks(const value& given);        // leaves out stacks of unknown items and logs them

ref<array> mods_sound_goods(const value& given);  // for a trader's stock; gives each stack its page and its place there

// Sends "loot_generated" for a container that is being filled, and returns its content with the changes that mods have made.
ref<array> mods_offer_loot(instance_id container, key type, const ref<array>& stacks);
