/*
 * Wraps reading and writing of files into jobs for the callback queue, in two styles. The callback
 * functions try once and hand the outcome to `complete` in the job's variables; the async ones try
 * again after a failure and leave a number in `results`, which the caller polls with
 * buffer_async_result. A save takes its copy of the buffer when it is requested, so later changes
 * don't reach the file. A load fills the shared buffer only if it succeeds.
 */
#include "foundation/buffer_queue.h"

#include "core/files.h"
#include "core/lifetime.h"
#include "foundation/save_files.h"

#include <zlib.h>

namespace {

constexpr int most_attempts = 3;
constexpr std::size_t largest_unpacked = 64 << 20;

run_state<record> results;

std::optional<std::string> path_of(const std::string& folder, const std::string& file)
{
    return resolve_inside(db_path(""), folder.empty() ? file : folder + "/" + file);
}

bool save(const std::string& folder, const std::string& file, const std::string& content)
{
    const auto path = path_of(folder, file);
    return path && create_folder(path->substr(0, path->rfind('/'))) && write_file(*path, content);
}

std::optional<std::string> load(const std::string& folder, const std::string& file)
{
    const auto path = path_of(folder, file);
    return path ? read_file(*path) : std::nullopt;
}

std::string packed(const std::string& plain)
{
    // compressBound gives the most that the packed data can need; compress then sets `size` to the
    // length really used, and the rest is cut off.
    uLongf size = compressBound(plain.size());
    std::string out(size, '\0');
    compress(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(plain.data()), plain.size());
    return out.substr(0, size);
}

std::optional<std::string> unpacked(const std::string& bytes)
{
    // The packed data don't tell their full length, so the room grows fourfold until the content
    // fits: 10000 bytes fail at 4096 and fit at 16384. The last try is exactly at the limit of 64
    // MiB.
    for (std::size_t room = 4096; room <= largest_unpacked; room *= 4) {
        std::string out(room, '\0');
        uLongf size = room;
        const int result =
            uncompress(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
        if (result == Z_OK)
            return out.substr(0, size);
        // Z_BUF_ERROR means that the room was too small. After other errors more room wouldn't
        // help.
        if (result != Z_BUF_ERROR)
            break;
    }
    return std::nullopt;
}

void queue_once(std::function<bool()> work, std::function<void(callback_job&)> complete, ref<record> variables)
{
    const auto step = [work = std::move(work)](callback_job& job) {
        job.variables->set("success", work());
        // The job ends even if the work failed. "success" is set by then, because the queue calls
        // `complete` after this step.
        return true;
    };
    callback({.start = {}, .step = step, .complete = std::move(complete), .variables = std::move(variables)});
}

// `work` gives the result, or 0 to be tried again in the next frame.
void queue_attempts(std::function<int()> work, key result, const char* verb, const std::string& file)
{
    // An answer left from an earlier request under this name would look like the new one.
    results->erase(result);
    // The counter lives in the job's own copy of this function. `verb` is captured as a pointer,
    // so it must be a string literal or something else that outlives the job.
    auto step = [=, attempts = 0](callback_job&) mutable {
        if (const int answer = work()) {
            results->set(result, answer);
            return true;
        }
        if (++attempts == most_attempts)
            trace_error("Failed to ", verb, " file, \"", file, "\". Check anti-virus software and harddrive integrity.");
        return false;
    };
    callback({.start = {}, .step = step, .complete = {}});
}

}

void buffer_save_callback(const shared_buffer& buffer, const std::string& file, const std::string& folder, bool compression,
    std::function<void(callback_job&)> complete, ref<record> variables)
{
    const std::string content = compression ? packed(*buffer) : *buffer;
    queue_once([=] { return save(folder, file, content); }, std::move(complete), std::move(variables));
}

void buffer_load_callback(const shared_buffer& buffer, const std::string& file, const std::string& folder, bool compression,
    std::function<void(callback_job&)> complete, ref<record> variables)
{
    const auto work = [=] {
        std::optional<std::string> content = load(folder, file);
        if (content && compression)
            content = unpacked(*content);
        if (content)
            *buffer = *content;
        return content.has_value();
    };
    queue_once(work, std::move(complete), std::move(variables));
}

void buffer_async_load(const shared_buffer& buffer, const std::string& file, key result, bool report_missing)
{
    const auto work = [=] {
        std::optional<std::string> content = load("", file);
        // A copy under the "_temp" name can stand in for the file. If that fails too, -1 is a
        // final answer and ends the job without another attempt; 0 would ask for one.
        if (!content && report_missing)
            content = load("", file + "_temp");
        if (!content)
            return report_missing ? -1 : 0;
        *buffer = *content;
        return 1;
    };
    queue_attempts(work, result, "load", file);
}

void buffer_async_save(const shared_buffer& buffer, const std::string& file, const std::string& folder, key result)
{
    queue_attempts([=, content = *buffer] { return int(save(folder, file, content)); }, result, "save", file);
}

int buffer_async_result(key result) { return results->get(result).whole(); }
