#include "worldgen/objects/train_skin.h"

#include "core/log.h"

void sync_train_skin_data() { NOT_BUILT("train skins"); }
void train_skin_save() { NOT_BUILT("train skins"); }
