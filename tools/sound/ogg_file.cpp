/*
 * Encodes a recording as an Ogg Vorbis file held in a string. Samples go to the encoder in pieces,
 * which gives back blocks; blocks become packets, packets gather in the stream, and finished pages
 * are appended to the result. The three header packets have to come first, and the end of the
 * sound has to be announced so that the encoder gives out what it still holds.
 */
#include "ogg_file.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr float quality = 0.6f;
// With a fixed number the same sound gives the same bytes.
constexpr int stream_number = 1;  // programs that write one file at a time often draw it at random

void append(std::string& out, const ogg_page& page)
{
    out.append(reinterpret_cast<const char*>(page.header), page.header_len);
    out.append(reinterpret_cast<const char*>(page.body), page.body_len);
}

}

std::string write_ogg(const recording& sound)
{
    const int channels = sound.stereo() ? 2 : 1;
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, channels, sample_rate, quality) != 0)
        throw std::runtime_error("the Vorbis encoder refuses the format");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state encoder;
    vorbis_analysis_init(&encoder, &info);
    vorbis_block block;
    vorbis_block_init(&encoder, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, stream_number);

    std::string out;
    ogg_packet head[3];
    vorbis_analysis_headerout(&encoder, &comment, &head[0], &head[1], &head[2]);
    for (ogg_packet& packet : head)
        ogg_stream_packetin(&stream, &packet);
    ogg_page page;
    // flush ends the page even if it isn't full, because the audio has to begin on a new one.
    while (ogg_stream_flush(&stream, &page))
        append(out, page);

    constexpr std::size_t piece = 4096;
    // The <= matters: 8192 samples need a third round with a count of 0, which announces the end.
    // With 5000 samples the second round writes 904 and announces it at once.
    for (std::size_t start = 0; start <= sound.left.size(); start += piece) {
        const std::size_t count = std::min(piece, sound.left.size() - start);
        if (count > 0) {
            float** buffer = vorbis_analysis_buffer(&encoder, int(count));
            std::copy_n(sound.left.begin() + start, count, buffer[0]);
            if (channels == 2)
                std::copy_n(sound.right.begin() + start, count, buffer[1]);
            vorbis_analysis_wrote(&encoder, int(count));
        }
        if (count < piece)
            vorbis_analysis_wrote(&encoder, 0);
        while (vorbis_analysis_blockout(&encoder, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&encoder, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                while (ogg_stream_pageout(&stream, &page))
                    append(out, page);
            }
        }
        if (count < piece)
            break;
    }
    // pageout gives only pages that are due, so the rest is forced out here.
    while (ogg_stream_flush(&stream, &page))
        append(out, page);

    // Taken down in reverse, since the encoder still refers to info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&encoder);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return out;
}
