// Screens of mods may call anything with anything: a mistake may stop a call, or the game with a word about it, but never crash
// it.

#include "game_ui/game_screens.h"

#include "world/screen_call.h"

#include <cmath>

TEST_CASE_FIXTURE(game_screens, "functions for screens bear any arguments")
{
    const value odd[] = {value(), false, -1, 0, 1e300, NAN, HUGE_VAL, "", "no such thing", "../..", make_ref<array>(),
        make_ref<record>(), instance_id{7}, asset_id{0, 1 << 30}, asset_id{99, -5},
        value(make_function("odd", [](arguments) { return value(NAN); }))};
    int calls = 0, refused = 0;
    for (const game_folder* folder : game_folders())
        for (const auto table : folder->screen_functions)
            for (const ui_exposed_function& f : table())
                for (const value& first : odd)
                    for (const value& second : odd) {
                        CAPTURE(std::string(f.name));
                        const std::array<value, 4> given{first, second, second, first};
                        ++calls;
                        try {
                            f.body({}, arguments(given));
                        } catch (const std::exception&) {
                            ++refused;
                        }
                    }
    CHECK(calls > 10000);
    CHECK(refused < calls / 2);
}
