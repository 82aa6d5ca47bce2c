// rummage [ACTIONS] [SEED], run in content/: see rummager.h.

#include "rummager.h"

#include <iostream>

int main(int count, char** words)
{
    const int actions = count > 1 ? std::atoi(words[1]) : 100000;
    rummager player(count > 2 ? std::atoi(words[2]) : 1);
    const std::string fault = player.run(actions);
    for (const auto& [action, times] : player.done)
        std::cout << action << ": " << times << "\n";
    std::cout << (fault.empty() ? "Nothing was created or lost." : fault) << "\n";
    return fault.empty() ? 0 : 1;
}
