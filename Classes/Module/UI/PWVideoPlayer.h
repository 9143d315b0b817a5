#pragma once
#include "engine/media/Film.h"

// A film that covers the whole screen. It fades in, and fades out at its end or when the player taps it. Nothing below
// it can be touched meanwhile.
class PWVideoPlayer : public engine::Film {
public:
    bool init() override;
    // Unscrambles the film into a temporary file, which is deleted once it plays. A film that cannot be read ends at
    // once.
    void setEncryptVideoWithFile(const std::string& file);
    void showAndPlay(std::function<void()> playing = {});
    void playInLoop();
    // Fades out, then calls onFinishVideo and `hidden`. The owner has to remove the player afterwards.
    void hide(std::function<void()> hidden = {});

    std::function<void()> onFinishVideo;

private:
    void addBtnEvent();
    void fade(int opacity, std::function<void()> faded);

    std::function<void()> _hidden;  // called at the end of hide()
    bool _isLooping = false, _isHiding = false;
};
