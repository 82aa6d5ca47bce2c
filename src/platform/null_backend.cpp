/*
 * Answers the platform's calls when no store is there: operations only leave a line in the log,
 * and cloud requests fail at once, so that a caller gets an answer in the same call. It also sorts
 * a gamepad's description into a family by the words in it, which controller_type uses for the
 * connected pads.
 */
#include "platform/backend.h"

#include "core/log.h"
#include "core/text.h"
#include "engine/input/input.h"

#include <algorithm>
#include <array>
#include <set>

namespace {

// The backend of a game without a store. Saves lie in the folder "offline". The first call of each operation logs that it does
// nothing.
class PlatformBackendNull final : public platform_backend {
public:
    platform_kind kind() const override { return platform_kind::none; }
    void update() override { no_op("update"); }
    void shutdown() override { no_op("shutdown"); }
    void achievement_unlock(const std::string&) override { no_op("achievement_unlock"); }
    void stat_increment(const std::string&, double) override { no_op("stat_increment"); }
    void debug_reset_stats() override { no_op("debug_reset_stats"); }
    void debug_reset_stats_and_achievements() override { no_op("debug_reset_stats_and_achievements"); }
    void cloud_exists(const cloud_request& request) override { refuse(request, "cloud_exists"); }
    void cloud_read(const cloud_request& request) override { refuse(request, "cloud_read"); }
    void cloud_write(const cloud_request& request) override { refuse(request, "cloud_write"); }
    void cloud_delete(const cloud_request& request) override { refuse(request, "cloud_delete"); }
    void input_init() override { no_op("input_init"); }

    std::optional<cloud_space> cloud_quota() override
    {
        no_op("cloud_quota");
        return std::nullopt;
    }

    // Of several gamepads the one in the highest slot decides.
    controller_type_record controller_type() override
    {
        // Stays empty when no pad is connected, and an empty description gives the Xbox family.
        std::string description;
        for (int slot = 0; slot < pad_slots; ++slot)
            if (pad_connected(slot))
                description = pad_description(slot);
        return {.family = gamepad_family_from_description(description)};
    }

private:
    void no_op(const char* operation)
    {
        // The insertion succeeds only for a name that isn't in the set yet. Without this, update
        // would write a line in every frame.
        if (said_.insert(operation).second)
            trace("[platform] ", operation, " no-op (backend NONE)");
    }

    void refuse(const cloud_request& request, const char* operation)
    {
        no_op(operation);
        request->finish(false, "no backend");
    }

    std::set<std::string> said_;
};

}

gamepad_family gamepad_family_from_description(std::string_view description)
{
    constexpr std::array xbox{"xbox", "xinput"};
    constexpr std::array playstation{"ps", "dualshock", "dualsense", "sony", "playstation", "wireless controller"};
    constexpr std::array nintendo{"switch", "pro controller", "joy-con", "nintendo"};

    // The words above are in lower case, so the description must be too.
    const std::string text = lower(description);
    const auto names = [&](const auto& words) {
        return std::ranges::any_of(words, [&](const char* word) { return text.find(word) != std::string::npos; });
    };
    // The order of the tests matters. "Xbox Wireless Controller" also contains "wireless
    // controller" from the PlayStation list and is an Xbox pad only because that family is tried
    // first.
    if (names(xbox))
        return gamepad_family::xbox;
    if (names(playstation))
        return gamepad_family::playstation;
    // A description without a known word counts as Xbox.
    return names(nintendo) ? gamepad_family::nintendo : gamepad_family::xbox;
}

std::unique_ptr<platform_backend> make_null_backend() { return std::make_unique<PlatformBackendNull>(); }
