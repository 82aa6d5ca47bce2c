#pragma once

void sync_train_skin_data();  // what the slots have earned, into the shared settings
void train_skin_save();
