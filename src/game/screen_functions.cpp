// Screen functions that tell which room the game is in, and that leave it.

#include "world/screen_call.h"

#include "foundation/cloud_sync.h"
#include "game/boot/boot.h"
#include "game/menu/leaving.h"
#include "game/menu/pause.h"
#include "game/menu/quit_prompts.h"
#include "world/location.h"

namespace {

// clang-format off
constexpr ui_exposed_function rows[] = {
    {"StartupHangTryAgain", call<startup_hang_try_again>},
    {"IsMainMenu", call<is_in_menu>},
    {"IsInHub", call<is_in_hub>},
    {"IsInRaid", call<is_in_raid>},
    {"GameInRaid", call<is_in_raid>},
    {"IsInHubOrInRaid", call<is_in_hub_or_in_raid>},
    {"CloudSavesAvailable", [](const value&, arguments) -> value { return db_cloud_enabled() && is_in_menu(); }},

    {"Unpause", call<game_unpause>},
    {"ExitToMainMenu", call<exit_to_main_menu>},
    {"GameEnd", call<game_end>},
    {"MV2ExitRequest", call<mv2_exit_request>},
    {"MV2ExitAction", call<mv2_exit_action>},
    {"MV2ExitAssets", call<mv2_exit_assets>},
    {"ExitSurveyAction", call<exit_survey_action>},
};
// clang-format on

}

// The table is a constant that lives as long as the program, so handing out a view of it is fine.
// Most rows wrap a game function in `call`; "CloudSavesAvailable" has its own lambda because it
// joins two conditions, cloud saves and being in the menu. "IsInRaid" and "GameInRaid" give the
// same answer.
function_table flow_functions() { return rows; }
