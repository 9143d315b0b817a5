#pragma once
#include "engine/media/Film.h"

// A film over the whole screen. It fades in, and out again at its end or when the player taps it; nothing below it can
// be touched meanwhile.
class PWVideoPlayer : public engine::Film {
public:
    bool init() override;
    // A packed film is first unpacked to a temporary file, which is deleted once it plays. An unreadable film ends at
    // once.
    void setEncryptVideoWithFile(const std::string& file);
    void showAndPlay(std::function<void()> playing = {});
    void playInLoop();
    // Fades out. The owner has to remove the player afterwards.
    void hide(std::function<void()> hidden = {});

    std::function<void()> onFinishVideo;

private:
    void addBtnEvent();
    void fade(int opacity, std::function<void()> faded);
    std::function<void()> _hidden;
    bool _isLooping = false, _isHiding = false;
};
