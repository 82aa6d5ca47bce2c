#include "npc/alert_barks.h"

#include "foundation/save_database.h"

namespace {

bool barks_on = true;

}

bool npc_bark_get() { return barks_on; }

void npc_bark_set(bool on)
{
    barks_on = on;
    db_open("shared");
    db_write("audio", "npc_alert_bark", on);
    db_close();
}

void npc_bark_load() { barks_on = db_read_ext("shared", "audio", "npc_alert_bark", false).truthy(); }
void npc_bark_reset() { barks_on = true; }
