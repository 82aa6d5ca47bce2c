/*
 * Wraps POSIX calls and std::filesystem so that callers get a bool or an optional instead of an
 * error code. Whole files travel as strings: read_file takes in all of one, write_file replaces
 * one by way of a temporary file, and copy_file joins the two. The functions that touch the disk
 * use paths just as given; the two roots are only kept here, and callers add them, with
 * resolve_inside to keep a path from data below its base.
 */
#include "core/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <utility>

namespace fs = std::filesystem;

namespace {

constexpr off_t largest_file_read = 256 << 20;  // four times what a save may hold; a sparse file can claim any size

// Indexed by the value of the enum, so a new file_root needs an entry in the same place here. As a
// static inside a function the list is ready even for code that runs before main.
std::string& root(file_root which)
{
    static std::string roots[] = {"./", "./"};
    return roots[static_cast<int>(which)];
}

// On POSIX systems a backslash is an ordinary character of a name, so "a\b" would otherwise be one
// file and not b in folder a.
std::string with_slashes(std::string_view path)
{
    std::string out(path);
    std::replace(out.begin(), out.end(), '\\', '/');
    return out;
}

// write may take fewer bytes than offered: if 4 of 10 are taken, the next round offers the other
// 6. An interrupted call is repeated, and empty content succeeds without a call.
bool write_all(int file, std::string_view content)
{
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            return false;
        content.remove_prefix(written);
    }
    return true;
}

// A renamed file is safe from a crash only when its folder has been flushed too.
void flush_folder_of(const std::string& path)
{
    // A bare name such as "a.txt" has an empty parent, which stands for the working directory.
    const std::string folder = fs::path(path).parent_path().string();
    const int file = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0)
        return;
    ::fsync(file);
    ::close(file);
}

template <typename Operation> bool succeeds(Operation operation)
{
    std::error_code error;
    operation(error);
    return !error;
}

}

void set_file_root(file_root which, const std::string& folder)
{
    // An empty folder stays empty, since "/" alone would be the top of the file system.
    root(which) = folder.empty() || folder.back() == '/' ? folder : folder + '/';
}

std::string file_root_path(file_root which) { return root(which); }

// Works on the text alone, so the path needn't exist yet.
std::optional<std::string> resolve_inside(const std::string& base, std::string_view path)
{
    const std::string clean = with_slashes(path);
    const bool drive = clean.size() > 1 && clean[1] == ':';
    // A zero byte would end the path early at c_str(), so another file than the checked one would
    // be opened.
    if (clean.starts_with('/') || drive || clean.find('\0') != std::string::npos)
        return std::nullopt;
    // Normalising leaves ".." only at the front: "a/../b" becomes "b", but "a/../../b" becomes
    // "../b" and is refused. A name like "..b" passes.
    const std::string inside = fs::path(clean).lexically_normal().generic_string();
    if (inside == ".." || inside.starts_with("../"))
        return std::nullopt;
    const std::string start = base.empty() || base.back() == '/' ? base : base + '/';
    return inside == "." || inside.empty() ? start : start + inside;
}

bool file_exists(const std::string& path)
{
    std::error_code error;
    return fs::is_regular_file(path, error);
}

bool folder_exists(const std::string& path)
{
    std::error_code error;
    return fs::is_directory(path, error);
}

std::optional<std::string> read_file(const std::string& path)
{
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0)
        return std::nullopt;
    struct stat facts {};
    std::string content;
    // Asks the open file, not the path, so the facts belong to what is read. A folder can be
    // opened for reading too and is refused here.
    bool ok = ::fstat(file, &facts) == 0 && S_ISREG(facts.st_mode) && facts.st_size <= largest_file_read;
    if (ok)
        content.resize(facts.st_size);
    std::size_t read = 0;
    while (ok && read < content.size()) {
        const ssize_t got = ::read(file, content.data() + read, content.size() - read);
        if (got < 0 && errno == EINTR)
            continue;
        ok = got >= 0;
        if (got <= 0)
            break;
        read += got;
    }
    ::close(file);
    // If the file shrank meanwhile, the loop ended early and the unfilled rest is cut off.
    content.resize(read);
    return ok ? std::optional(std::move(content)) : std::nullopt;
}

std::optional<std::int64_t> file_modified(const std::string& path)
{
    struct stat facts {};
    if (::stat(path.c_str(), &facts) != 0)
        return std::nullopt;
    // Two writes can have the same time, but a file that was replaced has another number (inode).
    const std::uint64_t file = facts.st_ino * 0x9e3779b97f4a7c15u + static_cast<std::uint64_t>(facts.st_size);
    const std::int64_t time = facts.st_mtim.tv_sec * 1000000000LL + facts.st_mtim.tv_nsec;
    // Good only for comparing whether two results are equal; a later change needn't give a larger
    // number.
    return static_cast<std::int64_t>(file) ^ time;
}

bool write_file(const std::string& path, std::string_view content)
{
    // In the same folder, as rename can't move a file to another file system.
    const std::string temporary = path + ".tmp";
    const int file = ::open(temporary.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0)
        return false;
    // The content must be on disk before the rename, or a crash could leave the new name with
    // incomplete content.
    const bool written = write_all(file, content) && ::fsync(file) == 0;
    const bool closed = ::close(file) == 0;
    if (!written || !closed || ::rename(temporary.c_str(), path.c_str()) != 0) {
        ::unlink(temporary.c_str());
        return false;
    }
    flush_folder_of(path);
    return true;
}

bool append_file(const std::string& path, std::string_view content)
{
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (file < 0)
        return false;
    const bool written = write_all(file, content);
    // close stands first so that it also runs after a failed write.
    return ::close(file) == 0 && written;
}

bool copy_file(const std::string& from, const std::string& to)
{
    const auto content = read_file(from);
    return content && write_file(to, *content);
}

bool rename_file(const std::string& from, const std::string& to)
{
    if (::rename(from.c_str(), to.c_str()) != 0)
        return false;
    flush_folder_of(to);
    return true;
}

bool delete_file(const std::string& path) { return file_exists(path) && ::unlink(path.c_str()) == 0; }

bool delete_folder(const std::string& path)
{
    // remove_all would also delete a plain file and reports no error for a missing path, hence the
    // check before it.
    return folder_exists(path) && succeeds([&](std::error_code& error) { fs::remove_all(path, error); });
}

bool create_folder(const std::string& path)
{
    return succeeds([&](std::error_code& error) { fs::create_directories(path, error); }) && folder_exists(path);
}

// Call it once for each folder: a second call opens the folder anew and meets the lock of the
// first, even in the same process.
bool lock_folder(const std::string& path)
{
    create_folder(path);
    const int folder = ::open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // stays open: closing it would unlock
    if (folder < 0 || ::flock(folder, LOCK_EX | LOCK_NB) == 0)
        return true;
    // Read before close, which may change errno. Any other error means that locks don't work here
    // and counts as success.
    const bool taken = errno == EWOULDBLOCK;
    ::close(folder);
    return !taken;
}

folder_list list_folder(const std::string& path)
{
    folder_list list;
    std::error_code error;
    // A folder that can't be read gives empty lists; an error on the way keeps the names found so
    // far.
    for (fs::directory_iterator entry(path, error), end; !error && entry != end; entry.increment(error)) {
        const std::string name = entry->path().filename().string();
        std::error_code ignored;
        if (!name.starts_with('.'))
            (entry->is_directory(ignored) ? list.folders : list.files).push_back(name);
    }
    // The system gives names in no fixed order; sorting by bytes makes the result repeatable.
    std::sort(list.folders.begin(), list.folders.end());
    std::sort(list.files.begin(), list.files.end());
    return list;
}

std::string_view skip_byte_order_mark(std::string_view text) { return text.starts_with("\xef\xbb\xbf") ? text.substr(3) : text; }
