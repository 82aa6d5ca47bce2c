#pragma once

#include "world/screen_call.h"

function_table mod_manager_functions();  // for mm_mods.ui and modal_mod_upload.ui
