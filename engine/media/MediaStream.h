#pragma once
#include <memory>
#include <string>
#include <vector>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

// The pictures or the sound of a file, decoded piece by piece. The file stays open, so it may be deleted meanwhile.
class MediaStream {
public:
    // Opens the pictures or the sound of a file: `type` says which. Returns null if the file has none that can be
    // decoded.
    static std::unique_ptr<MediaStream> open(const std::string& path, AVMediaType type);
    // Opens a sound file that is in memory. Returns null if it cannot be decoded.
    static std::unique_ptr<MediaStream> openSound(std::vector<std::uint8_t> file);
    MediaStream();
    ~MediaStream();

    double duration() const;  // the length of the whole film, in seconds
    const AVCodecContext& format() const { return *_codec; }

    // Decodes the next picture, or the next few samples of a sound.
    bool decodeNextFrame();                           // returns false at the end
    const AVFrame& frame() const { return *_frame; }  // what was decoded last
    double frameTime() const;                         // when frame() begins, in seconds from the start of the film
    double frameLength() const;                       // how long a picture is shown, in seconds
    void seek(double time);                           // continues at that time, or shortly before it

private:
    class Memory;
    bool open(const std::string& path, const char* formats, AVMediaType type);
    void decodeNextPacket();  // passes the next piece of the file to the decoder

    struct Free {
        void operator()(AVFormatContext* file) const { avformat_close_input(&file); }
        void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
        void operator()(AVPacket* packet) const { av_packet_free(&packet); }
        void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    };
    std::unique_ptr<Memory> _memory;  // the file's content if it was opened by openSound(), else null
    std::unique_ptr<AVFormatContext, Free> _file;
    std::unique_ptr<AVCodecContext, Free> _codec;
    std::unique_ptr<AVPacket, Free> _packet{av_packet_alloc()};
    std::unique_ptr<AVFrame, Free> _frame{av_frame_alloc()};
    std::unique_ptr<AVFrame, Free> _next{av_frame_alloc()};  // the memory into which the next frame is decoded
    AVStream* _stream = nullptr;
};

}  // namespace engine
