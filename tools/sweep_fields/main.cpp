// sweep_fields [ONE_IN [FIELD]], from content/: names each case on standard error, and at the end those that stopped the game.

#include "field_sweep.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>

int main(int count, char** arguments)
{
    const int one_in = count > 1 ? std::max(1, std::atoi(arguments[1])) : 1;
    const std::vector<std::string> faults =
        sweep_fields(one_in, count > 2 ? arguments[2] : "", [](const std::string& what) { std::cerr << what << "\n"; });
    for (const std::string& fault : faults)
        std::cout << fault << "\n";
    return faults.empty() ? 0 : 1;
}
