#pragma once

#include <functional>

// Runs something that waits for the player, such as a message box. The time doesn't count against the scripts that are running.
void script_while_waiting(const std::function<void()>& wait);
