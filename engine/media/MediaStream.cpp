#include "engine/media/MediaStream.h"
#include <algorithm>

namespace engine {

std::unique_ptr<MediaStream> MediaStream::open(const std::string& path, AVMediaType kind) {
    av_log_set_level(AV_LOG_QUIET);
    // Allow only self-contained formats, so that a film cannot refer to other files or URLs.
    AVDictionary* options = nullptr;
    av_dict_set(&options, "format_whitelist", "mov,matroska", 0);
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    AVFormatContext* file = nullptr;
    int opened = avformat_open_input(&file, ("file:" + path).c_str(), nullptr, &options);
    av_dict_free(&options);
    if (opened < 0) return nullptr;

    auto stream = std::make_unique<MediaStream>();
    stream->_file.reset(file);
    const AVCodec* decoder = nullptr;
    if (avformat_find_stream_info(file, nullptr) < 0) return nullptr;
    int index = av_find_best_stream(file, kind, -1, -1, &decoder, 0);
    if (index < 0) return nullptr;
    stream->_stream = file->streams[index];
    stream->_codec.reset(avcodec_alloc_context3(decoder));
    avcodec_parameters_to_context(stream->_codec.get(), stream->_stream->codecpar);
    if (avcodec_open2(stream->_codec.get(), decoder, nullptr) < 0) return nullptr;
    return stream;
}

double MediaStream::duration() const {
    return _file->duration == AV_NOPTS_VALUE ? 0 : static_cast<double>(_file->duration) / AV_TIME_BASE;
}

bool MediaStream::advance() {
    while (true) {
        int received = avcodec_receive_frame(_codec.get(), _next.get());
        if (received == 0) _frame.swap(_next);
        if (received != AVERROR(EAGAIN)) return received == 0;
        if (av_read_frame(_file.get(), _packet.get()) < 0) {
            avcodec_send_packet(_codec.get(), nullptr);  // flushes the decoder
            continue;
        }
        if (_packet->stream_index == _stream->index) avcodec_send_packet(_codec.get(), _packet.get());
        av_packet_unref(_packet.get());
    }
}

double MediaStream::time() const {
    return static_cast<double>(_frame->best_effort_timestamp - std::max<std::int64_t>(0, _stream->start_time)) *
           av_q2d(_stream->time_base);
}

double MediaStream::frameLength() const {
    double rate = av_q2d(av_guess_frame_rate(_file.get(), _stream, nullptr));
    return 1 / std::clamp(rate, 1., 240.);
}

void MediaStream::seek(double time) {
    auto stamp = static_cast<std::int64_t>(time / av_q2d(_stream->time_base));
    av_seek_frame(_file.get(), _stream->index, stamp, AVSEEK_FLAG_BACKWARD);
    avcodec_flush_buffers(_codec.get());
}

}  // namespace engine
