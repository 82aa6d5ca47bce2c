// make_boot_video SOURCES ART FOLDER FFMPEG
// Makes MV_boot.mp4 in FOLDER from the game's pictures, unless neither they nor SOURCES have changed.
// make_boot_video --look ART FILE TIME writes the picture of one moment, as PPM.

#include "core/data_formats.h"
#include "core/files.h"
#include "night.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>

namespace {

constexpr int pictures_a_second = 24;

// File contents and sprite pixels go in, file names do not. A file that cannot be read counts as
// empty.
std::string digest_of(const std::string& sources, const sprite_album& album)
{
    std::string all = album.pixels();
    for (const std::string& file : list_folder(sources).files)
        all += read_file(sources + "/" + file).value_or("");
    return md5(all);
}

void encode(const sprite_album& album, const std::string& ffmpeg)
{
    const std::string size = std::to_string(night::width) + "x" + std::to_string(night::height);
    // Raw video has no header, so the size, the pixel format and the rate given here must match
    // what the loop below writes. The output has no folder in its name: it lands in the working
    // folder, which main sets beforehand.
    const std::string command = "'" + ffmpeg + "' -loglevel error -y -f rawvideo -pix_fmt rgb24 -s " + size + " -r "
        + std::to_string(pictures_a_second)
        + " -i - -vf scale=1920:1080:flags=neighbor -c:v libx264 -preset superfast -crf 18"
          " -pix_fmt yuv420p -threads 4 -fflags +bitexact -flags:v +bitexact -movflags +faststart MV_boot.mp4";
    FILE* pipe = popen(command.c_str(), "w");
    if (!pipe)
        throw std::runtime_error("ffmpeg does not start");
    night scene(album);
    bool complete = true;
    // 6 seconds at 24 a second make 144 pictures; number 36 shows the moment 1.5.
    for (int i = 0; i < night::seconds * pictures_a_second; ++i) {
        const std::vector<std::uint8_t> picture = scene.picture_at(double(i) / pictures_a_second);
        // After one short write `complete` stays false and nothing more is written, but the loop
        // still runs out and the pipe still gets closed.
        complete = complete && std::fwrite(picture.data(), 1, picture.size(), pipe) == picture.size();
    }
    // pclose stands first so that it runs in either case: it waits for ffmpeg and fetches its exit
    // status.
    if (pclose(pipe) != 0 || !complete)
        throw std::runtime_error("ffmpeg failed");
}

void look(const std::string& art, const std::string& file, double time)
{
    const std::vector<std::uint8_t> picture = night(sprite_album(art)).picture_at(time);
    // Binary mode keeps bytes that happen to equal a line break unchanged.
    std::ofstream(file, std::ios::binary) << "P6 " << night::width << ' ' << night::height << " 255\n"
                                          << std::string(picture.begin(), picture.end());
}

}

int main(int count, char** words)
{
    // The program's own name counts too, so both ways of calling take four words.
    if (count != 5) {
        std::cerr << "make_boot_video SOURCES ART FOLDER FFMPEG, or --look ART FILE TIME\n";
        return 2;
    }
    try {
        if (std::string(words[1]) == "--look") {
            look(words[2], words[3], std::stod(words[4]));
            return 0;
        }
        const sprite_album album(words[2]);
        const std::string digest = digest_of(words[1], album), mark = std::string(words[2]) + "/boot_video_made_from";
        std::filesystem::current_path(words[3]);
        // A missing mark compares unequal to the digest, so the video is made again.
        if (file_exists("MV_boot.mp4") && read_file(mark) == digest)
            return 0;
        encode(album, words[4]);
        // encode throws when it fails, which skips this line, so the new digest is not recorded
        // for a failed video.
        write_file(mark, digest);
    } catch (const std::exception& e) {
        std::cerr << "make_boot_video: " << e.what() << '\n';
        return 1;
    }
}
