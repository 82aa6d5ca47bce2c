#pragma once
// The "human_basic" tree, which all people share.

#include "ai/tree/behaviour_tree.h"

const ai::bt_tree& ai_human_basic_tree();
