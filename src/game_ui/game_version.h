#pragma once

#include <string>

std::string game_version();       // "1.4.2"
std::string full_game_version();  // "v: 1.4.2", with a note when Steam or the cloud is out of reach
