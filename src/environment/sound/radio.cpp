#include "environment/sound/radio.h"

#include "core/log.h"

void radio_load() { NOT_BUILT("the hub's radio"); }
void radio_save() { NOT_BUILT("the hub's radio"); }
