// sweep_fields [ONE_IN [FIELD]], from content/: names each case on standard error, and at the end those that stopped the game.
// sweep_fields hub|raid [FIRST_OBJECT]: the same in the real places, over all that scripts can reach there.

#include "field_sweep.h"
#include "world_sweep.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>

int main(int count, char** arguments)
{
    if (const std::string_view place = count > 1 ? arguments[1] : ""; place == "hub" || place == "raid")
        return sweep_world(place == "raid", count > 2 ? arguments[2] : "") == 0 ? 0 : 1;
    const int one_in = count > 1 ? std::max(1, std::atoi(arguments[1])) : 1;
    const std::vector<std::string> faults =
        sweep_fields(one_in, count > 2 ? arguments[2] : "", [](const std::string& what) { std::cerr << what << "\n"; });
    for (const std::string& fault : faults)
        std::cout << fault << "\n";
    return faults.empty() ? 0 : 1;
}
