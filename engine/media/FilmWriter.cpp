#include "engine/media/FilmWriter.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace engine {

struct FilmWriter::Work {
    AVFormatContext* file = nullptr;
    AVCodecContext* codec = nullptr;
    AVFrame* frame = av_frame_alloc();
    AVPacket* packet = av_packet_alloc();
    SwsContext* toYuv = nullptr;
    bool isGood = false;

    ~Work() {
        if (file) avio_closep(&file->pb);
        avformat_free_context(file);
        avcodec_free_context(&codec);
        av_frame_free(&frame);
        av_packet_free(&packet);
        sws_freeContext(toYuv);
    }

    bool open(const std::string& path, int width, int height, int picturesPerSecond) {
        // Not H.264: an app with many players would have to pay licence fees for the decoder.
        const AVCodec* format = avcodec_find_encoder(AV_CODEC_ID_VP9);
        if (!format || avformat_alloc_output_context2(&file, nullptr, "mp4", path.c_str()) < 0) return false;
        codec = avcodec_alloc_context3(format);
        codec->width = frame->width = width;
        codec->height = frame->height = height;
        codec->pix_fmt = AV_PIX_FMT_YUV420P;
        frame->format = codec->pix_fmt;
        codec->time_base = {1, picturesPerSecond};
        codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
        av_opt_set(codec->priv_data, "deadline", "realtime", 0);
        av_opt_set(codec->priv_data, "cpu-used", "8", 0);
        // The quality, from 0 (the best) to 63.
        av_opt_set(codec->priv_data, "crf", "30", 0);
        toYuv = sws_getContext(width, height, AV_PIX_FMT_RGBA, width, height, codec->pix_fmt, SWS_BILINEAR, nullptr,
                               nullptr, nullptr);
        if (avcodec_open2(codec, format, nullptr) < 0 || av_frame_get_buffer(frame, 0) < 0) return false;
        AVStream* stream = avformat_new_stream(file, nullptr);
        if (avcodec_parameters_from_context(stream->codecpar, codec) < 0) return false;
        return avio_open(&file->pb, path.c_str(), AVIO_FLAG_WRITE) >= 0 && avformat_write_header(file, nullptr) >= 0;
    }

    // The encoder keeps some pictures back. At the end, null writes these, too.
    bool encode(const AVFrame* picture) {
        if (avcodec_send_frame(codec, picture) < 0) return false;
        while (avcodec_receive_packet(codec, packet) >= 0) {
            packet->duration = 1;
            av_packet_rescale_ts(packet, codec->time_base, file->streams[0]->time_base);
            if (av_interleaved_write_frame(file, packet) < 0) return false;
        }
        return true;
    }
};

FilmWriter::FilmWriter(const std::string& path, Size size, int picturesPerSecond) : _work(new Work) {
    av_log_set_level(AV_LOG_ERROR);
    _work->isGood = _work->open(path, static_cast<int>(size.width), static_cast<int>(size.height), picturesPerSecond);
    _work->frame->pts = -1;
}

FilmWriter::~FilmWriter() = default;

bool FilmWriter::addPicture(const std::vector<std::uint8_t>& pixels) {
    Work& work = *_work;
    // New memory, if the encoder still uses that of the last picture.
    work.isGood = work.isGood && av_frame_make_writable(work.frame) >= 0;
    if (!work.isGood) return false;
    const std::uint8_t* picture[] = {pixels.data()};
    const int rowLength[] = {4 * work.codec->width};
    // A film stores brightness and colour, not red, green and blue.
    sws_scale(work.toYuv, picture, rowLength, 0, work.codec->height, work.frame->data, work.frame->linesize);
    ++work.frame->pts;  // the picture's number, from 0
    work.isGood = work.encode(work.frame);
    return work.isGood;
}

bool FilmWriter::finish() { return _work->isGood && _work->encode(nullptr) && av_write_trailer(_work->file) >= 0; }

}  // namespace engine
