#pragma once
#include "Module/UI/BaseCsb.h"

// The button that offers tickets for watching a video. After a video, it shows how many minutes remain until the next
// one. It is visible only between show() and hide().
class CSBtnTV : public BaseCsb {
public:
    explicit CSBtnTV(engine::Node* layoutNode) : BaseCsb("btn_TV.csb", layoutNode) {}
    bool init() override;
    void show();
    void hide();

private:
    void updateTimeLeft();
    void showMinutes();
};
