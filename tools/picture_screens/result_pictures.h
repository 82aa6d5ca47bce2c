#pragma once

#include <string>

class running_game;

// The result of a raid, survived and not, while its figures count up and later, with mouse and pad.
void take_the_results(running_game& game, const std::string& folder);
