#pragma once
#include "Module/UI/BaseCsb.h"

// The button that offers tickets for watching a video. After a video, it shows how many minutes remain until the next
// video. The button is visible only between show() and hide().
class CSBtnTV : public BaseCsb {
public:
    explicit CSBtnTV(engine::Node* layoutNode) : BaseCsb("btn_TV.csb", layoutNode) {}
    bool init() override;
    void show();  // makes the button appear, and starts the countdown
    void hide();  // makes the button disappear, and stops the countdown

private:
    void updateTimeLeft();  // updates the countdown, every second
    void showMinutes();     // writes how many minutes remain until the next video
};
