#pragma once

void register_rooms();  // in their order: the first is the one that the program begins in
