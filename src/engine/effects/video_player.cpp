/*
 * Decodes a video with FFmpeg on its own thread and converts the pictures to RGBA. The constructor
 * opens the file on the caller's thread, so error and duration are settled before the worker
 * starts. Pictures then go from the worker into ready, from there to shown when their time comes,
 * and through used back to the worker. The worker waits while enough are ready, and picture_at
 * wakes it after taking what is due.
 */
#include "engine/effects/video_player.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/imgutils.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace {

// Bounds the memory as well as the lead: a picture of 1920 x 1080 takes about 8 MB.
constexpr std::size_t pictures_ahead = 4;
constexpr std::int64_t most_pixels = 4096 * 2304;

}

struct video_player::decoder {
    struct free_format {
        // FFmpeg wants the address of the pointer in order to null it; here that is the deleter's
        // own copy.
        void operator()(AVFormatContext* p) const { avformat_close_input(&p); }
    };
    struct free_codec {
        void operator()(AVCodecContext* p) const { avcodec_free_context(&p); }
    };
    struct free_frame {
        void operator()(AVFrame* p) const { av_frame_free(&p); }
    };
    struct free_packet {
        void operator()(AVPacket* p) const { av_packet_free(&p); }
    };
    struct free_scaler {
        void operator()(SwsContext* p) const { sws_freeContext(p); }
    };

    std::unique_ptr<AVFormatContext, free_format> format;
    std::unique_ptr<AVCodecContext, free_codec> codec;
    std::unique_ptr<AVFrame, free_frame> frame{av_frame_alloc()};
    std::unique_ptr<AVPacket, free_packet> packet{av_packet_alloc()};
    std::unique_ptr<SwsContext, free_scaler> scaler;
    int stream = -1;
    // round_start is the summed duration of the finished rounds and is added to the time of each
    // picture.
    double duration = 0, round_start = 0;
    std::string error;

    std::thread worker;
    std::mutex lock;  // guards what follows
    std::condition_variable wanted;
    std::deque<video_picture> ready, used;  // used ones lend their memory to the next
    // The worker doesn't touch this one, so the pointer from picture_at can be read without the
    // lock until the next call.
    video_picture shown;
    bool ending = false;
    // Atomic because set_loop writes it while the worker reads it without the lock.
    std::atomic<bool> loop = false;

    // Setting ending under the lock keeps the worker from missing it between its check and its
    // wait. The join has to come before the members go, since the worker uses the codec and the
    // queues. After a failed open there is no thread to join.
    ~decoder()
    {
        {
            const std::lock_guard hold(lock);
            ending = true;
        }
        wanted.notify_all();
        if (worker.joinable())
            worker.join();
    }

    // Gives what is wrong, or nothing.
    const char* open(const std::string& file)
    {
        AVFormatContext* opened = nullptr;
        if (avformat_open_input(&opened, file.c_str(), nullptr, nullptr) < 0)
            return "it can't be read";
        format.reset(opened);
        const AVCodec* kind = nullptr;
        if (avformat_find_stream_info(format.get(), nullptr) < 0
            || (stream = av_find_best_stream(format.get(), AVMEDIA_TYPE_VIDEO, -1, -1, &kind, 0)) < 0)
            return "it holds no pictures";
        codec.reset(avcodec_alloc_context3(kind));
        avcodec_parameters_to_context(codec.get(), format->streams[stream]->codecpar);
        codec->thread_count = 2;  // more would delay the first picture
        codec->max_pixels = most_pixels;
        if (avcodec_open2(codec.get(), kind, nullptr) < 0 || codec->width <= 0 || codec->height <= 0)
            return "its pictures can't be decoded";
        // From units of 1 / AV_TIME_BASE seconds to milliseconds: 2,500,000 gives 2500. An unknown
        // duration is not positive and becomes 0.
        duration = format->duration > 0 ? format->duration * 1000.0 / AV_TIME_BASE : 0;
        return nullptr;
    }

    void run()
    {
        // The loop flag is read at the end of each round. Without a duration there is no second
        // round, as its times could not follow on from the first.
        while (decode_round() && loop && duration > 0) {
            round_start += duration;
            // After the drain at the end of a round the codec takes no packets until it is
            // flushed.
            avcodec_flush_buffers(codec.get());
            if (av_seek_frame(format.get(), stream, 0, AVSEEK_FLAG_BACKWARD) < 0)
                return;
        }
    }

    // Decodes the video from its start to its end. False when the player closes.
    bool decode_round()
    {
        while (av_read_frame(format.get(), packet.get()) >= 0) {
            const bool ours = packet->stream_index == stream;
            if (ours)
                avcodec_send_packet(codec.get(), packet.get());
            av_packet_unref(packet.get());
            // Frames are fetched after each packet, since a codec with a full output refuses
            // further input.
            if (ours && !take_frames())
                return false;
        }
        avcodec_send_packet(codec.get(), nullptr);  // brings out the last pictures
        return take_frames();
    }

    bool take_frames()
    {
        // A negative result ends the loop: the codec wants another packet or is drained.
        while (avcodec_receive_frame(codec.get(), frame.get()) >= 0)
            if (!deliver())
                return false;
        return true;
    }

    bool deliver()
    {
        video_picture picture;
        {
            std::unique_lock hold(lock);
            // Only this thread adds to ready, so there is still room when the lock is taken again
            // below.
            wanted.wait(hold, [&] { return ending || ready.size() < pictures_ahead; });
            if (ending)
                return false;
            if (!used.empty()) {
                picture = std::move(used.front());
                used.pop_front();
            }
        }
        // Done without the lock, so that picture_at doesn't wait for a conversion.
        convert(picture);
        const std::lock_guard hold(lock);
        ready.push_back(std::move(picture));
        return !ending;
    }

    void convert(video_picture& picture)
    {
        picture.width = codec->width;
        picture.height = codec->height;
        picture.pixels.resize(std::size_t(picture.width) * picture.height * 4);
        const std::int64_t stamp = frame->best_effort_timestamp == AV_NOPTS_VALUE ? 0 : frame->best_effort_timestamp;
        // The stamp counts in units of the stream's time base: 50 at 1/25 second is 2000 ms into
        // the round.
        picture.time = round_start + stamp * av_q2d(format->streams[stream]->time_base) * 1000;
        // The call returns the old context if it still fits, or frees it and makes another. The
        // pointer must therefore be released first, or it would be freed twice.
        scaler.reset(sws_getCachedContext(scaler.release(), frame->width, frame->height, AVPixelFormat(frame->format),
            picture.width, picture.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
        std::uint8_t* rows[] = {picture.pixels.data(), nullptr, nullptr, nullptr};
        const int strides[] = {picture.width * 4, 0, 0, 0};
        if (scaler)
            sws_scale(scaler.get(), frame->data, frame->linesize, 0, frame->height, rows, strides);
    }
};

video_player::video_player(const std::string& file) : decoder_(std::make_unique<decoder>())
{
    av_log_set_level(AV_LOG_QUIET);  // one line of ours says what is wrong
    if (const char* error = decoder_->open(file))
        decoder_->error = error;
    else
        decoder_->worker = std::thread([this] { decoder_->run(); });
}

// Defaulted here because the decoder has to be a complete type to be deleted.
video_player::~video_player() = default;
bool video_player::ok() const { return decoder_->error.empty(); }
const std::string& video_player::error() const { return decoder_->error; }
double video_player::duration() const { return ok() ? decoder_->duration : 0; }
void video_player::set_loop(bool loop) { decoder_->loop = loop; }

const video_picture* video_player::picture_at(double milliseconds)
{
    decoder& d = *decoder_;
    {
        const std::lock_guard hold(d.lock);
        // Takes everything that is due and keeps the last, so a slow game skips pictures: with 0,
        // 40, 80 and 120 ready, 90 shows 80. Once nothing more comes, shown stays as it is.
        while (!d.ready.empty() && d.ready.front().time <= milliseconds) {
            d.used.push_back(std::exchange(d.shown, std::move(d.ready.front())));
            d.ready.pop_front();
        }
    }
    d.wanted.notify_one();
    return d.shown.pixels.empty() ? nullptr : &d.shown;
}
