#pragma once
#include "wave.h"

#include <string>

// Ogg Vorbis; the same sound always gives the same bytes.
std::string write_ogg(const recording& sound);
