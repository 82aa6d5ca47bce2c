#include "sound_book.h"
void add_music(sound_book&) {}
