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
    setSwallowingTouches(true);
    setOpacity(0);
    return true;
}

void PWVideoPlayer::setEncryptVideoWithFile(const std::string& file) {
    auto film = readFile(file);
    if (!film)
        logError("The film %s cannot be read", file.c_str());
    else if (writeFile(unpackedFilm(), *film))
        setFile(unpackedFilm());
}

void PWVideoPlayer::showAndPlay(std::function<void()> playing) {
    pause();
    seekTo(0);
    _isHiding = false;
    fade(255, [this, playing = std::move(playing)] {
        addBtnEvent();
        play();
        if (playing) post(playing);
        removeFile(unpackedFilm());
    });
}

void PWVideoPlayer::playInLoop() {
    _isLooping = true;
    addBtnEvent();
    play();
}

void PWVideoPlayer::hide(std::function<void()> hidden) {
    if (hidden) _hidden = std::move(hidden);  // also during the fade that a tap has begun
    if (_isHiding) return;
    _isHiding = true;
    fade(0, [this] {
        const std::function<void()> hidden = std::move(_hidden);  // a local copy: onFinishVideo may delete this player
        _hidden = {};
        notify(onFinishVideo);
        if (hidden) hidden();
    });
}

void PWVideoPlayer::addBtnEvent() {
    onTouch([this](Widget*, TouchPhase phase) {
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
