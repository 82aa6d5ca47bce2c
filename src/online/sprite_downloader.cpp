/*
 * Downloads images to local files, turns them into sprites and answers questions about them by
 * number. spr_sprite_downloader_fetch() adds an entry to the downloader's `data` and starts the
 * request; on_begin_step() then passes each HTTP event to the entry with that request's id, and a
 * completed one becomes a sprite at once. Entries are flagged when cleared but not removed,
 * because an entry's number is its index in `data`.
 */
#include "online/sprite_downloader.h"

#include "core/files.h"
#include "core/log.h"
#include "core/text.h"
#include "engine/graphics/images.h"
#include "engine/system/http.h"

#include <algorithm>

namespace {

constexpr std::size_t longest_file = 8 << 20;
constexpr int longest_side = 4096;  // pixels; a small file may unpack to gigabytes

constinit kind_ref downloader_kind{"sprite_downloader"};

sprite_downloader* downloader() { return static_cast<sprite_downloader*>(first(downloader_kind)); }
std::string download_folder() { return file_root_path(file_root::working) + "downloaded"; }

// The pointer is good only until the next fetch, which may move the entries to other memory.
downloaded_sprite* find_download(int number)
{
    sprite_downloader* const owner = downloader();
    return owner && number >= 0 && number < std::ssize(owner->data) ? &owner->data[number] : nullptr;
}

// Returns the ending of the address if it is one of these four. It becomes part of a path, so nothing else may be taken
// from the address.
std::string extension_of(std::string_view url)
{
    // Cuts off the query and fragment first, so "a/b.PNG?w=2" gives ".png". Without either mark,
    // find_first_of() returns npos and the whole address is kept.
    const std::string_view path = url.substr(0, url.find_first_of("?#"));
    const std::string lowered = lower(path);
    for (const std::string_view known : {".png", ".jpg", ".jpeg", ".gif"})
        if (lowered.ends_with(known))
            return std::string(known);
    return {};
}

void fail(downloaded_sprite& download, std::string_view reason)
{
    trace("Error in Sprite Downloader - ", reason);
    download.error = true;
}

bool delete_local_file(downloaded_sprite& download)
{
    if (!file_exists(download.full_path) || !delete_file(download.full_path))
        return false;
    download.deleted_local_files = true;
    return true;
}

// True while the download's sprite exists. The flags are needed because a new sprite may get the number of a freed one.
bool has_sprite(const downloaded_sprite& download)
{
    return download.sprite_made && !download.deleted_sprite_texture && sprite_exists(download.asset_id);
}

void clear(downloaded_sprite& download)
{
    // The flags make a second call harmless: the sprite's number isn't freed again after it may
    // have gone to another sprite.
    if (has_sprite(download)) {
        free_sprite(download.asset_id);
        download.deleted_sprite_texture = true;
    }
    delete_local_file(download);
}

void make_sprite(downloaded_sprite& download)
{
    if (!file_exists(download.full_path))
        return fail(download, "Couldnt find/read the file.");
    // The size is checked before the image is loaded. A side of 4096 passes and 4097 doesn't; an
    // image that is too large or has no readable size leaves `asset_id` unset, which the next test
    // reports.
    if (const auto size = image_size(download.full_path); size && std::max(size->first, size->second) <= longest_side)
        download.asset_id = load_sprite(download.full_path, 1, false, true);
    if (!download.asset_id)
        return fail(download, "Problems making the sprite.");
    download.sprite_made = true;
    // The sprite no longer needs the file. After a failure above, the file stays until the
    // download is cleared.
    delete_local_file(download);
}

void hear(downloaded_sprite& download, const http_event& event)
{
    switch (event.status) {
    // `downloaded` stays true even if the sprite can't be made; the queries therefore test `error`
    // as well.
    case http_status::complete: download.downloaded = true; return make_sprite(download);
    case http_status::failed: return fail(download, "File didnt download for whatever reason.");
    case http_status::progress:
        download.download_file_size_total = event.content_length;
        download.download_file_size_current = event.size_downloaded;
    }
}

}

// Members are initialised in the order of their declaration, and each of these builds on earlier
// ones: number 3 with ".png" gives "3.png", then the full path. Keep that order in the struct.
downloaded_sprite::downloaded_sprite(std::string url, int number)
    : from_url(std::move(url)), id(number), extension(extension_of(from_url)), file_name(std::to_string(number) + extension),
      full_path(download_folder() + "/" + file_name)
{
}

void sprite_downloader::on_begin_step()
{
    for (const http_event& event : http_events())
        for (downloaded_sprite& download : data)
            if (download.async_id == event.id)
                hear(download, event);
}

void sprite_downloader::on_clean_up() { std::ranges::for_each(data, clear); }

void spr_sprite_downloader_fetch(const std::string& url)
{
    sprite_downloader* const owner = downloader();
    if (!owner)
        return;
    trace("About to download a file from: ", url);
    // The size before the insertion is the new index. The entry is made before the request, so a
    // refused address uses up a number too and can be asked about.
    downloaded_sprite& download = owner->data.emplace_back(url, static_cast<int>(owner->data.size()));
    // Needed at each fetch, since spr_sprite_downloader_clearAllBrutal() may have deleted the
    // folder.
    create_folder(download_folder());
    const int request = http_download(url, download.full_path, longest_file);
    if (request <= 0) {
        trace("File url DID NOT WORK: ", request);
        download.error = true;
        return;
    }
    trace("File url worked: ", request);
    download.url_worked = true;
    download.async_id = request;
}

double spr_sprite_downloader_downloadAmount(int number)
{
    const downloaded_sprite* const download = find_download(number);
    if (!download || download->error)
        return 0;
    if (download->downloaded)
        return 1;
    // Until the total is known the answer is 0, which also avoids dividing by zero. With 512 of
    // 2048 bytes it is 0.25.
    const auto expected = static_cast<double>(download->download_file_size_total);
    return expected > 0 ? static_cast<double>(download->download_file_size_current) / expected : 0;
}

bool spr_sprite_downloader_isDownloaded(int number)
{
    const downloaded_sprite* const download = find_download(number);
    return download && !download->error && download->downloaded;
}

bool spr_sprite_downloader_isSafe(int number)
{
    const downloaded_sprite* const download = find_download(number);
    return download && !download->error && has_sprite(*download);
}

sprite_id spr_sprite_downloader_get(int number)
{
    return spr_sprite_downloader_isSafe(number) ? find_download(number)->asset_id : no_sprite;
}

void spr_sprite_downloader_clear(int number)
{
    if (downloaded_sprite* const download = find_download(number))
        clear(*download);
}

bool spr_sprite_downloader_deleteLocalFiles(int number)
{
    downloaded_sprite* const download = find_download(number);
    return download && delete_local_file(*download);
}

void spr_sprite_downloader_clearAll()
{
    if (sprite_downloader* const owner = downloader())
        std::ranges::for_each(owner->data, clear);
}

void spr_sprite_downloader_clearAllBrutal()
{
    if (!downloader())
        return;
    // Clears the entries first, so that sprites are freed and flags set. The entries themselves
    // remain, and numbering goes on from there.
    spr_sprite_downloader_clearAll();
    delete_folder(download_folder());
}
