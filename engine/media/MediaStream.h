#pragma once
#include <memory>
#include <string>
#include <vector>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

// The pictures or the sound of a file, decoded piece by piece. The file may be deleted meanwhile.
class MediaStream {
public:
    // `type`: pictures or sound. Null if the file has no such stream, or its format is unknown.
    static std::unique_ptr<MediaStream> open(const std::string& path, AVMediaType type);
    // Null if the sound cannot be decoded.
    static std::unique_ptr<MediaStream> openSound(std::vector<std::uint8_t> file);
    MediaStream();  // only for open() and openSound()
    ~MediaStream();

    double duration() const;  // in seconds; 0: unknown
    const AVCodecContext& format() const { return *_codec; }

    // A frame is a picture, or a few samples of a sound.
    bool decodeNextFrame();  // false at the end of the file
    const AVFrame& frame() const { return *_frame; }
    double frameStartTime() const;  // in seconds
    double frameLength() const;     // of each picture, in seconds
    void seek(double time);         // to that time, or shortly before

private:
    class Memory;
    bool open(const std::string& path, const char* formats, AVMediaType type);  // `formats`: those that are allowed
    void decodeNextPacket();

    struct Free {
        void operator()(AVFormatContext* file) const { avformat_close_input(&file); }
        void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
        void operator()(AVPacket* packet) const { av_packet_free(&packet); }
        void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    };
    std::unique_ptr<Memory> _memory;  // only after openSound()
    std::unique_ptr<AVFormatContext, Free> _file;
    std::unique_ptr<AVCodecContext, Free> _codec;
    std::unique_ptr<AVPacket, Free> _packet{av_packet_alloc()};
    std::unique_ptr<AVFrame, Free> _frame{av_frame_alloc()};
    std::unique_ptr<AVFrame, Free> _next{av_frame_alloc()};
    AVStream* _stream = nullptr;
};

}  // namespace engine
