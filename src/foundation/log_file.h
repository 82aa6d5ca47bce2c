#pragma once
// With the launch option "-log_to_file" every line of the log is also kept in a file of the save area, named after the moment
// of its first line.

void scan_for_log_to_file();
bool trace_to_file();
