#pragma once
#include "Module/UI/BaseCsb.h"

// Offers tickets for a video. Between two of them it counts the minutes. It is there only between show() and hide().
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
