#pragma once
#include "engine/media/Film.h"

// A film over the whole screen. It fades in, and fades out at its end or when the player taps it.
class PWVideoPlayer : public engine::Film {
public:
    bool init() override;
    // The game's films are scrambled. One that cannot be played counts as finished at once.
    void setEncryptVideoWithFile(const std::string& file);
    void showAndPlay(std::function<void()> playing = {});  // calls `playing` when the film has started
    void playInLoop();                                     // until a tap
    // Calls onFinishVideo and `hidden` when the film has faded out. The owner then has to remove this node.
    void hide(std::function<void()> hidden = {});

    std::function<void()> onFinishVideo;

private:
    void addBtnEvent();
    void fade(int opacity, std::function<void()> faded);  // over one second

    std::function<void()> _afterHiding;
    bool _isLooping = false, _isHiding = false;
};
