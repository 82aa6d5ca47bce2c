#include "crafting/crafting.h"

#include "core/log.h"

void lista_craft() { NOT_BUILT("crafting"); }
void crafting_initialize() { NOT_BUILT("crafting"); }
