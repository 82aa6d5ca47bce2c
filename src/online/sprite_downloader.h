#pragma once
// Fetches images from the web into the folder "downloaded" and makes sprites of them. Each download has a number, from 0 on,
// which is never used again. When there is no downloader or the number is unknown, the functions return false, 0 or no sprite.

#include "engine/world/instance.h"

#include <optional>
#include <string>
#include <vector>

struct downloaded_sprite {
    std::string from_url;
    int id = 0;
    std::string extension;  // such as ".png"; empty when the address ends with none of the known image formats
    std::string file_name, full_path;
    std::optional<int> async_id;
    bool url_worked = false, downloaded = false, sprite_made = false, error = false;
    sprite_id asset_id;
    bool deleted_local_files = false, deleted_sprite_texture = false;
    std::int64_t download_file_size_total = 0, download_file_size_current = 0;  // bytes

    downloaded_sprite(std::string url, int number);
};

class sprite_downloader final : public instance {
public:
    void on_begin_step() override;
    void on_clean_up() override;

    std::vector<downloaded_sprite> data;
};

void spr_sprite_downloader_fetch(const std::string& url);
double spr_sprite_downloader_downloadAmount(int number);  // from 0 to 1; 0 after an error
bool spr_sprite_downloader_isDownloaded(int number);
bool spr_sprite_downloader_isSafe(int number);  // true when its sprite can be drawn
sprite_id spr_sprite_downloader_get(int number);

void spr_sprite_downloader_clear(int number);  // frees its sprite and deletes its file
bool spr_sprite_downloader_deleteLocalFiles(int number);
void spr_sprite_downloader_clearAll();
void spr_sprite_downloader_clearAllBrutal();  // also deletes the folder "downloaded"
