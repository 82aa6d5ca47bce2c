// Screen functions about saves, their copies in the cloud, and the store that the game was started from.

#include "online/news.h"
#include "world/screen_call.h"

#include "foundation/cloud_sync.h"
#include "foundation/store_account.h"
#include "game/saves/save_slots.h"
#include "game_ui/cloud_conflict.h"
#include "mods/mod_folder.h"
#include "platform/platform.h"

namespace {

constexpr ui_exposed_function rows[] = {
    {"GameNew", call<saveslot_new>},
    {"GameLoad", call<saveslot_load>},
    {"GameResume", call<saveslot_resume>},
    {"SaveSlotAssign", call<saveslot_assign>},
    {"SaveslotGetTime", call<saveslot_get_time>},

    {"CloudEnabled", call<db_cloud_enabled>},
    {"CloudWipe", call<saveslot_delete_cloud>},
    {"CloudResolve", call<resolve_cloud_conflict>},

    {"PlatformStoreUrlMv2Available", [](const value&, arguments) -> value { return !platform_store_url_mv2().empty(); }},
    {"PlatformUgcAvailable", call<platform_ugc_available>},
    {"PlatformNewsAvailable", call<platform_news_available>},
    {"steam_ok", call<steam_ok>},
    {"ugc_pre_check", call<ugc_pre_check>},
    {"ugc_check_owner", call<ugc_check_owner>},

    // The first is the number of news that the menu shows. The others are only kept for screens
    // of mods, as the news themselves come from "NewsGetRecent".
    {"UiNewsCount", [](const value&, arguments) -> value { return news_count; }},
    {"UiNewsDisplay", [](const value&, arguments) -> value { return true; }},
    {"UiNewsGetName", [](const value&, arguments) -> value { return "Morvast Speedrun Competition:"; }},
    {"UiNewsGetDesc",
        [](const value&, arguments) -> value {
            return "Think you have what it takes to be the fastest hunter in Zazuz? Here’s your chance to prove it. Join in on our "
                   "first-ever Speedrun community competition!";
        }},
    {"UiNewsGetDate", [](const value&, arguments) -> value { return "2025-01-09"; }},
};

}

function_table save_functions() { return rows; }
