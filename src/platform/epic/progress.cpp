/*
 * Keeps unlocked achievements and stat totals in the local settings and brings them in line with
 * the server. Changes take effect in memory at once and set dirty_; update() saves them and
 * uploads the changed stats at intervals, while an unlock is sent right away if the login allows
 * it. Once login and settings are both there, reconcile() starts a chain in which each answer
 * sends the next query: stats, definitions, the player's achievements, and at last the unlocks
 * still pending. What the server hasn't confirmed stays in pending_unlocks_ or stats_dirty_ for
 * another try.
 */
#include "platform/epic/progress.h"

#include "core/clock.h"
#include "core/find.h"
#include "core/json.h"
#include "platform/local_settings.h"

#include <algorithm>

namespace epic {

namespace {

// The stats that reconcile() compares with the server and sends again. One that is not listed is
// still counted, saved and uploaded after an increment.
constexpr const char* STAT_NAMES[] = {"playerdeaths", "totalkills", "raidsstarted", "containersopened", "animalskilled",
    "enemieskilled", "itemsrepaired", "questscompleted", "tradescompleted", "ghoulskilled", "hiddenstasheslooted", "blinkskilled",
    "dailyquestscompleted"};

constexpr const char* SEC_ACH = "epic_achievements";
constexpr const char* SEC_STATS = "epic_stats";
constexpr const char* SEC_PENDING = "epic_pending_unlocks";

constexpr double STORE_SAVE_MS = 5000;
constexpr double STAT_INGEST_MS = 2000;
constexpr double INGEST_BACKOFF_MS = 30'000;
constexpr double INGEST_BACKOFF_MAX = 300'000;

value stored(const char* section) { return json_parse(platform_local_settings().read(section)).content; }

std::map<std::string, double> stored_numbers(const char* section)
{
    // Content that isn't a record gives an empty map, so the callers need no case for a section
    // without usable data.
    std::map<std::string, double> numbers;
    const value content = stored(section);
    if (const record* members = content.as_record())
        for (const record::member& member : members->members())
            numbers[member.name.str()] = member.content.number();
    return numbers;
}

std::string json_of(const std::map<std::string, double>& numbers)
{
    const auto members = make_ref<record>();
    for (const auto& [name, number] : numbers)
        members->set(name, number);
    return json_write_compact(members);
}

}

void progress::unlock(const std::string& id)
{
    store_load();
    // An id that is already known ends here, so an unlock is sent once even if the game reports it
    // again. The 1 stands where an unlock learnt from the server has its time.
    if (!unlocked_.emplace(id, 1).second)
        return;
    // Pending until the server confirms it: the game may end before the answer.
    add_pending(id);
    dirty_ = true;
    // Without a usable login the id just stays pending, and reconcile() sends it later.
    if (login_.may_sync())
        send_unlock(id, false);
}

bool progress::is_unlocked(const std::string& id)
{
    store_load();
    return unlocked_.contains(id);
}

void progress::increment(const std::string& name, double amount)
{
    store_load();
    stats_[name] += amount;
    // An entry that is already there is kept, so that new increments don't cut short the backoff
    // after a failed upload.
    stats_dirty_.try_emplace(name);
    dirty_ = true;
}

void progress::reset(bool achievements_too)
{
    // Loaded before the clearing, since a later load would merge the saved values back in. Only
    // local values are cleared: the next merge with the server takes over its totals where they
    // are higher.
    store_load();
    stats_.clear();
    if (achievements_too) {
        unlocked_.clear();
        pending_unlocks_.clear();
    }
    dirty_ = true;
    log("server stats reset via portal Player search only");
}

void progress::update()
{
    // The settings have to be loaded too, or the server would be compared with totals that lack
    // the saved ones.
    if (login_.may_sync() && !reconciled_ && platform_local_settings().loaded())
        reconcile();
    const double now = milliseconds();
    if (login_.may_sync() && now - stat_ingest_last_ >= STAT_INGEST_MS) {
        stat_ingest_last_ = now;
        ingest_dirty_stats();
    }
    // The time moves on only when a save succeeds, so a deferred one is tried again in the next
    // update.
    if (now - store_last_save_ >= STORE_SAVE_MS)
        save_if_dirty();
}

// Passes over the intervals of update(), but a stat in backoff is still left out.
void progress::flush()
{
    save_if_dirty();
    if (login_.may_sync())
        ingest_dirty_stats();
}

void progress::save_if_dirty()
{
    if (dirty_)
        store_save();
}

// Progress made before the settings were loaded is merged with what they hold.
void progress::store_load()
{
    if (loaded_ || !platform_local_settings().loaded())
        return;
    loaded_ = true;
    // Ids that are already in memory keep their value; merge() adds only the missing ones.
    unlocked_.merge(stored_numbers(SEC_ACH));
    for (const auto& [name, number] : stored_numbers(SEC_STATS))
        stats_[name] = std::max(total(name), number);
    const value pending = stored(SEC_PENDING);
    for (std::size_t i = 0; i < pending.size(); ++i)
        if (pending.at(i).is_text())
            add_pending(std::string(pending.at(i).text()));
    log("store loaded (unlocked=", unlocked_.size(), " stats=", stats_.size(), " pending=", pending_unlocks_.size(), ")");
}

void progress::store_save()
{
    local_settings& settings = platform_local_settings();
    if (!settings.loaded())
        return;
    // While another database is open, nothing is written. dirty_ is left as it is, so the changes
    // aren't forgotten, and the warning appears once.
    if (const auto open = settings.open_database()) {
        if (!std::exchange(store_open_warned_, true))
            log("store save deferred: db \"", *open, "\" already open");
        return;
    }
    // The write replaces the stored sections, so what they hold has to be merged in first.
    store_load();
    const auto pending = make_ref<array>();
    for (const std::string& id : pending_unlocks_)
        pending->push(id);
    settings.write({{SEC_ACH, json_of(unlocked_)}, {SEC_STATS, json_of(stats_)}, {SEC_PENDING, json_write_compact(pending)}});
    dirty_ = false;
    store_last_save_ = milliseconds();
}

double progress::total(const std::string& name) const
{
    // The lookup adds no entry for an unknown name; merge_server_stats() relies on this when it
    // asks whether a stat is new.
    const auto* found = find_in(stats_, name);
    return found ? *found : 0;
}

void progress::add_pending(const std::string& id)
{
    if (!contains(pending_unlocks_, id))
        pending_unlocks_.push_back(id);
}

void progress::send_unlock(const std::string& id, bool replay)
{
    const request_id request = services_.unlock_achievement(login_.product_user_id(), id);
    // The handler holds its own copy of the id, because the caller's may be an element of
    // pending_unlocks_, which the handler erases. `replay` only affects the log.
    login_.await(request, unlock_result, [this, id, replay](int status, const value&) {
        if (status == invalid_auth)
            login_.auth_heal("achievement unlock " + id);
        if (status == success)
            dirty_ |= std::erase(pending_unlocks_, id) > 0;
        else if (unlock_logged_.insert(id).second)
            log("achievement server-unlock failed, queued: ", id, " (", status, ")");
        if (replay)
            log("reconcile: replay ", id, ": ", status == success ? "ok" : join_text({"fail ", status}));
    });
}

void progress::replay_unlocks()
{
    if (!login_.may_sync())
        return;
    // The list can be walked directly, since send_unlock() only registers a handler; entries are
    // erased when the answers arrive later.
    for (const std::string& id : pending_unlocks_)
        send_unlock(id, true);
}

void progress::ingest_dirty_stats()
{
    for (const auto& [name, waiting] : stats_dirty_)
        if (waiting.next_attempt <= milliseconds())
            ingest(name);
}

void progress::ingest(const std::string& name)
{
    // The whole total is sent, not the increment. It is remembered to show whether the stat has
    // grown by the time of the answer.
    const double sent = total(name);
    login_.await(services_.ingest_stat(login_.product_user_id(), name, sent), ingest_stat_result,
        [this, name, sent](int status, const value&) { ingest_answered(name, sent, status); });
}

void progress::ingest_answered(const std::string& name, double sent, int status)
{
    if (status == success) {
        log("stat ingest ", name, "=", total(name), " ok");
        stat_ingest_logged_.erase(name);
        // A total that grew while the upload was under way has to be sent again.
        if (total(name) == sent)
            stats_dirty_.erase(name);
        else
            stats_dirty_[name] = {};
        return;
    }
    if (status == invalid_auth)
        login_.auth_heal("stat ingest " + name);
    // A total learnt from the server is sent without being marked as changed. If that upload
    // fails, there is no entry to delay and no retry.
    upload* const waiting = find_in(stats_dirty_, name);
    if (!waiting)
        return;
    // From zero the waits are 30, 60, 120 and 240 s, then 300 s for each further failure. A
    // success removes or resets the entry, and the backoff with it.
    waiting->backoff = std::clamp(2 * waiting->backoff, INGEST_BACKOFF_MS, INGEST_BACKOFF_MAX);
    waiting->next_attempt = milliseconds() + waiting->backoff;
    if (stat_ingest_logged_.insert(name).second)
        log("stat ingest failed: ", name, " (", status, "); backoff ", waiting->backoff, " ms");
}

void progress::reconcile()
{
    // Set at the start, so that update() doesn't begin a second round while the answers are on
    // their way.
    reconciled_ = true;
    store_load();
    for (const char* name : STAT_NAMES)
        if (total(name) > 0)
            stats_dirty_.try_emplace(name);  // the last run may have ended before the server had them
    log("reconcile: begin");
    login_.await(services_.query_stats(login_.product_user_id()), query_stats_result,
        [this](int status, const value&) { stats_answered(status); });
}

void progress::stats_answered(int status)
{
    if (status == success)
        merge_server_stats();
    else
        log("reconcile: stats query failed (", status, ")");
    // Sent even if the query failed, as the local totals are then the best ones known.
    for (const char* name : STAT_NAMES)
        if (total(name) > 0)
            ingest(name);
    login_.await(services_.query_definitions(login_.product_user_id()), definitions_result,
        [this](int answer, const value&) { definitions_answered(answer); });
}

void progress::merge_server_stats()
{
    std::string line;
    for (const char* name : STAT_NAMES) {
        const double server = services_.copy_stat(login_.product_user_id(), name).value_or(0);
        const double local = total(name);
        const double merged = std::max(local, server);
        // A stat that is missing locally counts as a change even at 0. The test has to come before
        // the assignment, which creates the entry.
        dirty_ |= !stats_.contains(name) || merged != local;
        // With 12 here and 15 on the server the total becomes 15; a stat without a server value
        // counts as 0 there.
        stats_[name] = merged;
        line += join_text({" ", name, "=", local, "/", server, "→", merged});
    }
    log("reconcile: stats", line);
}

void progress::definitions_answered(int status)
{
    if (status != success) {
        log("reconcile: achievement definitions query failed (", status, ")");
        // Without definitions there are no ids to ask for, so the round ends here. Pending unlocks
        // are not replayed but are saved with the rest.
        return store_save();
    }
    log("reconcile: definitions: ", services_.copy_definitions().size());
    login_.await(services_.query_player_achievements(login_.product_user_id()), player_achievements_result,
        [this](int answer, const value&) { achievements_answered(answer); });
}

void progress::achievements_answered(int status)
{
    if (status == success) {
        int learnt = 0;
        for (const std::string& id : services_.copy_definitions())
            if (const auto time = services_.copy_unlock_time(login_.product_user_id(), id))
                learnt += unlocked_.emplace(id, *time).second;
        dirty_ |= learnt > 0;
        log("reconcile: union: ", learnt, " new");
    } else {
        log("reconcile: player achievements query failed (", status, ")");
    }
    // Replayed even if the query failed, since sending doesn't depend on its result. Confirmations
    // arrive after the save below and set dirty_ again, so a later update stores the shorter list.
    replay_unlocks();
    store_save();
    log("reconcile: complete");
}

}
