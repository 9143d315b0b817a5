#pragma once
#include "engine/media/Film.h"

// A film that covers the whole screen. It fades in, and fades out at its end or when the player taps it. Meanwhile, the
// player cannot touch the screen below.
class PWVideoPlayer : public engine::Film {
public:
    bool init() override;
    // Decodes the film, as the game's films are scrambled. If it cannot be played, it counts as finished at once.
    void setEncryptVideoWithFile(const std::string& file);
    void showAndPlay(std::function<void()> playing = {});  // calls `playing` when the film has started
    void playInLoop();                                     // until the player taps the film
    // Fades the film out, and then calls onFinishVideo and `hidden`. The owner then has to remove this node.
    void hide(std::function<void()> hidden = {});

    std::function<void()> onFinishVideo;

private:
    void addBtnEvent();
    void fade(int opacity, std::function<void()> faded);  // over one second

    std::function<void()> _afterHiding;
    bool _isLooping = false, _isHiding = false;
};
