#pragma once
#include "engine/media/Film.h"

// A film that covers the whole screen. It fades in, and fades out at its end or when the player taps it. The screen
// below cannot be touched meanwhile.
class PWVideoPlayer : public engine::Film {
public:
    bool init() override;
    // The decoded film is a temporary file, which is deleted when the film plays. A broken film ends at once.
    void setEncryptVideoWithFile(const std::string& file);  // decodes this film, and chooses it
    void showAndPlay(std::function<void()> playing = {});   // calls `playing` when the film has started
    void playInLoop();
    // Fades out, then calls onFinishVideo and `hidden`. The owner has to remove the player afterwards.
    void hide(std::function<void()> hidden = {});

    std::function<void()> onFinishVideo;

private:
    void addBtnEvent();  // makes a tap end the film
    void fade(int opacity, std::function<void()> faded);

    std::function<void()> _hidden;  // the callback of hide()
    bool _isLooping = false, _isHiding = false;
};
