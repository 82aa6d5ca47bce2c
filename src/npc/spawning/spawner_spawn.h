#pragma once

#include "engine/world/instance.h"

// With that chance in percent, one instance where the spawner stands. Outside a raid nothing is drawn and nothing comes.
void spawner_spawn(const instance& spawner, double percent, kind_id kind);
