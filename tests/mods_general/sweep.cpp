#include "rings_on_purpose.h"
#include "sweeper.h"

#include <doctest/doctest.h>

// `mod_sweep` is the long form, and shows the step at which the game fails.
TEST_CASE("the game outlives every function called with wrong arguments, and its slot loads without the mod")
{
    const rings_on_purpose rings;
    sweeper(functions_for_mods(), {.spoilt_calls = 4, .things_to_try = 2}).run();
}
