#include "Module/UI/PWVideoPlayer.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/scene/Action.h"

using namespace engine;

static std::string unpackedFilm() { return writablePath() + "tmp.mp4"; }

bool PWVideoPlayer::init() {
    setSize(viewSize());
    setPosition({viewSize().width / 2, viewSize().height / 2});
    setTouchEnabled(true);
    setSwallowingTouches(true);  // else a tap on the film would also reach the screen behind it
    setOpacity(0);               // until showAndPlay() fades the film in
    return true;
}

// Writes a readable copy, which showAndPlay() deletes.
void PWVideoPlayer::setEncryptVideoWithFile(const std::string& file) {
    auto film = readFile(file);
    if (!film)
        logError("The film %s cannot be read", file.c_str());
    else if (writeFile(unpackedFilm(), *film))
        setFile(unpackedFilm());
}

// Fades in the first picture of the film, and then plays it.
void PWVideoPlayer::showAndPlay(std::function<void()> playing) {
    constexpr int visible = 255;
    pause();
    seekTo(0);
    _isHiding = false;  // lets hide() work again if the film was shown before
    fade(visible, [this, playing = std::move(playing)] {
        addBtnEvent();  // from now on, a tap ends the film
        play();
        if (playing) post(playing);  // in the next frame, when the film runs
        // Deletes the readable copy of the scrambled film. play() has opened the file, and can still read it.
        removeFile(unpackedFilm());
    });
}

void PWVideoPlayer::playInLoop() {
    _isLooping = true;
    addBtnEvent();
    play();
}

void PWVideoPlayer::hide(std::function<void()> hidden) {
    if (hidden) _afterHiding = std::move(hidden);
    if (_isHiding) return;
    _isHiding = true;
    constexpr int invisible = 0;
    fade(invisible, [this] {
        const std::function<void()> afterHiding = std::exchange(_afterHiding, {});
        notify(onFinishVideo);  // may delete this PWVideoPlayer, so no member is used after this line
        if (afterHiding) afterHiding();
    });
}

// From now on, a tap closes the film. At its end, the film closes by itself or, if it plays in a loop, begins again.
void PWVideoPlayer::addBtnEvent() {
    setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) hide();
    });
    onEvent = [this](Film*, Event event) {
        if (event != Event::Completed) return;
        if (_isLooping)
            play();
        else
            hide();
    };
}

void PWVideoPlayer::fade(int opacity, std::function<void()> faded) {
    run(sequence({easeExponentialOut(fadeTo(1, opacity)), call(std::move(faded))}));
}
