/*
 * Gives the player's name at the store and tells whether the workshop can be used now.
 */
#include "foundation/store_account.h"

#include "engine/system/http.h"
#include "platform/platform.h"

namespace {

ref<record> check_result(const value& result, const char* error)
{
    return ref<record>(new record{{"value", result}, {"error", error}});
}

}

std::string steam_get_name_safe() { return platform_persona_name(); }

ref<record> steam_ok()
{
    // The first failed check decides the answer: without a network the result is -1, even if Steam
    // isn't active either.
    if (!network_connected())
        return check_result(-1, "No Internet");
    if (!platform_is(platform_kind::steam))
        return check_result(-2, "Steam not active");
    if (!platform_user_logged_on())
        return check_result(-3, "Steam not logged in");
    return check_result(true, "");
}
