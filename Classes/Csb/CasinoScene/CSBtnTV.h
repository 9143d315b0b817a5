#pragma once
#include "Module/UI/BaseCsb.h"

// The button that offers tickets for watching a video. Between two videos it counts down the minutes. It is visible
// only between show() and hide().
class CSBtnTV : public BaseCsb {
public:
    explicit CSBtnTV(engine::Node* drawn) : BaseCsb("btn_TV.csb", drawn) {}
    bool init() override;
    void show();
    void hide();

private:
    void updateTimeLeft();
    void writeMinutes();
};
