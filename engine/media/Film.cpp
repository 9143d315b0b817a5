#include "engine/media/Film.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/io/Files.h"
#include "engine/media/FilmSound.h"
#include "engine/media/MediaStream.h"
#include <algorithm>
#include <cmath>

extern "C" {
#include <libavutil/mem.h>
#include <libswscale/swscale.h>
}

namespace engine {

struct Film::Reel {
    std::unique_ptr<MediaStream> pictures;  // null if the film cannot be played
    std::unique_ptr<FilmSound> sound;       // null for a silent film
    RefPtr<Texture> texture;
    double shownTime = -INFINITY;  // of the present picture, in seconds; -infinity: none yet
    SwsContext* converter = nullptr;

    explicit Reel(const std::string& file) {
        std::string path = fullPath(file);
        pictures = MediaStream::open(path, AVMEDIA_TYPE_VIDEO);
        if (!pictures || pictures->duration() <= 0) {
            logWarning("The film %s %s", file.c_str(), path.empty() ? "is missing" : "cannot be played");
            pictures = nullptr;
            return;
        }
        sound = FilmSound::open(path);
        constexpr int maxSide = 4096;
        texture = make<Texture>(Size{static_cast<float>(std::min(pictures->format().width, maxSide)),
                                     static_cast<float>(std::min(pictures->format().height, maxSide))});
    }
    ~Reel() { sws_freeContext(converter); }

    double duration() const { return pictures ? pictures->duration() : 0; }

    // All pictures up to `time` must be decoded, as each builds on the one before.
    void showPictureAt(double time) {
        constexpr double maxDecoded = 2;  // in seconds; farther ahead, seeking is faster
        const bool needsSeek = time < shownTime || time > shownTime + maxDecoded;
        if (needsSeek) {
            pictures->seek(time);
            shownTime = -INFINITY;
        }
        bool isNew = false;
        while (shownTime + pictures->frameLength() <= time && pictures->decodeNextFrame()) {
            shownTime = pictures->frameStartTime();
            isNew = true;
        }
        if (isNew) copyToTexture(pictures->frame());
    }

    void copyToTexture(const AVFrame& frame) {
        int width = static_cast<int>(texture->size().width), height = static_cast<int>(texture->size().height);
        converter = sws_getCachedContext(converter, frame.width, frame.height, static_cast<AVPixelFormat>(frame.format),
                                         width, height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
        if (!converter) return;
        const std::size_t size = std::size_t{4} * width * height;
        // Not a vector: sws_scale() needs memory that is aligned by av_malloc().
        const std::unique_ptr<void, decltype(&av_free)> rows(av_malloc(size), av_free);
        if (!rows) return;
        auto* pixels = static_cast<std::uint8_t*>(rows.get());
        int rowSize = width * 4;
        sws_scale(converter, frame.data, frame.linesize, 0, frame.height, &pixels, &rowSize);
        texture->setPixels({pixels, pixels + size});
    }
};

Film::Film() { setUpdating(true); }
Film::~Film() = default;

void Film::setFile(const std::string& file) {
    _file = file;
    _reel = nullptr;
    _time = 0;
    _playing = false;
}

void Film::play() {
    if (_playing) return;
    if (!_reel) _reel = std::make_unique<Reel>(_file);
    if (_time >= _reel->duration()) _time = 0;
    _playing = true;
    _startFrame = frameNumber();  // from the game's next frame on, update() moves the film forward
    notify(onEvent, this, Event::Playing);
}

void Film::pause() {
    if (_playing) stopPlaying(Event::Paused);
}

void Film::seekTo(float seconds) { _time = std::max(0.f, seconds); }

void Film::update(float seconds) {
    const bool hasJustBegun = _startFrame == frameNumber();  // if so, `seconds` passed before the film began
    if (!_playing || hasJustBegun) return;
    _time = std::min(_time + seconds, _reel->duration());
    if (_time >= _reel->duration())
        stopPlaying(Event::Completed);
    else if (_reel->sound)
        _reel->sound->syncTo(_time);
}

void Film::stopPlaying(Event reason) {
    _playing = false;
    if (_reel->sound) _reel->sound->silence();
    notify(onEvent, this, reason);
}

void Film::draw(Canvas& canvas, const Transform& toWorld, Color tint) {
    const bool hasPictures = _reel && _reel->pictures;
    if (!hasPictures || tint.a == 0) return;
    if (!canvas.isVisible(toWorld.apply(Rect{0, 0, size().width, size().height}))) return;
    _reel->showPictureAt(_time);
    const Size pictureSize = _reel->texture->size();
    const float scale = std::min(size().width / pictureSize.width, size().height / pictureSize.height);
    const Size shown = pictureSize * scale;
    const Rect middle{(size().width - shown.width) / 2, (size().height - shown.height) / 2, shown.width, shown.height};
    canvas.drawPicture(frameOf(_reel->texture), middle, toWorld, tint);
}

}  // namespace engine
