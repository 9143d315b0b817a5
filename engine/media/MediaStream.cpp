#include "engine/media/MediaStream.h"
#include <algorithm>
#include <cstdio>

namespace engine {

// Lets FFmpeg read a file from memory.
class MediaStream::Memory {
public:
    explicit Memory(std::vector<std::uint8_t> bytes) : _bytes(std::move(bytes)) {
        constexpr int size = 1 << 14;
        _reader = avio_alloc_context(static_cast<std::uint8_t*>(av_malloc(size)), size, 0, this, read, nullptr, seek);
    }
    Memory(const Memory&) = delete;
    ~Memory() {
        av_free(_reader->buffer);
        avio_context_free(&_reader);
    }
    AVIOContext* reader() const { return _reader; }

private:
    static int read(void* self, std::uint8_t* buffer, int bufferSize) {
        auto& file = *static_cast<Memory*>(self);
        const auto count = std::min(static_cast<std::size_t>(bufferSize), file._bytes.size() - file._position);
        std::copy_n(file._bytes.data() + file._position, count, buffer);
        file._position += count;
        return count ? static_cast<int>(count) : AVERROR_EOF;
    }

    // FFmpeg also calls this to learn the file's size.
    static std::int64_t seek(void* self, std::int64_t offset, int origin) {
        auto& file = *static_cast<Memory*>(self);
        const auto size = static_cast<std::int64_t>(file._bytes.size());
        if (origin & AVSEEK_SIZE) return size;
        std::int64_t position = offset;
        if (origin == SEEK_CUR) position += static_cast<std::int64_t>(file._position);
        if (origin == SEEK_END) position += size;
        if (position < 0 || position > size) return AVERROR(EINVAL);
        file._position = static_cast<std::size_t>(position);
        return position;
    }

    std::vector<std::uint8_t> _bytes;
    std::size_t _position = 0;
    AVIOContext* _reader;
};

MediaStream::MediaStream() = default;
MediaStream::~MediaStream() = default;

std::unique_ptr<MediaStream> MediaStream::open(const std::string& path, AVMediaType type) {
    auto stream = std::make_unique<MediaStream>();
    return stream->open("file:" + path, "mov,matroska", type) ? std::move(stream) : nullptr;
}

std::unique_ptr<MediaStream> MediaStream::openSound(std::vector<std::uint8_t> file) {
    auto stream = std::make_unique<MediaStream>();
    stream->_memory = std::make_unique<Memory>(std::move(file));
    return stream->open("", "ogg,wav,mp3,flac", AVMEDIA_TYPE_AUDIO) ? std::move(stream) : nullptr;
}

// Opens the file at `path` or, if `memory` is not null, the one that `memory` reads, which needs no path. Returns null
// if the file has none of the allowed `formats`.
static AVFormatContext* openMediaFile(const std::string& path, AVIOContext* memory, const char* formats) {
    AVDictionary* options = nullptr;
    // For safety, callers only allow formats whose files cannot refer to other files or URLs.
    av_dict_set(&options, "format_whitelist", formats, 0);
    av_dict_set(&options, "protocol_whitelist", "file", 0);
    AVFormatContext* file = avformat_alloc_context();
    file->pb = memory;
    const bool isOpen = avformat_open_input(&file, path.c_str(), nullptr, &options) >= 0;
    av_dict_free(&options);
    return isOpen ? file : nullptr;  // otherwise, FFmpeg has deleted it
}

// Prepares a film or a sound for decoding. A film has both pictures and sound: `type` tells which of them to decode.
// `formats` are the allowed kinds of files, as in "ogg,wav". If _memory is set, it has the file's content, and `path`
// is empty.
bool MediaStream::open(const std::string& path, const char* formats, AVMediaType type) {
    av_log_set_level(AV_LOG_QUIET);  // else FFmpeg would print its own messages
    AVFormatContext* file = openMediaFile(path, _memory ? _memory->reader() : nullptr, formats);
    if (!file) return false;
    _file.reset(file);
    if (avformat_find_stream_info(file, nullptr) < 0) return false;
    constexpr int anyStream = -1, noFlags = 0;
    const AVCodec* decoder = nullptr;
    const int index = av_find_best_stream(file, type, anyStream, anyStream, &decoder, noFlags);
    if (index < 0) return false;
    _stream = file->streams[index];
    _codec.reset(avcodec_alloc_context3(decoder));
    avcodec_parameters_to_context(_codec.get(), _stream->codecpar);
    return avcodec_open2(_codec.get(), decoder, nullptr) >= 0;
}

double MediaStream::duration() const {
    return _file->duration == AV_NOPTS_VALUE ? 0 : static_cast<double>(_file->duration) / AV_TIME_BASE;
}

bool MediaStream::decodeNextFrame() {
    int result = avcodec_receive_frame(_codec.get(), _next.get());
    while (result == AVERROR(EAGAIN)) {  // the decoder needs more data
        decodeNextPacket();
        result = avcodec_receive_frame(_codec.get(), _next.get());
    }
    if (result != 0) return false;  // the end, or a broken file
    // Only now, so that _frame keeps the last picture at the end of the file.
    _frame.swap(_next);
    return true;
}

// A packet is a small piece of the compressed file. The decoder may need several for one picture.
void MediaStream::decodeNextPacket() {
    const bool isAtEnd = av_read_frame(_file.get(), _packet.get()) < 0;
    if (isAtEnd) {
        avcodec_send_packet(_codec.get(), nullptr);  // for the frames that the decoder has kept back
        return;
    }
    if (_packet->stream_index == _stream->index) avcodec_send_packet(_codec.get(), _packet.get());
    av_packet_unref(_packet.get());
}

double MediaStream::frameStartTime() const {
    const auto streamStart = std::max<std::int64_t>(0, _stream->start_time);
    return static_cast<double>(_frame->best_effort_timestamp - streamStart) * av_q2d(_stream->time_base);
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
