/*
 * Keeps the bark switch in memory, where the getter reads it, and writes a change made by the
 * player's setting through to the "shared" file.
 */
#include "npc/alert_barks.h"

#include "core/lifetime.h"
#include "foundation/save_files.h"

namespace {

struct bark_choice {
    bool on = true;
};
slot_state<bark_choice> barks;

}

bool npc_bark_get() { return barks->on; }

void npc_bark_set(bool on)
{
    barks->on = on;
    db_open("shared");
    db_write("audio", "npc_alert_bark", on);
    db_close();
    db_section_save("shared", "audio");
}

void npc_bark_load() { barks->on = db_read_ext("shared", "audio", "npc_alert_bark", true).truthy(); }
// Changes only memory; what is stored in a slot stays there.
void npc_bark_reset() { barks->on = true; }
