#pragma once
// Loads and saves of byte buffers that answer in a later frame, one after the other. Files lie in the account's save folder; a
// name that leads out of it fails.

#include "foundation/callback_queue.h"

#include <memory>
#include <string>

using shared_buffer = std::shared_ptr<std::string>;

// `complete` finds "success" among the job's variables.
void buffer_save_callback(const shared_buffer& buffer, const std::string& file, const std::string& folder, bool compression,
    std::function<void(callback_job&)> complete, ref<record> variables = make_ref<record>());
void buffer_load_callback(const shared_buffer& buffer, const std::string& file, const std::string& folder, bool compression,
    std::function<void(callback_job&)> complete, ref<record> variables = make_ref<record>());

// Each is tried three times, and then it is fatal. With `report_missing` a missing file gives the result -1 instead.
void buffer_async_load(const shared_buffer& buffer, const std::string& file, key result, bool report_missing);
void buffer_async_save(const shared_buffer& buffer, const std::string& file, const std::string& folder, key result);
int buffer_async_result(key result);  // 1 success, -1 failure, 0 while it is unanswered
