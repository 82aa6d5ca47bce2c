/*
 * On a repeating timer, compares the player's subscribed items with the saved list and hands those
 * that still need installing to ugc_install_workshop_id(). A new item first gets an entry with
 * `installed` 0, because the installer later only changes an entry that it finds. The list is read
 * once for each check and written once after the loop.
 */
#include "mods/workshop/checker.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "mods/workshop/installed_mods.h"
#include "mods/workshop/installer.h"
#include "platform/platform.h"

#include <set>

namespace {

constinit kind_ref checker_kind{"ugc_steamworks_checker"};
constexpr int frames_between_check = 80, frames_after_delete = 400;
enum timer { check };

// The items for which this run of the game has started an installer. One that failed is tried again in the next run.
run_state<std::set<workshop_item>> tried;

void look_at(workshop_item item, array& entries)
{
    const value* entry = find_in(entries.items, item, [](const value& e) { return workshop_item_of(e["workshop_id"]); });
    if (!entry)
        entries.push(ref<record>(new record{{"workshop_id", item}, {"installed", 0}, {"folder", ""}}));
    else if ((*entry)["installed"].truthy() || tried->contains(item))
        return;
    // Also reached for an entry made just now, even if the item was tried before.
    tried->insert(item);
    ugc_install_workshop_id(item);
}

}

void ugc_steamworks_checker::on_create() { set_timer(check, frames_between_check); }

void ugc_steamworks_checker::on_timer(int)
{
    // Set before the early returns, so that a check without the store or without subscriptions is
    // still followed by another.
    set_timer(check, frames_between_check);
    if (!platform_ugc_available())
        return;
    const std::vector<workshop_item> subscribed = platform_workshop().subscribed_items();
    if (subscribed.empty())
        return;
    ref<array> entries = installed_mods_read();
    if (!entries)
        entries = make_ref<array>();
    for (const workshop_item item : subscribed)
        look_at(item, *entries);
    installed_mods_write(entries);
}

// Restarts the countdown of the checkers at 400 frames; the check after it goes back to 80.
void ugc_postpone_checks() { set_timers(checker_kind, check, frames_after_delete); }
