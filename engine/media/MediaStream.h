#pragma once
#include <memory>
#include <string>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

namespace engine {

// The pictures or the sound of a film, decoded frame by frame. The file stays open, so it may be deleted meanwhile.
class MediaStream {
public:
    // Null when the file has none of that kind, or none that can be decoded.
    static std::unique_ptr<MediaStream> open(const std::string& path, AVMediaType kind);

    double duration() const;  // of the whole film, in seconds
    const AVCodecContext& format() const { return *_codec; }

    // Decodes the next frame. False at the end, where the last one stays.
    bool advance();
    const AVFrame& frame() const { return *_frame; }
    double time() const;  // at which the frame begins, in seconds
    double frameLength() const;
    // The next frame will be one at or shortly before that time, from which decoding can start.
    void seek(double time);

private:
    struct Free {
        void operator()(AVFormatContext* file) const { avformat_close_input(&file); }
        void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
        void operator()(AVPacket* packet) const { av_packet_free(&packet); }
        void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    };
    std::unique_ptr<AVFormatContext, Free> _file;
    std::unique_ptr<AVCodecContext, Free> _codec;
    std::unique_ptr<AVPacket, Free> _packet{av_packet_alloc()};
    std::unique_ptr<AVFrame, Free> _frame{av_frame_alloc()}, _next{av_frame_alloc()};
    AVStream* _stream = nullptr;
};

}  // namespace engine
