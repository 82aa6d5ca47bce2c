/*
 * Joins the version numbers into the text for labels and notes after it what is unavailable.
 */
#include "game_ui/game_version.h"

#include "core/log.h"
#include "foundation/cloud_sync.h"
#include "foundation/language.h"
#include "foundation/version.h"
#include "platform/platform.h"

std::string game_version() { return join_text({version_major, ".", version_minor, ".", version_patch}); }

std::string full_game_version()
{
    const bool ready = platform_ready(), cloud = db_cloud_enabled();
    std::string text = "v: " + game_version();
    if (!ready && platform_is(platform_kind::steam))
        text += " - " + language_get_string("steam.no_steam");
    if (!cloud)
        text += " - " + language_get_string("when_cloud_saving_is_disabled.no_cloud");

    // Labels call this in every frame, so each line is logged only once.
    const std::string line = join_text({"[platform] GetFullVersionString: cloud_available=", cloud, " ready=", ready});
    // The line holds both flags, so at most four different lines can arise, and a return to an
    // earlier state logs nothing new.
    if (first_time(line))
        platform_log(line);
    return text;
}
