#pragma once
// Loads and saves byte buffers in later frames, one after the other. The files lie in the account's save folder; a name that
// leads out of it fails.

#include "foundation/callback_queue.h"

#include <memory>
#include <string>

using shared_buffer = std::shared_ptr<std::string>;

// `complete` is called at the end. The job's variable "success" then says whether the file was loaded or saved.
void buffer_save_callback(const shared_buffer& buffer, const std::string& file, const std::string& folder, bool compression,
    std::function<void(callback_job&)> complete, ref<record> variables = make_ref<record>());
void buffer_load_callback(const shared_buffer& buffer, const std::string& file, const std::string& folder, bool compression,
    std::function<void(callback_job&)> complete, ref<record> variables = make_ref<record>());

// Both store their answer under the name `result`. They try three times, in successive frames; the third failure ends the game.
// With `report_missing` a missing file is no failure: the answer is -1.
void buffer_async_load(const shared_buffer& buffer, const std::string& file, key result, bool report_missing);
void buffer_async_save(const shared_buffer& buffer, const std::string& file, const std::string& folder, key result);
int buffer_async_result(key result);  // 1 when it is done, -1 when the file is missing, 0 while there is no answer
