#include "Module/UI/PWVideoPlayer.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/View.h"
#include "engine/io/Files.h"
#include "engine/scene/Action.h"

using namespace engine;

static std::string unpackedFilm() { return writablePath() + "tmp.mp4"; }

// Covers the whole screen, but is invisible until the film fades in.
bool PWVideoPlayer::init() {
    setSize(viewSize());
    setPosition({viewSize().width / 2, viewSize().height / 2});
    setTouchEnabled(true);
    setSwallowingTouches(true);
    setOpacity(0);
    return true;
}

// The game's files are scrambled, so a film needs a readable copy. showAndPlay() deletes that copy.
void PWVideoPlayer::setEncryptVideoWithFile(const std::string& file) {
    auto film = readFile(file);
    if (!film)
        logError("The film %s cannot be read", file.c_str());
    else if (writeFile(unpackedFilm(), *film))
        setFile(unpackedFilm());
}

// Fades in the first picture of the film, then plays the film and calls `playing`.
void PWVideoPlayer::showAndPlay(std::function<void()> playing) {
    constexpr int visible = 255;
    pause();
    seekTo(0);
    _isHiding = false;
    fade(visible, [this, playing = std::move(playing)] {
        addBtnEvent();  // from now on, a tap ends the film
        play();
        if (playing) post(playing);  // calls `playing` in the next frame
        removeFile(unpackedFilm());  // deletes the decoded film; play() has opened it, and can still read it
    });
}

void PWVideoPlayer::playInLoop() {
    _isLooping = true;
    addBtnEvent();
    play();
}

// Fades the film out, and then calls `hidden`. Called when the film ends, when the player taps it, and by the owner. A
// second call does not start a new fade, but may still set the callback.
void PWVideoPlayer::hide(std::function<void()> hidden) {
    if (hidden) _hidden = std::move(hidden);
    if (_isHiding) return;
    _isHiding = true;
    constexpr int invisible = 0;
    fade(invisible, [this] {
        const std::function<void()> hidden = std::exchange(_hidden, {});
        notify(onFinishVideo);  // may delete this player, together with _hidden
        if (hidden) hidden();
    });
}

// A tap hides the film, and so does its end, unless it plays in a loop.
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
