#pragma once
#include "engine/media/Film.h"

// A film over the whole screen. It fades in, and out again at its end or when the player taps it; nothing below it can
// be touched meanwhile.
class PWVideoPlayer : public engine::Film {
public:
    bool init() override;
    // A packed film is unpacked first, to a file that goes once it plays. One that cannot be read ends at once.
    void setEncryptVideoWithFile(const std::string& file);
    void showAndPlay(std::function<void()> playing = {});
    void playInLoop();
    // Its owner then removes it.
    void hide(std::function<void()> hidden = {});

    std::function<void()> onFinishVideo;

private:
    void addBtnEvent();
    void fade(int opacity, std::function<void()> faded);
    std::function<void()> _hidden;
    bool _isLooping = false, _isHiding = false;
};
